import type { PositionName } from "../../../kelvane-rules";
import type { Answer } from "../lib/model";
import { sum } from "../lib/util";
import { FantasyPlayer } from "../models/fantasy-player";
import type { Gameweek } from "../models/gameweek";
import type { RealTeamMembership } from "../models/real-team-membership";
import { exact } from "../models/rounding";
import script from "../workers/autocomplete.blob";
import { loadPickable } from "./teams/pickable-players";

type Player = FantasyPlayer | RealTeamMembership;
type Filter = (player: RealTeamMembership) => boolean;
/** Gets the price in tenths. */
type Prioritization = (
	player: RealTeamMembership,
	price: number,
	criterion: "price",
) => number;

/** Numbers of players by the index of their position in the tournament's list. */
type Places = Record<number, number>;

const STRUCT_SIZE = 5;
/** The position of those whom the worker only counts. */
const NONE = -1;
/** What may be spent where nothing says it, in millions. */
const AMPLE = 1000;
const PLAYING: readonly unknown[] = ["available", "confirmed", "expected"];

const endless = () => new Promise<never>(() => {});

let address: string | undefined;

/**
 * Completes the line-up of one round. The search runs in a worker, which gets the candidates once and
 * then answers one request at a time. Whoever has an engine ends it with `destroy`; a request that is
 * under way then never settles.
 */
export class AutoComplete {
	readonly filters: Filter[] = [];
	prioritization?: Prioritization;
	worker?: Worker | undefined;
	/** Settles when the worker has the candidates. */
	ready?: Promise<unknown> | undefined;

	#players?: Promise<Answer> | undefined;
	#existing?: readonly Player[] | undefined;
	/** The positions of the real players whom the worker knows. */
	#known = new Map<number, number>();

	constructor(readonly gameweek: Gameweek) {
		this.#players = this.#load();
	}

	/** The candidates and the clubs' line-ups. After a load that failed they are loaded again. */
	get players(): Promise<Answer> {
		this.#players ??= this.#load();
		return this.#players;
	}

	#load(): Promise<Answer> {
		const { tournament } = this.gameweek;
		const players = tournament
			? loadPickable(tournament)
			: Promise.reject(new Error("tournament.not_found"));
		players.catch(() => {
			this.#players = undefined;
		});
		return players;
	}

	/** Narrows the candidates. Like the priorities, it counts from the next `setup` or `restart`. */
	addFilter(filter: Filter): this {
		this.filters.push(filter);
		return this;
	}

	/** Ranks the candidates by something else than their price. */
	prioritize(prioritization: Prioritization): this {
		this.prioritization = prioritization;
		return this;
	}

	// --- worker ------------------------------------------------------------------------------

	/** Starts the worker and gives it the candidates, unless it has them. */
	setup(): Promise<unknown> {
		this.ready ??= this.#start();
		return this.ready;
	}

	async #start(): Promise<unknown> {
		address ??= URL.createObjectURL(script);
		const worker = new Worker(address);
		this.worker = worker;
		try {
			const answer = await this.players;
			return this.worker === worker
				? await this.send(this.filter(answer))
				: await endless();
		} catch (error) {
			if (this.worker !== worker) return endless();
			// The next request begins anew.
			this.destroy();
			throw error;
		}
	}

	destroy(): this {
		this.ready = undefined;
		this.worker?.terminate();
		this.worker = undefined;
		return this;
	}

	restart(): Promise<unknown> {
		return this.destroy().setup();
	}

	#post(message: object, transfer: Transferable[] = []): Promise<unknown> {
		const { worker } = this;
		if (!worker) return endless();
		return new Promise((resolve, reject) => {
			const settle = (event: MessageEvent | ErrorEvent) => {
				worker.removeEventListener("message", settle);
				worker.removeEventListener("error", settle);
				if ("data" in event) resolve(event.data.value);
				else {
					// Whoever asked reports it.
					event.preventDefault();
					reject(new Error(event.message));
				}
			};
			worker.addEventListener("message", settle);
			worker.addEventListener("error", settle);
			worker.postMessage(message, transfer);
		});
	}

	// --- candidates --------------------------------------------------------------------------

	/** Those who can be proposed: once line-ups are out, only who stands in them. */
	filter({
		realPlayerMatchStats = [],
		realTeamMemberships = [],
	}: Answer): RealTeamMembership[] {
		const { tournament } = this.gameweek;
		const hasLineUps =
			tournament?.sport === "football" && realPlayerMatchStats.length > 0;
		const fallback = hasLineUps ? "refuted" : "available";
		return realTeamMemberships.filter(
			(player) =>
				PLAYING.includes(player.statusType(tournament, fallback)) &&
				this.filters.every((filter) => filter(player)),
		);
	}

	/** What a player costs in the round; one whom the team has had before, what he would fetch. */
	price(player: Player): number {
		const { gameweek } = this;
		const { tournament } = gameweek;
		const membership =
			player instanceof FantasyPlayer ? player.realTeamMembership : player;
		return tournament?.priceContext === "gameweek"
			? (membership?.price(tournament, gameweek.gameweek) ?? 0)
			: gameweek.taxed(membership);
	}

	#indexOf({ position }: Player): number {
		const { positions = [] } = this.gameweek.tournament ?? {};
		return positions.indexOf(position as PositionName);
	}

	#record(
		{ realPlayerId, realTeamId }: Player,
		position: number,
		[price, priority] = [0, 0],
	): number[] {
		this.#known.set(realPlayerId, position);
		return [realPlayerId, position, realTeamId, price, priority];
	}

	/**
	 * Gives the worker the candidates. Picks who are none come along without a position: they are never
	 * chosen, but count for their clubs.
	 */
	send(candidates: readonly RealTeamMembership[]): Promise<unknown> {
		this.#known.clear();
		const records = candidates.map((player) => {
			const price = this.price(player) * 10;
			const priority = this.prioritization?.(player, price, "price");
			return this.#record(player, this.#indexOf(player), [
				price,
				priority ?? price,
			]);
		});
		for (const player of this.#kept)
			if (!this.#known.has(player.realPlayerId))
				records.push(this.#record(player, NONE));
		const packed = new Int32Array(records.length * STRUCT_SIZE);
		for (const [index, record] of records.entries())
			packed.set(record, index * STRUCT_SIZE);
		return this.#post(packed.buffer, [packed.buffer]);
	}

	// --- request -----------------------------------------------------------------------------

	/** The picks that stay: those of an earlier proposal are replaced. */
	get #kept(): readonly Player[] {
		const { fantasyPlayerCollection: lineUp } = this.gameweek;
		const players = this.#existing ?? lineUp?.fantasyPlayers ?? [];
		return players.filter(
			(player) => !(player instanceof FantasyPlayer && player.$isVolatile),
		);
	}

	/** The fewest and the most players of each position, on field and bench. */
	formation(): { min: Places; max: Places } {
		const { fantasyPlayerCollection: lineUp, tournament } = this.gameweek;
		const min: Places = {};
		const max: Places = {};
		for (const [index, position] of (tournament?.positions ?? []).entries()) {
			min[index] = tournament?.minPlayers[position] ?? 0;
			max[index] = tournament?.maxTotal[position] ?? 0;
		}
		min[0] = (min[0] ?? 0) + (lineUp?.goalkeeperSubstitutes ?? 0);
		return { min, max };
	}

	/** The same for the worker, which doesn't count those whom it only knows without a position. */
	#formationBeside(kept: readonly Player[]): { min: Places; max: Places } {
		const limits = this.formation();
		for (const player of kept) {
			const index = this.#indexOf(player);
			if (index < 0 || this.#known.get(player.realPlayerId) !== NONE) continue;
			for (const places of [limits.min, limits.max])
				places[index] = (places[index] ?? 0) - 1;
		}
		return limits;
	}

	/** What is left for others, in tenths. */
	#budgetBeside(kept: readonly Player[]): number {
		const { fantasyTeam, funds } = this.gameweek;
		const money = funds ?? (Number(fantasyTeam?.funds) || AMPLE);
		const spent = sum(kept.map((player) => this.price(player)));
		return exact(10 * (Number(money) - spent));
	}

	/**
	 * Proposes real players for the places that are left beside the present picks, or beside `existing`.
	 * `seat` of the service `seating` puts them into a line-up.
	 */
	async autocomplete({
		existing,
	}: {
		existing?: readonly Player[];
	} = {}): Promise<number[]> {
		this.#existing = existing;
		await this.setup();
		// People go on picking while the candidates are loaded.
		while (
			this.#kept.some(({ realPlayerId }) => !this.#known.has(realPlayerId))
		)
			await this.restart();
		const { fantasyPlayerCollection: lineUp } = this.gameweek;
		const kept = this.#kept;
		const total = lineUp?.maxTotal.total ?? 0;
		try {
			const ids = await this.#post({
				action: "autocomplete",
				existing: kept.map(({ realPlayerId }) => realPlayerId),
				...this.#formationBeside(kept),
				total,
				perTeam: lineUp?.maxPlayersPerTeam || total,
				budget: this.#budgetBeside(kept),
			});
			return ids as number[];
		} catch (error) {
			console.error(error);
			throw new Error((error as Error).message);
		}
	}
}

/** Makes an engine for a round, and has it load the candidates. */
export default function autocomplete(gameweek: Gameweek): AutoComplete {
	return new AutoComplete(gameweek);
}

Reflect.set(globalThis, "autocomplete", autocomplete);
