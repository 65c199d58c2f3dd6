import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { RealMatch } from "../../models/real-match";
import { RealPlayer } from "../../models/real-player";
import { RealTeam } from "../../models/real-team";
import { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import { Task } from "../../services/loading/task";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import "../../atoms/select/select";
import "../../atoms/switch/switch";
import "../fixtures/fixtures";
import "../match-status/match-status";
import template from "./template";

/** What a statement is about: where it is decided, and by whom. */
export interface Scope {
	season: Season | undefined;
	round: number | undefined;
	/** Several rounds in a row, which then go before the one. */
	rounds: readonly number[] | undefined;
	match: RealMatch | undefined;
	team: RealTeam | undefined;
	player: RealPlayer | undefined;
}

/**
 * Where somebody chooses what one statement is about: a season, one round or several, a match, a team and a
 * player. Each choice narrows the next ones. The property `rounds` holds several rounds.
 *
 * @attr {Season} season
 * @attr {Number} round
 * @attr {RealMatch} match
 * @attr {RealTeam} team
 * @attr {RealPlayer} player
 * @attr {Tournament} tournament offers its own seasons alone
 * @attr {String} sport
 * @fires modelChanged all that is chosen, after each choice
 * @slot the fields of the statement itself
 */
@Component("kv")
@Template(template)
@Translation("assertion_create")
@Attribute("sport", String)
@Attribute("season", Season)
@Attribute("round", Number)
@Attribute("match", RealMatch)
@Attribute("team", RealTeam)
@Attribute("player", RealPlayer)
@Attribute("tournament", Tournament)
export class AssertionCreate extends ComponentElement implements Scope {
	declare t: Translate;
	declare sport: string | undefined;
	declare season: Season | undefined;
	declare round: number | undefined;
	declare match: RealMatch | undefined;
	declare team: RealTeam | undefined;
	declare player: RealPlayer | undefined;
	declare tournament: Tournament | undefined;
	declare fires: { modelChanged: Scope };

	/** Whether the list of matches is open. */
	showMatch = false;

	#rounds: readonly number[] | undefined;

	readonly leagues = new Task(this, () => Season.load("@me"), "seasons").take(
		() => this.#start(),
	);
	/** Whom and what a season has. */
	readonly content = new Task(
		this,
		async (season: Season) => {
			const sport = this.tournament?.sport ?? season.sport ?? this.sport;
			const wish = { season_id: season.id, ...(sport && { sport }) };
			const [{ realMatches, realTeams }, { realTeamMemberships }] =
				await Promise.all([
					RealMatch.load({ ...wish, pending: true }),
					RealPlayer.load(wish),
				]);
			return { realMatches, realTeams, realTeamMemberships };
		},
		"realMatches",
		"realTeams",
		"realTeamMemberships",
	);

	get rounds(): readonly number[] | undefined {
		return this.#rounds;
	}
	set rounds(rounds: readonly number[] | null | undefined) {
		this.#rounds = rounds ?? undefined;
		this.render();
	}

	override attached() {
		this.leagues.run();
	}

	#start() {
		const { season, seasons } = this;
		// A statement copied from another one keeps its season.
		const first =
			this.tournament && !(season && seasons.includes(season))
				? seasons[0]
				: season;
		if (first) this.selectSeason(first, false);
	}

	// --- what there is to choose from ----------------------------------------------------------

	get seasons(): readonly Season[] {
		return this.tournament?.seasons ?? this.leagues.answer?.seasons ?? [];
	}

	get isRange(): boolean {
		return this.rounds !== undefined;
	}

	/** The rounds that several may end with. */
	get rangeRounds(): number[] {
		const { round = 0, season } = this;
		return season?.upcoming.filter((one) => one > round) ?? [];
	}

	get selectedMatches(): RealMatch[] {
		const { round, rounds } = this;
		const chosen = rounds ?? (round === undefined ? undefined : [round]);
		const matches = this.content.answer?.realMatches ?? [];
		return chosen
			? matches.filter(({ gameweek }) => chosen.includes(Number(gameweek)))
			: matches;
	}

	get #isNarrowed(): boolean {
		return this.round !== undefined || this.isRange;
	}

	get #playing(): Set<RealTeam> {
		return new Set(this.selectedMatches.flatMap(({ teams }) => teams));
	}

	get teams(): RealTeam[] {
		if (this.match) return this.match.teams;
		const teams = this.content.answer?.realTeams ?? [];
		if (!this.#isNarrowed) return teams;
		const playing = this.#playing;
		return teams.filter((team) => playing.has(team));
	}

	get players(): RealPlayer[] {
		const { match, team } = this;
		const playing = this.#isNarrowed ? this.#playing : undefined;
		const members = this.content.answer?.realTeamMemberships ?? [];
		return members.flatMap(({ realPlayer, realTeam }) => {
			const isOffered =
				(team
					? realTeam === team
					: !playing || (realTeam && playing.has(realTeam))) &&
				(!match || (realTeam && match.teams.includes(realTeam)));
			return isOffered && realPlayer ? realPlayer : [];
		});
	}

	// --- choosing ------------------------------------------------------------------------------

	selectSeason(season: Season | undefined, reset = true) {
		if (!season) return;
		if (season !== this.season) this.content.clear();
		if (reset) this.reset();
		this.apply({ season });
		this.content.run(season);
	}

	/** Several rounds go on to the last one that was chosen, if that still comes later. */
	selectRound(round: number | undefined) {
		if (!this.rounds) return this.apply({ round });
		const last = Math.max(round ?? 0, this.rounds.at(-1) ?? 0);
		this.apply({
			round,
			rounds: round === undefined ? undefined : this.#span(round, last),
		});
	}

	selectRounds(first: number | undefined, last: number | undefined) {
		this.apply({ rounds: this.#span(first, last) });
	}

	/** The rounds from one to another, both included. */
	#span(first = Infinity, last = -Infinity): number[] {
		const rounds = this.season?.rounds ?? [];
		return rounds.filter((one) => one >= first && one <= last);
	}

	toggleRange() {
		if (this.isRange) return this.apply({ rounds: undefined });
		const round = this.round ?? this.season?.upcoming[0];
		if (round === undefined) return this.render();
		this.round = round;
		this.apply({ rounds: [round, ...this.rangeRounds.slice(0, 1)] });
	}

	toggleMatches() {
		this.showMatch = !this.showMatch;
		this.render();
	}

	selectMatch(match: RealMatch | undefined) {
		this.showMatch = false;
		this.apply({ match });
	}

	selectTeam(team: RealTeam | undefined) {
		this.apply({ team });
	}

	selectPlayer(player: RealPlayer | undefined) {
		this.apply({ player });
	}

	/** Forgets what belongs to a season alone. */
	reset() {
		this.showMatch = false;
		this.apply({ round: undefined, rounds: undefined, match: undefined });
	}

	apply(changes: Partial<Scope>) {
		Object.assign(this, changes);
		const { match, player, round, rounds, season, team } = this;
		this.emit("modelChanged", { match, player, round, rounds, season, team });
		this.render();
	}
}

export default factory(AssertionCreate);

declare global {
	interface HTMLElementTagNameMap {
		"kv-assertion-create": AssertionCreate;
	}
}
