import type { ComponentElement } from "./component/element";
import type { ListenersOf } from "./component/events";
import type { Child, Hook, Properties } from "./vnode";
import { classText, setChildren, VNode } from "./vnode";

export type { TemplateFunction } from "./component/element";
export type { Child, Hook, VNode } from "./vnode";

/** `true` makes an attribute present, `false` and nothing leave it out; a record gives its id. */
type AttributeValue = string | number | boolean | object | null | undefined;

type ClassValue =
	| string
	| false
	| null
	| undefined
	| Record<string, unknown>
	| readonly ClassValue[];

type StyleValue =
	string | Record<string, string | number | false | null | undefined>;

interface SharedProperties {
	class?: ClassValue;
	style?: StyleValue;
	/** The node's identity among its siblings: a record or its id. */
	key?: unknown;
	[aria: `aria-${string}`]: AttributeValue;
	[data: `data-${string}`]: AttributeValue;
	[hook: `*${string}`]: Hook | false | null | undefined;
}

/** DOM properties in square brackets, each with the type that the element gives it. */
type DomProperties<E> = {
	[Name in keyof E & string as `[${Name}]`]?: E[Name] | undefined;
};

type GlobalAttribute =
	| "id"
	| "slot"
	| "title"
	| "role"
	| "tabindex"
	| "lang"
	| "dir"
	| "hidden"
	| "inert"
	| "draggable"
	| "part"
	| "popover"
	| "autofocus"
	| "contenteditable"
	| "inputmode"
	| "enterkeyhint"
	| "spellcheck"
	| "translate"
	| "autocapitalize";

type HtmlAttribute =
	| "abbr"
	| "accept"
	| "action"
	| "allow"
	| "alt"
	| "async"
	| "autocomplete"
	| "checked"
	| "cols"
	| "colspan"
	| "controls"
	| "datetime"
	| "decoding"
	| "disabled"
	| "download"
	| "enctype"
	| "fetchpriority"
	| "for"
	| "form"
	| "headers"
	| "height"
	| "high"
	| "href"
	| "hreflang"
	| "label"
	| "list"
	| "loading"
	| "loop"
	| "low"
	| "max"
	| "maxlength"
	| "media"
	| "method"
	| "min"
	| "minlength"
	| "multiple"
	| "muted"
	| "name"
	| "novalidate"
	| "open"
	| "optimum"
	| "pattern"
	| "placeholder"
	| "poster"
	| "preload"
	| "readonly"
	| "referrerpolicy"
	| "rel"
	| "required"
	| "reversed"
	| "rows"
	| "rowspan"
	| "sandbox"
	| "scope"
	| "selected"
	| "size"
	| "sizes"
	| "span"
	| "src"
	| "srcset"
	| "start"
	| "step"
	| "target"
	| "type"
	| "value"
	| "width"
	| "wrap";

type SvgAttribute =
	| "clip-path"
	| "cx"
	| "cy"
	| "d"
	| "dominant-baseline"
	| "dx"
	| "dy"
	| "fill"
	| "fill-opacity"
	| "fill-rule"
	| "gradientUnits"
	| "height"
	| "href"
	| "marker-end"
	| "mask"
	| "offset"
	| "opacity"
	| "pathLength"
	| "points"
	| "preserveAspectRatio"
	| "r"
	| "rx"
	| "ry"
	| "stop-color"
	| "stop-opacity"
	| "stroke"
	| "stroke-dasharray"
	| "stroke-dashoffset"
	| "stroke-linecap"
	| "stroke-linejoin"
	| "stroke-opacity"
	| "stroke-width"
	| "text-anchor"
	| "transform"
	| "viewBox"
	| "width"
	| "x"
	| "x1"
	| "x2"
	| "xmlns"
	| "y"
	| "y1"
	| "y2";

type KebabCase<Name extends string> = Name extends `${infer First}${infer Rest}`
	? First extends Lowercase<First>
		? `${First}${KebabCase<Rest>}`
		: `-${Lowercase<First>}${KebabCase<Rest>}`
	: Name;

/** A component takes the attributes behind its own properties. */
type OwnAttributes<E> = {
	[Name in Exclude<
		keyof E & string,
		keyof ComponentElement
	> as E[Name] extends (...values: never[]) => unknown
		? never
		: Name | KebabCase<Name>]?: AttributeValue;
};

type Attributes<E> = [E] extends [ComponentElement]
	? OwnAttributes<E> & { [Name in GlobalAttribute]?: AttributeValue }
	: [E] extends [SVGElement]
		? { [Name in GlobalAttribute | SvgAttribute]?: AttributeValue }
		: { [Name in GlobalAttribute | HtmlAttribute]?: AttributeValue };

/** Every element that `$` can make: a component adds its tag to `HTMLElementTagNameMap`. */
export type TagMap = HTMLElementTagNameMap &
	Omit<SVGElementTagNameMap, keyof HTMLElementTagNameMap>;

export type PropertiesOf<E> = SharedProperties &
	DomProperties<E> &
	Attributes<E> &
	ListenersOf<E>;

/**
 * Makes a virtual node. The form of a property's name says what it is: `href` an attribute,
 * `(click)` a listener, `[value]` a DOM property, `*focus` a hook; `class`, `style` and `key` take
 * the values described at their types.
 */
export function $<Tag extends keyof TagMap>(
	tag: Tag,
	properties: NoInfer<PropertiesOf<TagMap[Tag]>> = {} as PropertiesOf<
		TagMap[Tag]
	>,
	children?: readonly Child[],
): VNode {
	const own = properties as Properties;
	const node = new VNode(
		tag,
		own.key ?? undefined,
		own,
		own.class ? classText(own.class) : "",
	);
	if (children) setChildren(node, children);
	return node;
}
