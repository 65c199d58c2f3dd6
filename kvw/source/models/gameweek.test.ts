/*
 * Checks what a round computes for an entry: sale prices, budget, transfer penalties, the states
 * of players and scores, along with a few rules of teams and wildcards. Tests build linked records
 * with `entry` and `pick`, then create, change or remove some and read the getters again, so they
 * also show that remembered results follow the records. Model files imported without a name are
 * needed too, since records such as the match collection are made from plain objects inside other
 * records.
 */
import "../lib/model/testing";
import { expect, test } from "vitest";
import { FantasyPlayer } from "./fantasy-player";
import "./fantasy-player-collection";
import { FantasyTeam } from "./fantasy-team";
import { Gameweek } from "./gameweek";
import { GameweekPrice } from "./gameweek-price";
import "./gameweek-substitution";
import { GameweekTransfer } from "./gameweek-transfer";
import "./match-collection";
import { MatchInCollection } from "./match-in-collection";
import { RealMatch } from "./real-match";
import { RealPlayerMatchStat } from "./real-player-match-stat";
import { RealTeamMembership } from "./real-team-membership";
import { SeasonPrice } from "./season-price";
import { Tournament } from "./tournament";
import { Wildcard } from "./wildcard";
import { WildcardActivation } from "./wildcard-activation";

const HOUR = 3_600_000;
/**
 * Times hang on the clock, so that round 2 has begun an hour ago and ends in an hour whenever the
 * tests run.
 */
const inHours = (hours: number) =>
	new Date(Date.now() + hours * HOUR).toISOString();

/**
 * Counts on through the whole file and is never reset, so no id taken from it comes twice; the
 * small ids written by hand stay below it.
 */
let next = 1000;

/** An entry in the second of three rounds; the first has ended, the second runs. */
function entry({ tournament = {}, gameweek = {} } = {}) {
	// One number serves as the id of the tournament, its match collection, the round and the
	// line-up, which are records of different types.
	const contest = Tournament.create({
		id: ++next,
		type: "fantasy",
		gameType: "football",
		status: "in_progress",
		maxTransfersPerGameweek: 1,
		transferPenalty: 4,
		matchCollection: {
			id: next,
			gameweeks: [1, 2, 3],
			startTimes: { 1: inHours(-100), 2: inHours(-1), 3: inHours(100) },
			endTimes: { 1: inHours(-98), 2: inHours(1), 3: inHours(102) },
		},
		...tournament,
	});
	// The overrides come last, so a test can also blank a default with undefined or null.
	return Gameweek.create({
		id: next,
		gameweek: 2,
		initialRound: 1,
		tournament: contest,
		fantasyPlayerCollection: { id: next },
		...gameweek,
	});
}

/** Picks a player of a club of his own at a season price. */
function pick(round: Gameweek, price: number) {
	// Player, club, membership and price share the number, which lets a test find any of them from
	// the picked player.
	const id = ++next;
	RealTeamMembership.create({ id, realPlayerId: id, realTeamId: id });
	SeasonPrice.create({ id, realPlayerId: id, price });
	return FantasyPlayer.create({
		realPlayerId: id,
		realTeamId: id,
		fantasyPlayerCollection: round.fantasyPlayerCollection,
	});
}

// Half of a gain is kept, rounded down to a tenth: from 5 to 5.3 the half is 0.15, so the sale
// brings 5.1. A loss counts in full, and without a purchase price the whole price is paid. In
// floating point 0.3 - 0.1 is just under 0.2, so plain rounding down would fail the row that
// expects 0.2.
test.each([
	// bought, now, fetches
	[5, 5.3, 5.1],
	[5, 5.4, 5.2],
	[5, 5.1, 5],
	[5, 4.8, 4.8],
	[6, 5.5, 5.5],
	[9, 10, 9.5],
	[0.1, 0.3, 0.2],
	[undefined, 5.3, 5.3],
])("a player bought at %s and now at %s fetches %s", (bought, price, sale) => {
	const round = entry();
	const player = pick(round, price);
	round.initialPrices = bought ? { [player.realPlayerId]: bought } : {};
	expect(round.taxed(player.realTeamMembership)).toBe(sale);

	const sold = SeasonPrice.create({ price: String(price) });
	expect(sold.taxedPrice(bought)).toBe(sale);
	// The tax is the part of the price that the sale doesn't bring; the subtraction leaves a
	// floating-point remainder, hence the loose comparison.
	expect(sold.tax({ price: bought })).toBeCloseTo(price - sale, 10);
});

test("an edited team spends what its sales bring", () => {
	const round = entry();
	const stays = pick(round, 8);
	const leaves = pick(round, 5.3);
	round.initialPrices = { [stays.realPlayerId]: 8, [leaves.realPlayerId]: 5 };
	// The line-up is worth 8 + 5.1 = 13.1 at sale prices, so the funds are 13.5.
	round.funds = 0.4 + round.seasonCost;
	expect(round.budget).toBe(0.4);

	leaves.remove();
	// The sale adds 5.1, not the market price of 5.3, to the 0.4 that was left.
	expect(round.budget).toBe(5.5);
	const comes = pick(round, 5.5);
	expect(round.budget).toBe(0);
	// The newcomer has no initial price and counts in full, so 13.5 - 13.6 leaves -0.1. The new
	// price record must also make the remembered season cost stale.
	SeasonPrice.create({ realPlayerId: comes.realPlayerId, price: 5.6 });
	expect(round.budget).toBe(-0.1);
});

test.each([
	[100, 99.94, 0.1],
	[100, 100.06, -0.1],
	[100, 100.04, 0],
	[undefined, 10, 0],
])("funds of %s and a cost of %s leave %s", (funds, cost, budget) => {
	const round = entry({ gameweek: { funds } });
	// `totalCost` has only a getter, so an own property hides it; a plain assignment would throw.
	Object.defineProperty(round, "totalCost", { value: cost });
	// Missing funds give NaN, and a rounded -0.04 can give -0; `budget` turns both into 0, and
	// Object.is would tell -0 apart.
	expect(Object.is(round.budget, budget)).toBe(true);
});

test("transfers beyond the free ones cost points", () => {
	const round = entry();
	expect(round.freeTransfers).toBe(1);
	expect(round.calculateTransferPenalty(1)).toBe(0);
	// One of the three is free, and the other two cost 4 each.
	expect(round.calculateTransferPenalty(3)).toBe(8);

	for (const id of [1, 2]) GameweekTransfer.create({ id, gameweek: round });
	// Two made against one allowed stop at 0 instead of -1, so the next three all cost: 3 × 4 =
	// 12.
	expect(round.freeTransfers).toBe(0);
	expect(round.calculateTransferPenalty(3)).toBe(12);
});

// Only the unlimited entry stays penalizable: the limit decides how many transfers are free, not
// whether they count.
test.each([
	["in the entry's first round", { gameweek: { initialRound: 2 } }, false],
	["in a new entry", { gameweek: { initialRound: undefined } }, false],
	["before the start", { tournament: { status: "waiting" } }, false],
	["without a limit", { tournament: { maxTransfersPerGameweek: -1 } }, true],
	["without a tournament", { gameweek: { tournament: null } }, false],
])("transfers are free %s", (_when, terms, penalizable) => {
	const round = entry(terms);
	expect(round.freeTransfers).toBe(Number.POSITIVE_INFINITY);
	expect(round.calculateTransferPenalty(5)).toBe(0);
	expect(round.penalizable).toBe(penalizable);
});

test("a wildcard frees the transfers until it is taken back", () => {
	const round = entry();
	const activation = WildcardActivation.create({ gameweek: round });
	expect(round.freeTransfers).toBe(Number.POSITIVE_INFINITY);
	activation.remove();
	expect(round.freeTransfers).toBe(1);
});

test("a round's price is found by the round of the season in which the team plays", () => {
	const round = entry({ gameweek: { gameweek: 1 } });
	const tournament = round.tournament as Tournament;
	const player = pick(round, 99);
	const { realPlayerId, realTeamId } = player;
	const match = { realTeamIds: [realTeamId, 1], seasonId: 7 };
	const { matchCollection } = tournament;
	// The later match is created first, so the price of season round 12 is found only if the
	// team's matches are sorted by start.
	MatchInCollection.create([
		{
			id: ++next,
			matchCollection,
			gameweek: 1,
			realMatch: { id: next, gameweek: 13, startTime: 2, ...match },
		},
		{
			id: ++next,
			matchCollection,
			gameweek: 1,
			realMatch: { id: next, gameweek: 12, startTime: 1, ...match },
		},
	]);
	const price = { realPlayerId, realTeamId, seasonId: 7 };
	// Just the third price fits both season and round; the others miss by one of them. Its string
	// must come out as a number.
	GameweekPrice.create([
		{ id: ++next, ...price, gameweek: 11, price: 1 },
		{ id: ++next, ...price, gameweek: 12, price: 2, seasonId: 6 },
		{ id: ++next, ...price, gameweek: 12, price: "4.5" },
		{ id: ++next, ...price, gameweek: 13, price: 8 },
	]);
	expect(tournament.priceContext).toBe("season");
	expect(round.totalCost).toBe(99);
	// With one round left in the collection, the cost switches from season prices to those of the
	// round.
	matchCollection?.gameweeks?.splice(1);
	expect(round.totalCost).toBe(4.5);
	// This is the id of the "4.5" price, so the record is changed in place and the remembered cost
	// must follow.
	GameweekPrice.create({ id: next - 1, price: 5 });
	expect(round.totalCost).toBe(5);
});

test("what a player does in a round follows his matches and their statistics", () => {
	const round = entry();
	const { matchCollection } = round.tournament as Tournament;
	const player = pick(round, 5);
	const { realPlayerId, realTeamId } = player;
	const play = (status: string, gameweek: number | null) => {
		const match = {
			id: ++next,
			status,
			gameweek: 2,
			realTeamIds: [realTeamId],
		};
		MatchInCollection.create({
			id: next,
			matchCollection,
			gameweek,
			realMatch: match,
		});
		return next;
	};
	const count = (realMatchId: number, status: string, totalPoints: number) =>
		RealPlayerMatchStat.create({
			id: ++next,
			realMatchId,
			realPlayerId,
			status,
			totalPoints,
		});

	// Without matches or statistics nothing is still to come, so he counts as finished.
	expect(round.playerStatus(player)).toBe("not_play");
	expect(round.finishedPlayers).toEqual([player]);

	// A null round falls back to the match's own round, 2. The live match below is put in round 3,
	// so its 100 points must stay out.
	const first = play("pending", null);
	count(play("live", 3), "playing", 100);
	expect(round.playerStatus(player)).toBe("not_started");
	expect(round.remainingPlayers).toEqual([player]);

	const stat = count(first, "on_bench", 0.1);
	expect(round.playerStatus(player)).toBe("bench");
	// A live message changes records that are there.
	RealPlayerMatchStat.create({ id: stat.id, status: "finished" });
	// A pending match outweighs a finished statistic, until the match itself has ended.
	expect(round.playerStatus(player)).toBe("not_started");
	RealMatch.create({ id: first, status: "ended" });
	expect(round.playerStatus(player)).toBe("finished");
	expect(round.finishedPlayers).toEqual([player]);

	const second = play("live", 2);
	count(second, "playing", 0.2);
	expect(round.activePlayers).toEqual([player]);
	// The points of both matches add up, and rounding removes the remainder of 0.1 + 0.2.
	expect(round.playerScore(player)).toBe(0.3);
	count(second, "awaiting_confirmation", 0);
	// Finished, playing and awaiting statistics now stand side by side, and the awaiting one wins.
	expect(round.playerStatus(player)).toBe("awaiting_confirmation");

	// The tournament is still in round 2, so a later round hasn't started for him, even with the
	// "playing" statistic there.
	round.gameweek = 3;
	expect(round.playerStatus(player)).toBe("not_started");
	expect(round.activePlayers).toEqual([]);
});

// The lists drop "bench_unplayed" before they judge, so that player is shown on the bench but
// counted as finished. A "not_started" player waits only while the match is live.
test.each([
	// match, player, shown as, counted as
	["ended", "bench_unplayed", "bench", "finishedPlayers"],
	["live", "bench", "bench", "activePlayers"],
	["live", "not_started", "not_started", "remainingPlayers"],
	["ended", "not_started", "not_play", "finishedPlayers"],
] as const)(
	"in a match that is %s, who is %s is shown as %s among the %s",
	(matchStatus, status, shown, list) => {
		const round = entry();
		const { matchCollection } = round.tournament as Tournament;
		const player = pick(round, 5);
		const { realPlayerId, realTeamId } = player;
		const id = ++next;
		const realMatch = { id, status: matchStatus, realTeamIds: [realTeamId] };
		MatchInCollection.create({ id, matchCollection, gameweek: 2, realMatch });
		RealPlayerMatchStat.create({ id, realPlayerId, realMatchId: id, status });
		expect(round.playerStatus(player)).toBe(shown);
		expect(round[list]).toEqual([player]);
	},
);

test("a player's membership is that of his team in the season that is played", () => {
	const round = entry();
	(round.tournament as Tournament).matchCollection = {
		id: ++next,
		seasonIds: [7],
	} as never;
	const player = pick(round, 5);
	const { realPlayerId, realTeamId } = player;
	const [, , present] = RealTeamMembership.create([
		{ id: ++next, realPlayerId, realTeamId: 1, seasonId: 7 },
		{ id: ++next, realPlayerId, realTeamId, seasonId: 6 },
		{ id: ++next, realPlayerId, realTeamId, seasonId: 7 },
	]);
	// The first two miss by team or season, and the membership made by `pick` names no season.
	expect(player.realTeamMembership).toBe(present);
});

test("scores are stored in the sport's units", () => {
	const round = entry({
		tournament: { gameType: "hockey" },
		gameweek: {
			score: 125,
			transferPenalty: 40,
			finishedPlayersCount: 3,
			activePlayersCount: 1,
			extra: { stage: 3, scoreBefore: 1000 },
		},
	});
	round.fantasyTeam = FantasyTeam.create({
		tournament: round.tournament,
		score: 1125,
		extra: { stages: { 3: 7 } },
	});
	// Hockey scores arrive multiplied by 10, so 125 is 12.5; the stage score of 7 is taken as it
	// is.
	expect([round.totalScore, round.scoreBefore, round.penalty]).toEqual([
		12.5, 100, 4,
	]);
	expect([round.seasonScore, round.stageScore]).toEqual([112.5, 7]);
	// 12.5 points over 3 + 1 players make 3.125; with no players a dash avoids dividing by zero.
	expect(round.pointsPerPlayer).toBe("3.1");
	expect(entry().pointsPerPlayer).toBe("-");
});

test("a team's change of payout needs an earlier one; forecasts are counted plainly", () => {
	const team = FantasyTeam.create({
		name: "Anna%20FC",
		tournament: { gameType: "hockey", type: "prediction" },
		score: 30,
		payout: 12.3,
		extra: { last_payout: "10.1" },
	});
	// A prediction score isn't divided, even in hockey, and the earlier payout may be a string.
	expect([team.displayName, team.totalScore, team.payoutDiff]).toEqual([
		"Anna FC",
		30,
		2.2,
	]);
	team.extra = { last_payout: null };
	expect(team.payoutDiff).toBe(0);
});

test("a wildcard leaves out the first round of its range", () => {
	const wildcard = Wildcard.create({ fromGameweek: 3, toGameweek: 5 });
	const rounds = [2, 3, 4, 5, 6].filter((round) =>
		wildcard.availableFor(round),
	);
	// The lower bound is left out and the upper one belongs to the range.
	expect(rounds).toEqual([4, 5]);
});
