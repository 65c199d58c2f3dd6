/*
 * Builds worlds from the sports parts and checks their sample data and the course of the match day
 * against a faked clock. A test gets its world from fresh(), which sets the time to one fixed
 * moment and resets the data, and then moves on with pass(), which shifts the system time and
 * ticks the world. Two tests steer the world's own clock or speed instead. What is asserted is
 * read from the tables of world.game or caught by replacing world.deliver. The worlds share the
 * loaded parts but not the data, so a test must start with its own fresh().
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import {
	formations,
	type PositionName,
	sportsArray,
} from "../../kelvane-rules";
import { DAY, HOUR, MINUTE } from "../frame/clock";
import type { Entry } from "../frame/records";
import { World } from "../frame/world";
import { loadParts } from "../start";
import { points } from "./data/points";
import type { LiveMessage } from "./day/changes";
import type { RealMatch } from "./real-matches";
import type { Season } from "./seasons";

/**
 * The ids, rounds and statuses expected below hold for this moment, so moving it means revising
 * them.
 */
const NOW = Date.parse("2025-03-01T14:07:30Z");
const parts = new Map(
	[...(await loadParts())].filter(([file]) => file.startsWith("sports/")),
);

/** The services' data alone, without a server: time passes when a test says so. */
function fresh(): World {
	// The time must be set before the reset, because the sample data is laid out around the
	// present moment.
	vi.setSystemTime(NOW);
	const world = new World(parts);
	world.reset();
	return world;
}

/** Lets time pass, as the machine's clock would. */
function pass(world: World, time: number, step = time): void {
	// Ticks once per step: three hours in steps of a minute make 180 ticks, and without a step
	// there is a single jump. A time that isn't a multiple of the step is overrun, and a step of 0
	// would never end.
	for (let passed = 0; passed < time; passed += step) {
		vi.setSystemTime(Date.now() + step);
		world.tick();
	}
}

const sportOf = ({ game }: World, { leagueId }: Season) =>
	game.leagues.need(leagueId).gameType;

/**
 * A round is a gameweek within one season, so both numbers are needed to find its matches.
 */
const matchesOf = ({ game }: World, season: number, round: number) =>
	game.realMatches
		.where("seasonId", season)
		.filter(({ gameweek }) => gameweek === round);

// Only Date is faked. Real timers and promises keep running, and time stands still until a test
// sets it.
beforeEach(() => void vi.useFakeTimers({ toFake: ["Date"] }));
afterEach(() => void vi.useRealTimers());

test("every sport has a round to enter: a whole line-up that the budget pays", () => {
	const world = fresh();
	const { game } = world;
	const open = new Set<string>();
	for (const season of game.seasons) {
		if (!season.nextRound) continue;
		const sport = sportOf(world, season);
		// Takes the gameweek of the first match whose whole round is still pending. If there is
		// none, no price is found below and the cost becomes NaN, which fails the test.
		const round = game.realMatches
			.where("seasonId", season.id)
			.map(({ gameweek }) => gameweek)
			.find((round) =>
				matchesOf(world, season.id, round).every(
					({ status }) => status === "pending",
				),
			);
		const prices = new Map(
			game.gameweekPrices
				.where("seasonId", season.id)
				.filter(({ gameweek }) => gameweek === round)
				.map(({ realPlayerId, price }) => [realPlayerId, price]),
		);
		const { min, max, active } = formations[sport];
		// Counts the places filled per position across both passes. The first pass fills the
		// minimum of each position, the second goes on from there towards the maximum, so a
		// position with a minimum of 1 and a maximum of 3 gets at most two more.
		const taken = new Map<string, number>();
		let cost = 0;
		let places = 0;
		// The middle of each position, so that neither stars nor reserves are needed.
		for (const [position, most] of [
			...Object.entries(min),
			...Object.entries(max),
		]) {
			// Prices of the position's players in ascending order. A player without a price for
			// the round counts as NaN, so that picking him spoils the sum instead of making him
			// free.
			const known = game.realTeamMemberships
				.where("seasonId", season.id)
				.filter((member) => member.position === position)
				.map(({ realPlayerId }) => prices.get(realPlayerId) ?? Number.NaN)
				.sort((a, b) => a - b);
			for (let has = taken.get(position) ?? 0; has < most; has++) {
				// The maxima together may exceed the size of a line-up, so filling stops at the
				// active number.
				if (places === active) break;
				// Each place of a position costs the same middle price: of five sorted prices, the
				// one at index 2.
				cost += known[Math.floor(known.length / 2)] ?? Number.NaN;
				taken.set(position, has + 1);
				places++;
			}
		}
		expect(places, sport).toBe(active);
		expect(cost, sport).toBeLessThanOrEqual(100);
		open.add(sport);
	}
	// Seasons without a next round were skipped, so this makes sure that no sport was lost that
	// way.
	expect([...open].sort()).toEqual([...sportsArray].sort());
});

test("the main leagues always have a round that is over, one in play and one to enter", () => {
	const world = fresh();
	// Twenty looks, 13 hours apart, span more than ten days and fall on changing times of the day.
	for (let look = 0; look < 20; look++) {
		for (const id of [7, 8]) {
			const { lastRound } = world.game.seasons.need(id);
			const statuses = (round: number) =>
				new Set(matchesOf(world, id, round).map(({ status }) => status));
			const now = lastRound ?? 0;
			// Two rounds back everything must be confirmed. The round in between isn't examined.
			expect([...statuses(now - 2)], `${id} ${look}`).toEqual(["confirmed"]);
			// More than one status means that the round is neither wholly ahead nor wholly over. A
			// live match is asked for at the first look alone.
			expect(statuses(now).size, `${id} ${look}`).toBeGreaterThan(1);
			expect([...statuses(now + 1)], `${id} ${look}`).toEqual(["pending"]);
			if (!look) expect(statuses(now)).toContain("live");
		}
		pass(world, 13 * HOUR);
	}
});

test("the line-ups of a round come together, as whoever has none counts as left out", () => {
	const world = fresh();
	const { game } = world;
	const named = new Set<number>();
	for (let look = 0; look < 12; look++) {
		const { nextRound } = game.seasons.need(7);
		for (const round of [nextRound ?? 0, (nextRound ?? 0) + 1]) {
			const counts = matchesOf(world, 7, round).map(
				({ id }) => game.realPlayerMatchStats.where("realMatchId", id).length,
			);
			// Equal results mean all matches have line-ups or none has. A round without matches
			// fails too, since every() is true and some() is false for an empty list.
			expect(counts.every(Boolean), `${round}`).toBe(counts.some(Boolean));
			if (counts.every(Boolean)) named.add(round);
		}
		pass(world, 7 * HOUR);
	}
	// Without this, the test would also pass if line-ups never appeared or never went beyond one
	// round.
	expect(named.size).toBeGreaterThan(1);
});

test("the matches that everybody knows by their numbers are there", () => {
	const { realMatches } = fresh().game;
	expect(realMatches.need(500).status).toBe("confirmed");
	expect(realMatches.need(501)).toMatchObject({
		status: "pending",
		gameweek: 12,
		realTeamIds: [21, 22],
	});
	expect(realMatches.need(502).status).toBe("live");
});

test("no two seasons of a league bear the same label", () => {
	const labels = fresh()
		.game.seasons.all()
		.map(({ leagueId, season }) => `${leagueId} ${season}`);
	expect(new Set(labels).size).toBe(labels.length);
});

test("what the players did adds up to the score, and to their points", () => {
	const { game } = fresh();
	/** What each statistic adds to the player's own team, or to the other one. */
	const worth: Record<string, Record<string, number>> = {
		football: { goal: 1, own_goal: -1 },
		hockey: { goal: 1, power_play_goal: 1, box_play_goal: 1 },
		basket: { threepoint_goal: 3, field_goal: 2, freethrow_goal: 1 },
		rugby_union: {
			try_goal: 5,
			conversion: 2,
			drop_goal_penalty: 3,
			drop_goal: 3,
		},
		cricket: { run: 1 },
		poker: { knockout: 1 },
	};
	const checked = new Set<string>();
	for (const match of game.realMatches) {
		const { leagueId } = game.seasons.need(match.seasonId);
		const sport = game.leagues.need(leagueId).gameType;
		const counts = worth[sport];
		// Sports missing from the table and matches without a score can't be added up.
		if (!counts || !match.score) continue;
		const score = [0, 0];
		for (const stat of game.realPlayerMatchStats.where(
			"realMatchId",
			match.id,
		)) {
			const side = match.realTeamIds.indexOf(stat.realTeamId);
			for (const [name, points] of Object.entries(counts)) {
				// A negative worth goes to the other side: an own goal by side 0 adds 1 to the
				// score of side 1.
				const to = points < 0 ? 1 - side : side;
				const times = Number(stat.stats[name] ?? 0);
				score[to] = (score[to] ?? 0) + Math.abs(points) * times;
			}
			expect(stat.totalPoints).toBe(
				points(sport, stat.position as PositionName, stat.stats),
			);
		}
		expect(score, `${sport} ${match.id}`).toEqual(match.score);
		checked.add(sport);
	}
	// Equals the number of sports in the table, so each of them had at least one match with a
	// score.
	expect(checked.size).toBe(6);
});

/** All that people can see of a season, without the moments at which it was written. */
function seen({ game }: World, season: number): object {
	// Sorts a copy by id, so that two worlds compare equal even if they wrote their rows in a
	// different order.
	const mine = <T extends Entry>(rows: Iterable<T>) =>
		[...rows].sort((a, b) => a.id - b.id);
	return {
		season: game.seasons.need(season),
		matches: mine(game.realMatches.where("seasonId", season)).map(
			({ updatedAt, ...match }: RealMatch) => match,
		),
		stats: mine(game.realPlayerMatchStats.where("seasonId", season)),
		members: mine(game.realTeamMemberships.where("seasonId", season)),
		events: mine(game.realMatchEvents).filter(
			({ realMatchId }) =>
				game.realMatches.need(realMatchId).seasonId === season,
		),
	};
}

test("a match day ends alike, watched minute by minute or skipped at once", () => {
	const watched = fresh();
	const messages: LiveMessage[] = [];
	watched.deliver = (to, event, data) => {
		if (event !== "matches:live" || to.room !== "live-results#7") return;
		// The copy keeps the state at the time of sending, as the rows behind it may change with
		// later ticks.
		messages.push(structuredClone(data) as LiveMessage);
	};
	pass(watched, 3 * HOUR, MINUTE);
	const match = watched.game.realMatches.need(502);
	expect(match.status).toBe("confirmed");

	// Whoever hears every message knows the same as whoever asks at the end.
	const told = messages.flatMap(({ realMatches }) => realMatches);
	expect(told.filter(({ id }) => id === 502).at(-1)).toEqual(match);
	// Replays the messages in order: events are added, and taken out again when a later message
	// removes them.
	const events = new Set<number>();
	for (const { realMatchEvents, removedEvents } of messages) {
		for (const event of realMatchEvents) events.add(event.id);
		for (const id of removedEvents) events.delete(id);
	}
	for (const { id, eventTime } of watched.game.realMatchEvents.where(
		"realMatchId",
		502,
	)) {
		// Events from before the start were never announced, so only later ones must have been
		// heard.
		if (Date.parse(eventTime) > NOW) expect(events).toContain(id);
	}
	expect(events.size).toBeGreaterThan(50);

	// Starts again at the same moment, but covers the three hours in one tick. The watched world
	// isn't ticked any more and keeps its final state.
	const skipped = fresh();
	pass(skipped, 3 * HOUR);
	for (const season of [7, 8, 9]) {
		expect(seen(skipped, season)).toEqual(seen(watched, season));
	}
});

test("the clock may jump by days and come back", () => {
	const world = fresh();
	// Copied, because the ticks below may change the very rows that seen() hands out.
	const start = structuredClone(seen(world, 7));
	world.clock.set(NOW + 10 * DAY);
	world.tick();
	const { lastRound } = world.game.seasons.need(7);
	expect(lastRound).toBeGreaterThan(11);
	for (const match of world.game.realMatches) {
		const late = Date.parse(match.startTime) + DAY < world.clock.now();
		// A golf week goes on for days.
		if (late && match.seasonId !== 5) expect(match.status).toBe("confirmed");
	}
	// Going back must undo the results as well, not just stop adding new ones.
	world.clock.set(NOW);
	world.tick();
	expect(seen(world, 7)).toEqual(start);
});

test("the match day can run faster and stand still", () => {
	const world = fresh();
	const { realMatches } = world.game;
	world.speed = 0;
	// The timer reference is taken out because it is the one field expected to move while the
	// match stands still.
	const { timerReference, ...before } = realMatches.need(502);
	const sent = vi.fn();
	world.deliver = (to, event) => event === "matches:live" && sent(to);
	pass(world, 20 * MINUTE, MINUTE);
	expect(realMatches.need(502)).toMatchObject(before);
	// The pages' clock runs from here, so it must stop as well.
	expect(Date.parse(realMatches.need(502).timerReference ?? "")).toBe(
		Date.parse(timerReference ?? "") + 20 * MINUTE,
	);
	expect(sent).not.toHaveBeenCalledWith({ room: "live-results#8" });
	// At 60 times the speed, three minutes make 180 minutes of play, and each tick of a second
	// makes one.
	world.speed = 60;
	pass(world, 3 * MINUTE, 1000);
	expect(realMatches.need(502).status).toBe("confirmed");
});

test("a golf tournament has places and strokes from its first holes to its last", () => {
	const world = fresh();
	const { realPlayerMatchStats } = world.game;
	const places = () =>
		realPlayerMatchStats
			.where("realMatchId", 1161)
			.flatMap(({ stats }) => stats.rank ?? [])
			.map(Number)
			.sort((a, b) => a - b);
	// Comparing with 1, 2, 3 and so on rules out ties and gaps among the places.
	const upTo = (last: number) => Array.from({ length: last }, (_, n) => n + 1);
	// The second round is being played.
	expect(places()).toEqual(upTo(60));
	// Whoever hasn't made a stroke yet has no place, and whoever has made one has a place.
	for (const { stats } of realPlayerMatchStats.where("realMatchId", 1163))
		expect(Boolean(stats.rank)).toBe(Number(stats.stroke) > 0);
	pass(world, 4 * DAY, DAY);
	expect(places()).toEqual(upTo(35));
});

test("a reset puts back whatever has changed, however it was changed and however late it is", () => {
	const world = fresh();
	const { leagues, realMatches, realPlayers } = world.game;
	// Rows become strings at once, so later changes to the objects can't reach the snapshot. The
	// ids by season show whether that lookup is restored too.
	const now = () =>
		[
			...leagues,
			...realMatches,
			...realPlayers,
			...realMatches.where("seasonId", 7).map(({ id }) => id),
		].map((row) => JSON.stringify(row));
	const before = now();
	const different = () => now().filter((row, index) => row !== before[index]);

	// Changes the data in five ways: through the table, directly on a row, inside a nested list,
	// by removing and by adding. Patching the season also moves the match to another lookup.
	const [first, second] = realMatches.where("seasonId", 7) as RealMatch[];
	realMatches.patch(first as RealMatch, { seasonId: 1, details: {} });
	Object.assign(second as RealMatch, { status: "cancelled", isOdd: true });
	second?.realTeamIds.reverse();
	realPlayers.remove(realPlayers.need(58));
	leagues.add({ ...leagues.need(1), id: 999 });
	world.reset();
	expect(different()).toEqual([]);

	pass(world, 3 * HOUR, HOUR);
	// Shows that the comparison notices changes, without which the empty lists would prove little.
	expect(different()).not.toEqual([]);
	vi.setSystemTime(NOW);
	world.reset();
	expect(different()).toEqual([]);
});
