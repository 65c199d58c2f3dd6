import { isConstructing } from "../construct";
import { attempt } from "../frame";
import type { ComponentElement } from "./element";

type Type = typeof ComponentElement;
type Constructor = new () => ComponentElement;

/**
 * `createElement` refuses an element that has attributes or children when it is made. What its
 * `created` hook gave it waits until the element is in the page, or the caller is done.
 */
const setAside = new WeakMap<Element, () => void>();

function setContentAside(element: Element): void {
	const attributes = [...element.attributes].map(
		({ name, value }) => [name, value] as const,
	);
	const nodes = [...element.childNodes];
	for (const [name] of attributes) element.removeAttribute(name);
	element.replaceChildren();
	const restore = () => {
		if (!setAside.delete(element)) return;
		for (const [name, value] of attributes) {
			if (!element.hasAttribute(name)) element.setAttribute(name, value);
		}
		element.prepend(...nodes);
	};
	setAside.set(element, restore);
	queueMicrotask(restore);
}

/**
 * A field of the same name would hide the property of a declared attribute. Found at the first
 * element of a class, so that it can't go unnoticed.
 */
function checkFields(element: ComponentElement, { attributes }: Type): void {
	for (const { property } of attributes.values()) {
		if (Object.hasOwn(element, property))
			throw new Error(`${element.localName}: write "declare ${property}"`);
	}
}

/** The class that the browser knows: it creates the component once its own constructor is done. */
export function widgetOf(Declared: Constructor): Constructor {
	let isChecked = false;
	return class Widget extends Declared {
		constructor() {
			super();
			const type = this.constructor as Type;
			if (!isChecked) checkFields(this, type);
			isChecked = true;
			const isNew =
				!isConstructing() &&
				!(this.parentNode || this.firstChild || this.hasAttributes());
			if (type.encapsulation !== "none" && !this.shadowRoot)
				this.attachShadow({ mode: "open" });
			type.isCreating = true;
			attempt(this, () => this.created?.());
			type.isCreating = false;
			Object.assign(this, this.takeEarlyProperties());
			if (isNew && (this.firstChild || this.hasAttributes()))
				setContentAside(this);
		}

		override connectedCallback(): void {
			setAside.get(this)?.();
			super.connectedCallback();
		}
	};
}
