import type { RealMatch } from "../../models/real-match";
import { RealPlayer } from "../../models/real-player";
import { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import { SeasonPrice } from "../../models/season-price";

let ids = 90_000;

interface Fields {
	name?: string;
	firstName?: string;
	/** Whether he can be picked for teams. */
	isPriced?: boolean;
	/** Of which team of the match he is. */
	side?: "home" | "away";
	[field: string]: unknown;
}

/** What somebody did in a match, which he has finished; he is made along with it. */
export function played(
	match: RealMatch,
	{
		name = "Marín",
		firstName = "José",
		isPriced = false,
		side = "home",
		...fields
	}: Fields = {},
): RealPlayerMatchStat {
	const id = ids++;
	const { seasonId } = match;
	RealPlayer.create({ id, firstName, lastName: name });
	if (isPriced) SeasonPrice.create({ id, realPlayerId: id, seasonId });
	return RealPlayerMatchStat.create({
		id,
		realPlayerId: id,
		realMatchId: match.id,
		realTeamId: match.teams[side === "home" ? 0 : 1]?.id,
		seasonId,
		lineup: "confirmed",
		status: "finished",
		minutesPlayed: 90,
		totalPoints: 0,
		stats: {},
		...fields,
	});
}
