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
import { type Gameweek, gameweekIn } from "./gameweeks";
import { isLegal, type Pick, picksOf, type SentLineUp } from "./line-ups";
import { editableRound } from "./match-collections";
import { paidFor, planTransfers, type Trade, tradesOf } from "./transfers";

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

/** What a team has left over after a change of its line-up. */
function fundsAfter(
	world: World,
	team: FantasyTeam,
	picks: readonly Pick[],
	trades: readonly Trade[],
	players: Map<number, Candidate>,
): number {
	const { tournaments, matchCollections } = world.game;
	const tournament = tournaments.need(team.tournamentId);
	const { gameweeks } = matchCollections.need(tournament.matchCollectionId);
	// Prices for a single round never change.
	if (gameweeks.length === 1) {
		return tenths(tournament.budget - costOf(picks, players));
	}
	const priceOf = (pick: Pick) => players.get(pick.realPlayerId)?.price ?? 0;
	let funds = team.funds ?? 0;
	for (const { sold, bought } of trades) {
		funds += salePrice(priceOf(sold), paidFor(world, sold, players));
		funds -= priceOf(bought);
	}
	return tenths(funds);
}

/**
 * Checks whether rules, money and transfers allow an entry another line-up for the next round. The
 * answer gives it that line-up.
 */
export function planLineUp(
	world: World,
	team: FantasyTeam,
	chosen: readonly Pick[],
	pairs: readonly (readonly number[])[] = [],
): () => Gameweek {
	const { game } = world;
	const gameweek = editableGameweek(world, team);
	const tournament = game.tournaments.need(team.tournamentId);
	const { $picks: before } = game.fantasyPlayerCollections.need(
		gameweek.fantasyPlayerCollectionId,
	);
	const players = candidates(world, tournament, gameweek.gameweek, before);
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
	const funds = fundsAfter(world, team, picks, trades, players);
	if (funds < 0) refuse("fantasy_team.over_budget");
	const keepTransfers = planTransfers(world, team, gameweek, trades, players);
	return () => {
		keepTransfers();
		team.funds = funds;
		const { id } = storeLineUp(world, tournament, picks);
		// Later rounds that somebody has looked at begin with this line-up, too.
		for (const later of game.gameweeks.where("fantasyTeamId", team.id)) {
			if (later.gameweek <= gameweek.gameweek) continue;
			const lineUp = {
				fantasyPlayerCollectionId: id,
				previousCollectionId: id,
			};
			game.gameweeks.patch(later, lineUp);
		}
		return game.gameweeks.patch(gameweek, {
			fantasyPlayerCollectionId: id,
			$formerCollectionId: gameweek.fantasyPlayerCollectionId,
		});
	};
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
	const change = planLineUp(world, team, picksOf(sent), sent.transfers);
	const gameweek = change();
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
