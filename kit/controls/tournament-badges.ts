/*
 * Lays out the small elements that describe a tournament, either for the same three tournaments or
 * for one tournament per status. The markup names a tournament by its id alone, so the records
 * have to exist before an element looks for them. The fixtures are therefore made at import, ahead
 * of the strings. The ring stands apart: it takes a percentage and needs no record.
 */
import "../../kvw/source/molecules/progress-bar-radial/progress-bar-radial";
import "../../kvw/source/molecules/rules/rules";
import "../../kvw/source/molecules/tournament-duration/tournament-duration";
import "../../kvw/source/molecules/tournament-flag/tournament-flag";
import "../../kvw/source/molecules/tournament-info-small/tournament-info-small";
import "../../kvw/source/molecules/tournament-labels/tournament-labels";
import "../../kvw/source/molecules/tournament-progress/tournament-progress";
import "../../kvw/source/molecules/tournament-status/tournament-status";
import { tournament } from "../../kvw/source/lib/testing/tournament";
import { Tournament } from "../../kvw/source/models/tournament";
import { Wildcard } from "../../kvw/source/models/wildcard";
import type { Control } from "../control";

// Without an id they are unsaved, and nothing is loaded.
const season = tournament(
	{
		id: null,
		gameType: "hockey_eight_a_side",
		captains: 1,
		passwordProtected: true,
		prizeDistributionType: "satellite",
		maxTransfersPerGameweek: 2,
		maxTransfersTotal: 20,
		maxFantasyTeamsPerUser: 3,
		details: { satellite_tournament: 1 },
	},
	{ rounds: [12, 13, 14], sport: "hockey", leagues: ["Fjord Hockey League"] },
);
// Both wildcards refer to the id of the season, which must have been created by now.
Wildcard.create([
	{ id: 90_001, tournamentId: season.id },
	{ id: 90_002, tournamentId: season.id },
]);
const several = tournament(
	{ id: null, prizeDistributionType: "double_or_nothing", captains: 0 },
	{ leagues: ["Monsoon Premier League", "Coastal Trophy"], matchCount: 124 },
);
const all = [tournament({ id: null }), season, several];

const each = (tag: string, looks = "") =>
	`<div style="display:flex;flex-wrap:wrap;align-items:center;gap:16px">${all
		.map(({ id }) => `<${tag} tournament="${id}" ${looks}></${tag}>`)
		.join("")}</div>`;

/**
 * The start follows the position of the status: 30 for the first, -6 for the second and -60 for
 * the later ones, where the lookup gives undefined. Another order in Tournament.statuses would
 * move these values to other statuses.
 */
const inEachState = (tag: string) =>
	`<div style="display:flex;flex-wrap:wrap;gap:12px">${Tournament.statuses
		.map((status, index) => {
			const { id } = tournament(
				{ status },
				{ startsIn: [30, -6][index] ?? -60 },
			);
			return `<${tag} tournament="${id}"></${tag}>`;
		})
		.join("")}</div>`;

/**
 * The strings are built while this object is made, not when an example is opened. inEachState runs
 * twice here, so Status and Progress have separate tournaments.
 */
export default {
	title: "Tournament badges",
	examples: {
		"In short": each("kv-tournament-info-small"),
		"What sets it apart": each("kv-tournament-labels"),
		Season: each("kv-tournament-flag"),
		Duration: each("kv-tournament-duration"),
		Status: inEachState("kv-tournament-status"),
		Progress: inEachState("kv-tournament-progress"),
		"A share as a ring": [0, 30, 100]
			.map(
				(share) =>
					`<kv-progress-bar-radial percent="${share}" progresText="${share} of 100"></kv-progress-bar-radial>`,
			)
			.concat(
				`<kv-progress-bar-radial modified percent="64.4">done</kv-progress-bar-radial>`,
			)
			.join(" "),
		Rules: each("kv-rules"),
	},
} satisfies Control;
