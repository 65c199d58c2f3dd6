/*
 * Turns node records into live nodes of the given document and then repeats recorded changes on
 * them. Building goes down recursively: each record is made or matched to a node, stored under its
 * id, given its attributes, then its children and its shadow tree. Later changes find their nodes
 * by those ids. Elements and attribute values pass through the checks in `safe`, and shared style
 * sheets go to `Sheets` instead of into the tree.
 */
import {
	ADOPTED,
	type Attribute,
	type Change,
	type NodeRecord,
} from "../recording";
import { makeElement, rootFor, safeValue } from "./safe";
import { Sheets } from "./sheets";

/**
 * Asks for a property, since `instanceof` fails for nodes that belong to another window.
 */
const isRoot = (node: Node): node is Document | ShadowRoot =>
	"adoptedStyleSheets" in node;

const isAdopted = ({ attrs, name }: NodeRecord): boolean =>
	name === "STYLE" && Boolean(attrs?.some((it) => it.name === ADOPTED));

const childrenOf = ({ content }: NodeRecord): NodeRecord[] =>
	typeof content === "string" ? [] : content;

/**
 * Builds a recorded page in another document. That one makes all nodes itself: it knows none of the app's
 * elements, so none of them comes to life.
 */
export class Rebuilt {
	readonly #nodes = new Map<number, Node>();
	readonly #sheets = new Sheets();

	constructor(readonly document: Document) {}

	node(id: number | undefined): Node | undefined {
		return id === undefined ? undefined : this.#nodes.get(id);
	}

	/** Forgets the page that was built. `clear` takes out what is in its head and its body. */
	forget(clear: (parent: Node) => void) {
		const { body, documentElement, head } = this.document;
		this.#nodes.clear();
		this.document.adoptedStyleSheets = [];
		// The attributes are copied before the loop because the list is live: removing while
		// walking it would skip some.
		for (const element of [documentElement, head, body])
			for (const { name } of [...element.attributes])
				element.removeAttribute(name);
		for (const element of [head, body]) clear(element);
		// Takes out whatever stands beside the head and the body. Those two stay, since `build`
		// fills them again instead of making new ones.
		for (const node of [...documentElement.childNodes])
			if (node !== head && node !== body) node.remove();
	}

	build(record: NodeRecord, parent: Node = this.document) {
		const { content, id, name } = record;
		const { body, documentElement, head } = this.document;
		if (name === "#text") {
			// A document can't hold text directly; appending it would throw.
			if (parent.nodeType === Node.DOCUMENT_NODE) return;
			const text = this.document.createTextNode(String(content));
			this.#nodes.set(id, text);
			parent.appendChild(text);
		} else if (name === "#document") this.#buildDocument(record);
		else if (name === "#document-fragment") this.#buildShadow(record, parent);
		else if (name === "HTML") this.#fill(documentElement, record);
		else if (name === "HEAD") this.#fill(head, record);
		else if (name === "BODY") this.#fill(body, record);
		else this.#buildElement(record, parent);
	}

	#buildDocument(record: NodeRecord) {
		this.#nodes.set(record.id, this.document);
		const children = childrenOf(record);
		// The last child is taken for the page's root element. Of the others only adopted styles
		// are built, so from a doctype, an adopted STYLE and HTML the doctype is left out.
		const element = children.at(-1);
		for (const child of children)
			if (child === element || isAdopted(child)) this.build(child);
	}

	#buildShadow(record: NodeRecord, host: Node) {
		// A host can be given a shadow root only once, so one that is there is used again. Where
		// none can be attached, the shadow tree is left out.
		const root = (host as Element).shadowRoot ?? rootFor(host as Element);
		if (root) this.#fill(root, record);
	}

	#buildElement(record: NodeRecord, parent: Node) {
		const element = makeElement(this.document, record.name, parent);
		// A refused element takes its whole subtree with it. None of those ids is stored, so
		// looking them up later gives nothing.
		if (!element) return;
		// Has to come before adopting, which reads the sheet's text from the element's children.
		this.#fill(element, record);
		if (isAdopted(record) && isRoot(parent))
			this.#sheets.adopt(parent, element);
		else if (parent.nodeType !== Node.DOCUMENT_NODE)
			parent.appendChild(element);
	}

	#fill(node: Node, record: NodeRecord) {
		this.#nodes.set(record.id, node);
		for (const attribute of record.attrs ?? [])
			this.#setAttribute(node as Element, attribute);
		for (const child of childrenOf(record)) this.build(child, node);
		if (record.shadow) this.#buildShadow(record.shadow, node);
	}

	#setAttribute(element: Element, { name, value }: Attribute) {
		const safe = safeValue(element, name, value);
		if (safe !== undefined) element.setAttribute(name, safe);
	}

	/** Repeats a change. Those of the pointer and of keys change nothing here. */
	apply(change: Change, target: Node) {
		if (change.type === "attributes") {
			const { name, value } = change;
			if (value === null) (target as Element).removeAttribute(name);
			else this.#setAttribute(target as Element, { name, value });
		} else if (change.type === "characterData") target.nodeValue = change.value;
		else if (change.type === "childList") {
			const { added, removed } = change.value;
			for (const record of added) this.build(record, target);
			for (const id of removed) this.#remove(id);
		}
	}

	#remove(id: number | null) {
		const node = this.node(id ?? undefined);
		if (!node) return;
		// An adopted style was never put into the tree, so removing the node alone would leave its
		// sheet in force. For other nodes this does nothing.
		this.#sheets.drop(node);
		(node as ChildNode).remove();
	}
}
