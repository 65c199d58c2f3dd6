import type { World } from "../frame/world";
import { matchesIn } from "./match-collections";
import type { Tournament } from "./tournaments";

/** What others think is known of most matches and rows: screens must do without the third of each three. */
export const isCounted = (_one: unknown, index: number): boolean =>
	index % 3 < 2;

/** {match: {home team, away team and "null" for a draw: share of the forecasts}} */
export function forecastShares(
	world: World,
	{ id, matchCollectionId }: Tournament,
): Record<number, Record<string, number>> {
	const { game } = world;
	const collection = game.matchCollections.need(matchCollectionId);
	const counts = new Map(
		matchesIn(world, collection)
			.filter(isCounted)
			.map((match) => [
				match.id,
				new Map([...match.realTeamIds, null].map((team) => [team, 0])),
			]),
	);
	for (const { realMatchId, realTeamId, score } of game.predictions.where(
		"tournamentId",
		id,
	)) {
		const teams = score && counts.get(realMatchId ?? 0);
		teams?.set(realTeamId, (teams.get(realTeamId) ?? 0) + 1);
	}
	const shares: Record<number, Record<string, number>> = {};
	for (const [match, teams] of counts) {
		const total = [...teams.values()].reduce((sum, count) => sum + count, 0);
		if (!total) continue;
		shares[match] = Object.fromEntries(
			[...teams].map(([team, count]) => [String(team), count / total]),
		);
	}
	return shares;
}
