import { Base, model } from "../lib/model";

/** The white label's own pictures of a team. */
@model()
export class WhiteLabelRealTeam extends Base {
	declare realTeamId: number;
	declare shirtId: number | null | undefined;
	declare emblemId: number | null | undefined;
}

declare global {
	interface GameRecords {
		WhiteLabelRealTeam: WhiteLabelRealTeam;
	}
}
