/**
 * The types behind the events of the elements. A class declares what it fires beside its attributes,
 * each event with its fields, or `null` when it has none:
 *
 *     declare fires: { openChanged: { open: boolean }; cancel: null };
 *
 * `emit` takes only these. Events bubble, so a listener may name any event that some element fires,
 * or the browser.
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

/** Every event that some element fires, with the fields that it may have, and those of the browser. */
type AllEvents = Omit<HTMLElementEventMap, keyof CommonEvents> &
	OwnEvents<CommonEvents> & {
		[Name in Exclude<NameIn<EachFires>, keyof HTMLElementEventMap>]: WithFields<
			FieldsIn<EachFires, Name>
		>;
	};

type Listener<E> = ((event: E) => unknown) | false | null | undefined;

type Listeners<Events> = {
	[Name in keyof Events & string as `(${Name})`]?: Listener<Events[Name]>;
};

/** As an interface it costs the type checker a tenth. */
interface AllListeners extends Listeners<AllEvents> {}

/** The listeners that a template may give to an element. */
export type ListenersOf<E> = [E] extends [Firing<infer Fires>]
	? [keyof Fires] extends [never]
		? AllListeners
		: Listeners<OwnEvents<Fires, E>> &
				Omit<AllListeners, `(${keyof Fires & string})`>
	: AllListeners;
