import type { RealMatchEvent } from "../real-match-events";
import type { RealMatch } from "../real-matches";
import type { RealPlayerMatchStat } from "../real-player-match-stats";

/** More players' figures than this come only from a jump of the clock over several rounds. */
const MANY = 2000;

/** What a look at the clock changed in a season. */
export class Changes {
	readonly realMatches = new Set<RealMatch>();
	readonly realMatchEvents = new Set<RealMatchEvent>();
	readonly realPlayerMatchStats = new Set<RealPlayerMatchStat>();
	readonly removedEvents: number[] = [];
	readonly removedStats: number[] = [];

	get empty(): boolean {
		return !(
			this.realMatches.size ||
			this.realMatchEvents.size ||
			this.realPlayerMatchStats.size ||
			this.removedEvents.length ||
			this.removedStats.length
		);
	}

	/**
	 * As it goes out over the socket. After a long jump only the matches are told: pages
	 * load the rest when they show it.
	 */
	get message(): LiveMessage {
		const isLong = this.realPlayerMatchStats.size > MANY;
		return {
			realMatches: [...this.realMatches],
			realMatchEvents: isLong ? [] : [...this.realMatchEvents],
			realPlayerMatchStats: isLong ? [] : [...this.realPlayerMatchStats],
			removedEvents: this.removedEvents,
			removedStats: this.removedStats,
		};
	}
}

/** The payload of `matches:live`. */
export interface LiveMessage {
	realMatches: RealMatch[];
	realMatchEvents: RealMatchEvent[];
	realPlayerMatchStats: RealPlayerMatchStat[];
	removedEvents: number[];
	removedStats: number[];
}
