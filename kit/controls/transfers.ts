/*
 * Builds an entry with unsaved changes for the builder and the confirmation, and a second entry
 * with transfers and substitutions already made. The first entry depends on a strict order: pick
 * the old players, start the tracking, remove and replace them, swap captain and reserve, then
 * track the result. All of this runs at import, so that the ids written into the markup examples
 * belong to existing records.
 */
import { entry, pick } from "../../kvw/source/lib/testing/entry";
import { GameweekSubstitution } from "../../kvw/source/models/gameweek-substitution";
import { GameweekTransfer } from "../../kvw/source/models/gameweek-transfer";
import { WhiteLabel } from "../../kvw/source/models/white-label";
import "../../kvw/source/molecules/confirm-transfers/confirm-transfers";
import "../../kvw/source/molecules/substitutions/substitutions";
import tools from "../../kvw/source/molecules/team-creation-actions/team-creation-actions";
import history from "../../kvw/source/molecules/team-creation-history/team-creation-history";
import transfers from "../../kvw/source/molecules/transfers/transfers";
import {
	initTracking,
	trackTransfers,
} from "../../kvw/source/services/track-transfers";
import type { Control } from "../control";

const gameweek = entry({ maxTransfersPerGameweek: 4 });
/**
 * The line-up can be undefined by its type, hence the optional chaining further down.
 */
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
/**
 * Index 0 is the goalkeeper, and the others go round by the remainder: 4 % 3 = 1 gives Borussia
 * Nordkirchen and midfielder. A leaving player and his replacement use the same index, so club and
 * position match.
 */
const role = (index: number) => ({
	club: clubs[index % 3] ?? "",
	position: index ? (positions[index % 3] ?? "") : "goalkeeper",
});

const captain = pick(gameweek, { name: "Petrović", captaincy: "captain" });
const reserve = pick(gameweek, { name: "García", benchPosition: "sub1" });
/**
 * Twelve players leave and eleven come, because the first one here has no row in exchanges.
 */
const leaving = [
	pick(gameweek, { name: "Without a replacement", price: 5 }),
	...exchanges.map(([name, paid, price], index) =>
		pick(gameweek, { name, paid, price, ...role(index) }),
	),
];
// Must come after the picks above and before the first removal, so that it is given the line-up as
// it was.
initTracking(lineUp?.fantasyPlayers);
for (const player of leaving) player.remove();
// The newcomers are picked from the last row to the first, yet keep the index of the row they came
// from. The reversal works on a copy and leaves exchanges as it is.
for (const [index, [, , , name, price]] of [...exchanges.entries()].reverse())
	pick(gameweek, { name, price, ...role(index) });
// Petrović goes to the bench as sub1, and García takes his place on the field and the captaincy.
captain.captaincy = "non_captain";
captain.benchPosition = "sub1";
reserve.captaincy = "captain";
reserve.benchPosition = "field";
if (lineUp) lineUp.substitutes = 3;
/**
 * Reads the players anew at each call, since it also serves as the listener in the builder.
 */
const track = () => trackTransfers(lineUp?.fantasyPlayers ?? []);
track();

/** Two players of another entry, and what one of them cost before. */
const other = entry();
const [regular, newcomer] = [
	pick(other, { name: "Schwarzenbacher-Lindqvist", price: 10 }),
	pick(other, { name: "Koné", club: "Borussia Nordkirchen", price: 8.5 }),
];
// The two records mirror each other: first Koné comes in for Schwarzenbacher-Lindqvist, then the
// reverse.
GameweekSubstitution.create([
	{
		id: 1,
		gameweekId: other.id,
		inPlayerId: newcomer.id,
		outPlayerId: regular.id,
	},
	{
		id: 2,
		gameweekId: other.id,
		inPlayerId: regular.id,
		outPlayerId: newcomer.id,
	},
]);
/**
 * The free transfer gets an original price of 9, the penalized one a price of 10.
 */
const made = ["free", "penalized"].map((transferType, index) =>
	GameweekTransfer.create({
		id: index + 1,
		createdAt: "2027-03-01T10:00:00.000Z",
		soldPrice: regular.seasonPrices?.[0],
		originalPrice: { id: index + 1, price: 9 + index },
		boughtPrice: newcomer.seasonPrices?.[0],
		transferType,
	}),
);

export default {
	title: "Changes of an entry",
	examples: {
		"In the builder": () => {
			const box = document.createElement("div");
			box.style.maxWidth = "360px";
			const whiteLabel = WhiteLabel.create({ id: 9 });
			const { tournament } = gameweek;
			box.append(tools({ whiteLabel, tournament, collection: lineUp }));
			const { freeTransfers: free } = gameweek;
			box.append(history({ gameweek, collection: lineUp, free, penalty: 4 }));
			box.addEventListener("changed:fantasy-players", track);
			return box;
		},
		"Before they are saved": `<kv-confirm-transfers gameweek="${gameweek.id}"></kv-confirm-transfers>`,
		"Made for a round": () =>
			transfers({
				gameweekTransfers: made,
				seasons: other.tournament?.seasons,
				tournament: other.tournament,
			}),
		"From the bench, by themselves": `<kv-substitutions gameweek="${other.id}"></kv-substitutions>`,
	},
} satisfies Control;
