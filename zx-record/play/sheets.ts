interface Adopted {
	root: Document | ShadowRoot;
	sheet: CSSStyleSheet;
}

/** The style sheets that roots share: a `style` element in their place would count as a child. */
export class Sheets {
	/** One for each text. */
	readonly #sheets = new Map<string, CSSStyleSheet>();
	readonly #adopted = new WeakMap<Node, Adopted>();

	#make(text: string, { defaultView }: Document): CSSStyleSheet {
		const made = this.#sheets.get(text);
		if (made) return made;
		// A sheet serves the document alone in whose window it was made.
		const sheet = new (
			defaultView as typeof globalThis & Window
		).CSSStyleSheet();
		sheet.replaceSync(text);
		this.#sheets.set(text, sheet);
		return sheet;
	}

	/** The root wears the text of this `style` element, which stays outside. */
	adopt(root: Document | ShadowRoot, style: Element) {
		const sheet = this.#make(style.textContent, style.ownerDocument);
		root.adoptedStyleSheets = [...root.adoptedStyleSheets, sheet];
		this.#adopted.set(style, { root, sheet });
	}

	/** Takes off what such an element stands for. */
	drop(style: Node) {
		const adopted = this.#adopted.get(style);
		if (!adopted) return;
		const { root, sheet } = adopted;
		const sheets = [...root.adoptedStyleSheets];
		sheets.splice(sheets.indexOf(sheet), 1);
		root.adoptedStyleSheets = sheets;
		this.#adopted.delete(style);
	}
}
