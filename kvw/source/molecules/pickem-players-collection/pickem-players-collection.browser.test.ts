/*
 * Places single rows of a made-up pick'em game in a real browser and checks what a press does to
 * them. The tests press elements inside the row's shadow root, then compare the row's `selected`,
 * the event it fires and the text it shows. Rendering happens after the change, so each test waits
 * for frames before it reads texts again.
 */
import { beforeAll, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import texts from "../../../../sandbox/texts/en/pickem_players_collection.json";
import "../../lib/model/testing";
import { frames, place, useTexts } from "../../lib/testing";
import { pickemGame } from "../../lib/testing/pickem";
import { RealTeam, RealTeamMembership } from "../../models";
import type { Assertion } from "../../models/assertion";
import playerProfileModal from "../../services/player-profile-modal";
import type { PickemPlayersCollection } from "./pickem-players-collection";
import "./pickem-players-collection";

vi.mock("../../services/player-profile-modal", () => ({ default: vi.fn() }));

beforeAll(() => useTexts({ pickem_players_collection: texts }));

async function show(index: number, attributes = "") {
	const { rows } = pickemGame();
	const row = await place<PickemPlayersCollection>(
		`<kv-pickem-players-collection collection="${rows[index]?.id}" ${attributes}></kv-pickem-players-collection>`,
	);
	// Searches the shadow root anew on each call, so a render in between can't leave a test with
	// old elements.
	const all = (selector: string) => [
		...(row.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
	];
	const texts = (selector: string) =>
		all(selector).map(({ textContent }) => textContent);
	return { all, row, texts };
}

test("a press on an outcome picks it, and another takes the pick back", async () => {
	const { all, row, texts } = await show(1);
	// Each entry is one event, with the picks given as places in the row.
	const told: number[][] = [];
	row.addEventListener("manipulate:pickem-player", (event) =>
		told.push(event.assertions.map((pick) => row.assertions.indexOf(pick))),
	);
	expect(texts(".name")[1]).toBe("Draw");
	const [first, second] = row.assertions as [Assertion, Assertion];
	row.selectedAssertions = JSON.stringify({
		[first.id]: 1,
		[second.id]: 2,
		total: 3,
	});
	await frames();
	// One of three is 33.3%, two of three are 66.7%; the third outcome has no entry and counts as
	// 0.
	expect(texts(".mark")).toEqual(["33.3%", "66.7%", "0.0%"]);
	for (const place of [1, 0, 1, 1]) {
		all(".choose")[place]?.click();
		await frames();
	}
	// The picks keep the order of the presses: outcome 1 goes when pressed again, and comes back
	// behind outcome 0.
	expect(told).toEqual([[1], [1, 0], [0], [0, 1]]);
	// Picked outcomes show a tick, which has no text, in place of their share.
	expect(texts(".mark")).toEqual(["", "", "0.0%"]);
	// "null" is valid JSON, so nothing is thrown: the getter has to turn the null into an empty
	// object, without a total.
	row.selectedAssertions = "null";
	await frames();
	expect(texts(".mark")).toEqual(["", "", "0.0%"]);
});

test("a double click picks once", async () => {
	const { all, row } = await show(1);
	// If the second click counted, it would take the pick back and leave the list empty.
	await userEvent.dblClick(all(".choose")[0] as HTMLElement);
	expect(row.selected).toEqual([row.assertions[0]]);
});

test("a player shows with the club of the match's season, and his shirt opens his profile", async () => {
	const { all, row, texts } = await show(0);
	const [outcome] = row.assertions;
	const own = outcome?.realMatch?.homeTeam;
	// He plays for his country, too.
	const country = RealTeam.create({ id: 999_001, name: "Norvik" });
	const other = RealTeamMembership.create({
		id: 999_002,
		realPlayerId: outcome?.realPlayer?.id,
		realTeamId: country.id,
		seasonId: 999_003,
		position: "forward",
	});
	const memberships = outcome?.realPlayer?.realTeamMemberships ?? [];
	// Makes sure that the player really has a second membership; otherwise the club below would be
	// right without any choice by season.
	expect(memberships).toContain(other);
	row.render();
	await frames();
	expect(texts(".current")[0]).toBe(own?.short);
	all(".info")[0]?.click();
	expect(playerProfileModal).toHaveBeenCalledWith(
		expect.objectContaining({ player: outcome?.realPlayer?.id }),
	);
	// The shirt lies within the outcome, so its click would also pick him if it went on bubbling.
	expect(row.selected).toEqual([]);
});

test("a row that is only shown tells points and takes no picks", async () => {
	const { all, row, texts } = await show(0, "show");
	const [first] = row.assertions;
	Object.assign(first as Assertion, { value: 12 });
	row.render();
	await frames();
	// The cell itself is pressed, as a row that is only shown has no `.choose` button.
	all(".pick")[0]?.click();
	expect(texts(".mark")).toEqual(["12 pts", "- pts", "- pts"]);
	expect(row.selected).toEqual([]);
});
