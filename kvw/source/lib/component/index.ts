export { Attribute, Attributes } from "./attributes";
export { ComponentElement } from "./element";
export { Event } from "./event";
export type { Firing, Varying } from "./events";
export { http } from "./http";
export { allElements, Component, factory, renderSite } from "./register";
export { Template } from "./template-decorator";
export {
	Validatable,
	type Validated,
	ValidatedElement,
} from "./validatable";
