import type { Account } from "../auth/accounts";
import type { Call } from "./call";
import type { Api, Records, Row } from "./records";
import type { World } from "./world";

/** What passed since the last look at the clock. */
export interface Step {
	now: number;
	/** Milliseconds by which the match day moved on: real time × speed, and jumps of the clock. */
	elapsed: number;
}

/** What a module of the services can bring. */
export interface Part {
	api?: Api;
	/** Where its calls stand below the API's root. */
	path?: string;
	/**
	 * Its calls, by method and the rest of the path: "GET", "GET @me", "GET :id",
	 * "POST :id/retry". `:id` takes numbers alone, any other name any text; the first that
	 * fits answers.
	 */
	calls?: Record<string, (call: Call) => unknown>;
	/** Pages and files outside the APIs, by method and whole path: "GET /uploads/assets/:id.svg". */
	pages?: Record<string, (call: Call) => unknown>;
	/** Calls of the control port: "GET accounts". */
	controls?: Record<
		string,
		(world: World, body: Record<string, unknown>) => unknown
	>;
	/** Adds the sample data: at the start and whenever the data are put back. */
	seed?(world: World): void;
	/** Files whose sample data must be there before, as "sports/seasons". */
	after?: string[];
	/** Called about once a second. */
	tick?(world: World, step: Step): void;
	/** Called with each socket event sent, by the event's name. */
	hears?: Record<string, (world: World, data: never) => void>;
}

export interface Resource<A extends Api, N extends keyof Records[A]>
	extends Part {
	api: A;
	/** The collection, in camelCase plural. */
	name: N;
	/**
	 * Collections behind foreign keys that do not bear their name, and null for an `…Id` that
	 * is no foreign key: `{ winningTeamId: "realTeams", shirtId: null }`.
	 */
	keys?: Partial<Record<keyof Row<A, N>, keyof Records[A] | null>>;
	/** The record as one asker may see it; without a user for a guest and on the socket. */
	show?(row: Row<A, N>, world: World, asker?: Account): Partial<Row<A, N>>;
}

export type AnyResource = Part & {
	api: Api;
	name: string;
	keys?: Record<string, string | null>;
	show?(row: object, world: World, asker?: Account): object;
};

/** Declares a resource: its records, their sample data, rules and calls. */
export function resource<A extends Api, N extends keyof Records[A] & string>(
	definition: Resource<A, N>,
): AnyResource {
	return definition as unknown as AnyResource;
}

/** Declares anything else: calls without records of their own, sample data, pages. */
export function part(definition: Part): Part {
	return definition;
}
