/*
 * Shows the whole dashboard from records in memory. An entry is created and filled, then the load
 * methods of the models are replaced by one that answers with these records. That has to happen
 * before an example runs, and it does, since the replacing is done at load and the examples are
 * functions. The classes themselves are changed, so whatever else in the page uses them gets the
 * same answer.
 */
import type { Answer } from "../../kvw/source/lib/model";
import { entry, pick } from "../../kvw/source/lib/testing/entry";
import { FantasyTeam } from "../../kvw/source/models/fantasy-team";
import { RealMatch } from "../../kvw/source/models/real-match";
import { RealMatchEvent } from "../../kvw/source/models/real-match-event";
import { Season } from "../../kvw/source/models/season";
import { Tournament } from "../../kvw/source/models/tournament";
import { User } from "../../kvw/source/models/user";
import dashboard from "../../kvw/source/organisms/dashboard/dashboard";
import type { Control } from "../control";

const marcus = User.create({ id: 96_101, uid: 72, name: "Marcus Okonkwo" });

const gameweek = entry({
	gameType: "football",
	maxPlayers: 11,
	fantasyTeamsCount: 230,
	buyIn: 10,
	prizePoolAmount: 2300,
});
const { fantasyPlayerCollection, fantasyTeam, tournament } = gameweek;
Object.assign(gameweek, { score: 58, roundRank: 17 });
Object.assign(fantasyTeam ?? {}, {
	name: "The Unbelievably Long-Named Wanderers",
	userId: marcus.id,
	score: 1204,
	rank: 9,
});
// Six of the eleven places are filled, which leaves the line-up with both taken and open places.
for (const [position, name] of [
	["goalkeeper", "Pellostini"],
	["defender", "Hovehaug"],
	["defender", "Stannaholt"],
	["midfielder", "van den Hoogenband"],
	["midfielder", "Torrontes"],
	["forward", "Serandero"],
] as const)
	pick(gameweek, { position, name });

// The kit has no server.
const load = async (): Promise<Partial<Answer>> => ({
	fantasyTeam,
	fantasyTeams: [],
	fantasyPlayerCollection,
	gameweek,
	tournament,
	user: marcus,
});
// Here load is replaced on the class. The answer is the same whatever is asked for, with the team,
// round and tournament all from one entry.
for (const type of [FantasyTeam, RealMatch, RealMatchEvent, Season, User])
	Object.assign(type, { load });
// Tournament gets it twice, on the class and on the prototype, so that a call on a single
// tournament is answered too.
for (const type of [Tournament, Tournament.prototype])
	Object.assign(type, { load });

export default {
	title: "Dashboard",
	examples: {
		"Somebody's entry": () =>
			dashboard({ tournament, team: fantasyTeam, round: 2, financial: "₹" }),
		"Without an entry": () => dashboard({ tournament, financial: "₹" }),
		"No tournaments": () => dashboard(),
	},
} satisfies Control;
