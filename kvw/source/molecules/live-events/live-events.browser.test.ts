/*
 * Browser tests of the event list, for duels and for races, with `RealMatch.load` under a spy.
 * `show` makes a match, lets the spy answer with events built for it, places the element and waits
 * until it is drawn; the tests then read the rows from its shadow root. Live messages are played
 * by calling `onLive` directly. The spy is reset before each test, while the counter of ids runs
 * on through the whole run.
 */
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import type { SportName } from "../../../../kelvane-rules";
import live_events from "../../../../sandbox/texts/en/live_events.json";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { type MatchFields, match, seasonOf } from "../../lib/testing/match";
import { played } from "../../lib/testing/match-stats";
import { RealMatch } from "../../models/real-match";
import { RealMatchEvent } from "../../models/real-match-event";
import { RealTeamMembership } from "../../models/real-team-membership";
import type { LiveEvents } from "./live-events";
import "./live-events";

/**
 * The spy sits on the prototype, so that it also covers a match the element finds by its id.
 */
const load = vi.spyOn(RealMatch.prototype, "load");

beforeAll(() => useTexts({ live_events }));
// `mockResolvedValue` and `mockRejectedValue` last until they are replaced, so one test's answer
// would reach into the next.
beforeEach(() => {
	load.mockReset();
});

/**
 * Events and memberships draw from this one counter, so no two records made here share an id.
 */
let ids = 95_000;

/** An event of the home side, unless it is one of both. Its minute is its time, too. */
function event(of: RealMatch, mainType: string, minute: number, more = {}) {
	// Only these exact names go without a team, and the template draws an event without one as a
	// milestone. `team_victory` keeps its team.
	const isShared = /^(match|round_start|round_end)$/.test(mainType);
	// Minute 12 becomes 12 × 60,000 = 720,000 ms after the epoch, so sorting by time is sorting by
	// minute. `more` comes last and can replace any field, such as the team.
	return RealMatchEvent.create({
		id: ids++,
		realMatchId: of.id,
		realTeamId: isShared ? undefined : of.teams[0]?.id,
		mainType,
		subType: 0,
		minute,
		eventTime: new Date(minute * 60_000).toISOString(),
		...more,
	});
}

const teams = ["Wexham Rovers", "Fjord HK"];

async function show(
	sport: SportName,
	events: (of: RealMatch) => RealMatchEvent[],
	{ looks = "", ...fields }: MatchFields & { looks?: string } = {},
) {
	const shown = match(sport, { teams, status: "live", ...fields });
	// The events need the match's id and teams, so the match is made first. The answer has to be
	// set before the element is placed, because getting its match starts the load.
	load.mockResolvedValue({ realMatchEvents: events(shown) });
	const timeline = await place<LiveEvents>(
		`<kv-live-events match="${shown.id}" ${looks}></kv-live-events>`,
	);
	await frames();
	return { shown, timeline };
}

const all = (timeline: LiveEvents, selector: string) => [
	...(timeline.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];

/**
 * Hidden rows stay in the list, so the default selector passes over them.
 */
const texts = (timeline: LiveEvents, selector = "li:not([hidden])") =>
	all(timeline, selector).map(({ textContent }) => textContent?.trim());

test("a football match tells its latest events first, without those that only earn points", async () => {
	// Newest first, the minutes are 70, 61, 60, 12, 12, 0. The events at 61 and 60 are left out
	// before the slice of 3 is taken; cutting first would leave a single row. The goal stays ahead
	// of the assist of the same minute because sorting keeps the given order of equals.
	const { shown, timeline } = await show(
		"football",
		(of) => [
			event(of, "match", 0),
			event(of, "goal", 12, { position: "forward" }),
			event(of, "clean_sheet", 60),
			event(of, "bonus1", 61),
			event(of, "yellow_card", 70, { realTeamId: of.teams[1]?.id }),
			event(of, "assist", 12),
		],
		{ looks: 'slice="3"' },
	);
	expect(texts(timeline)).toEqual([
		"70'Yellow card(-1)",
		"12'Goal(+4)",
		"12'Assist(+3)",
	]);
	expect(all(timeline, ".away")).toHaveLength(1);
	// One minute stands there once.
	expect(texts(timeline, ".repeated")).toEqual(["12'"]);
	// Without a limit the event at minute 0 is listed too, as the last row. The match itself still
	// has all six events, since leaving out concerns the rows only.
	timeline.slice = undefined;
	await frames();
	expect(texts(timeline).at(-1)).toBe("Start");
	expect(shown.realMatchEvents).toHaveLength(6);
});

test.each([
	["live", ["2-minute penalty", "Period 2 begins", "End of period 1"]],
	[
		"confirmed",
		["Team victory", "2-minute penalty", "Period 2 begins", "End of period 1"],
	],
])("a %s hockey match shows %j", async (status, expected) => {
	// The period's start at 21 shows because the event before it is the end at 20. The one at 1
	// has nothing before it and is hidden, as are the timeout and the substitution. The victory
	// waits for the status "confirmed".
	const { timeline } = await show(
		"hockey",
		(of) => [
			event(of, "round_start", 1, { subType: 1 }),
			event(of, "timeout", 15),
			event(of, "round_end", 20, { subType: 1 }),
			event(of, "round_start", 21, { subType: 2 }),
			event(of, "penalty", 30, { subType: 2 }),
			event(of, "substitution", 31),
			event(of, "team_victory", 60),
		],
		{ status },
	);
	// Cuts the minute in front and everything from the first bracket on: "30'2-minute penalty(…"
	// becomes "2-minute penalty".
	const names = texts(timeline).map((text) => text?.replace(/^\d+'|\(.*/g, ""));
	expect(names).toEqual(expected);
	// All seven events have a row, whether it shows or not.
	expect(all(timeline, "li")).toHaveLength(7);
});

test("a message adds each event of this match once, and takes back what is withdrawn", async () => {
	const { shown, timeline } = await show("football", (of) => [
		event(of, "goal", 5),
	]);
	// The message brings the goal that is already listed, a new card, and an own goal of another
	// match, which must not appear.
	const [goal] = shown.realMatchEvents;
	const message = {
		realMatchEvents: [
			goal as RealMatchEvent,
			event(shown, "red_card", 9),
			event(match("football", { teams }), "own_goal", 8),
		],
	};
	timeline.onLive(message);
	timeline.onLive(message);
	timeline.render();
	await frames();
	expect(texts(timeline, ".event .soft")).toEqual(["Red card", "Goal"]);
	// This message has no `realMatchEvents` at all, only the id to take out.
	timeline.onLive({ removedEvents: [goal?.id as number] });
	timeline.render();
	await frames();
	expect(texts(timeline, ".event .soft")).toEqual(["Red card"]);
});

test("a stage tells places and shirts, with what riders of this season's team earn", async () => {
	const { shown, timeline } = await show("cycling", (of) => {
		const { realPlayerId } = played(of, {
			position: "climber",
			name: "Polucha",
		});
		const [team, other] = of.teams;
		// The rider has two memberships, and the first is of another season and team. The row must
		// name the team and position of the match's own season.
		for (const fields of [
			{ seasonId: 1, realTeamId: other?.id, position: "sprinter" },
			{ seasonId: of.seasonId, realTeamId: team?.id, position: "climber" },
		])
			RealTeamMembership.create({ id: ids++, realPlayerId, ...fields });
		const own = { realPlayerId, isCycling: true };
		// 2005 % 1000 = 5 gives "Place 5". 100,003 lies above the limit for places, so that box
		// takes the event's name. It is also the later time, which puts the shirt first.
		return [
			event(of, "rank5", 2005, own),
			event(of, "yellow_shirt", 100_003, own),
		];
	});
	const { multiplier } = shown.realPlayerMatchStats[0] ?? { multiplier: 0 };
	const [shirt, fifth] = shown.realMatchEvents.toReversed();
	// With a multiplier of 0 or 1 the product checked below would prove little.
	expect(multiplier).toBeGreaterThan(1);
	expect(texts(timeline, ".box")).toEqual([
		`Overall leader (${shirt?.score} p)`,
		`Place 5 (${fifth?.score} p)`,
	]);
	expect(texts(timeline, ".rider")[1]).toBe(
		`+${(fifth?.score ?? 0) * multiplier} José Polucha (WEX) climber ${multiplier}x`,
	);
	const heard = vi.fn();
	timeline.addEventListener("show:real-player", heard);
	all(timeline, ".rider")[0]?.click();
	expect(heard.mock.lastCall?.[0]).toMatchObject({
		realPlayer: shirt?.realPlayer,
		season: seasonOf("cycling"),
	});
	await expectAccessible(timeline);
});

test("a failure is no quiet match, and leaves a list that is there", async () => {
	const report = vi.spyOn(console, "error").mockImplementation(() => {});
	load.mockRejectedValue({ error: "server.failed" });
	const { id } = match("football", { teams });
	const timeline = await place<LiveEvents>(
		`<kv-live-events match="${id}"></kv-live-events>`,
	);
	const heard = vi.fn();
	timeline.addEventListener("matchChanged", heard);
	await frames();
	expect(all(timeline, ".failure")).toHaveLength(1);
	load.mockResolvedValue({ realMatchEvents: [] });
	all(timeline, ".failure kv-button")[0]?.click();
	await frames();
	expect(texts(timeline, ".none")).toEqual([live_events.noNewsGW]);
	// The list is there by now, though empty. A failed load leaves it alone, so the notice of no
	// news stays and no failure replaces it.
	load.mockRejectedValue({ error: "server.failed" });
	await timeline.load();
	await frames();
	expect(texts(timeline, ".none, .failure")).toEqual([live_events.noNewsGW]);
	expect(heard).toHaveBeenCalledTimes(2);
	report.mockRestore();
});
