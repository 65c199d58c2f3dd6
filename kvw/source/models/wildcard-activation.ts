/*
 * Records that a fantasy team uses a wildcard in a gameweek, and links the three records by their
 * ids.
 */
import { belongsTo, endpoint, model, Resource } from "../lib/model";
import type { FantasyTeam } from "./fantasy-team";
import type { Gameweek } from "./gameweek";
import type { Wildcard } from "./wildcard";

/** The use of a wildcard. */
@model()
@endpoint("wildcard_activations", {
	isPaid: true,
	// The purpose depends on the gameweek alone: two activations in gameweek 7 both give 7,
	// whatever their wildcard or team.
	purpose: ({ gameweekId }) => gameweekId,
})
@belongsTo("wildcard")
@belongsTo("gameweek")
@belongsTo("fantasyTeam")
export class WildcardActivation extends Resource {
	declare wildcard: Wildcard | undefined;
	declare gameweek: Gameweek | undefined;
	declare fantasyTeam: FantasyTeam | undefined;

	declare wildcardId: number;
	declare gameweekId: number;
	declare fantasyTeamId: number | undefined;
	/** The round in which it is used. */
	declare round: number | undefined;
}

declare global {
	interface GameRecords {
		WildcardActivation: WildcardActivation;
	}
}
