import type { PositionName } from "../../../../kelvane-rules";
import { RealMatch } from "../../models/real-match";
import type { RealTeamMembership } from "../../models/real-team-membership";

export type Side = "homeTeam" | "draw" | "awayTeam";

/** How it comes to a result: a winner scores many or concedes none, a draw has many goals or none. */
export type Option = "many" | "clean" | "chaos" | "stalemate";

export interface Choice {
	side: Side;
	options: Option[];
}

/** The results that somebody expects, by match. */
export type Selection = Record<string, Choice>;

const HIGH = 5;
const MEDIUM = 2.5;
const LOW = 1.5;

/** Whom a team's options speak for. */
interface Plan {
	/** Nobody else is suggested; without a list, anybody may be. */
	positions?: readonly PositionName[];
	/** What a player's price counts; once in all other positions. */
	weights: Partial<Record<PositionName, number>>;
}

const plans = {
	all: {
		weights: {
			goalkeeper: HIGH,
			defender: HIGH,
			midfielder: MEDIUM,
			forward: HIGH,
		},
	},
	clean: {
		weights: {
			goalkeeper: HIGH,
			defender: HIGH,
			midfielder: MEDIUM,
			forward: LOW,
		},
	},
	many: {
		positions: ["midfielder", "forward"],
		weights: { midfielder: MEDIUM, forward: HIGH },
	},
	stalemate: {
		positions: ["goalkeeper", "defender", "midfielder"],
		weights: { goalkeeper: HIGH, midfielder: MEDIUM, forward: LOW },
	},
	chaos: {
		positions: ["midfielder", "forward"],
		weights: { midfielder: MEDIUM, forward: HIGH },
	},
	none: { weights: { midfielder: HIGH, forward: MEDIUM } },
} satisfies Record<string, Plan>;

type PlanName = keyof typeof plans;

/** Flexi games have no goalkeepers. */
const flexiPlans: Record<PlanName, Plan> = {
	all: { weights: { defender: HIGH, midfielder: MEDIUM, forward: HIGH } },
	clean: { weights: { defender: HIGH, midfielder: MEDIUM } },
	many: plans.many,
	stalemate: {
		positions: ["defender"],
		weights: { goalkeeper: HIGH, defender: MEDIUM, midfielder: LOW },
	},
	chaos: {
		positions: ["midfielder", "forward"],
		weights: { midfielder: HIGH, forward: HIGH },
	},
	none: { weights: { midfielder: HIGH, forward: HIGH } },
};

function planOf(options: readonly Option[]): PlanName {
	if (options.includes("many") && options.includes("clean")) return "all";
	const order = ["clean", "many", "stalemate", "chaos"] as const;
	return order.find((option) => options.includes(option)) ?? "none";
}

/** What the expected results mean for the players. */
export class Outlook {
	/** The options of the teams that are counted on. */
	readonly #teams = new Map<number, readonly Option[]>();
	readonly #plans: Record<PlanName, Plan>;
	/** Some results are described closer: teams without a description give their attack alone. */
	readonly #isDetailed: boolean;

	constructor(selection: Selection, gameType = "") {
		const ids = Object.keys(selection).map(Number);
		for (const id of ids.sort((a, b) => a - b)) {
			const { side, options } = selection[id] as Choice;
			const [match] = RealMatch.by("id", id);
			const teams =
				side === "draw" ? (match?.realTeams ?? []) : [match?.[side]];
			for (const team of teams) if (team) this.#teams.set(team.id, options);
		}
		this.#plans = gameType.includes("flexi") ? flexiPlans : plans;
		this.#isDetailed = [...this.#teams.values()]
			.flat()
			.some((option) => option !== "chaos");
	}

	/** Whether a player may be suggested. */
	includes({ position, realTeamId }: RealTeamMembership): boolean {
		const options = this.#teams.get(realTeamId);
		if (!options) return false;
		const plan = planOf(options);
		const positions =
			plan === "none" && this.#isDetailed
				? plans.many.positions
				: this.#plans[plan].positions;
		return !positions || positions.includes(position as PositionName);
	}

	/** How much a player's price counts. */
	weight({ position, realTeamId }: RealTeamMembership): number {
		const { weights } = this.#plans[planOf(this.#teams.get(realTeamId) ?? [])];
		return weights[position as PositionName] ?? 1;
	}
}
