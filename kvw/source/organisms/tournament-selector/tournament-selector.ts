import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { Answer, Params } from "../../lib/model";
import { FantasyTeam } from "../../models/fantasy-team";
import { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import type { WhiteLabel } from "../../models/white-label";
import emitter from "../../services/emitter";
import "../../services/live/live-updates";
import { Rooms } from "../../services/live/rooms";
import { soon } from "../../services/live/soon";
import webSocket from "../../services/live/web-socket";
import { SmallTask } from "../../services/loading/task";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../../atoms/scroll/scroll";
import "../../molecules/game-card/game-card";
import "../../molecules/sport-selector/sport-selector";
import template from "./template";

const STEP_DURATION = 500;
const SMALL_STEP = 50;

/** The numbers beside the sports leave these out. */
const hasEnded = ({ status }: Tournament) =>
	status === "closed" || status === "cancelled";

/**
 * The user's tournaments of a sport as a strip of cards; a click makes one the current tournament.
 *
 * @attr {Tournament} tournament the current one
 * @attr {String} sport
 * @attr {Boolean} persistent-tournaments all of them, not only the recent ones
 * @attr {Boolean} show-prediction-tournaments the forecasts instead of the others
 * @attr {Boolean} brief on phones the cards say only name, place and winnings
 * @fires select:tournament {sport, tournament, team, round}
 * @fires tournamentChanged {tournament}
 * @fires tournaments:loaded {tournament, tournaments}
 * @slot shows after the first card
 */
@Component("kv")
@Template(template)
@Translation("tournament_selector")
@Attribute("tournament", Tournament)
@Attribute("sport", String)
@Attribute("persistent-tournaments", Boolean)
@Attribute("show-prediction-tournaments", Boolean)
@Attribute("brief", Boolean)
export class TournamentSelector extends ComponentElement {
	declare t: Translate;
	declare tournament: Tournament | undefined;
	declare sport: string | undefined;
	declare persistentTournaments: boolean;
	declare showPredictionTournaments: boolean;
	declare brief: boolean;
	declare fires: {
		"select:tournament": {
			sport: string | undefined;
			tournament: Tournament;
			team: FantasyTeam | undefined;
			round: number | undefined;
		};
		tournamentChanged: { tournament: Tournament };
		"tournaments:loaded": {
			tournament: Tournament | undefined;
			tournaments: readonly Tournament[];
		};
	};

	user?: User;
	whiteLabel?: WhiteLabel;
	tournaments: Tournament[] = [];
	sports?: Record<string, number | string>;
	countPredictionTournament = 0;
	/** Clicks that end a swipe choose nothing. */
	scrolling = false;

	/** The user's tournaments in the sport. */
	readonly own = new SmallTask(
		this,
		(query: Params) => FantasyTeam.load("@me", query),
		"tournaments",
	);
	#rooms = new Rooms();

	/** What the strip shows. */
	get listed(): Tournament[] {
		return this.tournaments.filter(
			({ type }) => (type === "prediction") === this.showPredictionTournaments,
		);
	}

	/** The way to the other kind of tournaments, where there are any. */
	get switch(): { text: string; route: string } | undefined {
		const { tournament } = this;
		if (tournament && tournament.type !== "fantasy")
			return { text: "fantasy_tournaments", route: "tournament" };
		const hasForecasts =
			this.whiteLabel?.isFeatureEnabled("predictionGames") &&
			this.countPredictionTournament > 0;
		return hasForecasts
			? { text: "prediction_tournaments", route: "predictions-dashboard" }
			: undefined;
	}

	override attached() {
		this.sport ??= "football";
		const again = soon(this, () => this.load({ $reload: true }));
		const count = soon(this, () => this.#countSports());
		this.listen(webSocket, "fantasy:live", ({ tournaments = [] }: Answer) => {
			if (tournaments.some(hasEnded)) count();
		})
			.listen(webSocket, "tournament-canceled", count)
			.listen(emitter, "participated:tournament", () => this.load())
			.listen(emitter, "socket:reload", again)
			.listen(emitter, "iScrollReady", () => this.center())
			.whileAttached(() => this.#rooms.leave());
		this.#loadSport({ $reload: true });
	}

	override changed(changes: Map<string, unknown>) {
		if (changes.has("sport")) this.#loadSport();
		else if (changes.has("tournament")) this.load();
	}

	/** A sport without tournaments of its own gives way to that of the first card. */
	async #loadSport(query?: object) {
		await this.load(query);
		const [first] = this.listed;
		if (this.isConnected && first && first.sport !== this.sport)
			this.select(first);
	}

	#query(): Params {
		return {
			sport: this.sport,
			recent: !this.persistentTournaments,
			tournamentType: this.showPredictionTournaments ? "prediction" : "fantasy",
		};
	}

	/** The cards stay where they are: what has ended says so. */
	async #countSports() {
		const query = { ...this.#query(), $reload: true };
		const load = FantasyTeam.load("@me", query).catch(console.warn);
		const answer = await this.latest("sports", load);
		// An `update` would drop the cards that are on their way.
		this.sports = answer?.sports ?? this.sports;
		this.render();
	}

	async load(query: object = {}) {
		const list = this.own.run({ ...query, ...this.#query() }).then((answer) => {
			if (!answer) return {};
			const { sports, tournaments } = answer;
			return { sports, tournaments };
		});
		// What stands on the cards is there without these two.
		const rest = (error: unknown) => {
			console.warn(error);
			return {};
		};
		const who = User.load("@me").then(
			({ user, whiteLabel }) => ({ user, whiteLabel }),
			rest,
		);
		// The cards name seasons, which this answer brings.
		const seasons = Season.load("@me").then(() => ({}), rest);
		await this.update([who, seasons, list]);
		if (!this.isConnected) return;
		const { tournament, tournaments } = this;
		this.emit("tournaments:loaded", { tournament, tournaments });
		const isMissing = tournament && !tournaments.includes(tournament);
		if (isMissing && tournament.sport === this.sport)
			this.tournaments = [...tournaments, tournament];
		this.#rooms.hold(this.tournaments.map(({ id }) => `fantasy#${id}`));
		this.render(() => this.center());
		this.#countForecasts();
	}

	async #countForecasts() {
		const { tournaments = [] } = await FantasyTeam.load("@me", {
			recent: true,
			tournamentType: "prediction",
		}).catch(() => ({ tournaments: [] as Tournament[] }));
		this.countPredictionTournament = tournaments.length;
		const [first] = tournaments;
		if (!this.tournament && first) {
			this.tournament = first;
			this.sport = first.sport;
		}
		this.render();
	}

	select(tournament: Tournament) {
		if (this.scrolling) return;
		const { sport } = tournament;
		this.tournament = tournament;
		this.sport = sport;
		const team = tournament.fantasyTeams.find(
			({ userId }) => userId !== undefined && userId === this.user?.id,
		);
		const round = tournament.currentGameweek;
		this.emit("select:tournament", { sport, tournament, team, round });
		this.emit("tournamentChanged", { tournament });
	}

	goto(address: string) {
		this.kvwConfig.navigate(address);
	}

	// --- scrolling ---------------------------------------------------------------------------

	get #strip() {
		return this.shadowRoot?.querySelector("i-scroll");
	}

	next() {
		this.#step(-1);
	}

	prev() {
		this.#step(1);
	}

	#step(direction: 1 | -1) {
		const iscroll = this.#strip?.iscroll;
		const card = this.#strip?.querySelector("kv-game-card")?.clientWidth;
		if (!iscroll || !card) return;
		const room = direction > 0 ? -iscroll.x : iscroll.x - iscroll.maxScrollX;
		const step = card * 1.5 >= room ? SMALL_STEP : card;
		iscroll.scrollBy(direction * step, 0, STEP_DURATION);
	}

	/** Brings the current tournament's card into the middle. */
	center() {
		const strip = this.#strip;
		const card = strip?.querySelector(".selected kv-game-card");
		if (card) strip?.scrollToNode(card, true);
		else strip?.iscroll?.scrollTo(0, 0);
	}
}

export default factory(TournamentSelector);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tournament-selector": TournamentSelector;
	}
}
