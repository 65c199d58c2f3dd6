import type { Dayjs } from "dayjs";
import { periodsDuration, type SportName } from "../../../kelvane-rules";
import {
	belongsTo,
	endpoint,
	getFrom,
	hasMany,
	model,
	property,
	Resource,
	time,
} from "../lib/model";
import { sum } from "../lib/util";
import { serverNow } from "../services/network/server-time";
import type { MatchInCollection } from "./match-in-collection";
import type { Prediction } from "./prediction";
import type { RealMatchEvent } from "./real-match-event";
import type { RealMatchParticipation } from "./real-match-participation";
import type { RealPlayer } from "./real-player";
import type { RealPlayerMatchStat } from "./real-player-match-stat";
import { RealTeam } from "./real-team";
import type { Season } from "./season";

const SECOND = 1000;
const MINUTE = 60 * SECOND;

export type MatchStatus =
	| "pending"
	| "live"
	| "paused"
	/** Over, but its figures may still change. */
	| "ended"
	| "confirmed"
	| "cancelled";

/** What only some matches have. */
interface Details {
	name?: string;
	/** "normal", "heat", "climb" or "sprint"; in cricket "t20", "odi" or "test". */
	matchType?: string;
	distance?: number;
	difficulty?: number;
	finishLine?: string;
	/** The number of heats. */
	periods?: number;
	phases?: unknown;
	/** Home and away. */
	subScore?: readonly number[];
	/** The name of the group. */
	groupStage?: string;
	/** "QF", "SF", "F", or "LF" for the losers of the semi-finals. */
	playOffStage?: string;
	tag?: string;
	endTime?: string;
	startLocation?: string;
	endLocation?: string;
}

/** The away team of every match whose opponent isn't known. */
let unknownTeam: RealTeam | undefined;

/** A fixture, race, stage or heat. */
@model()
@endpoint("real_matches")
@belongsTo("season")
@belongsTo("realTeams", { className: "RealTeam", foreign: "realTeamIds" })
@belongsTo("winningTeam", "RealTeam")
@hasMany("realPlayerMatchStats")
@hasMany("realMatchEvents")
@hasMany("realMatchParticipations")
@hasMany("predictions")
@hasMany("matchInCollections")
@getFrom("season", [
	"gameType",
	"sport",
	"isDuel",
	"isCycling",
	"isHorses",
	"isRacing",
	"isSkiing",
	"isGolf",
])
@getFrom("details", [
	"difficulty",
	"distance",
	"name",
	"finishLine",
	"periods",
	"groupStage",
	"playOffStage",
	"subScore",
	"phases",
])
export class RealMatch extends Resource {
	declare static all: RealMatch[];

	declare season: Season | undefined;
	/** Home and away; where there are no opponents, all that take part. */
	declare realTeams: RealTeam[] | undefined;
	declare winningTeam: RealTeam | undefined;
	declare realPlayerMatchStats: RealPlayerMatchStat[];
	declare realMatchEvents: RealMatchEvent[];
	declare realMatchParticipations: RealMatchParticipation[];
	declare predictions: Prediction[];
	declare matchInCollections: MatchInCollection[];

	declare readonly gameType: SportName | undefined;
	declare readonly sport: SportName | undefined;
	declare readonly isDuel: boolean | undefined;
	declare readonly isCycling: boolean | undefined;
	declare readonly isHorses: boolean | undefined;
	declare readonly isRacing: boolean | undefined;
	declare readonly isSkiing: boolean | undefined;
	declare readonly isGolf: boolean | undefined;

	declare readonly difficulty: Details["difficulty"];
	declare readonly distance: Details["distance"];
	declare readonly name: Details["name"];
	declare readonly finishLine: Details["finishLine"];
	declare readonly periods: Details["periods"];
	declare readonly groupStage: Details["groupStage"];
	declare readonly playOffStage: Details["playOffStage"];
	declare readonly subScore: Details["subScore"];
	declare readonly phases: Details["phases"];

	declare seasonId: number;
	declare realTeamIds: number[] | undefined;
	declare winningTeamId: number | null | undefined;
	declare status: MatchStatus;
	/** The season's round; below 0 the match counts in no tournament. */
	/** What an order of the exchange was about. */
	declare result: number | string | null | undefined;
	declare gameweek: number;
	/** Home and away. */
	declare score: readonly number[] | null | undefined;
	/** The period being played, from 1. */
	declare period: number | null | undefined;
	/** Above 0 a part of an event, 0 the event as a whole. */
	declare bout: number | null | undefined;
	/** 0 for a normal match; in cycling the sprints and climbs of a stage have others. */
	declare matchTypeEnum: number | null | undefined;
	declare details: Details | null | undefined;
	@property(time) accessor startTime: Dayjs | undefined;
	/** When the clock of the period started. */
	@property(time) accessor timerReference: Dayjs | undefined;
	@property(time) accessor updatedAt: Dayjs | undefined;

	// --- teams -------------------------------------------------------------------------------

	get teams(): RealTeam[] {
		return this.realTeams ?? [];
	}

	get homeTeam(): RealTeam | undefined {
		return this.teams[0];
	}

	get homeTeamGuarded(): Partial<RealTeam> {
		return this.homeTeam ?? {};
	}

	/** The second team; a team "???" where there is none. */
	get awayTeam(): RealTeam {
		const team = this.teams[1];
		if (team) return team;
		unknownTeam ??= RealTeam.create({
			uid: "unknown",
			name: "???",
		});
		return unknownTeam;
	}

	get awayTeamGuarded(): RealTeam {
		return this.awayTeam;
	}

	/** Whether two teams will meet of which nobody knows yet who they are, as in a final. */
	get isUndecided(): boolean {
		const { isDuel = true, isNormal, realTeamIds, startTime } = this;
		// Of a match that isn't loaded nothing is known at all.
		return isDuel && isNormal && !realTeamIds?.length && Boolean(startTime);
	}

	/** The other one of the two teams. */
	opponent(team: RealTeam | undefined): RealTeam | undefined {
		if (!team) return undefined;
		if (team === this.homeTeam) return this.awayTeam;
		return team === this.awayTeam ? this.homeTeam : undefined;
	}

	/** The name of the team that is tagged as the race's label, else of the first one. */
	get label(): string {
		const { teams } = this;
		const tagged = teams.find(({ tag }) =>
			tag.split(/[ ,]+/).includes("label"),
		);
		return (tagged ?? teams[0])?.name ?? "";
	}

	// --- result ------------------------------------------------------------------------------

	get homeGoals(): number | undefined {
		return this.score?.[0];
	}

	get awayGoals(): number | undefined {
		return this.score?.[1];
	}

	get homeSubScore(): number | undefined {
		return this.subScore?.[0];
	}

	get awaySubScore(): number | undefined {
		return this.subScore?.[1];
	}

	get hasSubScore(): boolean {
		return this.sport === "cricket";
	}

	/** The declared winner, else, after the end, whoever has more goals. */
	get winner(): RealTeam | undefined {
		if (this.winningTeam) return this.winningTeam;
		if (!this.isEnded) return undefined;
		const { homeGoals = 0, awayGoals = 0 } = this;
		if (homeGoals === awayGoals) return undefined;
		return homeGoals > awayGoals ? this.homeTeam : this.awayTeam;
	}

	/** The player's statistics in this match. */
	statsFor(player: RealPlayer): RealPlayerMatchStat | undefined {
		return this.realPlayerMatchStats.find(
			({ realPlayerId }) => realPlayerId === player.id,
		);
	}

	// --- time --------------------------------------------------------------------------------

	get isStarted(): boolean {
		return this.status !== "pending";
	}

	get isLive(): boolean {
		return this.status === "live";
	}

	get isEnded(): boolean {
		return this.status === "confirmed" || this.status === "ended";
	}

	get endTime(): Dayjs | undefined {
		const end = time(this.details?.endTime);
		return end?.isValid() ? end : undefined;
	}

	/** The day, such as 07.03 for the 7th of March. */
	get shortTime(): string | undefined {
		return this.startTime?.format("DD.MM");
	}

	/** The length of the first periods together, of all without a number. */
	private lengthOf(periods?: number): number {
		const lengths = periodsDuration[this.sport ?? "poker"]?.periods ?? [];
		return sum(lengths.slice(0, periods)) * MINUTE;
	}

	/** How long the periods so far last, in milliseconds. */
	get gameLength(): number {
		return this.lengthOf(this.period ?? undefined);
	}

	/** The match clock in milliseconds. A live one runs on beyond the length of its period. */
	get duration(): number {
		if (!this.isLive) return this.gameLength;
		const now = serverNow();
		const start = (this.timerReference ?? this.startTime)?.valueOf() ?? now;
		return this.lengthOf(Math.max(0, (this.period ?? 1) - 1)) + now - start;
	}

	/** The match clock, such as 90'05". */
	get durationDisplay(): string {
		// Some go live a moment before their time.
		const duration = Math.max(0, this.duration);
		const seconds = Math.trunc((duration % MINUTE) / SECOND);
		return `${Math.trunc(duration / MINUTE)}'${String(seconds).padStart(2, "0")}"`;
	}

	// --- kind --------------------------------------------------------------------------------

	get matchType(): string {
		const type = this.details?.matchType || "normal";
		return type === "normal" && this.sport === "cricket" ? "t20" : type;
	}

	get isNormal(): boolean {
		return this.matchType === "normal";
	}

	/** Whether the teams' managers earn points in it. */
	get hasManager(): boolean {
		const { sport, matchType } = this;
		if (sport === "cycling") return matchType === "normal";
		if (sport !== "cc_ski") return false;
		return (
			matchType === "normal" || (matchType === "heat" && this.difficulty === 3)
		);
	}

	/** Whether people of this position have a part in it: some races are for men or for women. Managers have all. */
	isOpenTo(position: string | null | undefined): boolean {
		const isApart = this.sport === "cc_ski" || this.sport === "biathlon";
		return !isApart || position === "manager" || this.details?.tag === position;
	}

	/** The start of the keys of its texts. */
	get descriptor(): string {
		return `${this.bout ? "bout" : "overall"}.${this.sport}`;
	}

	/** The numbers of its heats. */
	get batches(): number[] {
		const count = Math.max(0, Number(this.periods) || 0);
		return Array.from({ length: count }, (_, index) => index + 1);
	}
}

/** How many collections of matches hold one in a round, by the collections' type. */
export interface CollectionCount {
	round: number;
	/** Of several rounds, of one round, and of this match alone. */
	multi: number;
	single: number;
	standalone: number;
}

declare global {
	interface GameRecords {
		RealMatch: RealMatch;
	}
	interface AnswerValues {
		/** One for each round in which a match stands, whichever it belongs to now. */
		collectionCounts: CollectionCount[];
		/** The current round of the season or tournament asked for. */
		currentGameweek: number;
		/** The shares of the forecasts by match, then by the winner's id; "null" is a draw. */
		predictionStats: Record<string, Record<string, number>>;
	}
}
