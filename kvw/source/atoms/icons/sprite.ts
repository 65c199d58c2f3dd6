const END = "</svg>";

/**
 * The icon file. A page shows few of its hundreds of drawings, so each is parsed when it is first asked
 * for.
 */
export class Sprite {
	readonly #text: string;
	/** The tag around all drawings, whose namespaces hold in each. */
	readonly #root: string;
	readonly #drawings = new Map<string, Element | null>();

	constructor(text: string) {
		this.#text = text;
		this.#root = /<svg[^>]*>/.exec(text)?.[0] ?? "<svg>";
	}

	getElementById(id: string): Element | null {
		let drawing = this.#drawings.get(id);
		if (drawing === undefined) {
			drawing = this.#parse(id);
			this.#drawings.set(id, drawing);
		}
		return drawing;
	}

	#parse(id: string): Element | null {
		const place = this.#text.indexOf(` id="${id}"`);
		if (place < 0) return null;
		const start = this.#text.lastIndexOf("<svg", place);
		const end = this.#text.indexOf(END, place) + END.length;
		const drawing = this.#text.slice(start, end);
		return new DOMParser()
			.parseFromString(this.#root + drawing + END, "image/svg+xml")
			.getElementById(id);
	}
}
