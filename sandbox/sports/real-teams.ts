import { resource } from "../frame/part";

export interface RealTeam {
	id: number;
	uid: string;
	name: string;
	abbr: string;
	shirtId: number;
	emblemId: number;
	/** `tag`: group and place in a cup, such as "A 2". */
	extra?: { tag: string };
	/** Main and second colour of shirt and crest. */
	$colours: readonly [string, string];
}

declare module "../frame/records" {
	interface GameRecords {
		realTeams: RealTeam;
	}
}

export default resource({
	api: "game",
	name: "realTeams",
	keys: { shirtId: null, emblemId: null },
	calls: {
		GET(call) {
			const { realTeams, realTeamMemberships } = call.world.game;
			const season = call.number("season_id");
			if (season === undefined) return { realTeams: realTeams.all() };
			const ids = new Set(
				realTeamMemberships
					.where("seasonId", season)
					.map(({ realTeamId }) => realTeamId),
			);
			return { realTeams: realTeams.filter(({ id }) => ids.has(id)) };
		},
	},
});
