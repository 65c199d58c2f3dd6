/*
 * Shows the facts of two tournaments, one with a prize pool and one with named prizes, at full
 * width or in a column of 340.
 */
import { tournament } from "../../kvw/source/lib/testing/tournament";
import facts from "../../kvw/source/molecules/dashboard-tournament-info/dashboard-tournament-info";
import { column } from "../column";
import type { Control } from "../control";

const money = tournament({
	buyIn: 50,
	rake: 5,
	prizePoolAmount: 125_000,
	fantasyTeamsCount: 2410,
});
const goods = tournament({ prizes: ["A signed bat", "A cap", "A cap"] });

/**
 * Returns a function, so that the element is made when the example is shown.
 */
const narrow = (properties: object) => () => column(340, facts(properties));

export default {
	title: "Tournament facts",
	examples: {
		"In a wide place": () => facts({ tournament: money }),
		"In a side card": narrow({
			tournament: money,
			"no-header": true,
			lite: true,
		}),
		"With fixed prizes": narrow({ tournament: goods, "no-header": true }),
	},
} satisfies Control;
