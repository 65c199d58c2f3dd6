/*
 * Declares a record that links a line-up with the matches it plays and with its rounds. The
 * decorators set up the links, the fields give their types, and the class adds no logic of its
 * own.
 */
import { belongsTo, endpoint, model, Resource } from "../lib/model";
import type { FantasyPlayerCollection } from "./fantasy-player-collection";
import type { Gameweek } from "./gameweek";
import type { MatchCollection } from "./match-collection";

@model()
@endpoint("team_manager")
@belongsTo("fantasyPlayerCollection")
@belongsTo("matchCollection")
@belongsTo("gameweeks")
export class ManagedTeam extends Resource {
	declare fantasyPlayerCollection: FantasyPlayerCollection | undefined;
	declare matchCollection: MatchCollection | undefined;
	/** One round, or a list where `gameweeksId` holds a list. */
	declare gameweeks: Gameweek | Gameweek[] | undefined;
}

declare global {
	interface GameRecords {
		ManagedTeam: ManagedTeam;
	}
}
