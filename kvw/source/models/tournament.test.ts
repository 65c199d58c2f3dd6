/*
 * Checks the rules of a tournament by creating records with a few fields and reading the values
 * derived from them: costs and rake, pools and prizes, progress and closing, stages, sports,
 * entries and tickets. Cases that differ only in numbers stand in tables, whose columns are passed
 * to the test in order. Schedules come from match collections with times set relative to now, so
 * no case depends on the day it runs. One test also saves, and reads the body that was sent from
 * the replaced server.
 */
import "../lib/model/testing";
import { afterEach, expect, test, vi } from "vitest";
import { server } from "../lib/model/testing";
import { FantasyTeam } from "./fantasy-team";
import { MatchCollection } from "./match-collection";
import { Season } from "./season";
import { maxPayouts, Tournament } from "./tournament";
import { TournamentTicket } from "./tournament-ticket";
import { User } from "./user";

const HOUR = 3_600_000;
/**
 * Negative hours give a time to come: ago(-20) is twenty hours ahead.
 */
const ago = (hours: number) =>
	new Date(Date.now() - hours * HOUR).toISOString();

// The progress cases stop the clock and don't start it again themselves, so it is done here for
// whatever runs next.
afterEach(() => vi.useRealTimers());

// Rows sit on both sides of a step, such as 79.99 and 80. Room for exactly two outranks the
// buy-in: 5000 falls from 0.03 to 0.05 of rake by table, and 1 has 0.05 where small buy-ins have
// 0.1. The "2" is text because the limit reaches the calculation unconverted.
test.each([
	// buy-in, most entries, rake
	[79.99, 0, 0.1],
	[80, 0, 0.085],
	[200, 0, 0.07],
	[500, 0, 0.05],
	[4999, 0, 0.05],
	[5000, 0, 0.03],
	[5000, "2", 0.05],
	[1, 2, 0.05],
])("a buy-in of %s with room for %s has the rake %s", (buyIn, most, rake) => {
	const tournament = Tournament.create({ buyIn, maxFantasyTeams: most });
	expect(tournament.rakeFraction).toBe(rake);
});

test("an entry costs buy-in and rake; what a new tournament will cost depends on its type", () => {
	// The buy-in is text on purpose; its accessor makes it a number, without which the sum with
	// the rake would join strings. For fantasy the new cost is 20.1 + 20.1 × 0.1 = 22.11, while a
	// pick'em takes its share from the pool and stays at 20.1.
	const terms = { buyIn: "20.10", rake: 2.2, subtractiveRake: 30 };
	const fantasy = Tournament.create({ ...terms, type: "fantasy" });
	const pickem = Tournament.create({ ...terms, type: "pickem" });

	expect([fantasy.cost, pickem.cost]).toEqual([22.3, 22.3]);
	expect([fantasy.rakeType, pickem.rakeType]).toEqual(["buyIn", "subtractive"]);
	expect([fantasy.totalCost, pickem.totalCost]).toEqual([22.11, 20.1]);
	expect(pickem.rakeSubtractive).toBe(6.03);
	expect(Tournament.create({ freeroll: true }).cost).toBe(0);
});

// No entries count as two, hence 20. With 12 entries the 120 paid would shrink to 84 after 30 per
// cent, so the guarantee of 100 holds. The last row needs rounding, as 0.1 × 3 is slightly more
// than 0.3 in floating point.
test.each([
	// buy-in, entries, guarantee, coverage, subtractive rake, pool
	[10, 50, 0, null, null, 500],
	[10, 50, 800, null, null, 800],
	[10, 0, 0, null, null, 20],
	[10, 50, 0, 30, 30, 350],
	[10, 50, 200, 30, 30, 400],
	[10, 12, 100, null, 30, 100],
	[0.1, 3, 0, null, null, 0.3],
])(
	"buy-in %s, %s entries, guarantee %s, coverage %s, rake %s: a pool of %s",
	(buyIn, fantasyTeamsCount, guaranteedPrizePoolAmount, gppCoverage, subtractiveRake, pool) => {
		const tournament = Tournament.create({
			buyIn,
			fantasyTeamsCount,
			guaranteedPrizePoolAmount,
			gppCoverage,
			subtractiveRake,
		});
		expect(tournament.prizePoolDynamic).toBe(pool);
	},
);

// A counted 0 is believed only once there are entries: with none it gives way to the pool for two,
// with three it is shown. A single waiting entry gets the larger of the counted sum and the pool
// for two, so 10 becomes 20 but 500 stays.
test.each([
	// entries, the server's sum, what screens show
	[0, 0, 20],
	[0, 500, 500],
	[1, 10, 20],
	[1, 500, 500],
	[3, 30, 30],
	[3, 0, 0],
	[3, undefined, 30],
])("%s entries and a counted pool of %s: %s", (entries, counted, shown) => {
	// Spreading false adds nothing, so the last row has no counted sum at all and falls back on 3
	// × 10.
	const tournament = Tournament.create({
		status: "waiting",
		buyIn: 10,
		fantasyTeamsCount: entries,
		...(counted !== undefined && { prizePoolAmount: counted }),
	});
	expect(tournament.prizePool).toBe(shown);
	// Cancelling outranks every sum, also one the server has counted.
	tournament.status = "cancelled";
	expect(tournament.prizePool).toBe(0);
});

/**
 * From the third place on, each prize is 420 divided by the place plus one, as in 420 / 9 = 46.67.
 * The first two hold 0.08 and 0.01 more than that, which brings the fifteen to exactly 1000.
 */
const hundred = [
	210.08, 140.01, 105, 84, 70, 60, 52.5, 46.67, 42, 38.18, 35, 32.31, 30, 28,
	26.25,
];

// An empty pool gives one prize of 0, not an empty list, while a type without fixed prizes gives
// undefined. Seven doubled entries split 70 into three times 20 and a rest of 10; the satellite
// makes nine seats of 110 out of 1000 and pays the remaining 10 as a last prize.
test.each([
	// type, buy-in, entries, pool, prizes
	["normal", 10, 100, 1000, hundred],
	["normal", 10, 36, 360, [133.2, 90, 54, 36, 27, 19.8]],
	["normal", 10, 20, 500, [185.2, 133.35, 88.9, 51.85, 40.7]],
	["entrants_based", 10, 8, 80, [52, 28]],
	["normal", 10, 5, 50, [50]],
	["normal", 10, 0, 50, [50]],
	["normal", 10, 100, 0, [0]],
	["double_or_nothing", 10, 7, 70, [20, 20, 20, 10]],
	["doubleOrNothing", 10, 6, 60, [20, 20, 20]],
	["double_or_nothing", 10, 6, 0, [0]],
	["winner_takes_all", 10, 12, 120, [120]],
	["satellite", 10, 100, 1000, [...Array(9).fill(110), 10]],
	["jackpot", 10, 100, 1000, undefined],
	[undefined, 10, 100, 1000, undefined],
])(
	"%s, buy-in %s, %s entries, pool %s",
	(prizeDistributionType, buyIn, fantasyTeamsCount, prizePoolAmount, prizes) => {
		const tournament = Tournament.create({
			prizeDistributionType,
			buyIn,
			fantasyTeamsCount,
			prizePoolAmount,
			satelliteCost: 110,
		});
		expect(tournament.prizeDistribution).toEqual(prizes);
	},
);

// In floating point 0.9 % 0.3 is a trace above 0, so an unrounded remainder would add a fourth
// prize worth practically nothing. No distribution type is needed, since these getters calculate
// directly.
test("a satellite whose pool is a multiple of the seat pays only seats", () => {
	const tournament = Tournament.create({
		buyIn: 0.1,
		fantasyTeamsCount: 9,
		prizePoolAmount: 0.9,
		satelliteCost: 0.3,
	});
	expect(tournament.satelliteTickets).toBe(3);
	expect(tournament.satelliteDistribution).toEqual([0.3, 0.3, 0.3]);
});

test("the prizes of large tournaments add up to the cent, and the last still gives something", () => {
	const terms = { buyIn: 5, fantasyTeamsCount: 1000, prizePoolAmount: 5000 };
	expect(maxPayouts(terms)).toBe(145);

	for (const [entries, pool] of [
		[37, 37.37],
		[333, 1665.01],
		[10_000, 123_456.78],
	] as const) {
		// A pool passed to the forecast is used as it is, whatever buy-in times entries would
		// make. The empty default can't hide missing prizes, because its sum of 0 would fail
		// below.
		const { prizes = [] } = Tournament.create({
			buyIn: 1,
			prizeDistributionType: "normal",
		}).prizeForecast({ fantasyTeamsCount: entries, prizePoolAmount: pool });
		// Whole cents are added, since a sum of fractions could miss the pool by a rounding error.
		const cents = prizes.map((prize) => Math.round(prize * 100));
		expect(cents.reduce((sum, prize) => sum + prize, 0)).toBe(
			Math.round(pool * 100),
		);
		// Sorting must work on a copy: sorted in place, the list would be compared with itself and
		// pass in any order.
		expect(prizes.toSorted((a, b) => b - a)).toEqual(prizes);
	}
});

test("trial prizes leave the record as it is", async () => {
	const tournament = Tournament.create({
		id: 41,
		buyIn: 10,
		fantasyTeamsCount: 20,
		guaranteedPrizePoolAmount: 100,
		prizePoolAmount: 150,
		prizeDistributionType: "normal",
		gppCoverage: 50,
		subtractiveRake: 10,
	});
	// Twenty entries pay 200, and 10 per cent less is 180. The stored 150 plays no part, because a
	// forecast without a trial pool works it out from the terms.
	expect(tournament.prizeForecast()).toEqual({
		pool: 180,
		prizes: [66.672, 48.006, 32.004, 18.666, 14.652],
	});
	const { pool, prizes } = tournament.prizeForecast({ fantasyTeamsCount: 36 });
	expect([pool, prizes?.length]).toEqual([324, 6]);
	// The record still pays by its own 150: 55.56 is the same 0.3704 of it that 66.672 is of 180.
	// Forecasts are remembered under another name than the record's prizes, so neither takes the
	// other's place.
	expect(tournament.prizeDistribution?.[0]).toBe(55.56);
	server.reply = () => ({ tournament: { id: 41 } });
	await tournament.save();
	expect(server.requests.at(-1)?.body).toMatchObject({
		tournament: { prizePoolAmount: 150, fantasyTeamsCount: 20 },
	});
});

test("the missed guarantee is what the buy-ins lack", () => {
	const tournament = Tournament.create({
		buyIn: 10,
		guaranteedPrizePoolAmount: 500,
		fantasyTeamsCount: 30,
	});
	// Thirty entries pay 300 of the 500. Sixty pay 600, and the surplus must not come out as a
	// negative amount.
	expect(tournament.missedGuarantee).toBe(200);
	tournament.fantasyTeamsCount = 60;
	expect(tournament.missedGuarantee).toBe(0);
});

test("fixed prizes keep their order, also when they are numbers", () => {
	const tournament = Tournament.create({
		prizes: ["A shirt\nsigned", "200", "100", "200"],
	});
	expect(tournament.prizeText).toBe("A shirt");
	// A plain object would list the keys 100 and 200 first, in rising order; the map keeps them as
	// they first appear. Places count from 0.
	expect([...tournament.prizesGrouped]).toEqual([
		["A shirt\nsigned", [0]],
		["200", [1, 3]],
		["100", [2]],
	]);
	expect(Tournament.create({ prizes: [""] }).hasPrizes).toBe(false);
});

test("no limit of transfers is sent as it came, and a generated name is not sent", () => {
	// Two rounds are needed, as a single one never has a transfer penalty, whatever the limit.
	const matchCollection = MatchCollection.create({ gameweeks: [1, 2] });
	const tournament = Tournament.create({
		matchCollection,
		maxTransfersPerGameweek: -1,
		details: { stages: { 2: 3 } },
		predictionType: "full",
	});
	expect(tournament.maxTransfersPerGameweek).toBe(Number.POSITIVE_INFINITY);
	expect(tournament.hasTransferPenalty).toBe(false);
	// A real round trip matters here: JSON would turn Infinity into null, so the stored -1 has to
	// be sent, and it drops the undefined name that would otherwise still be a key.
	const sent = JSON.parse(JSON.stringify(tournament));
	expect(sent).toMatchObject({
		maxTransfersPerGameweek: -1,
		predictionType: "full",
		details: { stages: { 2: 3 }, predictionType: "full" },
	});
	expect(sent).not.toHaveProperty("name");

	// Number.isFinite is false for text, so the limit must be converted before it is tested.
	tournament.maxTransfersPerGameweek = "1" as never;
	expect(tournament.hasTransferPenalty).toBe(true);
	tournament.name = "Sunday Cup";
	expect(tournament.toJSON()).toMatchObject({ name: "Sunday Cup" });
});

// Before the start, the milliseconds left are divided by a million, and ten times the natural
// logarithm is taken from 100. One hour gives 3.6, a logarithm of 1.28 and so 87; ten minutes give
// 0.6, which is raised to 1 and yields 100. At 300 days the logarithm passes its cap of 10, hence
// 0.
test.each([
	["waiting", -1 / 6, 100],
	["waiting", -1, 87],
	["waiting", -24, 55],
	["waiting", -240, 32],
	["waiting", -24 * 300, 0],
	["waiting", 1, 100],
	["in_progress", 1, 25],
	["closed", 1, 100],
])(
	"a tournament that is %s and started %s hours ago stands at %s %%",
	(status, hours, progress) => {
		// The clock has to stop before the times are made; otherwise the hour played out of four
		// would come to slightly more than 25 per cent.
		vi.useFakeTimers();
		const matchCollection = MatchCollection.create({
			startTime: ago(hours),
			endTime: ago(hours - 4),
		});
		const tournament = Tournament.create({ status, matchCollection });
		expect(tournament.progress).toBe(progress);
	},
);

test.each([
	["fantasy", {}, true],
	["fantasy", { lateJoin: 2 }, false],
	["fantasy", { details: { late_join: 2 } }, false],
	["fantasy", { lateJoin: 1 }, true],
	["fantasy", { lateJoin: 2, status: "closed" }, true],
	["prediction", { lateJoin: 2 }, true],
	["pickem", { details: { late_join: 2 } }, true],
])(
	"whether a %s tournament with %o is closed in its first round: %s",
	(type, fields, isClosed) => {
		// The first round has begun and the second has not, so late entry must reach round 2 to
		// keep the tournament open. Forecasts ignore it.
		const startTimes = { 1: ago(1), 2: ago(-20) };
		const matchCollection = MatchCollection.create({
			gameweeks: [1, 2],
			startTime: startTimes[1],
			startTimes,
		});
		// The fields come last so that a row can replace the status.
		const game = { type, status: "in_progress", matchCollection, ...fields };
		expect(Tournament.create(game).isClosed).toBe(isClosed);
	},
);

test("the last entries come at the start, or with late entry before its last round", () => {
	const startTimes = { 1: ago(50), 2: ago(-20), 3: ago(-90) };
	const matchCollection = MatchCollection.create({
		gameweeks: [1, 2, 3],
		startTime: startTimes[1],
		startTimes,
	});
	const closing = (fields: object) =>
		Tournament.create({ matchCollection, ...fields }).closingTime?.valueOf();
	// Without late entry the round looked up is 0, which has no start time, so the tournament's
	// own start is used.
	expect(closing({ lateJoin: null })).toBe(Date.parse(startTimes[1]));
	expect(closing({ lateJoin: 2 })).toBe(Date.parse(startTimes[2]));
	expect(closing({ details: { late_join: 3 } })).toBe(
		Date.parse(startTimes[3]),
	);
});

test("stages end with the rounds that name them", () => {
	const matchCollection = MatchCollection.create({
		gameweeks: [1, 2, 3, 4, 10, 11],
		startTimes: { 4: ago(1), 10: ago(-30), 11: ago(-60) },
		endTimes: { 4: ago(-2), 10: ago(-32), 11: ago(-62) },
	});
	const tournament = Tournament.create({ matchCollection });
	expect(tournament.editableStage).toBeUndefined();
	// Round 10 is the next to start, and the first stage ending at or after it is 10. The keys are
	// compared as numbers, since as text "10" sorts before "4". With only a stage ending at 4,
	// none is left.
	tournament.stages = { 10: 2, 4: 2 };
	expect(tournament.editableStage).toBe(10);
	tournament.stages = { 4: 2 };
	expect(tournament.editableStage).toBeUndefined();
});

test("a game type gives sport, positions and captain's bonus", () => {
	const of = (gameType?: string) => Tournament.create({ gameType });
	expect(of("hockey_eight_a_side").sport).toBe("hockey");
	// An unknown game type counts as football, but a missing one gives no sport.
	expect(of("unheard_of").sport).toBe("football");
	expect(of().sport).toBeUndefined();
	expect(of("golf").positions).toEqual(["player"]);
	expect(of("flexi_five").positions).toEqual([
		"defender",
		"midfielder",
		"forward",
	]);
	expect(of("cycling").positions.at(-1)).toBe("support");
	expect(of("horses").listPositions).not.toEqual(of("horses").positions);
	expect([of("cricket").captainBonus, of("curling_men").captainBonus]).toEqual([
		2, 1.5,
	]);
});

test("a user's entries leave out the one that is being made", () => {
	const tournament = Tournament.create({ id: 60 });
	const anna = User.create({ id: 1 });
	// Entries are matched by the identity of the user record and need a positive id, so the same
	// user's unsaved entry is left out.
	const saved = FantasyTeam.create({ id: 5, tournament, user: anna });
	FantasyTeam.create({ tournament, user: anna });
	FantasyTeam.create({ id: 6, tournament, user: { id: 2 } });
	expect(tournament.userTeams(anna)).toEqual([saved]);
});

test("a ticket pays one entry: to its tournament, or by buy-in and season", () => {
	// The seasons are created first, so that the ids in the match collection and on the tickets
	// have records to refer to.
	Season.create([{ id: 7 }, { id: 8 }]);
	const tournament = Tournament.create({
		id: 61,
		buyIn: 5,
		matchCollection: { seasonIds: [7] },
	});
	const isValid = (data: object) =>
		TournamentTicket.create(data).isValidFor(tournament);

	// A ticket that names a tournament is judged by that alone: the wrong buy-in of 1 doesn't
	// matter, and the right one of 5 doesn't help with tournament 62.
	expect(isValid({ tournamentId: 61, buyIn: 1 })).toBe(true);
	expect(isValid({ tournamentId: 62, buyIn: 5 })).toBe(false);
	expect(isValid({ buyIn: "5.0" })).toBe(true);
	expect(isValid({ buyIn: 5, seasonId: 7 })).toBe(true);
	expect(isValid({ buyIn: 5, seasonId: 8 })).toBe(false);
	expect(isValid({ buyIn: 10 })).toBe(false);
	// A ticket that already belongs to an entry can't pay for another, even if the buy-in fits.
	expect(isValid({ buyIn: 5, fantasyTeamId: 9 })).toBe(false);
});
