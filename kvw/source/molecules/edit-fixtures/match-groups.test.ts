/*
 * Tests MatchGroups without any element, on duels among four shared teams whose tags, such as
 * "AB", make the expected lists readable. Small helpers start a set of groups, fill it by
 * selecting and making gameweeks, and print it as text. All the sets share one safety object, so a
 * test can allow or forbid double play midway.
 */
import "../../lib/model/testing";
import { afterEach, expect, test } from "vitest";
import { match } from "../../lib/testing/match";
import { RealMatch } from "../../models/real-match";
import { type MatchGroup, MatchGroups, matchesOf } from "./match-groups";

const ids = match("football", { teams: ["A", "B", "C", "D"] })
	.realTeamIds as number[];

/** A duel such as "AB" of a round. */
const duel = (pair: string, gameweek: number) =>
	match("football", {
		realTeamIds: [...pair].map((letter) => ids["ABCD".indexOf(letter)]),
		gameweek,
		tag: pair,
	});

/**
 * The matches come in ascending order of their ids, not in the order in which they were put in.
 */
const pairs = (group: MatchGroup) =>
	matchesOf(group)
		.map((one) => Reflect.get(one, "tag"))
		.join(" ");

/** The gameweeks as "2: AB CD". */
const listed = ({ list }: MatchGroups) =>
	list.map((group) => `${group.gameweek}: ${pairs(group)}`);

const safety = { unsafe: false };
// Runs after a failed test too, so a flag left set can't change the result of the next one.
afterEach(() => {
	safety.unsafe = false;
});

const begin = (isSingle = false) => {
	const groups = new MatchGroups(safety);
	groups.reset(isSingle);
	return groups;
};

/** Gameweeks of these numbers, each of one match. */
function withGameweeks(...numbers: number[]) {
	const groups = begin();
	for (const number of numbers) {
		// Each round gets a new duel with its own id, so it is not in use yet. A and B may recur
		// because clashes are looked for within one group only.
		groups.toggle([duel("AB", number)]);
		groups.make();
	}
	return groups;
}

const numbers = ({ list }: MatchGroups) => list.map(({ gameweek }) => gameweek);

// In the first row, number 4 is taken, then 5, so the new gameweek becomes 6. One pass over the
// list is enough because it is sorted.
test.each([
	[[3, 4, 5], 4, [3, 4, 5, 6]],
	[[5, 7], 5, [5, 6, 7]],
	[[5, 7], 2, [2, 5, 7]],
])(
	"gameweeks %j and a selection of round %i make %j",
	(before, round, after) => {
		const groups = withGameweeks(...before);
		groups.toggle([duel("CD", round + 5), duel("AB", round)]);
		// The counts keep the rounds of origin even where the number had to move: gameweek 6 still
		// holds one match each of rounds 4 and 9.
		expect(groups.make()?.gameweeks).toEqual({ [round]: 1, [round + 5]: 1 });
		expect(numbers(groups)).toEqual(after);
		expect(groups.make()).toBeUndefined();
	},
);

// The numbers run on from the first gameweek that is left: without 7, the rest becomes 3 and 4;
// without 3, it becomes 7 and 8.
test.each([
	[1, [3, 4]],
	[0, [7, 8]],
])(
	"of gameweeks 3, 7 and 9, without the one in place %i there are %j",
	(place, after) => {
		const groups = withGameweeks(3, 7, 9);
		const group = groups.list[place] as MatchGroup;
		const [only] = matchesOf(group) as [RealMatch];
		groups.remove(only, group);
		expect(numbers(groups)).toEqual(after);
		expect(groups.isInUse(only)).toBe(false);
	},
);

test("a gameweek of each round, without those that would play twice in it", () => {
	const groups = begin();
	const rounds = [
		[duel("AB", 2), duel("CD", 2)],
		[duel("AC", 3), duel("AD", 3)],
		[],
		[duel("BC", 5)],
	];
	groups.toggle([rounds[0]?.[0] as RealMatch]);
	groups.makeAll(rounds);
	// A–D is left out because A–C has taken A. The empty round makes no gameweek, and round 5
	// keeps its number.
	expect(listed(groups)).toEqual(["2: AB CD", "3: AC", "5: BC"]);
	safety.unsafe = true;
	// The same matches can be used again only because makeAll resets the groups first.
	groups.makeAll(rounds);
	expect(listed(groups)).toEqual(["2: AB CD", "3: AC AD", "5: BC"]);
	expect(groups.teamCount).toBe(4);
});

test("a match moves where its teams are free, and else stays", () => {
	const groups = begin();
	const [first, other, last] = [duel("AB", 2), duel("CD", 2), duel("BC", 3)];
	groups.makeAll([[first, other], [last]]);
	const [two, three] = groups.list as [MatchGroup, MatchGroup];
	const selected = duel("AD", 4);
	groups.toggle([selected]);
	// B–C is there already, A–B clashes over B, and A–D has free teams but belongs to the
	// selection, from which move takes nothing.
	for (const refused of [last, first, selected])
		expect(groups.move(refused, three)).toBe(false);
	expect(listed(groups)).toEqual(["2: AB CD", "3: BC"]);
	groups.remove(last, three);
	// A–D is the whole selection, so toggling it gives it up and leaves room for B–C alone.
	groups.toggle([selected]);
	groups.toggle([last]);
	groups.make();
	expect(groups.move(last, two)).toBe(false);
	safety.unsafe = true;
	expect(groups.move(last, two)).toBe(true);
	expect(listed(groups)).toEqual(["2: AB CD BC"]);
	// Both B and C still play in it.
	safety.unsafe = false;
	// Removing a match rebuilds the group's teams from the matches that remain. Deleting the teams
	// of B–C instead would lose B and C, though A–B and C–D still need them.
	groups.remove(last, two);
	expect(groups.conflicts(duel("BC", 4), two)).toBe(true);
});

test("races share their teams", () => {
	const groups = begin(true);
	const realTeamIds = ids;
	const races = [1, 2].map(() =>
		match("cycling", { realTeamIds, gameweek: 4, bout: 1 }),
	);
	groups.toggle(races);
	expect(matchesOf(groups.selected)).toHaveLength(2);
});

test("a single gameweek is the selection, and has the number of its first match", () => {
	const groups = begin(true);
	const [early, late] = [duel("AB", 3), duel("CD", 8)];
	groups.toggle([late, early]);
	expect(listed(groups)).toEqual(["3: AB CD"]);
	// The number is worked out again from what is left, so it goes from 3 to 8.
	groups.remove(early, groups.selected);
	expect(listed(groups)).toEqual(["8: CD"]);
	groups.toggle([late]);
	expect(listed(groups)).toEqual([": "]);
	groups.toggle([late]);
	groups.clear();
	expect(listed(groups)).toEqual([": "]);
	expect(groups.isInUse(late)).toBe(false);
});

test("a round is given up only when it is selected whole", () => {
	const groups = begin();
	const round = [duel("AB", 1), duel("AC", 1), duel("CD", 1)];
	groups.toggle(round);
	// A–C was refused over A, so the round is not selected whole. The second press tries to add
	// again and changes nothing.
	groups.toggle(round);
	expect(pairs(groups.selected)).toBe("AB CD");
	safety.unsafe = true;
	groups.toggle(round);
	expect(pairs(groups.selected)).toBe("AB AC CD");
	groups.toggle(round);
	expect(groups.selected.gameweek).toBe("");
});

test.each([true, false])(
	"stored gameweeks come back (a single one: %s)",
	(isSingle) => {
		const before = begin(isSingle);
		const [moved, unknown] = [duel("AB", 2), duel("CD", 2)];
		before.toggle([moved, unknown]);
		before.make();
		const stored = JSON.parse(JSON.stringify(before.list));
		// One match is now newer than its stored copy and the other is known from storage alone.
		// The live record wins for the first, so the rounds are counted anew as 2 and 3.
		moved.gameweek = 3;
		RealMatch.instances.delete(unknown.id);

		const groups = begin(isSingle);
		groups.toggle([duel("AB", 7)]);
		groups.restore(stored, isSingle);
		expect(listed(groups)).toEqual(["2: AB CD"]);
		expect(groups.list[0]?.gameweeks).toEqual({ 2: 1, 3: 1 });
		expect(groups.isInUse(moved)).toBe(true);
		expect(groups.list.includes(groups.selected)).toBe(isSingle);
		expect(matchesOf(groups.selected)).toHaveLength(isSingle ? 2 : 0);
	},
);
