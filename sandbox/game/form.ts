import type { World } from "../frame/world";
import type { Pick } from "./line-ups";
import { matchesIn } from "./match-collections";
import type { Tournament } from "./tournaments";

export const OVER = ["ended", "confirmed", "cancelled"];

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

	constructor(world: World, tournament: Tournament, round: number) {
		const { game } = world;
		const { matchCollectionId } = tournament;
		const collection = game.matchCollections.need(matchCollectionId);
		for (const match of matchesIn(world, collection, round)) {
			const { id, status, realTeamIds } = match;
			if (!OVER.includes(status)) {
				for (const club of realTeamIds) this.#atWork.add(club);
			}
			if (status === "pending") continue;
			const isOn = status === "live" || status === "paused";
			const stats = game.realPlayerMatchStats.where("realMatchId", id);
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

	isPlaying({ realPlayerId }: Pick): boolean {
		return this.#figures.get(realPlayerId)?.isOn ?? false;
	}

	/** Whoever was left out is done as well when his club is. */
	isDone(player: Pick): boolean {
		return !this.isPlaying(player) && !this.#atWork.has(player.realTeamId);
	}

	hasPlayed({ realPlayerId }: Pick): boolean {
		return (this.#figures.get(realPlayerId)?.minutes ?? 0) > 0;
	}

	/** Whether it is certain that he does not play. */
	isOut(player: Pick): boolean {
		return this.isDone(player) && !this.hasPlayed(player);
	}
}
