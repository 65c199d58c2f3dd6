import type { Dayjs } from "dayjs";
import {
	belongsTo,
	endpoint,
	hasMany,
	memoize,
	model,
	property,
	Resource,
	revision,
	through,
	time,
	utc,
} from "../lib/model";
import { serverNow } from "../services/network/server-time";
import dates from "../services/texts/dates";
import { type Translate, Translation } from "../services/texts/translation";
import type { MatchInCollection } from "./match-in-collection";
import type { RealMatch } from "./real-match";
import type { RealTeam } from "./real-team";
import type { Season } from "./season";

const MINUTE = 60_000;
const HALF_DAY = 12 * 60 * MINUTE;

/** Times by round. */
export type Schedule = Readonly<Record<number, Dayjs>>;

/** The type of a schedule: the keys of an object that are numbers stand in rising order by themselves. */
function schedule(times?: Record<string, string | Dayjs> | null) {
	if (!times) return undefined;
	return Object.fromEntries(
		Object.entries(times).map(([round, at]) => [round, utc(at)]),
	) as Schedule;
}

/** The real matches of one round. */
interface Round {
	readonly matches: RealMatch[];
	/** Those of each real team, in the order of their start. */
	readonly byTeam: Record<number, RealMatch[]>;
}

const emptyRound: Round = { matches: [], byTeam: {} };

/** What a tournament plays: real matches, put into rounds of its own. */
@model()
@endpoint("match_collections")
@Translation("match_collection")
@belongsTo("seasons", { className: "Season", foreign: "seasonIds" })
@belongsTo("firstTeams", { className: "RealTeam", foreign: "firstTeamIds" })
@hasMany("matchInCollections")
@through("matchInCollections", "realMatches")
export class MatchCollection extends Resource {
	declare t: Translate;
	declare seasons: Season[] | undefined;
	/** The two teams of a single match. */
	declare firstTeams: RealTeam[] | undefined;
	declare matchInCollections: MatchInCollection[];
	declare readonly realMatches: RealMatch[];

	declare seasonIds: number[] | undefined;
	declare firstTeamIds: number[] | null | undefined;
	/** The rounds, rising. */
	declare gameweeks: number[] | undefined;
	declare matchCount: number | undefined;
	declare fullSeason: boolean | undefined;
	declare restOfSeason: boolean | undefined;
	declare fullRound: boolean | undefined;
	declare early: boolean | undefined;
	declare late: boolean | undefined;
	/** Whether it holds daily bouts, and whether weekly events. */
	declare hasBouts: boolean | undefined;
	declare hasNonBouts: boolean | undefined;
	@property(time) accessor startTime: Dayjs | undefined;
	@property(time) accessor endTime: Dayjs | undefined;
	@property(schedule) accessor startTimes: Schedule | undefined;
	@property(schedule) accessor endTimes: Schedule | undefined;

	get sport(): string | undefined {
		return this.realMatches[0]?.sport;
	}

	get isWeekly(): boolean {
		return Boolean(this.hasNonBouts && !this.hasBouts);
	}

	get gameweekBadge(): string {
		const { gameweeks = [] } = this;
		const first = gameweeks[0];
		const last = gameweeks.at(-1);
		if (first === undefined) return "";
		return first === last ? `GW${first}` : `GW${first}-${last}`;
	}

	// --- rounds ------------------------------------------------------------------------------

	/** The round to show: the last that has started, else the first. */
	get viewableGameweek(): number | undefined {
		const { gameweeks, startTimes } = this;
		if (!gameweeks || !startTimes) return undefined;
		const now = serverNow();
		return (
			gameweeks.findLast((round) => timeOf(startTimes, round) < now) ??
			gameweeks[0]
		);
	}

	/** The last round that has ended. */
	get endedGameweek(): number | undefined {
		const { gameweeks, endTimes } = this;
		if (!endTimes) return undefined;
		const now = serverNow();
		return gameweeks?.findLast((round) => timeOf(endTimes, round) < now);
	}

	/** The first round that has not started. */
	get editableGameweek(): number | undefined {
		const { gameweeks, startTimes } = this;
		if (!startTimes) return undefined;
		const now = serverNow();
		return gameweeks?.find((round) => timeOf(startTimes, round) > now);
	}

	/** The round that people follow: the last one until half a day after its end, then the next. */
	get currentGameweek(): number | undefined {
		const { endTimes, viewableGameweek: viewable } = this;
		if (!endTimes || viewable === undefined) return undefined;
		const editable = this.editableGameweek;
		if (editable === undefined) return viewable;
		const now = serverNow();
		const end = timeOf(endTimes, viewable);
		if (this.sport !== "cycling")
			return end > now - HALF_DAY ? viewable : editable;

		// Stages follow one another day by day: a fifth of the time between two ends is enough.
		const next = timeOf(endTimes, editable);
		const left = Math.trunc((next - now) / MINUTE);
		const span = Math.trunc((next - end) / MINUTE);
		return (left / span) * 100 < 80 ? editable : viewable;
	}

	/** The real matches of a round, all of them and by team: what gameweeks and players ask for. */
	matchesIn(round: number | undefined): Round {
		const version = revision(this, "MatchInCollection", "RealMatch");
		const rounds = memoize("rounds", this, version, () => this.sortMatches());
		return rounds.get(Number(round)) ?? emptyRound;
	}

	private sortMatches(): Map<number, Round> {
		const rounds = new Map<number, Round>();
		for (const { round, realMatch } of this.matchInCollections) {
			if (round === undefined || !realMatch) continue;
			const known = rounds.get(round);
			if (known) known.matches.push(realMatch);
			else rounds.set(round, { matches: [realMatch], byTeam: {} });
		}
		const start = ({ startTime }: RealMatch) => startTime?.valueOf() ?? 0;
		for (const { matches, byTeam } of rounds.values())
			for (const match of matches.toSorted((a, b) => start(a) - start(b)))
				for (const team of match.realTeamIds ?? []) {
					byTeam[team] ??= [];
					byTeam[team].push(match);
				}
		return rounds;
	}

	// --- name --------------------------------------------------------------------------------

	/** Made of the seasons and the time that the collection spans. */
	get name(): string | undefined {
		const { seasons = [], startTime } = this;
		if (!seasons.length || !startTime) return undefined;
		const season =
			seasons.length === 1
				? seasons[0]?.name
				: seasons.map(({ short }) => short).join(" & ");
		const span = spanOf(this);
		if (!span) return this.t("generic_name", { season });

		const inLanguage = (at: Dayjs | undefined, format: string) =>
			at?.locale(dates.locale()).format(format);
		const [home, away] = this.firstTeams ?? [];
		const duration = this.t(span, {
			day: inLanguage(startTime, "dddd"),
			fromDay: inLanguage(startTime, "ddd"),
			toDay: inLanguage(this.endTime, "ddd"),
			...(away && { home: home?.short, away: away.short }),
		});
		return this.t("specific_name", { season, duration });
	}
}

const timeOf = (times: Schedule, round: number): number =>
	times[round]?.valueOf() ?? Number.NaN;

/** The key of the text that tells what time a collection spans. */
function spanOf(collection: MatchCollection): string | undefined {
	const { startTime, endTime, early, late } = collection;
	const hasRounds = (collection.gameweeks?.length ?? 0) > 1;
	const isDay = Boolean(endTime && endTime.diff(startTime) < HALF_DAY);
	if (hasRounds && collection.fullSeason) return "full_season";
	if (hasRounds && collection.restOfSeason) return "rest_of_season";
	if (collection.fullRound) return "full_round";
	if (!hasRounds && !isDay) return "day_to_day";
	if (isDay && early && late) return "midday";
	if (isDay && early) return "early";
	if (isDay && late) return "late";
	if (isDay) return "full_day";
	return collection.firstTeamIds?.length === 2 ? "vs" : undefined;
}

declare global {
	interface GameRecords {
		MatchCollection: MatchCollection;
	}
	interface AnswerValues {
		/** Groups of tournaments that differ in nothing but their price, as lists of ids. */
		official: number[][];
	}
}
