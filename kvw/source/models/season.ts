/*
 * Holds one season of a league and answers which match and round are current, which rounds remain,
 * and how prices and positions are written. Much of what it shows is read from its league, while
 * the white label may replace the icon. The choice between the last and the next match is made in
 * one place, `currentIsLast`, and both the current match and the current round follow it. Prices
 * are scaled by the season's own factor before they become text.
 */
import type { Dayjs } from "dayjs";
import type { SportName } from "../../../kelvane-rules";
import {
	belongsTo,
	endpoint,
	getFrom,
	hasMany,
	hasOne,
	model,
	property,
	Resource,
	time,
} from "../lib/model";
import { config } from "../services/config";
import { serverNow } from "../services/network/server-time";
import { positionKey } from "../services/sport-rules";
import type { CupResults } from "./cup-results";
import type { League } from "./league";
import { fullPriceText, priceText } from "./price-text";
import type { RealMatch } from "./real-match";
import type { WhiteLabelSeason } from "./white-label-season";

const HALF_DAY = 12 * 60 * 60 * 1000;

/**
 * Zero is a value here, so a plain truth test would not do for round numbers.
 */
const isMissing = (value: unknown) => value === undefined || value === null;

/** The whole numbers from one to another, both included. */
const range = (first: number, last: number): number[] =>
	Array.from({ length: Math.max(0, last - first + 1) }, (_, n) => first + n);

/** One year of a league. */
@model()
@endpoint("seasons")
@belongsTo("league")
@belongsTo("lastMatch", "RealMatch")
@belongsTo("nextMatch", "RealMatch")
@hasMany("realMatches")
@hasMany("cupResults")
@hasOne("whiteLabelSeason")
@getFrom("league", [
	"name",
	"short",
	"gameType",
	"sport",
	"factor",
	"normalized",
	"isDuel",
	"isCycling",
	"isGolf",
	"isHorses",
	"isRacing",
	"isSkiing",
])
export class Season extends Resource {
	declare static all: Season[];

	declare league: League | undefined;
	/** The last match that has started. */
	declare lastMatch: RealMatch | undefined;
	declare nextMatch: RealMatch | undefined;
	declare realMatches: RealMatch[];
	declare cupResults: CupResults[];
	declare whiteLabelSeason: WhiteLabelSeason | undefined;

	declare readonly name: string | undefined;
	declare readonly short: string | undefined;
	declare readonly gameType: SportName | undefined;
	declare readonly sport: SportName | undefined;
	declare readonly factor: number | undefined;
	declare readonly normalized: string | undefined;
	declare readonly isDuel: boolean | undefined;
	declare readonly isCycling: boolean | undefined;
	declare readonly isGolf: boolean | undefined;
	declare readonly isHorses: boolean | undefined;
	declare readonly isRacing: boolean | undefined;
	declare readonly isSkiing: boolean | undefined;

	declare leagueId: number;
	/** Its label, such as "2024/25". */
	declare season: string | undefined;
	declare firstRound: number | null | undefined;
	declare finalRound: number | null | undefined;
	declare lastRound: number | null | undefined;
	declare nextRound: number | null | undefined;
	declare lastMatchId: number | null | undefined;
	declare nextMatchId: number | null | undefined;
	declare iconId: number | null | undefined;
	/**
	 * The factor for shown prices, which is separate from the league's `factor` for points.
	 */
	declare config: { priceFactor?: number } | null | undefined;
	@property(time) accessor lastMatchStart: Dayjs | undefined;
	@property(time) accessor lastMatchEnd: Dayjs | undefined;

	get displayName(): string {
		return this.name ?? "";
	}

	/** The name among others: several seasons of a league go by their labels, too. */
	nameAmong(seasons: readonly Season[]): string {
		const { displayName, id, season: label } = this;
		// Compares ids so that the season doesn't count as its own namesake. Two seasons called
		// "Hill League" become "Hill League 2024/25" and the like; one without a label keeps the
		// plain name even if it is shared.
		const isShared = seasons.some(
			(other) => other.id !== id && other.displayName === displayName,
		);
		return isShared && label ? `${displayName} ${label}` : displayName;
	}

	get leagueUid(): string | undefined {
		return this.league?.uid;
	}

	get icon(): string {
		// An id of 0 counts as none and falls through, in the end to the placeholder.
		const id = this.whiteLabelSeason?.iconId || this.iconId;
		return config.asset(
			id ? `/uploads/assets/${id}.svg` : "/placeholders/league_placeholder.svg",
		);
	}

	get thumb(): string {
		return this.icon;
	}

	/** Whether the last match is still what people look for, rather than the next one. */
	get currentIsLast(): boolean {
		// An unknown start becomes NaN, for which the comparison below is false: the next match is
		// then current, if there is one.
		const start = this.lastMatchStart?.valueOf() ?? Number.NaN;
		// Measured by the server's time. With a next match known, a last match that started 11
		// hours ago is still current and one from 13 hours ago is not.
		return !this.nextMatchId || start > serverNow() - HALF_DAY;
	}

	get currentMatch(): RealMatch | undefined {
		return this.currentIsLast ? this.lastMatch : this.nextMatch;
	}

	get currentRound(): number | undefined {
		// Follows the same choice as the match, so the two belong together. Null becomes
		// undefined.
		return (this.currentIsLast ? this.lastRound : this.nextRound) ?? undefined;
	}

	get rounds(): number[] | undefined {
		const { firstRound, finalRound } = this;
		if (isMissing(firstRound) || isMissing(finalRound)) return undefined;
		return range(Number(firstRound), Number(finalRound));
	}
	/**
	 * With a getter alone, assigning `rounds` would throw in strict mode; this lets data that
	 * carries the field pass without effect.
	 */
	set rounds(_value: unknown) {
		// The first and the final one tell.
	}

	/** The rounds still to come. */
	get upcoming(): number[] {
		// A defined `rounds` also ensures that the final round is known before it is used as the
		// end below.
		if (!this.rounds || isMissing(this.nextRound)) return [];
		// Next round 4 and final round 6 give 4, 5 and 6; a next round beyond the final one gives
		// an empty list.
		return range(Number(this.nextRound), Number(this.finalRound));
	}

	/** What shown prices are multiplied by. */
	get priceFactor(): number {
		return this.config?.priceFactor ?? 1;
	}

	/** The text of a player's price, given in millions; in full, if wished, instead of "5.5M". */
	formatPrice(value?: number | string | null, noTruncate = false): string {
		// Text is accepted too: "5.5" with a factor of 2 becomes 11. Null and undefined count as
		// 0.
		const price = Number(value ?? 0) * this.priceFactor;
		if (noTruncate) return fullPriceText(price);
		// Undefined means that no price is known and gives an empty text, whereas null reads as a
		// price of zero. The full form above makes no such difference.
		return value === undefined ? "" : priceText(price);
	}

	positionKey(position?: string | null, namespace?: string): string {
		// Calls the imported function, not this method; the season adds its sport.
		return positionKey(this.sport, position, namespace);
	}
}

declare global {
	interface GameRecords {
		Season: Season;
	}
}
