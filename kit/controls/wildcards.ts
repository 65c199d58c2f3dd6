/*
 * Shows the wildcards of an entry in a season of twelve rounds, seen from round 5.
 */
import { entry } from "../../kvw/source/lib/testing/entry";
import { Wildcard } from "../../kvw/source/models/wildcard";
import { WildcardActivation } from "../../kvw/source/models/wildcard-activation";
import "../../kvw/source/molecules/wildcards/wildcards";
import type { Control } from "../control";

const rounds = Array.from({ length: 12 }, (_, index) => index + 1);
const gameweek = entry({ rounds });
const { tournamentId } = gameweek;
// Round 5 lies within the first two ranges, 1 to 6 and 1 to 12, but before the third, which begins
// at 6.
Wildcard.create([
	{ id: 93_001, tournamentId, fromGameweek: 1, toGameweek: 6 },
	{ id: 93_002, tournamentId, fromGameweek: 1, toGameweek: 12 },
	{ id: 93_003, tournamentId, fromGameweek: 6, toGameweek: 12 },
]);
// The first wildcard is already activated, in this very gameweek.
WildcardActivation.create([
	{ id: 93_004, wildcardId: 93_001, gameweekId: gameweek.id },
]);

export default {
	title: "Wildcards",
	examples: {
		"In the middle of a season": `<kv-wildcards gameweek="${gameweek.id}" current-round="5"></kv-wildcards>`,
	},
} satisfies Control;
