/*
 * Shows the picker of saved teams in its various states, and the players of one team. The teams
 * and players are made once when the module loads. Each example makes a new element and writes
 * onto it the state that a load would leave behind, with the attached hook emptied so that no load
 * starts from there.
 */
import { entry, pick } from "../../kvw/source/lib/testing/entry";
import { SavedTeam } from "../../kvw/source/models/saved-team";
import savedTeamPlayers from "../../kvw/source/molecules/saved-team-players/saved-team-players";
import savedTeams from "../../kvw/source/organisms/saved-teams/saved-teams";
import dates from "../../kvw/source/services/texts/dates";
import type { Control } from "../control";

const gameweek = entry();
const fantasyPlayers = [
	{ name: "Petrović", position: "goalkeeper" },
	{ name: "Schwarzenbacher-Lindqvist", club: "Borussia Nordkirchen" },
	{ name: "Koné", position: "midfielder", club: "Atlético Valdemora" },
	{ name: "Li", position: "forward" },
].map((player) => pick(gameweek, player));

const names = [
	"Sunday's best",
	"The team that I take whenever the derby is on and nobody is injured",
	"Cheap eleven",
	"Ó",
];
/**
 * Ids run from 92001 and the first and third teams are favourites. Each team is a week older than
 * the one before, so the third dates from 15 February, and the list already runs from newest to
 * oldest.
 */
const teams = SavedTeam.create(
	names.map((name, index) => ({
		id: 92_001 + index,
		name,
		favourite: index % 2 === 0,
		updatedAt: dates("2027-03-01T18:30").subtract(index, "weeks").toISOString(),
	})),
);

/** The picker as it stands after its load, for which the kit has no server. */
const picker =
	(fields: object = {}) =>
	() =>
		Object.assign(savedTeams(), {
			// The keys of playerCounts are the team ids from above and must change with them. The
			// total is set by hand and doesn't follow from the four teams, so examples with an
			// empty list reset it as well.
			attached() {},
			tab: "all_my_teams",
			sort: "updated_at",
			reverse: true,
			listing: { state: "loaded" },
			savedTeams: teams,
			playerCounts: { 92001: 11, 92002: 15, 92003: 11, 92004: 5 },
			total: 34,
			...fields,
		});

/**
 * The busy set holds the team object itself, and teams[2] is one of the favourites, so it has a
 * star to lose.
 */
export default {
	title: "Saved teams",
	examples: {
		"All teams": picker(),
		"One is picked, another loses its star": picker({
			picked: teams[0],
			busy: new Set([teams[2]]),
		}),
		"To clear up": picker({ editMode: true }),
		"On their way": picker({
			savedTeams: [],
			total: 0,
			listing: { state: "loading" },
		}),
		None: picker({ savedTeams: [], total: 0, tab: "favourite" }),
		Failed: picker({ savedTeams: [], total: 0, listing: { state: "failed" } }),
		"Players of one": () =>
			Object.assign(savedTeamPlayers(), {
				// The players are given in the form of a load that has already been answered.
				attached() {},
				players: { answer: { fantasyPlayers } },
			}),
	},
} satisfies Control;
