import DOMPurify, { type Config } from "dompurify";

const common: Config = { ADD_ATTR: ["target"] };

/** A text asks people for nothing, and dresses nothing but itself. */
const rules: Config = {
	...common,
	FORBID_TAGS: [
		"button",
		"dialog",
		"form",
		"input",
		"select",
		"style",
		"textarea",
	],
};

const rulesWithElements: Config = {
	...common,
	CUSTOM_ELEMENT_HANDLING: {
		tagNameCheck: /^(kv|zxt|i|qlo)-/,
		attributeNameCheck: /^(?!on)[a-z][a-z0-9-]*$/,
	},
};

/** What a text may say of its own looks. With more it could lie over the page, or be wider. */
const LOOKS = [
	"font-style",
	"font-weight",
	"text-align",
	"text-decoration",
	"vertical-align",
];

// Without a page there is nothing to clean, and no hook.
if (DOMPurify.isSupported) {
	DOMPurify.addHook("uponSanitizeAttribute", (element, attribute) => {
		if (attribute.attrName !== "style") return;
		const { style } = element as HTMLElement;
		attribute.attrValue = LOOKS.map((name) => [
			name,
			style.getPropertyValue(name),
		])
			.filter(([, value]) => value)
			.map((pair) => pair.join(": "))
			.join("; ");
		attribute.keepAttr = attribute.attrValue !== "";
	});
}

/**
 * Makes a text safe to be set as inner HTML: scripts, listeners, script addresses, forms and style
 * sheets go, formatting and links stay. Whatever becomes markup passes through here. Our own elements stay only where
 * `elements` is set, as templates written in code need.
 */
export function clean(html: string, { elements = false } = {}): string {
	if (!/[<&]/.test(html)) return html;
	return DOMPurify.sanitize(html, elements ? rulesWithElements : rules);
}

/** What markup says, for places that take plain text alone: a tab's title, the choices of a select. */
export function plain(html = ""): string {
	const inOneLine = html.replace(/<br\b[^>]*>/gi, " ");
	const page = new DOMParser().parseFromString(inOneLine, "text/html");
	return page.body.textContent.trim();
}

const entities: Record<string, string> = {
	"&": "&amp;",
	"<": "&lt;",
	">": "&gt;",
	'"': "&quot;",
	"'": "&#39;",
};

/** Writes a text as markup that shows this very text, in an element or in a quoted attribute. */
export const escapeHtml = (text: string): string =>
	text.replace(/[&<>"']/g, (character) => entities[character] as string);

function follow(data: unknown, path: string): unknown {
	let value = data;
	for (const key of path.split(".")) {
		if (value === null || value === undefined) return undefined;
		value = (value as Record<string, unknown>)[key];
	}
	return value;
}

/**
 * Replaces each "{name}" by the data's value of that name, which may be a dotted path. Placeholders
 * without a value stay as written. `write` turns each value into its final form: `escapeHtml` where
 * the result is markup. A full stop that ends both a value ("Jr.") and its sentence is written once.
 */
export const fill = (
	text: string,
	data: object,
	write: (value: string) => string = (value) => value,
): string =>
	text.replace(
		/\{([^{}]+)\}(\.(?!\.))?/g,
		(found, path: string, stop: string = "") => {
			const value = follow(data, path.trim()) ?? undefined;
			if (value === undefined) return found;
			const written = write(String(value));
			return written.endsWith(".") ? written : written + stop;
		},
	);
