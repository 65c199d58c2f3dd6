/** What a file of `controls/` exports: a control with the examples that show its states and sizes. */
export interface Control {
	title: string;
	/** By heading: markup, or a function that makes an element where properties or listeners are needed. */
	examples: Record<string, string | (() => Node)>;
}

const modules = import.meta.glob<{ default: Control }>("./controls/*.ts");

/** The controls' names, each with a function that loads it. */
export const controls = new Map(
	Object.entries(modules).map(([path, load]) => {
		const name = path.slice("./controls/".length, -".ts".length);
		return [name, async () => (await load()).default] as const;
	}),
);
