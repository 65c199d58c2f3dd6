/*
 * Drives the editor through its visible controls, as a user would, and compares the statements in
 * the model with what the fields offer. Season, matches, teams and players are created here, and
 * the server's replies merely point to them by id. The tests cover the narrowing of choices, the
 * labels of seasons, the fields each kind of group has, and lines that must be converted for
 * another sport.
 */
import "../../lib/model/testing";
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import assertion_create from "../../../../sandbox/texts/en/assertion_create.json";
import assertions_create from "../../../../sandbox/texts/en/assertions_create.json";
import book from "../../../../sandbox/texts/en/book.json";
import fixtures from "../../../../sandbox/texts/en/fixtures.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { match as makeMatch, seasonOf } from "../../lib/testing/match";
import type { Assertion } from "../../models/assertion";
import { RealPlayer } from "../../models/real-player";
import { RealTeamMembership } from "../../models/real-team-membership";
import { Season } from "../../models/season";
import type { AssertionsCreate } from "./assertions-create";
import "./assertions-create";

/**
 * `nextRound` lies inside the range, so that there are rounds on both sides of it.
 */
const season = Object.assign(seasonOf("football"), {
	firstRound: 1,
	finalRound: 10,
	nextRound: 5,
});
Object.assign(season.league ?? {}, { name: "Northern League" });
/**
 * The two matches lie in different rounds, 5 and 8, so a choice of rounds can leave out one of
 * them.
 */
const matches = [
	makeMatch("football", { teams: ["Wexham", "Fjord"], gameweek: 5 }),
	makeMatch("football", { teams: ["Sandvik", "Torre"], gameweek: 8 }),
];
const teams = matches.flatMap((match) => match.teams);
const lastNames = ["Lind", "Marín", "Koné", "Berg"];
/**
 * One player for each team, matched by position: the fourth name, Berg, belongs to the fourth
 * team, Torre.
 */
const members = teams.map((team, index) => {
	const id = 430_000 + index;
	RealPlayer.create({ id, firstName: "Jo", lastName: lastNames[index] });
	return RealTeamMembership.create({
		id,
		realPlayerId: id,
		realTeamId: team.id,
		seasonId: season.id,
	});
});

/**
 * Enough for a reply, as the records themselves were created above.
 */
const ids = (records: readonly { id: number }[]) =>
	records.map(({ id }) => ({ id }));

beforeAll(() =>
	useTexts({ assertion_create, assertions_create, book, fixtures }),
);

// The second test replies with other seasons, so neither a cached answer nor a changed `reply` may
// pass from one test to the next.
beforeEach(() => {
	Season.clearHTTPCache();
	// Told apart by the address: matches come with their teams, players as memberships, and
	// whatever else is asked gets the season.
	server.reply = ({ url }) =>
		url.includes("real_matches")
			? { realMatches: ids(matches), realTeams: ids(teams) }
			: url.includes("real_players")
				? { realTeamMemberships: ids(members) }
				: { seasons: ids([season]) };
});

/**
 * Each statement has its own set of these fields, so `last` picks those of the newest one.
 */
const choose = (label: string, option: string) =>
	page
		.getByRole("combobox", { name: label, exact: true })
		.last()
		.selectOptions(option);
/**
 * The texts of all options, including the one for no choice.
 */
const offered = (label: string) =>
	[
		...(
			page
				.getByRole("combobox", { name: label, exact: true })
				.last()
				.element() as HTMLSelectElement
		).options,
	].map(({ text }) => text);
const number = () => page.getByRole("spinbutton").last();

async function open(attributes = "") {
	const element = await place<AssertionsCreate>(
		`<kv-assertions-create ${attributes}></kv-assertions-create>`,
	);
	const changed = vi.fn();
	element.addEventListener("groupChanged", changed);
	await frames(3);
	// A function, because adding or removing a statement changes which one is last.
	const last = () => element.lastAssertion;
	return { changed, element, last };
}

test("each choice of a statement narrows the next ones, and the next statement begins with them", async () => {
	const { changed, element, last } = await open();
	await choose("Season", "Northern League");
	// Four teams and the option for none.
	await expect.poll(() => offered("Team")).toHaveLength(5);
	await choose("Round", "5");
	await frames(2);
	// Only the match of round 5 is left, and with it its two teams.
	expect(offered("Team")).toEqual(["No team", "Wexham", "Fjord"]);

	await page.getByRole("switch").click();
	await frames(2);
	// Switching to several rounds begins with the chosen one and the next.
	expect(last()?.rounds).toEqual([5, 6]);
	await choose("Several rounds", "8");
	await frames(2);
	// The range from 5 to 8 takes in both matches again, hence all four teams.
	expect(last()?.rounds).toEqual([5, 6, 7, 8]);
	expect(offered("Team")).toHaveLength(5);
	// A later beginning keeps the end.
	await choose("Round", "7");
	await frames(2);
	// The range was 5 to 8; beginning at 7 leaves 7 and 8.
	expect(last()).toMatchObject({ round: 7, rounds: [7, 8] });

	await page.getByRole("button", { name: "Choose a match" }).click();
	await page.getByRole("button", { name: "Sandvik" }).click();
	await frames(2);
	expect(last()?.realMatch).toBe(matches[1]);
	await choose("Team", "Torre");
	await frames(2);
	// The choice of Torre leaves out the players of the other three teams.
	expect(offered("Player")).toEqual(["No player", "Berg"]);
	await choose("Player", "Berg");
	await frames(2);
	await expectAccessible(element);

	await page.getByRole("button", { name: "Add an outcome" }).click();
	await frames(3);
	const { assertions = [] } = element.group ?? {};
	expect(assertions).toHaveLength(2);
	// `addAssertion` copies season, match and rounds from the statement before, but not team and
	// player, which are what tells statements about one match apart.
	expect(last()).toMatchObject({ season, round: 7, rounds: [7, 8] });
	expect(last()?.realMatch).toBe(matches[1]);
	expect(last()?.realTeam).toBeUndefined();
	expect(last()?.realPlayer).toBeUndefined();
	// The event carries the group itself, not a copy.
	expect(changed.mock.lastCall?.[0].group).toBe(element.group);

	// Another season has other rounds and matches.
	element.shadowRoot
		?.querySelector("kv-assertion-create")
		?.selectSeason(season);
	await frames(2);
	// `querySelector` finds the first statement's editor, so it is the older statement that
	// changes. It keeps its team and loses its match and round.
	expect(assertions[0]).toMatchObject({ realTeam: teams[3], season });
	expect(assertions[0]?.realMatch ?? assertions[0]?.round).toBeUndefined();
});

test("seasons of one league are told apart", async () => {
	const { league } = season;
	const labels = ["2026", "2027"];
	// Both belong to the same league, so its name alone would give two equal options.
	const seasons = labels.map((label, index) =>
		Season.create({ id: 440_000 + index, leagueId: league?.id, season: label }),
	);
	server.reply = () => ({ seasons: ids(seasons) });
	await open();
	// The empty option text is dropped before comparing.
	await expect
		.poll(() => offered("Season").filter(Boolean))
		.toEqual(labels.map((label) => `Northern League ${label}`));
});

test("the kind of a group decides what is typed for its statements", async () => {
	const { element, last } = await open();
	// Reads the labels in the editor's own shadow root; those within the shadow roots of its
	// children aren't found.
	const labels = () =>
		[...(element.shadowRoot?.querySelectorAll(".label") ?? [])].map(
			({ textContent }) => textContent,
		);
	// A group without a kind yet already asks for a line.
	expect(labels()).toEqual(["Kind", "About", "Line"]);
	await choose("Kind", "Duel");
	await frames(2);
	expect(labels()).toEqual(["Kind", "About", "Handicap"]);
	await choose("Kind", "Over or under");
	await choose("About", "Goals");
	await frames(2);
	// A kind with two sides needs to know which one is meant, so a fourth field appears.
	expect(labels()).toEqual(["Kind", "About", "Line", "Side"]);

	// What shows as chosen is so.
	expect(last()?.over).toBe(false);

	// The line stays as it is typed until it is left.
	await number().click();
	await userEvent.keyboard("2.5");
	await expect.element(number()).toHaveValue(2.5);
	expect(last()?.value).toBe(3);
	await userEvent.keyboard("{Backspace}{Backspace}{Backspace}3{Tab}");
	// Typing 3 stores the same step as 2.5 did, so the field returns to 2.5 when it is left.
	await expect.element(number()).toHaveValue(2.5);
	await number().fill("");
	expect(last()?.value).toBeUndefined();

	await choose("Kind", "Match");
	await frames(2);
	// A match has no sides, and `tidy` clears what the earlier kind left.
	expect(last()?.over).toBeUndefined();
	await page.getByRole("button", { name: "Add an outcome" }).click();
	await frames(2);
	await choose("Outcome", "Draw");
	await frames(2);
	await page.getByRole("button", { name: "Remove" }).first().click();
	await frames(2);
	// The first statement goes; the second stays with the outcome chosen for it.
	expect(element.group?.assertions).toEqual([last()]);
	expect(last()?.draw).toBe(true);
	await expect
		.element(page.getByRole("combobox", { name: "Outcome" }))
		.toHaveValue("true");
});

test("a line stays what people read when another sport counts in other units", async () => {
	const { element, last } = await open();
	await choose("About", "Points");
	await number().fill("8.5");
	await userEvent.tab();
	// 8.5 fits the steps of this sport exactly, so leaving the field marks nothing as moved.
	expect([last()?.displayValue, element.moved.size]).toEqual([8.5, 0]);
	// Calls `set` directly with a match of another sport, whose step differs; that makes the
	// editor type the line anew.
	element.set(last() as Assertion, { realMatch: makeMatch("basket") });
	await frames(2);
	// Quarters lie between two results as halves do, so it isn't quite the same.
	await expect.element(number()).toHaveValue(8.375);
	// 8.375 isn't the 8.5 that was shown before, so the statement counts as moved.
	expect(element.moved.size).toBe(1);
});
