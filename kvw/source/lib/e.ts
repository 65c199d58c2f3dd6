import { clean } from "../services/texts/markup";
import { construct } from "./construct";

/** What `e` takes besides the tag: texts, nodes, lists of both, and records of properties. */
export type ElementValue =
	string | Node | readonly (string | Node)[] | object | null | undefined;

function isPlain(value: unknown): boolean {
	return ["string", "number", "boolean"].includes(typeof value);
}

function assign(element: HTMLElement, fields: object): void {
	const { innerHTML, ...properties } = fields as Record<string, unknown>;
	if (innerHTML !== undefined) element.innerHTML = clean(String(innerHTML));
	Object.assign(element, properties);
	for (const [name, value] of Object.entries(properties)) {
		if (isPlain(value)) element.setAttribute(name, String(value));
	}
}

/**
 * Builds an element. The tag may name classes (`div.row.selected`, `.row`); the values are applied
 * in order: a text replaces the content, nodes and lists are appended, and the fields of a record
 * become properties, and attributes too where they are plain values.
 */
export function e<Tag extends keyof HTMLElementTagNameMap>(
	tag: Tag,
	...values: ElementValue[]
): HTMLElementTagNameMap[Tag];
export function e(tagText: string, ...values: ElementValue[]): HTMLElement;
export function e(tagText: string, ...values: ElementValue[]): HTMLElement {
	const [tag, ...classes] = tagText.split(".");
	const element = construct(tag || "div");
	if (classes.length > 0) element.className = classes.join(" ");
	for (const value of values) {
		if (typeof value === "string") element.textContent = value;
		else if (value instanceof Node) element.append(value);
		else if (Array.isArray(value)) element.append(...value);
		else if (value && typeof value === "object") assign(element, value);
	}
	return element;
}
