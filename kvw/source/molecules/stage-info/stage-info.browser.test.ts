/*
 * Places the stage card in a page with stages made up for each test, and reads back its texts in
 * the order shown. The card gets ids as attributes at first, and later a model as a property.
 * Covered are the source of the place names, unreadable values, and the figures of a round.
 */
import "../../lib/model/testing";
import { beforeAll, expect, test } from "vitest";
import type { SportName } from "../../../../kelvane-rules";
import stage_info from "../../../../sandbox/texts/en/stage_info.json";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { match } from "../../lib/testing/match";
import type { StageInfo } from "./stage-info";
import "./stage-info";

beforeAll(() => useTexts({ stage_info }));

/**
 * Each stage opens a round of its own, the first being 501, so a profile counts just the matches
 * that a test adds to that round.
 */
let rounds = 500;

const stage = (sport: SportName, details: object) =>
	match(sport, {
		gameweek: ++rounds,
		details: { distance: 198, endTime: "2027-01-16T18:05:00", ...details },
	});

/**
 * A `strong` within the details is part of a span that is listed already, and would appear twice.
 */
const texts = ({ shadowRoot }: StageInfo) =>
	[
		...(shadowRoot?.querySelectorAll(
			"strong, time, .distance, .details > span",
		) ?? []),
	]
		.filter((node) => !node.matches(".details strong"))
		.map(({ textContent }) => textContent);

test.each<[SportName, object, string[]]>([
	[
		"cycling",
		{ name: "Courtivaux / Saint-Orvin" },
		["Courtivaux", "Saint-Orvin"],
	],
	["cycling_vm", { name: "Grandval" }, ["Grandval", ""]],
	[
		"cycling_vm",
		{ name: "Courtivaux / Saint-Orvin", startLocation: "A", endLocation: "B" },
		["A", "B"],
	],
])(
	"a stage of %s with %j leads from %j",
	async (sport, details, [from, to]) => {
		const { id, gameweek } = stage(sport, details);
		const card = await place<StageInfo>(
			`<kv-stage-info match="${id}" round="${gameweek}"></kv-stage-info>`,
		);
		expect(texts(card)).toEqual([
			from,
			"198 km",
			to,
			"Sat, 16.01, 14:30",
			"Sat, 16.01, 18:05",
			...(sport === "cycling"
				? ["Profile: time trial", "Sprints: N/A", "Climbs: N/A"]
				: []),
		]);
		await expectAccessible(card);
	},
);

test("what is missing or can't be read leaves its place empty", async () => {
	const { id } = stage("cycling_vm", { name: null, endTime: "soon" });
	const card = await place<StageInfo>(
		`<kv-stage-info match="${id}"></kv-stage-info>`,
	);
	expect(texts(card)).toEqual(["", "198 km", "", "Sat, 16.01, 14:30", ""]);
});

test("another stage shows its own figures", async () => {
	const alone = stage("cycling", { name: "Grandval" });
	const long = stage("cycling", { name: "Saint-Orvin" });
	const sprint = { matchType: "sprint" };
	// With the stage these make a round of four; a single climb of category 1 is enough for
	// "hilly".
	for (const details of [sprint, sprint, { matchType: "climb", difficulty: 1 }])
		match("cycling", { gameweek: long.gameweek, details });
	const card = await place<StageInfo>(
		`<kv-stage-info match="${long.id}" round="${long.gameweek}"></kv-stage-info>`,
	);
	expect(texts(card).slice(-3)).toEqual([
		"Profile: hilly",
		"Sprints: 2",
		"Climbs: 1",
	]);
	// Both must change together, since the profile is taken from the round and the places and
	// times from the match.
	card.match = alone;
	card.round = alone.gameweek;
	await frames();
	expect(texts(card).slice(-2)).toEqual(["Sprints: N/A", "Climbs: N/A"]);
});
