/*
 * Places the real filter bar in a browser, with a server whose answers the tests write, and checks
 * the filters it announces. `placeFilter` prepares the answer and the tournament, waits until the
 * choices are drawn, and hands back helpers that work through the shadow roots. The filters land
 * in `heard` in the order in which they were fired.
 */
import "../../lib/model/testing";
import { beforeAll, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import type { SportName } from "../../../../kelvane-rules";
import player_filter from "../../../../sandbox/texts/en/player_filter.json";
import { server } from "../../lib/model/testing";
import {
	expectAccessible,
	frames,
	place,
	typeAtOnce,
	useTexts,
} from "../../lib/testing";
import { tournament } from "../../lib/testing/tournament";
import { RealPlayer } from "../../models/real-player";
import type { PlayerFilter } from "./player-filter";
import "./player-filter";

// The real English texts are needed because the tests pick options by the label that is shown,
// such as "Price" or "Out".
beforeAll(() => useTexts({ player_filter }));

/**
 * The clubs stand out of alphabetical order, so that a sorted list can only come from the bar.
 */
const pickable = {
	realTeams: [
		{ id: 72, name: "Wexham" },
		{ id: 71, name: "Ayr" },
	],
	realTeamMemberships: [],
};

/**
 * Replaces the server's reply from the next request on. Requests for anything but players get an
 * empty object.
 */
const answerWith = (players: object) => {
	server.reply = ({ url }) => (url.includes("/real_players") ? players : {});
};

async function placeFilter(
	sport: SportName = "football",
	players: object = pickable,
) {
	// The answer has to be there before the bar is placed, since the bar asks for the clubs as
	// soon as it is attached.
	answerWith(players);
	const { id } = tournament({}, { sport, leagues: [`${sport} cup`] });
	const bar = await place<PlayerFilter>(
		`<kv-player-filter tournament="${id}"></kv-player-filter>`,
	);
	// The listener comes after the placing, so the empty filters announced on attaching aren't
	// counted; the first test relies on that when it expects exactly one.
	const heard: Record<string, unknown>[] = [];
	bar.addEventListener("change:filter", (event) => {
		heard.push(
			(event as unknown as { filter: Record<string, unknown> }).filter,
		);
	});
	// `loadTeams` sets the prices after the clubs, and also when loading them has failed, so this
	// wait ends in both cases.
	await vi.waitFor(() => expect(bar.prices).toBeDefined());
	await frames(3);
	const find = <E extends HTMLElement>(selector: string) =>
		bar.shadowRoot?.querySelector<E>(selector) as E;
	// Selects by value or visible label in the native select inside the component, and gives the
	// last filter heard.
	const choose = async (name: string, value: string) => {
		const select = find(`.${name}`).shadowRoot?.querySelector("select");
		await userEvent.selectOptions(select as HTMLSelectElement, value);
		return heard.at(-1);
	};
	return { bar, choose, find, heard };
}

test("searches for a name once the typing rests, unless all is cleared first", async () => {
	const { bar, find, heard } = await placeFilter();
	const field = find<HTMLInputElement>("input");
	// Each text restarts the pause of 100 ms, so "m" and "ma" are never announced.
	for (const text of ["m", "ma", "max"]) typeAtOnce(field, text);
	await vi.waitFor(() => expect(heard).toHaveLength(1));
	expect(heard).toEqual([
		{
			name: "max",
			team: false,
			price: false,
			status: false,
			onlyAffordable: false,
			dreamTeam: false,
		},
	]);
	// The reset comes while "maxi" still waits. After 150 ms a timer left running would have
	// fired, and "maxi" would stand in the list.
	typeAtOnce(field, "maxi");
	bar.reset();
	expect(field.value).toBe("");
	await new Promise((resolve) => setTimeout(resolve, 150));
	expect(heard.map(({ name }) => name)).toEqual(["max", ""]);
});

test("tells what the players are to have in common", async () => {
	const { bar, choose, find } = await placeFilter();
	// The select hands over text: "71" becomes the number 71, while "any_team" is no number and
	// ends up as false.
	expect(await choose("team", "Ayr")).toHaveProperty("team", 71);
	expect(await choose("team", "Team")).toHaveProperty("team", false);
	expect(await choose("max-price", "≤ 7.0M")).toHaveProperty("price", 7);
	expect(await choose("max-price", "Price")).toHaveProperty("price", false);
	expect(await choose("availability", "Out")).toHaveProperty(
		"status",
		"injured",
	);
	find("kv-toggle").click();
	expect(bar.onlyAffordable).toBe(true);
	expect(bar.teams.map(({ name }) => name)).toEqual(["Ayr", "Wexham"]);
	await frames();
	await expectAccessible(bar);
});

test.each<[SportName, string[], string]>([
	["football", ["availability", "max-price", "team"], "≤ 3.0M"],
	["golf", ["availability", "max-price"], "≤ 3.0M"],
	["horses", ["pick-your-team", "max-price"], "≤ 2.500.000"],
])("offers in %s %o", async (sport, choices, price) => {
	const { bar, find } = await placeFilter(sport);
	// The first row holds the search and the toggle; the choices that depend on the sport are in
	// the second.
	const [, row] = bar.shadowRoot?.querySelectorAll(".row") ?? [];
	expect(
		[...(row?.children ?? [])].map(({ classList }) => classList[0]),
	).toEqual(choices);
	expect(find(".max-price").textContent).toContain(price);
});

test("clubs that could not be had are there with the next answer, and what was chosen stays", async () => {
	const { bar, choose } = await placeFilter("football", {});
	expect(bar.teams).toEqual([]);
	await choose("max-price", "≤ 7.0M");
	answerWith(pickable);
	// The cache is emptied so that the earlier answer without clubs can't serve again.
	RealPlayer.clearHTTPCache();
	// The first answer left `realTeams` undefined, so this call asks once more. It doesn't reset
	// the bar, which is why the price of 7 survives.
	await bar.loadTeams();
	expect(bar.teams).toHaveLength(2);
	expect(bar.price).toBe(7);
});

test("explains how to pick horses", async () => {
	const { find } = await placeFilter("horses");
	// The dialog opens in the document, not in the bar, so it is looked up there and removed at
	// the end.
	find(".pick-your-team").click();
	const dialog = document.querySelector("kv-modal");
	expect(dialog?.querySelector("kv-pick-your-team-info")).not.toBeNull();
	dialog?.remove();
});
