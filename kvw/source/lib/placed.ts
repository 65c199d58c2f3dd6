import { $, type Child, type PropertiesOf } from "./template";

/** Places an element that shows from the moment its module is part of the app. */
export const placed = (
	tag: string,
	properties: object = {},
	children: readonly Child[] = [],
) =>
	customElements.get(tag) &&
	$(tag as "div", properties as PropertiesOf<HTMLDivElement>, children);
