/*
 * Keeps the events of one match for an element that lists them. A new match drops the old events
 * and starts `load`; once that has answered, `onLive` merges live messages into the same field. As
 * long as the field is undefined, a template can tell "not loaded" from "nothing happened".
 */
import { ComponentElement } from "../../lib/component";
import type { Answer } from "../../lib/model";
import type { RealMatch } from "../../models/real-match";
import type { RealMatchEvent } from "../../models/real-match-event";
import { followed } from "../../services/live/live-records";
import type { MatchUpdate } from "../../services/live/live-updates";
import { Task } from "../../services/loading/task";
import type { Translate } from "../../services/texts/translation";
import { loadMatchPart } from "../../services/tournaments/match-parts";

/** The base of what lists a match's events while they happen. It needs `liveResultsListener`. */
export abstract class MatchEvents extends ComponentElement {
	declare fires: { matchChanged: null };

	declare t: Translate;
	abstract match: RealMatch | undefined;

	/** Absent until the match's first answer is there. */
	realMatchEvents?: RealMatchEvent[] | undefined;
	readonly loading: Task<Answer, "realMatchEvents", [RealMatch]> = new Task(
		this,
		(match) => match.load(),
		"realMatchEvents",
	);

	override attached() {
		loadMatchPart(this);
	}

	matchChange() {
		this.realMatchEvents = undefined;
		this.loading.clear();
		this.load();
	}

	async load() {
		const { match } = this;
		if (!match) return;
		const answer = await this.loading.run(match);
		// A failed run gives no answer, and the earlier list then stays. The host hears
		// `matchChanged` in either case.
		if (answer) this.realMatchEvents = answer.realMatchEvents;
		this.emit("matchChanged");
	}

	onLive({ realMatchEvents = [], removedEvents }: MatchUpdate) {
		// Before the first answer there is no list to merge into, and a message is dropped.
		if (!this.realMatchEvents) return;
		// A message can carry events of other matches.
		const own = realMatchEvents.filter(
			({ realMatchId }) => realMatchId === this.match?.id,
		);
		this.realMatchEvents = followed(this.realMatchEvents, own, removedEvents);
	}
}
