/*
 * Plays an operator's way through the pick'em editor in a browser: a season, a round, a match,
 * then players. The models' `load` methods are mocked and answer from one season of six matches,
 * of which only the current match has line-ups. `show` places a new element for each test and
 * returns helpers that click and then wait some frames, because the answers and the drawing come
 * later.
 */
import "../../lib/model/testing";
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import create_pickem_collection from "../../../../sandbox/texts/en/create_pickem_collection.json";
import edit_pickems from "../../../../sandbox/texts/en/edit_pickems.json";
import failure from "../../../../sandbox/texts/en/failure.json";
import type { Answer } from "../../lib/model";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { match, seasonOf } from "../../lib/testing/match";
import { RealMatch } from "../../models/real-match";
import { RealPlayer } from "../../models/real-player";
import { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import { RealTeamMembership } from "../../models/real-team-membership";
import { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import type { EditPickem } from "./edit-pickem";
import "./edit-pickem";

/** Two matches in each of three rounds, the second of which is played now. */
const matches = [1, 1, 2, 2, 3, 3].map((gameweek) =>
	match("football", { teams: ["Wexham Rovers", "Fjord FK"], gameweek }),
);
/**
 * Indexes 0 and 1 are round 1, 2 and 3 round 2, 4 and 5 round 3. The current match is thus the
 * second of its round, which a choice of simply the first would miss.
 */
const current = matches[3] as RealMatch;
const season = Object.assign(seasonOf("football"), {
	firstRound: 1,
	finalRound: 3,
	lastRound: 1,
	nextRound: 2,
	nextMatchId: current.id,
});

/**
 * The static `load` fetches a round's matches, and the one on the prototype, mocked below, a
 * single match's line-ups.
 */
const load = vi.spyOn(RealMatch, "load");
vi.spyOn(Season, "load").mockResolvedValue({ seasons: [season] } as Answer);
vi.spyOn(Tournament, "load").mockResolvedValue({});
// A plain function, not an arrow, because the answer is taken from the match that `load` is called
// on.
vi.spyOn(RealMatch.prototype, "load").mockImplementation(async function (
	this: RealMatch,
) {
	return { realPlayerMatchStats: this.realPlayerMatchStats };
});

/**
 * Without a round it answers with round 2, the current one, as is needed when only a season has
 * been chosen.
 */
const rounds = async ({ round = 2 }: { round?: number } = {}) => ({
	realMatches: matches.filter(({ gameweek }) => gameweek === round),
	season,
	currentGameweek: 2,
});

/**
 * Counts up so that each person gets an id of his own, which his player, membership and statistics
 * share.
 */
let ids = 330_000;

/** Puts somebody into the line-up of the current match. */
function enter(
	lastName: string,
	position: string,
	{ lineup = "confirmed", team = 0, isMember = true } = {},
) {
	const id = ids++;
	const shared = {
		id,
		realPlayerId: id,
		realTeamId: current.teams[team]?.id,
		seasonId: season.id,
		position,
	};
	RealPlayer.create({ id, firstName: "Jo", lastName });
	if (isMember) RealTeamMembership.create(shared);
	RealPlayerMatchStat.create({ ...shared, realMatchId: current.id, lineup });
}
// The forward is entered before the goalkeeper, so the order expected below shows that the line-up
// is sorted by position.
enter("Ré", "forward");
enter("Lind", "goalkeeper");
enter("Koné", "defender", { team: 1 });
// Without a membership there is no position to show, so only his name is expected.
enter("Aho", "midfielder", { lineup: "expected", isMember: false });
// The bench is not among the statuses offered, so he must not turn up in any list.
enter("Marín", "midfielder", { lineup: "bench" });

beforeAll(() => useTexts({ create_pickem_collection, edit_pickems, failure }));
beforeEach(async () => {
	await page.viewport(1280, 800);
	load.mockImplementation(rounds as typeof RealMatch.load);
});

async function show() {
	const element = await place<EditPickem>(`<kv-edit-pickem></kv-edit-pickem>`);
	await frames(4);
	const root = element.shadowRoot as ShadowRoot;
	const inside = (tag: string, selector: string) => [
		...(root
			.querySelector(tag)
			?.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
	];
	const chooseSeason = async () => {
		inside("kv-seasons-pane", ".season")[0]?.click();
		await frames(6);
	};
	const chooseRound = async (round: number) => {
		inside("kv-gameweeks", `[data-round="${round}"]`)[0]?.click();
		await frames(6);
	};
	const texts = (selector: string) =>
		Array.from(root.querySelectorAll(selector), (one) => one.textContent);
	return { element, root, inside, chooseSeason, chooseRound, texts };
}

test("from a season over a round to the players of a match, who fill the rows", async () => {
	const { element, root, chooseSeason, inside, texts } = await show();
	// Before a season is chosen, the headings of both statuses stand there, without players or the
	// card of matches.
	expect(texts(".status, .player, .matches")).toEqual([
		edit_pickems.confirmed,
		edit_pickems.expected,
	]);
	await chooseSeason();
	expect([element.round, element.match]).toEqual([2, current]);
	// The confirmed players come first, the home side before the away side, then the expected
	// ones.
	expect(texts(".lineup")).toEqual([
		"goalkeeperJo Lind",
		"forwardJo Ré",
		"defenderJo Koné",
		"Jo Aho",
	]);
	for (const name of root.querySelectorAll<HTMLElement>(".player"))
		name.click();
	await frames(3);
	expect(texts(".selected")).toHaveLength(4);
	expect(inside("kv-create-pickem-collection", "li")).toHaveLength(2);
	await expectAccessible(element);

	// The first button in the rows takes out Lind, who was clicked first, so three of the four
	// stay marked.
	inside("kv-create-pickem-collection", "li button")[0]?.click();
	await frames(3);
	expect(texts(".selected")).not.toContain("goalkeeperJo Lind");
	expect(texts(".selected")).toHaveLength(3);
});

test("a round begins with its match that is nearest to now", async () => {
	const { element, chooseRound, chooseSeason, texts } = await show();
	await chooseSeason();
	expect(texts(".empty")).toEqual([]);
	// Pairs of a round and an index in `matches`: the past round begins with its last match, 1,
	// the coming one with its first, 4, and the current one with the current match, 3.
	for (const [round, place] of [
		[1, 1],
		[3, 4],
		[2, 3],
	] as const) {
		await chooseRound(round);
		expect([element.round, element.match]).toEqual([round, matches[place]]);
		// Only the current match has line-ups.
		expect(texts(".empty")).toHaveLength(round === 2 ? 0 : 1);
	}
});

test("a match that is chosen meanwhile goes before a round on its way", async () => {
	const { element, chooseRound, chooseSeason, inside } = await show();
	await chooseSeason();
	// Holds back the answer for round 3 until a match of round 2 has been clicked.
	let answer = (_: unknown) => {};
	load.mockReturnValue(
		new Promise<unknown>((resolve) => {
			answer = resolve;
		}) as never,
	);
	await chooseRound(3);
	inside("kv-fixtures", "kv-match-status")[0]?.click();
	answer(await rounds({ round: 3 }));
	await frames(4);
	// The late answer changes nothing, and the marked round goes back from 3 to 2.
	expect([element.round, element.match]).toEqual([2, matches[2]]);
	expect(inside("kv-gameweeks", ".active")[0]?.dataset.round).toBe("2");
});

test("a round that can't be loaded says so, and leaves the rest as it was", async () => {
	const { element, root, chooseRound, chooseSeason } = await show();
	await chooseSeason();
	load.mockRejectedValue({ code: 500 });
	await chooseRound(1);
	expect([element.round, element.match]).toEqual([2, current]);
	// The server works again before the retry, which must ask for round 1, the one that failed,
	// and not for the season's current round.
	load.mockImplementation(rounds as typeof RealMatch.load);
	root.querySelector<HTMLElement>(".failure kv-button")?.click();
	await frames(6);
	expect([element.round, element.match]).toEqual([1, matches[1]]);
});
