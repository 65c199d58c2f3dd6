/*
 * Checks the list of past transfers with models built by the test helpers and a fake server. The
 * helper exchanged builds a round and stores the server's answer under the entry's id; show then
 * places the element, whose load asks for that entry. A round made by entry alone has no stored
 * answer, so its load fails with a 404, which the last test relies on.
 */
import { beforeAll, beforeEach, expect, test } from "vitest";
import type { SportName } from "../../../../kelvane-rules";
import fantasy from "../../../../sandbox/texts/en/fantasy.json";
import texts from "../../../../sandbox/texts/en/transfers.json";
import { server } from "../../lib/model/testing";
import { frames, place } from "../../lib/testing";
import { entry, pick } from "../../lib/testing/entry";
import type { Gameweek } from "../../models/gameweek";
import { invalidate } from "../../services/load-team";
import { translate } from "../../services/texts/translation";
import type { Transfers } from "./transfers";
import "./transfers";

/** What the server knows of each round. */
const rounds = new Map<string, object>();

beforeAll(async () => {
	server.reply = ({ url }) => {
		// Texts are asked for through the same server, so they must be told apart from teams by
		// the address.
		if (url.includes("/translations/")) return { fantasy, transfers: texts };
		const [, id = ""] = /fantasy_teams\/(\d+)/.exec(url) ?? [];
		return (
			rounds.get(id) ?? Response.json({ message: "gone" }, { status: 404 })
		);
	};
	await translate("transfers");
});
beforeEach(invalidate);

/** A round for which players were exchanged: bought at 9, sold at 10, for others who cost 8.5. */
function exchanged(sport: SportName, ...types: string[]): Gameweek {
	const gameweek = entry({ sport });
	const { fantasyTeamId, tournament } = gameweek;
	// Each type makes one transfer. An empty type leaves out the player who came, which makes a
	// row that the template must skip.
	const gameweekTransfers = types.map((transferType) => {
		const sold = pick(gameweek, { name: "Marín", price: 10 });
		const bought = pick(gameweek, { name: "Koné", price: 8.5 });
		const { id, realPlayerId } = sold;
		return {
			id,
			gameweekId: gameweek.id,
			soldPriceId: realPlayerId,
			boughtPriceId: transferType ? bought.realPlayerId : undefined,
			originalPrice: { id, price: 9 },
			transferType,
			createdAt: "2027-03-01T10:00:00",
		};
	});
	// The key is a string because the server reads the id out of the address. The sport isn't
	// repeated here, as entry was given it.
	rounds.set(`${fantasyTeamId}`, {
		fantasyTeam: { id: fantasyTeamId },
		gameweek: { id: gameweek.id, gameweek: gameweek.gameweek },
		gameweekTransfers,
		tournament: { id: tournament?.id },
		seasons: tournament?.seasons?.map(({ id }) => ({ id })),
	});
	return gameweek;
}

async function show({ id }: Gameweek) {
	const list = await place<Transfers>(
		`<kv-transfers gameweek="${id}"></kv-transfers>`,
	);
	const read = (selector: string) =>
		[...(list.shadowRoot?.querySelectorAll(selector) ?? [])].map(
			({ textContent }) => textContent,
		);
	return { list, read };
}

test.each<[SportName, string, string]>([
	["football", "9.5M", "8.5M"],
	["golf", "10.0M", "8.5M"],
	["cc_ski", "10.0M", "8.5M"],
	["horses", "10.000.000", "8.500.000"],
])(
	"in %s a player went for %s, and another came for %s",
	async (sport, sale, purchase) => {
		// One of them lacks the player who came.
		const { read } = await show(exchanged(sport, "free", "", "penalized"));
		// Three transfers are sent but two rows expected, as the middle one lacks a player. The
		// load is asynchronous, so the rows are polled for.
		await expect.poll(() => read("li")).toHaveLength(2);
		// Football taxes the gain from 9 to 10, hence 9.5M; the other three sports show the full
		// price.
		expect(read(".price")).toEqual([sale, purchase, sale, purchase]);
		expect(read(".name")).toEqual(["Marín", "Koné", "Marín", "Koné"]);
		expect(read(".mark")).toEqual(["Free", "−4 points"]);
		expect(read(".bad")).toEqual(["−4 points"]);
		expect(read(".tax")).toEqual(["0.5M tax", "0.5M tax"]);
		expect(read(".date")[0]).toBe("1 Mar 2027 10:00");
	},
);

test("another round's transfers take the place of the first one's, also when they fail", async () => {
	const { list, read } = await show(exchanged("football", "free"));
	await expect.poll(() => read("li")).toHaveLength(1);
	// Setting the property runs gameweekChange, which drops the old rows before it loads the new
	// ones.
	list.gameweek = exchanged("football", "free", "free");
	await expect.poll(() => read("li")).toHaveLength(2);
	list.gameweek = entry();
	// The list is emptied at once, so polling could succeed before the 404 is back; waiting some
	// frames gives the failure time to arrive.
	await frames(4);
	expect(read("li")).toEqual([]);
});
