/*
 * Shows the builder of a pick'em game with eight rows already added. Three duels are made first,
 * then each gets players, memberships and lineups for both teams, and last the season is pointed
 * at the first duel. Loads on the models and on the matches are replaced to answer from this data.
 * The rows are added by events on the shared emitter, once the builder is attached.
 */
import type { Answer } from "../../kvw/source/lib/model";
import { match, seasonOf } from "../../kvw/source/lib/testing/match";
import { RealMatch } from "../../kvw/source/models/real-match";
import { RealPlayer } from "../../kvw/source/models/real-player";
import { RealPlayerMatchStat } from "../../kvw/source/models/real-player-match-stat";
import { RealTeamMembership } from "../../kvw/source/models/real-team-membership";
import { Season } from "../../kvw/source/models/season";
import { Tournament } from "../../kvw/source/models/tournament";
import builder from "../../kvw/source/organisms/edit-pickem/edit-pickem";
import emitter from "../../kvw/source/services/emitter";
import screen from "../../kvw/source/services/page/screen";
import type { Control } from "../control";

const names = [
	"Odin Fjelmark",
	"José Marín",
	"Finn Ödegård",
	"Luca Ré",
	"Konstantinos Papadopoulos-Georgiou",
	"Mateus Brava",
	"Jan Kowal",
	"Alexander van den Hoogenband-Castellanos",
];
const positions = ["goalkeeper", "defender", "midfielder", "forward"];

let ids = 98_500;

/** Whom a match's teams field: the first is sure, the last is expected. */
function enter(game: RealMatch): void {
	for (const { id: realTeamId } of game.teams)
		for (const [index, name] of names.entries()) {
			// One number serves as the id of the player, the membership and the statistics, which
			// keeps the three easy to link. Both teams have the same eight names but different
			// ids.
			const id = ids++;
			const [firstName, lastName] = name.split(/ (.*)/);
			const { seasonId } = game;
			// Two names share each position: places 0 and 1 are goalkeepers, 6 and 7 forwards.
			const position = positions[Math.floor(index / 2)];
			const shared = { id, realPlayerId: id, realTeamId, seasonId, position };
			RealPlayer.create({ id, firstName, lastName });
			RealTeamMembership.create(shared);
			RealPlayerMatchStat.create({
				...shared,
				realMatchId: game.id,
				lineup: index % 4 === 3 ? "expected" : "confirmed",
			});
		}
	// Answers with what the match already holds, so asking again adds nothing.
	game.load = async () => ({
		realPlayerMatchStats: game.realPlayerMatchStats,
	});
}

/**
 * The first two duels fall in gameweek 11 and the third in 12, so the builder has a second round
 * to turn to.
 */
const duels = [
	["Wexham Rovers", "Borussia Nordkirchen"],
	["Atlético Brisa", "Fjord FK"],
	["Steel City", "Harbour United"],
].map((teams, index) =>
	match("football", { teams, gameweek: 11 + Math.floor(index / 2) }),
);
for (const duel of duels) enter(duel);

/**
 * The rounds must agree with the duels: the next one is 11, where the first duel is played.
 */
const season = Object.assign(seasonOf("football"), {
	firstRound: 1,
	finalRound: 38,
	lastRound: 10,
	nextRound: 11,
	nextMatchId: duels[0]?.id,
});
Object.assign(season.league ?? {}, { name: "Nordic League" });

// The kit has no server.
for (const type of [Season, Tournament])
	Object.assign(type, {
		load: async (): Promise<Partial<Answer>> => ({ seasons: [season] }),
	});
Object.assign(RealMatch, {
	// A call without a round gets gameweek 11. Round 12 gives one duel, and any round beyond it an
	// empty list.
	load: async ({ round = 11 } = {}): Promise<Partial<Answer>> => ({
		realMatches: duels.filter(({ gameweek }) => gameweek === round),
		season,
		currentGameweek: 11,
	}),
});

const withRows = () => {
	// The rows stay in a corner of the example, rather than of the page.
	const box = document.createElement("div");
	box.style.cssText = "contain: layout; min-height: 720px";
	const [first] = duels;
	const element = builder({ season, round: first?.gameweek, match: first });
	const { attached } = element;
	// Wraps the hook on this element alone. It is a function and not an arrow because it needs the
	// element as this, and the original runs first so that the builder is set up before the rows
	// arrive.
	element.attached = function () {
		attached.call(this);
		// On phones the leagues would lie over the whole page.
		const leagues = this.shadowRoot?.querySelector("kv-seasons-pane");
		leagues?.toggleAttribute("expanded", screen.isMobile);
		// The first eight statistics are those created first, the players of the first team;
		// without a duel nothing is sent.
		for (const player of first?.realPlayerMatchStats.slice(0, 8) ?? [])
			emitter.emit("pickem:addPlayer", { player });
	};
	box.append(element);
	return box;
};

export default {
	title: "Rows of a new pick'em game",
	examples: { "With rows": withRows },
} satisfies Control;
