/*
 * Gives a class a static `template` that returns its drawing function; for a record of sizes the
 * choice is made at each call, so a redraw follows the screen.
 */
import screen from "../../services/page/screen";
import type { ComponentClass } from "./attributes";
import type { ComponentElement, TemplateFunction } from "./element";
import { allElements } from "./register";

type Size = "desktop" | "tablet" | "tablet-portrait" | "mobile";
type BySize<E> = Partial<Record<Size, TemplateFunction<E>>>;

function choose<E>(templates: BySize<E>): TemplateFunction<E> | undefined {
	const { desktop, mobile, tablet } = templates;
	// With only `mobile` and `tablet` given, "desktop" draws `mobile`; a lone "tablet-portrait"
	// serves no other size.
	return templates[screen.size as Size] ?? desktop ?? mobile ?? tablet;
}

/** Sets what draws a component: one template, or one for each screen size. */
export function Template<E>(template: TemplateFunction<E> | BySize<E>) {
	return <C extends ComponentClass<E>>(
		declared: C,
		_context: ClassDecoratorContext<C>,
	): void => {
		const type = declared as unknown as typeof ComponentElement;
		if (typeof template === "function") {
			type.template = () => template as TemplateFunction;
			return;
		}
		type.template = () => choose(template) as TemplateFunction;
		screen.observe(() => {
			// The tag is read this late because `Component` sets it after this decorator has run.
			for (const element of allElements().get(type.tag) ?? []) element.render();
		});
	};
}
