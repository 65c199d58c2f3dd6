import { clean } from "../services/texts/markup";
import { construct } from "./construct";
import { type Pattern, patternOf } from "./pattern";
import { changeProperties, runHooks, setProperties } from "./properties";
import { copy, type VNode } from "./vnode";

const SVG = "http://www.w3.org/2000/svg";
const noProperties = {};

/** From how many new siblings of one kind on it pays to copy the first one's drawing. */
const WORTH_COPYING = 4;

function holdsSvg(parent: Node): boolean {
	return parent instanceof SVGElement && parent.tagName !== "foreignObject";
}

function createElement(tag: string, isInSvg: boolean): Element {
	if (isInSvg || tag === "svg") return document.createElementNS(SVG, tag);
	return tag.includes("-") ? construct(tag) : document.createElement(tag);
}

/** Makes the nodes of one parent; a run of similar siblings is copied from the first. */
class Maker {
	private pattern: Pattern | undefined;
	private tag = "";
	private run = 0;
	private readonly isInSvg: boolean;

	constructor(parent: Node) {
		this.isInSvg = holdsSvg(parent);
	}

	make(node: VNode): Node {
		if (node.tag === "") {
			node.dom = document.createTextNode(node.text ?? "");
			return node.dom;
		}
		if (node.tag !== this.tag) {
			this.tag = node.tag;
			this.run = 0;
			this.pattern = undefined;
		}
		this.run += 1;
		if (this.run < WORTH_COPYING || node.children.length === 0)
			return this.makeAfresh(node);
		this.pattern ??= patternOf(node, this.isInSvg);
		const element = document.importNode(this.pattern.dom, true) as Element;
		adopt(element, this.pattern.node, node);
		return element;
	}

	private makeAfresh(node: VNode): Element {
		const element = createElement(node.tag, this.isInSvg);
		node.dom = element;
		setProperties(element, node);
		fill(element, node);
		runHooks(element, node.properties, noProperties);
		return element;
	}
}

/** The node at an index, as this parent's own: see `copy`. */
function ownNode(nodes: VNode[], index: number): VNode {
	const node = nodes[index] as VNode;
	if (!node.dom) return node;
	const own = copy(node);
	nodes[index] = own;
	return own;
}

function fill(parent: Element | ShadowRoot, node: VNode): void {
	if (node.text !== null) parent.textContent = node.text;
	else if (node.html !== null) parent.innerHTML = clean(node.html);
	else if (node.children.length > 0) {
		const nodes = node.children as VNode[];
		const maker = new Maker(parent);
		for (let index = 0; index < nodes.length; index++)
			parent.appendChild(maker.make(ownNode(nodes, index)));
	}
}

/** Ties a node to an element that was copied from a pattern, and changes what differs. */
function adopt(dom: Node, drawn: VNode, node: VNode): void {
	node.dom = dom as Element | Text;
	if (node.tag === "") {
		if (node.text !== drawn.text) (dom as Text).data = node.text ?? "";
		return;
	}
	const element = dom as Element;
	changeProperties(element, drawn, node);
	adoptContent(element, drawn, node);
	runHooks(element, node.properties, noProperties);
}

/** As `adopt`, for the content of a parent alone. */
export function adoptContent(
	parent: Element | ShadowRoot,
	drawn: VNode,
	node: VNode,
): void {
	if (changeText(parent, drawn, node)) return;
	const nodes = node.children as VNode[];
	const patterns = drawn.children;
	let dom = parent.firstChild;
	let at = 0;
	const skip = () => {
		const gone = dom as ChildNode;
		dom = gone.nextSibling;
		at += 1;
		return gone;
	};
	let maker: Maker | undefined;
	for (let index = 0; index < nodes.length; index++) {
		const child = ownNode(nodes, index);
		// What the pattern holds in places that are empty here goes.
		while (at < patterns.length && isBefore(patterns[at] as VNode, child))
			skip().remove();
		const pattern = patterns[at];
		if (pattern?.tag === child.tag && pattern.place === child.place) {
			adopt(skip(), pattern, child);
		} else {
			maker ??= new Maker(parent);
			parent.insertBefore(maker.make(child), dom);
		}
	}
	while (at < patterns.length) skip().remove();
}

function isBefore(pattern: VNode, node: VNode): boolean {
	return pattern.place >= 0 && pattern.place < node.place;
}

/**
 * Handles all content that is no list of nodes. Gives false when there are lists to compare.
 */
function changeText(
	parent: Element | ShadowRoot,
	previous: VNode,
	next: VNode,
): boolean {
	if (next.text !== null) {
		if (next.text === previous.text) return true;
		const only = parent.firstChild;
		if (previous.text && only?.nodeType === Node.TEXT_NODE)
			(only as Text).data = next.text;
		else parent.textContent = next.text;
		return true;
	}
	if (next.html !== null) {
		if (next.html !== previous.html) parent.innerHTML = clean(next.html);
		return true;
	}
	if (previous.text === null && previous.html === null) return false;
	parent.textContent = "";
	fill(parent, next);
	return true;
}

/** Brings a parent's content from one tree to the next. */
export function patchContent(
	parent: Element | ShadowRoot,
	previous: VNode,
	next: VNode,
): void {
	if (changeText(parent, previous, next)) return;
	const { children } = previous;
	const nodes = next.children as VNode[];
	if (children.length === 0) {
		fill(parent, next);
		return;
	}
	if (nodes.length === 0) {
		clear(parent, children);
		return;
	}
	// With as many places as before, a node without a key stays in its own place.
	const hasSamePlaces = previous.places === next.places;
	const common = Math.min(children.length, nodes.length);
	let start = 0;
	// Most lists keep their order, and need no more than this.
	while (start < common) {
		const child = children[start] as VNode;
		if (!isSame(child, nodes[start] as VNode, hasSamePlaces)) break;
		keep(child, nodes, start++);
	}
	if (start < children.length || start < nodes.length)
		new ListPatch(parent, children, nodes, start, hasSamePlaces).run();
}

/** Takes out all that was drawn, in one go where nothing else is there and nothing went elsewhere. */
function clear(parent: Element | ShadowRoot, nodes: readonly VNode[]): void {
	const isAll =
		parent.childNodes.length === nodes.length &&
		nodes.every(({ dom }) => dom?.parentNode === parent);
	if (isAll) parent.textContent = "";
	else for (const { dom } of nodes) dom?.remove();
}

/** Whether a new node stands for the same thing as an old one. */
function isSame(a: VNode, b: VNode, hasSamePlaces: boolean): boolean {
	return (
		a.key === b.key &&
		a.tag === b.tag &&
		(a.place === b.place || !hasSamePlaces)
	);
}

/** Has the node at an index go on with what the previous one drew. */
function keep(previous: VNode, nodes: VNode[], index: number): void {
	const node = nodes[index] as VNode;
	const isUnchanged =
		node === previous || (node.origin ?? node) === previous.origin;
	if (isUnchanged) nodes[index] = previous;
	else patch(previous, ownNode(nodes, index));
}

function patch(previous: VNode, next: VNode): void {
	const dom = previous.dom as Element | Text;
	next.dom = dom;
	if (next.tag === "") {
		if (next.text !== previous.text) (dom as Text).data = next.text ?? "";
		return;
	}
	const element = dom as Element;
	changeProperties(element, previous, next);
	patchContent(element, previous, next);
	if (next.properties !== previous.properties)
		runHooks(element, next.properties, previous.properties);
}

function holdsComponent(node: VNode): boolean {
	return node.tag.includes("-") || node.children.some(holdsComponent);
}

/**
 * Compares two lists of siblings from both ends, which settles what was added, removed, swapped
 * or reversed; only what is left is looked up by identity. Up to `start` they have been compared.
 */
class ListPatch {
	private readonly old: (VNode | undefined)[];
	private readonly maker: Maker;
	private oldStart: number;
	private oldEnd: number;
	private end: number;
	private indexes: Map<unknown, number[]> | undefined;

	constructor(
		private readonly parent: Element | ShadowRoot,
		old: readonly VNode[],
		private readonly next: VNode[],
		private start: number,
		private readonly hasSamePlaces: boolean,
	) {
		this.old = old.slice();
		this.maker = new Maker(parent);
		this.oldStart = start;
		this.oldEnd = this.old.length - 1;
		this.end = this.next.length - 1;
	}

	run(): void {
		const { old, next } = this;
		while (this.oldStart <= this.oldEnd && this.start <= this.end) {
			const first = old[this.oldStart];
			const last = old[this.oldEnd];
			if (!first) this.oldStart += 1;
			else if (!last) this.oldEnd -= 1;
			else if (this.isSame(first, next[this.start] as VNode)) {
				this.keep(first, this.start++);
				this.oldStart += 1;
			} else if (this.isSame(last, next[this.end] as VNode)) {
				this.keep(last, this.end--);
				this.oldEnd -= 1;
			} else if (this.isSame(first, next[this.end] as VNode)) {
				this.keep(first, this.end);
				this.move(first, this.domAfter());
				this.oldStart += 1;
				this.end -= 1;
			} else if (this.isSame(last, next[this.start] as VNode)) {
				this.keep(last, this.start++);
				this.move(last, this.firstDom());
				this.oldEnd -= 1;
			} else {
				this.findOrMake(this.start++);
			}
		}
		if (this.start <= this.end) {
			const before = this.domAfter();
			while (this.start <= this.end) this.insert(this.start++, before);
		}
		for (let index = this.oldStart; index <= this.oldEnd; index++)
			old[index]?.dom?.remove();
	}

	private isSame(a: VNode, b: VNode): boolean {
		return isSame(a, b, this.hasSamePlaces);
	}

	private keep(previous: VNode, index: number): void {
		keep(previous, this.next, index);
	}

	private insert(index: number, before: Node | null): void {
		const dom = this.maker.make(ownNode(this.next, index));
		this.parent.insertBefore(dom, before);
	}

	/** An element that moved itself out of this parent (a pop-over does) stays where it went. */
	private move(node: VNode, before: Node | null): void {
		const { parent } = this;
		if (!this.isHere(node)) return;
		const dom = node.dom as Element | Text;
		// A true move doesn't detach the components in it; for plain nodes it only costs more.
		if (parent.moveBefore && parent.isConnected && holdsComponent(node))
			parent.moveBefore(dom, before);
		else parent.insertBefore(dom, before);
	}

	private isHere(node: VNode): boolean {
		return node.dom?.parentNode === this.parent;
	}

	/** Where the part of the document begins that is still to be compared. */
	private firstDom(): Node | null {
		for (let index = this.oldStart; index <= this.oldEnd; index++) {
			const node = this.old[index];
			if (node && this.isHere(node)) return node.dom;
		}
		return this.domAfter();
	}

	/** The node after that part. */
	private domAfter(): Node | null {
		for (let index = this.end + 1; index < this.next.length; index++) {
			const node = this.next[index] as VNode;
			if (this.isHere(node)) return node.dom;
		}
		return null;
	}

	private findOrMake(index: number): void {
		const node = this.next[index] as VNode;
		this.indexes ??= this.indexOld();
		const found = this.indexes.get(this.identity(node))?.shift();
		const previous = found === undefined ? undefined : this.old[found];
		if (found === undefined || !previous || !this.isSame(previous, node)) {
			this.insert(index, this.firstDom());
			return;
		}
		this.keep(previous, index);
		this.move(previous, this.firstDom());
		this.old[found] = undefined;
	}

	private indexOld(): Map<unknown, number[]> {
		const indexes = new Map<unknown, number[]>();
		for (let index = this.oldStart; index <= this.oldEnd; index++) {
			const node = this.old[index];
			if (!node) continue;
			const identity = this.identity(node);
			const same = indexes.get(identity);
			if (same) same.push(index);
			else indexes.set(identity, [index]);
		}
		return indexes;
	}

	private identity(node: VNode): unknown {
		if (node.key !== undefined && node.place < 0) return node.key;
		const place = this.hasSamePlaces ? node.place : "";
		return `${place}/${node.tag}/${String(node.key ?? "")}`;
	}
}
