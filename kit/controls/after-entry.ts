/*
 * Shows the congratulations after an entry, fed by a made-up football line-up.
 */
import { lineUp } from "../../kvw/source/lib/testing/line-up";
import congrats from "../../kvw/source/organisms/congrats/congrats";
import type { Control } from "../control";

const gameweek = lineUp("football", {
	name: "Saturday Saffron Sixes",
	maxFantasyTeams: 200,
	lateJoin: 3,
});
/**
 * Without players the list is empty, and players without a membership drop out of the flattened
 * one below.
 */
const { fantasyPlayerCollection, fantasyPlayers = [], fantasyTeam } = gameweek;
const { tournament } = gameweek;
const realTeamMemberships = fantasyPlayers.flatMap(
	({ realTeamMembership }) => realTeamMembership ?? [],
);

// The kit has no server.
Object.assign(tournament ?? {}, { load: async () => ({}) });
// The team's `load` hands back what the line-up already holds; without a team, the change goes to
// a throwaway object.
Object.assign(fantasyTeam ?? {}, {
	load: async () => ({ fantasyPlayerCollection, realTeamMemberships }),
});

export default {
	title: "After an entry",
	examples: {
		"A team in a running tournament": () =>
			congrats({ team: fantasyTeam, tournament, round: gameweek.gameweek }),
	},
} satisfies Control;
