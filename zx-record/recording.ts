/** A page as it was when its recording began, and all that happened until the stop. */
export interface Recording {
	tree: NodeRecord;
	changes: Batch[];
	/** The window's inner size at the stop. */
	width: number;
	height: number;
	document: { height: number; width: number };
}

/** What was taken at one instant; the last one holds nothing, and tells how long it all took. */
export interface Batch {
	/** Milliseconds since the beginning. */
	time: number;
	changes: Change[];
}

export interface NodeRecord {
	id: number;
	/** As the document names it: "DIV", "svg", "#text", "#document-fragment" for a shadow root. */
	name: string;
	attrs?: Attribute[];
	shadow?: NodeRecord | null;
	/** A text node's text, or the children. */
	content: string | NodeRecord[];
}

export interface Attribute {
	name: string;
	value: string;
}

/** A place in an element's box, as fractions of its width and height. */
export interface Place {
	x: number;
	y: number;
}

export type Change = AttributeChange | TextChange | ChildChange | Press | Key;

export interface AttributeChange {
	type: "attributes";
	name: string;
	target?: number | undefined;
	/** Nothing once the attribute is gone. */
	value: string | null;
}

export interface TextChange {
	type: "characterData";
	target?: number | undefined;
	value: string;
}

export interface ChildChange {
	type: "childList";
	target?: number | undefined;
	value: { added: NodeRecord[]; removed: (number | null)[] };
}

export interface Press {
	type: "move" | "pointerdown" | "pointerup";
	target?: number | undefined;
	value: Place;
}

export interface Key {
	type: "keydown" | "keyup";
	value: string;
}

/** The attribute of a `style` element that stands for a style sheet which its root has adopted. */
export const ADOPTED = "data-adopted";
