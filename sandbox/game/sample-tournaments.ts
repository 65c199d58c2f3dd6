/*
 * Builds a lobby of tournaments for every season, from those long closed to those still to come,
 * and fills them with entries. An Organiser sorts its season's rounds into over, live and open,
 * and hands them to one method for each kind of tournament. These collect matches and pass prices
 * and fields on, mostly through #row, to #offer, which adds the tournament, seats people and plays
 * it up to the present. Line-ups are drafted once for the same matches and game type and then
 * shared. Draws come from one generator per season, so the order in which tournaments are made
 * decides who gets what.
 */
import type { GameType } from "../../kelvane-rules";
import { DAY, HOUR, MINUTE } from "../frame/clock";
import { groupBy } from "../frame/lists";
import { part } from "../frame/part";
import type { Random } from "../frame/random";
import type { Row } from "../frame/records";
import type { World } from "../frame/world";
import { type Candidate, candidates, costOf, tenths } from "./candidates";
import { drafts } from "./drafts";
import { recount, seat } from "./entering";
import { isForecast } from "./forecasts";
import type { Pick } from "./line-ups";
import { collect, type MatchCollection, type Span } from "./match-collections";
import { tournamentWith } from "./offering";
import { forecast, furnish } from "./sample-forecasts";
import { catchUp } from "./scoring";
import type { Tournament } from "./tournaments";

type Match = Row<"game", "realMatches">;
type User = Row<"game", "users">;

/** Variants that need few players, for a handful of matches. */
const SHORT: Partial<Record<string, GameType>> = {
	football: "five_a_side",
	hockey: "hockey",
	basket: "basket_five_a_side",
	biathlon: "biathlon_men",
};

/** Where the lobby opens, and where most is on. */
const MAIN = ["cricket", "football"];

/** Takes a tournament that has begun to where it stands now, from its first round on. */
export function play(world: World, tournament: Tournament): void {
	const { game, clock } = world;
	const collection = game.matchCollections.need(tournament.matchCollectionId);
	// What hasn't started keeps its status and isn't scored.
	if (Date.parse(collection.startTime) > clock.now()) return;
	if (tournament.status === "cancelled") return;
	// Only a waiting tournament is moved on. One that was offered as closed or pending
	// confirmation keeps that status.
	if (tournament.status === "waiting") tournament.status = "in_progress";
	tournament.$opened = undefined;
	catchUp(world, tournament);
	if (tournament.status === "closed") {
		// The winner is declared two hours after the matches end: at 23:00 for an end at 21:00.
		const ended = Date.parse(collection.endTime) + 2 * HOUR;
		tournament.winnerDeclaredAt = new Date(ended).toISOString();
		tournament.details.confirmed_by = "ada";
		tournament.details.confirmed_id = 1004;
	}
}

/**
 * What tournaments on the same matches share: the players on offer with their prices, and the
 * line-ups drafted from them so far.
 */
interface Line {
	candidates: Map<number, Candidate>;
	teams: Pick[][];
}

/** Makes the tournaments of one season. */
class Organiser {
	readonly #world: World;
	readonly #season: number;
	readonly #sport: GameType;
	readonly #random: Random;
	readonly #crowd: User[];
	/**
	 * Kept by collection id and game type, since a short variant of the same matches needs other
	 * line-ups.
	 */
	readonly #lines = new Map<string, Line>();
	readonly #rounds: Map<number, Match[]>;

	constructor(world: World, season: Row<"game", "seasons">, crowd: User[]) {
		const { game } = world;
		this.#world = world;
		this.#season = season.id;
		this.#sport = game.leagues.need(season.leagueId).gameType as GameType;
		this.#random = world.random(`tournaments ${season.id}`);
		this.#crowd = crowd;
		// Rounds count from 1, and cancelled matches are left out. A round whose matches are all
		// cancelled therefore doesn't exist here, and no round in the map is empty.
		const matches = game.realMatches
			.where("seasonId", season.id)
			.filter((match) => match.gameweek > 0 && match.status !== "cancelled");
		this.#rounds = groupBy(matches, (match) => match.gameweek);
	}

	/** Offers one tournament, with as many entries as asked for. */
	#offer(
		collection: MatchCollection,
		fields: Partial<Tournament>,
		entries: number,
	): Tournament[] {
		const { game } = this.#world;
		// The fields come last, so a short game type given there replaces the season's own.
		const tournament = game.tournaments.add(
			tournamentWith(collection, { gameType: this.#sport, ...fields }),
		);
		// Has to come before the entries, which choose among the questions and rows added here.
		furnish(this.#world, tournament);
		// A tournament nobody can enter is taken out again, and the empty list lets #row drop it
		// without a check.
		if (!this.#fill(tournament, collection, entries)) {
			game.tournaments.remove(tournament);
			return [];
		}
		recount(this.#world, tournament);
		play(this.#world, tournament);
		return [tournament];
	}

	/** Line-ups to choose from: many people have the same ideas. */
	#line(tournament: Tournament, collection: MatchCollection, size: number) {
		const { gameType } = tournament;
		const key = `${collection.id} ${gameType}`;
		const [first = 1] = collection.gameweeks;
		const line = this.#lines.get(key) ?? {
			candidates: candidates(this.#world, tournament, first),
			teams: [],
		};
		this.#lines.set(key, line);
		// Caps the drafting: 24 entries ask for 25 line-ups, 140 for 60, and 1000, which arrive
		// here as 1001, for 250.
		const wanted = Math.min(size, size > 1000 ? 250 : 60);
		if (line.teams.length >= wanted) return line;
		// Adds to the shared list, so a larger tournament on the same matches only tops it up. The
		// loop may also end early, when there are no more drafts.
		for (const team of drafts(tournament, line.candidates, this.#random)) {
			if (line.teams.push(team) >= wanted) break;
		}
		return line;
	}

	/** False when nobody can be picked: prices are set only some rounds ahead. */
	#fill(
		tournament: Tournament,
		collection: MatchCollection,
		size: number,
	): boolean {
		const [round = 1] = collection.gameweeks;
		const from = this.#random.whole(0, this.#crowd.length - 1);
		// One more than the entries, so that a tournament with none still tries a line-up. With a
		// size of 0 the list could stay empty and the next line would turn the tournament away.
		const line =
			!isForecast(tournament) && this.#line(tournament, collection, size + 1);
		if (line && !line.teams.length) return false;
		for (let index = 0; index < size; index++) {
			// Starts at a random person and goes round the crowd. In a crowd of 50, entry 50 is
			// the first person again and gets a 2 after the name.
			const user = this.#crowd[(from + index) % this.#crowd.length] as User;
			const again = Math.floor(index / this.#crowd.length) + 1;
			const name = again > 1 ? `${user.name} ${again}` : user.name;
			if (!line) {
				// The first entry of a numbered tournament has a fixed id as well: 871 in
				// tournament 971.
				const isKnown = tournament.id < 1000 && index === 0;
				const id = isKnown ? tournament.id - 100 : undefined;
				forecast(this.#world, tournament, user, id);
				continue;
			}
			// The drafted line-ups are used once each in order; entries beyond them repeat one at
			// random.
			const picks = line.teams[index] ?? this.#random.pick(line.teams);
			const funds = tenths(tournament.budget - costOf(picks, line.candidates));
			seat(this.#world, tournament, user, round, { picks, name, funds });
		}
		return true;
	}

	#collect(rounds: number[], span: Span = {}): MatchCollection | undefined {
		// Rounds that don't exist add nothing, so callers may ask for round 0 or one past the end.
		// If no match is left the result is undefined, which #row turns into no tournaments.
		const matches = rounds.flatMap((round) => this.#rounds.get(round) ?? []);
		return matches.length ? collect(this.#world, matches, span) : undefined;
	}

	/** A row of the lobby: the same matches at several prices. */
	#row(
		collection: MatchCollection | undefined,
		prices: [buyIn: number, guarantee: number, entries: number][],
		fields: Partial<Tournament> = {},
	): Tournament[] {
		if (!collection) return [];
		// Each price makes a tournament of its own on the same collection.
		return prices.flatMap(([buyIn, guaranteedPrizePoolAmount, entries]) =>
			this.#offer(
				collection,
				{ buyIn, guaranteedPrizePoolAmount, ...fields },
				entries,
			),
		);
	}

	organise(): void {
		const now = this.#world.clock.now();
		const start = (round: number) =>
			Math.min(
				...(this.#rounds.get(round) ?? []).map((one) =>
					Date.parse(one.startTime),
				),
			);
		const isOver = (round: number) =>
			(this.#rounds.get(round) ?? []).every((match) =>
				["ended", "confirmed"].includes(match.status),
			);
		// Sorted, because the methods below take the next round from the front of a list and the
		// last one from its end.
		const all = [...this.#rounds.keys()].sort((a, b) => a - b);
		const over = all.filter(isOver);
		const open = all.filter((round) => start(round) > now);
		// Live is what remains: a round that has begun but still has a match that is neither ended
		// nor confirmed.
		const live = all.filter(
			(round) => !over.includes(round) && start(round) <= now,
		);
		// Also true for a season without rounds, for which #past then does nothing.
		if (over.length === all.length) {
			this.#past(over);
			return;
		}
		// A cup of seven rounds doesn't count as main, even in these sports.
		const isMain = MAIN.includes(this.#sport) && all.length > 7;

		this.#upcoming(open, isMain);
		if (isMain) {
			this.#matches([...live, ...open.slice(0, 2)]);
			this.#specials(open);
		}
		this.#running(live, open, isMain);
		this.#ended(over, isMain);
		if (isMain) this.#long(all, over, open);
		this.#small(open, isMain);
		if (isMain) this.#made(open);
		this.#forecasts(all, open);
	}

	/** What there was in a season that is long over. */
	#past(rounds: number[]): void {
		const gameType = SHORT[this.#sport] ?? this.#sport;
		for (const round of rounds) {
			const collection = this.#collect([round], { fullRound: true });
			const prices: [number, number, number][] = [
				[2, 0, 7],
				[5, 0, 5],
				[10, 0, 3],
			];
			this.#row(collection, prices, { gameType, status: "closed" });
			// Rounds 3, 6, 9 and so on also get a free forecast with 25 guaranteed.
			if (round % 3) continue;
			this.#row(collection, [[0, 25, 6]], {
				type: "prediction",
				status: "closed",
				details: { predictionType: "question" },
			});
		}
	}

	/** Games without a line-up: forecasts of a cup or of one match, and pick'em. */
	#forecasts(all: number[], open: number[]): void {
		const details = { gppCoverage: 90, subtractiveRake: 10 };
		// People know them by their numbers: 971 and 972 in season 7.
		const id = (kind: number) =>
			this.#season < 10 ? 900 + this.#season * 10 + kind : undefined;
		// A season of exactly seven rounds is treated as a cup.
		const cup = all.length === 7 && this.#collect(all, { fullSeason: true });
		if (cup) {
			// Number, type of forecast, then buy-in, guarantee and entries, which the loop gathers
			// into one price. There is a single price for each id, as a second one would make two
			// tournaments with the same number.
			const kinds = [
				[1, "full", 5, 100, 48],
				[2, "noqualifications", 0, 20, 72],
			] as const;
			for (const [kind, predictionType, ...price] of kinds)
				this.#row(cup, [price], {
					id: id(kind),
					type: "prediction",
					details: { gppCoverage: 100, predictionType },
				});
			return;
		}
		const [next] = open;
		// No round is numbered 0, so without an open round this is an empty list and the check
		// below ends the method.
		const matches = this.#rounds.get(next ?? 0) ?? [];
		const [match] = matches;
		if (match?.realTeamIds.length !== 2) return;
		this.#row(collect(this.#world, [match]), [[2, 25, 33]], {
			id: id(1),
			type: "prediction",
			details: { ...details, predictionType: "question" },
		});
		this.#row(collect(this.#world, matches), [[2, 0, 27]], {
			id: id(2),
			type: "pickem",
			details,
		});
	}

	#upcoming([next, second, third]: number[], isMain: boolean): void {
		if (next === undefined) return;
		this.#row(
			this.#collect([next], { fullRound: true }),
			isMain
				? [
						[0, 100, 140],
						[5, 500, 64],
						[10, 1000, 41],
						[20, 0, 18],
					]
				: [
						[0, 50, 32],
						[5, 0, 21],
					],
		);
		if (second === undefined) return;
		this.#row(this.#collect([second], { fullRound: true }), [
			[5, 100, 12],
			[10, 300, 7],
		]);
		if (!isMain || third === undefined) return;
		this.#row(
			this.#collect([next, second, third]),
			[
				[10, 0, 26],
				[50, 0, 9],
			],
			{ lateJoin: second },
		);
	}

	/** A game for every match to come, and one for each day with several. */
	#matches(rounds: number[]): void {
		// Leaves out matches that start within half an hour, as well as those of live rounds that
		// have begun.
		const soon = this.#world.clock.now() + HOUR / 2;
		const matches = rounds
			.flatMap((round) => this.#rounds.get(round) ?? [])
			.filter((match) => Date.parse(match.startTime) > soon);
		const fields = {
			gameType: SHORT[this.#sport] ?? this.#sport,
			// A whole team out of two clubs.
			...(this.#sport === "cricket" && { maxPlayersPerTeam: 7 }),
		};
		matches.forEach((match, index) => {
			// Spreads the entries unevenly: match 0 has none, match 4 has 5 and 9. Every third
			// match also gets a free game with 31 entries.
			const prices: [number, number, number][] = [
				[2, 0, (index * 7) % 23],
				[10, 0, (index * 5) % 11],
			];
			const collection = collect(this.#world, [match]);
			this.#row(
				collection,
				index % 3 ? prices : [[0, 10, 31], ...prices],
				fields,
			);
		});
		// Counted from now, as the matches are: at midnight there is as much to choose as at noon.
		const now = Math.floor(this.#world.clock.now() / MINUTE) * MINUTE;
		// Days are spans of 24 hours from now. At 18:00, a match at 17:00 tomorrow is on day 0 and
		// one at 19:00 on day 1. The round is part of the key, so matches of two rounds never
		// share a game.
		const days = groupBy(matches, ({ gameweek, startTime }) => {
			const day = Math.floor((Date.parse(startTime) - now) / DAY);
			return `${gameweek} ${day}`;
		});
		for (const day of days.values()) {
			// A day with a single match already has that match's own games.
			if (day.length < 2) continue;
			this.#row(collect(this.#world, day), [
				[3, 0, 17],
				[15, 100, 6],
			]);
		}
	}

	/** One of each kind that is seldom seen. */
	#specials([next, second]: number[]): void {
		const round = () => this.#collect([next ?? 0], { fullRound: true });
		// Made before the others because the satellite below refers to its id, which is undefined
		// when there is no second round.
		const [target] = this.#row(this.#collect([second ?? 0]), [[100, 2500, 4]], {
			name: "High Rollers",
		});
		const kinds: [Partial<Tournament>, number, number][] = [
			[
				{ name: "Double up", prizeDistributionType: "double_or_nothing" },
				10,
				15,
			],
			[
				{ name: "All or nothing", prizeDistributionType: "winner_takes_all" },
				5,
				12,
			],
			[
				{
					name: "Road to High Rollers",
					prizeDistributionType: "satellite",
					satelliteCost: 110,
					satelliteCount: 2,
					details: { satellite_tournament: target?.id },
				},
				10,
				24,
			],
			[{ name: "Ticket holders", ticketOnly: true }, 5, 9],
			[{ name: "Club night", details: { entry_code: "KELVANE" } }, 0, 13],
			[{ name: "Under review", suspended: true }, 5, 7],
			[
				{
					name: "Qualifier",
					dummy: true,
					details: { dummy: true, qualifiers: 8 },
				},
				0,
				8,
			],
		];
		for (const [fields, buyIn, entries] of kinds) {
			this.#row(round(), [[buyIn, 0, entries]], fields);
		}
	}

	#running(live: number[], open: number[], isMain: boolean): void {
		const { clock } = this.#world;
		// Only the earliest live round is used, even if several have begun.
		const [round] = live;
		if (round === undefined) return;
		const full = this.#collect([round], { fullRound: true });
		this.#row(full, [
			isMain && this.#sport === "cricket" ? [0, 2000, 1000] : [0, 50, 45],
			[5, 250, 38],
			...(isMain ? ([[10, 0, 45]] as [number, number, number][]) : []),
		]);
		// What is still to come of the round makes a game of its own.
		const rest = (this.#rounds.get(round) ?? []).filter(
			(match) => Date.parse(match.startTime) > clock.now() + HOUR / 2,
		);
		const gameType = SHORT[this.#sport];
		// Needs at least two matches and a sport with a short variant, so cricket gets no such
		// game.
		if (rest.length > 1 && gameType) {
			this.#row(
				collect(this.#world, rest, { late: true }),
				[
					[2, 0, 19],
					[5, 0, 8],
				],
				{ gameType, pinnedAt: isMain ? clock.time(-DAY) : null },
			);
		}
		const [next] = open;
		if (isMain && next !== undefined) {
			// Late entry: the first of several rounds is being played.
			this.#row(this.#collect([round, next, next + 1]), [[10, 200, 33]], {
				lateJoin: next,
				name: "Three-round shootout",
			});
		}
	}

	#ended(over: number[], isMain: boolean): void {
		// With rounds 1 to 8 over, a main season takes 8 as the last and 7, 6, 5 and 4 as the
		// earlier ones; other seasons take 8 and 7.
		const [last, ...earlier] = over.slice(isMain ? -5 : -2).reverse();
		if (last === undefined) return;
		this.#row(this.#collect([last], { fullRound: true }), [[5, 0, 24]], {
			status: "pending_confirmation",
		});
		for (const round of earlier) {
			this.#row(
				this.#collect([round], { fullRound: true }),
				[
					[5, 0, 37],
					[10, 0, 16],
				],
				{ status: "closed" },
			);
		}
		if (!isMain) return;
		// play stops at the cancelled status, so these entries are never scored.
		this.#row(this.#collect([last]), [[2, 0, 4]], { status: "cancelled" });
	}

	#long(all: number[], over: number[], open: number[]): void {
		const { game } = this.#world;
		const final = all.at(-1) ?? 0;
		// With rounds 1 to 38 this is round 20, the first round of the second half.
		const middle = all[Math.floor(all.length / 2)] ?? final;
		const [season] = this.#row(
			this.#collect(all, { fullSeason: true }),
			[[25, 2000, 60]],
			{
				lateJoin: final - 3,
				name: "Season Classic",
				details: { gppCoverage: 100, stages: { [middle]: 12, [final]: 12 } },
			},
		);
		const [rest] = this.#row(
			this.#collect(open, { restOfSeason: true }),
			[[25, 500, 22]],
			{ maxTransfersTotal: 30 },
		);
		// Either may be missing: there is no rest of the season without open rounds, and #offer
		// may have turned a tournament away.
		for (const tournament of [season, rest]) {
			if (!tournament) continue;
			// Valid from the round after the last one over: from 13 if 12 are over, from 1 if none
			// is.
			game.wildcards.add({
				tournamentId: tournament.id,
				fromGameweek: (over.at(-1) ?? 0) + 1,
				toGameweek: final,
			});
		}
	}

	/** Games of two to ten: they begin when they are full. */
	#small([next]: number[], isMain: boolean): void {
		const collection = next && this.#collect([next], { fullRound: true });
		if (!collection) return;
		const sizes: [size: number, buyIn: number, entries: number][] = isMain
			? [
					[2, 5, 1],
					[2, 10, 1],
					[2, 50, 0],
					[3, 5, 2],
					[5, 10, 3],
					[10, 2, 10],
					[10, 5, 6],
				]
			: [
					[2, 5, 1],
					[3, 2, 1],
				];
		// Calls #offer directly, since the prize rule changes with the size: 2 or 3 places pay
		// only the winner, 5 or 10 pay double or nothing.
		for (const [maxFantasyTeams, buyIn, entries] of sizes) {
			this.#offer(
				collection,
				{
					buyIn,
					maxFantasyTeams,
					maxFantasyTeamsPerUser: 1,
					prizeDistributionType:
						maxFantasyTeams < 5 ? "winner_takes_all" : "double_or_nothing",
				},
				entries,
			);
		}
	}

	/** What players have made themselves. */
	#made([next, second]: number[]): void {
		const collection = this.#collect([next ?? 0], { fullRound: true });
		const later = this.#collect([second ?? 0], { fullRound: true });
		// Both rounds are needed, so with fewer than two still open none of these are made.
		if (!collection || !later) return;
		const made: [string, MatchCollection, Partial<Tournament>, number][] = [
			["Sunday Cup", collection, { userId: 3, buyIn: 5 }, 14],
			["Office league", collection, { userId: 5, $private: true }, 8],
			["The Terrace", collection, { userId: 3, buyIn: 2 }, 23],
			["Members only", later, { userId: 7, passwordProtected: true }, 11],
			["Last one buys lunch", later, { userId: 5, buyIn: 1 }, 6],
			[
				"Win a signed shirt",
				later,
				{
					userId: 6,
					campaignCode: "spring",
					prizes: ["Signed match shirt", "Scarf", "Scarf"],
					prizesShort: "Signed shirt",
				},
				31,
			],
		];
		for (const [name, matches, fields, entries] of made) {
			this.#offer(matches, { name, ...fields }, entries);
		}
	}
}

export default part({
	after: ["game/users", "sports/match-day"],
	seed(world) {
		const { game } = world;
		const crowd = game.users.filter((user) => user.id > 1000);
		// Each season has its own organiser, so line-ups are never shared between seasons, while
		// the crowd is the same for all.
		for (const season of game.seasons) {
			new Organiser(world, season, crowd).organise();
		}
	},
});
