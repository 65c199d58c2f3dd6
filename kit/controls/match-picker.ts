/*
 * Puts the match picker for a new tournament on show with thirteen invented football duels in four
 * gameweeks. The teams are made first, since the duels refer to them by id, and the picker then
 * gets its matches through a replaced load on the match model. Choices made in advance have to
 * wait until those matches have arrived.
 */
import type { Answer } from "../../kvw/source/lib/model";
import { match, seasonOf } from "../../kvw/source/lib/testing/match";
import { RealMatch } from "../../kvw/source/models/real-match";
import picker, {
	type EditFixtures,
} from "../../kvw/source/molecules/edit-fixtures/edit-fixtures";
import type { Control } from "../control";

const season = seasonOf("football");
Object.assign(season.league ?? {}, { name: "Nordic League" });

const ids = match("football", {
	teams: [
		"Wexham Rovers",
		"Borussia Nordkirchen",
		"Atlético Brisa",
		"Fjord FK",
		"Steel City",
		"Harbour United",
	],
}).realTeamIds as number[];

/** The pairs of each round; in the last one, two teams play twice. */
const rounds = ["01 23 45", "02 14 35", "03 15 24", "04 13 25 01"];

/**
 * Each digit is a place in ids: "14" in the second round pairs the second team with the fifth, in
 * gameweek 12 on 20 January.
 */
const duels = rounds.flatMap((pairs, index) =>
	pairs.split(" ").map((pair) =>
		match("football", {
			realTeamIds: [...pair].map((place) => ids[Number(place)]),
			gameweek: index + 11,
			startTime: `2027-01-${16 + index * 4}T18:30:00`,
		}),
	),
);

// The kit has no server.
Object.assign(RealMatch, {
	// Of the query only the price context counts here: "dummy" gives an empty list, anything else
	// all the duels.
	load: async ({ price_context = "" } = {}): Promise<Partial<Answer>> => ({
		realMatches: price_context === "dummy" ? [] : duels,
	}),
});

const example =
	(
		attributes: Partial<EditFixtures>,
		act: (element: EditFixtures) => void = () => {},
	) =>
	() => {
		const element = picker({ season, ...attributes });
		const start = () => act(element);
		// With once, act runs for the first change only, so changes that follow from its own
		// choices don't start it again.
		element.addEventListener("change:matches", start, { once: true });
		return element;
	};

export default {
	title: "Matches of a new tournament",
	examples: {
		"Several gameweeks": example({ priceContext: "season" }, (element) => {
			// The test holds for gameweeks 11 and 12, the first six duels. Places 9 and 10 are the
			// first two of gameweek 14.
			element.selectAll(({ gameweek }) => gameweek < 13);
			element.selectedRound = 14;
			element.toggle(...duels.slice(9, 11));
		}),
		"One gameweek": example({ priceContext: "gameweek" }, (element) =>
			element.toggle(...duels.slice(0, 2)),
		),
		"Nothing to come": example({ priceContext: "dummy", isAdmin: true }),
	},
} satisfies Control;
