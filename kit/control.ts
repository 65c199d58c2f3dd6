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

function example(heading: string, content: string | (() => Node)): HTMLElement {
	const section = document.createElement("section");
	const title = document.createElement("h3");
	title.textContent = heading;
	const box = document.createElement("div");
	box.className = "example";
	if (typeof content === "string") box.innerHTML = content;
	else box.append(content());
	section.append(title, box);
	return section;
}

/** A control's heading and its examples. */
export function show({ title, examples }: Control): HTMLElement[] {
	const heading = document.createElement("h2");
	heading.textContent = title;
	const sections = Object.entries(examples).map(([name, content]) =>
		example(name, content),
	);
	return [heading, ...sections];
}
