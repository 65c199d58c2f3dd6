import type { ComponentElement } from "./element";

/** A loading area shows its spinner until everything in this list has settled. */
interface LoadingArea extends Element {
	pending: Promise<unknown>[];
}

function loadingAreaOf(element: Element): LoadingArea | undefined {
	let node: Node | null = element;
	while (node) {
		if (node instanceof Element && node.localName === "kv-loading")
			return node as LoadingArea;
		node = node instanceof ShadowRoot ? node.host : node.parentNode;
	}
	return undefined;
}

/** Lets the loading area around an element wait for a load. */
export function holdArea(element: Element, promise: Promise<unknown>): void {
	const area = loadingAreaOf(element);
	// An area that is not defined yet has no list, and shows its content when it is.
	if (!area?.pending) return;
	area.pending.push(promise);
	const release = () => {
		area.pending = area.pending.filter((other) => other !== promise);
	};
	promise.then(release, release);
}

/**
 * Sets each field of an answer as a property. One that bears the name of something that every element
 * has, such as `innerHTML` or `remove`, is left out, unless the element's own class declares it.
 */
function merge(element: ComponentElement, data: object, base: object): void {
	const isOwn = (name: string) => {
		let from: object = element;
		while (from !== base && !Object.hasOwn(from, name))
			from = Object.getPrototypeOf(from);
		return from !== base;
	};
	for (const [name, value] of Object.entries(data)) {
		if (!(name in base) || isOwn(name)) Reflect.set(element, name, value);
		else console.warn(`${element.localName}: "${name}" is skipped.`);
	}
}

/** The work behind `update` of a component; `base` is what all components inherit. */
export async function mergeLoaded(
	element: ComponentElement,
	loads: readonly object[],
	base: object,
): Promise<object | undefined> {
	const { isCreating } = element.constructor as typeof ComponentElement;
	if (isCreating)
		console.warn("Running update inside of a created callback!", element);
	const pending = Promise.all(loads);
	element.$pending = pending;
	holdArea(element, pending);
	try {
		const results = await pending;
		// The later call reports its own failure.
		if (element.$pending !== pending)
			return element.$pending?.catch(() => undefined);
		const data: object = Object.assign({}, ...results);
		merge(element, data, base);
		element.emit("load", { detail: data }, {});
		element.render(() => element.emit("render", {}, { bubbles: true }));
		return data;
	} catch (error) {
		console.error(`${element.localName}:`, error);
		return undefined;
	}
}
