/*
 * Places the match panel in a browser and checks what it reads: the score, the part below it, the
 * playing time, the redraw by the second, the folding of events and the way of the slip. `show`
 * makes a match, places the element with its ids and waits until it is drawn; the tests then look
 * into its shadow root. The loading of matches and books is replaced before each test, so the
 * fields given to `show` are what the panel has to go by.
 */
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import type { SportName } from "../../../../kelvane-rules";
import results from "../../../../sandbox/texts/en/results.json";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { type MatchFields, match } from "../../lib/testing/match";
import { BetSlip, Book } from "../../models/betting";
import { RealMatch } from "../../models/real-match";
import { RealMatchEvent } from "../../models/real-match-event";
import type { Results } from "./results";
import "./results";

beforeAll(() => useTexts({ results }));
beforeEach(() => {
	vi.spyOn(RealMatch.prototype, "load").mockResolvedValue({});
	vi.spyOn(Book, "load").mockResolvedValue({});
	// Vitest runs the returned function after the test, even a failed one, so faked timers don't
	// leak into the next.
	return () => vi.useRealTimers();
});

const teams = ["Wexham Rovers", "Fjord HK"];

async function show(sport: SportName, fields: MatchFields = {}) {
	// `fields` is spread last, so a case can replace the status "live" as well as the teams.
	const shown = match(sport, { teams, status: "live", ...fields });
	const panel = await place<Results>(
		`<kv-results match="${shown.id}" season="${shown.seasonId}"></kv-results>`,
	);
	await frames();
	return { panel, shown };
}

const text = (panel: Results, selector: string) =>
	panel.shadowRoot?.querySelector(selector)?.textContent;

/**
 * `course` draws one of these parts at most, so the first match is the only one; undefined tells
 * that there is none.
 */
const tag = ({ shadowRoot }: Results) =>
	shadowRoot?.querySelector("kv-lineups, kv-live-events, kv-scoreboard")
		?.localName;

/**
 * Only the first side has entries: 145 runs, 3 wickets and 18 of 20 overs give "145/3(18/20)", and
 * the other side falls back to "0/0(0/20)".
 */
const innings = { periods: 20, subScore: [3], phases: [18] };

test.each<[SportName, MatchFields, string?, string?]>([
	["football", { status: "pending" }, undefined, "kv-lineups"],
	["football", { score: [2, 0] }, "2-0", "kv-live-events"],
	["curling", { score: [3, 8], status: "ended" }, "3-8", "kv-scoreboard"],
	["basket", { score: [71, 84] }, "71-84"],
	["cricket", { score: [145], details: innings }, "145/3(18/20)-0/0(0/20)"],
	[
		"cricket",
		{ score: [145], details: { ...innings, matchType: "test" } },
		"145/3-0/0",
	],
])("%s with %j reads %s, above %s", async (sport, fields, score, below) => {
	const { panel } = await show(sport, fields);
	expect([text(panel, ".score"), tag(panel)]).toEqual([score, below]);
	await expectAccessible(panel);
});

test.each<[SportName, number, number, string?]>([
	["football", 1, 12, `12'00"`],
	// Added time, until the second half begins.
	["football", 1, 47, `45'00"`],
	["football", 2, 3, `48'00"`],
	["hockey", 2, 21, `40'00"`],
	["rugby_union", 1, 12, undefined],
])(
	"%s, period %d, after %d minutes: %s",
	async (sport, period, minutes, clock) => {
		// The period is said to have begun so many minutes ago. In football 3 minutes into the
		// second one make 45 + 3 = 48; in hockey 21 minutes into it are past the regular end, and
		// the clock stands at 40.
		const timerReference = new Date(Date.now() - minutes * 60_000);
		const { panel } = await show(sport, { period, timerReference });
		// Real seconds pass between setting the reference and reading the clock, so 12'03" is
		// turned into 12'00"; this bears a delay of up to nine seconds.
		expect(text(panel, ".playing-time")?.replace(/0\d"$/, '00"')).toBe(clock);
	},
);

test("a running match is drawn every second, and once after", async () => {
	// Only the interval is faked, so whatever else `show` waits for goes on in real time.
	vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] });
	const { panel, shown } = await show("football");
	// The spy is set after the panel has been shown, which keeps the first draws out of the count.
	const render = vi.spyOn(panel, "render");
	vi.advanceTimersByTime(3000);
	expect(render).toHaveBeenCalledTimes(3);
	shown.status = "ended";
	vi.advanceTimersByTime(5000);
	// Of the five ticks only the first draws, because the match was live at the tick before: 3 + 1
	// = 4.
	expect(render).toHaveBeenCalledTimes(4);
	panel.remove();
	// The match is live again, but the removed panel has cleared its interval, so the count stays.
	shown.status = "live";
	vi.advanceTimersByTime(2000);
	expect(render).toHaveBeenCalledTimes(4);
});

test("more than twelve events can be unfolded", async () => {
	const { panel, shown } = await show("football");
	const add = (count: number) => {
		for (let index = 0; index < count; index++)
			RealMatchEvent.create({ realMatchId: shown.id, mainType: "goal" });
		panel.render();
		return frames();
	};
	const expander = () =>
		panel.shadowRoot?.querySelector<HTMLElement>(".expander");
	const timeline = panel.shadowRoot?.querySelector("kv-live-events");
	// Twelve is the last number that needs no button; the thirteenth event brings it.
	await add(12);
	expect(expander()).toBeNull();
	await add(1);
	expect([expander()?.textContent, timeline?.slice]).toEqual(["Show all", 12]);
	expander()?.click();
	await frames();
	expect([expander()?.textContent, timeline?.slice]).toEqual([
		"Show less",
		undefined,
	]);
});

test("a slip that is changed inside reaches the host", async () => {
	const { panel } = await show("football", { status: "pending" });
	const slip = BetSlip.create({ id: 97_000 });
	const heard: unknown[] = [];
	panel.addEventListener("slipChanged", (event) => {
		// An event from a part inside may also pass by here. The first entry of the path is where
		// it started, so only the panel's own events are counted.
		if (event.composedPath()[0] === panel)
			heard.push(Reflect.get(event, "slip"));
	});
	const lineups = panel.shadowRoot?.querySelector("kv-lineups");
	lineups?.emit("slipChanged", { slip });
	await frames(4);
	expect([panel.slip, lineups?.slip]).toEqual([slip, slip]);
	// A part that knows of no slip takes none away; the host does.
	lineups?.emit("slipChanged", { slip: undefined });
	await frames(4);
	expect(panel.slip).toBe(slip);
	panel.slip = undefined;
	await frames(4);
	// The panel has fired twice, for the slip and for its clearing by the host; the undefined from
	// inside has added nothing.
	expect([heard, lineups?.slip]).toEqual([[slip, undefined], undefined]);
});
