/*
 * Works the whole live results screen through the elements inside it, as a visitor would, and
 * checks which season, round and match it ends up with. The spies on the loads answer with records
 * made here, and the socket is replaced by one whose messages a test sends itself. placeScreen
 * gives the screen together with the last match:loaded of its opening, and chooseRound presses a
 * round in the strip. Some records are shared by the tests, so what one changes in them the later
 * ones find.
 */
import "../../lib/model/testing";
import {
	beforeAll,
	beforeEach,
	expect,
	onTestFinished,
	test,
	vi,
} from "vitest";
import { page } from "vitest/browser";
import type { SportName } from "../../../../kelvane-rules";
import fixtures from "../../../../sandbox/texts/en/fixtures.json";
import live_results from "../../../../sandbox/texts/en/live_results.json";
import { Component, ComponentElement, Template } from "../../lib/component";
import type { Answer } from "../../lib/model";
import { $ } from "../../lib/template";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { type MatchFields, match, seasonOf } from "../../lib/testing/match";
import { played } from "../../lib/testing/match-stats";
import { socket } from "../../lib/testing/socket";
import { Banner } from "../../models/banner";
import { Bet, BetSlip, Book } from "../../models/betting";
import { RealMatch } from "../../models/real-match";
import { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import { config } from "../../services/config";
import emitter from "../../services/emitter";
import type { LiveResults } from "./live-results";
import "./live-results";

// Vitest moves this call above the imports, so the replacement is in place before the screen's
// modules ask for the socket client.
vi.mock("socket.io-client", () => import("../../lib/testing/socket"));

const loadSeasons = vi.spyOn(Season, "load");
const loadRound = vi.spyOn(RealMatch, "load");
/**
 * On the prototype this is the load of a single match; the one on the class above answers for a
 * whole round.
 */
const loadMatch = vi.spyOn(RealMatch.prototype, "load").mockResolvedValue({});
vi.spyOn(Banner, "load").mockResolvedValue({});
vi.spyOn(Book, "load").mockResolvedValue({});
vi.spyOn(Tournament, "load").mockResolvedValue({});

/** Round 5 is the current one. */
function season(sport: SportName, ...fields: MatchFields[]): Season {
	const one = seasonOf(sport);
	// The first match made becomes the season's last match. Without fields, as for curling, there
	// is none and lastMatchId stays undefined.
	const [last] = fields.map((more) => match(sport, { gameweek: 5, ...more }));
	return Object.assign(one, {
		firstRound: 1,
		finalRound: 8,
		lastRound: 5,
		lastMatchId: last?.id,
	});
}

const football = season("football", { status: "live", teams: ["A", "B"] });
const horses = season("horses", { status: "live" });
const curling = season("curling");
/**
 * Each round is a case of its own: 3 is past and empty, 4 is past and opens at its last match, 5
 * has the current match in second place, 6 is to come and starts with a bout of -1 that is passed
 * over, and 7 is to come and empty.
 */
const rounds: Record<number, RealMatch[]> = {
	3: [],
	4: [match("football"), match("football")],
	5: [
		match("football", { teams: ["C", "D"] }),
		football.currentMatch as RealMatch,
	],
	6: [match("football", { bout: -1 }), match("football")],
	7: [],
};

/**
 * Object makes something that Reflect.get can read even of a missing argument, on which it would
 * throw. A request without a round counts as one for round 5.
 */
const roundOf = (parameters: unknown): number =>
	Reflect.get(Object(parameters), "round") ?? 5;

const answer = (round: number) =>
	({ realMatches: rounds[round], currentGameweek: 5 }) as Answer;

beforeAll(() => useTexts({ fixtures, live_results }));
// The answers are set anew before each test, since several tests replace them with others that
// would last.
beforeEach(() => {
	loadSeasons.mockResolvedValue({
		seasons: [football, horses, curling],
		sportCounts: { football: 1, horses: 1, curling: 0 },
	} as unknown as Answer);
	loadRound.mockImplementation(async (parameters) =>
		answer(roundOf(parameters)),
	);
});

async function placeScreen(looks = "") {
	const heard = vi.fn();
	const listen = (event: Event) => heard(event);
	// The listener is there before the screen is, as the event may come while the screen is being
	// placed.
	document.addEventListener("match:loaded", listen);
	const screen = await place<LiveResults>(
		`<kv-live-results ${looks}></kv-live-results>`,
	);
	await frames(6);
	// What is told covers the opening alone; later choices don't change it.
	document.removeEventListener("match:loaded", listen);
	return { screen, told: heard.mock.lastCall?.[0] };
}

const all = (screen: Element, selector: string) => [
	...(screen.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];

const strip = (screen: LiveResults) =>
	screen.shadowRoot?.querySelector("kv-gameweeks");

/**
 * Gives back what is open afterwards, which is still the former round if the pressed one stays
 * closed.
 */
async function chooseRound(screen: LiveResults, round: number) {
	strip(screen)?.select(round);
	await frames(6);
	return [screen.round, screen.match];
}

// No hockey season is in the answer, so football opens all the same. A round named by the host
// goes before the current one, and round 7 opens without a match because it has none.
test.each([
	// what the host says, what the screen shows then
	["", football, 5, football.currentMatch],
	[`sport="hockey"`, football, 5, football.currentMatch],
	[`season="${football.id}"`, football, 5, football.currentMatch],
	[`season="${football.id}" round="4"`, football, 4, rounds[4]?.[1]],
	[`season="${football.id}" round="7"`, football, 7, undefined],
])("with '%s' it opens what people look for", async (looks, ...expected) => {
	const { screen, told } = await placeScreen(looks);
	expect([screen.season, screen.round, screen.match]).toEqual(expected);
	expect([told.season, told.round, told.match]).toEqual(expected);
	expect(told.sport).toBe("football");
	expect(all(screen, "kv-fixtures, kv-gameweeks")).toHaveLength(2);
});

test("without leagues there is nothing to choose", async () => {
	// An empty list is a full answer. An answer without any list counts as a failure, as the last
	// test shows.
	loadSeasons.mockResolvedValue({ seasons: [] } as unknown as Answer);
	const { screen, told } = await placeScreen();
	expect(told.season).toBeUndefined();
	expect(all(screen, "kv-sport-selector, .columns")).toEqual([]);
});

test("each round opens at the match to see first; a past one without matches stays closed", async () => {
	const { screen } = await placeScreen();
	expect(await chooseRound(screen, 6)).toEqual([6, rounds[6]?.[1]]);
	expect(await chooseRound(screen, 4)).toEqual([4, rounds[4]?.[1]]);
	expect(await chooseRound(screen, 5)).toEqual([5, football.currentMatch]);
	// Round 3 is before the current round 5 and has no matches, so the strip is set back and the
	// choice stays. Round 7 is just as empty but not past, and therefore opens.
	expect(await chooseRound(screen, 3)).toEqual([5, football.currentMatch]);
	expect(strip(screen)?.gameweek).toBe(5);
	expect(await chooseRound(screen, 7)).toEqual([7, undefined]);
});

test("a round that could not be loaded opens its match once it can", async () => {
	const { screen } = await placeScreen();
	loadRound.mockRejectedValue({ error: "server.failed" });
	// A failed load leaves the matches undefined instead of empty, so the round is no dead end and
	// opens without a match.
	expect(await chooseRound(screen, 4)).toEqual([4, undefined]);
	loadRound.mockImplementation(async () => answer(4));
	const list = screen.shadowRoot?.querySelector("kv-fixtures")?.shadowRoot;
	// The button belongs to the list of matches inside the screen, yet its new answer must give
	// the screen its match as well.
	list?.querySelector<HTMLElement>(".failure kv-button")?.click();
	await frames(6);
	expect([screen.round, screen.match]).toEqual([4, rounds[4]?.[1]]);
});

test("whatever was chosen last counts, however late an earlier answer is", async () => {
	const { screen } = await placeScreen();
	// Keeps each request open until the function of its round is called, so that the answers can
	// come in an order of the test's choosing.
	const answers: Record<number, () => void> = {};
	loadRound.mockImplementation((parameters) => {
		const round = roundOf(parameters);
		return new Promise((resolve) => {
			answers[round] = () => resolve(answer(round));
		});
	});
	strip(screen)?.select(4);
	strip(screen)?.select(6);
	// Round 6 was pressed last and is answered first; the late answer for round 4 must change
	// nothing.
	answers[6]?.();
	await frames();
	answers[4]?.();
	await frames();
	expect([screen.round, screen.match]).toEqual([6, rounds[6]?.[1]]);

	strip(screen)?.select(4);
	// The match changes while round 4 is on its way. The choice then differs from the one noted at
	// the press, so the answer is dropped and the strip goes back to 6.
	screen.match = rounds[6]?.[0];
	answers[4]?.();
	await frames();
	expect([screen.round, screen.match]).toEqual([6, rounds[6]?.[0]]);
	expect(strip(screen)?.gameweek).toBe(6);
});

/** Keeps the choice, as the page does in its address. */
@Component("kv")
@Template((host: ChoiceKeeper) => [
	$("kv-live-results", {
		match: host.match,
		"(match:loaded)": ({ match }) => {
			// Drawing again hands the match it has heard of back to the screen, so an event that
			// comes late could put an older choice over a newer one.
			host.match = match;
			host.render();
		},
	}),
])
class ChoiceKeeper extends ComponentElement {
	match: RealMatch | undefined;
}

test("of two quick presses the second one counts, also where a host draws what it has heard", async () => {
	const host = await place<ChoiceKeeper>(
		"<kv-choice-keeper></kv-choice-keeper>",
	);
	await frames(6);
	const screen = host.shadowRoot?.querySelector("kv-live-results");
	const list = screen?.shadowRoot?.querySelector("kv-fixtures");
	const [first, second] = rounds[5] as [RealMatch, RealMatch];
	for (const match of [first, second]) {
		list?.choose(match);
		// Only one frame lies between the presses, so that the second can come before the first
		// has run its course.
		await new Promise(requestAnimationFrame);
	}
	await frames(4);
	expect([screen?.match, host.match]).toEqual([second, second]);
});

test("what the server tells of live matches is asked for later, and takes no press back", async () => {
	const { screen } = await placeScreen();
	await chooseRound(screen, 7);
	let arrive = () => {};
	const waiting = new Promise<void>((resolve) => {
		arrive = resolve;
	});
	loadRound.mockImplementation(async (parameters) => {
		const round = roundOf(parameters);
		// Round 6 is held back until arrive is called, so that the server's message comes between
		// the press and its answer.
		if (round === 6) await waiting;
		return answer(round);
	});
	strip(screen)?.select(6);
	// Clearing forgets the calls but keeps the answer, so a call seen below was made after this
	// point.
	loadSeasons.mockClear();
	const tell = (live: number) =>
		socket.receive("matches:counts", { counts: { football: live } });
	tell(1);
	await frames(6);
	expect(loadSeasons).toHaveBeenCalled();
	arrive();
	await frames(6);
	expect([screen.round, screen.match]).toEqual([6, rounds[6]?.[1]]);

	// Just setTimeout is replaced; animation frames run on, and the test can still wait for the
	// screen to draw.
	vi.useFakeTimers({ toFake: ["setTimeout"] });
	config.spreadSeconds = 10;
	// The spread and the clock are shared with the tests that follow, so they are put back even if
	// an expectation fails.
	onTestFinished(() => {
		config.spreadSeconds = 0;
		vi.useRealTimers();
	});
	loadSeasons.mockClear();
	tell(2);
	await frames();
	expect(loadSeasons).not.toHaveBeenCalled();
	// With a spread of 10 seconds, 10,000 ms is the whole of it, so the request must have been
	// made wherever in that time it was due.
	vi.advanceTimersByTime(10_000);
	expect(loadSeasons).toHaveBeenCalled();
});

test("matches that have ended while the connection was gone count no more", async () => {
	const { screen } = await placeScreen();
	const told = { seasons: [football, horses], sportCounts: { football: 0 } };
	loadSeasons.mockResolvedValue(told as unknown as Answer);
	emitter.emit("socket:return");
	await frames(6);
	// The new counts replace the old ones as a whole: horses and curling from the first answer are
	// gone too.
	expect(screen.sportCounts).toEqual({ football: 0 });
});

test("a sport opens its league, one without matches changes nothing else", async () => {
	const { screen } = await placeScreen();
	const sports = screen.shadowRoot?.querySelector("kv-sport-selector");
	sports?.select("horses");
	await frames(4);
	expect([screen.season, screen.match]).toEqual([horses, horses.currentMatch]);
	// chooseSport finds no curling season with a current match, so the sport changes and the
	// horses' season stays.
	sports?.select("curling");
	await frames(4);
	expect([screen.sport, screen.season]).toEqual(["curling", horses]);
});

test("a slip lies as the one before was left", async () => {
	await page.viewport(1440, 900);
	const { screen } = await placeScreen();
	const pick = async () => {
		const slip = BetSlip.create({});
		Bet.create({ betSlip: slip });
		screen.slip = slip;
		return vi.waitUntil(() => screen.shadowRoot?.querySelector("kv-bet-slip"));
	};
	const first = await pick();
	expect(first.open).toBe(true);
	first.toggle();
	screen.slip = undefined;
	// The first element has to be gone, or the next pick would find it again and prove nothing
	// about a new one.
	await vi.waitUntil(() => !first.isConnected);
	expect((await pick()).open).toBe(false);
});

test("a match that is gone gives way to the round's own", async () => {
	const report = vi.spyOn(console, "error").mockImplementation(() => {});
	// A function and not an arrow, because it reads from this which match is being loaded.
	loadMatch.mockImplementation(async function (this: RealMatch) {
		if (this.id === 404) throw new Error("real_match.not_found");
		return {};
	});
	const looks = `season="${football.id}" round="5" match="404"`;
	const { screen } = await placeScreen(looks);
	expect(screen.match).toBe(football.currentMatch);
	report.mockRestore();
});

test("a finished stage names its winner, the shirts and the five best managers", async () => {
	const cycling = season("cycling", { status: "confirmed", bout: 0 });
	const stage = cycling.currentMatch as RealMatch;
	// Six managers in mixed order, so that M1 to M5 below prove both the sorting and the cut after
	// five.
	for (const rank of [3, 1, 6, 2, 5, 4])
		played(stage, { name: `M${rank}`, position: "manager", stats: { rank } });
	played(stage, { name: "First", position: "tempo", stats: { rank: 1 } });
	played(stage, {
		name: "Yellow",
		position: "tempo",
		stats: { yellowShirt: 1 },
	});
	const { screen } = await placeScreen(
		`season="${cycling.id}" round="5" fake-match`,
	);
	const names = (selector: string) =>
		all(screen, selector).map(({ textContent }) => textContent?.trim());
	expect(names(".winner strong")).toEqual(["José First"]);
	expect(names(".summary ul strong")).toEqual(["José Yellow"]);
	expect(names(".summary ol .name")).toEqual(
		[1, 2, 3, 4, 5].map((rank) => `M${rank}`),
	);

	const [shirt] = all(screen, ".summary ul img") as HTMLImageElement[];
	// Plays a picture that can't be loaded, for which the placeholder must step in.
	shirt?.dispatchEvent(new Event("error"));
	expect(shirt?.src).toMatch(/cycling-shirts\/placeholder\.svg$/);

	// The records are all still there, so it is the status alone that takes the summary away.
	stage.status = "live";
	screen.render();
	await frames();
	expect(all(screen, ".summary")).toEqual([]);
});

test("a duel has statistics once it has begun, a table for each of its parts", async () => {
	const { screen } = await placeScreen();
	const tables = () =>
		[
			...(screen.shadowRoot?.querySelectorAll("kv-player-stats-table") ?? []),
		].map(({ batch, position, side }) => [side, position, batch]);
	expect(tables()).toEqual([["home", undefined, undefined]]);
	await expectAccessible(screen);

	const match = screen.match as RealMatch;
	// Batch 2 comes first and twice; the tables must show each batch once and in rising order.
	for (const batch of [2, 1, 2]) played(match, { batch });
	// The second tab is the away side and the second chip the goalkeepers, as the tables expected
	// below tell.
	all(screen, ".statistics kv-tab")[1]?.click();
	all(screen, ".statistics kv-chip")[1]?.click();
	await frames();
	expect(tables()).toEqual([
		["away", "goalkeeper", 1],
		["away", "goalkeeper", 2],
	]);

	match.status = "pending";
	screen.render();
	await frames();
	expect(tables()).toEqual([]);
});

const foreign = match("horses", { gameweek: 3 });
/**
 * A gameweek of -1 is no round to open, so the named match gives way to the last one of round 4.
 */
const friendly = match("football", { gameweek: -1 });

test.each([
	// whose match an address names beside football's round 4, and what shows
	["of another round", football.currentMatch, football, 5],
	["of another sport", foreign, horses, 3],
	["without a round", friendly, football, 4],
])("a match %s shows where it belongs", async (_, named, season, round) => {
	const { screen, told } = await placeScreen(
		`sport="football" season="${football.id}" round="4" match="${named?.id}"`,
	);
	const shown = named === friendly ? rounds[4]?.[1] : named;
	expect([screen.season, screen.round, screen.match]).toEqual([
		season,
		round,
		shown,
	]);
	// The address says football, but the sport told is that of the season which is shown: horses
	// for the foreign match.
	expect(told.sport).toBe(season.sport);
});

test.each([
	["failed", () => Promise.reject({ error: "server.failed" })],
	["told nothing", async () => ({}) as Answer],
])("leagues whose answer %s are asked for again", async (_, reply) => {
	const report = vi.spyOn(console, "error").mockImplementation(() => {});
	// This reply holds for one call; the press on the button gets the full answer set before each
	// test.
	loadSeasons.mockImplementationOnce(reply);
	const { screen } = await placeScreen();
	all(screen, ".failure kv-button")[0]?.click();
	await frames(6);
	expect(all(screen, ".failure")).toEqual([]);
	expect(screen.match).toBe(football.currentMatch);
	report.mockRestore();
});
