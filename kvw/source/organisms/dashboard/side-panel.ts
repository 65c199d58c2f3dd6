import type { ComponentElement } from "../../lib/component";
import { $, type Child, type VNode } from "../../lib/template";
import type { Tournament } from "../../models/tournament";
import { openLayer } from "../../services/overlays/layer";
import screen from "../../services/page/screen";

interface Dashboard extends ComponentElement {
	/** Whether matches and standings lie over the page, on narrow screens. */
	showGW: boolean;
}

/** Matches and standings beside a dashboard: on narrow screens they lie over the page when asked for. */
export class SidePanel {
	readonly #dashboard: Dashboard;
	#uncover?: (() => void) | undefined;

	constructor(dashboard: Dashboard) {
		this.#dashboard = dashboard;
	}

	/** Follows the window while the dashboard is in the page: on wide screens they have a place of their own. */
	attached() {
		const fit = () => {
			if (!screen.isDevice) this.cover(false);
			this.#dashboard.render();
		};
		this.#dashboard.whileAttached(screen.observe(fit));
	}

	/** Lays them over the page, or takes them away. */
	cover(isOpen: boolean) {
		const dashboard = this.#dashboard;
		if (dashboard.showGW === isOpen) return;
		dashboard.showGW = isOpen;
		const sheet = dashboard.shadowRoot?.querySelector(".sidebar");
		this.#uncover?.();
		this.#uncover =
			isOpen && sheet ? openLayer(sheet, () => this.cover(false)) : undefined;
		dashboard.render();
	}

	toggle() {
		this.cover(!this.#dashboard.showGW);
	}

	/** `sidebar.css` has its looks. */
	draw(
		{ name }: Tournament,
		closeLabel: string,
		isSheet: boolean,
		content: Child,
	): VNode {
		const { showGW } = this.#dashboard;
		return $(
			"aside",
			{
				class: { sidebar: true, card: true, open: showGW },
				tabindex: showGW && -1,
			},
			[
				$("header", {}, [
					$("h2", { class: "title", dir: "auto" }, [name]),
					$(
						"kv-button",
						{
							class: "close",
							transparent: true,
							"aria-label": closeLabel,
							"(click)": () => this.toggle(),
						},
						[$("kv-icon", { name: "ui--cross" })],
					),
				]),
				$("i-scroll", { native: true, disabled: !isSheet }, [content]),
			],
		);
	}
}
