import { FantasyTeam } from "../../models/fantasy-team";
import type { Tournament } from "../../models/tournament";
import { complete } from "../../services/network/request";

/** What somebody wants to see. Without an entry it is his own; without a round, the one in play. */
export interface Choice {
	team?: FantasyTeam | undefined;
	tournament?: Tournament | undefined;
	round?: number | undefined;
}

/** Pick'em tickets have none: there is no field to show. */
export const hasLineUps = ({ type }: Tournament): boolean => type !== "pickem";

/** Unsaved records and words from an address name nothing that could be loaded. */
const known = <T extends { id: number }>(record?: T): T | undefined =>
	record && Number(record.id) > 0 ? record : undefined;

export const choiceOf = ({ round, team, tournament }: Choice): Choice => ({
	team: known(team),
	tournament: known(tournament),
	round: round || undefined,
});

export const isSame = (one: Choice, other: Choice): boolean =>
	one.team === other.team &&
	one.tournament === other.tournament &&
	one.round === other.round;

/**
 * What a host means that has changed some of the attributes. The entry and the round of one tournament
 * say nothing in another; a new entry comes with the round it is to be seen in.
 */
export function changedChoice(before: Choice, now: Choice): Choice {
	if (!now.tournament || now.tournament === before.tournament) return now;
	if (now.team && now.team !== before.team) return now;
	const isSameRound = now.round === before.round;
	return {
		tournament: now.tournament,
		round: isSameRound ? undefined : now.round,
	};
}

/** The user's entry to begin with: of those in play the oldest, else the first that the server names. */
export async function firstEntry(
	sport = "football",
): Promise<Choice | undefined> {
	const answer = await FantasyTeam.load({
		order: "status",
		sport,
		per_page: 20,
		$reload: true,
	});
	const { fantasyTeams } = complete(answer, "fantasyTeams");
	const age = ({ createdAt }: FantasyTeam) => createdAt?.valueOf() ?? 0;
	const [oldest = fantasyTeams[0]] = fantasyTeams
		.filter(({ tournament }) => tournament?.status === "in_progress")
		.sort((a, b) => age(a) - age(b));
	return oldest && { team: oldest, tournament: oldest.tournament };
}
