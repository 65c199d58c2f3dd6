/*
 * Places the element in a browser against a fake server, then checks which address it asked and
 * what its shadow root shows. The panel helper clears the recorded requests, so a reply has to be
 * set before it is called, and the addresses it returns belong to that call alone.
 */
import { beforeEach, expect, test, vi } from "vitest";
import tournament_info from "../../../../sandbox/texts/en/tournament_info.json";
import { server } from "../../lib/model/testing";
import { frames, place, useTexts } from "../../lib/testing";
import { entry } from "../../lib/testing/entry";
import { tournament } from "../../lib/testing/tournament";
import type { Tournament } from "../../models/tournament";
import "./tournament-info";

beforeEach(() => useTexts({ tournament_info }));

/**
 * Only ids are sent, so the titles the tests expect have to come from the records made beforehand.
 */
const answer = ({ seasons = [] }: Tournament) => ({
	seasons: seasons.map(({ id }) => ({ id })),
});

async function panel(attributes: string) {
	server.requests = [];
	const element = await place(
		`<kv-tournament-info ${attributes}></kv-tournament-info>`,
	);
	// The answer has to arrive and be drawn before the texts are read.
	await frames(4);
	const texts = (selector: string) =>
		[...(element.shadowRoot?.querySelectorAll(selector) ?? [])].map(
			({ textContent }) => textContent,
		);
	return { asked: server.requests.map(({ url }) => url), texts };
}

// Label and time stand together without a space because textContent joins them. A start at -72
// hours reads as 3 days ago.
test.each([
	["ahead", { rounds: [3], startsIn: 30 }, {}, "Entries closein a day", 1],
	[
		"of several rounds",
		{ rounds: [3, 4], startsIn: 30 },
		{},
		"Entries closein a day",
		2,
	],
	[
		"under way",
		{ rounds: [3, 4], startsIn: -72 },
		{ isStarted: true },
		"Started3 days ago",
		1,
	],
])("a tournament %s", async (_which, setting, fields, first, durations) => {
	const shown = tournament(fields, { leagues: ["One", "Two"], ...setting });
	server.reply = () => answer(shown);
	const { asked, texts } = await panel(`tournament="${shown.id}"`);
	expect(asked).toContain(
		`http://game.test/fantasy_teams/new?tournament_id=${shown.id}`,
	);
	expect(texts(".title")).toEqual(["One", "Two"]);
	expect(texts("dl > div")[0]).toBe(first);
	expect(texts("kv-tournament-duration")).toHaveLength(durations);
});

test("an entry is asked for by itself, and without one there is nothing to show", async () => {
	vi.spyOn(console, "error").mockImplementation(() => {});
	const { fantasyTeamId: team, tournament: shown } = entry();
	server.reply = () => answer(shown as Tournament);
	const terms = `context="edit" tournament="${shown?.id}"`;
	const { asked, texts } = await panel(`${terms} team="${team}"`);
	expect(asked).toContain(`http://game.test/fantasy_teams/${team}/edit?`);
	expect(texts(".title")).toEqual(["football league"]);
	// Without a team the edit context asks for nothing, so the seasons never come and no div is
	// drawn.
	expect((await panel(terms)).texts("div")).toEqual([]);
});
