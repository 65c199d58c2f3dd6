import type { SportName } from "../../../kelvane-rules";
import {
	belongsTo,
	endpoint,
	getFrom,
	hasMany,
	hasOne,
	memoize,
	model,
	Resource,
	revision,
} from "../lib/model";
import { sum } from "../lib/util";
import { sportRules } from "../services/sport-rules";
import { indicator } from "../services/texts/ordinal";
import type { FantasyPlayer } from "./fantasy-player";
import type { FantasyPlayerCollection } from "./fantasy-player-collection";
import type { FantasyTeam } from "./fantasy-team";
import type { GameweekSubstitution } from "./gameweek-substitution";
import type { GameweekTransfer } from "./gameweek-transfer";
import type { RealMatch } from "./real-match";
import type { RealPlayerMatchStat } from "./real-player-match-stat";
import type { RealTeamMembership } from "./real-team-membership";
import { exact, round } from "./rounding";
import type { Tournament } from "./tournament";
import { salePrice } from "./transfer-tax";
import type { User } from "./user";
import type { WildcardActivation } from "./wildcard-activation";

/** What a picked player is doing in a round. */
export type PlayerState =
	| "not_started"
	| "awaiting_confirmation"
	| "playing"
	| "bench"
	| "finished"
	| "not_play";

interface Extra {
	/** The last round of the stage that this round belongs to. */
	stage?: number | string;
	rankBefore?: number;
	rankAfter?: number;
	scoreBefore?: number;
}

/** One entry in one round: its line-up, what that costs, and how it does. */
@model()
@endpoint("gameweeks")
@belongsTo("fantasyTeam")
@belongsTo("fantasyPlayerCollection")
@belongsTo("tournament")
@belongsTo("previousCollection", "FantasyPlayerCollection")
@hasOne("wildcardActivation")
@hasMany("gameweekTransfers")
@hasMany("gameweekSubstitutions")
@getFrom("fantasyTeam", ["rank", "user", "rankOrdinal", "displayName"])
@getFrom("fantasyPlayerCollection", [
	"fantasyPlayers",
	"captain",
	"viceCaptain",
])
@getFrom("tournament", ["realPlayerMatchStats", "sport"])
@getFrom("extra", ["stage", "rankBefore", "rankAfter"])
export class Gameweek extends Resource {
	declare static all: Gameweek[];

	declare fantasyTeam: FantasyTeam | undefined;
	declare fantasyPlayerCollection: FantasyPlayerCollection | undefined;
	declare tournament: Tournament | undefined;
	/** The line-up of the round before, against which the changes of an edit count. */
	declare previousCollection: FantasyPlayerCollection | undefined;
	declare wildcardActivation: WildcardActivation | undefined;
	declare gameweekTransfers: GameweekTransfer[];
	declare gameweekSubstitutions: GameweekSubstitution[];

	declare readonly rank: number | null | undefined;
	declare readonly user: User | undefined;
	declare readonly rankOrdinal: string | undefined;
	declare readonly displayName: string | undefined;
	declare readonly fantasyPlayers: FantasyPlayer[] | undefined;
	declare readonly captain: FantasyPlayer | undefined;
	declare readonly viceCaptain: FantasyPlayer | undefined;
	declare readonly realPlayerMatchStats: RealPlayerMatchStat[] | undefined;
	declare readonly sport: SportName | undefined;
	declare readonly stage: number | string | undefined;
	declare readonly rankBefore: number | undefined;
	declare readonly rankAfter: number | undefined;

	declare fantasyTeamId: number;
	declare fantasyPlayerCollectionId: number;
	declare tournamentId: number;
	declare previousCollectionId: number | null | undefined;
	/** The round of the tournament. */
	declare gameweek: number;
	/** In the sport's units, as is the penalty: show `totalScore` and `penalty`. */
	declare score: number | undefined;
	declare transferPenalty: number | undefined;
	declare roundRank: number | null | undefined;
	declare extra: Extra | null | undefined;
	declare finishedPlayersCount: number | undefined;
	declare activePlayersCount: number | undefined;

	/** What may be spent on the line-up that is being edited, in millions. */
	declare funds: number | undefined;
	/** What the team paid, by real player. */
	declare initialPrices: Record<number, number> | undefined;
	/** The round in which the team entered. */
	declare initialRound: number | undefined;

	// --- the round's matches -----------------------------------------------------------------

	private get inRound() {
		return this.tournament?.matchCollection?.matchesIn(this.gameweek);
	}

	get realMatches(): readonly RealMatch[] {
		return this.inRound?.matches ?? [];
	}

	/** The round's matches by real team, in the order of their start. */
	get matches(): Readonly<Record<number, readonly RealMatch[]>> {
		return this.inRound?.byTeam ?? {};
	}

	/** The round of his season whose price a player has: this one may hold matches of any. */
	seasonRound(player?: RealTeamMembership): number | undefined {
		return this.matches[player?.realTeamId ?? 0]?.[0]?.gameweek;
	}

	/** The statistics of the round by real player. */
	get stats(): Readonly<Record<number, readonly RealPlayerMatchStat[]>> {
		const { inRound } = this;
		const version = [inRound, revision(this, "RealPlayerMatchStat")];
		return memoize("stats", this, version, () => {
			const stats: Record<number, RealPlayerMatchStat[]> = {};
			for (const match of inRound?.matches ?? [])
				for (const stat of match.realPlayerMatchStats) {
					stats[stat.realPlayerId] ??= [];
					stats[stat.realPlayerId]?.push(stat);
				}
			return stats;
		});
	}

	// --- the players in the round ------------------------------------------------------------

	playerStatus(player: FantasyPlayer): PlayerState {
		return this.stateBy(player, this.statesOf(player));
	}

	/** What the player's statistics say. */
	private statesOf({ realPlayerId }: FantasyPlayer): string[] {
		return (this.stats[realPlayerId] ?? []).map(({ status }) => status ?? "");
	}

	private stateBy(player: FantasyPlayer, states: string[]): PlayerState {
		const current = this.tournament?.currentGameweek;
		if (current !== undefined && current < this.gameweek) return "not_started";
		if (states.includes("awaiting_confirmation"))
			return "awaiting_confirmation";
		if (states.includes("playing")) return "playing";
		if (states.some((state) => state.includes("bench"))) return "bench";

		// Of a race day that has begun, a horse's own race may still be to come.
		const isWaiting = states.includes("not_started");
		const matches = this.matches[player.realTeamId] ?? [];
		if (
			matches.some(
				({ status, isLive }) => status === "pending" || (isLive && isWaiting),
			)
		)
			return "not_started";
		return states.includes("finished") ? "finished" : "not_play";
	}

	get activePlayers(): FantasyPlayer[] {
		return this.playersWho("playing", "bench", "awaiting_confirmation");
	}

	get finishedPlayers(): FantasyPlayer[] {
		return this.playersWho("finished", "not_play");
	}

	get remainingPlayers(): FantasyPlayer[] {
		return this.playersWho("not_started");
	}

	/** Whether a player's points count: he is on the field, or has come in for somebody. */
	private isFielded(player: FantasyPlayer): boolean {
		const change = this.gameweekSubstitutions.find(
			({ inPlayer, outPlayer }) => inPlayer === player || outPlayer === player,
		);
		if (change) return change.inPlayer === player;
		return (player.benchPosition ?? "field") === "field";
	}

	private playersWho(...states: PlayerState[]): FantasyPlayer[] {
		const players = this.fantasyPlayers ?? [];
		const version = [
			players,
			this.gameweekSubstitutions,
			this.stats,
			this.inRound,
			this.tournament?.currentGameweek,
			revision(
				this,
				"FantasyPlayer.realPlayerId",
				"FantasyPlayer.realTeamId",
				"FantasyPlayer.benchPosition",
			),
		];
		return memoize(`players ${states}`, this, version, () =>
			players.filter((player) => {
				if (!this.isFielded(player)) return false;
				// He is shown on the bench, but with the match his part is over.
				const known = this.statesOf(player).filter(
					(state) => state !== "bench_unplayed",
				);
				return states.includes(this.stateBy(player, known));
			}),
		);
	}

	playerScore(player: FantasyPlayer): number {
		return round(sum(this.stats[player.realPlayerId] ?? [], "totalPoints"), 1);
	}

	// --- scores ------------------------------------------------------------------------------

	/** What the server's scores are multiplied by. */
	get factor(): number {
		return sportRules[this.sport ?? ""]?.factor ?? 1;
	}

	get totalScore(): number {
		return (this.score ?? 0) / this.factor;
	}

	get roundScore(): number {
		return this.totalScore;
	}

	/** The entry's score before this round. */
	get scoreBefore(): number {
		return (this.extra?.scoreBefore ?? 0) / this.factor;
	}

	/** The points lost to transfers. */
	get penalty(): number {
		return (this.transferPenalty ?? 0) / this.factor;
	}

	get seasonScore(): number | undefined {
		return this.fantasyTeam?.totalScore;
	}

	get pointsPerPlayer(): string {
		const players =
			(this.finishedPlayersCount ?? 0) + (this.activePlayersCount ?? 0);
		return players ? round(this.totalScore / players, 1).toFixed(1) : "-";
	}

	get stageRank(): number | undefined {
		return this.fantasyTeam?.extra?.stageRanks?.[this.stage ?? ""];
	}

	get stageScore(): number | undefined {
		return this.fantasyTeam?.extra?.stages?.[this.stage ?? ""];
	}
	set stageScore(_value: unknown) {
		// The server counts.
	}

	get currentStageScore(): number | undefined {
		const stage = this.tournament?.currentStage ?? "";
		return this.fantasyTeam?.extra?.stages?.[stage];
	}

	get roundRankOrdinal(): string {
		return indicator(this.roundRank ?? 1);
	}

	get stageRankOrdinal(): string {
		return indicator(this.stageRank ?? 1);
	}

	// --- costs -------------------------------------------------------------------------------

	/** The price that a player of the team fetches when sold now. */
	taxed(membership?: RealTeamMembership | null): number {
		if (!membership || !this.tournament) return 0;
		const price = membership.price(this.tournament, this.gameweek) || 0;
		return salePrice(price, this.initialPrices?.[membership.realPlayerId]);
	}

	/** The line-up's value at season prices. */
	get seasonCost(): number {
		return memoize("season cost", this, this.pricing, () => {
			const prices = (this.fantasyPlayers ?? []).map((player) =>
				this.taxed(player.realTeamMembership),
			);
			return round(sum(prices), 1);
		});
	}

	/** The line-up's value at the prices of the round. */
	get gameweekCost(): number {
		return memoize("gameweek cost", this, this.pricing, () => {
			const { matches } = this;
			const prices = (this.fantasyPlayers ?? []).map((player) => {
				const found = player.gameweekPrices?.find((price) => {
					// A round of the tournament may hold matches of any round of the season.
					const match = matches[price.realTeamId]?.[0];
					return (
						match?.seasonId === price.seasonId &&
						match.gameweek === price.gameweek
					);
				});
				return Number(found?.price ?? 0);
			});
			return exact(sum(prices));
		});
	}

	/** All that the prices of the line-up depend on. */
	private get pricing(): unknown[] {
		return [
			this.fantasyPlayers,
			this.tournament?.matchCollection,
			this.gameweek,
			this.initialPrices,
			revision(
				this,
				"FantasyPlayer.realPlayerId",
				"FantasyPlayer.realTeamId",
				"RealTeamMembership",
				"SeasonPrice",
				"GameweekPrice",
				"RealMatch",
				"MatchInCollection",
				"MatchCollection",
			),
		];
	}

	get totalCost(): number {
		return this.tournament?.priceContext === "gameweek"
			? this.gameweekCost
			: this.seasonCost;
	}

	/** What is left to spend, to a tenth; a line-up below 0 can't be entered. */
	get budget(): number {
		return round(Number(this.funds) - this.totalCost, 1) || 0;
	}

	// --- transfers ---------------------------------------------------------------------------

	/** The transfers that still cost nothing in this round; infinite where nothing limits them. */
	get freeTransfers(): number {
		const most = this.tournament?.maxTransfersPerGameweek ?? 0;
		if (!this.penalizable || this.wildcardActivation || most === Infinity)
			return Number.POSITIVE_INFINITY;
		return Math.max(0, most - this.gameweekTransfers.length);
	}

	/** The points that so many transfers cost now. */
	calculateTransferPenalty(transfers: number): number {
		const paid = Math.max(0, transfers - this.freeTransfers);
		return paid * (this.tournament?.transferPenalty ?? 0);
	}

	/** Whether transfers count: not before the tournament starts, nor in the entry's first round. */
	get penalizable(): boolean {
		const { tournament, initialRound } = this;
		if (!tournament || !initialRound) return false;
		return tournament.status !== "waiting" && initialRound !== this.gameweek;
	}
}

declare global {
	interface GameRecords {
		Gameweek: Gameweek;
	}
}
