import type { VNode } from "../vnode";

const none: readonly string[] = [];

/** The style sheets of each tag's first drawing, by their texts. */
const shared = new Map<string, Map<string, CSSStyleSheet>>();

/** The text stays with its sheet: browsers forget parts of it, which the recorder needs. */
function make(text: string): CSSStyleSheet {
	const sheet = new CSSStyleSheet();
	sheet.replaceSync(text);
	return Object.assign(sheet, { text });
}

const textsOf = ({ children, text }: VNode): string[] =>
	text === null ? children.map((child) => child.text ?? "") : [text];

/** Takes the style nodes off the beginning of a drawing and gives their texts. */
export function takeStyles(drawing: VNode): readonly string[] {
	const { children } = drawing;
	const first = children.findIndex(({ tag }) => tag !== "style");
	if (first === 0 || children.length === 0) return none;
	const count = first < 0 ? children.length : first;
	drawing.children = children.slice(count);
	return children.slice(0, count).flatMap(textsOf);
}

/**
 * The style sheets for these texts. The elements of a tag share those that its first drawing had; a text
 * that depends on an element's state makes a sheet of its own.
 */
export function styleSheets(
	tag: string,
	texts: readonly string[],
): CSSStyleSheet[] {
	let first = shared.get(tag);
	if (!first) {
		first = new Map(texts.map((text) => [text, make(text)]));
		shared.set(tag, first);
	}
	return texts.map((text) => first.get(text) ?? make(text));
}
