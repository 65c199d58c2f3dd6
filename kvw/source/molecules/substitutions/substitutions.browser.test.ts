/*
 * Sends substitutions over a fake socket to a list that is already on the page, and expects it to
 * show the one that belongs to its round and whose players are known.
 */
import { beforeAll, expect, test, vi } from "vitest";
import substitutions from "../../../../sandbox/texts/en/substitutions.json";
import { server } from "../../lib/model/testing";
import { frames, place } from "../../lib/testing";
import { entry, pick } from "../../lib/testing/entry";
import { socket } from "../../lib/testing/socket";
import { translate } from "../../services/texts/translation";
import "./substitutions";

// Vitest lifts this above the imports, so that whatever loads the client gets the fake.
vi.mock("socket.io-client", () => import("../../lib/testing/socket"));

server.reply = () => ({ substitutions });
beforeAll(() => translate("substitutions"));

test("who comes in during the round is shown at once", async () => {
	const gameweek = entry();
	const [regular, substitute] = ["Koné", "Marín"].map((name) =>
		pick(gameweek, { name }),
	);
	const list = await place(
		`<kv-substitutions gameweek="${gameweek.id}"></kv-substitutions>`,
	);
	const lines = () =>
		[...(list.shadowRoot?.querySelectorAll("li") ?? [])].map(
			({ textContent }) => textContent,
		);
	expect(lines()).toEqual([]);

	// The three differ in one thing each: the first fits, the second is of the next round, and the
	// third brings in an unknown player.
	const change = { inPlayerId: substitute?.id, outPlayerId: regular?.id };
	socket.receive("fantasy:live", {
		gameweekSubstitutions: [
			{ id: 1, gameweekId: gameweek.id, ...change },
			{ id: 2, gameweekId: gameweek.id + 1, ...change },
			// Nothing is known of this one yet.
			{ id: 3, gameweekId: gameweek.id, ...change, inPlayerId: 1 },
		],
	});
	await frames();
	expect(lines()).toEqual(["InMarín WEX Out WEX Koné"]);
});
