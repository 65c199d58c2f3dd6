import type { World } from "../frame/world";
import type { PlayerStatus } from "../sports/real-player-match-stats";
import type { Pick } from "./line-ups";
import { matchesIn } from "./match-collections";
import type { Tournament } from "./tournaments";

export const OVER = ["ended", "confirmed", "cancelled"];

const ACTIVE: readonly PlayerStatus[] = [
	"playing",
	"bench",
	"awaiting_confirmation",
];

interface Figures {
	/** Times the sport's factor. */
	points: number;
	minutes: number;
	isOn: boolean;
}

/** How the players do in one round of a tournament. */
export class Form {
	readonly #figures = new Map<number, Figures>();
	/** The clubs that play, or have yet to. */
	readonly #atWork = new Set<number>();
	/** The clubs that have yet to play, and those that do. */
	readonly #ahead = new Set<number>();
	readonly #live = new Set<number>();
	readonly #statuses = new Map<number, PlayerStatus[]>();

	constructor(world: World, tournament: Tournament, round: number) {
		const { game } = world;
		const { matchCollectionId } = tournament;
		const collection = game.matchCollections.need(matchCollectionId);
		for (const match of matchesIn(world, collection, round)) {
			const { id, status, realTeamIds } = match;
			if (!OVER.includes(status)) {
				for (const club of realTeamIds) this.#atWork.add(club);
			}
			const clubs = { pending: this.#ahead, live: this.#live }[
				status as string
			];
			for (const club of realTeamIds) clubs?.add(club);
			const stats = game.realPlayerMatchStats.where("realMatchId", id);
			for (const { realPlayerId, status } of stats) {
				const known = this.#statuses.get(realPlayerId) ?? [];
				this.#statuses.set(realPlayerId, [...known, status]);
			}
			if (status === "pending") continue;
			const isOn = status === "live" || status === "paused";
			for (const { realPlayerId, totalPoints, minutesPlayed } of stats) {
				const before = this.#figures.get(realPlayerId);
				this.#figures.set(realPlayerId, {
					points: totalPoints + (before?.points ?? 0),
					minutes: minutesPlayed + (before?.minutes ?? 0),
					isOn: isOn || before?.isOn === true,
				});
			}
		}
	}

	points({ realPlayerId }: Pick): number {
		return this.#figures.get(realPlayerId)?.points ?? 0;
	}

	/** Where a player stands in the round, as his mark on the field has it. */
	progress({ realPlayerId, realTeamId }: Pick): "active" | "ahead" | "done" {
		const statuses = this.#statuses.get(realPlayerId) ?? [];
		if (statuses.some((status) => ACTIVE.includes(status))) return "active";
		// Of a race day that has begun, a horse's own race may still be to come.
		const isWaiting =
			this.#live.has(realTeamId) && statuses.includes("not_started");
		return this.#ahead.has(realTeamId) || isWaiting ? "ahead" : "done";
	}

	hasPlayed({ realPlayerId }: Pick): boolean {
		return (this.#figures.get(realPlayerId)?.minutes ?? 0) > 0;
	}

	/** Whether it is certain that he does not play: whoever was left out is done when his club is. */
	isOut({ realPlayerId, realTeamId }: Pick): boolean {
		const { isOn, minutes } = this.#figures.get(realPlayerId) ?? {};
		return !isOn && !minutes && !this.#atWork.has(realTeamId);
	}
}
