/**
 * A hook of the virtual DOM, given to `$` under a name that starts with "*". It runs when its
 * node is made and again at every render that brings a new hook object.
 */
export interface Hook<E extends Element = Element> {
	// Declared as a method so that a hook for one kind of element fits a property for any.
	hook(element: E, name: string, previous?: this): void;
}

/** What a template may put between the nodes of a list: `null`, `undefined` and `false` draw nothing. */
export type Child =
	| VNode
	| string
	| number
	| null
	| undefined
	| false
	| { "[innerHTML]": string }
	| readonly Child[];

/** The property object of a node after its types were checked at `$`. */
export type Properties = Record<string, unknown>;

/** Stands in `place` of nodes with a key: they may move anywhere among their siblings. */
export const ANYWHERE = -1;

/** Stands there until a node has a parent. */
const NOWHERE = -2;

const none: readonly VNode[] = [];

/**
 * One node of a virtual tree: an element, or a text when `tag` is empty. Trees are never changed
 * after they were drawn, apart from `dom`, which ties the node to what it drew.
 */
export class VNode {
	dom: Element | Text | null = null;
	/** Where the template wrote this node among its siblings; tells nodes without a key apart. */
	place = NOWHERE;
	/** The number of places that the template wrote, nodes left out included. */
	places = 0;
	children: readonly VNode[] = none;
	/** The text of a text node, or of an element that holds one text and nothing else. */
	text: string | null = null;
	html: string | null = null;
	/** The node this one is a copy of (see `copy`). */
	origin: VNode | null = null;

	constructor(
		readonly tag: string,
		readonly key: unknown,
		readonly properties: Properties,
		readonly className: string,
	) {}
}

const noProperties: Properties = {};

function textNode(text: string): VNode {
	const node = new VNode("", undefined, noProperties, "");
	node.text = text;
	return node;
}

/** Joins the texts, lists and flag objects that make up a class. */
export function classText(value: unknown): string {
	if (typeof value === "string") return value;
	if (!value || value === true) return "";
	if (typeof value !== "object") return String(value);
	// Rows have flags, and there are many rows: this loop makes no lists.
	let text = "";
	for (const name in value) {
		const item = (value as Properties)[name];
		const part = Array.isArray(value) ? classText(item) : item ? name : "";
		if (part) text = text ? `${text} ${part}` : part;
	}
	return text;
}

function isMarkup(child: object): child is { "[innerHTML]": string } {
	return "[innerHTML]" in child;
}

function addChildren(
	parent: VNode,
	into: VNode[],
	children: readonly Child[],
	outerPlace: number,
): void {
	for (let index = 0; index < children.length; index++) {
		const child = children[index];
		if (child === null || child === undefined || child === false) continue;
		const place = outerPlace === ANYWHERE ? index : outerPlace;
		if (child instanceof VNode) {
			// A list inside the list keeps its place among the siblings, so its nodes do too.
			const isFree = outerPlace === ANYWHERE && child.key !== undefined;
			child.place = isFree ? ANYWHERE : place;
			into.push(child);
		} else if (Array.isArray(child)) {
			addChildren(parent, into, child, place);
		} else if (typeof child === "object" && isMarkup(child as object)) {
			parent.html = String((child as { "[innerHTML]": string })["[innerHTML]"]);
		} else {
			const text = textNode(String(child));
			text.place = place;
			into.push(text);
		}
	}
}

/**
 * Places the nodes of a list that holds nothing else. It fails for a list with a node that has a place
 * already: drawing changes the lists of nodes that are used again.
 */
function placeAll(children: readonly Child[]): children is readonly VNode[] {
	for (let index = 0; index < children.length; index++) {
		const child = children[index];
		if (!(child instanceof VNode) || child.place !== NOWHERE) return false;
		child.place = child.key === undefined ? index : ANYWHERE;
	}
	return true;
}

/** Gives a node its children, in the form that drawing and comparing need. */
export function setChildren(node: VNode, children: readonly Child[]): void {
	const only = children[0];
	if (
		children.length === 1 &&
		(typeof only === "string" || typeof only === "number")
	) {
		node.text = String(only);
		return;
	}
	node.places = children.length;
	if (children.length === 0) return;
	// Most lists are that of one template call, and can stay as they are.
	if (placeAll(children)) {
		node.children = children;
		return;
	}
	const list: VNode[] = [];
	addChildren(node, list, children, ANYWHERE);
	node.children = list;
}

/**
 * A template may make a node once and return it at every call. Each place that draws it takes a
 * copy of its own, because a node is tied to one spot in one document.
 */
export function copy(node: VNode): VNode {
	const twin = new VNode(node.tag, node.key, node.properties, node.className);
	twin.origin = node.origin ?? node;
	twin.place = node.place;
	twin.places = node.places;
	twin.text = node.text;
	twin.html = node.html;
	twin.children = node.children.map(copy);
	return twin;
}
