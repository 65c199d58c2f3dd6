/*
 * Shows the list from which players are picked for a team, alone and together with its filter. One
 * made-up market supplies the players and the collection of picks. The lists turn clicks into
 * changes of that collection and draw themselves again, and since all of them share it, a pick
 * made in one example is also there in the next one opened.
 */
import { market } from "../../kvw/source/lib/testing/market";
import playerFilter from "../../kvw/source/molecules/player-filter/player-filter";
import playerTable, {
	type PlayerTable,
} from "../../kvw/source/organisms/player-table/player-table";
import type { Control } from "../control";

const { collection, gameweek, realTeamMemberships, tournament } = market();
// Two players are picked from the start, so that both looks of a row can be seen.
for (const index of [2, 5]) collection.add(realTeamMemberships[index] as never);

/** A list that has its players, since the kit has no server to ask. */
function list(fields: object = {}): PlayerTable {
	const table = playerTable({
		tournament,
		gameweek,
		collection,
		position: "midfielder",
		budget: 9,
		round: 8,
		size: 5,
		...fields,
	});
	table.addEventListener("toggle:real-team-membership", (event) => {
		const { realTeamMembership: player } = event as never;
		// The pick that contains finds is the thing to remove, not the player; without one, the
		// player is added.
		const pick = collection.contains(player);
		if (pick) pick.remove();
		else collection.add(player);
		// The collection changes in place and the table's own properties stay the same, so it is
		// told to draw again.
		table.render();
	});
	return Object.assign(table, {
		loadPlayers: async () => {},
		realTeamMemberships,
	});
}

function column(width: number, ...content: Node[]): HTMLElement {
	const box = document.createElement("div");
	box.style.cssText = `display: grid; gap: 8px; max-width: ${width}px`;
	box.append(...content);
	return box;
}

/** The filter at work, as in the builder. */
function search(): HTMLElement {
	const table = list({ size: 19 });
	const bar = playerFilter({ tournament });
	Object.assign(bar, {
		// Emptied because it would ask the server; prices and teams are given instead. The set
		// keeps each team once, though many players share it.
		tournamentChange: async () => {},
		prices: ["any_price", 5, 7, 9, 11],
		realTeams: [
			...new Set(realTeamMemberships.map(({ realTeam }) => realTeam)),
		],
	});
	bar.addEventListener("change:filter", (event) => {
		const { filter } = event as unknown as { filter: { name: string } };
		table.filter = filter;
		// A typed name moves the list to "starred", and an empty one brings back the midfielders.
		// The index starts over, as the new selection may be shorter.
		table.position = filter.name ? "starred" : "midfielder";
		table.index = 0;
	});
	// The way back: the list asks for a reset, and the filter clears itself.
	table.addEventListener("reset:filter", () => bar.reset());
	return column(390, bar, table);
}

export default {
	title: "Pick list",
	examples: {
		"With its filter": search,
		"A narrow column": () => column(300, list({ sortBy: "price" })),
		"A full position": () => column(390, list({ disabled: true })),
		"Nobody is left": () => column(390, list({ filter: { name: "Zidane" } })),
		"No favourites": () =>
			column(390, list({ position: "starred", filter: { dreamTeam: true } })),
	},
} satisfies Control;
