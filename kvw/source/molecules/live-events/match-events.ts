import { ComponentElement } from "../../lib/component";
import type { RealMatch } from "../../models/real-match";
import type { RealMatchEvent } from "../../models/real-match-event";
import { followed } from "../../services/live-records";
import type { MatchUpdate } from "../../services/live-updates";
import { loadInto } from "../../services/load-failure";
import { loadMatchPart } from "../../services/match-parts";

/** The base of what lists a match's events while they happen. It needs `liveResultsListener`. */
export abstract class MatchEvents extends ComponentElement {
	declare fires: { matchChanged: null };

	abstract match: RealMatch | undefined;

	/** Absent until the match's first answer is there. */
	realMatchEvents?: RealMatchEvent[] | undefined;
	hasFailed = false;

	override attached() {
		loadMatchPart(this);
	}

	matchChange() {
		this.realMatchEvents = undefined;
		this.load();
	}

	async load() {
		const { match } = this;
		if (!match) return;
		await loadInto(
			this,
			match.load().then(({ realMatchEvents = [] }) => ({ realMatchEvents })),
		);
		this.emit("matchChanged");
	}

	onLive({ realMatchEvents = [], removedEvents }: MatchUpdate) {
		if (!this.realMatchEvents) return;
		const own = realMatchEvents.filter(
			({ realMatchId }) => realMatchId === this.match?.id,
		);
		this.realMatchEvents = followed(this.realMatchEvents, own, removedEvents);
	}
}
