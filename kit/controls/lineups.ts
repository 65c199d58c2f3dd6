/*
 * Shows the line-ups of a football match, a cycling stage and a hockey match without entered
 * players. At import `enter` fills the models with players, memberships and match stats, and the
 * loading of `Book` is replaced by an empty answer. `example` then does the same for the match's
 * own loading and returns the function that renders it.
 */
import { match, seasonOf } from "../../kvw/source/lib/testing/match";
import { Book } from "../../kvw/source/models/betting";
import type { RealMatch } from "../../kvw/source/models/real-match";
import { RealPlayer } from "../../kvw/source/models/real-player";
import { RealPlayerMatchStat } from "../../kvw/source/models/real-player-match-stat";
import { RealTeamMembership } from "../../kvw/source/models/real-team-membership";
import lineups from "../../kvw/source/molecules/lineups/lineups";
import type { Control } from "../control";

/**
 * Short, long and accented names, to show how the layout copes with them.
 */
const names = [
	"Odin Fjelmark",
	"Konstantinos Papadopoulos-Georgiou",
	"José Marín",
	"Finn Ödegård",
	"Alexander van den Hoogenband-Castellanos",
	"Luca Ré",
];

let ids = 97_000;

/**
 * Gives each team all six names. Positions and statuses start over when they run out: with four of
 * each, the fourth name is on the bench and the fifth is a goalkeeper again. Neither list may be
 * empty, or the remainder is NaN and the lookup undefined.
 */
function enter(game: RealMatch, positions: string[], statuses: string[]): void {
	for (const { id: realTeamId } of game.teams)
		for (const [index, name] of names.entries()) {
			// One id serves the player, the membership and the stat, which links the three.
			const id = ids++;
			// Splits at the first space only, as the group keeps the rest: "Finn Ödegård" gives
			// "Finn" and "Ödegård", and "van den" stays with the last name.
			const [firstName, lastName] = name.split(/ (.*)/);
			const shared = {
				id,
				realPlayerId: id,
				realTeamId,
				seasonId: game.seasonId,
				position: positions[index % positions.length],
			};
			RealPlayer.create({ id, firstName, lastName });
			RealTeamMembership.create(shared);
			RealPlayerMatchStat.create({
				...shared,
				realMatchId: game.id,
				lineup: statuses[index % statuses.length],
			});
		}
}

// The kit has no server.
Object.assign(Book, { load: async () => ({ books: [] }) });

function example(game: RealMatch) {
	game.updatedAt = game.startTime;
	// Answers with what the models already hold, read at the time of the call.
	game.load = async () => ({
		realPlayerMatchStats: game.realPlayerMatchStats,
		realTeamMemberships: RealTeamMembership.all,
	});
	return () => lineups({ match: game, season: seasonOf(game.sport ?? "golf") });
}

const duel = match("football", {
	teams: ["Wexham Rovers", "Borussia Nordkirchen"],
});
enter(
	duel,
	["goalkeeper", "defender", "midfielder", "forward"],
	["confirmed", "confirmed", "confirmed", "bench"],
);

/**
 * Four teams of six make 24 riders; with five positions, the sixth name is a sprinter again.
 */
const stage = match("cycling", {
	teams: ["Vélo Marais", "Team Fjord", "Harbour Racing", "Steel City"],
});
enter(
	stage,
	["sprinter", "climber", "captain", "support", "tempo"],
	["expected"],
);

export default {
	title: "Line-ups",
	examples: {
		"A match": example(duel),
		"A stage": example(stage),
		"Not known yet": example(match("hockey", { teams: ["Fjord HK"] })),
	},
} satisfies Control;
