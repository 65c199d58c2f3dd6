import { FantasyPlayer } from "../../models/fantasy-player";
import type { RealTeamMembership } from "../../models/real-team-membership";
import player from "../../molecules/player/player";
import type { DraggingEvent } from "../../services/drag-and-drop";
import "../../services/drag-and-drop";
import type { PlayerTable } from "./player-table";

/** Takes a player out of the list, under the pointer as the card that he becomes on the field. */
export function takeAlong(
	{ gameweek, tournament }: PlayerTable,
	{ dragging }: DraggingEvent,
	realTeamMembership: RealTeamMembership,
): void {
	const { position, realPlayerId, realTeamId } = realTeamMembership;
	// The card shows a picked player, which he isn't yet: he belongs to no line-up.
	const dragPlayer = FantasyPlayer.create({
		realPlayerId,
		realTeamId,
		position,
		benchPosition: "field",
		captaincy: "non_captain",
	});
	const image = player({
		class: "dragging",
		player: dragPlayer,
		context: "edit",
		tournament,
		gameweek,
	});
	Object.assign(dragging, { dragPlayer, realTeamMembership, image });
}
