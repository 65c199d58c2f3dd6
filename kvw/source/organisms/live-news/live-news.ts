import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { mixin } from "../../lib/mixin";
import type { Params } from "../../lib/model";
import { Gameweek } from "../../models/gameweek";
import { RealMatchEvent } from "../../models/real-match-event";
import emitter from "../../services/emitter";
import { followed } from "../../services/live/live-records";
import liveResultsListener from "../../services/live/live-results-listener";
import type { MatchUpdate } from "../../services/live/live-updates";
import { soon } from "../../services/live/soon";
import { SmallTask } from "../../services/loading/task";
import screen from "../../services/page/screen";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import "../../atoms/scroll/scroll";
import template from "./template";

/** A bonus is worked out after the match: it is no news of it. */
const isNews = ({ statName }: RealMatchEvent) => !statName.includes("bonus");

const timeOf = ({ eventTime }: RealMatchEvent) => Date.parse(eventTime) || 0;

/**
 * What the players of a fantasy team do in a round, the newest first. It hears of the matches that
 * other elements of the page follow.
 *
 * @attr {Gameweek} gameweek the team's
 * @fires match:arr {matchesArr} with all events, after each load and each live message
 */
@Component("kv")
@Template(template)
@Translation("live_events")
@Attribute("gameweek", Gameweek)
@mixin(liveResultsListener)
export class LiveNews extends ComponentElement {
	declare t: Translate;
	declare gameweek: Gameweek | undefined;
	declare fires: { "match:arr": { matchesArr: readonly RealMatchEvent[] } };

	realMatchEvents: readonly RealMatchEvent[] = [];
	/** Their load: a host that hides an empty list tells of its failure. */
	readonly news = new SmallTask(
		this,
		(query: Params) => RealMatchEvent.load(query),
		"realMatchEvents",
	).take(({ realMatchEvents }) => {
		this.realMatchEvents = realMatchEvents.filter(isNews);
		this.report();
	});

	/** Its rows have come whole, and none of them tells of the round. */
	override get shownRecords() {
		return [];
	}

	override attached() {
		const again = soon(this, () => this.load({ $reload: true }));
		this.listen(emitter, "socket:reload", again).whileAttached(
			screen.observe(() => this.render()),
		);
		this.load();
	}

	gameweekChange() {
		this.realMatchEvents = [];
		this.news.clear();
		this.load({ $reload: true });
	}

	protected async load(options: object = {}) {
		const { gameweek } = this;
		if (!gameweek) return;
		await this.news.run({ gameweek_id: gameweek.id, ...options });
		if (this.news.failure) this.report();
	}

	onLive({ realMatchEvents = [], removedEvents = [] }: MatchUpdate): boolean {
		const { gameweek } = this;
		if (!gameweek) return false;
		const players = new Set(
			gameweek.fantasyPlayers?.map(({ realPlayerId }) => realPlayerId),
		);
		const matches = new Set(gameweek.realMatches.map(({ id }) => id));
		const known = new Set(this.realMatchEvents);
		const news = realMatchEvents.filter(
			(event) =>
				isNews(event) &&
				!known.has(event) &&
				players.has(event.realPlayerId ?? 0) &&
				matches.has(event.realMatchId),
		);
		// A message may tell of several, the oldest first.
		this.realMatchEvents = followed(
			[...new Set(news)],
			[...known],
			removedEvents,
		).sort((a, b) => timeOf(b) - timeOf(a));
		this.report();
		return (
			news.length + removedEvents.length > 0 ||
			realMatchEvents.some((event) => known.has(event))
		);
	}

	protected report() {
		this.emit("match:arr", { matchesArr: this.realMatchEvents });
	}
}

export default factory(LiveNews);

declare global {
	interface HTMLElementTagNameMap {
		"kv-live-news": LiveNews;
	}
}
