import { Form } from "../form";
import type { Limits } from "../number-field";
import { teamsIn } from "../restore";
import { type Input, inputs, limitsOf, settle } from "./limits";
import {
	budgetFor,
	changeGameType,
	clubLimit,
	gameTypesOf,
	leastPerClub,
	playerCount,
	type Squad,
} from "./squad";

/** What is typed is checked after so many milliseconds without a change. */
const PAUSE = 400;

const sportsWithoutGoalkeepers = ["basket", "dota2", "golf"];

const inputsOfDreamTeams = inputs.filter(
	(input) => !/budget|captains|substitutes/i.test(input),
);

/** The figures of a tournament's rules, with their limits. */
export abstract class Settings extends Form {
	/** The figure that was changed last, until it is checked. */
	#unchecked: Input | undefined;

	// --- which figures there are, and how they are limited ---------------------------------------

	/** Those that the form shows. */
	get inputs(): readonly Input[] {
		if (this.predictions || this.pickem || this.guessScore)
			return ["maxFantasyTeams", "maxFantasyTeamsPerUser"];
		const { selectedGameweeks, sport = "", type } = this;
		const hidden: Input[] = [];
		if (sportsWithoutGoalkeepers.includes(sport))
			hidden.push("goalkeeperSubstitutes");
		if (sport === "golf") hidden.push("substitutes");
		if (selectedGameweeks.length === 1)
			hidden.push("maxTransfersPerGameweek", "maxTransfersTotal");
		return (type === "dreamteam" ? inputsOfDreamTeams : inputs).filter(
			(input) => !hidden.includes(input),
		);
	}

	/** The same, four to a row. */
	get inputGroups(): Input[][] {
		const { inputs } = this;
		return Array.from({ length: Math.ceil(inputs.length / 4) }, (_, row) =>
			inputs.slice(4 * row, 4 * row + 4),
		);
	}

	minValue(input: Input, tournament: Squad): number | undefined {
		return this.#limits(input, tournament).min;
	}

	maxValue(input: Input, tournament: Squad): number | undefined {
		return this.#limits(input, tournament).max;
	}

	/** The value that means "no limit". */
	isInfinite(input: Input): number | undefined {
		return this.tournament && this.#limits(input, this.tournament).infinite;
	}

	#limits(input: Input, tournament: Squad): Limits {
		return limitsOf(input, tournament, this.userCreatedType);
	}

	// --- what is typed ---------------------------------------------------------------------------

	setFigure(input: Input, value: number) {
		if (!this.tournament) return;
		this.tournament[input] = value;
		this.callbacks(input);
		this.render();
	}

	/** What else a figure changes. */
	callbacks(input: Input) {
		if (input !== "substitutes" && input !== "goalkeeperSubstitutes") return;
		this.updateBudget();
		this.render();
	}

	/** Whether the coming check brings it within its limits: the 1 of a 12 is no mistake. */
	isCorrected(input: Input): boolean {
		return input === "maxFantasyTeams" && input === this.#unchecked;
	}

	/** Checks the figure that was changed last, by keys or otherwise, once it has stayed for a while. */
	async debouncedValidation(event: Event, input: Input) {
		this.#unchecked = input;
		const pause = new Promise<true>((resolve) =>
			setTimeout(() => resolve(true), PAUSE),
		);
		if (!(await this.latest("check", pause))) return;
		this.#unchecked = undefined;
		this.minFantasyTeamsValidation(event, input);
	}

	minFantasyTeamsValidation(_event: Event, input: Input) {
		const { tournament } = this;
		if (!tournament) return;
		if (input === "maxFantasyTeams")
			tournament.maxFantasyTeams = Math.max(
				this.userCreatedType ? 3 : 2,
				Math.trunc(Number(tournament.maxFantasyTeams)),
			);
		if (input === "captains" && Number(tournament.captains) < 0)
			tournament.captains = 0;
		this.render();
	}

	/** Brings all figures within their limits, right before they are sent. */
	finishSettings() {
		const { selectedGameweeks, tournament } = this;
		if (!tournament) return;
		if (selectedGameweeks.length === 1) {
			// Nobody transfers within a single round, and the fields are gone.
			tournament.maxTransfersPerGameweek = 1;
			tournament.maxTransfersTotal = -1;
		}
		settle(tournament, this.userCreatedType);
	}

	// --- the squad -------------------------------------------------------------------------------

	get playerCount(): number {
		return this.tournament ? playerCount(this.tournament) : 0;
	}

	/** How many players of one real team a squad needs; none as long as nobody knows who plays. */
	get leastPlayersPerTeam(): number {
		const teams = teamsIn(this.selectedGameweeks);
		return this.tournament && teams ? leastPerClub(this.tournament, teams) : 0;
	}

	/** The game types of the season's sport. */
	get gameTypes(): string[] {
		return gameTypesOf(this.season?.sport);
	}

	/** Chooses another game type, if one is given, and works the budget out anew. */
	updateFormation(choice?: { value?: string | undefined }) {
		const { tournament } = this;
		if (tournament && choice?.value) {
			changeGameType(tournament, choice.value);
			tournament.maxPlayersPerTeam = Math.max(
				Number(tournament.maxPlayersPerTeam),
				this.leastPlayersPerTeam,
			);
		}
		this.updateBudget();
		this.render();
	}

	/** Until the next drawing, people can still press the game types of the last season. */
	chooseGameType(choice: { value: string | undefined }) {
		if (this.gameTypes.includes(choice.value ?? ""))
			this.updateFormation(choice);
	}

	/** The icon of a game type chooses like the toggle behind it. */
	iconToggle({ currentTarget }: Event) {
		const toggle = (currentTarget as Element).nextElementSibling;
		this.chooseGameType(toggle as HTMLElementTagNameMap["kv-toggle"]);
	}

	updateBudget() {
		const { season, tournament } = this;
		if (!season || !tournament) return;
		tournament.budget = budgetFor(season.league?.gameType, this.playerCount);
	}

	/** Fits the club limit to the number of real teams that play. */
	updateMaxPlayers(teams: number) {
		if (!this.tournament) return;
		this.tournament.maxPlayersPerTeam = clubLimit(this.tournament, teams);
		this.updateBudget();
	}

	onMatchesChange({ teams }: { teams: number }) {
		this.updateMaxPlayers(teams);
		this.render();
	}
}
