import type { Change, ChildChange, NodeRecord } from "../recording";
import { idOf, nextId, takeId } from "./ids";
import { isPrivate, nodeText, openValue } from "./privacy";
import { isRoot, styleChange } from "./sheets";
import { type Finder, snapshot } from "./snapshot";

/** A node that has left again before anybody saw it. */
const passing = (node: Node): NodeRecord => ({
	id: takeId(),
	name: node.nodeName,
	...(node instanceof Element && { attrs: [], shadow: null }),
	content: node instanceof Text ? "" : [],
});

function attributeChange({ attributeName, target }: MutationRecord): Change {
	const name = attributeName ?? "";
	const value = (target as Element).getAttribute(name);
	return {
		type: "attributes",
		name,
		target: idOf(target),
		value: openValue(isPrivate(target), name, value),
	};
}

const textChange = ({ target }: MutationRecord): Change => ({
	type: "characterData",
	target: idOf(target),
	value: nodeText(isPrivate(target), target),
});

/** The ids by which a replay knows the nodes that were taken out, at each step of the way. */
type Shown = Map<Node, number | undefined>;

function childChange(
	{ addedNodes, removedNodes, target }: MutationRecord,
	shown: Shown,
	finder: Finder,
): ChildChange {
	const id = idOf(target);
	const isHidden = addedNodes.length > 0 && isPrivate(target);
	const added = Array.from(addedNodes, (node) => {
		const record =
			node.parentNode === target
				? snapshot(node, isHidden, finder)
				: passing(node);
		shown.set(node, record.id);
		return record;
	});
	const removed = Array.from(removedNodes, (node) => shown.get(node) ?? null);
	return { type: "childList", target: id, value: { added, removed } };
}

/** Whatever else changes in a root may have come with other style sheets. */
function styleChanges(records: readonly MutationRecord[]): Change[] {
	const roots = new Set<Node>();
	for (const { target } of records) {
		roots.add(target.getRootNode());
		const own = (target as Partial<Element>).shadowRoot;
		if (own) roots.add(own);
	}
	return [...roots].flatMap(
		(root) => (isRoot(root) && styleChange(root)) || [],
	);
}

/** What the observer tells, with the values as they are by now. */
export function changesOf(
	records: readonly MutationRecord[],
	finder: Finder,
): Change[] {
	const first = nextId();
	const shown: Shown = new Map();
	for (const { removedNodes } of records)
		for (const node of removedNodes) shown.set(node, idOf(node));

	const changes = records.flatMap((record) => {
		if (record.type === "attributes") return attributeChange(record);
		if (record.type === "characterData") return textChange(record);
		// A node that was just recorded has its children already.
		const isNew = (idOf(record.target) ?? -1) >= first;
		return isNew ? [] : childChange(record, shown, finder);
	});
	return [...changes, ...styleChanges(records)];
}
