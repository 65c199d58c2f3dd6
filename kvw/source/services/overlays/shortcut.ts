import type { ComponentClass } from "../../lib/component/attributes";
import { ComponentElement } from "../../lib/component/element";
import { e } from "../../lib/e";
import { ROUTER } from "../router";
import { placesOf } from "./focus";
import { isCovered } from "./layer";
import type { Dialog } from "./modal";

interface Binding {
	key: string;
	description: string;
	method: string;
}

/** The bindings of each class, in the order of the classes' declaration. */
const bindings = new Map<typeof ComponentElement, Binding[]>();
let help: Dialog | undefined;

/**
 * Binds a key to a method of every attached element of a class:
 * `Shortcut("j", "Go to next match", "next")`. Keys have the names of `KeyboardEvent.key`, in any
 * case.
 */
export default function Shortcut<const Method extends string>(
	key: string,
	description: string,
	method: Method,
) {
	return <C extends ComponentClass<Record<Method, () => unknown>>>(
		declared: C,
		_context: ClassDecoratorContext<C>,
	): void => {
		const type = declared as unknown as typeof ComponentElement;
		// The lowest decorator is applied first, but the help follows the source.
		const others = bindings.get(type) ?? [];
		bindings.set(type, [{ key, description, method }, ...others]);
	};
}

/**
 * Whether the focused element keeps its keys. What has the focus only to be read from there, such as the
 * page that was entered, doesn't.
 */
function isTaken(event: KeyboardEvent): boolean {
	const target = event.composedPath()[0];
	return (
		event.defaultPrevented ||
		event.isComposing ||
		(target instanceof HTMLElement &&
			(target.isContentEditable || target.tabIndex >= 0))
	);
}

/** What lies behind a dialog stays as it is. */
const isInReach = (element: Element): boolean =>
	![element, ...placesOf(element)].some((place) => place.hasAttribute("inert"));

function onKey(event: KeyboardEvent): void {
	if (event.ctrlKey || event.metaKey || event.altKey || isTaken(event)) return;
	if (event.key === "?") {
		if (help?.isOpen || !isCovered()) toggleHelp();
		return;
	}
	const pressed = event.key.toLowerCase();
	for (const [type, list] of bindings) {
		for (const { key, method } of list) {
			if (key.toLowerCase() !== pressed) continue;
			const attached = ComponentElement.connected.get(type.tag) ?? [];
			for (const element of [...attached].filter(isInReach))
				(element as unknown as Record<string, () => unknown>)[method]?.();
		}
	}
}

const helpStyle = `
	h1:has(+ section.shortcuts), section.shortcuts { margin: 0; padding: var(--space-4) var(--space-5) }
	table.shortcuts { min-width: 70%; margin: auto }
	.shortcut-key { font-weight: bold; text-align: left }
	.shortcut-value { text-align: right }
`;

const helpContent = () => [
	e("style", helpStyle),
	e("h1", "Shortcuts"),
	e(
		"section.shortcuts",
		[...bindings].flatMap(([type, list]) => [
			e("h3", type.className),
			e(
				"table.shortcuts",
				list.map(({ key, description }) =>
					e("tr", [
						e("td.shortcut-key", key),
						e("td.shortcut-value", description),
					]),
				),
			),
		]),
	),
];

function toggleHelp(): void {
	if (help) help.toggle().catch(() => {});
	else help = ROUTER.openDialog?.(helpContent()) as Dialog | undefined;
}

addEventListener("keydown", onKey);
