import { ComponentElement } from "../../lib/component";
import type { Answer } from "../../lib/model";
import type { FantasyTeam } from "../../models/fantasy-team";
import type { Prediction } from "../../models/prediction";
import type { RealMatch } from "../../models/real-match";
import type { Tournament } from "../../models/tournament";
import scoring, { type ScoreLine } from "../../services/prediction-rules";
import type { Translate } from "../../services/texts/translation";

/** The parts of a forecast, in the order of their tabs. */
export type Step = keyof typeof scoring;

/** Those that there are, sorted as text. */
const distinct = (names: readonly (string | undefined)[]): string[] =>
	[
		...new Set(names.filter((name) => name !== undefined && name !== "")),
	] as string[];

/** The forecast on the screen, and what the user may do with it. */
export abstract class FollowedForecast extends ComponentElement {
	declare t: Translate;
	declare tournament: Tournament | undefined;
	declare team: FantasyTeam | undefined;

	abstract readonly contest: { answer: Answer | undefined };
	abstract readonly forecast: { answer: Answer | undefined };

	#step?: Step | undefined;
	#group?: string | undefined;
	#stage?: string | undefined;

	// --- what there is to see ----------------------------------------------------------------

	get steps(): Step[] {
		const { answers = [], predictions = [] } = this.forecast.answer ?? {};
		return [
			...(predictions.length > 0 ? (["groupstage", "playoff"] as const) : []),
			...(answers.length > 0 ? (["bonus_questions"] as const) : []),
		];
	}

	/** The tab that shows: the first, where the entry lacks the one that was chosen. */
	get activeStep(): Step | undefined {
		const { steps } = this;
		return this.#step && steps.includes(this.#step) ? this.#step : steps[0];
	}
	set activeStep(step: Step | undefined) {
		this.#step = step;
	}

	/** What each kind of right forecast in the tab has earned. */
	get predictionRulesList(): ScoreLine[] {
		const { activeStep } = this;
		return activeStep ? scoring[activeStep](this.forecast.answer ?? {}) : [];
	}

	/** Whether the tournament has tables to foretell. */
	get hasTables(): boolean {
		const { predictionRules = [] } = this.forecast.answer ?? {};
		return predictionRules.some(({ presence }) => presence);
	}

	// --- matches beside it -------------------------------------------------------------------

	/** The forecasts of group matches. */
	get groupStage(): Prediction[] {
		const { predictions = [] } = this.forecast.answer ?? {};
		return predictions.filter(({ realMatch }) => realMatch?.groupStage);
	}

	get groupsList(): string[] {
		return distinct(
			this.groupStage.map(({ realMatch }) => realMatch?.groupStage),
		).sort();
	}

	get stagesList(): string[] {
		return distinct(this.#matches.map(({ playOffStage }) => playOffStage));
	}

	get #matches(): readonly RealMatch[] {
		return this.tournament?.realMatches ?? [];
	}

	get activeGroup(): string | undefined {
		return this.#group ?? this.groupsList[0];
	}
	set activeGroup(group: string | undefined) {
		this.#group = group;
	}

	get activePlayoffStage(): string | undefined {
		return this.#stage ?? this.stagesList[0];
	}
	set activePlayoffStage(stage: string | undefined) {
		this.#stage = stage;
	}

	groupMatches(group: string | undefined): RealMatch[] {
		return this.groupStage.flatMap(({ realMatch }) =>
			realMatch?.groupStage === group && realMatch ? realMatch : [],
		);
	}

	playoffMatchesByStage(stage: string | undefined): RealMatch[] {
		return this.#matches.filter(({ playOffStage }) => playOffStage === stage);
	}

	// --- whose it is -------------------------------------------------------------------------

	/** The user's entries, the oldest first. */
	ownTeams(tournament: Tournament | undefined): FantasyTeam[] {
		const { user } = this.contest.answer ?? {};
		return (user && tournament?.userTeams(user)) ?? [];
	}

	get isOwn(): boolean {
		const { user } = this.contest.answer ?? {};
		return user !== undefined && this.team?.user === user;
	}

	/** Until the start nobody sees what others foretell. */
	get showUserPredictions(): boolean {
		return this.isOwn || this.tournament?.status !== "waiting";
	}

	get canEditFantasyTeam(): boolean {
		return this.isOwn && this.tournament?.status === "waiting";
	}

	get linkEditPrediction(): string {
		const { team, tournament } = this;
		const [season] = tournament?.seasons ?? [];
		return this.link("predictions-edit", { season, tournament, team });
	}
}
