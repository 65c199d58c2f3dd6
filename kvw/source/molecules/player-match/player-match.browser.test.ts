/*
 * Runs kv-player-match in a browser and compares the words of its cells with what each sport and
 * match status should give. show() creates the models a row needs and places the element, and
 * texts() reduces the rendered row to one string per cell. The later tests cover a rider's
 * finishes, which need stageranks, and the opening and closing of a row.
 */
import "../../lib/model/testing";
import { beforeAll, expect, test } from "vitest";
import type { SportName } from "../../../../kelvane-rules";
import live_events from "../../../../sandbox/texts/en/live_events.json";
import player_match from "../../../../sandbox/texts/en/player_match.json";
import player_profile from "../../../../sandbox/texts/en/player_profile.json";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { type MatchFields, match } from "../../lib/testing/match";
import { played } from "../../lib/testing/match-stats";
import { GameweekPrice } from "../../models/gameweek-price";
import { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import { RealTeamMembership } from "../../models/real-team-membership";
import { SeasonPrice } from "../../models/season-price";
import type { PlayerMatch } from "./player-match";
import "./player-match";

beforeAll(() => useTexts({ live_events, player_match, player_profile }));

/**
 * Counts on through all the tests, so that no two of the records made in show() get the same id.
 */
let ids = 97_000;

/** A row of a match in which somebody has done this; he plays for its second team. */
async function show(
	sport: SportName,
	fields: MatchFields,
	did: Record<string, unknown> | undefined,
	more: Partial<PlayerMatch> = {},
) {
	const real = match(sport, { gameweek: 3, ...fields });
	const { seasonId } = real;
	// Made even when nothing was done, because the position and the player's id are read from it;
	// it is removed again right after.
	const record = played(real, { side: "away", ...did });
	const { position, realPlayerId } = record;
	if (!did) record.remove();
	// The second team is the away side, which matches the side given to the record. With Rovers
	// against Pinara he plays for Pinara, and the row reads "A Rovers".
	const membership = RealTeamMembership.create({
		id: ids++,
		realPlayerId,
		realTeamId: real.teams[1]?.id,
		seasonId,
		position,
	});
	const price = { realPlayerId, seasonId };
	GameweekPrice.create({ id: ids++, ...price, gameweek: 3, price: 7.5 });
	const createdAt = "2027-01-01T00:00:00Z";
	// The price dates from before the match on 16 January, so it is one that already held when the
	// match began.
	SeasonPrice.create({ id: ids++, ...price, createdAt, price: 8 });
	// Made here for whoever trains the horse.
	RealPlayerMatchStat.create({
		id: -ids++,
		realPlayerId,
		realMatchId: real.id,
		totalPoints: 99,
	});
	// No match-stats are given, so the row has to find the record by itself. The one with 99
	// points belongs to the same player and match, but its negative id keeps it out; if it were
	// taken, 99 would show up in the points.
	const row = await place<PlayerMatch>(
		`<kv-player-match match="${real.id}" membership="${membership.id}"></kv-player-match>`,
	);
	// Properties such as stageranks are set after the element is in place, so the row has to
	// render again before it is read.
	Object.assign(row, more);
	await frames();
	return row;
}

const line = ({ shadowRoot }: PlayerMatch) =>
	shadowRoot?.querySelector<HTMLElement>(".player-match");

/**
 * Gives one string per cell. Headings are dropped, as they repeat the heads above a list. The
 * round stands before the time as bare text outside any span, so it does not appear in the result
 * either.
 */
const texts = (row: PlayerMatch) =>
	[...(line(row)?.children ?? [])].map((cell) => {
		const words = [...cell.querySelectorAll("span, time, kv-bubble")]
			.filter((part) => !part.matches(".heading"))
			.map(({ textContent }) => textContent);
		// A cell without inner parts, such as the minutes, gives its own text.
		return (words.length ? words.join(" ") : cell.textContent)?.trim();
	});

const teams = ["Rovers", "Pinara"];
const when = "16/01/2027 14:30";

// Each case lists the cells it expects from left to right, so a cell that is left out shortens the
// list, while an empty string is a cell that is there without content. The ended football match
// therefore has five entries and the one to come only three.
test.each<
	[
		string,
		SportName,
		MatchFields,
		Record<string, unknown> | undefined,
		string[],
	]
>([
	[
		"a confirmed match has minutes and points",
		"football",
		{ teams, status: "confirmed" },
		{ totalPoints: 6, minutesPlayed: 71 },
		[`A Rovers ${when}`, "$7.5M", "$8M", "71'", "6"],
	],
	[
		"who was not there has neither",
		"football",
		{ teams, status: "confirmed" },
		undefined,
		[`A Rovers ${when}`, "$7.5M", "$8M", "0'", "-"],
	],
	[
		"an ended match has a place for its points, but none yet",
		"football",
		{ teams, status: "ended" },
		{ totalPoints: 6, minutesPlayed: 90 },
		[`A Rovers ${when}`, "$7.5M", "$8M", "90'", ""],
	],
	[
		"one to come has prices alone",
		"football",
		{ teams },
		{},
		[`A Rovers ${when}`, "$7.5M", "$8M"],
	],
	[
		"a horse has a lane and no opponent",
		"horses",
		{ teams, details: { name: "Solhaugen", periods: 6 } },
		{ stats: { lane: 4 } },
		[`Solhaugen 6 laps Lane 4 ${when}`, "$7.5M", "$8M"],
	],
	[
		"so has an ended stage",
		"cycling",
		{ teams, status: "ended", details: { name: "Sorvel" } },
		{ position: "manager", totalPoints: 40 },
		["Sorvel", ""],
	],
	[
		"a manager has the points of the stage",
		"cycling",
		{ teams, status: "confirmed", details: { name: "Sorvel" } },
		{ position: "manager", totalPoints: 40 },
		["Sorvel", "1x 40 p"],
	],
])("%s", async (_, sport, fields, did, expected) => {
	expect(texts(await show(sport, fields, did))).toEqual(expected);
});

test("a rider's stage tells each finish", async () => {
	const stageranks = {
		climbRanks: [1, 3],
		climbPoints: 24,
		sprintRanks: [],
		sprintPoints: 0,
	};
	const row = await show(
		"cycling",
		{ teams, status: "confirmed", details: { name: "Sorvel" } },
		{
			position: "support",
			totalPoints: 30,
			stats: { rank: 7, green_shirt: 1 },
		},
		{ stageranks },
	);
	// The first cell is the name. Sprints without ranks or points leave just "- p", and the ranks
	// 1 and 3 on the climbs become "1st, 3rd".
	const [, finish, sprints, shirt, team, climbs] = texts(row);
	expect([finish, sprints, team, climbs]).toEqual([
		"7 30 p",
		"- p",
		"-",
		"1st, 3rd 24 p",
	]);
	// Only the form is checked, since the worth of the shirt is not set in this test.
	expect(shirt).toMatch(/^Green \d+ p$/);
	await expectAccessible(row);
});

test("only an open row holds the points, which would follow the match", async () => {
	const row = await show(
		"football",
		{ teams, status: "confirmed" },
		{ totalPoints: 4, stats: { goal: 1 } },
	);
	const points = () => row.shadowRoot?.querySelector("kv-player-stats");
	expect(points()).toBeNull();
	// The click lands in the header of the accordion, whose openChanged event leads to setOpen()
	// and a new render; hence the wait for several frames.
	line(row)?.click();
	await frames(3);
	expect(points()?.shadowRoot?.textContent).toContain("Goal");
	await expectAccessible(row);
	line(row)?.click();
	await frames(3);
	expect(points()).toBeNull();
});
