/*
 * Checks that listeners get the set of changed records in a microtask after the change, that an
 * assignment which alters nothing isn't told, and that a throwing listener doesn't stop the next
 * one. Small record classes supply the typed, plain, related and nested fields. The tests share
 * `told` as listener and `stop` as the way to end listening; both are cleared after each test,
 * because the listeners live in the module and would outlast it.
 */
import "./testing";
import { afterEach, expect, test, vi } from "vitest";
import {
	belongsTo,
	hasMany,
	model,
	onRecordsChanged,
	property,
	setTo,
} from ".";
import { Base } from "./base";

@model()
@hasMany("changeGoals")
@belongsTo("place", "ChangePlace")
@setTo("details", ["noise"])
class ChangeMatch extends Base {
	declare changeGoals: ChangeGoal[];
	declare place: ChangePlace | undefined;
	declare details: { noise?: number } | undefined;
	declare noise: number | undefined;
	declare status: string;
	@property(Number) accessor score!: number;
}

@model()
class ChangeGoal extends Base {
	declare changeMatchId: number;
}

@model()
class ChangePlace extends Base {}

declare global {
	interface GameRecords {
		ChangeMatch: ChangeMatch;
		ChangeGoal: ChangeGoal;
		ChangePlace: ChangePlace;
	}
}

const told = vi.fn<(records: ReadonlySet<object>) => void>();
let stop = () => {};

afterEach(() => {
	// A test may have called it already; deleting a listener twice does nothing.
	stop();
	told.mockReset();
});

test("an answer tells once of the records that it changed", async () => {
	ChangeMatch.create([
		{ id: 1, status: "live", score: 1 },
		{ id: 2, status: "live", score: 1 },
		{ id: 3, status: "live", score: 1 },
	]);
	stop = onRecordsChanged(told);
	// Record 2 brings the text "1" for a score of 1, which the typed field turns into the same
	// number, so only 1 and 3 are told.
	ChangeMatch.resolve({
		changeMatches: [
			{ id: 1, status: "ended", score: 1 },
			{ id: 2, status: "live", score: "1" },
			{ id: 3, status: "live", score: 2 },
		],
	});
	expect(told).not.toHaveBeenCalled();
	await Promise.resolve();
	expect(told.mock.calls).toEqual([
		[new Set([ChangeMatch.instance(1), ChangeMatch.instance(3)])],
	]);

	stop();
	ChangeMatch.create({ id: 1, status: "live" });
	await Promise.resolve();
	expect(told).toHaveBeenCalledTimes(1);
});

test.each<[string, boolean, (match: ChangeMatch) => void]>([
	["a typed field", true, (match) => (match.score = 5)],
	["the same value again", false, (match) => (match.score = 1)],
	["a related record", true, (match) => (match.place = ChangePlace.create(4))],
	["none", false, (match) => (match.place = undefined)],
	[
		"a list of records",
		true,
		(match) => ChangeMatch.create({ id: match.id, changeGoals: [{ id: 5 }] }),
	],
	["a field of its details", true, (match) => (match.noise = 7)],
	["its removal", true, (match) => match.remove()],
])("a record tells of %s: %s", async (_, isTold, change) => {
	// Made before anyone listens, so that its creation isn't told.
	const match = ChangeMatch.create({ score: 1 });
	stop = onRecordsChanged(told);
	change(match);
	await Promise.resolve();
	// Other records may be told as well, such as the new place, so it looks for this one.
	expect(told.mock.calls.some(([records]) => records.has(match))).toBe(isTold);
});

test("a listener that fails keeps the others informed", async () => {
	const log = vi.spyOn(console, "error").mockImplementation(() => {});
	// Listeners are called in the order they were added, so the failure comes before `told`.
	const stopFirst = onRecordsChanged(() => {
		throw new Error("no element");
	});
	stop = onRecordsChanged(told);
	ChangeMatch.create().score = 3;
	await Promise.resolve();
	expect(told).toHaveBeenCalledTimes(1);
	expect(log).toHaveBeenCalledTimes(1);
	stopFirst();
	log.mockRestore();
});
