import DOMPurify from "dompurify";

/**
 * A file may hold anything, and the player's page has the site's origin: whoever ran a script there would
 * have the user's session. So only these elements are built. None of them runs or loads a page.
 */
const HTML = new Set(
	`a abbr address area article aside b bdi bdo big blockquote br button canvas caption center cite code
	col colgroup data datalist dd del details dfn dialog div dl dt em fieldset figcaption figure font footer
	form h1 h2 h3 h4 h5 h6 header hgroup hr i img input ins kbd label legend li link main map mark menu meter
	nav ol optgroup option output p picture pre progress q rp rt ruby s samp search section select slot small
	source span strong style sub summary sup table tbody td textarea tfoot th thead time title tr tt u ul var
	wbr`.split(/\s+/),
);

const SVG = new Set(
	`svg circle clipPath defs desc ellipse feBlend feColorMatrix feComposite feDropShadow feFlood
	feGaussianBlur feMerge feMergeNode feOffset filter g image line linearGradient marker mask path pattern
	polygon polyline radialGradient rect stop switch symbol text textPath title tspan use`.split(
		/\s+/,
	),
);

/** The player's page knows none of them, so they are mere boxes. */
const CUSTOM = /^[a-z][a-z0-9]*(-[a-z0-9]+)+$/;

const SVG_NAMESPACE = "http://www.w3.org/2000/svg";

/** One of its own: the app's has other rules. */
const purify = DOMPurify(window);

/** Makes an element, unless its kind could do anything. */
export function makeElement(
	document: Document,
	name: string,
	parent: Node,
): Element | undefined {
	if (name === "svg" || (parent as Element).namespaceURI === SVG_NAMESPACE)
		return SVG.has(name)
			? document.createElementNS(SVG_NAMESPACE, name)
			: undefined;
	const tag = name.toLowerCase();
	if (!HTML.has(tag) && !CUSTOM.test(tag)) return undefined;
	const element = document.createElement(tag);
	// Sent with the Enter key, a form would load a page. No shadow tree lets this event out.
	if (tag === "form")
		element.addEventListener("submit", (event) => event.preventDefault());
	return element;
}

/** A new shadow root. Pictures, fields and others can't have one, whatever a file says. */
export function rootFor(host: Element): ShadowRoot | undefined {
	try {
		return host.attachShadow({ mode: "open" });
	} catch {
		return undefined;
	}
}

const isScript = (value: string): boolean =>
	/^\W*(java|vb)script:/i.test(value.replace(/[\s\p{Cc}]/gu, ""));

/** Links look like links, and lead nowhere. */
const NOWHERE = "about:blank";

/** Kinds of `link` that bring looks alone. */
const LINKS = ["stylesheet", "icon"];

/** Their names hide what a document or a form can do itself. */
const NAMED = new Set(
	"button fieldset form img input output select textarea".split(" "),
);

/** The value that an attribute may have on this element; nothing if it could do anything. */
export function safeValue(
	{ localName }: Element,
	name: string,
	value: string,
): string | undefined {
	const attribute = name.toLowerCase();
	if (isScript(value)) return undefined;
	if (CUSTOM.test(localName))
		return /^(?!on)[a-z][\w.-]*$/.test(attribute) ? value : undefined;
	if (["a", "area"].includes(localName) && attribute === "href") return NOWHERE;
	if (localName === "link" && attribute === "rel")
		return LINKS.includes(value) ? value : undefined;
	if (["id", "name"].includes(attribute) && !NAMED.has(localName)) return value;
	if (["action", "ping"].includes(attribute)) return undefined;
	return purify.isValidAttribute(localName, attribute, value)
		? value
		: undefined;
}
