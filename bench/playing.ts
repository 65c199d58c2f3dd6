import type { Row } from "../sandbox/frame/records";
import type { World } from "../sandbox/frame/world";

type Round = Row<"game", "gameweeks">;

/** Football's season, in which Marcus has an entry. */
export const seasonOf = ({ game }: World): number =>
	game.tournaments.find(
		({ gameType, name }) =>
			gameType === "football" && name === "Season Classic",
	)?.id ?? 0;

/** An entry there, in the round that is being played. Which one that is depends on the time of day. */
export function roundInPlay(world: World): Round {
	const round = world.game.gameweeks
		.where("tournamentId", seasonOf(world))
		.find(({ activePlayersCount }) => activePlayersCount > 0);
	if (!round) throw new Error("Nobody plays.");
	return round;
}

export const dashboardOf = ({ fantasyTeamId, gameweek, tournamentId }: Round) =>
	`/dashboard/${tournamentId}/${fantasyTeamId}/${gameweek}`;
