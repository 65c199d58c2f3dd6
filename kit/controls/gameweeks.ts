/*
 * Shows the strip of rounds with a full season, a few rounds, days and wildcards. The records
 * behind the last two examples are created while the module loads, and the markup refers to them
 * by id alone, so they have to exist before the strings are built.
 */
import "../../kvw/source/molecules/gameweeks/gameweeks";
import { match, seasonOf } from "../../kvw/source/lib/testing/match";
import { tournament } from "../../kvw/source/lib/testing/tournament";
import { FantasyTeam } from "../../kvw/source/models/fantasy-team";
import { Wildcard } from "../../kvw/source/models/wildcard";
import { WildcardActivation } from "../../kvw/source/models/wildcard-activation";
import type { Control } from "../control";

/**
 * Gives the rounds as JSON: `rounds(3)` is "[1,2,3]". Numbers bring no quotes, so the text fits
 * into a double-quoted attribute as it is.
 */
const rounds = (count: number) =>
	JSON.stringify(Array.from({ length: count }, (_, index) => index + 1));

const contest = tournament();
const team = FantasyTeam.create({ id: 91_000, tournamentId: contest.id });
// Two windows halve the ten rounds, 1 to 5 and 6 to 10, and the third spans them all, so each
// round lies in two wildcards.
Wildcard.create([
	{ id: 91_001, tournamentId: contest.id, fromGameweek: 1, toGameweek: 5 },
	{ id: 91_002, tournamentId: contest.id, fromGameweek: 6, toGameweek: 10 },
	{ id: 91_003, tournamentId: contest.id, fromGameweek: 1, toGameweek: 10 },
]);
// Ties the wildcard of the whole span to the team at round 3, which lies within its 1 to 10.
WildcardActivation.create([
	{ id: 91_004, wildcardId: 91_003, fantasyTeamId: team.id, round: 3 },
]);

const curling = seasonOf("curling");
// Lies in round 2, the one that the example with `custom-matches` has as current.
match("curling", { gameweek: 2, teams: ["Aurelund", "Corvenia"] });

/**
 * Current and chosen round differ, 11 and 12, so that the two marks can be told apart.
 */
const season = `gameweeks="${rounds(38)}" current-gameweek="11" gameweek="12"`;

export default {
	title: "Rounds",
	examples: {
		"A season": `<kv-gameweeks ${season}></kv-gameweeks>`,
		Sections: `<kv-gameweeks ${season} sectionize></kv-gameweeks>`,
		"Size md": `<kv-gameweeks ${season} gameweek-size="md"></kv-gameweeks>`,
		"Size xs": `<kv-gameweeks ${season} gameweek-size="xs"></kv-gameweeks>`,
		"A few rounds": `<kv-gameweeks gameweeks="[1,2,3]" current-gameweek="2" gameweek="2"></kv-gameweeks>`,
		"Days of the year": `<kv-gameweeks gameweeks="${rounds(60)}" current-gameweek="32" gameweek="33" gw-as-date></kv-gameweeks>`,
		"Days of the matches": `<kv-gameweeks gameweeks="[1,2,3]" current-gameweek="2" gameweek="2" custom-matches season="${curling.id}"></kv-gameweeks>`,
		Wildcards: `<kv-gameweeks gameweeks="${rounds(10)}" current-gameweek="4" gameweek="4" tournament="${contest.id}" team="${team.id}"></kv-gameweeks>`,
	},
} satisfies Control;
