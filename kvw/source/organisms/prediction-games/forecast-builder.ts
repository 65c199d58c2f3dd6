import { ComponentElement } from "../../lib/component";
import { Token } from "../../lib/token";
import type { FantasyTeam } from "../../models/fantasy-team";
import type { PredictionRule } from "../../models/prediction-rule";
import type { Question } from "../../models/question";
import type { Tournament } from "../../models/tournament";
import { A_WHILE, notify } from "../../services/overlays/notify";
import { announce } from "../../services/page/announce";
import type { Translate } from "../../services/texts/translation";
import { canComplete } from "./can-complete";
import { type Forecast, type SaveBody, serializeData } from "./forecast";
import { type Group, groupsOf, withScoreOf } from "./groups";
import { type ForecastMatch, fill as fillScores, type } from "./matches";
import {
	type Bracket,
	buildPlayoffs,
	isComplete,
	LOSERS,
	type PlayoffEntry,
	placesIn,
	type Stage,
	stagesOf,
	toggle as togglePick,
	winnersOf,
} from "./play-off";
import {
	type Choice,
	fill as fillPlaces,
	isChoiceLost,
	keepChoice,
	type Qualifier,
	qualified,
	sortQualification,
	toggle as toggleMark,
} from "./qualification";
import { restore } from "./restore";
import { answersTo, itemsOf } from "./save-body";

export type StepTitle =
	| "groupstage"
	/** The group stage where places in a group bring no points. */
	| "quarterfinal"
	| "qualifications"
	| "playoff"
	| "bonus_questions";

export interface Step {
	title: StepTitle;
	completed: boolean;
}

/** What is decided of the play-off, and by which tables. */
interface Decided extends Choice {
	readonly bracket: Bracket;
}

const NOTHING: Decided = { automatic: [], qualification: [], bracket: {} };

/** Milliseconds without a digit after which the address follows the scores. */
const TYPING_PAUSE = 400;

/**
 * The forecast in the making, and all that changes it. Each part rests on the one before: the scores
 * make the groups' tables, these the teams that go on, and those the bracket.
 */
export abstract class ForecastBuilder extends ComponentElement {
	declare t: Translate;
	declare fires: {
		"token:update": { token: string; context: string | undefined };
	};

	declare tournament: Tournament | undefined;
	declare team: FantasyTeam | undefined;
	declare token: string | undefined;
	declare context: string | undefined;

	/** Copies of the tournament's matches, which hold the forecast scores. */
	realMatches: readonly ForecastMatch[] = [];
	/** They hold the answers. */
	questions: readonly Question[] = [];
	predictionSteps: readonly Step[] = [];
	groupStagePredicitons: readonly Group[] = [];
	/** All teams, once every score of the group stage is forecast. */
	qualification: readonly Qualifier[] = [];
	/** The teams of each play-off stage. */
	playoffPredictions: Bracket = {};
	/** The play-off, as the matches make it. */
	stages: readonly Stage[] = [];
	/** Whether somebody can complete all steps: else nobody enters. */
	isPossible = true;

	/** As it was written or read last. */
	#ownToken: string | undefined;
	/** All teams as the tables send them on. */
	#automatic: readonly Qualifier[] = [];
	/** Scores that are typed may change the tables for a moment, and must not cost any picks then. */
	#decided = NOTHING;
	/** Who played for the third place when that was last known. Whoever is picked there outlasts an open semi-final. */
	#losers: readonly PlayoffEntry[] = [];
	/** People know that the tables have taken the place of their picks. */
	#isWarned = false;
	/** Runs while the address doesn't hold the latest digits. */
	#typing?: ReturnType<typeof setTimeout> | undefined;

	// --- figures -----------------------------------------------------------------------------

	get isNew(): boolean {
		return !this.team || this.team.id < 0;
	}

	/** The rule that gives points for places in a group, if there is one. */
	get pointsForTablePosition(): PredictionRule | 0 {
		const rules = this.tournament?.predictionRules ?? [];
		return rules.find(({ presence }) => Number(presence)) ?? 0;
	}

	get showQualification(): boolean {
		return this.tournament?.predictionType !== "noqualifications";
	}

	get groupStage(): ForecastMatch[] {
		return this.realMatches.filter(({ groupStage }) => groupStage);
	}

	get playOffStage(): ForecastMatch[] {
		return this.realMatches.filter(({ playOffStage }) => playOffStage);
	}

	/** The codes of the play-off stages. */
	get playoffList(): string[] {
		return this.stages.map(({ code }) => code);
	}

	/** How many winners are to be picked in each stage. */
	get playoffRequired(): Readonly<Record<string, number>> {
		return winnersOf(this.stages);
	}

	get isStageCompleted(): Readonly<Record<string, boolean>> {
		const { playoffPredictions, playoffRequired } = this;
		return Object.fromEntries(
			this.playoffList.map((code) => [
				code,
				isComplete(code, playoffPredictions, playoffRequired),
			]),
		);
	}

	get requiredQualifications(): number {
		return placesIn(this.stages);
	}

	get predictedQualifications(): number {
		return qualified(this.qualification).length;
	}

	get validateQualifications(): boolean {
		return this.predictedQualifications === this.requiredQualifications;
	}

	get validateAllSteps(): boolean {
		return this.predictionSteps.every(({ completed }) => completed);
	}

	getPlayoffPredictions(code: string): readonly PlayoffEntry[] {
		return this.playoffPredictions[code] ?? [];
	}

	getQualified(code: string): PlayoffEntry[] {
		return qualified(this.getPlayoffPredictions(code));
	}

	/** Whether the token tells of this forecast, and hasn't come from elsewhere since. */
	get isOwnToken(): boolean {
		return this.token === this.#ownToken;
	}

	// --- start -------------------------------------------------------------------------------

	/** Begins with an empty forecast for these matches and questions, or with a given one. */
	protected begin(
		matches: readonly ForecastMatch[],
		questions: readonly Question[],
		forecast?: Forecast,
	): void {
		this.clearForecast();
		this.realMatches = matches;
		this.questions = questions;
		this.stages = stagesOf(this.playOffStage);
		const { tournament } = this;
		this.isPossible = !tournament || canComplete(matches, tournament);
		this.predictionSteps = this.#buildSteps();
		this.groupStagePredicitons = groupsOf(matches);
		this.#buildQualification();
		if (forecast) restore(this, forecast);
		this.#settle();
	}

	/** Questions are shared with other screens: nobody else must find the answers there. */
	protected clearForecast(): void {
		this.#stopTyping();
		for (const question of this.questions) delete question.answer;
		this.realMatches = [];
		this.questions = [];
		this.stages = [];
		this.isPossible = true;
		this.predictionSteps = [];
		this.groupStagePredicitons = [];
		this.qualification = [];
		this.playoffPredictions = {};
		this.#automatic = [];
		this.#decided = NOTHING;
		this.#losers = [];
		this.#isWarned = false;
	}

	#buildSteps(): Step[] {
		const titles: (StepTitle | false)[] = [
			this.groupStage.length > 0 &&
				(this.pointsForTablePosition ? "groupstage" : "quarterfinal"),
			this.stages.length > 0 && this.showQualification && "qualifications",
			this.stages.length > 0 && "playoff",
			this.questions.length > 0 && "bonus_questions",
		];
		return titles
			.filter((title) => title !== false)
			.map((title) => ({ title, completed: false }));
	}

	// --- group stage -------------------------------------------------------------------------

	/** Takes a typed score. */
	setScore(
		{ value }: { value?: unknown },
		match: ForecastMatch,
		side: "home" | "away",
	): void {
		if (!type(match, side, value)) return;
		this.groupStagePredicitons = withScoreOf(match, this.groupStagePredicitons);
		this.playoffPredictions = this.#decided.bracket;
		this.#buildQualification();
		this.#checkSteps();
		// The address of a whole cup is long, and browsers refuse to write too many.
		clearTimeout(this.#typing);
		this.#typing = setTimeout(() => this.finishTyping(), TYPING_PAUSE);
		this.render();
	}

	/** Has the address follow the scores, if it doesn't yet. */
	finishTyping(): void {
		if (!this.#typing) return;
		this.updateToken();
		this.#warnOfTables();
	}

	completeGroupstage(): void {
		const count = fillScores(this.groupStage);
		this.buildGroupStage();
		this.#settle();
		this.#tellFilled(count);
	}

	/** Makes the tables of all groups anew, and what rests on them. */
	buildGroupStage(): void {
		this.groupStagePredicitons = groupsOf(this.realMatches);
		this.#buildQualification();
	}

	/**
	 * Every new score may send other teams on. Those that the user has picked stay as long as the tables of
	 * their groups are those that he saw.
	 */
	#buildQualification(): void {
		const groups = this.groupStagePredicitons;
		if (!groups.every(({ completed }) => completed)) return;
		const rows = sortQualification(groups, this.tournament?.sport);
		this.#automatic = rows;
		this.qualification = keepChoice(rows, this.#decided);
		this.buildPlayoffs();
	}

	/** Nobody should enter other teams than he has picked without knowing. */
	#warnOfTables(): void {
		const isReplaced = isChoiceLost(this.#decided, this.qualification);
		if (isReplaced && !this.#isWarned)
			notify(this.t("qualifiers_replaced"), {
				level: "warning",
				timeout: A_WHILE,
			});
		this.#isWarned = isReplaced;
	}

	// --- qualification -----------------------------------------------------------------------

	toggleQualification(row: Qualifier): void {
		const places = this.requiredQualifications;
		this.qualification = toggleMark(this.qualification, row, places);
		this.buildPlayoffs();
		this.#settle();
	}

	completeQualifications(): void {
		const places = this.requiredQualifications;
		const before = this.predictedQualifications;
		this.qualification = fillPlaces(this.qualification, places);
		this.buildPlayoffs();
		this.#settle();
		this.#tellFilled(this.predictedQualifications - before);
	}

	// --- play-off ----------------------------------------------------------------------------

	/** Makes the bracket of the teams that go on. Until all of them are known, it stays as it is. */
	buildPlayoffs(choose?: Parameters<typeof buildPlayoffs>[3]): void {
		if (!this.validateQualifications) return;
		const { playoffPredictions: before } = this;
		if (before[LOSERS]?.length) this.#losers = before[LOSERS];
		this.playoffPredictions = buildPlayoffs(
			this.stages,
			qualified(this.qualification).map(({ team }) => team),
			{ ...before, [LOSERS]: this.#losers },
			choose,
		);
	}

	togglePlayoff(entry: PlayoffEntry, code: string): void {
		const entries = this.getPlayoffPredictions(code);
		const required = this.playoffRequired[code] ?? 1;
		this.playoffPredictions = {
			...this.playoffPredictions,
			[code]: togglePick(entries, entry, required),
		};
		this.buildPlayoffs();
		this.#settle();
	}

	completePlayOff(): void {
		const { playoffRequired } = this;
		const before = this.#countWinners();
		this.buildPlayoffs((entries, { code }) =>
			fillPlaces(entries, playoffRequired[code] ?? 1),
		);
		this.#settle();
		this.#tellFilled(this.#countWinners() - before);
	}

	#countWinners(): number {
		return qualified(Object.values(this.playoffPredictions).flat()).length;
	}

	// --- questions ---------------------------------------------------------------------------

	setAnswerChoice(questionId: number, choiceId: number): void {
		const question = this.questions.find(({ id }) => id === questionId);
		if (!question) return;
		question.answer = choiceId;
		this.#settle();
	}

	completeQuestions(): void {
		const open = this.questions.filter(({ answer }) => !answer);
		for (const question of open) {
			const { choiceValues } = question;
			const chosen = Math.floor(Math.random() * choiceValues.length);
			question.answer = choiceValues[chosen]?.id;
		}
		this.#settle();
		this.#tellFilled(open.length);
	}

	// --- what comes of it --------------------------------------------------------------------

	/** What chance has filled in is spread over the whole step. */
	#tellFilled(count: number): void {
		const { predictionSteps: steps, t } = this;
		const done = steps.filter(({ completed }) => completed).length;
		announce(t("filled_in", { count, done, steps: steps.length }));
	}

	#settle(): void {
		const { playoffPredictions: bracket, qualification } = this;
		this.#decided = { automatic: this.#automatic, qualification, bracket };
		this.#isWarned = false;
		this.#checkSteps();
		this.updateToken();
		this.render();
	}

	#checkSteps(): void {
		const { isStageCompleted } = this;
		const isGroupStageDone = this.groupStagePredicitons.every(
			({ completed }) => completed,
		);
		const completed: Record<StepTitle, boolean> = {
			groupstage: isGroupStageDone,
			quarterfinal: isGroupStageDone,
			qualifications: this.validateQualifications,
			playoff: Object.values(isStageCompleted).every(Boolean),
			bonus_questions: this.questions.every(({ answer }) => answer),
		};
		this.predictionSteps = this.predictionSteps.map(({ title }) => ({
			title,
			completed: completed[title],
		}));
	}

	#stopTyping(): void {
		clearTimeout(this.#typing);
		this.#typing = undefined;
	}

	/** The forecast as it is sent. */
	get predictionsData(): SaveBody {
		const { isNew, questions, team, tournament } = this;
		const predictions = itemsOf(
			this.groupStage,
			this.qualification,
			this.stages,
			this.playoffPredictions,
		);
		return {
			tournamentId: Number(tournament?.id),
			answers: answersTo(questions),
			...(predictions.length && { predictions }),
			...(!isNew && team && { id: team.id }),
		};
	}

	/** Writes the forecast into the token, and has the host keep it. */
	updateToken(): void {
		this.#stopTyping();
		const data = serializeData(this.predictionsData);
		const token = Token.encode({ ...data, t: this.team?.id ?? null });
		this.#ownToken = token;
		if (token === this.token) return;
		this.token = token;
		this.emit("token:update", { token, context: this.context });
		this.render();
	}
}
