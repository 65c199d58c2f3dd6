/*
 * Shows the results of a day of races as a stack of heats, one block for each batch of the match.
 * The three days are made when the module loads, from lists of runners, and the blocks are built
 * on each call.
 */
import { raceDay } from "../../kvw/source/lib/testing/race-day";
import type { RealMatch } from "../../kvw/source/models/real-match";
import batchedResults from "../../kvw/source/organisms/batched-results/batched-results";
import type { Control } from "../control";

/**
 * Between them the runners cover a winner with prize money, a gallop, a horse that isn't priced,
 * and a disqualified one without a rank.
 */
const finished = [
	{
		name: "Rusty Drummer",
		trainer: "Skogesater",
		points: 3600,
		rank: 1,
		rank1: 1,
		finished: 1,
		prize_money: 50000,
		km_time: "1:11.5",
	},
	{
		name: "Extraordinary Almanac of Northfield",
		trainer: "van den Hoogenband",
		rider: "Vestestolen",
		points: 1850,
		rank: 2,
		gallop: 1,
		km_time: "1:11.7",
	},
	{ name: "Out of the Game", isPriced: false, points: 750, rank: 3 },
	{ name: "Hazel Fiddle", points: 0, disqualified: 1 },
];
/**
 * Without points, ranks or times, for a heat that is still to be run.
 */
const coming = [
	{ name: "Marble Lantern", lane: 2 },
	{ name: "Lucky Oration", lane: 1, rider: "Myredalen" },
];

const heats = (match: RealMatch) => () => {
	const box = document.createElement("div");
	box.style.cssText = "display: grid; gap: 12px";
	box.append(
		...match.batches.map((batch, index) =>
			batchedResults({ match, season: match.season, batch, index }),
		),
	);
	return box;
};

/**
 * The last day, `[[]]`, is one heat without runners, not a day without heats.
 */
export default {
	title: "A day at the races",
	examples: {
		"While it is held": heats(raceDay([finished, coming])),
		"All is confirmed": heats(raceDay([finished], { status: "confirmed" })),
		"Nothing is known yet": heats(raceDay([[]], { status: "pending" })),
	},
} satisfies Control;
