/*
 * Shows the other teams that could take over the changes just made to one team. The example plays
 * such an edit through on a new entry: players are picked and tracked, some are sold and bought,
 * the captaincy moves, and the result is tracked again. The entry's load then answers with the
 * three siblings, which are made once and shared by all calls.
 */
import { entry, pick } from "../../kvw/source/lib/testing/entry";
import { User } from "../../kvw/source/models/user";
import { WildcardActivation } from "../../kvw/source/models/wildcard-activation";
import relatedTeams from "../../kvw/source/organisms/related-teams/related-teams";
import {
	initTracking,
	trackTransfers,
} from "../../kvw/source/services/track-transfers";
import type { Control } from "../control";

const host = User.create({ id: 4, name: "Isabella Fontaine-Okonkwo" });
const siblings = [
	{ name: "Season Classic", fantasyTeamsCount: 1204, maxFantasyTeams: 2000 },
	{
		name: "The Northern Lights Invitational for Old Friends",
		fantasyTeamsCount: 9,
		budget: 95,
		captains: 1,
		userId: host.id,
	},
	{ name: "Three-round shootout", fantasyTeamsCount: 48, maxFantasyTeams: 50 },
].map(entry);
// Bound by id to the third sibling alone.
WildcardActivation.create({ id: 9, gameweekId: siblings[2]?.id });

export default {
	title: "Same changes in other teams",
	examples: {
		"After an edit": () => {
			const gameweek = entry();
			// The rest pattern takes everyone from the third pick on, so Marín and Koné are sold.
			const [captain, newCaptain, ...sold] = [
				pick(gameweek, { name: "Petrović", captaincy: "captain" }),
				pick(gameweek, { name: "Schwarzenbacher-Lindqvist" }),
				pick(gameweek, { name: "Marín" }),
				pick(gameweek, { name: "Koné" }),
			];
			// Has to come before the edits, as it is given the team from which they start.
			initTracking(gameweek.fantasyPlayers);
			for (const player of sold) player.remove();
			// The old captain steps down first, so the team never has two.
			if (captain) captain.captaincy = "non_captain";
			if (newCaptain) newCaptain.captaincy = "captain";
			pick(gameweek, { name: "Álvarez" });
			pick(gameweek, { name: "Li" });
			trackTransfers(gameweek.fantasyPlayers ?? []);
			// Siblings without a fantasy team are dropped from the second list.
			gameweek.load = async () => ({
				gameweeks: siblings,
				fantasyTeams: siblings.flatMap(({ fantasyTeam }) => fantasyTeam ?? []),
			});
			const box = document.createElement("div");
			box.className = "card";
			box.style.maxWidth = "640px";
			box.append(relatedTeams({ gameweek }));
			return box;
		},
	},
} satisfies Control;
