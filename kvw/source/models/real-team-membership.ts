import type { SportName } from "../../../kelvane-rules";
import { searchable } from "../lib/accents";
import {
	belongsTo,
	endpoint,
	getFrom,
	keep,
	kept,
	memoize,
	model,
	Resource,
	revision,
} from "../lib/model";
import type { GameweekPrice } from "./gameweek-price";
import type { League } from "./league";
import type { MatchCollection } from "./match-collection";
import type { RealMatch } from "./real-match";
import { RealPlayer } from "./real-player";
import type { RealPlayerMatchStat } from "./real-player-match-stat";
import type { RealTeam } from "./real-team";
import { exact, round as rounded } from "./rounding";
import type { Season } from "./season";
import { SeasonPrice } from "./season-price";
import type { Tournament } from "./tournament";

/** The line-up statuses, best first. */
const priority = [
	"confirmed",
	"bench",
	"expected",
	"possible",
	"refuted",
	"injured",
	"suspended",
	"unexpected",
] as const;

export type Lineup = (typeof priority)[number];

/** A record that tells a line-up status; most are a player's statistics in a match. */
export interface Status {
	lineup?: string | null;
}

const inPoints = (stored: number, factor: number) => stored / factor;
const perPoint = (stored: number, factor: number) => exact(stored * factor);

/** A figure in the sport's units, read in points. */
const scaled =
	(read: typeof inPoints) =>
	(
		_target: unknown,
		{ name }: ClassAccessorDecoratorContext<RealTeamMembership, number>,
	): ClassAccessorDecoratorResult<RealTeamMembership, number> => ({
		get() {
			return read(kept<number>(this, String(name)) ?? 0, this.factor);
		},
		set(value) {
			keep(this, String(name), value);
		},
	});

/** A player in a team for one season: a row of the list that players are picked from. */
@model()
@endpoint("real_team_memberships")
@belongsTo("realPlayer")
@belongsTo("realTeam")
@belongsTo("season")
@getFrom("realPlayer", [
	"name",
	"allNames",
	"fullName",
	"isFavourite",
	"seasonPrices",
	"realPlayerMatchStats",
])
@getFrom("season", ["league", "sport"])
export class RealTeamMembership extends Resource {
	declare static all: RealTeamMembership[];

	declare realPlayer: RealPlayer | undefined;
	declare realTeam: RealTeam | undefined;
	declare season: Season | undefined;

	declare readonly name: string | undefined;
	declare readonly allNames: string | undefined;
	declare readonly fullName: string | undefined;
	declare readonly isFavourite: boolean | undefined;
	declare readonly seasonPrices: SeasonPrice[] | undefined;
	declare readonly realPlayerMatchStats: RealPlayerMatchStat[] | undefined;
	declare readonly league: League | undefined;
	declare readonly sport: SportName | undefined;

	declare realPlayerId: number;
	declare realTeamId: number;
	declare seasonId: number;
	declare position: string;
	/** The line-up status where no match tells more. */
	declare status: string | null | undefined;
	/** In the sport's units: show `displayForm`. */
	declare form: number | null | undefined;
	/** The share of the entries that picked the player, 0 to 1. */
	declare selectedBy: number | undefined;
	/** What he was worth to the quiz when it suggested a team last. */
	declare priority: number | undefined;
	@scaled(inPoints) accessor totalPoints!: number;
	@scaled(inPoints) accessor sum!: number;
	@scaled(inPoints) accessor pointsPerGame!: number;
	@scaled(perPoint) accessor minutesPerPoint!: number;

	get factor(): number {
		return this.season?.factor ?? 1;
	}

	get displayForm(): string {
		return rounded((this.form || 0) / this.factor, 1).toFixed(1);
	}

	get positionIndex(): number {
		return RealPlayer.positionIndex(this);
	}

	positionKey(namespace = "short"): string | undefined {
		return this.season?.positionKey(this.position, namespace);
	}

	/** Whether the names hold the text; case and accents don't matter. */
	matchesName(search: string): boolean {
		return searchable(this.allNames ?? "").includes(searchable(search));
	}

	// --- match -------------------------------------------------------------------------------

	/** The team's first match in a round of the tournament. */
	match(tournament?: Tournament, round?: number): RealMatch | undefined {
		const matches = tournament?.matchCollection?.matchesIn(round);
		return matches?.byTeam[this.realTeamId]?.[0];
	}

	opponent(tournament?: Tournament, round?: number): RealTeam | undefined {
		return this.match(tournament, round)?.opponent(this.realTeam);
	}

	// --- price -------------------------------------------------------------------------------

	/** The player's prices by round of this season. */
	get gameweekPrices(): GameweekPrice[] {
		const prices = this.realPlayer?.gameweekPrices ?? [];
		const version = [prices, this.seasonId, revision(this, "GameweekPrice")];
		return memoize("gameweekPrices", this, version, () =>
			prices.filter(({ seasonId }) => seasonId === this.seasonId),
		);
	}

	/** The price to count with: one that was assigned, else the newest of the season. */
	get seasonPrice(): SeasonPrice | undefined {
		return this.priceIn("own price", this.seasonId);
	}
	set seasonPrice(value: SeasonPrice | object | null | undefined) {
		keep(this, "seasonPrice", value ? SeasonPrice.create(value) : undefined);
	}

	/** The newest price of these seasons; where they have none, of any. */
	private priceIn(
		memo: string,
		seasons: number | readonly number[],
	): SeasonPrice | undefined {
		const assigned = kept<SeasonPrice>(this, "seasonPrice");
		if (assigned) return assigned;
		const prices = this.seasonPrices ?? [];
		const version = [prices, seasons, revision(this, "SeasonPrice")];
		return memoize(memo, this, version, () => {
			const ids = [seasons].flat();
			const own = prices.filter(({ seasonId }) => ids.includes(seasonId));
			return newest(own.length ? own : prices);
		});
	}

	/** The price record that counts in a round of the tournament. */
	priceModel(
		tournament?: Tournament,
		round?: number,
	): GameweekPrice | SeasonPrice | undefined {
		const collection = tournament?.matchCollection;
		if (!collection) return undefined;
		if (tournament.priceContext === "season")
			return this.priceIn("price", collection.seasonIds ?? this.seasonId);
		// A round of the tournament may hold matches of any round of the season.
		const match = this.match(tournament, round);
		return (
			match &&
			this.gameweekPrices.find(({ gameweek }) => gameweek === match.gameweek)
		);
	}

	/** What the player costs in millions; 0 without a price. */
	price(tournament?: Tournament, round?: number): number {
		return Number(this.priceModel(tournament, round)?.price ?? 0);
	}

	/** The points that a million has brought. */
	get worth(): number {
		const price = Number(this.seasonPrice?.price ?? 0);
		return (price && this.totalPoints / price) || 0;
	}

	// --- line-up -----------------------------------------------------------------------------

	/**
	 * The statistics that decide whether the player takes part in a round, by default the one that can
	 * be edited: those with the best status.
	 */
	lineup(tournament?: Tournament, round?: number): Status | undefined {
		const collection = tournament?.matchCollection;
		if (!collection) return {};
		const matches = matchIds(collection, round ?? collection.editableGameweek);
		const stats = this.realPlayerMatchStats ?? [];
		const version = [matches, stats, revision(this, "RealPlayerMatchStat")];
		return memoize("lineup", this, version, () =>
			best(stats.filter((stat) => matches.has(stat.realMatchId ?? 0))),
		);
	}

	/** A record with the status to show; the fallback serves where no match tells one. */
	statusFor(
		tournament?: Tournament,
		round?: number,
		fallback?: string,
	): Status {
		const asked = round ?? tournament?.editableGameweek;
		const price = this.priceModel(tournament, asked);
		if (!price || price.active === false) return { lineup: "refuted" };
		return (
			this.lineup(tournament, asked) ?? { lineup: fallback ?? this.status }
		);
	}

	statusType(
		tournament?: Tournament,
		fallback?: string,
		round?: number,
	): string | null | undefined {
		return this.statusFor(tournament, round, fallback).lineup;
	}
}

const time = ({ createdAt }: SeasonPrice) => createdAt?.valueOf() ?? 0;

const newest = (prices: readonly SeasonPrice[]): SeasonPrice | undefined =>
	prices.reduce<SeasonPrice | undefined>(
		(best, price) => (best && time(best) > time(price) ? best : price),
		undefined,
	);

/** The ids of the matches of a round; of all rounds without one. */
function matchIds(collection: MatchCollection, round?: number): Set<number> {
	const matches = round
		? collection.matchesIn(round).matches
		: collection.realMatches;
	return memoize(
		`match ids ${round}`,
		collection,
		[matches],
		() => new Set(matches.map(({ id }) => id)),
	);
}

const placeOf = ({ lineup }: Status) => priority.indexOf(lineup as Lineup);

/** The last of those with the best status; one without a known status goes before all. */
const best = (
	stats: readonly RealPlayerMatchStat[],
): RealPlayerMatchStat | undefined =>
	stats.reduce<RealPlayerMatchStat | undefined>(
		(best, stat) => (best && placeOf(best) < placeOf(stat) ? best : stat),
		undefined,
	);

declare global {
	interface GameRecords {
		RealTeamMembership: RealTeamMembership;
	}
}
