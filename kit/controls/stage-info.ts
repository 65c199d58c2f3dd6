/*
 * Shows the card of a coming cycling stage, once with climbs and once as a time trial. The matches
 * are created at import, while a card is built when its example is called.
 */
import { match } from "../../kvw/source/lib/testing/match";
import stageInfo from "../../kvw/source/molecules/stage-info/stage-info";
import { column } from "../column";
import type { Control } from "../control";

const stage = (gameweek: number, details: object) =>
	match("cycling", {
		gameweek,
		details: { endTime: "2027-01-16T18:05:00", distance: 198, ...details },
	});

const hilly = stage(41, { name: "Courtivaux / Saint-Orvin" });
// The results aren't kept: what these climbs have in common with the stage above is the sport and
// gameweek 41.
for (const difficulty of [1, 3])
	match("cycling", {
		gameweek: 41,
		details: { matchType: "climb", difficulty },
	});
const alone = stage(42, {
	startLocation: "Grandval-le-Haut-sur-Mer",
	endLocation: "Notre-Dame-de-Bellecombe",
	distance: 31.5,
});

const card = (fields: object) => () => column(340, stageInfo(fields));

export default {
	title: "A stage to come",
	examples: {
		"With climbs": card({ match: hilly, round: 41 }),
		"A time trial, primary": card({ match: alone, round: 42, primary: true }),
	},
} satisfies Control;
