import { entry, pick } from "../../kvw/source/lib/testing/entry";
import "../../kvw/source/molecules/confirm-transfers/confirm-transfers";
import {
	initTracking,
	trackTransfers,
} from "../../kvw/source/services/track-transfers";
import type { Control } from "../control";

const gameweek = entry({ maxTransfersPerGameweek: 4 });
const { fantasyPlayerCollection: lineUp } = gameweek;

/** Who goes, with what he has cost and costs now, and who comes. */
const exchanges = [
	["Marín", 7, 8, "Koné", 8.5],
	["Schwarzenbacher-Lindqvist", 9, 9, "Ó Súilleabháin", 4],
	["Álvarez", 5, 4.8, "van der Sonnenberg", 11],
	["Li", 6, 6, "Papadimitropoulos", 6],
	["Okafor", 5, 5.4, "Ng", 5],
	["Jansen", 4, 4, "Björnsdóttir", 4],
	["Rossi", 12, 13, "Da Silva Santos", 12.5],
	["Novák", 5, 5, "Kowalczyk", 5],
	["Haugen", 5, 5, "Yılmaz", 5.5],
	["Murphy", 7, 7, "Dubois", 6.5],
	["Singh", 8, 8, "Fernández", 8],
] as const;

const clubs = ["Wexham Rovers", "Borussia Nordkirchen", "Atlético Valdemora"];
const positions = ["defender", "midfielder", "forward"];
const role = (index: number) => ({
	club: clubs[index % 3] ?? "",
	position: positions[index % 3] ?? "",
});

const captain = pick(gameweek, { name: "Petrović", captaincy: "captain" });
const reserve = pick(gameweek, { name: "García", benchPosition: "sub1" });
const leaving = [
	pick(gameweek, { name: "Without a replacement", price: 5 }),
	...exchanges.map(([name, paid, price], index) =>
		pick(gameweek, { name, paid, price, ...role(index) }),
	),
];
initTracking(lineUp?.fantasyPlayers);
for (const player of leaving) player.remove();
for (const [index, [, , , name, price]] of [...exchanges.entries()].reverse())
	pick(gameweek, { name, price, ...role(index) });
captain.captaincy = "non_captain";
captain.benchPosition = "sub1";
reserve.captaincy = "captain";
reserve.benchPosition = "field";
trackTransfers(lineUp?.fantasyPlayers ?? []);

export default {
	title: "Changes of an entry",
	examples: {
		"Before they are saved": `<kv-confirm-transfers gameweek="${gameweek.id}"></kv-confirm-transfers>`,
	},
} satisfies Control;
