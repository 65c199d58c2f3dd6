import { FantasyTeam } from "../../models/fantasy-team";
import { Season } from "../../models/season";
import { Tournament, type TournamentStatus } from "../../models/tournament";
import { lastingPage, type Paged } from "../loading/lists";
import { complete } from "../network/request";

/** What narrows a history of entries, and the figures above it. */
export interface EntryFilter {
	/** A period until today, such as "last_week". */
	duration: string;
	statuses: TournamentStatus[];
	/** Days by their first millisecond, 0 until they are chosen. */
	dateRange: { from: number; to: number };
}

const always = { from: 0, to: 0 };

export const everything = (): EntryFilter => ({
	duration: "all_time",
	statuses: Tournament.statuses,
	dateRange: always,
});

/** A period takes the place of the chosen days. */
export const filtered = (
	filter: EntryFilter,
	change: Partial<EntryFilter>,
): EntryFilter => ({
	...filter,
	...(change.duration && { dateRange: always }),
	...change,
});

/** What it leaves out by now: one day waits for the other. */
export const inForce = (filter: EntryFilter): EntryFilter =>
	filter.dateRange.from && filter.dateRange.to
		? filter
		: { ...filter, dateRange: always };

export type Sports = Record<string, number>;

/** The counts of a sport row that begins with all sports. */
export function withAllSports(sports: Sports = {}): Sports | undefined {
	const counts = Object.values(sports);
	if (!counts.length) return undefined;
	return {
		allSports: counts.reduce((all, count) => all + count, 0),
		...sports,
	};
}

/** A page of entries, with what only the list tells. */
export interface Entries {
	fantasyTeams: FantasyTeam[];
	/** Of all pages. */
	total: number;
	/** The user's entries by sport. */
	sports: Sports;
	/** Sums by month, as "YYMM". */
	groups?: Record<string, { buyIn: number; payout: number }> | undefined;
}

/**
 * Loads the page that the list shows, or the last one when there is nothing on it any more. `query` is
 * asked for each request, after the list has turned to its page. Answers are never old ones.
 */
export async function loadEntries(
	list: Paged,
	query: () => object,
): Promise<Entries> {
	// They bring the rows' flags; their own counts of sports are others.
	const seasons = Season.load("@me").catch(console.warn);
	const answer = await lastingPage(list, () =>
		FantasyTeam.load({ ...query(), $reload: true }),
	);
	await seasons;
	const { fantasyTeams } = complete(answer, "fantasyTeams");
	const { groups, sports = {}, total = 0 } = answer;
	return { fantasyTeams, groups, sports: sports as Sports, total };
}

/** What the entries cost and won in all. */
export interface EntryFigures {
	tournamentsCount: number;
	payoutsCount: number;
	/** The share of the entries that won something, from 0 to 1. */
	itm: number;
	/** Without the rake. */
	totalBuyIn: number;
	totalRake: number;
	totalPayout: number;
	/** What was staked and won on each day. */
	rois: { day: string; sum: number; payout: number }[];
	fantasyTeamsCount: { status: TournamentStatus; count: number }[];
}

export const nothingPlayed: EntryFigures = {
	tournamentsCount: 0,
	payoutsCount: 0,
	itm: 0,
	totalBuyIn: 0,
	totalRake: 0,
	totalPayout: 0,
	rois: [],
	fantasyTeamsCount: Tournament.statuses.map((status) => ({
		status,
		count: 0,
	})),
};

export const loadFigures = (query: object): Promise<EntryFigures> =>
	FantasyTeam.load("stats", {
		...query,
		$reload: true,
	}) as Promise<object> as Promise<EntryFigures>;
