import { Attribute, Component, factory, Template } from "../../lib/component";
import { Looks } from "../../look/looks";
import type { FantasyTeam } from "../../models/fantasy-team";
import { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import "../../services/live/live-updates";
import { loadAfresh } from "../../services/loading/lists";
import { complete } from "../../services/network/request";
import { prompt } from "../../services/overlays/modal";
import screen from "../../services/page/screen";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../tournament-labels/tournament-labels";
import "../tournament-progress/tournament-progress";
import template from "./template";

const EMPTY_TOKEN = "e30=";

/** Without a rank a team stands behind all others. */
const place = ({ rank }: FantasyTeam) => rank ?? Number.MAX_SAFE_INTEGER;

export interface StageResult {
	stage: number;
	rank: number;
	score: number | undefined;
}

/**
 * One of the user's tournaments: what it is, and how the user stands in it. It follows the live scores
 * of those tournaments whose rooms its host holds.
 *
 * @attr {Tournament} tournament
 * @attr {Tournament} satellite the tournament whose seats are won in this one
 * @attr {String} sport the strip's sport
 * @attr {Boolean} brief on phones only name, place and winnings
 */
@Component("kv")
@Template(template)
@Translation("game_cards")
@Attribute("tournament", Tournament)
@Attribute("satellite", Tournament)
@Attribute("sport", String)
export class GameCard extends Looks(["brief"]) {
	declare t: Translate;
	declare tournament: Tournament | undefined;
	declare satellite: Tournament | undefined;
	declare sport: string | undefined;

	/** The teams of the last answer, and the tournament that it was about. */
	#loaded?: { tournament: Tournament; teams: FantasyTeam[] };

	override attached() {
		loadAfresh(this, () => {
			if (this.tournament?.type !== "prediction") this.load();
		});
	}

	override changed() {
		this.load();
	}

	load() {
		const { tournament } = this;
		if (!tournament) return;
		this.#loadTeams(tournament).catch(console.error);
		// The record itself is renewed; of the answer's fields the card keeps none.
		if (tournament.currentGameweek)
			this.update(tournament.load().then(() => ({})));
	}

	async #loadTeams(tournament: Tournament) {
		const round = tournament.currentGameweek;
		const answer = await this.latest(
			"teams",
			tournament.load("@me", { round }),
		);
		if (!answer) return;
		const { fantasyTeams } = complete(answer, "fantasyTeams");
		this.#loaded = { tournament, teams: fantasyTeams };
		this.render();
	}

	/** The user's teams, the best one first. */
	get userTeams(): FantasyTeam[] {
		const { tournament } = this;
		if (!tournament) return [];
		const user = User.current;
		const teams =
			this.#loaded?.tournament === tournament
				? this.#loaded.teams
				: user
					? tournament.userTeams(user)
					: [];
		return teams
			.filter((team) => team.tournament === tournament)
			.sort((a, b) => place(a) - place(b));
	}

	override get shownRecords() {
		return [...super.shownRecords, ...this.userTeams];
	}

	get payout(): number {
		return this.userTeams.reduce((sum, { payout }) => sum + (payout || 0), 0);
	}

	get canParticipate(): boolean {
		const { tournament } = this;
		// Without a word on how many there may be, none is offered.
		if (tournament?.maxFantasyTeamsPerUser === undefined) return false;
		return (
			tournament.status === "waiting" &&
			this.userTeams.length < tournament.entriesPerUser
		);
	}

	/** A further entry starts from the line-up of the latest one. */
	get participateLink(): string {
		const [latest] = this.userTeams.sort(
			(a, b) => Number(b.createdAt) - Number(a.createdAt),
		);
		return this.link("participate-token", {
			tournament: this.tournament,
			token: latest?.state || EMPTY_TOKEN,
		});
	}

	get stageResults(): StageResult[] {
		const { stages: scores, stageRanks } = this.userTeams[0]?.extra ?? {};
		const { stages } = this.tournament ?? {};
		if (!scores || !stageRanks || !stages) return [];
		const inOrder = (record: object) =>
			Object.keys(record).sort((a, b) => Number(a) - Number(b));
		return inOrder(stageRanks).map((key) => ({
			stage: inOrder(stages).indexOf(key) + 1,
			rank: stageRanks[key] as number,
			score: scores[key],
		}));
	}

	/** Phones have no room for the names, and no pointer to rest on them. */
	showLeagues(event: Event) {
		if (!screen.isMobile) return;
		event.stopPropagation();
		prompt(this.tournament?.leagueNames ?? "", { type: "ok" }).catch(() => {});
	}
}

export default factory(GameCard);

declare global {
	interface HTMLElementTagNameMap {
		"kv-game-card": GameCard;
	}
}
