import { withModule } from "../../atoms/module-loader/module-loader";
import { Attribute, Component, factory, Template } from "../../lib/component";
import { Drawings } from "../../lib/drawings";
import { e } from "../../lib/e";
import type { Changes } from "../../lib/frame";
import { Token } from "../../lib/token";
import { FantasyTeam } from "../../models/fantasy-team";
import { RealMatch } from "../../models/real-match";
import { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import { config } from "../../services/config";
import { Task } from "../../services/loading/task";
import { mustSignIn } from "../../services/network/login-token";
import { hasFocus } from "../../services/overlays/focus";
import { modal } from "../../services/overlays/modal";
import { announce } from "../../services/page/announce";
import { Translation } from "../../services/texts/translation";
import { Closing } from "../../services/tournaments/closing";
import "../../atoms/accordion/accordion";
import "../../atoms/action-bar/action-bar";
import "../../atoms/bubble/bubble";
import "../../atoms/button/button";
import "../../atoms/dropdown/dropdown";
import "../../atoms/form-control/form-control";
import "../../atoms/icons/icons";
import "../../atoms/tabs/tabs";
import "../../atoms/toggle/toggle";
import "../../molecules/dashboard-tournament-info/dashboard-tournament-info";
import "../../molecules/fixtures/fixtures";
import "../../molecules/gameweeks/gameweeks";
import "../../molecules/rules/rules";
import "../../molecules/sport-rules-predictions/sport-rules-predictions";
import { deSerializeData } from "./forecast";
import { ForecastBuilder, type StepTitle } from "./forecast-builder";
import { load, type Material } from "./load";
import { type ForecastMatch, forecastMatches } from "./matches";
import { type Share, type Shares, type Side, shareOf } from "./statistics";
import { submit } from "./submit";
import template from "./template";

/** An empty forecast. */
const EMPTY = "e30";

/** What small screens show of a group: its matches or its table. */
export type GroupTab = "matches" | "group";

/** Whether the answers to a match's questions are played for money. */
export type GameTab = "free" | "paid";

/**
 * Where people forecast a whole cup, step by step, or answer the questions about a match. The forecast
 * stands in the token, which the host keeps in the address.
 *
 * What changes the forecast stands in `forecast-builder.ts`, and the rules of each step in a module of
 * their own. Here it loads, leads through the steps, and answers the screen.
 *
 * @attr {Tournament} tournament
 * @attr {FantasyTeam} team the entry whose forecast is changed
 * @attr {String} context "new" or "edit"
 * @attr {String} token a forecast to go on with
 * @attr {Season} season
 * @attr {Boolean} pending
 * @fires token:update {token, context} the forecast has changed, or an edit has become a new one
 * @fires attempt:submit {component} a guest wants to submit: once somebody has signed in, clear
 *     `preventSubmit` and call `submit`
 * @fires failed:prediction {error} the user can't afford the entry
 * @fires saved:prediction {tournament, fantasyTeam} the forecast is stored: lead on to the entry
 * @fires select:tournament {tournament, team} the saved forecast of an entry has come
 * @fires change:openAccordion {openAccordion}
 */
@Component("kv")
@Template(template)
@Translation("prediction_games")
@Attribute("tournament", Tournament)
@Attribute("team", FantasyTeam)
@Attribute("context", String)
@Attribute("token", String)
@Attribute("season", Season)
@Attribute("pending", Boolean)
export class PredictionGames extends ForecastBuilder {
	declare season: Season | undefined;
	declare pending: boolean;
	declare fires: ForecastBuilder["fires"] & {
		"attempt:submit": { component: PredictionGames };
		"failed:prediction": { error: unknown };
		"saved:prediction": { tournament: Tournament; fantasyTeam: FantasyTeam };
		"select:tournament": {
			tournament: Tournament | undefined;
			team: FantasyTeam | undefined;
		};
		"change:openAccordion": { openAccordion: string };
	};

	/** All that a forecast needs. Until it is there, nothing can be submitted. */
	readonly start = new Task(this, () => this.#load()).take((material) =>
		this.#take(material),
	);
	/** The leagues of the cup. */
	seasons: readonly Season[] = [];
	/** What others forecast. */
	predictionStats: Shares = {};

	/** What has been drawn of the steps. */
	readonly drawings = new Drawings();
	/** What has come of the latest attempt to enter, if it made nothing. */
	notice?: string | undefined;

	activeStep = 0;
	/** By the group's name; the matches when absent. */
	activeTab: Readonly<Record<string, GroupTab>> = {};
	currentTab: GameTab = "free";
	playoffSystem = "free";
	/** Hosts clear it once somebody has signed in. Nothing rests on it: the login token tells. */
	preventSubmit = true;
	/** From the press of the button until the answer, the question in between included. */
	isSubmitting = false;
	openAccordion?: string;
	/** The round whose matches are listed, if one was chosen. */
	fixtureRound?: number | undefined;

	/** What the latest start was asked for. */
	#subject = "";
	#isHere = false;
	readonly #closing = new Closing(this);

	override attached() {
		this.#isHere = true;
		window.scrollTo(0, 0);
		this.#beginAnew();
	}

	override detached() {
		this.#isHere = false;
		this.#closing.end();
		this.start.clear();
		this.clearForecast();
		RealMatch.purge();
		this.token = EMPTY;
	}

	override changed(changes: Changes) {
		if (!this.#isHere) return;
		const { answer } = this.start;
		if (this.#subject !== this.#wanted) this.#beginAnew();
		else if (answer && changes.has("token") && !this.isOwnToken)
			this.#take(answer);
	}

	// --- start -------------------------------------------------------------------------------

	get #wanted(): string {
		const { context, team, tournament } = this;
		return [context, tournament?.id, team?.id].join(" ");
	}

	/** Nobody may enter one tournament with the forecast for another. */
	#beginAnew() {
		this.#subject = this.#wanted;
		this.clearForecast();
		this.activeStep = 0;
		this.activeTab = {};
		this.currentTab = "free";
		this.preventSubmit = true;
		this.fixtureRound = undefined;
		this.start.clear();
		this.start.run();
	}

	async #load(): Promise<Material> {
		const { context, isNew, team, token, tournament } = this;
		if (context !== "edit") return load(tournament);
		// Who wants to change his forecast must not pay for another one by mistake.
		const unknown = { message: "fantasy_team.not_found" };
		if (isNew) throw unknown;
		const material = await load(tournament, team);
		const isPassedOn = deSerializeData(Token.decode(token));
		if (material.isForeign && !isPassedOn) throw unknown;
		return material;
	}

	#take({ isForeign, questions, saved, seasons, shares }: Material) {
		if (isForeign) this.#makeNew();
		const { team, tournament } = this;
		this.seasons = seasons;
		this.predictionStats = shares;
		// What a link says goes before what is saved.
		const forecast = deSerializeData(Token.decode(this.token)) ?? saved;
		const { isGuessScore, matchInCollections = [] } = tournament ?? {};
		// Where the game is to answer questions, nothing else counts, though they may be about a cup.
		const matches = isGuessScore ? [] : forecastMatches(matchInCollections);
		this.begin(matches, questions, forecast);
		if (saved) this.emit("select:tournament", { tournament, team });
		this.#closing.watch();
	}

	/** Who gets the link of somebody's changes can enter the same forecast himself. */
	#makeNew() {
		Object.assign(this, { context: "new", team: undefined });
		this.#subject = this.#wanted;
	}

	/** What keeps everybody from entering, if anything does, as the key of a text. */
	get obstacle(): string | undefined {
		// Nobody should forecast a whole cup before he learns that it has begun.
		if (this.tournament?.isClosed) return "@tournament.closed";
		const isEmpty = this.start.answer && !this.predictionSteps.length;
		return isEmpty ? "nothing_to_forecast" : undefined;
	}

	// --- steps -------------------------------------------------------------------------------

	get #step(): StepTitle | undefined {
		return this.predictionSteps[this.activeStep]?.title;
	}

	isActiveStep(title: StepTitle): boolean {
		return this.#step === title;
	}

	get isStepFirst(): boolean {
		return this.activeStep === 0;
	}

	get isStepLast(): boolean {
		return this.activeStep === this.predictionSteps.length - 1;
	}

	setActiveStep(index: number) {
		const { activeStep, predictionSteps, t } = this;
		const step = predictionSteps[index];
		if (!step) return;
		const isFocused = hasFocus(this);
		this.activeStep = index;
		if (index !== activeStep)
			announce(
				t("step_of", {
					name: t(step.title),
					number: index + 1,
					steps: predictionSteps.length,
				}),
			);
		this.render(() => {
			if (isFocused && !hasFocus(this)) this.#keepFocus();
			this.#toStart();
		});
	}

	/** The last step has no way on, and the first none back: the button goes, and the focus with it. */
	#keepFocus() {
		const buttons =
			this.shadowRoot?.querySelectorAll<HTMLElement>(".buttons > *");
		[...(buttons ?? [])].at(-1)?.focus({ preventScroll: true });
	}

	/** Who has scrolled down sees a step from its beginning, like everybody else. */
	#toStart() {
		const screen = this.shadowRoot?.querySelector(".screen");
		if (screen && screen.getBoundingClientRect().top < 0)
			screen.scrollIntoView();
	}

	/** Leads on from a step: pressed twice before the next one is drawn, it skips none. */
	nextStep(from = this.activeStep) {
		this.setActiveStep(from + 1);
	}

	prevStep(from = this.activeStep) {
		this.setActiveStep(from - 1);
	}

	/** Fills in the rest of the step that was chosen last, which a slow phone may not have drawn yet. */
	completeStep() {
		const complete: Record<StepTitle, () => void> = {
			groupstage: () => this.completeGroupstage(),
			quarterfinal: () => this.completeGroupstage(),
			qualifications: () => this.completeQualifications(),
			playoff: () => this.completePlayOff(),
			bonus_questions: () => this.completeQuestions(),
		};
		if (this.#step) complete[this.#step]();
	}

	// --- screen ------------------------------------------------------------------------------

	/** What small screens show of a group. */
	selectTab(group: string, tab: GroupTab = "matches") {
		this.activeTab = { ...this.activeTab, [group]: tab };
		this.render();
	}

	setTab(tab: GameTab) {
		this.currentTab = tab;
		this.render();
	}

	matchStatisticBySide(match: ForecastMatch, side: Side): Share {
		return shareOf(this.predictionStats, match, side);
	}

	getMedalIcon(index: number): string {
		return index === 0 ? "ui--medal-gold" : "ui--medal-silver";
	}

	/** Brings a group, a stage or a question into sight, below the head that stays above them. */
	scrollToEl(id: string | number) {
		const target = this.shadowRoot?.getElementById(String(id));
		if (!target) return;
		const title = this.#step === "quarterfinal" ? "groupstage" : this.#step;
		const head = this.shadowRoot?.querySelector(`.js-${title}`);
		target.style.scrollMarginTop = `${head?.clientHeight ?? 0}px`;
		target.scrollIntoView();
	}

	showTournamentInfo() {
		const { tournament } = this;
		const content = e("kv-tournament-preview", {
			tournament,
			financial: Boolean(config.currency),
			hideBottomBtn: true,
			predictionTournament: true,
		});
		const loadPreview = () =>
			import("../../molecules/tournament-preview/tournament-preview");
		modal(withModule(content, loadPreview), { label: tournament?.name });
	}

	/** The panels are one group: whichever opens closes the others. */
	setAccordion(name: string, { open }: { open: boolean }) {
		if (!open) return;
		this.openAccordion = name;
		this.emit("change:openAccordion", { openAccordion: name });
		this.render();
	}

	setFixtureRound(round: number) {
		this.fixtureRound = round;
		this.render();
	}

	// --- submit ------------------------------------------------------------------------------

	get canSubmit(): boolean {
		const { isPossible, obstacle, start, validateAllSteps } = this;
		return Boolean(start.answer) && !obstacle && isPossible && validateAllSteps;
	}

	get participateBtnTitle(): string {
		const { currentTab, isNew, t, tournament } = this;
		if (!isNew) return t("update_predictions");
		if (tournament?.isGuessScore && currentTab === "free")
			return t("participate_guess_and_score");
		return t("create_predictions", {
			buyIn: (tournament?.cost ?? 0).toFixed(2),
			currency: config.currency,
		});
	}

	/** Takes the forecast to the server, once however often the button is pressed. */
	async submit(): Promise<void> {
		if (!this.canSubmit || this.isSubmitting) return;
		if (mustSignIn()) {
			this.emit("attempt:submit", { component: this });
			return;
		}
		this.isSubmitting = true;
		this.render();
		try {
			await submit(this);
		} finally {
			this.isSubmitting = false;
			this.render();
		}
	}
}

export default factory(PredictionGames);

declare global {
	interface HTMLElementTagNameMap {
		"kv-prediction-games": PredictionGames;
	}
}
