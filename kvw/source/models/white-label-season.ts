/*
 * Ties a season to an icon of the white label's own by their ids. `league` and `sport` are
 * read-only because they are taken from the linked season, not kept here.
 */
import { Base, belongsTo, getFrom, model } from "../lib/model";
import type { League } from "./league";
import type { Season } from "./season";

/** A season that the white label offers, with its own picture. */
@model()
@belongsTo("season")
@getFrom("season", ["league", "sport"])
export class WhiteLabelSeason extends Base {
	declare season: Season | undefined;
	declare readonly league: League | undefined;
	declare readonly sport: string | undefined;

	declare seasonId: number;
	declare iconId: number | null | undefined;
}

declare global {
	interface GameRecords {
		WhiteLabelSeason: WhiteLabelSeason;
	}
}
