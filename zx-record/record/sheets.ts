import { ADOPTED, type ChildChange, type NodeRecord } from "../recording";
import { idOf, takeId } from "./ids";

type Root = Document | ShadowRoot;

/** Whoever makes a sheet may leave its text on it: browsers forget parts of what they have read. */
interface Sheet extends CSSStyleSheet {
	text?: string;
}

const texts = new WeakMap<Sheet, string>();

/** The sheets that each root had when it was last looked at, with their ids. */
const worn = new WeakMap<Root, Map<Sheet, number>>();

function textOf(sheet: Sheet): string {
	const text =
		sheet.text ??
		texts.get(sheet) ??
		Array.from(sheet.cssRules, ({ cssText }) => cssText).join("\n");
	texts.set(sheet, text);
	return text;
}

const styleOf = (sheet: Sheet): NodeRecord => ({
	id: takeId(),
	name: "STYLE",
	attrs: [{ name: ADOPTED, value: "" }],
	shadow: null,
	content: [{ id: takeId(), name: "#text", content: textOf(sheet) }],
});

export const isRoot = (node: Node): node is Root =>
	node instanceof ShadowRoot || node instanceof Document;

/** The style sheets that a root shares with others, as `style` elements of its own. */
export function adoptedStyles(root: Root): NodeRecord[] {
	const sheets = [...new Set<Sheet>(root.adoptedStyleSheets)];
	const records = sheets.map(styleOf);
	worn.set(
		root,
		new Map(sheets.map((sheet, index) => [sheet, records[index]?.id ?? 0])),
	);
	return records;
}

/** No observer tells of another sheet. */
export function styleChange(root: Root): ChildChange | undefined {
	const before = worn.get(root);
	const now = root.adoptedStyleSheets;
	if (
		!before ||
		(before.size === now.length && now.every((sheet) => before.has(sheet)))
	)
		return undefined;
	return {
		type: "childList",
		target: idOf(root),
		value: { added: adoptedStyles(root), removed: [...before.values()] },
	};
}
