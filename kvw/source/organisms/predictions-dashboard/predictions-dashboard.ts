import { Attribute, Component, factory, Template } from "../../lib/component";
import { mixin } from "../../lib/mixin";
import { FantasyTeam } from "../../models/fantasy-team";
import { Tournament } from "../../models/tournament";
import emitter from "../../services/emitter";
import { FinalPlaces } from "../../services/forecasts/final-places";
import { loadForecast } from "../../services/forecasts/forecast-part";
import liveResultsListener from "../../services/live/live-results-listener";
import { soon } from "../../services/live/soon";
import webSocket from "../../services/live/web-socket";
import { Task } from "../../services/loading/task";
import { loadViewer } from "../../services/loading/viewer";
import { Translation } from "../../services/texts/translation";
import "../../atoms/bubble/bubble";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import "../../atoms/scroll/scroll";
import "../../molecules/dashboard-group-stage/dashboard-group-stage";
import "../../molecules/dashboard-playoff-stage/dashboard-playoff-stage";
import "../../molecules/dashboard-prize-distribution/dashboard-prize-distribution";
import "../../molecules/dashboard-question-stage/dashboard-question-stage";
import "../../molecules/dashboard-tournament-info/dashboard-tournament-info";
import "../../molecules/match-status/match-status";
import "../../molecules/no-peeking/no-peeking";
import "../../molecules/participants/participants";
import "../../molecules/prediction-score-bubble/prediction-score-bubble";
import "../tournament-selector/tournament-selector";
import { SidePanel } from "../dashboard/side-panel";
import { FollowedForecast, type Step } from "./followed-forecast";
import template from "./template";

interface Choice {
	tournament: Tournament | undefined;
	team?: FantasyTeam | undefined;
}

/** Who looks belongs to it: until the start nobody else sees what he foretells. */
async function loadContest(tournament: Tournament) {
	const [{ user }, answer] = await Promise.all([
		loadViewer(),
		tournament.load({ $reload: true }),
	]);
	if (tournament.type !== "prediction")
		throw { message: "tournament.not_found" };
	return { ...answer, user };
}

const isStray = (team?: FantasyTeam, tournament?: Tournament): boolean =>
	Boolean(team?.tournament && team.tournament !== tournament);

/**
 * Somebody's forecast in a tournament, and what it has earned so far: its parts, one at a time, the
 * ranking with the real matches, and the tournament's facts. All is kept live. Without an entry of
 * one's own there is the rest, and the ranking opens those of others.
 *
 * The attributes tell what is shown; a host sets them to have something else shown.
 *
 * @attr {Tournament} tournament without one it is the last of the user's
 * @attr {FantasyTeam} team without one it is the user's latest
 * @fires select:tournament {tournament, team} an entry has been loaded
 * @slot sidebar in place of matches and ranking
 */
@Component("kv")
@Template(template)
@Translation("predictions_dashboards")
@Attribute("tournament", Tournament)
@Attribute("team", FantasyTeam)
@mixin(liveResultsListener)
export class PredictionsDashboard extends FollowedForecast {
	declare tournament: Tournament | undefined;
	declare team: FantasyTeam | undefined;
	declare fires: { "select:tournament": Choice };

	readonly contest = new Task(this, loadContest, "tournament").take(() => {
		// Nobody could see that this had failed, too.
		if (this.forecast.failure) this.forecast.again();
		this.#showOwn();
	});
	readonly forecast = new Task(this, loadForecast, "predictions").take(() => {
		this.#isEarly = this.tournament?.status === "waiting";
		this.#places.answered();
	});
	readonly #places = new FinalPlaces(this);

	/** Whether ranking and matches lie over the page, on narrow screens. */
	showGW = false;
	readonly side = new SidePanel(this);
	/** Whether there is a tournament to begin with where none is named: the strip finds out. */
	first: "searched" | "none" | "failed" = "searched";

	/** The forecast was loaded before the start, when nobody gets that of others. */
	#isEarly = false;
	/** What the attributes said when they were last looked at. */
	#seen: Choice = { tournament: undefined };
	/** The strip has told the user's tournaments, and nothing has followed from it yet. */
	#isReported = false;
	/** The user has chosen the entry here, so that it stays. */
	#isChosen = false;
	#isHere = false;

	override attached() {
		this.#isHere = true;
		this.side.attached();
		this.#places.attached();
		this.#follow();
		const again = soon(this, () => this.#loadAgain());
		this.listen(emitter, "socket:reload", again)
			.listen(webSocket, "fantasy:live", () => {
				if (this.isHidden && this.showUserPredictions) again();
			})
			.whileAttached(() => this.#leave());
	}

	/** The next visit may be to another entry, or somebody else's. */
	#leave() {
		this.#isHere = false;
		this.#isChosen = false;
		this.#isReported = false;
		this.#seen = { tournament: undefined };
		this.first = "searched";
		this.activeStep = undefined;
		this.contest.clear();
		this.forecast.clear();
	}

	override changed() {
		if (this.#isHere) this.#follow();
	}

	override get shownRecords() {
		return [...super.shownRecords, ...(this.tournament?.realMatches ?? [])];
	}

	/** Most news are about other matches. */
	onLive() {
		return false;
	}

	// --- choosing ----------------------------------------------------------------------------

	/** Takes the user's tournaments as the strip reports them. */
	updateTournaments(tournaments: readonly Tournament[], hasFailed: boolean) {
		if (!this.tournament)
			this.selectTournament({ tournament: tournaments.at(-1) });
		if (!this.tournament) {
			this.first = hasFailed ? "failed" : "none";
			this.render();
			return;
		}
		this.#isReported = true;
		this.#showOwn();
	}

	/** Shows the user's own entry in a tournament. */
	selectTournament({ team, tournament }: Choice) {
		if (!tournament) return;
		this.activeStep = undefined;
		this.#isChosen = false;
		this.#choose({ tournament, team: team ?? this.ownTeams(tournament)[0] });
	}

	/** Shows an entry of the tournament, or else the user's own. */
	setTeam(team?: FantasyTeam) {
		const { tournament } = this;
		const next = team ?? this.ownTeams(tournament)[0];
		if (!next) return;
		this.#isChosen = team !== undefined;
		// This brings the page back to where it was.
		this.side.cover(false);
		this.#choose({ tournament, team: next });
	}

	#choose(choice: Choice) {
		Object.assign(this, choice);
		this.#follow();
	}

	selectStep(step: Step) {
		this.activeStep = step;
		this.render();
	}

	setActiveGroup(group: string) {
		this.activeGroup = group;
		this.render();
	}

	setActivePlayoffStage(stage: string) {
		this.activePlayoffStage = stage;
		this.render();
	}

	// --- loading -----------------------------------------------------------------------------

	/** Loads what the attributes name, as far as it isn't there or on its way. */
	#follow() {
		const before = this.#seen;
		const { tournament } = this;
		// The entry of one tournament says nothing in another.
		if (isStray(this.team, tournament)) this.team = undefined;
		const { team } = this;
		this.#seen = { team, tournament };
		if (tournament !== before.tournament) {
			this.contest.clear();
			if (tournament) this.contest.run(tournament);
		}
		if (team !== before.team) {
			this.forecast.clear();
			this.#isEarly = false;
			this.activeGroup = undefined;
			this.activePlayoffStage = undefined;
			if (team) this.#loadEntry(team);
		}
		if (!team) this.#showOwn();
	}

	/**
	 * Where no entry is named the user sees his latest. After a report of the strip one of his own takes
	 * the place of somebody else's.
	 */
	#showOwn() {
		if (!this.contest.answer) return;
		const { team, tournament } = this;
		const isReported = this.#isReported;
		this.#isReported = false;
		if (team) {
			if (isReported && !this.#isChosen && !this.isOwn) this.setTeam();
			return;
		}
		const latest = this.ownTeams(tournament).at(-1);
		if (latest) this.#choose({ tournament, team: latest });
	}

	async #loadEntry(team: FantasyTeam) {
		await this.forecast.run(team, true);
		const { tournament } = this;
		if (!this.#isHere || this.team !== team) return;
		if (isStray(team, tournament)) this.#follow();
		else this.emit("select:tournament", { tournament, team });
	}

	#loadAgain() {
		const { team, tournament } = this;
		if (tournament) this.contest.run(tournament);
		if (team) this.forecast.run(team, true);
	}

	// --- screen ------------------------------------------------------------------------------

	/** What somebody else foretells was not to be seen yet when it was loaded. */
	get isHidden(): boolean {
		return this.#isEarly && !this.isOwn;
	}

	toggleRanking() {
		this.side.toggle();
	}

	goto(url: string) {
		this.kvwConfig.navigate(url);
	}
}

export default factory(PredictionsDashboard);

declare global {
	interface HTMLElementTagNameMap {
		"kv-predictions-dashboard": PredictionsDashboard;
	}
}
