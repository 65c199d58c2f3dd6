import type { Dayjs } from "dayjs";
import {
	belongsTo,
	endpoint,
	hasMany,
	model,
	property,
	Resource,
	serialize,
	setTo,
	time,
} from "../lib/model";
import { sum } from "../lib/util";
import type { Assertion } from "./assertion";
import type { Bet } from "./bet";
import type { BetSlip } from "./bet-slip";
import type { Book } from "./book";
import { shownLine } from "./line";
import type { OddsExchange } from "./odds-exchange";
import type { RealMatch } from "./real-match";
import type { RealPlayer } from "./real-player";
import type { RealPlayerMatchStat } from "./real-player-match-stat";
import type { RealTeam } from "./real-team";
import { exact } from "./rounding";
import type { Season } from "./season";
import { potentialLoss, totalStake } from "./stakes";
import type { Tournament } from "./tournament";
import "./betting";

/** The price of one outcome of a book. What the outcome is stands in its assertion. */
@model()
@endpoint("odds")
@belongsTo("book")
@belongsTo("assertion")
@hasMany("bets")
@hasMany("oddsExchanges")
@setTo("assertion", [
	"realPlayer",
	"realPlayerId",
	"realTeam",
	"realTeamId",
	"realMatch",
	"realMatchId",
	"tournament",
	"tournamentId",
	"season",
	"seasonId",
	"status",
	"result",
	"value",
	"draw",
	"over",
])
@serialize([
	"realPlayerId",
	"realTeamId",
	"realMatchId",
	"tournamentId",
	"seasonId",
	"value",
	"draw",
	"over",
])
export class Odds extends Resource {
	declare static all: Odds[];

	declare book: Book | undefined;
	declare assertion: Assertion | undefined;
	declare bets: Bet[];
	declare oddsExchanges: OddsExchange[];

	declare realPlayer: RealPlayer | undefined;
	declare realPlayerId: number | null | undefined;
	declare realTeam: RealTeam | undefined;
	declare realTeamId: number | null | undefined;
	declare realMatch: RealMatch | undefined;
	declare realMatchId: number | null | undefined;
	declare tournament: Tournament | undefined;
	declare tournamentId: number | null | undefined;
	declare season: Season | undefined;
	declare seasonId: number | null | undefined;
	declare status: Assertion["status"];
	declare result: Assertion["result"];
	/** The line as it is stored: show `displayValue`. */
	declare value: Assertion["value"];
	declare draw: Assertion["draw"];
	declare over: Assertion["over"];

	@property(time) accessor updatedAt: Dayjs | undefined;
	/** The decimal price. */
	@property(Number) accessor odds!: number;
	declare bookId: number | undefined;
	declare assertionId: number | undefined;
	/** Its row in the book, from 0. */
	declare row: number | null | undefined;
	/** The rounds, or the round, that it covers where it names no match. */
	declare rounds: number[] | null | undefined;
	declare round: number | null | undefined;
	/** Switched off by the operator. */
	declare disable: boolean | undefined;
	#lastEvent: Book["event"];

	/** What its book is about, or was when it still had this outcome. */
	get event(): Book["event"] {
		return this.#lastEvent ?? this.book?.event;
	}
	set event(event: Book["event"]) {
		this.#lastEvent = event;
	}

	/** The line between over and under, such as 2.5, or a team's handicap. */
	get displayValue(): number | undefined {
		const isAboutPoints = this.event === "points";
		return shownLine(this.value, isAboutPoints ? this.assertion?.factor : 1);
	}

	/** What the player does in the match. */
	get stats(): RealPlayerMatchStat | undefined {
		const { realMatch, realPlayer } = this;
		return realPlayer && realMatch?.statsFor(realPlayer);
	}

	get isHome(): boolean {
		return Boolean(this.realTeam && this.realTeam === this.realMatch?.homeTeam);
	}

	get isAway(): boolean {
		return Boolean(this.realTeam && this.realTeam === this.realMatch?.awayTeam);
	}

	// --- what the operator stands to lose ----------------------------------------------------

	/** The slips with nothing but a bet on these odds. */
	get singleBetSlips(): BetSlip[] {
		return this.bets.flatMap(({ betSlip }) =>
			betSlip?.bets.length === 1 ? [betSlip] : [],
		);
	}

	get totalStake(): number {
		return totalStake(this.singleBetSlips);
	}

	/** What is lost if they all win: below 0, for it is more than the stakes. */
	get potentialLoss(): number {
		return potentialLoss(this.singleBetSlips);
	}

	/** The mean of the slips' odds, weighted by their stakes. */
	get averageOdds(): number {
		const { totalStake } = this;
		return totalStake
			? exact((totalStake - this.potentialLoss) / totalStake)
			: 0;
	}

	/** The stakes on the other outcomes of the line, less what this one may cost. */
	get liability(): number {
		const others = (this.book?.odds ?? []).filter(
			(other) => other !== this && other.value === this.value,
		);
		return exact(sum(others, "totalStake") + this.potentialLoss);
	}
}

declare global {
	interface GameRecords {
		Odds: Odds;
	}
}
