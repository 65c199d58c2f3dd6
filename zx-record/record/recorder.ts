import type { Batch, Change, NodeRecord, Recording } from "../recording";
import { idOf } from "./ids";
import { listen } from "./input";
import { changesOf } from "./mutations";
import { isPrivate } from "./privacy";
import { type Finder, snapshot } from "./snapshot";

const EVERYTHING = {
	attributes: true,
	characterData: true,
	childList: true,
	subtree: true,
};

/** One recording, from its beginning to the stop. */
export class Recorder implements Finder {
	readonly #batches: Batch[] = [];
	readonly #roots: Set<Node>;
	readonly #tree: NodeRecord;
	/** Elements that wait for their modules, by their tags. */
	readonly #undefined = new Map<string, Element[]>();
	readonly #observer = new MutationObserver((records) =>
		this.#take(changesOf(records, this)),
	);
	readonly #begin: number;
	readonly #unlisten: () => void;
	#isRunning = false;
	#recording?: Recording;

	constructor(root: Node) {
		this.#roots = new Set([root]);
		this.#tree = snapshot(root, isPrivate(root), this);
		this.#isRunning = true;
		this.#begin = performance.now();
		this.#unlisten = listen(this.#roots, (change) => this.#take([change]));
		for (const each of this.#roots) this.#observe(each);
	}

	#take(changes: Change[]) {
		this.#batches.push({ time: performance.now() - this.#begin, changes });
	}

	#observe(root: Node) {
		this.#observer.observe(root, EVERYTHING);
	}

	foundRoot(root: ShadowRoot) {
		if (this.#isRunning) this.#observe(root);
		else this.#roots.add(root);
	}

	foundUndefined(element: Element) {
		const { localName } = element;
		const waiting = this.#undefined.get(localName);
		if (waiting) {
			waiting.push(element);
			return;
		}
		this.#undefined.set(localName, [element]);
		// Many tags never become elements, and shall keep no recording alive.
		const recorder = new WeakRef(this);
		customElements.whenDefined(localName).then(
			() => {
				recorder.deref()?.define(localName);
			},
			// Some tags of SVG look like an element's, and can't be one.
			() => {},
		);
	}

	/** The module has come, and with it the shadow roots of elements that were there. */
	define(name: string) {
		const changes = (this.#undefined.get(name) ?? []).flatMap((element) => {
			const { shadowRoot } = element;
			// Whatever was recorded since has it already.
			if (!shadowRoot || idOf(shadowRoot) !== undefined) return [];
			const added = [snapshot(shadowRoot, isPrivate(element), this)];
			this.foundRoot(shadowRoot);
			const target = idOf(element);
			const value = { added, removed: [] };
			return { type: "childList" as const, target, value };
		});
		this.#undefined.delete(name);
		if (changes.length) this.#take(changes);
	}

	stop(): Recording {
		this.#recording ??= this.#end();
		return this.#recording;
	}

	#end(): Recording {
		this.#take([]);
		this.#observer.disconnect();
		this.#unlisten();
		this.#undefined.clear();
		const { offsetHeight, offsetWidth } = document.documentElement;
		return {
			tree: this.#tree,
			changes: this.#batches,
			width: innerWidth,
			height: innerHeight,
			document: { height: offsetHeight, width: offsetWidth },
		};
	}
}
