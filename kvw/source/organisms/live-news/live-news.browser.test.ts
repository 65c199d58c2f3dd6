/*
 * Checks which events the news keeps, in which order they stand and when they are asked for again.
 * A test builds a fantasy team's round with one match, makes events for it and places the element
 * with show, which answers the replaced load and notes how many events each report carries. Live
 * messages are handed straight to onLive, and a long break is played by an event of the emitter.
 * The choice of the text key is checked by itself at the end.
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
import live_events from "../../../../sandbox/texts/en/live_events.json";
import type { Answer } from "../../lib/model";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { entry, pick } from "../../lib/testing/entry";
import { match } from "../../lib/testing/match";
import { MatchInCollection, RealMatchEvent, RealTeam } from "../../models";
import type { FantasyPlayer } from "../../models/fantasy-player";
import type { RealMatch } from "../../models/real-match";
import emitter from "../../services/emitter";
import { textKey } from "./event-text";
import type { LiveNews } from "./live-news";
import "./live-news";

const load = vi.spyOn(RealMatchEvent, "load");

beforeAll(() => useTexts({ live_events }));
beforeEach(() => {
	// The width matters to the rows: on a mobile screen they give the short name instead of all
	// names.
	page.viewport(1440, 900);
	// A reset drops the answer as well as the calls, so a rejection set by one test does not reach
	// the next.
	load.mockReset();
});

/**
 * Shared by teams, links and events and not set back between tests, so that no two of them get the
 * same number here.
 */
let ids = 60_000;

/** A team's round with one match, in which its player's club is the guest. */
function round(sport: SportName = "football") {
	const gameweek = entry({ sport });
	const player = pick(gameweek, { club: "Pinara", name: "Okoye" });
	const [seasonId] = gameweek.tournament?.matchCollection?.seasonIds ?? [];
	const home = RealTeam.create({
		id: ids++,
		uid: "W",
		name: "Wexham",
	});
	const away = player.realTeamId;
	const game = match(sport, {
		seasonId,
		gameweek: 2,
		realTeamIds: [home.id, away],
		status: "live",
	});
	// Puts the match into the collection of the team's tournament. onLive takes an event only if
	// its match is among the gameweek's.
	MatchInCollection.create({
		id: ids++,
		matchCollectionId: gameweek.tournament?.matchCollectionId,
		realMatchId: game.id,
	});
	return { game, gameweek, player };
}

const event = (
	{ id }: RealMatch,
	{ position, realPlayerId, realTeamId }: FantasyPlayer,
	mainType: string,
	fields: object = {},
) =>
	RealMatchEvent.create({
		id: ids++,
		realMatchId: id,
		realPlayerId,
		realTeamId,
		position,
		mainType,
		subType: 0,
		minute: 30,
		...fields,
	});

async function show(gameweek: { id: number }, events: RealMatchEvent[] = []) {
	load.mockResolvedValue({ realMatchEvents: events } as Answer);
	const news = await place<LiveNews>("<kv-live-news></kv-live-news>");
	const heard: number[] = [];
	// Listening starts before the gameweek is set: without one nothing is loaded, and setting it
	// starts the load whose report is the first to be counted.
	news.addEventListener("match:arr", (told) =>
		heard.push(Reflect.get(told, "matchesArr").length),
	);
	news.setAttribute("gameweek", String(gameweek.id));
	await frames(4);
	return { news, heard };
}

/**
 * One string for each row, with the texts of its children joined. The team's picture has no text
 * and is filtered out.
 */
const rows = ({ shadowRoot }: LiveNews) =>
	[...(shadowRoot?.querySelectorAll("li") ?? [])].map((row) =>
		[...row.children]
			.map(({ textContent }) => textContent?.trim())
			.filter(Boolean)
			.join("|"),
	);

test("the news tells who did what in which match, and what it earned", async () => {
	const { game, gameweek, player } = round();
	const { heard, news } = await show(gameweek, [
		event(game, { ...player, realPlayerId: -5 } as FantasyPlayer, "goal"),
		event(game, player, "yellow_card", { minute: 71 }),
		event(game, player, "bonus3"),
		event(game, player, "goal"),
		event(game, player, "substitution", { minute: 1 }),
	]);
	expect(rows(news)).toEqual([
		"José  Okoye|WEX-PIN 71’|Yellow card|-1 pts",
		"José  Okoye|WEX-PIN 30’|Goal|+6 pts",
		"José  Okoye|WEX-PIN 1’|Substitution|-",
	]);
	expect(news.shadowRoot?.querySelector("strong")?.textContent).toBe("PIN");
	// Of five events the bonus is dropped, which leaves four. The one of player -5 counts here
	// too, although no row is drawn for it.
	expect(heard).toEqual([4]);
	await expectAccessible(news);
});

test("live events of the team's players come first, once, until they are withdrawn", async () => {
	const { game, gameweek, player } = round();
	const at = (minute: number) => ({
		eventTime: new Date(minute * 60_000).toISOString(),
	});
	const old = event(game, player, "assist", at(10));
	const { heard, news } = await show(gameweek, [old]);
	const shot = event(game, player, "shot_on_goal", at(20));
	const goal = event(game, player, "goal", at(21));
	const other = round();
	// Two of the six are news: old is known already, a bonus is none, and the last two have a
	// player or a match that is not the team's.
	const update = {
		realMatchEvents: [
			old,
			shot,
			goal,
			event(game, player, "bonus"),
			event(game, other.player, "goal"),
			event(other.game, player, "goal"),
		],
	};
	news.onLive(update);
	// The same message again adds nothing, as its events are known by then, but it is reported
	// once more: hence 3 twice in what was heard.
	news.onLive(update);
	expect(news.realMatchEvents).toEqual([goal, shot, old]);
	news.onLive({ removedEvents: [old.id] });
	expect(news.realMatchEvents).toEqual([goal, shot]);
	expect(heard).toEqual([1, 3, 3, 2]);
});

test("a long break and another round ask afresh; a failure keeps what is there", async () => {
	const report = vi.spyOn(console, "error").mockImplementation(() => {});
	// Gives console.error back even if an expectation fails.
	onTestFinished(() => report.mockRestore());
	const { game, gameweek, player } = round();
	const { heard, news } = await show(gameweek, [event(game, player, "goal")]);
	load.mockRejectedValue({ error: "server.failed" });
	emitter.emit("socket:reload");
	await frames(4);
	expect(load.mock.lastCall?.[0]).toEqual({
		gameweek_id: gameweek.id,
		$reload: true,
	});
	// The failed load reports the list it has kept, so one event is told a second time.
	expect(heard).toEqual([1, 1]);
	// The load for this round is rejected too, so the empty rows come from gameweekChange, which
	// drops the old events before it asks.
	news.gameweek = round().gameweek;
	await frames(4);
	expect(rows(news)).toEqual([]);
});

// In "heat1_rank" the part before the underscore is the key. In "sprint_rank" the rank stands
// after it, so the whole type stays, while "rank4" has it in front and becomes the ordinal text.
// Other sports keep their type as it is.
test.each([
	["cc_ski", "heat1_rank", "heat1"],
	["cc_ski", "time0_rank", "time0"],
	["cc_ski", "top10_rank", "top10"],
	["cc_ski", "sprint_rank", "sprint_rank"],
	["cc_ski", "rank4", "rank_ordinal"],
	["cc_ski", "finished", "finished"],
	["football", "rank4", "rank4"],
] as const)("in %s %s is told by %s", (sport, mainType, key) => {
	expect(textKey(mainType, sport)).toBe(key);
});
