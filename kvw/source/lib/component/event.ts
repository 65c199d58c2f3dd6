import type { ComponentElement } from "./element";

/**
 * Makes a method the listener for events of the elements that match a selector, as `on` does:
 * `@Event("click", ".row")`.
 */
export function Event(name: string, selector: string) {
	return <E extends ComponentElement>(
		method: (this: E, event: globalThis.Event, node: Element) => void,
		context: ClassMethodDecoratorContext<E>,
	): void => {
		context.addInitializer(function () {
			this.on(name, selector, method.bind(this));
		});
	};
}
