import type { Call } from "../frame/call";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import {
	type Candidate,
	candidates,
	costOf,
	salePrice,
	tenths,
} from "./candidates";
import { storeLineUp } from "./fantasy-player-collections";
import { playersOf } from "./fantasy-players";
import type { FantasyTeam } from "./fantasy-teams";
import { factorOf, sportOf } from "./game-types";
import { type Gameweek, gameweekIn, stageOf } from "./gameweeks";
import { isLegal, type Pick, picksOf, type SentLineUp } from "./line-ups";
import { editableRound } from "./match-collections";
import type { Tournament } from "./tournaments";

/** The entry, if it is the asking user's own. */
export function ownTeam(call: Call, id: number): FantasyTeam {
	const user = call.signedIn();
	const team = call.world.game.fantasyTeams.need(id);
	if (team.userId !== user.id) refuse("user.not_allowed", {}, 403);
	return team;
}

/** An entry's part of the next round, which alone can be changed. */
export function editableGameweek(world: World, team: FantasyTeam): Gameweek {
	const { tournaments, matchCollections } = world.game;
	const tournament = tournaments.need(team.tournamentId);
	const { status, matchCollectionId } = tournament;
	const isOn = status === "waiting" || status === "in_progress";
	if (!isOn) refuse("tournament.closed");
	const round = editableRound(world, matchCollections.need(matchCollectionId));
	if (round === undefined) return refuse("gameweek.started");
	return (
		gameweekIn(world, tournament, team, round) ??
		refuse("gameweek.not_found", {}, 404)
	);
}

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

interface Trade {
	sold: Pick;
	bought: Pick;
}

/** Who came for whom: in the pairs that the user has made, else in their order. */
function tradesOf(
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
function penalized(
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

/** Gives an entry another line-up for the next round, if rules, money and transfers allow it. */
export function changeLineUp(
	world: World,
	team: FantasyTeam,
	chosen: readonly Pick[],
	pairs: readonly (readonly number[])[] = [],
): Gameweek {
	const { game, clock } = world;
	const gameweek = editableGameweek(world, team);
	const tournament = game.tournaments.need(team.tournamentId);
	const { $picks: before } = game.fantasyPlayerCollections.need(
		gameweek.fantasyPlayerCollectionId,
	);
	const round = gameweek.gameweek;
	const players = candidates(world, tournament, round, before);
	if (!isLegal(tournament, chosen, players)) {
		refuse("fantasy_team.invalid_lineup");
	}
	const picks = chosen.map((pick) => {
		const { realPlayerId } = pick;
		const held = before.find((one) => one.realPlayerId === realPlayerId);
		const { priceId } = players.get(realPlayerId) ?? {};
		return { ...pick, $priceId: held ? held.$priceId : priceId };
	});

	const trades = tradesOf(before, picks, pairs);
	const priceOf = (pick: Pick) => players.get(pick.realPlayerId)?.price ?? 0;
	let funds = team.funds ?? 0;
	for (const { sold, bought } of trades) {
		funds += salePrice(priceOf(sold), paidFor(world, sold, players));
		funds -= priceOf(bought);
	}
	const { gameweeks } = game.matchCollections.need(
		tournament.matchCollectionId,
	);
	// Prices for a single round have nothing to do with what was paid for another one.
	if (gameweeks.length === 1)
		funds = tournament.budget - costOf(picks, players);
	if (tenths(funds) < 0) refuse("fantasy_team.over_budget");

	// Until an entry has begun to play, its changes are no transfers.
	const isTransfer =
		tournament.status !== "waiting" && round !== firstRound(world, team);
	if (isTransfer) {
		const count = trades.length;
		const paid = penalized(world, tournament, team, gameweek, count);
		for (const [index, { sold, bought }] of trades.entries()) {
			const priceId = players.get(sold.realPlayerId)?.priceId ?? 0;
			game.gameweekTransfers.add({
				gameweekId: gameweek.id,
				boughtPriceId: bought.$priceId ?? 0,
				soldPriceId: priceId,
				originalPriceId: sold.$priceId ?? priceId,
				createdAt: clock.time(),
				transferType: index < count - paid ? "free" : "penalized",
			});
		}
		gameweek.transferPenalty +=
			paid *
			tournament.transferPenalty *
			factorOf(sportOf(tournament.gameType));
	}
	team.funds = tenths(funds);
	const { id } = storeLineUp(world, tournament, picks);
	return game.gameweeks.patch(gameweek, { fantasyPlayerCollectionId: id });
}

interface Sent extends SentLineUp {
	transfers?: number[][];
	round?: number;
}

/** Changes an entry between two rounds. */
export function edit(call: Call): object {
	const { world } = call;
	const team = ownTeam(call, call.id);
	const sent = call.body as Sent;
	const { gameweek: next } = editableGameweek(world, team);
	// What was meant for a round that has begun meanwhile does not go into the next one.
	if (sent.round !== undefined && sent.round !== next)
		refuse("gameweek.started");
	const gameweek = changeLineUp(world, team, picksOf(sent), sent.transfers);
	const fantasyPlayerCollection = world.game.fantasyPlayerCollections.need(
		gameweek.fantasyPlayerCollectionId,
	);
	return {
		fantasyTeam: team,
		gameweek,
		fantasyPlayerCollection,
		fantasyPlayers: playersOf(fantasyPlayerCollection),
	};
}
