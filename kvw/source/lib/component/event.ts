import type { ComponentElement } from "./element";
import type { AllEvents } from "./events";

/**
 * Makes a method the listener for events of the elements that match a selector, as `on` does:
 * `@Event("click", ".row")`.
 */
export function Event<Name extends keyof AllEvents & string>(
	name: Name,
	selector: string,
) {
	return <E extends ComponentElement>(
		method: (this: E, event: AllEvents[Name], node: Element) => void,
		context: ClassMethodDecoratorContext<E>,
	): void => {
		context.addInitializer(function () {
			this.on(name, selector, method.bind(this));
		});
	};
}
