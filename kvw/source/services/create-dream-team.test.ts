/*
 * Runs createDreamTeam against a stubbed server and checks the team that comes back for a match
 * collection whose rounds end relative to now. The tests share server.reply, so each one sets it
 * before the call. They cover who gets a place, which round is chosen and how a failed load ends.
 */
import { expect, test, vi } from "vitest";
import { server } from "../lib/model/testing";
import { MatchCollection } from "../models";
import createDreamTeam from "./create-dream-team";

const HOUR = 3_600_000;

let ids = 1;

/** A collection whose rounds end so many hours from now. */
const played = (endTimes: Record<number, number>) =>
	MatchCollection.create({
		id: ids++,
		gameweeks: Object.keys(endTimes).map(Number),
		endTimes: Object.fromEntries(
			Object.entries(endTimes).map(([round, hours]) => [
				round,
				new Date(Date.now() + hours * HOUR).toISOString(),
			]),
		),
	});

/** Has the server tell these players, all of one club. */
function best(...players: [position: string, form: number, price: number][]) {
	// The reply is a function, so each answer draws fresh ids from the counter, while realPlayerId
	// starts at 1 again and follows the order of the arguments.
	server.reply = () => ({
		dreamTeamPlayers: players.map(([position, form, price], index) => ({
			id: ids++,
			realPlayerId: index + 1,
			realTeamId: 1,
			position,
			form,
			price,
		})),
	});
}

test("has those whom the formation takes, whatever their club, and their sums", async () => {
	best(
		["forward", 10.5, 6.25],
		["goalkeeper", 7, 4.5],
		["goalkeeper", 6, 9],
		["defender", 0.1, 3],
		["midfielder", 0.2, 3],
		["forward", 0, 3],
		["defender", 5, 9],
	);
	const { collection, dreamTeam, gameweek, team, totalCost, totalScore } =
		(await createDreamTeam(played({ 4: -1 }), "five_a_side")) ?? {};
	// Players 3 and 7, the second goalkeeper and the second defender, find no place. The others
	// cost 6.25 + 4.5 + 3 + 3 + 3 = 19.75, which is written as 19.8.
	const ids = [1, 2, 4, 5, 6];
	expect(dreamTeam?.map(({ realPlayerId }) => realPlayerId)).toEqual(ids);
	expect(collection?.fieldPlayers).toHaveLength(5);
	expect(gameweek?.fantasyTeam).toBe(team);
	expect([totalScore, totalCost]).toEqual([17.8, "19.8"]);
});

test.each([
	["the one that has been played", { 4: -1 }, 4],
	["the last that has ended", { 4: -200, 5: -30, 6: 100 }, 5],
	["the first, before any has", { 4: 30, 5: 200 }, 4],
])("belongs to a round: %s", async (_, endTimes, round) => {
	// An empty list is still an answer, so a team is built and its sums are zero.
	best();
	const team = await createDreamTeam(played(endTimes), "football");
	expect(team?.gameweek.gameweek).toBe(round);
	expect([team?.totalScore, team?.totalCost]).toEqual([0, "0.0"]);
});

test.each([
	["a refusal", () => Response.json({ message: "busy" }, { status: 503 })],
	["an answer without players", () => ({ seasons: [] })],
])("%s gives no team, and the console tells why", async (_, reply) => {
	const log = vi.spyOn(console, "error").mockImplementation(() => {});
	server.reply = reply;
	expect(await createDreamTeam(played({ 4: -1 }), "football")).toBeUndefined();
	expect(log).toHaveBeenCalledOnce();
	log.mockRestore();
});
