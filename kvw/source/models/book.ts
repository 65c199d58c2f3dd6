import {
	belongsTo,
	endpoint,
	hasMany,
	model,
	Resource,
	serialize,
	setTo,
} from "../lib/model";
import { camelCase, sum } from "../lib/util";
import type { AssertionGroup, Game } from "./assertion-group";
import type { Bet } from "./bet";
import type { BetSlip } from "./bet-slip";
import { BookRow } from "./book-row";
import type { Odds } from "./odds";
import type { RealPlayer } from "./real-player";
import type { RealPlayerMatchStat } from "./real-player-match-stat";
import { exact } from "./rounding";
import { potentialLoss, totalStake } from "./stakes";
import "./betting";

export type BookType =
	| "duel"
	| "pivot"
	| "match_to_win"
	| "team_to_win_against"
	| "handicap"
	| "over_under_x_amount"
	| "total";

/** Moves the odds that pass the test before the others, in the list itself. */
const ahead = (odds: Odds[], test: (odds: Odds) => unknown): Odds[] =>
	odds.sort((a, b) => Number(Boolean(test(b))) - Number(Boolean(test(a))));

/** One market: what people can bet on, and at which prices. */
@model()
@endpoint("books")
@belongsTo("assertionGroup")
@hasMany("odds")
@setTo("assertionGroup", ["game", "event"])
@serialize(["game", "event"])
export class Book extends Resource {
	declare static all: Book[];

	declare assertionGroup: AssertionGroup | undefined;
	declare odds: Odds[];
	declare game: Game | undefined;
	declare event: AssertionGroup["event"];

	declare assertionGroupId: number | undefined;
	/** Whether people bet against one another, not against the operator. */
	declare isExchange: boolean | undefined;
	/** Switched off by the operator. */
	declare disabled: boolean | undefined;
	/** The heading under which the exchange lists it. */
	declare bookGroup: string | undefined;

	// --- odds --------------------------------------------------------------------------------

	/**
	 * Operators who add a line at the same moment may both have put it into the same row: the later one moves
	 * behind the others, or nobody would see it.
	 */
	separateLines(): void {
		const { game, odds: all } = this;
		// What isn't saved yet makes way.
		all.sort(
			(a, b) =>
				(a.row || 0) - (b.row || 0) || Number(a.id < 0) - Number(b.id < 0),
		);
		if (game !== "pivot" && game !== "range") return;
		const rows: Odds[][] = [];
		const end = (all.at(-1)?.row || 0) + 1;
		for (const odds of all) {
			const fits = (place: number) =>
				(rows[place] ?? []).every((other) => isOtherSide(odds, other));
			let place = odds.row || 0;
			if (!fits(place)) for (place = end; !fits(place); ) place++;
			rows[place] = [...(rows[place] ?? []), odds];
			if (place !== (odds.row || 0)) odds.row = place;
		}
	}

	/** The odds by row; a row without odds is an empty place. They are sorted by row from then on. */
	get rows(): (BookRow | undefined)[] {
		const rows: (BookRow | undefined)[] = [];
		this.separateLines();
		for (const odds of this.odds) {
			const place = odds.row || 0;
			const row = rows[place] ?? new BookRow(this.game);
			rows[place] = row;
			if (this.game === "pivot") row.add(odds, odds.over ? "over" : "under");
			else if (this.game !== "match") row.add(odds);
			else row.add(odds, odds.isHome ? "home" : odds.draw ? "draw" : "away");
		}
		return rows;
	}

	/**
	 * The odds in the order in which they are shown: those of the player first, over before under if
	 * wished, and the draw in the middle. They keep that order.
	 */
	sortedOdds(sortPivots = false, player?: RealPlayer): Odds[] {
		const { odds } = this;
		if (player) ahead(odds, ({ realPlayerId }) => realPlayerId === player.id);
		if (sortPivots && this.isOverUnder) ahead(odds, ({ over }) => over);
		const draw = odds.find((one) => one.draw);
		if (!draw) return odds;
		const [first, ...others] = odds.filter((one) => !one.draw);
		return first ? [first, draw, ...others] : [draw];
	}

	get over(): Odds | undefined {
		return this.odds.find(({ over }) => over);
	}

	get under(): Odds | undefined {
		return this.odds.find(({ over }) => !over);
	}

	get home(): Odds | undefined {
		return this.odds.find(({ isHome }) => isHome);
	}

	get away(): Odds | undefined {
		return this.odds.find(({ isAway }) => isAway);
	}

	get draw(): Odds | undefined {
		return this.odds.find(({ realTeamId }) => !realTeamId);
	}

	/** The line between over and under, such as 2.5. */
	get value(): number | undefined {
		return this.odds[0]?.displayValue;
	}

	// --- kind --------------------------------------------------------------------------------

	/** Whether its outcomes lie over and under a line. */
	get isOverUnder(): boolean {
		const { game } = this;
		return game === "pivot" || game === "range" || game === "total";
	}

	get bookType(): BookType | undefined {
		const { game, odds, value } = this;
		const [first] = odds;
		if (!first) return undefined;
		const isAboutGoals = this.event === "goals";
		if (game === "duel" && odds.find(({ draw }) => !draw)?.realPlayerId)
			return "duel";
		if ((game === "range" || game === "pivot") && first.realPlayerId)
			return "pivot";
		if (
			(game === "match" || game === "duel") &&
			isAboutGoals &&
			odds.length > 2
		)
			return "match_to_win";
		if (game === "vnil" && isAboutGoals) return "team_to_win_against";
		if (game === "duel" && !this.isExchange && !first.realPlayerId)
			return "handicap";
		if (!isAboutGoals || !value) return undefined;
		if (game === "pivot") return "over_under_x_amount";
		return game === "total" ? "total" : undefined;
	}

	get gameType(): Game | undefined {
		return this.game === "duel" || this.game === "range" ? "pivot" : this.game;
	}

	/** Books with the same one are the same market. */
	get gameSingature(): string {
		const game = this.game === "range" ? "pivot" : this.game;
		return `${this.event}@${game}@${this.isExchange}`;
	}

	/** Whether an over-under book has several lines. */
	get isRange(): boolean {
		const values = new Set(this.odds.map(({ value }) => value));
		return this.game === "pivot" && values.size > 1;
	}

	/** What the book is about, as the player's statistics have it. */
	pointsFor(stat: RealPlayerMatchStat): number | undefined {
		return this.event === "points"
			? stat.totalPoints
			: stat.points[camelCase(this.event)];
	}

	// --- what the operator stands to lose ----------------------------------------------------

	get bets(): Bet[] {
		return this.odds.flatMap(({ bets }) => bets);
	}

	/** The slip of every bet; one with several bets on the book stands here several times. */
	get singleBetSlips(): BetSlip[] {
		return this.bets.flatMap(({ betSlip }) => betSlip ?? []);
	}

	get totalStake(): number {
		return totalStake(this.singleBetSlips);
	}

	get averageOdds(): number {
		const slips = this.singleBetSlips;
		const odds = slips.map(({ stake, totalOdds }) => (stake ? totalOdds : 0));
		return slips.length ? exact(sum(odds) / slips.length) : 0;
	}

	/** What is lost if they all win: below 0, for it is more than the stakes. */
	get potentialLoss(): number {
		return potentialLoss(this.singleBetSlips);
	}

	get liability(): number {
		return exact(sum(this.odds, "totalStake") + this.potentialLoss);
	}

	// --- saving ------------------------------------------------------------------------------

	/**
	 * The book with its odds. Several lines make it a range book from now on. What is switched on and off is
	 * so by itself: another operator may have done it since.
	 */
	override toJSON(): Record<string, unknown> {
		if (this.isRange) this.game = "range";
		const hasSides = this.game === "pivot" || this.game === "range";
		const { disabled: _, ...json } = super.toJSON();
		return {
			...json,
			odds: this.odds.map((odds) => sent(odds, hasSides)),
		};
	}
}

const isOtherSide = (one: Odds, other: Odds): boolean =>
	Boolean(one.over) !== Boolean(other.over) &&
	Number(one.value || 0) === Number(other.value || 0);

/** Odds as they are sent in their book: what they are about by its narrowest fields only. */
function sent(odds: Odds, hasSides: boolean): Record<string, unknown> {
	const { disable: _, ...json } = odds.toJSON();
	const price = json.odds || 0;
	if (json.draw && !hasSides)
		return {
			id: json.id,
			assertionId: json.assertionId,
			odds: price,
			draw: true,
		};
	const { rounds } = odds;
	const left = ["draw", json.realPlayerId ? "realTeamId" : "realPlayerId"];
	if (json.realMatchId)
		left.push("seasonId", "tournamentId", "rounds", "round");
	else left.push(rounds?.length ? "round" : "rounds");
	for (const name of left) delete json[name];
	return { ...json, row: json.row || 0, odds: price };
}

declare global {
	interface GameRecords {
		Book: Book;
	}
	interface AnswerValues {
		/** What players and teams reached: by id, then by event. */
		scores: Record<
			"realPlayer" | "realTeam",
			Record<string, Record<string, number>>
		>;
	}
}
