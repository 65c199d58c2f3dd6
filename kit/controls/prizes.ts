/*
 * Shows a table of prizes in three settings and a list of fixed prizes. The tournaments are made
 * when the module loads. The table receives its tournament as an object, whereas the list is
 * written as markup.
 */
import "../../kvw/source/molecules/prizes/prizes";
import { tournament } from "../../kvw/source/lib/testing/tournament";
import prizeDistribution from "../../kvw/source/molecules/prize-distribution/prize-distribution";
import type { Control } from "../control";

// Without an id they are unsaved, and nothing is loaded.
const guaranteed = tournament({ id: null, guaranteedPrizePoolAmount: 500 });
const large = tournament({ id: null, fantasyTeamsCount: 4321 });
/**
 * Keeps an id, because the markup below can name its tournament only by that. One prize holds
 * several lines of text, and another occurs twice.
 */
const goods = tournament({
	prizes: [
		"A week in Goa\nFlights for two\nSeven nights by the sea",
		"A signed bat",
		"A signed bat",
		"A cap",
	],
});

const table = (properties: object) => () => prizeDistribution(properties);

export default {
	title: "Prizes",
	examples: {
		"The prize table": table({ tournament: guaranteed }),
		"With titles alone": table({
			tournament: guaranteed,
			"table-head": true,
			withoutHeader: true,
		}),
		"Trying other numbers of entries": table({
			tournament: large,
			preview: true,
		}),
		"Fixed prizes": `<kv-prizes tournament="${goods.id}"></kv-prizes>`,
	},
} satisfies Control;
