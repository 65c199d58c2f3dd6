import type { VNode } from "../../lib/template";

interface Line {
	values: readonly unknown[];
	node: VNode;
}

/**
 * The players' lines as they were drawn last. A live message changes one player of a hundred and
 * fifty: a line whose values are the same is given back as it is, and costs the page nothing.
 */
export class Lines {
	readonly #lines = new WeakMap<object, Line>();

	/** The line of a player. All that `draw` shows has to be among the values. */
	of(player: object, values: readonly unknown[], draw: () => VNode): VNode {
		const known = this.#lines.get(player);
		const isCurrent =
			known?.values.length === values.length &&
			values.every((value, index) => value === known.values[index]);
		if (isCurrent) return known.node;
		const node = draw();
		this.#lines.set(player, { values, node });
		return node;
	}
}
