import type { Gameweek } from "../../models/gameweek";
import type { RealTeamMembership } from "../../models/real-team-membership";
import { round } from "../../models/rounding";
import type { Tournament } from "../../models/tournament";
import { state, type TrackedPlayer } from "../track-transfers";

/**
 * What the changes of an entry bring and cost: prices in millions, as the budget of the round counts
 * them, and points, as the server will take them.
 */

/** What the price of a player depends on. */
interface Offer {
	tournament: Tournament | undefined;
	/** The round of the team, if there is one. */
	gameweek: Gameweek | undefined;
	round: number | undefined;
}

/** The player in his team, in a season that the tournament plays. */
function membershipOf(
	{ tournament }: Gameweek,
	{ player, team }: TrackedPlayer,
): RealTeamMembership | undefined {
	const seasons = tournament?.matchCollection?.seasonIds ?? [];
	const memberships = (player?.realTeamMemberships ?? []).filter(
		({ seasonId }) => seasons.includes(seasonId),
	);
	return (
		memberships.find(({ realTeamId }) => realTeamId === team?.id) ??
		memberships[0]
	);
}

/** What a list of players asks for one: what he costs the team that is being built, else his price. */
export function askedFor(
	player: RealTeamMembership | undefined,
	{ gameweek, round, tournament }: Offer,
): number {
	if (gameweek) return gameweek.gameweek ? gameweek.taxed(player) : 0;
	return player?.price(tournament, round) ?? 0;
}

/** What a player costs who comes now. */
export function priceOf(gameweek: Gameweek, player: TrackedPlayer): number {
	const { gameweek: number, tournament } = gameweek;
	return membershipOf(gameweek, player)?.price(tournament, number) ?? 0;
}

/** What a player brings who leaves now, and what is kept back of a price that has risen. */
export function saleOf(
	gameweek: Gameweek,
	player: TrackedPlayer,
): { price: number; tax: number } {
	const full = priceOf(gameweek, player);
	// The prices of a single round never rise.
	if (gameweek.tournament?.priceContext === "gameweek")
		return { price: full, tax: 0 };
	const price = gameweek.taxed(membershipOf(gameweek, player));
	return { price, tax: round(full - price, 1) };
}

/** How many of the present transfers count in a round. */
export const countedTransfers = (gameweek?: Gameweek): number =>
	gameweek?.penalizable ? state().transfers.length : 0;

/** The points that so many transfers cost. */
export const penaltyOf = (transfers: number, free = 0, penalty = 1): number =>
	Math.max(0, transfers - free) * penalty;
