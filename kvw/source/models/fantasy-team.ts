import type { Dayjs } from "dayjs";
import {
	belongsTo,
	endpoint,
	hasMany,
	model,
	property,
	Resource,
	time,
} from "../lib/model";
import { sportRules } from "../services/sport-rules";
import { indicator } from "../services/texts/ordinal";
import type { Answer } from "./answer";
import type { Gameweek } from "./gameweek";
import type { Prediction } from "./prediction";
import { exact } from "./rounding";
import type { Tournament } from "./tournament";
import { unescaped } from "./unescaped";
import type { User } from "./user";
import type { WildcardActivation } from "./wildcard-activation";

interface Extra {
	/** Scores and ranks by the last round of a stage. */
	stages?: Record<string, number>;
	stageRanks?: Record<string, number>;
	joined_rounds?: Record<string, unknown>;
	/** How things stood before the latest change of the payout. */
	last_payout?: number | string | null;
	last_payout_rank?: number | null;
	last_payout_score?: number | null;
	/** Scores of the parts of a prediction game. */
	group?: number;
	playoff?: number;
	question?: number;
}

/** A user's entry in a tournament. */
@model()
@endpoint("fantasy_teams", {
	isPaid: true,
	purpose: ({ tournamentId }) => tournamentId,
	commonActions: ["bulk_participate"],
})
@belongsTo("tournament")
@belongsTo("user")
@hasMany("gameweeks")
@hasMany("wildcardActivations")
@hasMany("predictions")
@hasMany("answers")
export class FantasyTeam extends Resource {
	declare static all: FantasyTeam[];

	declare tournament: Tournament | undefined;
	declare user: User | undefined;
	declare gameweeks: Gameweek[];
	declare wildcardActivations: WildcardActivation[];
	declare predictions: Prediction[];
	declare answers: Answer[];

	@property(Number) accessor payout!: number;
	@property(time) accessor createdAt: Dayjs | undefined;

	declare tournamentId: number;
	declare userId: number | undefined;
	/** May hold percent escapes: show `displayName`. */
	declare name: string | null | undefined;
	declare rank: number | null | undefined;
	/** In the sport's units: show `totalScore`. */
	declare score: number | undefined;
	declare extra: Extra | null | undefined;
	/** What is left of the budget, in millions. */
	declare funds: number | undefined;
	/** The last line-up as a team token. */
	declare state: string | undefined;
	/** Made by the client for a new entry; the request that pays for it bears the same one. */
	declare uuid: string | undefined;
	/** The invitation to a private tournament, sent with a new entry. */
	declare token: string | null | undefined;

	get displayName(): string {
		return unescaped(this.name);
	}

	get rankOrdinal(): string {
		return indicator(this.rank ?? 0);
	}

	get stageScore(): number | undefined {
		return this.extra?.stages?.[this.tournament?.editableStage ?? ""];
	}
	set stageScore(_value: unknown) {
		// The server counts.
	}

	get stageRank(): number | undefined {
		return this.extra?.stageRanks?.[this.tournament?.editableStage ?? ""];
	}

	get stageRankOrdinal(): string {
		return indicator(this.stageRank ?? 0);
	}

	get remainingPlayersCount(): number {
		return this.tournament?.maxPlayers.total ?? 0;
	}

	/** What the stored score is multiplied by. */
	get factor(): number {
		const { tournament } = this;
		if (tournament?.type !== "fantasy") return 1;
		return sportRules[tournament.sport ?? ""]?.factor ?? 1;
	}

	get totalScore(): number {
		return (this.score ?? 0) / this.factor;
	}

	get seasonScore(): number {
		return this.totalScore;
	}

	/** The latest change of the payout. */
	get payoutDiff(): number {
		const before = this.extra?.last_payout;
		if (before === undefined || before === null) return 0;
		return exact((this.payout || 0) - Number(before));
	}

	get groupScore(): number {
		return this.extra?.group ?? 0;
	}

	get playoffScore(): number {
		return this.extra?.playoff ?? 0;
	}

	get questionScore(): number {
		return this.extra?.question ?? 0;
	}
}

declare global {
	interface GameRecords {
		FantasyTeam: FantasyTeam;
	}
	interface AnswerValues {
		/** Numbers of the user's entries by sport, or a text such as "tba". */
		sports: Record<string, number | string>;
		/** What those of a month cost and won, by "YYMM". */
		groups: Record<string, { buyIn: number; payout: number }>;
		/** Transfers made so far in the tournament. */
		transferTotal: number;
		/** One for each of them, with the last round of its stage. */
		stageTransfers: { stage?: number | string | null }[];
		/** The entry's first round, twice. */
		initialRound: number;
		firstRound: number;
		/** What the entry paid for its players. */
		initialPrices: { realPlayerId: number; price: number | string }[];
	}
}
