/*
 * Tests in a browser what the rules elements show for each sport, with the English sandbox texts.
 * Elements are placed from markup and read through their shadow roots, and rows are reduced to
 * short strings for comparison. The cases go from single lists of general rules to the whole sheet
 * with its nested racing and ranges elements.
 */
import { beforeAll, expect, test } from "vitest";
import texts from "../../../../sandbox/texts/en/sport_rules.json";
import horses from "../../../../sandbox/texts/en/sport_rules_horses.json";
import { place, useTexts } from "../../lib/testing";
import { MatchCollection } from "../../models/match-collection";
import "../sport-rules-horses/sport-rules-horses";
import "./sport-rules";

beforeAll(() => useTexts({ sport_rules: texts, sport_rules_horses: horses }));

/**
 * Looks into the element's own shadow root and not into those nested inside it, so each level has
 * to be queried in turn.
 */
const all = (element: Element, selector: string) => [
	...(element.shadowRoot?.querySelectorAll(selector) ?? []),
];

const text = (nodes: Element[]) => nodes.map((node) => node.textContent);

/** Each row as "event: points", negative ones with their class. */
const rows = (element: Element) =>
	all(element, ".rule").map(({ children: [event, points] }) => {
		// "points positive" leaves "positive", and a bare "points" becomes "neutral".
		const look = points?.className.replace("points", "").trim() || "neutral";
		// A class that fits the sign of the number is not mentioned. "2x" is not a number, so
		// "positive" is expected of it; having no colour, it is written as "2x (neutral)".
		const isPlain =
			look === (Number(points?.textContent) < 0 ? "negative" : "positive");
		return `${event?.textContent}: ${points?.textContent}${isPlain ? "" : ` (${look})`}`;
	});

const general = (attributes: string) =>
	place(`<kv-sport-rules-general ${attributes}></kv-sport-rules-general>`);

test("football, the sport of a sheet without one, has its rows in order", async () => {
	const shown = rows(await general(""));
	// The count covers the whole list, while the texts are compared for the first ten rows.
	expect(shown).toHaveLength(22);
	expect(shown.slice(0, 10)).toEqual([
		"goal, forward: 4",
		"goal, midfielder: 5",
		"goal, defender: 6",
		"goal, goalkeeper: 6",
		"assist: 3",
		"clean sheet, midfielder: 1",
		"clean sheet, defender: 4",
		"clean sheet, goalkeeper: 4",
		"every 2 goals conceded: -1",
		"own goal: -2",
	]);
});

test.each([
	[
		"curling",
		3,
		[
			"team victory, lead, women: 20",
			"team victory, second, women: 25",
			"team victory, vice skip, women: 30",
			"team victory, skip, women: 40",
		],
	],
	["rugby_union", 3, ["try, forward: 7", "try, back: 5"]],
	["hockey", 0, ["team victory: 3", "goal against in power play: -1"]],
	[
		"ski_jump",
		0,
		["hill record: 10", "longest jump of the round: 5", "best of the team: 2"],
	],
	["biathlon", 0, ["every miss: -1", "no misses: 10"]],
	["cc_ski", 0, ["leader's shirt: 20", "through to the next heat: 5"]],
	[
		"cycling",
		0,
		[
			"team victory: 10",
			"leader's shirt: 20",
			"most aggressive rider: 25",
			"captain and sprinter: 2x (neutral)",
			"tempo rider and climber: 3x (neutral)",
			"helpers and young riders: 4x (neutral)",
		],
	],
	["football_prediction", 7, ["right champion: 10", "bonus question: 2"]],
	["poker", 0, []],
])("%s", async (sport, from, expected) => {
	const shown = rows(await general(`sport="${sport}"`));
	// `from` skips rows, so a case can pick out a stretch in the middle of a long list.
	expect(shown.slice(from, from + expected.length)).toEqual(expected);
	// Cases starting at 0 list all their rows, except hockey, which names just the first two. For
	// poker the count is the real check, as an empty slice would match any list.
	if (from === 0 && sport !== "hockey")
		expect(shown).toHaveLength(expected.length);
});

test("golf that is played by tournaments has other points than golf by rounds", async () => {
	// The attribute below names the collection by its id, so the model has to exist before the
	// element is placed.
	const { id } = MatchCollection.create({ id: 60_000, hasNonBouts: true });
	expect(rows(await general(`sport="golf"`))).toHaveLength(30);
	// The same sport with this collection drops from 30 rows to 10; the first and the last are
	// compared.
	const shown = rows(await general(`sport="golf" matchCollection="${id}"`));
	expect([shown.length, shown[0], shown[9]]).toEqual([
		10,
		"makes the cut: 10",
		"world championship: 5",
	]);
});

test("cricket has a table and its rates for each match type", async () => {
	const sheet = await place(
		`<kv-sport-rules sport="cricket"></kv-sport-rules>`,
	);
	const tables = all(sheet, "kv-sport-rules-general");
	// Each table becomes its heading followed by the wicket and maiden rows, which are enough to
	// tell the match types apart.
	const wickets = tables.map((table) => [
		...text(all(table, "h3")),
		...rows(table).filter((row) => /^(wicket|maiden)/.test(row)),
	]);
	expect(wickets).toEqual([
		["Twenty20", "wicket: 10", "maiden over: 4"],
		["One-day", "wicket: 12", "maiden over: 2"],
		["Test", "wicket: 8"],
	]);
	// Counts the tables of each match type but spells out the economy rows alone.
	const rates = all(sheet, "kv-sport-rules-ranges").map((range) => [
		all(range, "table").length,
		...text(all(range, ".economy tbody tr")),
	]);
	// Label and points run together in a row's text: "Below 43" is "Below 4" with 3 points, and
	// "From 9, up to 10-1" ends in -1. The last match type has no rates, hence a bare 0.
	expect(rates).toEqual([
		[
			2,
			"Below 43",
			"From 4, below 52",
			"From 5, up to 61",
			"From 9, up to 10-1",
			"Above 10, up to 11-2",
			"Above 11-3",
		],
		[
			2,
			"Below 2.53",
			"From 2.5, below 3.52",
			"From 3.5, up to 4.51",
			"From 7, up to 8-1",
			"Above 8, up to 9-2",
			"Above 9-3",
		],
		[0],
	]);
});

test.each([
	[
		"cycling",
		"rank sprint_rank climb0_rank climb1_rank climb2_rank climb3_rank climb4_rank managers",
		["Top 503", "Top 1002", "Finish1"],
	],
	[
		"cc_ski",
		"rank heat0_rank heat1_rank heat2_rank heat3_rank",
		["Top 303", "Top 452", "Finish1"],
	],
	["cycling_vm", "rank", ["Top 503", "Top 1002", "Finish1"]],
	["biathlon", "rank time_rank loop_rank", ["Top 303", "Top 402"]],
	[
		"ski_jump",
		"rank round1_rank round2_rank",
		["Top 303", "Top 452", "Top 501"],
	],
])("%s shows what each place earns", async (sport, names, bands) => {
	const sheet = await place(
		`<kv-sport-rules sport="${sport}"></kv-sport-rules>`,
	);
	// The general rules sit inside the racing element here, so the sheet's own shadow root must
	// have none.
	expect(all(sheet, "kv-sport-rules-general")).toEqual([]);
	const racing = all(sheet, "kv-sport-rules-racing")[0] as Element;
	// Tables hidden by the styles have no height and are left out, which makes this check depend
	// on the style sheet being applied.
	const shown = all(racing, "table").filter((table) => table.clientHeight);
	// The first class is "table" and the second the name of the ladder, so this compares both the
	// choice and the order of the tables.
	expect(shown.map(({ classList }) => classList[1]).join(" ")).toBe(names);
	const ranks = text(all(racing, ".rank tbody tr"));
	// Place and points run together: "1100" is place 1 with 100 points, "280" place 2 with 80.
	expect(ranks.slice(0, 2)).toEqual(["1100", "280"]);
	// Rows 1 to 19 are the places, and what follows must be exactly the bands, such as "Top 50"
	// with 3 points.
	expect(ranks.slice(19)).toEqual(bands);
	expect(all(racing, "kv-sport-rules-general")).toHaveLength(1);
});

test("horses and their people have a column each, or a list", async () => {
	const table = await place(`<kv-sport-rules-horses></kv-sport-rules-horses>`);
	// The row heading is a child too, so each row gives the event, the horse's points and the
	// helper's points.
	const cells = all(table, "tbody tr").map((row) => text([...row.children]));
	// The last two events pay the horse nothing and leave its cell empty, but the row stays.
	expect(cells).toEqual([
		["winner", "3000", "120"],
		["second place", "1500", "60"],
		["third place", "500", "20"],
		["finish", "100", "4"],
		["every 100 in prize money", "1", "0.04"],
		["disqualified", "", "-100"],
		["gallop", "", "-20"],
	]);
	const lists = await place(
		`<kv-sport-rules-horses displayAsList></kv-sport-rules-horses>`,
	);
	// The list view drops those two empty cells: 5 events for the horse, 7 for the people.
	expect(all(lists, "ul").map((list) => list.childElementCount)).toEqual([
		5, 7,
	]);
});
