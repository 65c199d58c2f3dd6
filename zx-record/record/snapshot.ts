import type { Attribute, NodeRecord } from "../recording";
import { giveId } from "./ids";
import { isPrivateIn, nodeText, openValue } from "./privacy";
import { adoptedStyles, isRoot } from "./sheets";

/** Hears what a snapshot comes across. */
export interface Finder {
	foundRoot(root: ShadowRoot): void;
	/** An element whose module isn't there yet: it may get a shadow root later. */
	foundUndefined(element: Element): void;
}

const isUndefined = ({ localName }: Element): boolean =>
	localName.includes("-") && !customElements.get(localName);

const attributesOf = (element: Element, isHidden: boolean): Attribute[] =>
	[...element.attributes].flatMap(({ name, value }) => {
		const open = openValue(isHidden, name, value);
		return open === null ? [] : { name, value: open };
	});

function shadowOf(element: Element, isHidden: boolean, finder: Finder) {
	const { shadowRoot } = element;
	if (shadowRoot) {
		finder.foundRoot(shadowRoot);
		return snapshot(shadowRoot, isHidden, finder);
	}
	if (isUndefined(element)) finder.foundUndefined(element);
	return null;
}

const childrenOf = (node: Node, isHidden: boolean, finder: Finder) => {
	const children = isRoot(node) ? adoptedStyles(node) : [];
	for (let child = node.firstChild; child; child = child.nextSibling)
		children.push(snapshot(child, isHidden, finder));
	return children;
};

/** Records a node as it is now with all that is in it, and gives each of these nodes an id. */
export function snapshot(
	node: Node,
	isParentPrivate: boolean,
	finder: Finder,
): NodeRecord {
	const id = giveId(node);
	const name = node.nodeName;
	const isHidden = isPrivateIn(isParentPrivate, node);
	if (node instanceof Text || node instanceof Attr)
		return { id, name, content: nodeText(isHidden, node) };
	// The fields keep this order in the file, and the ids count in it.
	return {
		id,
		name,
		...(node instanceof Element && {
			attrs: attributesOf(node, isHidden),
			shadow: shadowOf(node, isHidden, finder),
		}),
		content: childrenOf(node, isHidden, finder),
	};
}
