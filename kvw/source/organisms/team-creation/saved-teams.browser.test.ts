/*
 * Puts a saved team into a builder by clicking it in the picker, and checks the line-up, the token
 * events and whether the picker closes. The builder starts with player 111, so a replaced line-up
 * can be told from an untouched one. Saved players count only if the tournament offers them, which
 * 999 stands for by being absent.
 */
import "../../lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import type { SavedTeams } from "../saved-teams/saved-teams";
import {
	answers,
	build,
	lineUp,
	list,
	pick,
	serve,
	tournamentAnswer,
} from "./testing";

beforeEach(serve);

/**
 * Counts on through all tests, so that no record shares its id with one from an earlier test.
 */
let ids = 800;

/** Someone of a saved team as the server tells of him. */
const saved = (realPlayerId: number, fields: object = {}) => ({
	id: ids++,
	fantasyPlayerCollectionId: 700,
	realPlayerId,
	// Clubs and positions may have changed since.
	realTeamId: 99,
	position: "forward",
	benchPosition: "field",
	captaincy: "non_captain",
	...fields,
});

/** Picks a saved team of these players in a builder that has 111. */
async function use(fantasyPlayers: object[]) {
	const id = ids++;
	answers["/saved_teams?"] = () => ({
		savedTeams: [{ id, name: "Mine", favourite: true }],
		playerCounts: { [id]: 5 },
		total: 1,
	});
	answers[`/saved_teams/${id}`] = () => ({ fantasyPlayers });
	const builder = await build(tournamentAnswer());
	list(builder);
	pick(builder, 111);
	// Listens only after 111 is picked, so that just the change by the saved team is counted.
	const tokens = vi.fn();
	builder.addEventListener("teamtokenChanged", tokens);
	builder.showSavedTeams();
	const picker = document.querySelector("kv-saved-teams") as SavedTeams;
	const name = await vi.waitUntil(() =>
		picker.shadowRoot?.querySelector<HTMLElement>("li .name"),
	);
	name.click();
	return { builder, picker, tokens };
}

test("a saved team stands as the tournament allows, in one step", async () => {
	const { builder, picker, tokens } = await use([
		saved(112, { benchPosition: "sub1" }),
		saved(101, { captaincy: "vice_captain" }),
		saved(102),
		saved(999),
		saved(103),
		saved(105),
		saved(104, { captaincy: "captain" }),
	]);
	// 999 isn't offered, and 112 from the bench is sorted behind the five from the field, who take
	// all places. Of the captaincies only that of 104 remains.
	await expect
		.poll(() => lineUp(builder))
		.toEqual({ f: [101, 102, 103, 105], c: 104 });
	expect(tokens).toHaveBeenCalledOnce();
	await expect.poll(() => picker.isConnected).toBe(false);
});

test("one of which only some take part says how many came", async () => {
	const { builder, picker } = await use([saved(101), saved(999)]);
	const toast = await vi.waitUntil(() =>
		document.querySelector("kv-notification"),
	);
	// The 5 comes from playerCounts and not from the two players loaded; the 1 is the size of the
	// new line-up.
	expect(toast.textContent).toContain("1 of the 5 players");
	expect(lineUp(builder)).toEqual({ f: [101] });
	toast.remove();
	await expect.poll(() => picker.isConnected).toBe(false);
});

test("one of which nobody takes part leaves the line-up alone, and says so", async () => {
	// The failure is logged with console.error, which is silenced here.
	const errors = vi.spyOn(console, "error").mockReturnValue();
	const { builder, picker } = await use([saved(999)]);
	await expect
		.poll(() => document.querySelector("kv-notification"))
		.not.toBeNull();
	// The error is thrown before the line-up is reset, so 111 stays.
	expect(lineUp(builder)).toEqual({ f: [111] });
	expect(picker.isConnected).toBe(true);
	expect(picker.picked).toBeUndefined();
	errors.mockRestore();
	document.querySelector("kv-notification")?.remove();
	picker.closest("kv-modal")?.remove();
});
