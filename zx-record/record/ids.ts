/** The latest id of each node. Nodes that have left the page can go. */
const ids = new WeakMap<Node, number>();
let next = 0;

/** The id that the next node gets. */
export const nextId = (): number => next;

/** An id for what is no node, or for one that won't stay. */
export const takeId = (): number => next++;

export function giveId(node: Node): number {
	const id = takeId();
	ids.set(node, id);
	return id;
}

export const idOf = (node: Node): number | undefined => ids.get(node);
