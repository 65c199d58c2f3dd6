/*
 * Tests the strip of rounds in a real browser: which choices it tells, how it keeps the chosen
 * round in the middle, how it labels rounds and where it marks wildcards. The tests place the
 * element from an attribute string, act on it by clicks, keys or properties, and read the cells in
 * its shadow root by their round number. Matches, teams and wildcards are created as records
 * beforehand, for the strip to find.
 */
import { expect, test, vi } from "vitest";
import type { SportName } from "../../../../kelvane-rules";
import { frames, place } from "../../lib/testing";
import { match, seasonOf } from "../../lib/testing/match";
import { tournament } from "../../lib/testing/tournament";
import { FantasyTeam } from "../../models/fantasy-team";
import { RealMatch } from "../../models/real-match";
import { Wildcard } from "../../models/wildcard";
import { WildcardActivation } from "../../models/wildcard-activation";
import type { Gameweeks } from "./gameweeks";
import "./gameweeks";

/**
 * The list is written as JSON because it is passed in an attribute: rounds(3) gives "[1,2,3]".
 */
const rounds = (count: number) =>
	JSON.stringify(Array.from({ length: count }, (_, index) => index + 1));

const strip = (attributes: string) =>
	place<Gameweeks>(`<kv-gameweeks ${attributes}></kv-gameweeks>`);

const cell = (element: Element, round: number) =>
	element.shadowRoot?.querySelector<HTMLElement>(`[data-round="${round}"]`);

const label = (element: Element, round: number) =>
	cell(element, round)?.querySelector(".label")?.textContent;

/**
 * The key goes to the window, so the strip has to react without having the focus.
 */
const press = (key: string) =>
	dispatchEvent(new KeyboardEvent("keydown", { key }));

test("the user's choices are told, the host's are not", async () => {
	const element = await strip(`gameweeks="[1,2,3]" gameweek="3"`);
	const heard: unknown[] = [];
	for (const name of ["gameweekChanged", "change:gameweek"] as const)
		element.addEventListener(name, (event) =>
			heard.push([name, Reflect.get(event, "gameweek")]),
		);
	// Empties the record as it reads it, so each check sees just what has happened since the last
	// one. Every choice leaves its round twice, once for each event name.
	const chosen = () => heard.splice(0).map((item) => (item as unknown[])[1]);

	// Round 3 is chosen already, and a click on it is told all the same.
	cell(element, 3)?.click();
	expect(heard.splice(0)).toEqual([
		["gameweekChanged", 3],
		["change:gameweek", 3],
	]);
	// The keys go round in a circle: "l" leads from 3, the last, to 1, and "h" from 1 back to 3
	// and then to 2.
	press("l");
	press("h");
	press("h");
	expect(chosen()).toEqual([1, 1, 3, 3, 2, 2]);

	// With no round chosen, "h" begins at the last round and "l" at the first. Setting the
	// property is the host's doing and adds no event.
	element.gameweek = undefined;
	press("h");
	element.gameweek = undefined;
	press("l");
	expect(chosen()).toEqual([3, 3, 1, 1]);

	element.gameweek = 2;
	// Without rounds there is nowhere to go, so the key must stay silent.
	element.gameweeks = undefined;
	press("l");
	await frames();
	expect(heard).toEqual([]);
});

test("the chosen round stands in the middle", async () => {
	const element = await strip(`gameweeks="${rounds(60)}" gameweek="30"`);
	// How far the middle of a round's cell is from the middle of the strip, in pixels.
	const distance = (round: number) => {
		const box = element.getBoundingClientRect();
		const { left = 0, width = 0 } =
			cell(element, round)?.getBoundingClientRect() ?? {};
		return Math.abs(left + width / 2 - (box.left + box.width / 2));
	};
	expect(distance(30)).toBeLessThan(2);
	element.gameweek = 50;
	// The strip may take a while to get there, so the distance is polled.
	await vi.waitFor(() => expect(distance(50)).toBeLessThan(2));
	// It stays there when the window has had room for all of them.
	const box = element.parentElement as HTMLElement;
	// At 6000 pixels there is nothing to scroll, so the position is lost; back at 400 pixels the
	// strip has to find round 50 again.
	for (const width of ["6000px", "400px"]) {
		box.style.width = width;
		await frames(3);
	}
	expect(distance(50)).toBeLessThan(2);
});

// As a date, a football round counts the days of the year: January has 31, so round 32 is 1
// February. Golf keeps its numbers under both settings.
test.each<[SportName, string, number, string]>([
	["football", "", 32, "32"],
	["football", "gw-as-date", 1, "1Jan"],
	["football", "gw-as-date", 32, "1Feb"],
	["golf", "gw-as-date", 32, "32"],
	["golf", "custom-matches", 2, "2"],
	["biathlon", "custom-matches", 2, "16Jan"],
	["biathlon", "custom-matches gw-as-date", 3, "3"],
])("%s, %s: round %i reads %s", async (sport, looks, round, expected) => {
	const load = vi.spyOn(RealMatch, "load").mockResolvedValue({});
	// The sole match is in round 2. Round 3 has none to take a date from and therefore shows its
	// number, even with gw-as-date.
	match(sport, { gameweek: 2 });
	const { id } = seasonOf(sport);
	const element = await strip(
		`season="${id}" gameweeks="${rounds(40)}" ${looks}`,
	);
	expect(label(element, round)).toBe(expected);
	// Matches are asked for once, and just where custom-matches is set, whether or not the sport
	// then shows dates.
	expect(load).toHaveBeenCalledTimes(looks.includes("custom") ? 1 : 0);
	load.mockRestore();
});

test("rounds tell where a team used its wildcards, and where it still can", async () => {
	const { id: tournamentId } = tournament();
	const { id: fantasyTeamId } = FantasyTeam.create({ id: 70_000 });
	Wildcard.create([
		{ id: 70_001, tournamentId, fromGameweek: 2, toGameweek: 5 },
		{ id: 70_002, tournamentId, fromGameweek: 1, toGameweek: 5 },
	]);
	// The second wildcard is spent in round 3, which is also the current round; the first one is
	// still unused.
	WildcardActivation.create([
		{ id: 70_003, wildcardId: 70_002, fantasyTeamId, round: 3 },
	]);
	// Describes each round by the classes of its marks and the names of their child nodes, so both
	// state and drawing are compared. A round without marks gives an empty string.
	const marks = (element: Element) =>
		[1, 2, 3, 4, 5].map((round) =>
			[...(cell(element, round)?.querySelectorAll(".wildcard") ?? [])]
				.map(({ className, childNodes }) =>
					[className, ...[...childNodes].map((node) => node.nodeName)]
						.join(" ")
						.toLowerCase(),
				)
				.join(),
		);
	const looks = `gameweeks="[1,2,3,4,5]" tournament="${tournamentId}"`;
	const element = await strip(
		`${looks} team="${fantasyTeamId}" current-gameweek="3"`,
	);
	expect(marks(element)).toEqual([
		"",
		"wildcard expired kv-icon",
		"wildcard used kv-icon",
		"wildcard valid span",
		"",
	]);
	// Without a current round, the mark in round 4 is no longer valid but expired.
	element.currentGameweek = undefined;
	await frames();
	expect(marks(element)[3]).toBe("wildcard expired span");
	// A strip that has the tournament but no team shows no marks.
	expect(marks(await strip(looks))).toEqual(["", "", "", "", ""]);
});
