/*
 * Runs the player profile in a real page against a faked server and reads the result from its
 * shadow root. Each test sets the replies with answer, places the element through show or place,
 * and waits with settled before it reads. The replies are built by facts, whose prices differ by
 * season, so that a figure on the page tells which season and round it came from. The requests the
 * server has recorded show what was asked, and how often.
 */
import "../../lib/model/testing";
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import failure from "../../../../sandbox/texts/en/failure.json";
import modal from "../../../../sandbox/texts/en/modal.json";
import texts from "../../../../sandbox/texts/en/player_profile.json";
import sport_rules from "../../../../sandbox/texts/en/sport_rules.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { RealPlayer } from "../../models/real-player";
import { User } from "../../models/user";
import type { PlayerProfile } from "./player-profile";
import "./player-profile";

const LEAGUE = 71;
const CUP = 72;

// The test's server has no icons.
beforeEach(() => {
	vi.spyOn(console, "warn").mockImplementation(() => {});
});
beforeAll(() =>
	useTexts({ failure, modal, player_profile: texts, sport_rules }),
);

const season = (id: number) => ({
	id,
	leagueId: id,
	season: `season ${id}`,
	lastRound: 2,
	nextMatchId: null,
});

/** What the server tells of a player: three rounds at rising prices, from the given one on. */
const facts = (
	seasonId: number,
	price: number,
	gameType = "football",
	position = "defender",
) => ({
	realPlayer: { id: 12, firstName: "Odin", lastName: "Fjelmark" },
	realTeamMembership: {
		id: seasonId,
		realPlayerId: 12,
		realTeamId: 5,
		seasonId,
		position,
		totalPoints: 22,
		form: 6,
		selectedBy: 0.1234,
	},
	realTeams: [{ id: 5, uid: "5", name: "Sweden" }],
	seasons: [season(LEAGUE), season(CUP)],
	leagues: [LEAGUE, CUP].map((id) => ({ id, uid: `${id}`, gameType })),
	gameweekPrices: [1, 2, 3].map((gameweek) => ({
		id: seasonId * 10 + gameweek,
		realPlayerId: 12,
		seasonId,
		gameweek,
		price: price + gameweek,
	})),
});

interface Answers {
	user?: object;
	whiteLabel?: string;
	player?: (season: number) => object;
}

/**
 * Counts on across the tests, so that no two answers give the same label id to different brand
 * names.
 */
let labels = 1;

/**
 * Replaces the server's replies from now on and forgets the requests recorded so far. A test can
 * call it again halfway to let the next load fail or succeed.
 */
function answer({ user, whiteLabel = "kelvane", player }: Answers = {}) {
	server.requests.length = 0;
	server.reply = ({ url }) => {
		// Without season_id in the address this is Number(null), which is 0.
		const id = Number(
			new URL(url, location.href).searchParams.get("season_id"),
		);
		// The league costs 6, 7 and 8 in its rounds 1 to 3, the cup 21, 22 and 23, so no price
		// occurs in both.
		if (url.includes("/real_players/12"))
			return player?.(id) ?? facts(id, id === CUP ? 20 : 5);
		if (url.includes("/users/@me"))
			return { user, whiteLabel: { id: labels++, name: whiteLabel } };
		return {};
	};
}

/**
 * The caches are emptied first, or an answer from an earlier test could stand in for the new one.
 * The replies must be set before the element is placed, because it starts to load as soon as it is
 * attached.
 */
async function show(answers?: Answers): Promise<PlayerProfile> {
	RealPlayer.clearHTTPCache();
	User.clearHTTPCache();
	answer(answers);
	const profile = await place<PlayerProfile>(
		`<kv-player-profile player="12" season="${LEAGUE}" round="1"></kv-player-profile>`,
	);
	await settled(profile);
	return profile;
}

const settled = async (profile: PlayerProfile) => {
	// A season just chosen may not have begun to load yet, and isLoading would still be false from
	// the load before. The frames after the poll leave time for the render that follows the end of
	// loading.
	await frames();
	await expect.poll(() => profile.isLoading).toBe(false);
	await frames();
};

const all = ({ shadowRoot }: Element, selector: string) => [
	...(shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];
const read = (profile: Element, selector: string) =>
	all(profile, selector).map(({ textContent }) => textContent);
const asked = (method: string, path: string) =>
	server.requests.filter(
		(sent) => sent.method === method && sent.url.includes(path),
	);

test("each season has its own prices, and is asked for once", async () => {
	const profile = await show();
	// Opened at round 1, where the league's price is 5 + 1.
	expect(read(profile, ".now dd")).toEqual(["6.0M"]);
	profile.setHistoryOpen(true);
	const line = () =>
		profile.shadowRoot
			?.querySelector("kv-multi-line-graph")
			?.shadowRoot?.querySelector("svg")?.ariaLabel;
	await expect.poll(line).toBe("GW 1: 6M, GW 2: 7M, GW 3: 8M");
	await expectAccessible(profile);

	// Choosing a season also drops the round, so the price comes from the cup's current round, 2:
	// 20 + 2 = 22.
	profile.chooseSeason(String(CUP));
	await settled(profile);
	// The round that it was opened with was one of the other season.
	expect(read(profile, ".now dd")).toEqual(["22.0M"]);
	await expect.poll(line).toBe("GW 1: 21M, GW 2: 22M, GW 3: 23M");
	expect(
		asked("GET", "/real_players").map(({ url }) => new URL(url).search),
	).toEqual([`?season_id=${LEAGUE}`, `?season_id=${CUP}`]);
});

// The fourth value is the second figure of the score line: horses show the share of users who
// picked them, 0.1234 as 12.34%, and the other two show form. Horses have no team name, and golf
// has no paragraph for position and team at all.
test.each([
	["football", "defender", ["DEF", "Sweden"], "Form 6.0"],
	["horses", "rider", ["DRV"], "Picked by 12.34%"],
	["golf", "player", [], "Form 6.0"],
])("who is who in %s", async (sport, position, place, figure) => {
	const profile = await show({ player: (id) => facts(id, 5, sport, position) });
	const line = all(profile, ".person p")[0]?.childNodes ?? [];
	expect([...line].map(({ textContent }) => textContent)).toEqual(place);
	expect(
		all(profile, ".score-line > div").map((one) =>
			[...one.children].map(({ textContent }) => textContent).join(" "),
		),
	).toEqual(["Points 22", figure]);
});

// The facts hold round prices in all three cases. The second brand hides their box but keeps the
// history, the third shows the box without the history.
test.each([
	["kelvane", ["Round price"], 1],
	["deviridov", [], 1],
	["velmara", ["Round price"], 0],
])("%s tells of %o", async (whiteLabel, prices, histories) => {
	const profile = await show({ whiteLabel });
	expect(read(profile, ".now dt")).toEqual(prices);
	expect(all(profile, "kv-accordion")).toHaveLength(histories);
});

test("no season's figures stand under the name of one that could not be loaded", async () => {
	vi.spyOn(console, "error").mockImplementation(() => {});
	const profile = await show();
	// The league is already on the page when the cup fails, so its content has to disappear.
	answer({ player: () => new Response(null, { status: 500 }) });
	profile.chooseSeason(String(CUP));
	await settled(profile);
	expect(all(profile, ".content")).toEqual([]);

	RealPlayer.clearHTTPCache();
	answer();
	all(profile, ".failure kv-button")[0]?.click();
	await settled(profile);
	// The retry is still about the cup, the season chosen before the failure.
	expect(read(profile, ".now dd")).toEqual(["22.0M"]);
});

test("without a season it is about the one that the server answers with", async () => {
	RealPlayer.clearHTTPCache();
	// No season is asked for, so id is 0 and the reply falls back to the cup. The profile then
	// takes its season from the membership in the answer.
	answer({ player: (id) => facts(id || CUP, 20) });
	const profile = await place<PlayerProfile>(
		`<kv-player-profile player="12"></kv-player-profile>`,
	);
	await settled(profile);
	expect(profile.shownSeason?.id).toBe(CUP);
	expect(read(profile, ".title")).toEqual(["Odin Fjelmark"]);
});

test("an answer that tells nothing is no empty dialog, and is asked for again", async () => {
	const profile = await show({ player: () => ({}) });
	expect(read(profile, ".failure").join()).toContain(texts.failed);
	// The empty answer came with a good status and may be cached. Only because the retry clears
	// the cache does this new reply get through.
	answer();
	all(profile, ".failure kv-button")[0]?.click();
	await settled(profile);
	expect(read(profile, ".title")).toEqual(["Odin Fjelmark"]);
});

test("a star is set once, however often it is pressed, and not by guests", async () => {
	const guest = await show();
	expect(all(guest, ".favourite")).toEqual([]);

	// show has emptied the user cache, so this second profile learns of the user although the
	// first one was told of none.
	const profile = await show({ user: { id: 3, name: "marcus" } });
	const [button] = all(profile, ".favourite");
	// Both clicks come before the request can have ended. The second finds isMarking set and sends
	// nothing.
	button?.click();
	button?.click();
	await expect.poll(() => profile.isMarking).toBe(false);
	expect(asked("POST", "/favourite_players").map(({ body }) => body)).toEqual([
		{ real_player_id: 12 },
	]);
});
