/**
 * Elements say with `data-private` that nobody else may learn what is in them. What the browser itself
 * takes for a secret needs no mark.
 */
const PRIVATE = [
	"[data-private]",
	"[type=password]",
	"[type=hidden]",
	"[autocomplete*=password]",
	"[autocomplete*=one-time-code]",
	"[autocomplete*=cc-]",
	"script",
	// It names whom a page is about.
	"head > title",
].join();

/** Attributes that hold a secret, whoever has them. */
const SECRET = /token|password|secret|nonce/i;

/** What lets whoever has it in, wherever it stands: a signed token, which begins as a record in base64. */
const SIGNED = /\beyJ[\w-]+\.[\w-]+\.[\w-]+/;

/** What private elements are, and not what they hold. */
const SHAPE = ["class", "type", "slot", "part", "width", "height", "viewBox"];

/** What was private once: it may leave the element that said so. */
const known = new WeakSet<Node>();

const isMarked = (node: Node): boolean =>
	node instanceof Element && node.matches(PRIVATE);

/** Whether a node is private, by itself or by what is around it. */
export function isPrivate(node: Node): boolean {
	if (known.has(node)) return true;
	const element = node instanceof Element ? node : node.parentElement;
	if (element?.closest(PRIVATE)) return true;
	const root = node.getRootNode();
	return root instanceof ShadowRoot && isPrivate(root.host);
}

/** The same for a node whose parent is known. */
export function isPrivateIn(isParentPrivate: boolean, node: Node): boolean {
	if (!isParentPrivate && !known.has(node) && !isMarked(node)) return false;
	known.add(node);
	return true;
}

/** The value of an attribute that may be recorded. What has no value tells nothing, and may matter to the looks. */
export function openValue(
	isHidden: boolean,
	name: string,
	value: string | null,
): string | null {
	const isOpen = !value || !isHidden || SHAPE.includes(name);
	return isOpen && !SECRET.test(name) && !SIGNED.test(value ?? "")
		? value
		: null;
}

/** The text of a style sheet belongs to the shape. */
export function nodeText(isHidden: boolean, node: Node): string {
	const text = node.nodeValue ?? "";
	const isOpen = !isHidden || node.parentNode?.nodeName === "STYLE";
	return isOpen && !SIGNED.test(text) ? text : "";
}
