/*
 * Draws player cards in a browser on top of made-up gameweeks and checks what can be seen, heard
 * and pressed. lineUp and entry supply the gameweek, pick a player in it, and show places a card
 * that finds its records by id. Many tests change a record afterwards and wait for frames before
 * reading, as the card is redrawn later and not at once. The context given to show matters
 * throughout, since it decides on prices, marks and labels.
 */
import "../../lib/model/testing";
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { SportName } from "../../../../kelvane-rules";
import player from "../../../../sandbox/texts/en/player.json";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { entry, pick } from "../../lib/testing/entry";
import { lineUp } from "../../lib/testing/line-up";
import {
	FantasyPlayer,
	type Gameweek,
	GameweekSubstitution,
	RealMatch,
	RealPlayer,
	RealPlayerMatchStat,
	RealTeamMembership,
} from "../../models";
import { config } from "../../services/config";
import type { Player } from "./player";
import "./player";

beforeAll(() => useTexts({ player }));
// Some tests below switch to a phone's width, so each one starts again from the wide view.
beforeEach(() => page.viewport(1280, 800));

/**
 * Player, gameweek and tournament go in as ids, so the records have to exist beforehand. `looks`
 * is raw markup for further attributes, mostly the context.
 */
const show = (gameweek: Gameweek, fantasyPlayer: FantasyPlayer, looks = "") =>
	place<Player>(
		`<kv-player player="${fantasyPlayer.id}" gameweek="${gameweek.id}" tournament="${gameweek.tournament?.id}" ${looks}></kv-player>`,
	);

const inner = (card: Player, selector: string) =>
	card.shadowRoot?.querySelector<HTMLElement>(selector);

/**
 * Line breaks and runs of spaces become one space, so that expectations don't hang on the layout.
 * A missing element gives undefined, an empty one "", and the tests tell these apart.
 */
const text = (card: Player, selector: string) =>
	// biome-ignore lint/performance/useDomNodeTextContent: only what can be seen counts
	inner(card, selector)?.innerText.replace(/\s+/g, " ").trim();

/**
 * One listener serves all the names, so its count is the sum over them. Expecting it not to be
 * called covers them all at once.
 */
const heard = (target: EventTarget, ...names: string[]) => {
	const listener = vi.fn();
	for (const name of names) target.addEventListener(name, listener);
	return listener;
};

/** Who did what: points and minutes. */
type Figures = readonly [points: number, minutes: number];

// In football the captain's 6 points become 12. If he has no minutes the vice captain is doubled
// instead, 4 to 8, and if neither has any, nobody is. In curling the captain gets half on top: 6
// becomes 9 and 2.3 becomes 3.45.
test.each<[SportName, Figures, Figures, number, number]>([
	["football", [6, 90], [4, 90], 12, 4],
	["football", [6, 0], [4, 90], 6, 8],
	["football", [6, 0], [4, 0], 6, 4],
	["curling", [6, 10], [4, 10], 9, 4],
	["curling", [2.3, 10], [0, 0], 3.45, 0],
])(
	"%s: a captain with %j and a vice captain with %j show %d and %d",
	async (sport, captain, vice, points, vicePoints) => {
		const gameweek = lineUp(sport, { captains: 2, picks: 3, hasStarted: true });
		const play = (
			one: FantasyPlayer | undefined,
			[points, minutes]: Figures,
		) => {
			const [stat] = RealPlayerMatchStat.all.filter(
				({ realPlayerId }) => realPlayerId === one?.realPlayerId,
			);
			// The record holds points times the gameweek's factor, while the expected figures are
			// without it, so the card has to take it out again. Should no record be found,
			// Object.assign throws on undefined and the test ends here.
			Object.assign(stat as object, {
				totalPoints: points * gameweek.factor,
				minutesPlayed: minutes,
			});
			return show(gameweek, one as FantasyPlayer, 'context="show"');
		};
		const cards = [
			await play(gameweek.captain, captain),
			await play(gameweek.viceCaptain, vice),
		];
		// The vice captain's record is changed only after the captain's card stands, so both are
		// read once everything has settled.
		await frames();
		expect(cards.map((card) => card.points)).toEqual([points, vicePoints]);
		expect(text(cards[0] as Player, ".kvs-field_player_score")).toContain(
			String(points),
		);
	},
);

// No score yet is shown as 0 rather than left blank, and 3600 has no separator for thousands.
test.each([
	[undefined, "0"],
	[3600, "3600"],
])("a horse's total of %s shows as %s", async (score, shown) => {
	const gameweek = lineUp("horses", { picks: 1, hasStarted: true });
	const horse = gameweek.fantasyPlayers?.[0] as FantasyPlayer;
	Object.assign(horse, { score });
	const card = await show(gameweek, horse, 'context="show"');
	expect(text(card, ".total")).toBe(shown);
});

test("live news are his that tell of his match, or for a vice captain of the captain's", async () => {
	const gameweek = lineUp("football", { captains: 2, hasStarted: true });
	const { captain, fantasyPlayers = [], viceCaptain } = gameweek;
	const statOf = (one?: FantasyPlayer) =>
		RealPlayerMatchStat.all.filter(
			({ realPlayerId }) => realPlayerId === one?.realPlayerId,
		);
	// Looks for someone whose team's first match isn't the captain's; a team mate or opponent of
	// the captain would be concerned by the same news.
	const other = fantasyPlayers.find(
		({ realTeamId }) =>
			gameweek.matches[realTeamId]?.[0] !== statOf(captain)[0]?.realMatch,
	);
	// Asks the card twice, first with the player's own record and then with the captain's, which
	// gives the pairs expected below.
	const concerns = async (one: FantasyPlayer | undefined) => {
		const card = await show(gameweek, one as FantasyPlayer, 'context="show"');
		return [one, captain].map((told) =>
			card.onLive({ realPlayerMatchStats: statOf(told) }),
		);
	};
	// A vice captain's points depend on whether the captain plays, so the captain's news concern
	// him even though the other player's card ignores them.
	expect(await concerns(viceCaptain)).toEqual([true, true]);
	expect(await concerns(other)).toEqual([true, false]);
});

test("after an automatic substitution two players stand in each other's place", async () => {
	const gameweek = entry();
	const regular = pick(gameweek);
	const keeper = pick(gameweek, { benchPosition: "sub_goalkeeper" });
	const substitute = pick(gameweek, { benchPosition: "sub1" });
	// Created before the cards are placed, so that they show the exchange from the start.
	GameweekSubstitution.create({
		gameweekId: gameweek.id,
		inPlayerId: substitute.id,
		outPlayerId: regular.id,
	});
	const labels = [];
	for (const one of [regular, keeper, substitute]) {
		const card = await show(gameweek, one, 'context="show"');
		labels.push(text(card, ".bench-label"));
	}
	// The regular player who went out carries the label of the first substitute, and the one who
	// came in has none. The goalkeeper took no part in the exchange and keeps his.
	expect(labels).toEqual(["1st", "Goalie", undefined]);
});

// A new team pays today's price. When editing, a player bought at 8 and now at 8.3 is shown at
// 8.1, so only part of the gain counts, while a fall to 7.7 counts in full.
test.each([
	["new", 8.3, 8, "8.3M"],
	["edit", 8.3, 8, "8.1M"],
	["edit", 7.7, 8, "7.7M"],
])(
	"in the context %s, at %d now and %d then, he costs %s",
	async (context, price, paid, cost) => {
		const gameweek = entry();
		const own = pick(gameweek, { price, paid });
		const card = await show(gameweek, own, `context="${context}"`);
		expect(text(card, ".price")).toBe(cost);
	},
);

test.each<[SportName, string]>([
	["football", "Wexham Rovers: WEX – BOR"],
	["curling", "WEX"],
	["golf", ""],
])("a player of %s plays %j", async (sport, match) => {
	const gameweek = lineUp(sport, { picks: 1 });
	const [first] = gameweek.fantasyPlayers ?? [];
	const card = await show(gameweek, first as FantasyPlayer, 'context="edit"');
	expect(text(card, ".match") ?? "").toBe(match);
	if (!match) return;
	// Leaves each match with only its first team, as when the opponent isn't known yet.
	for (const one of gameweek.realMatches)
		Object.assign(one, { realTeamIds: one.realTeamIds?.slice(0, 1) });
	RealMatch.resolve({
		realMatches: gameweek.realMatches.map(({ id }) => ({ id })),
	});
	card.render();
	await frames();
	// The unknown opponent is shown as ???. The text for curling has no BOR in it, so nothing is
	// replaced and "WEX" must stay.
	expect(text(card, ".match")).toBe(match.replace("BOR", "???"));
});

test("captaincy goes round by tap and by key, and each counts once", async () => {
	const gameweek = entry({ captains: 2 });
	const lineUp = gameweek.fantasyPlayerCollection as { captains?: number };
	lineUp.captains = 2;
	const one = pick(gameweek);
	const other = pick(gameweek, { captaincy: "captain" });
	const card = await show(gameweek, one, 'context="edit"');
	// Listens at the body, so the card's event has to travel out of the shadow root to be counted.
	// "tap" and the click on the host below go to the same listener, and any of them would spoil
	// the count.
	const changed = heard(document.body, "captain:fantasy-player", "tap");
	card.addEventListener("click", () => changed("the host's own click"));
	const mark = () => inner(card, ".kvs-player_rank") as HTMLElement;

	// A finger brings both.
	mark().dispatchEvent(
		new TouchEvent("touchend", { bubbles: true, cancelable: true }),
	);
	mark().click();
	mark().click();
	await frames();
	// With one captain already there, the next step is vice captain. Touch and first click
	// together must not take two steps, nor may the quick second click.
	expect([one.captaincy, mark().textContent]).toEqual(["vice_captain", "VC"]);
	mark().focus();
	await userEvent.keyboard("{Enter}");
	expect(one.captaincy).toBe("non_captain");
	// One change by pointer and one by key. As the listener is shared, this also shows that no tap
	// and no click reached the host.
	expect(changed).toHaveBeenCalledTimes(2);
	expect(changed.mock.lastCall?.[0]).toMatchObject({ fantasyPlayer: one });

	// Only those who have a captaincy show it while they play, and it stays.
	const marks = [];
	// By now `one` has lost his captaincy and `other` is still captain. toggleCaptain is called
	// directly and must change neither in the context "show".
	for (const player of [one, other]) {
		const shown = await show(gameweek, player, 'context="show"');
		shown.toggleCaptain();
		marks.push(text(shown, ".kvs-player_rank"));
	}
	expect(marks).toEqual([undefined, "C"]);
});

test("nobody becomes captain on the bench, and whoever is can lose it", async () => {
	const gameweek = entry({ captains: 2 });
	const lineUp = gameweek.fantasyPlayerCollection as { captains?: number };
	lineUp.captains = 2;
	const bench = { benchPosition: "sub1" } as const;
	const other = await show(gameweek, pick(gameweek, bench), 'context="new"');
	// The mark is missing altogether, so there is nothing to press that could make him captain.
	expect(inner(other, ".kvs-player_rank")).toBeNull();
	const captain = pick(gameweek, { ...bench, captaincy: "captain" });
	const card = await show(gameweek, captain, 'context="new"');
	inner(card, ".kvs-player_rank")?.click();
	await frames();
	expect(captain.captaincy).toBe("non_captain");
	// Having lost the captaincy he is like anyone else on the bench, and the mark goes with it.
	expect(inner(card, ".kvs-player_rank")).toBeNull();
});

test("its controls ask the host, by pointer and by key", async () => {
	const gameweek = lineUp("football", { picks: 1 });
	const [own] = gameweek.fantasyPlayers ?? [];
	const card = await show(gameweek, own as FantasyPlayer, 'context="edit"');
	await expectAccessible(card);
	// Counts what reaches the card itself; the controls below must handle their own presses
	// without letting them through.
	const clicked = heard(card, "click", "mousedown");
	const profile = heard(card, "show:real-player");
	inner(card, ".info")?.click();
	expect(profile.mock.lastCall?.[0]).toMatchObject({
		realPlayer: own?.realPlayer,
		season: own?.season,
	});
	// toMatchObject ignores additional properties, so the absence of a round needs a check of its
	// own.
	expect(profile.mock.lastCall?.[0]).not.toHaveProperty("round");

	const removal = heard(card, "remove:fantasy-player");
	const cross = inner(card, ".remove") as HTMLElement;
	// A press that reached the card would begin to drag it.
	await userEvent.click(cross);
	expect(removal).toHaveBeenCalledTimes(1);
	cross.focus();
	// The cross must answer to the space bar as a button does, and ask for the removal once more.
	await userEvent.keyboard(" ");
	expect(removal).toHaveBeenCalledTimes(2);
	expect(clicked).not.toHaveBeenCalled();

	const match = heard(card, "show:real-player-match");
	inner(card, ".name")?.focus();
	await userEvent.keyboard("{Enter}");
	expect(match.mock.lastCall?.[0]).toMatchObject({
		player: own,
		gameweek,
		bonus: 0,
	});
	// Unlike the profile and the cross, the name does let its activation through to the card, as a
	// single event.
	expect(clicked).toHaveBeenCalledTimes(1);
	card.remove();
	expect(card.isConnected).toBe(false);
});

test("it follows the player's records, and his brief name where that is set", async () => {
	const gameweek = entry({ captains: 1 });
	const own = pick(gameweek, { name: "Marín" });
	const card = await show(gameweek, own, 'context="edit"');
	// The first name is there to be heard.
	expect(text(card, ".name")).toBe("José Marín");
	// The setting is switched before the captaincy, and one wait has to bring out both the brief
	// name and the mark.
	config.realPlayerBriefNames = true;
	own.captaincy = "captain";
	await frames();
	expect(text(card, ".name")).toBe("J. Marín");
	expect(text(card, ".kvs-player_rank")).toBe("C");
	// config is shared by the tests of this file, so the full names are put back for those that
	// follow.
	config.realPlayerBriefNames = false;

	// Has no real player behind it; the card must still be drawn, with nothing in it.
	const unknown = FantasyPlayer.create({ benchPosition: "field" });
	const empty = await show(gameweek, unknown);
	expect(text(empty, ".kvs-player")).toBe("");
});

test("a player whose membership comes later shows then", async () => {
	const gameweek = entry();
	const { id: realPlayerId } = RealPlayer.create({ id: 1, lastName: "Koné" });
	// Borrows the team of another player, so that the membership made later points to a team that
	// exists.
	const { realTeamId } = pick(gameweek);
	const own = FantasyPlayer.create({
		realPlayerId,
		realTeamId,
		benchPosition: "field",
	});
	const card = await show(gameweek, own, 'context="composed"');
	expect(text(card, ".kvs-player")).toBe("");
	// Joins player and team, and nothing else is touched: the card has to notice the new record
	// and draw itself without being asked.
	RealTeamMembership.create({ id: 1, realPlayerId, realTeamId });
	await frames();
	expect(text(card, ".name")).toBe("Koné");
});

test("while a team is built everybody has a mark, on a phone, too", async () => {
	await page.viewport(390, 800);
	const gameweek = entry();
	const card = await show(gameweek, pick(gameweek), 'context="new"');
	const mark = inner(card, ".non_captain");
	// The mark is visible but holds no text, so visibility is asked of the element and can't be
	// read from innerText.
	expect(mark?.checkVisibility()).toBe(true);
	expect(text(card, ".non_captain")).toBe("");
});

// What leads to the profile differs with the width: the strip on a phone, the info control on a
// wide screen.
test.each([
	[390, ".info-strip"],
	[1280, ".info"],
])(
	"at %i px a finger finds what leads to his profile",
	async (width, selector) => {
		await page.viewport(width, 800);
		const gameweek = entry();
		const card = await show(gameweek, pick(gameweek), 'context="edit"');
		const strip = inner(card, selector) as HTMLElement;
		// The area to be touched is larger than what is seen, as it is laid out by the ::after of
		// the element; the element's own size would say too little.
		const target = getComputedStyle(strip, "::after");
		const sizes = [target.width, target.height].map(Number.parseFloat);
		// The smaller side must be at least 44 pixels, so a long but thin area fails. A size
		// without a number, such as "auto", becomes NaN and fails as well.
		expect(Math.min(...sizes)).toBeGreaterThanOrEqual(44);
	},
);
