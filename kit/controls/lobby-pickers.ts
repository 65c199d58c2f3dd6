/*
 * Shows the pickers of the lobby: sports, leagues in a strip or a side pane, and the filter of a
 * list. Six leagues are made at import and shared by the strip and the pane, together with the
 * counts in `live`.
 */
import "../../kvw/source/organisms/tournament-filter/tournament-filter";
import { tournament } from "../../kvw/source/lib/testing/tournament";
import type { Season } from "../../kvw/source/models/season";
import seasons from "../../kvw/source/molecules/seasons/seasons";
import seasonsPane from "../../kvw/source/molecules/seasons-pane/seasons-pane";
import sportSelector from "../../kvw/source/molecules/sport-selector/sport-selector";
import type { Control } from "../control";

/**
 * Each name gets a tournament of its own, from which the only league's season is taken. The cast
 * relies on there being one.
 */
const leagues = [
	"Monsoon Premier League",
	"Coastal Trophy",
	"International Under-19 Championship Qualifiers",
	"County League",
	"Island Cup",
	"Desert Series",
].map((name) => tournament({}, { leagues: [name] }).seasons?.[0] as Season);

const [first, second, third] = leagues;
/**
 * Keyed by the season's id as text. Only the first and third leagues have a count, so the others
 * show how one without it looks.
 */
const live = { [String(first?.id)]: 2, [String(third?.id)]: 11 };

export default {
	title: "Sports, leagues and filters",
	examples: {
		// Covers a count, a zero and a text in place of a number. The total is the sum of the
		// counts: 1000 + 64.
		Sports: () =>
			sportSelector({
				sport: "cricket",
				showAllSports: true,
				sports: {
					allSports: 1064,
					football: 1000,
					hockey: 0,
					golf: "tba",
					cricket: 64,
				},
			}),
		"Leagues in a strip": () =>
			seasons({
				simple: true,
				prependEmpty: true,
				season: second,
				seasons: leagues,
				seasonCounts: live,
			}),
		"Leagues beside a screen": () =>
			// The kit has no server to ask for counts.
			Object.assign(seasonsPane({ simple: true, prependEmpty: true }), {
				// Replaces the hook on this element before it can be attached, so the counts given
				// here stay.
				attached() {},
				sport: "cricket",
				tab: "admin_created",
				customTotal: "1000",
				season: first,
				seasons: leagues,
				seasonCounts: live,
				tournamentSeasons: { admin_created: { [String(first?.id)]: 999 } },
			}),
		"Filter of a list": `<kv-tournament-filter financial expanded></kv-tournament-filter>`,
	},
} satisfies Control;
