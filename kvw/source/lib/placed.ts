import { $, type Child, type PropertiesOf, type TagMap } from "./template";

/** Places an element that shows from the moment its module is part of the app. */
export const placed = <Tag extends keyof TagMap>(
	tag: Tag,
	properties: NoInfer<PropertiesOf<TagMap[Tag]>> = {} as PropertiesOf<
		TagMap[Tag]
	>,
	children: readonly Child[] = [],
) => customElements.get(tag) && $(tag, properties, children);
