import { resource } from "../frame/part";

/** A brand's own pictures of a team. None of the sample brands has any. */
export interface WhiteLabelRealTeam {
	id: number;
	realTeamId: number;
	shirtId?: number;
	emblemId?: number;
}

declare module "../frame/records" {
	interface GameRecords {
		whiteLabelRealTeams: WhiteLabelRealTeam;
	}
}

export default resource({
	api: "game",
	name: "whiteLabelRealTeams",
	keys: { shirtId: null, emblemId: null },
});
