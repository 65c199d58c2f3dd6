import { config } from "../../services/config";
import { valueTransition } from "../../services/page/value-transition";
import { ROUTER } from "../../services/router";
import type { RouteName } from "../../services/router/route";
import dates from "../../services/texts/dates";
import { money } from "../../services/texts/money";
import { attempt, type Changes, queueChange, queueRender } from "../frame";
import { Latest } from "../latest";
import { adoptContent, patchContent } from "../patch";
import { contentPattern, type Pattern } from "../pattern";
import { type Child, setChildren, VNode } from "../vnode";
import type { Declaration } from "./attributes";
import type {
	AddEventListener,
	AllEvents,
	Bus,
	Emitted,
	EmitValues,
	Firing,
	NamesFor,
	ValuesOf,
} from "./events";
import { hold, letGo } from "./holders";
import { mergeLoaded } from "./merge-loaded";
import { styleSheets, takeStyles } from "./styles";

/** Draws a component: the style sheet first, then its nodes. */
export type TemplateFunction<E = never> = (
	this: E,
	element: E,
) => readonly Child[];

/**
 * What an element is called, which its drawing hands on to the field or button inside. The words come
 * late with their language, and change with it.
 */
const NAMING = ["aria-label", "title"];

/** The first drawing of each tag; later elements start from a copy of it. */
const patterns = new Map<string, Pattern>();

type Hooks = Record<string, ((...values: unknown[]) => void) | undefined>;

/**
 * The base of every element of the system. A class adds the hooks it needs: `created` (once, with
 * the shadow root there), `attached` and `detached` (in pairs, `attached` after the first render),
 * one hook for each attribute (`seasonChange` for `season`) and `changed`. It is drawn again when an
 * attribute changes, and when a record does that it holds in one.
 *
 * @fires load when `update` has merged loaded data; the detail is that data
 * @fires render after the render that follows
 */
export abstract class ComponentElement extends HTMLElement {
	/** The declared attributes by their lower-case names. */
	static attributes: Map<string, Declaration> = new Map();
	/** Those of the attributes that hold records. */
	static recordProperties: readonly string[] = [];
	static tag: string;
	static className: string;
	static encapsulation?: "none";
	static template?: () => TemplateFunction | undefined;
	/** Set while one of the class's elements is being created. */
	static isCreating = false;

	static get observedAttributes(): string[] {
		// biome-ignore lint/complexity/noThisInStatic: each class has attributes of its own
		return [...this.attributes.keys(), ...NAMING];
	}

	/** The connected elements of each tag. */
	static readonly connected = new Map<string, Set<ComponentElement>>();

	/** The events of the class with their fields, for the type checker alone: see `events.ts`. */
	declare fires: object;
	declare addEventListener: AddEventListener;

	/** The combined promise of the latest `update`. (A field would look like a property set early.) */
	declare $pending?: Promise<object[]>;

	#isDrawn = false;
	#isAttached = false;
	/** The content as it was drawn last; none after a drawing that failed, so that the next starts afresh. */
	#drawing?: VNode | undefined;
	/** The texts of the style sheets that the element wears. */
	#styles: readonly string[] = [];
	#early?: Record<string, unknown>;
	/** Takes back what the element put on while it is in the page. */
	#stops: (() => void)[] = [];
	#latest?: Latest;

	constructor() {
		super();
		const names = Object.keys(this);
		if (names.length > 0) this.#early = this.#cutOut(names);
	}

	/** What was set on the element before its class was there would hide the class's properties. */
	#cutOut(names: string[]): Record<string, unknown> {
		const own = this as unknown as Record<string, unknown>;
		const early = Object.fromEntries(names.map((name) => [name, own[name]]));
		for (const name of names) delete own[name];
		return early;
	}

	/** Called once, when the element is created. */
	takeEarlyProperties(): Record<string, unknown> | undefined {
		const early = this.#early;
		this.#early = undefined;
		return early;
	}

	created?(): void;
	attached?(): void;
	detached?(): void;
	changed?(changes: Changes): void;

	get #type(): typeof ComponentElement {
		return this.constructor as typeof ComponentElement;
	}

	/** What the component draws into. */
	get #root(): ShadowRoot | this {
		return this.#type.encapsulation === "none"
			? this
			: (this.shadowRoot as ShadowRoot);
	}

	connectedCallback(): void {
		ComponentElement.connected.get(this.localName)?.add(this);
		queueRender(this, () => this.#attach());
	}

	#attach(): void {
		this.#isDrawn = true;
		if (!this.isConnected || this.#isAttached) return;
		this.#isAttached = true;
		if (!this.attached) return;
		this.attached();
		this.render();
	}

	disconnectedCallback(): void {
		ComponentElement.connected.get(this.localName)?.delete(this);
		letGo(this);
		if (!this.#isAttached) return;
		this.#isAttached = false;
		for (const stop of this.#stops.splice(0)) attempt(this, stop);
		this.detached?.();
	}

	/**
	 * Runs `stop` when the element leaves the page: for timers, observers and all else that `attached`
	 * starts. Of an element that has already left, it runs at once.
	 */
	whileAttached(stop: () => void): this {
		if (this.#isAttached) this.#stops.push(stop);
		else stop();
		return this;
	}

	/**
	 * Listens to another source until the element leaves the page. Call it in `attached`; the names
	 * are separated by blanks.
	 */
	listen<Source extends EventTarget | Bus, Names extends string>(
		source: Source,
		names: NamesFor<Source, Names>,
		callback: (...values: ValuesOf<Source, Names>) => unknown,
		options?: AddEventListenerOptions,
	): this {
		const listener = callback as EventListener;
		for (const name of names.split(" ")) {
			if (source instanceof EventTarget) {
				source.addEventListener(name, listener, options);
				this.whileAttached(() =>
					source.removeEventListener(name, listener, options),
				);
			} else {
				source.on(name as never, callback as never);
				this.whileAttached(() => source.off(name as never, callback as never));
			}
		}
		return this;
	}

	/**
	 * The result of a load, or nothing when the same task was started again meanwhile: its answer or
	 * failure is of no interest any more. Without a load, whatever is on its way counts as overtaken.
	 *
	 *     const answer = await this.latest("own teams", tournament.load("@me"));
	 *     if (!answer) return;
	 */
	latest<T>(task: string, load?: Promise<T>): Promise<T | undefined> {
		this.#latest ??= new Latest();
		return this.#latest.take(task, load);
	}

	/** A move within the page is neither a detachment nor an attachment. */
	connectedMoveCallback(): void {}

	attributeChangedCallback(
		name: string,
		before: string | null,
		now: string | null,
	): void {
		if (!this.#isDrawn || before === now) return;
		const declared = this.#type.attributes.get(name);
		if (declared) queueChange(this, declared.name, before, now);
		else this.render();
	}

	/** Called by the frame that follows a change. */
	callChangeHook(name: string, now: string | null, before: string | null) {
		const declared = this.#type.attributes.get(name.toLowerCase());
		(this as unknown as Hooks)[`${declared?.property}Change`]?.(now, before);
	}

	/** Called by the frame; a component without a template draws nothing. */
	callTemplate(): readonly Child[] | undefined {
		const template = this.#type.template?.();
		if (!template) return undefined;
		const content = template.call(this as never, this as never);
		hold(this, this.shownRecords);
		return content;
	}

	/** Those whose changes draw the element. An element that shows others, too, or fewer, names them. */
	get shownRecords(): readonly (object | undefined)[] {
		return this.#type.recordProperties.flatMap(
			(name) => Reflect.get(this, name) as object | undefined,
		);
	}

	/** Called by the frame with what the template gave. */
	draw(content: readonly Child[]): void {
		const root = this.#root;
		const now = new VNode("#root", undefined, {}, "");
		setChildren(now, content);
		if (root !== this) this.#dress(root as ShadowRoot, takeStyles(now));
		const before = this.#drawing;
		this.#drawing = undefined;
		if (before) patchContent(root, before, now);
		else this.#drawFirst(root, now);
		this.#drawing = now;
	}

	/** Elements share their style sheets, which costs less than a `style` element in each. */
	#dress(root: ShadowRoot, styles: readonly string[]): void {
		const before = this.#styles;
		if (
			styles.length === before.length &&
			styles.every((text, index) => text === before[index])
		)
			return;
		root.adoptedStyleSheets = styleSheets(this.localName, styles);
		this.#styles = styles;
	}

	#drawFirst(root: ShadowRoot | this, now: VNode): void {
		let pattern = patterns.get(this.localName);
		if (!pattern) {
			pattern = contentPattern(now);
			patterns.set(this.localName, pattern);
		}
		root.replaceChildren(document.importNode(pattern.dom, true));
		adoptContent(root, pattern.node, now);
	}

	/** Stands for what the element shows: each drawing brings another one. */
	get lastDrawn(): object | undefined {
		return this.#drawing;
	}

	/** Queues a render for the next frame; the callback runs after it. */
	render(done?: () => void): this {
		queueRender(this, done);
		return this;
	}

	/**
	 * Merges loaded data into the element: each field of the results is set as a property. A loading
	 * area around the element waits for it. It never rejects, and of several calls the latest wins.
	 */
	update(data: object | readonly object[]): Promise<object | undefined> {
		const loads = Array.isArray(data) ? data : [data];
		return mergeLoaded(this, loads, ComponentElement.prototype);
	}

	/**
	 * Dispatches an event that bubbles and crosses shadow roots. The fields of `data` are set on the
	 * event itself, apart from `detail`, which becomes the event's detail.
	 */
	emit<Fires extends object, Name extends Emitted<Fires>>(
		this: Firing<Fires>,
		name: Name,
		...values: EmitValues<Fires, Name>
	): this;
	emit(
		name: string,
		{ detail, ...fields }: { detail?: unknown } = {},
		options: EventInit = { bubbles: true, composed: true },
	): this {
		const event = new CustomEvent(name, { ...options, detail });
		this.dispatchEvent(Object.assign(event, fields));
		return this;
	}

	/**
	 * Listens for events of the elements that match a selector; the callback is called with the event
	 * and each element on its way that does.
	 */
	on<Name extends keyof AllEvents & string>(
		name: Name,
		selector: string,
		callback: (event: AllEvents[Name], node: Element) => void,
	): this {
		super.addEventListener(name, (event) => {
			for (const node of event.composedPath()) {
				if (node instanceof Element && node.matches(selector))
					callback(event as AllEvents[Name], node);
			}
		});
		return this;
	}

	/** Writes to the console, after the element's tag. */
	log(...values: unknown[]): void {
		console.log(`${this.localName}:`, ...values);
	}

	/** The address of a named route. */
	link<Name extends string>(id: RouteName<Name>, parameters?: object): string {
		return ROUTER.link<string>(id, parameters);
	}

	get kvwConfig(): typeof config {
		return config;
	}

	assetPath(path?: string): string {
		return config.assetPath(path);
	}

	get money(): typeof money {
		return money;
	}

	get valueTransition(): typeof valueTransition {
		return valueTransition;
	}

	get dates(): typeof dates {
		return dates;
	}
}
