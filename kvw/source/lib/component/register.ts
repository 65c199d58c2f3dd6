import { type ElementValue, e } from "../e";
import { type ComponentClass, recordProperties } from "./attributes";
import { ComponentElement } from "./element";
import { widgetOf } from "./widget";

export interface ComponentOptions {
	/** "none" draws into the element's own children instead of a shadow root. */
	encapsulation?: "none";
}

type Type = typeof ComponentElement;

/** The class behind each tag. */
const classes = new Map<string, Type>();

function tagOf(namespace: string, className: string): string {
	const name = className.replace(
		/[A-Z]/g,
		(letter) => `-${letter.toLowerCase()}`,
	);
	return namespace + name;
}

function copyMembers(from: object, to: object, except: string[]): void {
	for (const name of Reflect.ownKeys(from)) {
		if (except.includes(name as string)) continue;
		const member = Reflect.getOwnPropertyDescriptor(from, name);
		Reflect.defineProperty(to, name, member as PropertyDescriptor);
	}
}

/**
 * A module that is loaded again while the page runs can't define its tag again: the first class
 * takes over the new one's members.
 */
function redefine(defined: Type, declared: Type): void {
	copyMembers(declared, defined, ["prototype", "name", "length", "tag"]);
	copyMembers(declared.prototype, defined.prototype, ["constructor"]);
	for (const element of allElements().get(defined.tag) ?? []) element.render();
}

/**
 * Defines a class as the element named by the namespace, a hyphen and the class's name in kebab
 * case: `Component("kv")` on `TeamCreation` makes `kv-team-creation`. It stands above all other
 * decorators of the class, and so is applied after them.
 */
export function Component(namespace: string, options: ComponentOptions = {}) {
	return <C extends ComponentClass>(
		declared: C,
		context: ClassDecoratorContext<C>,
	): C => {
		// A minifier renames classes; the context keeps the name that the source gives.
		const tag = tagOf(namespace, context.name ?? "");
		const type = declared as unknown as Type;
		type.recordProperties = recordProperties(type.attributes);
		const defined = classes.get(tag);
		if (defined) {
			context.addInitializer(() => redefine(defined, type));
			return customElements.get(tag) as unknown as C;
		}
		classes.set(tag, type);
		Object.defineProperty(type, "className", { value: context.name });
		type.tag = tag;
		type.encapsulation = options.encapsulation;
		allElements().set(tag, new Set());
		const Widget: CustomElementConstructor = widgetOf(declared as never);
		// Elements that wait in the page are created at once, and need the class's static members.
		context.addInitializer(() => customElements.define(tag, Widget));
		return Widget as never;
	};
}

/** The connected elements of every tag. */
export const allElements = (): Map<string, Set<ComponentElement>> =>
	ComponentElement.connected;

/** Draws every connected component again, after data changed that many screens show. */
export function renderSite(): void {
	for (const [tag, elements] of allElements()) {
		console.debug(tag, elements);
		for (const element of elements) element.render();
	}
}

/** The element builder `e` with the tag of a component, which its module exports. */
export function factory<E extends ComponentElement>(
	type: abstract new (...values: never[]) => E,
): (...values: ElementValue[]) => E {
	const { tag } = type as unknown as Type;
	return (...values) => e(tag, ...values) as E;
}
