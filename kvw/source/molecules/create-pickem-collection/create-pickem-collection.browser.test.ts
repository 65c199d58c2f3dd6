/*
 * Fills the collection through the shared emitter, as the rest of the page would, and checks the
 * length of its rows and whether they can be saved. `withPlayers` places the element, sends it the
 * first players and spies on the message that hands the game on. The cases cover incomplete rows,
 * too few rows and one too many.
 */
import "../../lib/model/testing";
import { beforeAll, expect, onTestFinished, test, vi } from "vitest";
import create_pickem_collection from "../../../../sandbox/texts/en/create_pickem_collection.json";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { match } from "../../lib/testing/match";
import { RealPlayer } from "../../models/real-player";
import { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import emitter from "../../services/emitter";
import type { CreatePickemCollection } from "./create-pickem-collection";
import "./create-pickem-collection";

beforeAll(() => useTexts({ create_pickem_collection }));

const game = match("football", { teams: ["Wexham Rovers", "Fjord FK"] });
const players = Array.from({ length: 48 }, (_, index) => {
	const id = 320_000 + index;
	RealPlayer.create({ id, firstName: "Jo", lastName: `Lind ${index}` });
	return RealPlayerMatchStat.create({
		id,
		realPlayerId: id,
		realMatchId: game.id,
	});
});

async function withPlayers(count: number, type = "3way") {
	const element = await place<CreatePickemCollection>(
		`<kv-create-pickem-collection pickem-type="${type}"></kv-create-pickem-collection>`,
	);
	// The element listens only once it is attached, so the players are sent after it has been
	// placed.
	for (const player of players.slice(0, count))
		emitter.emit("pickem:addPlayer", { player });
	await frames();
	const save = vi.fn();
	emitter.on("pickem:saveTournament", save);
	// The emitter outlives the test, so the spy has to be taken off it.
	onTestFinished(() => void emitter.off("pickem:saveTournament", save));
	const find = (selector: string) =>
		element.shadowRoot?.querySelector<HTMLElement>(selector);
	return { element, find, save };
}

/** How long the rows are, and whether they can be saved. */
const state = ({ element, find }: Awaited<ReturnType<typeof withPlayers>>) => [
	element.playerRows.map(({ length }) => length),
	find("kv-button")?.hasAttribute("disabled") === false,
];

test("only full rows make a game; those that aren't are dropped", async () => {
	const partial = await withPlayers(7);
	// Seven players at three a row give 3, 3 and 1. Three rows are enough for the button, as it
	// counts those that aren't full, but saving drops the last and leaves two, below the minimum
	// of 3.
	expect(state(partial)).toEqual([[3, 3, 1], true]);
	await expectAccessible(partial.element);
	partial.find("kv-button")?.click();
	await frames();
	expect(state(partial)).toEqual([[3, 3], false]);
	expect(partial.save).not.toHaveBeenCalled();
	expect(partial.find("footer p")?.textContent).toContain("3 to 15");

	emitter.emit("pickem:clearDuels");
	// Ten players give three full rows and a fourth with one player, which saving drops.
	for (const player of players.slice(0, 10))
		emitter.emit("pickem:addPlayer", { player });
	await frames();
	partial.find("kv-button")?.click();
	const rows = [0, 3, 6].map((start) => players.slice(start, start + 3));
	expect(partial.save).toHaveBeenCalledExactlyOnceWith({ playerRows: rows });
});

test("one row too many keeps the game from being made until all are removed", async () => {
	// At two a row, 31 players need 16 rows, one above the maximum of 15.
	const many = await withPlayers(31, "2way");
	expect(state(many)[1]).toBe(false);
	const list = many.find(".rows") as HTMLElement;
	expect(list.scrollTop + list.clientHeight).toBeCloseTo(list.scrollHeight, 0);
	// The last row has a single player. Removing him leaves the row empty but in place, so there
	// are still 16.
	many.find("li:last-child button")?.click();
	await frames();
	expect(many.element.playerRows.at(-1)).toEqual([]);
	expect(state(many)[1]).toBe(false);
	many.find("header button")?.click();
	await frames();
	expect(many.find("section")).toBeNull();
});
