/*
 * Plays through changes to a five-a-side entry and checks that the list shows them, sums up their
 * cost and can undo them. Each test builds an entry, whose line-up becomes the tracker's starting
 * point, alters it, and only then places the list through show. An undo click changes the line-up
 * and emits an event; the listener in show answers by having the tracker count again, and the list
 * follows.
 */
import { beforeAll, expect, test, vi } from "vitest";
import sport_rules from "../../../../sandbox/texts/en/sport_rules.json";
import team_creation_history from "../../../../sandbox/texts/en/team_creation_history.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place } from "../../lib/testing";
import { entry, pick } from "../../lib/testing/entry";
import type { Gameweek } from "../../models/gameweek";
import { translate } from "../../services/texts/translation";
import { initTracking, trackTransfers } from "../../services/track-transfers";
import type { TeamCreationHistory } from "./team-creation-history";
import "./team-creation-history";

server.reply = () => ({ sport_rules, team_creation_history });
beforeAll(() => translate("team_creation_history"));

/** A five-a-side entry with a forward as captain. */
function team(fields: object = {}) {
	const gameweek = entry({ gameType: "five_a_side", ...fields });
	const [, defender, midfielder, captain, forward] = [
		pick(gameweek, { name: "Keeper", position: "goalkeeper" }),
		pick(gameweek, { name: "Marín", paid: 7, price: 8 }),
		pick(gameweek, { name: "Koné", position: "midfielder", price: 9 }),
		pick(gameweek, {
			name: "Rossi",
			position: "forward",
			captaincy: "captain",
		}),
		pick(gameweek, { name: "Li", position: "forward" }),
	] as const;
	const lineUp = () => gameweek.fantasyPlayerCollection?.fantasyPlayers ?? [];
	// Must come before a test alters the line-up: changes are counted against the players noted
	// here.
	initTracking(lineUp());
	return { gameweek, lineUp, defender, midfielder, captain, forward };
}

/** Places the list in a builder, which counts the changes anew after each undo. */
async function show(gameweek: Gameweek, terms = `free="1" penalty="4"`) {
	const { fantasyPlayerCollection: lineUp } = gameweek;
	// A mock, so that a test can tell whether an undo caused a recount. The first call comes
	// before the list is placed, so that its first drawing already has the changes.
	const track = vi.fn(() => trackTransfers(lineUp?.fantasyPlayers ?? []));
	track();
	const history = await place<TeamCreationHistory>(
		`<kv-team-creation-history ${terms} gameweek="${gameweek.id}"
			collection="${lineUp?.id}"></kv-team-creation-history>`,
	);
	history.addEventListener("changed:fantasy-players", track);
	const all = (selector: string) => [
		...(history.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
	];
	const texts = (selector: string) =>
		all(selector).map(({ textContent }) => textContent);
	const undo = async (name: string) => {
		// Finds the button by the end of its label, where the name stands. If the row has no
		// button, nothing is clicked and the list stays as it is.
		all(`button[aria-label$="${name}"]`)[0]?.click();
		await frames();
	};
	return { history, texts, track, undo };
}

test("a transfer is taken back in two steps: the purchase, then the sale", async () => {
	const { defender, gameweek, lineUp, midfielder } = team();
	defender.remove();
	pick(gameweek, { name: "Ng", price: 8.5, club: "Fjord" });
	midfielder.remove();
	pick(gameweek, { name: "Haugen", position: "midfielder", price: 9 });
	const { history, texts, undo } = await show(gameweek);
	// Marín is priced 8 and taxed 0.5, which leaves 7.5. Koné is sold at 9 without tax, so his row
	// has no tax text.
	expect(texts("li")).toEqual([
		"MaríndefenderWexham RoversSoldTax: 0.57.5MNgdefenderFjordBought8.5M",
		"KonémidfielderWexham RoversSold9.0MHaugenmidfielderWexham RoversBought9.0M",
	]);
	expect(texts(".total")).toEqual(["2 transfers: −4 points"]);
	await expectAccessible(history);

	// Only the purchases have a button while no sale stands open. Undoing Ng leaves four players
	// and opens Marín's sale, which then gets a button of its own.
	expect(texts("button")).toHaveLength(2);
	await undo("Ng");
	expect(lineUp()).toHaveLength(4);
	await undo("Marín");
	expect(texts(".name")).toEqual(["Koné", "Haugen"]);
	expect(lineUp().map(({ name }) => name)).toContain("Marín");
	await undo("Haugen");
	await undo("Koné");
	expect(texts(".empty")).toEqual(["You haven't changed anything yet."]);
	expect(texts(".total")).toEqual([]);
});

test("a sale is taken back only while there is room", async () => {
	const { defender, gameweek, midfielder } = team();
	defender.remove();
	midfielder.remove();
	pick(gameweek, { name: "Haugen", position: "midfielder" });
	const { texts, undo } = await show(gameweek);
	// Open sales come first: Koné's is open, while Haugen is paired with Marín. With Haugen in
	// midfield Koné can't return, so the first click changes nothing.
	expect(texts(".name")).toEqual(["Koné", "Marín", "Haugen"]);
	await undo("Koné");
	expect(texts(".name")).toHaveLength(3);
	await undo("Haugen");
	await undo("Koné");
	expect(texts(".name")).toEqual(["Marín"]);
});

test("a captain who was sold comes back as captain, unless there is another", async () => {
	const { captain, gameweek, forward } = team();
	const { fantasyPlayerCollection: lineUp } = gameweek;
	captain.remove();
	const { undo } = await show(gameweek);
	await undo("Rossi");
	expect(lineUp?.captain?.name).toBe("Rossi");

	// Now Li is captain before Rossi returns, so Rossi comes back without the captaincy.
	lineUp?.captain?.remove();
	forward.captaincy = "captain";
	await (await show(gameweek)).undo("Rossi");
	expect(lineUp?.fantasyPlayers).toHaveLength(5);
	expect(lineUp?.captain).toBe(forward);
});

test("captaincies and bench places go back to who held them", async () => {
	const { captain, forward, gameweek } = team();
	const { fantasyPlayerCollection: lineUp } = gameweek;
	const reserve = pick(gameweek, { name: "Ng", benchPosition: "sub1" });
	const [, regular] = lineUp?.fantasyPlayers ?? [];
	// Tracking starts anew with Ng on the bench; otherwise he would count as a purchase.
	initTracking(lineUp?.fantasyPlayers);
	captain.captaincy = "non_captain";
	forward.captaincy = "captain";
	regular?.swap(reserve);
	const { history, texts, track, undo } = await show(gameweek);
	expect(texts("li")).toHaveLength(2);
	expect(texts(".total")).toEqual(["0 transfers: 0 points"]);
	await undo("Ng");
	expect(reserve.name).toBe("Ng");
	await undo("Li");
	expect(lineUp?.captain).toBe(captain);
	expect(texts("li")).toEqual([]);

	// There is nobody left to give it back to.
	captain.remove();
	forward.captaincy = "captain";
	track();
	await frames();
	// The one row is the sale of Rossi: a captaincy whose former holder is gone gets no row.
	expect(texts("li")).toHaveLength(1);
	track.mockClear();
	// Called directly, as there is no button for it. It returns before it emits, so no recount
	// follows.
	history.undo(0, "captaincy");
	expect(track).not.toHaveBeenCalled();
	expect(lineUp?.captain).toBe(forward);
});

// Each case makes one transfer. It costs nothing if infinitely many are free, if the penalty is 0,
// or if the tournament limits transfers in all; with a single round no sum is drawn.
test.each([
	["unlimited", {}, `free="Infinity" penalty="4"`, "1 transfer: 0 points"],
	["no penalty", {}, `free="0" penalty="0"`, "1 transfer: 0 points"],
	["a limit", { maxTransfersTotal: 5 }, `free="0"`, "1 transfer: 0 points"],
	["one round", { rounds: [2] }, `free="0"`, undefined],
])("with %s the sum is right", async (_, fields, terms, sum) => {
	const { defender, gameweek } = team(fields);
	defender.remove();
	pick(gameweek, { name: "Ng" });
	const { texts } = await show(gameweek, terms);
	expect(texts(".total")[0]).toBe(sum);
	expect(texts(".penalized")).toEqual([]);
});
