import type { Answer } from "../../lib/model";
import type { RealPlayer } from "../../models/real-player";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";

/** Whom a cell is about: the horse, or somebody who earns a share of its points. */
export type Role = "horse" | "trainer" | "rider";

const racingIds = { trainer: "trainerDravo", rider: "riderDravo" } as const;

/** A day at the races as it was loaded: which horses run in a heat, and with whom. */
export class RaceDay {
	readonly #players = new Map<unknown, RealPlayer>();
	/** What trainers and riders did in all heats together. */
	readonly #people = new Map<unknown, RealPlayerMatchStat>();
	readonly #heats = new Map<number, RealPlayerMatchStat[]>();

	constructor({ realPlayers = [], realPlayerMatchStats = [] }: Answer) {
		for (const player of realPlayers)
			if (player.dravoId) this.#players.set(player.dravoId, player);
		for (const entry of realPlayerMatchStats) {
			const { batch, realPlayer } = entry;
			if (batch) this.#heats.set(batch, [...this.heat(batch), entry]);
			else if (realPlayer?.dravoId) this.#people.set(realPlayer.dravoId, entry);
		}
	}

	/** The horses of a heat, in the order in which they were shown last. */
	heat(batch: number | undefined): RealPlayerMatchStat[] {
		return this.#heats.get(batch ?? 0) ?? [];
	}

	playerOf(horse: RealPlayerMatchStat, role: Role): RealPlayer | undefined {
		if (role === "horse") return horse.realPlayer;
		return this.#players.get(horse.stats[racingIds[role]]);
	}

	/** The horse's own entry, or what its trainer or rider did in the whole day. */
	entryOf(
		horse: RealPlayerMatchStat,
		role: Role,
	): RealPlayerMatchStat | undefined {
		if (role === "horse") return horse;
		return this.#people.get(horse.stats[racingIds[role]]);
	}
}
