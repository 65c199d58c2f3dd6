/*
 * Runs a builder through its submit with canned server answers and checks the order of what
 * follows. Where an offer opens, submit stays pending until its dialog has closed, and
 * saved:fantasy-team fires only after that. New entries go through enter and are offered other
 * tournaments, while a changed entry goes through change and is offered the user's other teams.
 * The answers table is shared, so an answer must be set before the step that asks for it.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { Modal } from "../../atoms/modal/modal";
import "../../lib/model/testing";
import { frames } from "../../lib/testing";
import type { TeamCreation } from "./team-creation";
import {
	answers,
	build,
	change,
	entryAnswer,
	list,
	pick,
	serve,
	tournamentAnswer,
} from "./testing";

beforeEach(() => {
	serve();
	// Dialogs stand in the document and not in the builder, so one left open would be found by the
	// next test's bodyOf.
	for (const dialog of document.querySelectorAll("kv-modal")) dialog.remove();
});

/** What follows once the offers are over. */
function follow(builder: TeamCreation) {
	const saved = vi.fn();
	builder.addEventListener("saved:fantasy-team", saved);
	return saved;
}

/** What stands in a dialog that has opened by now, or soon will. */
const bodyOf = (name: string) =>
	vi.waitUntil(() => document.querySelector<HTMLElement>(name), 3000);

const close = ({ parentElement: dialog }: HTMLElement, reason?: Error) => {
	(dialog as Modal).close(reason);
};

/** Enters a freeroll, beside which there is another tournament. */
async function enter(
	looks = "",
	related = (): object => ({
		tournaments: [tournamentAnswer({ fantasyTeamsCount: 3 }).tournament],
	}),
) {
	const entered = tournamentAnswer({ captains: 0, freeroll: true });
	const { id } = entered.tournament;
	// offerTournaments stops at a team without a tournament, so the saved team has to name the one
	// entered.
	answers["/fantasy_teams"] = () => ({
		fantasyTeam: { id, tournamentId: id },
	});
	answers[`/tournaments/${id}/related`] = related;
	const builder = await build(
		entered,
		`context="new" teamtoken="e30=" financial="₹" ${looks}`,
	);
	list(builder);
	pick(builder, 101, 102, 103, 104, 105);
	// The spy listens before submit is called, as properties are evaluated in order. The promise
	// is handed out unawaited because it can't end before the dialog does.
	return { builder, saved: follow(builder), submitted: builder.submit() };
}

test("a new entry leads on when the offer of other tournaments is over", async () => {
	const { builder, saved, submitted } = await enter();
	const offer = await bodyOf("kv-related-tournaments");
	expect(offer).toMatchObject({
		team: { tournament: builder.tournament },
		financial: "₹",
	});
	expect(builder.inert).toBe(true);
	expect(saved).not.toHaveBeenCalled();
	close(offer, new Error("closed"));
	await submitted;
	expect(saved).toHaveBeenCalledOnce();
});

test("the offer closes with the page that it belongs to", async () => {
	const { builder, saved, submitted } = await enter();
	const offer = await bodyOf("kv-related-tournaments");
	// Leaving the document makes whileAttached close the dialog; submit still resolves, but
	// nothing is announced.
	builder.remove();
	await submitted;
	expect(offer.isConnected).toBe(false);
	expect(saved).not.toHaveBeenCalled();
});

test("hosts can do without offers, and one that fails holds nobody up", async () => {
	const first = await enter("skip-related");
	await first.submitted;
	expect(first.saved).toHaveBeenCalledOnce();
	const second = await enter("", () => Response.json({}, { status: 500 }));
	await second.submitted;
	expect(second.saved).toHaveBeenCalledOnce();
	expect(document.querySelector("kv-related-tournaments")).toBeNull();
});

test("the changes of an entry are offered for the user's others, also where answers are slow", async () => {
	const answered = entryAnswer();
	const sibling = entryAnswer();
	const builder = await change(answered);
	const saved = follow(builder);
	answers[`/gameweeks/${answered.gameweek.id}`] = async () => {
		// offerTeams gives its search 5000 ms, so an answer after 1200 ms still opens the dialog,
		// and the 3000 ms of bodyOf cover that delay.
		await new Promise((resolve) => setTimeout(resolve, 1200));
		return {
			gameweeks: [sibling.gameweek],
			fantasyTeams: [sibling.fantasyTeam],
			tournaments: [sibling.tournament],
		};
	};
	list(builder);
	pick(builder, 102, 112, 103, 113);
	// By now the round has them, and none is free any more.
	answers[`/fantasy_teams/${answered.fantasyTeam.id}`] = ({ method }) =>
		method === "GET"
			? answered
			: {
					fantasyTeam: answered.fantasyTeam,
					gameweekTransfers: [1, 2].map((id) => ({
						id,
						gameweekId: answered.gameweek.id,
					})),
				};
	builder.setFinishTab("history");
	const submitted = builder.submit();
	close(await bodyOf("kv-confirm-transfers"));
	const offer = await bodyOf("kv-related-teams");
	await frames();
	expect(builder.gameweek?.freeTransfers).toBe(0);
	// The cost stands in the builder's own text and under .points in the history's shadow root;
	// both must still say 4 once the round has counted the transfers.
	const costs = [".cost b", "kv-team-creation-history"].map((name) => {
		const found = builder.shadowRoot?.querySelector(name);
		const points = found?.shadowRoot?.querySelector(".points") ?? found;
		return points?.textContent?.match(/\d+/)?.[0];
	});
	expect(costs).toEqual(["4", "4"]);
	expect(offer).toHaveProperty("gameweek", builder.gameweek);
	expect(saved).not.toHaveBeenCalled();
	close(offer, new Error("closed"));
	await submitted;
	expect(saved).toHaveBeenCalledOnce();
	expect(document.querySelector("kv-related-tournaments")).toBeNull();
});
