import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import type { Candidate } from "./candidates";
import type { FantasyTeam } from "./fantasy-teams";
import { factorOf, sportOf } from "./game-types";
import { type Gameweek, stageOf } from "./gameweeks";
import type { Pick } from "./line-ups";
import type { Tournament } from "./tournaments";

/** The round in which an entry began. */
export const firstRound = ({ game }: World, { id }: FantasyTeam): number =>
	game.gameweeks.where("fantasyTeamId", id)[0]?.gameweek ?? 0;

/** All transfers of an entry, each with the round for which it was made. */
export const transfersOf = ({ game }: World, { id }: FantasyTeam) =>
	game.gameweeks
		.where("fantasyTeamId", id)
		.flatMap((gameweek) =>
			game.gameweekTransfers
				.where("gameweekId", gameweek.id)
				.map((transfer) => ({ transfer, gameweek })),
		);

/** What the team paid for a player, in millions. */
export const paidFor = (
	{ game }: World,
	{ realPlayerId, $priceId }: Pick,
	players: Map<number, Candidate>,
): number =>
	Number(
		game.seasonPrices.get($priceId)?.price ??
			players.get(realPlayerId)?.price ??
			0,
	);

export interface Trade {
	sold: Pick;
	bought: Pick;
}

/** Who came for whom: in the pairs that the user has made, else in their order. */
export function tradesOf(
	before: readonly Pick[],
	after: readonly Pick[],
	pairs: readonly (readonly number[])[],
): Trade[] {
	const without = (picks: readonly Pick[], others: readonly Pick[]) =>
		picks.filter(
			(pick) => !others.some((one) => one.realPlayerId === pick.realPlayerId),
		);
	const place = (pick: Pick, side: 0 | 1) =>
		pairs.findIndex((pair) => pair[side] === pick.realPlayerId) >>> 0;
	const inOrder = (picks: Pick[], side: 0 | 1) =>
		picks.sort((one, other) => place(one, side) - place(other, side));
	const bought = inOrder(without(after, before), 1);
	return inOrder(without(before, after), 0).flatMap((sold, index) => {
		const partner = bought[index];
		return partner ? [{ sold, bought: partner }] : [];
	});
}

/** How many of so many further transfers cost points; refuses more than the tournament allows. */
function countPaid(
	world: World,
	tournament: Tournament,
	team: FantasyTeam,
	gameweek: Gameweek,
	count: number,
): number {
	const { game } = world;
	const { maxTransfersPerGameweek, maxTransfersTotal, details } = tournament;
	const made = transfersOf(world, team);
	const stage = stageOf(tournament, gameweek.gameweek);
	const inStage = made.filter((one) => one.gameweek.extra.stage === stage);
	const left = Math.min(
		(maxTransfersTotal ?? Number.POSITIVE_INFINITY) - made.length,
		details.stages
			? (details.stages[stage ?? 0] ?? 0) - inStage.length
			: Number.POSITIVE_INFINITY,
	);
	if (count > left) refuse("fantasy_team.too_many_transfers");
	const isFree =
		maxTransfersPerGameweek < 0 ||
		// Whoever has only so many in all does not pay for them as well.
		maxTransfersTotal !== null ||
		game.wildcardActivations.where("gameweekId", gameweek.id).length > 0;
	if (isFree) return 0;
	const here = made.filter((one) => one.gameweek === gameweek).length;
	const free = Math.max(0, maxTransfersPerGameweek - here);
	return Math.max(0, count - free);
}

/**
 * Checks whether an entry may make these transfers for a round. The answer writes them down, with
 * the points that they cost.
 */
export function planTransfers(
	world: World,
	team: FantasyTeam,
	gameweek: Gameweek,
	trades: readonly Trade[],
	players: Map<number, Candidate>,
): () => void {
	const { game, clock } = world;
	const tournament = game.tournaments.need(team.tournamentId);
	const isBeginning =
		tournament.status === "waiting" ||
		gameweek.gameweek === firstRound(world, team);
	// Until an entry has played, its changes are no transfers.
	if (isBeginning) return () => {};
	const count = trades.length;
	const paid = countPaid(world, tournament, team, gameweek, count);
	return () => {
		for (const [index, { sold, bought }] of trades.entries()) {
			const soldPriceId = players.get(sold.realPlayerId)?.priceId ?? 0;
			game.gameweekTransfers.add({
				gameweekId: gameweek.id,
				boughtPriceId: bought.$priceId ?? 0,
				soldPriceId,
				originalPriceId: sold.$priceId ?? soldPriceId,
				createdAt: clock.time(),
				transferType: index < count - paid ? "free" : "penalized",
			});
		}
		const factor = factorOf(sportOf(tournament.gameType));
		gameweek.transferPenalty += paid * tournament.transferPenalty * factor;
	};
}
