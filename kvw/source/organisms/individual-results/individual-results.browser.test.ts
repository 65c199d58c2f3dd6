/*
 * Places the panel with a match and a season, and compares the texts of its head and the elements
 * below with what each sport and status should give. The load of a match is replaced, so the
 * records made by the helpers are what the panel draws from. The last test holds that load back,
 * to see the panel before and after its answer.
 */
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import type { SportName } from "../../../../kelvane-rules";
import results from "../../../../sandbox/texts/en/results.json";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { type MatchFields, match, seasonOf } from "../../lib/testing/match";
import { RealMatch } from "../../models/real-match";
import type { IndividualResults } from "./individual-results";
import "./individual-results";

const load = vi.spyOn(RealMatch.prototype, "load");

beforeAll(() => useTexts({ results }));
beforeEach(() => {
	load.mockResolvedValue({});
});

async function show({ id, seasonId }: RealMatch) {
	const panel = await place<IndividualResults>(
		`<kv-individual-results match="${id}" season="${seasonId}"></kv-individual-results>`,
	);
	await frames();
	return panel;
}

/**
 * A missing element reads as undefined, so the expected heads also prove that an empty part is not
 * drawn at all.
 */
const texts = ({ shadowRoot }: IndividualResults) =>
	["name", "kind", "round"].map(
		(name) => shadowRoot?.querySelector(`.${name}`)?.textContent,
	);

/** What stands below the head: the line-ups, or each table with its heat and positions. */
const body = ({ shadowRoot }: IndividualResults) =>
	[
		...(shadowRoot?.querySelectorAll("kv-lineups, kv-player-stats-table") ??
			[]),
	].map((one) =>
		one.localName === "kv-lineups"
			? "lineups"
			: ["exclude-position", "position", "batch"]
					.map((name) => one.getAttribute(name))
					.join("|"),
	);

/**
 * What body gives for a table that leaves the managers out: position and batch are null there, and
 * join turns them into empty strings.
 */
const riders = "manager||";
const name = "Hradnice";

test.each<[SportName, MatchFields, (string | undefined)[], string[]]>([
	[
		"biathlon",
		{ gameweek: 5, details: { name } },
		[name, undefined, "Gameweek 5"],
		["lineups"],
	],
	[
		"golf",
		{ gameweek: 4, bout: 2, status: "live" },
		[undefined, "Round 2", "Gameweek 4"],
		[riders],
	],
	[
		"cycling",
		{ gameweek: 6, bout: 0, status: "confirmed", details: { name } },
		[name, undefined, "Gameweek 6"],
		[riders, "|manager|"],
	],
	[
		"cycling",
		{ gameweek: 6, bout: 3, status: "ended", details: { matchType: "sprint" } },
		[undefined, "Sprint", "Gameweek 6"],
		[riders],
	],
	[
		"ski_jump",
		{ gameweek: 0, status: "live", details: { periods: 3 } },
		[undefined, undefined, undefined],
		["manager||1", "manager||2", "manager||3"],
	],
	[
		"cc_ski",
		{ gameweek: 5, bout: 1, status: "live", details: { matchType: "heat" } },
		[undefined, undefined, undefined],
		[riders],
	],
	[
		"cc_ski",
		{ gameweek: 5, status: "live", details: { startLocation: name } },
		[undefined, undefined, "Gameweek 5"],
		[riders],
	],
])("%s with %j reads %j above %j", async (sport, fields, head, below) => {
	const panel = await show(match(sport, fields));
	expect(texts(panel)).toEqual(head);
	expect(body(panel)).toEqual(below);
	await expectAccessible(panel);
});

// The match is made without a season, and the template draws no head for such a match.
test("a match that isn't known yet shows once it is loaded", async () => {
	const { id: seasonId } = seasonOf("golf");
	const shown = RealMatch.create({ id: 320_000, status: "live" });
	let answer = () => {};
	load.mockReturnValue(
		new Promise((resolve) => {
			answer = () => resolve({});
		}),
	);
	const panel = await show(shown);
	expect(panel.shadowRoot?.querySelector("header")).toBeNull();
	// The fields go into the record before the answer comes, since the answer itself is empty and
	// just makes the panel draw again.
	Object.assign(shown, { seasonId, gameweek: 4 });
	answer();
	await frames();
	expect(texts(panel)).toEqual([undefined, undefined, "Gameweek 4"]);
});
