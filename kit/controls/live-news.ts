/*
 * Shows the news about a team's players in one round. Two players are picked into a gameweek, a
 * match is made for their teams, and eight events are told about them. The loading of
 * `RealMatchEvent` is replaced, so it answers with those events.
 */
import { entry, pick } from "../../kvw/source/lib/testing/entry";
import { match } from "../../kvw/source/lib/testing/match";
import { RealMatchEvent } from "../../kvw/source/models/real-match-event";
import liveNews from "../../kvw/source/organisms/live-news/live-news";
import type { Control } from "../control";

const gameweek = entry();
const player = pick(gameweek, { name: "Okoye", club: "Pinara" });
const keeper = pick(gameweek, {
	firstName: "Maximilian",
	name: "van den Hoogenband-Castellanos",
	position: "goalkeeper",
});
const teams = [keeper, player].map(({ realTeamId }) => realTeamId);
/**
 * The match is put into the first season of the gameweek's tournament. If there is none, the empty
 * list leaves `seasonId` undefined.
 */
const [seasonId] = gameweek.tournament?.matchCollection?.seasonIds ?? [];
const game = match("football", { seasonId, realTeamIds: teams });

/**
 * `as const` keeps each row a tuple, so player, type and minute have their own types below. The
 * minutes are not in order: 45 stands before 60.
 */
const told = [
	[player, "goal", 88],
	[keeper, "yellow_card", 71],
	[keeper, "penalty_save", 45],
	[player, "substitution", 60],
	[player, "assist", 12],
	[player, "red_card", 9],
	[keeper, "keeper_save", 7],
	[keeper, "own_goal", 3],
] as const;
/**
 * The index makes the ids distinct, 99000 to 99007.
 */
const realMatchEvents = told.map(([who, mainType, minute], index) =>
	RealMatchEvent.create({
		id: 99_000 + index,
		realMatchId: game.id,
		realPlayerId: who.realPlayerId,
		realTeamId: who.realTeamId,
		position: who.position,
		mainType,
		subType: 0,
		minute,
	}),
);

// The kit has no server.
Object.assign(RealMatchEvent, { load: async () => ({ realMatchEvents }) });

export default {
	title: "News of a team's players",
	examples: { "A round": () => liveNews({ gameweek }) },
} satisfies Control;
