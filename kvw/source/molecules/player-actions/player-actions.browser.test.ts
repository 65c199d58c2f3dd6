/*
 * Opens the sheet of player actions through its service, over a football line-up made for each
 * test, and presses what it offers. The results are read from the line-up, from what the sheet was
 * closed with, and from focus and layout. Since the sheet hangs in the document and not in a
 * test's own element, each helper looks for it again.
 */
import "../../lib/model/testing";
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import field from "../../../../sandbox/texts/en/field.json";
import player_actions from "../../../../sandbox/texts/en/player_actions.json";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { lineUp } from "../../lib/testing/line-up";
import type { FantasyPlayer, Gameweek } from "../../models";
import { focusedElement } from "../../services/overlays/focus";
import { notify } from "../../services/overlays/notify";
import playerActions from "../../services/player-actions";

beforeAll(() => useTexts({ field, player_actions }));
// The toast's test changes the size of the window, so each test sets it anew.
beforeEach(() => page.viewport(390, 800));

const sheet = () => document.querySelector("kv-player-actions");

const all = (selector: string) => [
	...(sheet()?.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];

/** Names of the actions that are offered. */
const offered = () =>
	all(".actions button").map(({ textContent }) => textContent?.trim());

/**
 * Looks at the end of the text, because some buttons begin with a badge: "CMake captain" is found
 * by "Make captain", while "VCMake vice captain" isn't. Without a match nothing is pressed.
 */
const press = async (text: string) => {
	all("button")
		.find(({ textContent }) => textContent?.endsWith(text))
		?.click();
	await frames();
};

/**
 * Being async, it settles only when the promise it returns does: that is when the sheet closes,
 * not when it has opened.
 */
async function open(gameweek: Gameweek, player?: FantasyPlayer, trades = true) {
	const { tournament } = gameweek;
	const fantasyPlayer =
		player ?? (gameweek.fantasyPlayers?.[0] as FantasyPlayer);
	const closed = playerActions({ fantasyPlayer, gameweek, tournament, trades });
	await frames(3);
	return closed;
}

/** Opens the sheet, and gives what it is closed with. */
const opened = async (
	gameweek: Gameweek,
	player?: FantasyPlayer,
	trades?: boolean,
) => {
	const closed = vi.fn();
	// Not awaited, since that would wait for a closing that the test has yet to bring about. The
	// spy gets the closing data later.
	open(gameweek, player, trades).then(closed);
	await frames(4);
	return closed;
};

/**
 * Gives undefined for a free place, in spite of the cast.
 */
const at = ({ fantasyPlayers = [] }: Gameweek, place: string) =>
	fantasyPlayers.find(
		({ benchPosition }) => benchPosition === place,
	) as FantasyPlayer;

test.each([
	[
		"a player on the field",
		{ captains: 2, substitutes: 1 },
		3,
		true,
		"Cancel Exchange Bench CMake captain Take out VCMake vice captain",
	],
	[
		"the captain",
		{ captains: 1, substitutes: 1 },
		2,
		true,
		"Cancel Exchange Bench Take out",
	],
	[
		"a goalkeeper without a place on the bench",
		{ captains: 1, substitutes: 1 },
		0,
		true,
		"Cancel Exchange CMake captain Take out",
	],
	["somebody who only plays", {}, 1, false, "Cancel CMake captain Take out"],
	[
		"a substitute",
		{ captains: 2, substitutes: 1 },
		11,
		true,
		"Cancel Exchange Bench Take out",
	],
])("%s has his actions", async (_, terms, number, trades, actions) => {
	// The number is a place in the line-up's list: 0 is the goalkeeper and 11 the substitute. The
	// goalkeeper has no "Bench", as the one place there isn't for goalkeepers and he can't go
	// anywhere else.
	const gameweek = lineUp("football", terms);
	const closed = await opened(
		gameweek,
		gameweek.fantasyPlayers?.[number],
		trades,
	);
	expect(offered().join(" ")).toBe(actions);
	await press("Cancel");
	expect(closed.mock.lastCall?.[0]).toMatchObject({ action: "close" });
	expect(sheet()).toBeNull();
});

test("it lies above the page until Escape, and gives the focus back", async () => {
	const opener = await place("<button>Marín</button>");
	opener.focus();
	const closed = await opened(lineUp("football", { substitutes: 1 }));
	const main = opener.parentElement as HTMLElement;
	// The layer makes the page inert, and the sheet blurs it; closing has to undo both, or the
	// page would stay dead.
	expect([main.inert, main.style.filter]).toEqual([true, "blur(2px)"]);
	await expectAccessible(sheet() as Element);
	await userEvent.keyboard("{Escape}");
	await frames();
	expect(closed).toHaveBeenCalledTimes(1);
	expect([main.inert, main.style.filter, document.activeElement]).toEqual([
		false,
		"",
		opener,
	]);
});

test("an exchange tells which position is free, and captaincies go from one to the other", async () => {
	const gameweek = lineUp("football", { captains: 2 });
	const { captain, viceCaptain } = gameweek;
	await opened(gameweek, viceCaptain);
	await press("Make captain");
	// The vice captain moves up and leaves his old office empty; the former captain doesn't slip
	// into it by himself.
	expect([gameweek.captain, gameweek.viceCaptain]).toEqual([
		viceCaptain,
		undefined,
	]);
	await opened(gameweek, captain);
	await press("Make vice captain");
	expect(gameweek.viceCaptain).toBe(captain);

	const closed = await opened(gameweek, captain);
	await press("Exchange");
	// The position is read before the player is removed, so the caller knows which one to fill.
	expect(closed.mock.lastCall?.[0]).toMatchObject({
		action: "trade",
		position: "defender",
	});
	expect(gameweek.fantasyPlayers).not.toContain(captain);
});

test("on the bench players change places, and free places are taken", async () => {
	const gameweek = lineUp("football", { captains: 1, substitutes: 2 });
	const captain = gameweek.captain as FantasyPlayer;
	const [first, second] = ["sub1", "sub2"].map((slot) => at(gameweek, slot));
	// The numbers are noted beforehand, because a swap exchanges the players between the records:
	// `captain`, `first` and `second` go on standing for their places.
	const ids = [captain, first, second].map((one) => one?.realPlayerId);
	await opened(gameweek, captain);
	await press("Bench");
	all(".candidates kv-player")[1]?.click();
	// The second candidate is the one at "sub2". He takes over the captain's record and with it
	// the captaincy, and the captain sits on the bench.
	expect(
		[gameweek.captain, at(gameweek, "sub2")].map((one) => one?.realPlayerId),
	).toEqual([ids[2], ids[0]]);
	await press("Done");

	// A substitute comes in for anybody but the goalkeeper, or changes with another one.
	await opened(gameweek, first);
	await press("Bench");
	// Ten on the field without the goalkeeper, and the other substitute.
	expect(all(".candidates kv-player")).toHaveLength(11);
	all(".candidates kv-player").at(-1)?.click();
	expect(at(gameweek, "sub2").realPlayerId).toBe(ids[1]);
	// Those on the field are sorted by position, so without the goalkeeper the first is a
	// defender, who now goes to "sub1".
	all(".candidates kv-player")[0]?.click();
	expect(at(gameweek, "sub1").position).toBe("defender");
	at(gameweek, "sub2").remove();
	// The player was removed behind the sheet's back, so it has to be told to draw the free place.
	sheet()?.render();
	await frames();
	// Read before the press, as the move to the free place may change the record.
	const { realPlayerId } = first as FantasyPlayer;
	all(".slot")[0]?.click();
	expect(at(gameweek, "sub2").realPlayerId).toBe(realPlayerId);
	// After a move to a free place the sheet stays for 300 ms before it closes by itself.
	await vi.waitFor(() => expect(sheet()).toBeNull());
});

test("who presses again or goes on before the next frame gets what he wants", async () => {
	const gameweek = lineUp("football", { captains: 1, substitutes: 2 });
	await opened(gameweek, gameweek.captain);
	const [bench] = all(".actions .bench");
	bench?.click();
	// Both presses come before a render, so the second still hits the button of the first view; it
	// must not switch back.
	bench?.click();
	await frames();
	expect(sheet()?.showBench).toBe(true);

	const [partner] = all(".candidates kv-player");
	const [done] = all(".done");
	partner?.focus();
	partner?.click();
	// The focus moves on before the render that follows the swap; that render must not fetch it
	// back to the partner's card.
	done?.focus();
	await frames();
	expect(focusedElement()).toBe(done);
	done?.click();
});

test("a double tap on his card doesn't take him out, and one on a partner changes places once", async () => {
	const gameweek = lineUp("football", { substitutes: 1 });
	const substitute = at(gameweek, "sub1");
	const { realPlayerId } = substitute;
	// With `detail` 1 each click claims to be the first of its kind, so a double tap can't be told
	// by the browser's count.
	const tap = (target: Element | undefined) =>
		target?.dispatchEvent(
			new MouseEvent("click", { bubbles: true, composed: true, detail: 1 }),
		);
	// Stands for the first tap, on the card that opens the sheet. The second one then lands on a
	// button that has just appeared under the finger.
	tap(document.body);
	await opened(gameweek, substitute);
	tap(all(".remove")[0]);
	expect(at(gameweek, "sub1")).toBe(substitute);

	await press("Bench");
	await userEvent.dblClick(all(".candidates kv-player")[1] as HTMLElement);
	// Two swaps would cancel each other out and bring the same player back.
	expect(at(gameweek, "sub1").realPlayerId).not.toBe(realPlayerId);
	await press("Done");
});

test.each([
	[390, 844],
	[740, 600],
	[667, 375],
	[844, 390],
])("a long toast leaves it free at %i × %i px", async (width, height) => {
	await page.viewport(width, height);
	const toast = notify("Two players of this line-up have left. ".repeat(12));
	const gameweek = lineUp("football", { captains: 2, substitutes: 1 });
	await opened(gameweek, gameweek.fantasyPlayers?.[1]);
	/** What a finger can't press, wherever people scroll to. */
	const covered = async () => {
		// Toast and sheet may still be sliding in, and positions measured on the way would be
		// wrong.
		const moves = [toast, sheet()].flatMap(
			(one) => one?.shadowRoot?.getAnimations() ?? [],
		);
		await Promise.all(moves.map(({ finished }) => finished));
		// The view that isn't shown is inert and can't be pressed anyway, so it is left out.
		return all(".view:not([inert]) :is(button, kv-player)").filter((target) => {
			target.scrollIntoView({ block: "nearest" });
			const { left, right, top, bottom } = target.getBoundingClientRect();
			const middle = [(left + right) / 2, (top + bottom) / 2] as const;
			// For a point within a shadow root the document names the host. Anything but the sheet
			// there, such as the toast, or null for a point outside the window, counts as covered.
			return document.elementFromPoint(...middle) !== sheet();
		});
	};
	expect(await covered()).toEqual([]);
	await press("Bench");
	expect(await covered()).toEqual([]);
	await press("Done");
	// Otherwise the toast would still lie there in the next case.
	toast.remove();
});
