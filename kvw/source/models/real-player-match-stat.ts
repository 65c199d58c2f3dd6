import { rules, type SportName } from "../../../kelvane-rules";
import {
	Base,
	belongsTo,
	getFrom,
	keep,
	kept,
	memoize,
	model,
} from "../lib/model";
import { camelCase } from "../lib/util";
import { positionKey } from "../services/sport-rules";
import type { RealMatch } from "./real-match";
import { RealPlayer } from "./real-player";
import type { RealTeam } from "./real-team";
import type { Lineup } from "./real-team-membership";
import { exact, round } from "./rounding";
import type { Season } from "./season";
import { categories, categoriesFor } from "./stat-categories";
import { type Points, pointsFor, pointsOf, type Stats } from "./stat-points";

/** What a player is doing in a match. */
export type PlayerStatus =
	| "playing"
	| "bench"
	| "finished"
	| "not_started"
	| "not_play"
	| "bench_unplayed"
	| "awaiting_confirmation";

const shirts = ["yellow", "green", "climber", "youth", "winner"] as const;

/** Categories that the record itself has, or works out. */
const own = new Set([
	"minutesPlayed",
	"plusMinus",
	"totalPoints",
	"blunder",
	"impact",
	"doubles",
	"teamVictory",
	"fullTeam",
	"shirtEarned",
	"point",
	"economyRate",
	"strikeRate",
	"over",
	"attendance",
]);

/** Categories that happen once in a match. */
const marks = new Set([
	"cleanSheet",
	"doubleDouble",
	"tripleDouble",
	"aggressive",
	"heatPass",
	"hillRecord",
	"longestRoundJump",
	"bestInTeam",
	"perfect",
	"started",
	"substitution",
	"fullGame",
]);

const noStats: Stats = {};
const fieldNames = new Map<string, string>();

// Seasons have tens of thousands of records, all with the same few names.
function fieldName(key: string): string {
	let name = fieldNames.get(key);
	if (name === undefined) {
		name = camelCase(key);
		fieldNames.set(key, name);
	}
	return name;
}

/** What one player did in one match; without a match, in a whole season. */
@model()
@belongsTo("realPlayer")
@belongsTo("realMatch")
@belongsTo("realTeam")
@belongsTo("season")
@getFrom("season", ["sport"])
export class RealPlayerMatchStat extends Base {
	declare static all: RealPlayerMatchStat[];

	declare realPlayer: RealPlayer | undefined;
	declare realMatch: RealMatch | undefined;
	declare realTeam: RealTeam | undefined;
	declare season: Season | undefined;
	declare readonly sport: SportName | undefined;

	declare realPlayerId: number;
	declare realMatchId: number | null | undefined;
	declare realTeamId: number;
	declare seasonId: number;
	/** The player's position in this match. */
	declare position: string;
	declare lineup: Lineup | null | undefined;
	declare status: PlayerStatus | undefined;
	declare minutesPlayed: number | undefined;
	declare fullTeam: number | undefined;
	/** The heat. */
	declare batch: number | null | undefined;
	/** Only where there is no match. */
	declare gameType: string | null | undefined;

	/** The columns to show by sport. */
	static readonly categories = categories;

	get stats(): Stats {
		return kept<Stats>(this, "stats") ?? noStats;
	}
	set stats(value: Stats | null | undefined) {
		const entries = Object.entries(value ?? {});
		const stats = entries.map(([key, item]) => [fieldName(key), item]);
		keep(this, "stats", Object.fromEntries(stats));
	}

	/** What the server's points are multiplied by. */
	get factor(): number {
		return this.season?.factor ?? 1;
	}

	get totalPoints(): number {
		return (kept<number>(this, "totalPoints") ?? 0) / this.factor;
	}
	set totalPoints(value: number | null | undefined) {
		keep(this, "totalPoints", value ?? undefined);
	}

	/** What the statistics earn, by category. */
	get points(): Points {
		const { sport, position, stats } = this;
		return memoize("points", this, [sport, position, stats], () =>
			sport ? pointsOf(sport, position, stats) : {},
		);
	}

	get positionIndex(): number {
		return RealPlayer.positionIndex(this);
	}

	positionKey(namespace = "short"): string {
		return positionKey(this.sport, this.position, namespace);
	}

	get isPriced(): boolean {
		return this.realPlayer?.isPriced ?? false;
	}

	// --- table -------------------------------------------------------------------------------

	get categories(): readonly string[] {
		return categoriesFor(
			this.gameType ?? this.realMatch?.gameType,
			this.position,
		);
	}

	/** What stands in the cell of a category. */
	count(category: string): unknown {
		if (own.has(category)) return Reflect.get(this, category) || 0;
		if (marks.has(category)) return this.checkMark(category);
		if (category === "bonus") return this.points.bonus ?? 0;
		return this.stats[category] ?? 0;
	}

	/** Whether something happened in the match; without a match, how often. */
	checkMark(stat: string): unknown {
		if (!this.realMatchId) return this.stats[stat] ?? 0;
		return this.countOf(stat) ? "✓" : 0;
	}

	private countOf(stat: string): number {
		return Number(this.stats[stat]) || 0;
	}

	get plusMinus(): unknown {
		const { teamGoal = 0, concededGoal = 0 } = this.points;
		return this.stats.plusMinus ?? exact(teamGoal + concededGoal);
	}

	get blunder(): number {
		return this.countOf("ownGoal") + this.countOf("shootoutCaused");
	}

	get impact(): unknown {
		if (!this.realMatchId) return this.stats.impact;
		const impact = this.countOf("impact");
		if (impact > 0 || this.countOf("impactPositive")) return "+";
		return impact < 0 || this.countOf("impactNegative") ? "-" : 0;
	}

	get lane(): unknown {
		return this.stats.lane;
	}

	get doubles(): string | number {
		const triple = this.countOf("tripleDouble");
		const double = this.countOf("doubleDouble");
		if (!this.realMatchId) return withPart(double + triple, triple);
		if (triple) return "3x";
		return double ? "2x" : 0;
	}

	get teamVictory(): string | number {
		const victories = this.countOf("teamVictory");
		const overtime = this.countOf("overtimeVictory");
		const isHockey = this.stats.sport === "hockey";
		if (!this.realMatchId) {
			const sum = victories + overtime;
			return isHockey ? withPart(sum, overtime) : sum;
		}
		if (overtime) return "✓";
		if (!victories) return 0;
		return isHockey ? "✓✓" : "✓";
	}

	/** The key of the text for the leader's shirt that the player won. */
	get shirtEarned(): string | number {
		const won = shirts.find((colour) => this.countOf(`${colour}Shirt`));
		return won ? `shirt.${won}` : 0;
	}

	get attendance(): string | undefined {
		if (this.countOf("fullGame")) return "✓✓";
		if (this.countOf("substitution")) return "+";
		return this.countOf("started") ? "✓" : undefined;
	}

	get point(): number {
		return this.countOf("points") || this.countOf("point");
	}

	/** Overs and balls: 3.3 is three overs and three balls. */
	get over(): number {
		const balls = Math.round(this.countOf("over") * 6);
		return Number(`${Math.trunc(balls / 6)}.${balls % 6}`);
	}

	/** Runs conceded in an over. */
	get economyRate(): number {
		const overs = this.countOf("over");
		return overs ? round(this.countOf("concededRun") / overs, 2) : 0;
	}

	/** Runs from a hundred balls. */
	get strikeRate(): number {
		const balls = this.countOf("ball");
		return balls ? Math.floor((this.countOf("run") * 100) / balls) : 0;
	}

	// --- cycling -----------------------------------------------------------------------------

	/** What a rider's position multiplies his points by. */
	get multiplier(): number {
		return pointsFor(rules.cycling.finished, this.position) || 1;
	}

	get multiplierDisplay(): string {
		return `${this.multiplier}x`;
	}

	/** The points of a category before the position multiplies them. */
	private baseOf(category: string): number {
		return (this.points[category] ?? 0) / this.multiplier;
	}

	get racePoints(): number {
		return this.baseOf("race");
	}

	get climbPoints(): number {
		return this.baseOf("climb");
	}

	get sprintPoints(): number {
		return this.baseOf("sprint");
	}

	get shirtPoints(): number {
		return this.baseOf("shirtEarned");
	}

	get teamVictoryPoints(): number {
		return this.baseOf("teamVictory");
	}

	get offensivePoints(): number {
		return this.baseOf("offensive");
	}
}

/** A number, and how many of it were something special. */
const withPart = (sum: number, part: number): string | number =>
	sum ? `${sum} (${part})` : 0;

declare global {
	interface GameRecords {
		RealPlayerMatchStat: RealPlayerMatchStat;
	}
}
