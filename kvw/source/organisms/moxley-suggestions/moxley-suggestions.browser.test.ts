/*
 * Places the suggestions for an entry and checks that one request for the team and one for the
 * books serve all drawings. Both load methods are replaced by spies that answer with records made
 * here. The test goes through steps that build on one another: the first drawing, a slip that has
 * been placed, and an offer that has become empty.
 */
import "../../lib/model/testing";
import { beforeAll, expect, test, vi } from "vitest";
import quiz_creation from "../../../../sandbox/texts/en/quiz_creation.json";
import type { Answer } from "../../lib/model";
import { frames, place, useTexts } from "../../lib/testing";
import { entry, pick } from "../../lib/testing/entry";
import { Assertion } from "../../models/assertion";
import type { BetSlip } from "../../models/bet-slip";
import { Book, Odds } from "../../models/betting";
import { FantasyTeam } from "../../models/fantasy-team";
import type { MoxleySuggestions } from "./moxley-suggestions";
import "./moxley-suggestions";

beforeAll(async () => {
	await useTexts({ quiz_creation });
});

test("slips are drawn again in their places, without another request", async () => {
	const gameweek = entry();
	const { realPlayerId } = pick(gameweek);
	const substitute = pick(gameweek, { benchPosition: "sub1" });
	// Player, assertion, book and odds share one id, so the id of a bet's odds tells which player
	// it is on.
	const odds = [realPlayerId, substitute.realPlayerId].map((id) => {
		const assertion = Assertion.create({ id, realPlayerId: id });
		const book = Book.create({ id });
		return Odds.create({
			id,
			odds: 2,
			bookId: book.id,
			assertionId: assertion.id,
		});
	});
	// The spies are kept for their calls: first what was asked for, later that nothing was asked
	// for again.
	const requests = [
		vi
			.spyOn(FantasyTeam.prototype, "load")
			.mockResolvedValue({ gameweek } as Answer),
		vi.spyOn(Book, "load").mockResolvedValue({ odds } as Answer),
	];
	const view = await place<MoxleySuggestions>(
		`<kv-moxley-suggestions team="${gameweek.fantasyTeam?.id}" round="2" size="2" stake="20"></kv-moxley-suggestions>`,
	);
	const panels = () => [
		...(view.shadowRoot?.querySelectorAll("kv-bet-slip") ?? []),
	];
	// Reads the slips anew from the panels each time, so a list taken earlier can be compared with
	// what is there now.
	const slips = () =>
		panels().map((panel) => Reflect.get(panel, "slip") as BetSlip);
	// The panels depend on both answers, so they are waited for.
	await expect.poll(panels).toHaveLength(2);
	expect(requests.map(({ mock }) => mock.lastCall)).toEqual([
		[{ round: "2" }],
		[
			{
				match_collection_id: gameweek.tournament?.matchCollectionId,
				fantasy_player_collection_id: gameweek.fantasyPlayerCollectionId,
			},
		],
	]);
	const drawn = slips();
	for (const { bets, stake } of drawn) {
		expect(stake).toBe(20);
		// At least two bets are wanted, but the substitute's odds don't fit and one remains.
		expect(bets.map(({ oddsId }) => oddsId)).toEqual([realPlayerId]);
	}

	// As when it has been placed.
	const [, second] = panels();
	second?.dispatchEvent(
		Object.assign(new Event("slipChanged"), { slip: null }),
	);
	second?.dispatchEvent(new Event("created:bet-slip"));
	await frames();
	// Compared by identity: the first panel keeps its very slip, while the second gets a new one
	// with the same single bet to offer.
	expect(slips()[0]).toBe(drawn[0]);
	expect(slips()[1]).not.toBe(drawn[1]);
	expect(slips()[1]?.bets).toHaveLength(1);
	expect(requests.map(({ mock }) => mock.calls.length)).toEqual([1, 1]);

	// Without bets there is a way to others.
	view.odds = [];
	// Draws from the emptied offer, after which the first panel says that there are no bets.
	view.shadowRoot?.querySelector<HTMLElement>("kv-button")?.click();
	await frames();
	expect(panels()[0]?.textContent).toContain(quiz_creation.no_bets);
});
