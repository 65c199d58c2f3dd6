import type { RealMatchEvent } from "../real-match-events";
import type { RealMatch } from "../real-matches";
import type { RealPlayerMatchStat } from "../real-player-match-stats";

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

	/** As it goes out over the socket. */
	get message(): LiveMessage {
		return {
			realMatches: [...this.realMatches],
			realMatchEvents: [...this.realMatchEvents],
			realPlayerMatchStats: [...this.realPlayerMatchStats],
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
