import { Attribute, ComponentElement } from "../../lib/component";
import { RealMatch } from "../../models/real-match";
import { Season } from "../../models/season";
import loadMatches from "../../services/load-matches";
import { Task } from "../../services/loading/task";
import type { Translate } from "../../services/texts/translation";

/**
 * The base of screens on which operators choose a season, a round and a match, and make something of its
 * line-ups. `matches` of `matches.ts` draws the choice, and `match-builder.css` has its place.
 *
 * @attr {Season} season
 * @attr {Number} round
 * @attr {RealMatch} match whose line-ups are shown
 */
@Attribute("season", Season)
@Attribute("round", Number)
@Attribute("match", RealMatch)
export abstract class MatchBuilder extends ComponentElement {
	declare t: Translate;
	declare season: Season | undefined;
	declare round: number | undefined;
	declare match: RealMatch | undefined;

	#isBlank: boolean | undefined;

	/** The round that was chosen just now, while its matches are on their way. */
	coming: number | undefined;
	/** A round, without its number the season's current one, and the match to begin with. */
	readonly choice = new Task(
		this,
		async (wanted: Season, wantedRound?: number) => {
			const { realMatches = [], season = wanted } = await loadMatches(
				wantedRound === undefined
					? { season: wanted, pending: true }
					: { season: wanted, round: wantedRound },
			);
			const round = wantedRound ?? season.currentRound;
			const match = this.firstMatch(season, round, realMatches);
			return { season, round, match };
		},
	).take((choice) => Object.assign(this, choice, { coming: undefined }));

	/** Whether the leagues lie open on a phone at first: without one they are what comes first. */
	get isBlank(): boolean {
		this.#isBlank ??= !this.season;
		return this.#isBlank;
	}

	/** The host, or an address, may name the season alone. */
	override attached() {
		if (this.round === undefined) this.setSeason(this.season);
	}

	/** The match of a round that is nearest to now: the last one of the past, the first one of the future. */
	firstMatch(
		{ currentMatch, currentRound }: Season,
		round: number | undefined,
		matches: readonly RealMatch[],
	): RealMatch | undefined {
		if (round === currentRound) return currentMatch;
		return Number(round) > Number(currentRound) ? matches[0] : matches.at(-1);
	}

	setSeason(season: Season | undefined) {
		if (!season) return;
		this.coming = undefined;
		this.choice.run(season);
	}

	setRound(round: number) {
		if (!this.season) return;
		this.coming = round;
		this.choice.run(this.season, round);
	}

	/** A match that is chosen meanwhile goes before a round on its way. */
	setMatch(match: RealMatch | undefined) {
		this.coming = undefined;
		this.choice.clear();
		this.match = match;
	}
}
