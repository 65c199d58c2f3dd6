import { ComponentElement } from "../lib/component";
import { type CamelCase, defineTyped } from "../lib/component/attributes";

/**
 * The base class of an element with attributes that only its style sheet reads, such as `accent`:
 * each is a flag, and a property that templates may set.
 *
 *     class Badge extends Looks(["accent", "danger"]) {}
 */
export function Looks<
	const Names extends readonly string[],
	Base extends ComponentElement = ComponentElement,
>(names: Names, base?: abstract new () => Base) {
	const Parent = (base ?? ComponentElement) as abstract new () => object;
	abstract class Looking extends Parent {}
	for (const name of names) defineTyped(Looking.prototype, name, Boolean);
	return Looking as unknown as abstract new () => Base &
		Record<CamelCase<Names[number]>, boolean>;
}
