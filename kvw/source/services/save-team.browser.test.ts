/*
 * Saves teams through saveTeam against a stubbed server and checks what was sent and what the user
 * is told. A test sets the server's reply, saves, then reads the last recorded request or the text
 * of the notifications in the document. Both tests share one line-up, so it is reset before each
 * of them, along with the requests, the toasts and the reply.
 */
import "../lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import { server } from "../lib/model/testing";
import {
	FantasyPlayer,
	FantasyPlayerCollection,
	FantasyTeam,
	SavedTeam,
} from "../models";
import { config } from "./config";
import saveTeam from "./save-team";
import { initTracking, trackTransfers } from "./track-transfers";

const toasts = () =>
	[...document.querySelectorAll("kv-notification")].map(
		({ textContent }) => textContent,
	);

const lineUp = FantasyPlayerCollection.create({ gameType: "five_a_side" });
const pick = (realPlayerId: number) =>
	FantasyPlayer.create({
		realPlayerId,
		realTeamId: 1,
		position: "forward",
		benchPosition: "field",
		captaincy: "non_captain",
		fantasyPlayerCollectionId: lineUp.id,
	});

const sent = () => server.requests.at(-1)?.body as Record<string, unknown>;

/** Answers all but the texts. */
const answer = (reply: () => Response | object | Promise<never>) => {
	server.reply = ({ url }) =>
		url.includes("/translations/")
			? { team: { full: "The tournament is full." } }
			: reply();
};
answer(() => ({}));

beforeEach(() => {
	for (const toast of document.querySelectorAll("kv-notification"))
		toast.remove();
	lineUp.reset();
	server.requests = [];
	answer(() => ({}));
});

test("sends the record, what changed and the whole line-up", async () => {
	// The tracker starts from players 1 and 2. With 1 removed and 3 picked, it finds one swap,
	// sent as [[1, 3]]: who left, then who came.
	initTracking([pick(1), pick(2)]);
	lineUp.fantasyPlayers[0]?.remove();
	const bought = pick(3);
	trackTransfers(lineUp.fantasyPlayers);
	answer(() => ({ fantasyTeam: { id: 70 } }));

	const team = FantasyTeam.create({ uuid: "u-1", tournamentId: 4, funds: 40 });
	await saveTeam(team, lineUp, { round: 8 });
	// The order follows the spreads in saveTeam, and uuid comes last, added only because a new
	// team's id is negative.
	expect(Object.keys(sent())).toEqual([
		"fantasyTeam",
		"transfers",
		"internal",
		"fantasyPlayerCollection",
		"round",
		"uuid",
	]);
	// Extra fields are ignored here but extra list items are not, so the line-up has to hold
	// exactly players 2 and 3.
	expect(sent()).toMatchObject({
		fantasyTeam: { id: team.id, uuid: "u-1", tournamentId: 4, funds: 40 },
		transfers: [[1, 3]],
		internal: {},
		fantasyPlayerCollection: {
			id: lineUp.id,
			gameType: "five_a_side",
			fantasyPlayersAttributes: [
				{ realPlayerId: 2 },
				{ id: bought.id, realPlayerId: 3, benchPosition: "field" },
			],
		},
		round: 8,
		uuid: "u-1",
	});

	// The stored uuid of an entry would make each of its later changes a repetition.
	await saveTeam(FantasyTeam.create({ id: 70, uuid: "u-1" }), lineUp);
	expect(sent().uuid).not.toBe("u-1");
	expect(server.requests.at(-1)).toMatchObject({ method: "PATCH" });

	await saveTeam(SavedTeam.create({ name: "Mine", favourite: true }), lineUp);
	expect(server.requests.at(-1)?.url).toMatch(/saved_teams$/);
	expect(sent()).not.toHaveProperty("round");
});

test("tells why it failed, unless the page does", async () => {
	// Set directly and not through answer(), so a request for texts would get the 422 as well.
	server.reply = () => Response.json({ message: "team.full" }, { status: 422 });
	const save = () => saveTeam(FantasyTeam.create({}), lineUp);
	await expect(save()).rejects.toMatchObject({ message: "team.full" });
	await vi.waitFor(() => expect(toasts()).toEqual(["The tournament is full."]));

	// An excluded message still rejects, but saveTeam raises no toast for it.
	config.excludeErrors = ["team.full"];
	await expect(save()).rejects.toMatchObject({ message: "team.full" });
	config.excludeErrors = [];
	answer(() => Promise.reject(new TypeError("Failed to fetch")));
	await expect(save()).rejects.toThrow();
	// Passes only once a single toast is left and it lacks "full", so the first one has to be gone
	// by then.
	await vi.waitFor(() =>
		expect(toasts()).toEqual([expect.not.stringContaining("full")]),
	);
});
