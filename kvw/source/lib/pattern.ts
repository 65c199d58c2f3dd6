import { clean } from "../services/texts/markup";
import { attributesOf, setProperties } from "./properties";
import { VNode } from "./vnode";

const SVG = "http://www.w3.org/2000/svg";

/**
 * Elements of this document run no constructor, so a pattern costs no components; its copies in
 * the page do.
 */
const inert = document.createElement("template").content
	.ownerDocument as Document;

/**
 * A drawing that others start from: copying one is faster than making its nodes one by one.
 * `node` says what the copies hold, so that only the differences need to be changed in them.
 */
export interface Pattern {
	node: VNode;
	dom: Node;
}

/**
 * What copies of a node have in common. A component gets its attributes when it has been created:
 * in its `created` hook it would take another's for its own.
 */
function outline(node: VNode): VNode {
	const { className, properties, tag } = node;
	const result = tag.includes("-")
		? new VNode(tag, undefined, {}, "")
		: new VNode(tag, undefined, attributesOf(properties), className);
	result.place = node.place;
	result.text = node.text;
	result.html = node.html;
	result.children = node.children.map(outline);
	return result;
}

function draw(node: VNode, isInSvg: boolean): Node {
	if (node.tag === "") return inert.createTextNode(node.text ?? "");
	const isSvg = isInSvg || node.tag === "svg";
	const element = isSvg
		? inert.createElementNS(SVG, node.tag)
		: inert.createElement(node.tag);
	setProperties(element, node);
	drawContent(element, node, isSvg && node.tag !== "foreignObject");
	return element;
}

function drawContent(into: Node, node: VNode, isInSvg: boolean): void {
	if (node.text !== null) into.textContent = node.text;
	else if (node.html !== null) (into as Element).innerHTML = clean(node.html);
	else
		for (const child of node.children) into.appendChild(draw(child, isInSvg));
}

/** Makes the pattern of one element. */
export function patternOf(node: VNode, isInSvg: boolean): Pattern {
	const drawn = outline(node);
	return { node: drawn, dom: draw(drawn, isInSvg) };
}

/** Makes the pattern of everything that a root holds. */
export function contentPattern(root: VNode): Pattern {
	const drawn = outline(root);
	const dom = inert.createDocumentFragment();
	drawContent(dom, drawn, false);
	return { node: drawn, dom };
}
