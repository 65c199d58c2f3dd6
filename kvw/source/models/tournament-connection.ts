import { belongsTo, endpoint, model, Resource } from "../lib/model";
import type { Tournament } from "./tournament";
import type { WhiteLabel } from "./white-label";

/** A tournament's link to a white label, whose operator could not be told of it. */
@model()
@endpoint("tournament_connections")
@belongsTo("whiteLabel")
@belongsTo("tournament")
export class TournamentConnection extends Resource {
	declare whiteLabel: WhiteLabel | undefined;
	declare tournament: Tournament | undefined;

	/** What went wrong. */
	declare failure: string;
}

declare global {
	interface GameRecords {
		TournamentConnection: TournamentConnection;
	}
}
