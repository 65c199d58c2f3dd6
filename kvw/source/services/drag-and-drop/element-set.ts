/** A set of elements that doesn't keep them alive: those that left the page for good drop out. */
export class ElementSet {
	readonly #references = new WeakMap<Element, WeakRef<Element>>();
	readonly #members = new Set<WeakRef<Element>>();

	add(element: Element): void {
		const reference = this.#references.get(element) ?? new WeakRef(element);
		this.#references.set(element, reference);
		this.#members.add(reference);
	}

	delete(element: Element): void {
		const reference = this.#references.get(element);
		if (reference) this.#members.delete(reference);
	}

	*[Symbol.iterator](): Iterator<Element> {
		for (const reference of this.#members) {
			const element = reference.deref();
			if (element) yield element;
			else this.#members.delete(reference);
		}
	}
}
