import type { VNode } from "./vnode";

interface Drawing {
	values: readonly unknown[];
	node: VNode;
}

/**
 * The parts of a long screen as they were drawn last. One score, pick or message changes one of a
 * hundred: a part whose values are the same is given back as it is, and costs the page nothing.
 */
export class Drawings {
	readonly #known = new WeakMap<object, Drawing>();

	/** The drawing of a part, which an object stands for. All that `draw` shows has to be among the values. */
	of(part: object, values: readonly unknown[], draw: () => VNode): VNode {
		const known = this.#known.get(part);
		const isCurrent =
			known?.values.length === values.length &&
			values.every((value, index) => value === known.values[index]);
		if (isCurrent) return known.node;
		const node = draw();
		this.#known.set(part, { values, node });
		return node;
	}
}
