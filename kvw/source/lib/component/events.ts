/*
 * The types behind what is fired and heard. A class declares its events beside its attributes, each
 * with its fields, or `null` when it has none:
 *
 *     declare fires: { openChanged: { open: boolean }; cancel: null };
 *
 * `emit` takes only these. Events bubble, so a listener may name any event that some element fires or
 * the browser sends; of the element it listens to, it knows the fields exactly.
 *
 * A conditional type over an element stands in brackets, `[E] extends [...]`. Otherwise the compiler
 * works it out for every union of all tags, which takes minutes.
 */

export interface Firing<Fires extends object = object> {
	fires: Fires;
}

/** The type of a field that depends on an attribute, as a form control's value does. */
// biome-ignore lint/suspicious/noExplicitAny: whoever sets the attribute knows
export type Varying = any;

/** What every element fires. */
interface CommonEvents {
	load: { detail?: Varying };
	render: null;
}

type Fired<Fires> = Fires & Omit<CommonEvents, keyof Fires>;

/** The names that an element may emit. */
export type Emitted<Fires> = (keyof Fires | keyof CommonEvents) & string;

type FieldsOf<Fires, Name> = Name extends keyof Fired<Fires>
	? Fired<Fires>[Name]
	: never;

/** What `emit` takes after the name: the fields, unless there are none to give. */
export type EmitValues<Fires, Name> =
	FieldsOf<Fires, Name> extends infer Fields
		? [Fields] extends [null]
			? [fields?: Record<string, never>, options?: EventInit]
			: Partial<Fields> extends Fields
				? [fields?: Fields, options?: EventInit]
				: [fields: Fields, options?: EventInit]
		: never;

/** What the elements fire, each by itself. */
type EachFires<E = HTMLElementTagNameMap[keyof HTMLElementTagNameMap]> =
	E extends Firing<infer Fires> ? Fires : never;

type NameIn<Fires> = Fires extends unknown ? keyof Fires & string : never;

type FieldsIn<Fires, Name> = Fires extends unknown
	? Name extends keyof Fires
		? Fires[Name]
		: never
	: never;

type WithFields<Fields> = Fields extends null ? Event : Event & Fields;

type OwnEvents<Fires, E = EventTarget | null> = {
	[Name in keyof Fires]: WithFields<Fires[Name]> & { currentTarget: E };
};

type FiredEvents = {
	[Name in Exclude<
		NameIn<EachFires>,
		keyof HTMLElementEventMap | keyof CommonEvents
	>]: WithFields<FieldsIn<EachFires, Name>>;
};

/** The events of the browser, and those that some element fires, with the fields that they may have. */
export interface AllEvents
	extends FiredEvents,
		OwnEvents<CommonEvents>,
		Omit<HTMLElementEventMap, keyof CommonEvents> {}

/** What a listener gets that hears an event at an element. */
type HeardAt<Fires, Name> = Name extends keyof Fires
	? WithFields<Fires[Name]>
	: Name extends keyof AllEvents
		? AllEvents[Name]
		: never;

/** `addEventListener` of a component: as the browser's, but for known events alone. */
export type AddEventListener = <
	Fires extends object,
	Name extends (keyof Fires | keyof AllEvents) & string,
>(
	this: Firing<Fires>,
	name: Name,
	listener: (event: HeardAt<Fires, Name>) => unknown,
	options?: boolean | AddEventListenerOptions,
) => void;

/** What can be listened to besides events: the page's bus, the socket, a scroller. */
export interface Bus {
	/** The values of each message. */
	readonly messages: object;
	on(name: never, callback: never): unknown;
	off(name: never, callback: never): unknown;
}

/** What the page, its window and all that stands in them tell. */
interface PageEvents
	extends AllEvents,
		Omit<WindowEventMap & DocumentEventMap, keyof AllEvents> {}

type PageMessages = { [Name in keyof PageEvents]: [event: PageEvents[Name]] };

type Messages<Source> = Source extends Bus ? Source["messages"] : PageMessages;

type Split<Names> = Names extends `${infer First} ${infer Rest}`
	? First | Split<Rest>
	: Names;

/** Lets names through, separated by blanks, when the source knows all of them. */
export type NamesFor<Source, Names> = [Split<Names>] extends [
	keyof Messages<Source>,
]
	? Names
	: keyof Messages<Source> & string;

/** The values that a listener for these names gets. */
export type ValuesOf<Source, Names> = Extract<
	Messages<Source>[Split<Names> & keyof Messages<Source>],
	readonly unknown[]
>;

type Listener<E> = ((event: E) => unknown) | false | null | undefined;

type Listeners<Events> = {
	[Name in keyof Events & string as `(${Name})`]?: Listener<Events[Name]>;
};

/** An interface, which the compiler works out only once. */
interface AllListeners extends Listeners<AllEvents> {}

/** The listeners that a template may give to an element. */
export type ListenersOf<E> = [E] extends [Firing<infer Fires>]
	? [keyof Fires] extends [never]
		? AllListeners
		: Listeners<OwnEvents<Fires, E>> &
				Omit<AllListeners, `(${keyof Fires & string})`>
	: AllListeners;
