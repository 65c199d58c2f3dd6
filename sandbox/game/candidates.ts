import type { Row } from "../frame/records";
import type { World } from "../frame/world";
import { newestPrices } from "../sports/season-prices";
import type { Pick } from "./line-ups";
import { matchesIn } from "./match-collections";
import type { Tournament } from "./tournaments";

/** Somebody whom one can pick. */
export interface Candidate {
	member: Row<"game", "realTeamMemberships">;
	/** Millions. */
	price: number;
	/** The season price that says so; none in tournaments of one round. */
	priceId?: number;
}

type Price = Omit<Candidate, "member">;

/**
 * Whom one can pick in a tournament, with prices for a round; by player. Those that a team holds
 * already stay in it, whatever has become of them.
 */
export function candidates(
	world: World,
	tournament: Omit<Tournament, "id">,
	round: number,
	team: readonly Pick[] = [],
): Map<number, Candidate> {
	const { game } = world;
	const collection = game.matchCollections.need(tournament.matchCollectionId);
	const held = new Set(team.map((pick) => pick.realPlayerId));
	const clubs = new Set(
		matchesIn(world, collection).flatMap((match) => match.realTeamIds),
	);
	const found = new Map<number, Candidate>();
	for (const seasonId of collection.seasonIds) {
		const prices =
			collection.gameweeks.length === 1
				? roundPrices(
						world,
						seasonId,
						matchesIn(world, collection, round),
						held,
					)
				: seasonPrices(world, seasonId, held);
		for (const member of game.realTeamMemberships.where("seasonId", seasonId)) {
			const { realPlayerId, realTeamId } = member;
			const price = prices.get(realPlayerId);
			if (!price || !(clubs.has(realTeamId) || held.has(realPlayerId))) {
				continue;
			}
			found.set(realPlayerId, { member, ...price });
		}
	}
	return found;
}

function roundPrices(
	{ game }: World,
	seasonId: number,
	matches: Row<"game", "realMatches">[],
	held: ReadonlySet<number>,
): Map<number, Price> {
	const rounds = new Set(
		matches
			.filter((match) => match.seasonId === seasonId)
			.map((match) => match.gameweek),
	);
	const prices = new Map<number, Price>();
	for (const row of game.gameweekPrices.where("seasonId", seasonId)) {
		const { realPlayerId, gameweek, active, price } = row;
		if (!rounds.has(gameweek) || !(active || held.has(realPlayerId))) continue;
		prices.set(realPlayerId, { price: Number(price) });
	}
	return prices;
}

function seasonPrices(
	world: World,
	seasonId: number,
	held: ReadonlySet<number>,
): Map<number, Price> {
	const prices = new Map<number, Price>();
	for (const [player, newest] of newestPrices(world, seasonId)) {
		if (!newest.active && !held.has(player)) continue;
		prices.set(player, { price: Number(newest.price), priceId: newest.id });
	}
	return prices;
}

/** Millions to a tenth, without the noise of sums. */
export const tenths = (millions: number): number =>
	Math.round(millions * 10) / 10;

export function costOf(
	picks: readonly Pick[],
	players: Map<number, Candidate>,
): number {
	let cost = 0;
	for (const pick of picks) cost += players.get(pick.realPlayerId)?.price ?? 0;
	return tenths(cost);
}

/** What a player brings when sold: half of a rise since the purchase is kept back, rounded up to a tenth. */
export function salePrice(now: number, bought: number): number {
	const rise = Math.max(0, Math.round((now - bought) * 10));
	return tenths(now - Math.ceil(rise / 2) / 10);
}
