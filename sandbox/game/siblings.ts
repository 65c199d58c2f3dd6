import type { Call } from "../frame/call";
import { part } from "../frame/part";
import { Refusal, refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { editableGameweek, ownTeam, planLineUp } from "./editing";
import { playersOf } from "./fantasy-players";
import type { FantasyTeam } from "./fantasy-teams";
import type { Gameweek } from "./gameweeks";
import type { Pick } from "./line-ups";
import { firstRound } from "./transfers";

/** What an edit has changed, as the client sends it: real players, the former one first. */
interface Changes {
	transfers?: number[][];
	internal?: Record<string, number[]>;
}

const SLOTS = {
	sub_goalkeeper: "benchPosition",
	sub1: "benchPosition",
	sub2: "benchPosition",
	sub3: "benchPosition",
	captain: "captaincy",
	vice_captain: "captaincy",
} as const;

const slots = Object.entries(SLOTS);

const playerIn = (picks: readonly Pick[], id: number | undefined) =>
	picks.find((pick) => pick.realPlayerId === id);

/** What turns one line-up into another. */
function changesBetween(
	before: readonly Pick[],
	after: readonly Pick[],
): Required<Changes> {
	const came = after.filter((pick) => !playerIn(before, pick.realPlayerId));
	const transfers: number[][] = [];
	for (const { realPlayerId, position } of before) {
		if (playerIn(after, realPlayerId) || !came.length) continue;
		const alike = came.findIndex((pick) => pick.position === position);
		const [bought] = came.splice(Math.max(0, alike), 1);
		if (bought) transfers.push([realPlayerId, bought.realPlayerId]);
	}
	const internal: Record<string, number[]> = {};
	for (const [slot, kind] of slots) {
		const [from, to] = [before, after].map(
			(picks) => picks.find((pick) => pick[kind] === slot)?.realPlayerId,
		);
		if (from && to && from !== to) internal[slot] = [from, to];
	}
	return { transfers, internal };
}

/**
 * A line-up after the changes that another one has seen: the very same when nothing is left to
 * change, undefined where they don't fit. Transfers that it has made already are left out, and it
 * keeps whoever else it has on the bench or as captain.
 */
function changed(
	picks: readonly Pick[],
	{ transfers = [], internal = {} }: Changes,
	newcomers: readonly Pick[],
): readonly Pick[] | undefined {
	const holds = (id: number | undefined) => playerIn(picks, id) !== undefined;
	const open = transfers.filter(
		([sold, bought]) => holds(sold) || !holds(bought),
	);
	const fits = open.every(
		([sold, bought]) =>
			holds(sold) && !holds(bought) && playerIn(newcomers, bought),
	);
	if (!fits) return undefined;
	const team = picks.map((pick) => ({ ...pick }));
	/** The player, or the one with whom he changes. */
	const present = (id: number | undefined) => {
		const pair = transfers.find((one) => one.includes(id ?? 0)) ?? [];
		return (
			team.find((one) => one.realPlayerId === id) ??
			team.find((one) => pair.includes(one.realPlayerId))
		);
	};
	let isChanged = open.length > 0;
	for (const [slot, kind] of slots) {
		const [from, to] = internal[slot] ?? [];
		const before = picks.find((pick) => pick[kind] === slot);
		const holder = team.find((pick) => pick[kind] === slot);
		const next = present(to);
		const isHere =
			before && before.realPlayerId === present(from)?.realPlayerId;
		if (!isHere || !holder || !next || holder === next) continue;
		[holder[kind], next[kind]] = [next[kind], holder[kind]];
		isChanged = true;
	}
	if (!isChanged) return picks;
	const isCaptainOut = team.some(
		({ benchPosition, captaincy }) =>
			benchPosition !== "field" && captaincy !== "non_captain",
	);
	if (isCaptainOut) return undefined;
	return team.map((pick) => {
		const pair = open.find(([sold]) => sold === pick.realPlayerId);
		const newcomer = pair && playerIn(newcomers, pair[1]);
		if (!newcomer) return pick;
		const { realPlayerId, realTeamId, position } = newcomer;
		return { ...pick, realPlayerId, realTeamId, position };
	});
}

const picksIn = ({ game }: World, id: number | null | undefined) =>
	game.fantasyPlayerCollections.need(id).$picks;

function seasonsOf({ game }: World, tournamentId: number): number[] {
	const { matchCollectionId } = game.tournaments.need(tournamentId);
	return game.matchCollections.need(matchCollectionId).seasonIds;
}

/**
 * Checks whether another entry can take the changes of a round. The answer carries them out; there
 * is none when it has made them all.
 */
function planFor(
	world: World,
	{ gameweek: round, fantasyPlayerCollectionId }: Gameweek,
	team: FantasyTeam,
	changes: Changes,
): (() => Gameweek) | undefined {
	const other = editableGameweek(world, team);
	if (other.gameweek !== round) refuse("gameweek.started");
	const before = picksIn(world, other.fantasyPlayerCollectionId);
	const newcomers = picksIn(world, fantasyPlayerCollectionId);
	const picks = changed(before, changes, newcomers);
	if (!picks) return refuse("fantasy_team.invalid_lineup");
	if (picks === before) return undefined;
	return planLineUp(world, team, picks, changes.transfers);
}

/** The same round of the user's entries in other tournaments that can take its changes. */
function siblings(call: Call, gameweek: Gameweek): Gameweek[] {
	const { world } = call;
	const { game } = world;
	const former = gameweek.previousCollectionId ?? gameweek.$formerCollectionId;
	if (!former) return [];
	const changes = changesBetween(
		picksIn(world, former),
		picksIn(world, gameweek.fantasyPlayerCollectionId),
	);
	const seasons = seasonsOf(world, gameweek.tournamentId);
	const own = game.fantasyTeams.where("userId", call.signedIn().id);
	return own.flatMap((team) => {
		const isElsewhere =
			team.tournamentId !== gameweek.tournamentId &&
			seasonsOf(world, team.tournamentId).some((id) => seasons.includes(id));
		if (!isElsewhere) return [];
		try {
			const canFollow = planFor(world, gameweek, team, changes) !== undefined;
			return canFollow ? [editableGameweek(world, team)] : [];
		} catch (error) {
			if (error instanceof Refusal) return [];
			throw error;
		}
	});
}

/** The asking user's own round in the path. */
function own(call: Call): Gameweek {
	const gameweek = call.world.game.gameweeks.need(call.id);
	ownTeam(call, gameweek.fantasyTeamId);
	return gameweek;
}

/** A round with those of other entries that can follow it. */
function offer(call: Call): object {
	const { world } = call;
	const { game } = world;
	const gameweek = own(call);
	const others = siblings(call, gameweek);
	const teams = others.map((one) => game.fantasyTeams.need(one.fantasyTeamId));
	const all = [gameweek, ...others];
	// Free transfers depend on the round in which an entry began.
	const shown = (one: Gameweek) => ({
		...one,
		initialRound: firstRound(world, game.fantasyTeams.need(one.fantasyTeamId)),
	});
	const lineUps = new Set(
		all.flatMap((one) => [
			one.fantasyPlayerCollectionId,
			one.previousCollectionId ?? one.fantasyPlayerCollectionId,
		]),
	);
	const fantasyPlayerCollections = [...lineUps].map((id) =>
		game.fantasyPlayerCollections.need(id),
	);
	return call.named(
		{
			gameweek: shown(gameweek),
			gameweeks: others.map(shown),
			fantasyTeams: teams,
			fantasyPlayerCollections,
			fantasyPlayers: fantasyPlayerCollections.flatMap(playersOf),
			gameweekTransfers: all.flatMap((one) =>
				game.gameweekTransfers.where("gameweekId", one.id),
			),
			wildcardActivations: all.flatMap((one) =>
				game.wildcardActivations.where("gameweekId", one.id),
			),
		},
		["fantasyTeams", "gameweeks"],
	);
}

/** Makes the changes of a round in the chosen ones as well: in all of them, or in none. */
function update(call: Call): void {
	const { world, body } = call;
	const gameweek = own(call);
	const { transfers, internal } = body as Changes;
	const ids = new Set([body.gameweeks ?? []].flat().map(Number));
	const plans = [...ids].map((id) => {
		const other = world.game.gameweeks.need(id);
		const team = ownTeam(call, other.fantasyTeamId);
		if (editableGameweek(world, team) !== other) refuse("gameweek.started");
		return planFor(world, gameweek, team, { transfers, internal });
	});
	for (const carryOut of plans) carryOut?.();
}

export default part({
	api: "game",
	path: "gameweeks",
	calls: { "GET :id": offer, "PATCH :id/update_siblings": update },
});
