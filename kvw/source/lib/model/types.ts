import type { Base } from "./base";

declare global {
	/**
	 * The record classes of the game API by class name. Every class adds itself where it is defined,
	 * so that answers, relations and the registry are typed:
	 *
	 *     declare global { interface GameRecords { Tournament: Tournament } }
	 */
	interface GameRecords {}

	/** The record classes of the wallet API. */
	interface WalletRecords {}

	/** Keys of answers that name no record class; whoever reads another one adds it. */
	interface AnswerValues {
		total: number;
		count: number;
	}
}

type Name<Records> = keyof Records & string;

type Plural<Key extends string> = Key extends `${string}dds`
	? Key
	: Key extends `${string}${"ay" | "ey" | "oy" | "uy"}`
		? `${Key}s`
		: Key extends `${infer Start}y`
			? `${Start}ies`
			: Key extends `${string}${"s" | "x" | "ch" | "sh"}`
				? `${Key}es`
				: `${Key}s`;

// "odds" is its own plural: its key holds a list.
type Singular<Key extends string> = Key extends `${string}dds` ? never : Key;

/** What a request answers: lists under a class's plural name, one record under its singular one. */
export type Answer<Records = GameRecords> = {
	[N in Name<Records> as Singular<Uncapitalize<N>>]?: Records[N];
} & {
	[N in Name<Records> as Plural<Uncapitalize<N>>]?: Records[N][];
} & Partial<AnswerValues>;

/** The records that a class's relations and answers can name. */
export type RecordsOf<R> = R extends Base<infer Records> ? Records : never;

/** A record class as found by name in the registry. */
export type RecordClass<R extends Base<object> = Base<object>> = {
	new (): R;
} & Omit<typeof Base, "prototype">;

export type Models<Records> = {
	[N in Name<Records>]: RecordClass<Extract<Records[N], Base<object>>>;
};

export type Key = number | string;

type Found<Records, Relation extends string> = {
	[N in Name<Records>]: Relation extends
		| N
		| Uncapitalize<N>
		| Plural<Uncapitalize<N>>
		? Records[N]
		: never;
}[Name<Records>];

type OrBase<R> = [R] extends [never] ? Base<object> : R;

/** A relation's target: a class name, or that with the field that holds the key. */
export type Target = string | { className: string; foreign: string };

type TargetName<Relation extends string, T> = T extends { className: infer N }
	? N & string
	: T extends string
		? T
		: Relation;

/** The record type that a relation leads to, in whichever API. */
export type Related<Relation extends string, T> = OrBase<
	| Found<GameRecords, TargetName<Relation, T>>
	| Found<WalletRecords, TargetName<Relation, T>>
>;

/** A class whose instances declare the given members; decorators of classes ask for it. */
export type Declares<Members> = abstract new (...args: never[]) => Members;
