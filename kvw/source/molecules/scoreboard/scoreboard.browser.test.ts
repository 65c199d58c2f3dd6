/*
 * Follows one curling match through the scoreboard, from the loaded events to a live update that
 * adds and removes some. The sheet is read as one string per row, so columns, their order and the
 * totals are checked together.
 */
import { beforeAll, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import scoreboard from "../../../../sandbox/texts/en/scoreboard.json";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { match } from "../../lib/testing/match";
import { RealMatch } from "../../models/real-match";
import { RealMatchEvent } from "../../models/real-match-event";
import type { Scoreboard } from "./scoreboard";
import "./scoreboard";

beforeAll(() => useTexts({ scoreboard }));

test("a sheet has a column for each end and the totals, and follows the match", async () => {
	await page.viewport(1200, 800);
	const shown = match("curling", {
		teams: ["Lochmere", "Mont Clair"],
		status: "live",
	});
	const [home, away] = shown.teams;
	let ids = 96_000;
	// The minute also serves as the event's time in milliseconds, so sorting by time gives the
	// order of the minutes.
	const event = (minute: number, subType: number, team = home, more = {}) =>
		RealMatchEvent.create({
			id: ids++,
			realMatchId: shown.id,
			realTeamId: team?.id,
			mainType: "points",
			eventTime: new Date(minute).toISOString(),
			minute,
			subType,
			...more,
		});
	const second = event(2, 1, away);
	// The second end comes first on purpose, to be sorted behind the first. The event without a
	// team must get no column.
	vi.spyOn(RealMatch.prototype, "load").mockResolvedValue({
		realMatchEvents: [
			second,
			event(1, 2),
			event(0, 0, undefined, { realTeamId: null, mainType: "match" }),
		],
	});
	const board = await place<Scoreboard>(
		`<kv-scoreboard match="${shown.id}"></kv-scoreboard>`,
	);
	await frames();
	const sheet = () =>
		[...(board.shadowRoot?.querySelectorAll("kv-row") ?? [])].map((row) =>
			[...row.children].map(({ textContent }) => textContent).join(" "),
		);
	expect(sheet()).toEqual(["Ends 1 2", "Lochmere 2 0", "Mont Clair 0 1"]);
	await expectAccessible(board);

	// End 2 goes, end 3 and the final event come: the home team's total is 2 + 3 = 5.
	board.onLive({
		realMatchEvents: [
			event(3, 3),
			event(100, 0, home, { mainType: "team_victory" }),
		],
		removedEvents: [second.id],
	});
	await page.viewport(1024, 800);
	board.render();
	await frames();
	expect(sheet()).toEqual([
		"# 1 3 Total",
		"Lochmere 2 3 5",
		"Mont Clair 0 0 0",
	]);
});
