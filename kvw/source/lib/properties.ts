import { clean } from "../services/texts/markup";
import type { ComponentElement } from "./component/element";
import type { Hook, Properties, VNode } from "./vnode";

type Listener = (event: Event) => unknown;

/**
 * The listeners that a template gave to one element. The element knows this object alone, so a
 * render that brings new functions adds and removes nothing.
 */
class Listeners {
	readonly byName = new Map<string, Listener>();

	handleEvent(event: Event): void {
		this.byName.get(event.type)?.call(event.currentTarget, event);
	}
}

const listeners = new WeakMap<Element, Listeners>();

function listen(element: Element, name: string, listener: unknown): void {
	let own = listeners.get(element);
	if (!own) {
		own = new Listeners();
		listeners.set(element, own);
	}
	if (typeof listener !== "function") {
		own.byName.delete(name);
		element.removeEventListener(name, own);
		return;
	}
	if (!own.byName.has(name)) element.addEventListener(name, own);
	own.byName.set(name, listener as Listener);
}

const hyphenate = (name: string) =>
	name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`);

/**
 * A template may write a component's attribute as its property: `preventToggle`. Few classes declare
 * an attribute in this very spelling.
 */
function attributeName({ localName }: Element, name: string): string {
	if (!/[A-Z]/.test(name) || !localName.includes("-")) return name;
	const type = customElements.get(localName) as
		| typeof ComponentElement
		| undefined;
	const isDeclared = type?.attributes?.has(name.toLowerCase());
	return isDeclared ? name : hyphenate(name);
}

function setAttribute(
	element: Element,
	property: string,
	value: unknown,
): void {
	const name = attributeName(element, property);
	if (value === undefined || value === null || value === false) {
		element.removeAttribute(name);
	} else {
		element.setAttribute(name, value === true ? "" : String(value));
	}
}

type StyleValues = Record<string, string | number | null | undefined | false>;

function setStyleValue(
	style: CSSStyleDeclaration,
	name: string,
	value: StyleValues[string],
): void {
	const property = name.startsWith("--") ? name : hyphenate(name);
	if (value === undefined || value === null || value === false) {
		style.removeProperty(property);
	} else {
		style.setProperty(property, String(value));
	}
}

function setStyle(element: Element, value: unknown, previous: unknown): void {
	const { style } = element as HTMLElement;
	if (typeof value === "string") {
		style.cssText = value;
		return;
	}
	if (typeof previous === "string") style.cssText = "";
	const values = (value || {}) as StyleValues;
	const old = (
		previous && typeof previous === "object" ? previous : {}
	) as StyleValues;
	for (const name in old) {
		if (!(name in values)) setStyleValue(style, name, null);
	}
	for (const name in values) {
		if (values[name] !== old[name]) setStyleValue(style, name, values[name]);
	}
}

/** What a DOM property is set to when a template no longer names it. */
function emptyLike(previous: unknown): unknown {
	if (typeof previous === "string") return "";
	return typeof previous === "boolean" ? false : undefined;
}

const ROUND = 40;
const STAR = 42;
const SQUARE = 91;

function setProperty(
	element: Element,
	name: string,
	value: unknown,
	previous: unknown,
): void {
	switch (name.charCodeAt(0)) {
		case ROUND:
			listen(element, name.slice(1, -1), value);
			return;
		case SQUARE: {
			const property = name.slice(1, -1);
			const now = value === undefined ? emptyLike(previous) : value;
			(element as unknown as Properties)[property] =
				property === "innerHTML" ? clean(String(now ?? "")) : now;
			return;
		}
		case STAR:
			return; // Hooks run last, when the node is complete.
	}
	if (name === "style") setStyle(element, value, previous);
	else if (name !== "class" && name !== "key")
		setAttribute(element, name, value);
}

function isHook(value: unknown): value is Hook {
	return typeof (value as Hook | null | undefined)?.hook === "function";
}

/** Runs the hooks that the new properties bring. */
export function runHooks(
	element: Element,
	next: Properties,
	previous: Properties,
): void {
	for (const name in next) {
		if (name.charCodeAt(0) !== STAR) continue;
		const hook = next[name];
		const old = previous[name];
		if (hook === old || !isHook(hook)) continue;
		hook.hook(element, name.slice(1), isHook(old) ? old : undefined);
	}
}

/** Gives a new element everything that its node says about it, apart from children and hooks. */
export function setProperties(element: Element, node: VNode): void {
	const { className, properties } = node;
	if (className) changeClass(element, "", className);
	for (const name in properties) {
		const value = properties[name];
		if (value === undefined || value === null || value === false) {
			// Nothing to take away from a new element, but a DOM property may default to true.
			if (value !== false || name.charCodeAt(0) !== SQUARE) continue;
		}
		setProperty(element, name, value, undefined);
	}
}

/** An element may have given itself further classes, which stay. */
function changeClass(element: Element, before: string, now: string): void {
	const all = element.getAttribute("class") ?? "";
	let next = now;
	if (all !== before) {
		const own = new Set(all.split(/\s+/));
		for (const name of before.split(" ")) own.delete(name);
		next = [now, ...own].filter(Boolean).join(" ");
	}
	if (next) element.setAttribute("class", next);
	else element.removeAttribute("class");
}

/** Brings an element from what one node said about it to what the next one says. */
export function changeProperties(
	element: Element,
	previous: VNode,
	next: VNode,
): void {
	if (next.className !== previous.className)
		changeClass(element, previous.className, next.className);
	const before = previous.properties;
	const now = next.properties;
	if (before === now) return;
	for (const name in now) {
		if (now[name] !== before[name])
			setProperty(element, name, now[name], before[name]);
	}
	for (const name in before) {
		if (!(name in now) && before[name] !== undefined)
			setProperty(element, name, undefined, before[name]);
	}
}

function isAttribute(name: string): boolean {
	const first = name.charCodeAt(0);
	return first !== ROUND && first !== SQUARE && first !== STAR;
}

/** The properties that a copied element brings along: no listeners, DOM properties or hooks. */
export function attributesOf(properties: Properties): Properties {
	const attributes: Properties = {};
	for (const name in properties) {
		if (isAttribute(name)) attributes[name] = properties[name];
	}
	return attributes;
}
