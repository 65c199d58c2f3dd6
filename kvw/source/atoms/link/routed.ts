import { ComponentElement } from "../../lib/component";

/**
 * What buttons and links share: an address that may come from a named route, and the way to it.
 * A route's parameters are the element's data attributes: `data-tournament` gives `tournament`.
 */
export abstract class RoutedElement extends ComponentElement {
	declare href: string | undefined;
	declare target: string | undefined;
	declare route: string | undefined;

	/**
	 * Its first drawing has the address already: some people press at once. The route itself may come when the
	 * element is in the page.
	 */
	override callTemplate() {
		if (this.route) this.updateLink();
		return super.callTemplate();
	}

	override attached() {
		if (!this.route) return;
		const watch = new MutationObserver((changes) => {
			if (changes.some(({ attributeName }) => attributeName !== "href"))
				this.updateLink();
		});
		watch.observe(this, { attributes: true });
		this.whileAttached(() => watch.disconnect());
	}

	updateLink() {
		try {
			this.href = this.link(this.route ?? "", { ...this.dataset });
		} catch {
			this.href = "";
		}
	}

	/** Moves the app to an address, unless the user asks the browser for a new tab. */
	navigate(url: string, event: MouseEvent) {
		const { navigate } = this.kvwConfig;
		if (!navigate || event.ctrlKey || event.metaKey) return;
		event.preventDefault();
		navigate(url);
	}
}
