import type { SportName } from "../../../../kelvane-rules";
import { League } from "../../models/league";
import { RealMatch } from "../../models/real-match";
import { RealTeam } from "../../models/real-team";
import { Season } from "../../models/season";

let ids = 80_000;

/** The one season of a sport that test matches belong to. */
export function seasonOf(gameType: SportName): Season {
	const known = Season.all.find((one) => one.season === `test ${gameType}`);
	if (known) return known;
	const league = League.create({ id: ids++, uid: `${ids}`, gameType });
	const id = ids++;
	return Season.create({ id, leagueId: league.id, season: `test ${gameType}` });
}

export interface MatchFields {
	/** Their names. */
	teams?: readonly string[];
	[field: string]: unknown;
}

/** A real match with the records that its card reads. */
export function match(
	sport: SportName,
	{ teams = [], ...fields }: MatchFields = {},
): RealMatch {
	const realTeamIds = teams.map((name) => {
		const id = ids++;
		return RealTeam.create({ id, uid: `${id}`, name, emblemId: id }).id;
	});
	return RealMatch.create({
		id: ids++,
		seasonId: seasonOf(sport).id,
		realTeamIds,
		status: "pending",
		startTime: "2027-01-16T14:30:00",
		details: {},
		...fields,
	});
}
