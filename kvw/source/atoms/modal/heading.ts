import type { Modal } from "./modal";

type Root = ParentNode & Node;

/** The first heading that is drawn in a root, elements' own drawings included; `pass` gets each root on the way. */
function headingIn(root: Root, pass: (root: Root) => void): string | undefined {
	pass(root);
	for (const element of root.querySelectorAll("*")) {
		const text = element.matches("h1, h2, h3, [role=heading]")
			? element.textContent.trim()
			: element.shadowRoot && headingIn(element.shadowRoot, pass);
		if (text) return text;
	}
	return undefined;
}

/** Names a dialog by the heading of its content, which may be drawn later and go on to another one. */
export function followHeading(dialog: Modal): void {
	const changes = { characterData: true, childList: true, subtree: true };
	const watch = new MutationObserver(() => name());
	const name = () => {
		const heading = headingIn(dialog, (root) => watch.observe(root, changes));
		if (heading === dialog.label) return;
		dialog.label = heading;
		dialog.render();
	};
	name();
	dialog.whileAttached(() => watch.disconnect());
}
