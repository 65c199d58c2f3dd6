/*
 * Checks in a browser what the list and the field show while a round's team is loading, after a
 * failure, and when answers come out of order. Each test queues its answers on the spied `load` of
 * `MatchCollection` before it places an element, since placing one starts the request.
 */
import "../../lib/model/testing";
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import failure from "../../../../sandbox/texts/en/failure.json";
import texts from "../../../../sandbox/texts/en/gameweek_dream_teams.json";
import type { Answer } from "../../lib/model";
import { frames, place, useTexts } from "../../lib/testing";
import { lineUp } from "../../lib/testing/line-up";
import { DreamTeamPlayer } from "../../models/dream-team-player";
import { MatchCollection } from "../../models/match-collection";
import type { DreamTeamField } from "../dream-team-field/dream-team-field";
import type { DreamTeamList } from "./dream-team-list";
import "./dream-team-list";

const load = vi.spyOn(MatchCollection.prototype, "load");

beforeAll(() => useTexts({ failure, gameweek_dream_teams: texts }));
// Clears the answers that an earlier test queued, so that none reaches the next one.
beforeEach(() => {
	load.mockReset();
	vi.spyOn(console, "error").mockImplementation(() => {});
});

/** The players of a round, with these points. */
function round(...forms: number[]) {
	// The places run against the order of the points given: `round(3, 7.5)` puts 3 at place 2 and
	// 7.5 at place 1. A list that reads "7.5", "3" has thus been sorted by place.
	const { fantasyPlayers = [], tournament } = lineUp("football");
	const dreamTeamPlayers = forms.map((form, index) => {
		const { position, realPlayerId, realTeamId } = fantasyPlayers[index] ?? {};
		const positionIndex = forms.length - index;
		const player = { position, realPlayerId, realTeamId, positionIndex };
		return DreamTeamPlayer.create({ ...player, form, price: 5 });
	});
	return { id: tournament?.matchCollection?.id, answer: { dreamTeamPlayers } };
}

const show = <E extends Element>(name: string, id?: number) =>
	place<E>(
		`<kv-dream-team-${name} matchCollection="${id}" gameType="football"></kv-dream-team-${name}>`,
	);

const read = ({ shadowRoot }: Element, selector: string) =>
	[...(shadowRoot?.querySelectorAll(selector) ?? [])].map(
		({ textContent }) => textContent,
	);

test("says that nobody has points only when the server does", async () => {
	const { id, answer } = round(3, 7.5);
	let fail = (_: Error) => {};
	// The request stays open until the test rejects it, which leaves time to look at the loader.
	load.mockReturnValueOnce(
		new Promise((_, reject) => {
			fail = reject;
		}),
	);
	const list = await show<DreamTeamList>("list", id);
	expect(read(list, "kv-loader")).toHaveLength(1);
	expect(read(list, ".empty")).toEqual([]);

	fail(new Error("503 (Busy)"));
	await expect.poll(() => read(list, ".failure")).toHaveLength(1);
	expect(read(list, ".empty")).toEqual([]);

	load.mockResolvedValueOnce(answer);
	list.shadowRoot?.querySelector<HTMLElement>(".failure kv-button")?.click();
	await expect.poll(() => read(list, "kv-row kv-bubble")).toEqual(["7.5", "3"]);

	// The same round again, now answered without players: this alone may bring up the notice.
	load.mockResolvedValueOnce({ dreamTeamPlayers: [] });
	const other = await show<DreamTeamList>("list", id);
	await expect
		.poll(() => read(other, ".empty"))
		.toEqual([texts.no_stats_for_gw]);
});

// The second round's sums are 4 + 2 = 6 points and 2 × 5 = 10.0 for the price. The first round
// would show 10.5 points, so a late answer that got through would be noticed.
test("the field never shows one round's team as another's", async () => {
	const [first, second] = [round(3, 7.5), round(4, 2)];
	let answerLate = (_: Answer) => {};
	load.mockReturnValueOnce(
		new Promise((resolve) => {
			answerLate = resolve;
		}),
	);
	const field = await show<DreamTeamField>("field", first.id);
	load.mockResolvedValueOnce(second.answer);
	field.matchCollection = MatchCollection.instance(Number(second.id));
	await expect
		.poll(() => read(field, ".sums kv-bubble"))
		.toEqual(["6", "10.0"]);
	answerLate(first.answer);
	// Gives the late answer time to be drawn; without the wait the check would pass too early.
	await frames();
	expect(read(field, ".sums kv-bubble")).toEqual(["6", "10.0"]);
});
