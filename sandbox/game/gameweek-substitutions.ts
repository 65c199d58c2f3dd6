import { resource } from "../frame/part";
import type { World } from "../frame/world";
import { type FantasyPlayer, playersOf } from "./fantasy-players";
import type { Form } from "./form";
import type { Gameweek } from "./gameweeks";
import { canPlay, type Pick } from "./line-ups";

/** A bench player who came in by himself for one who did not play. */
export interface GameweekSubstitution {
	id: number;
	gameweekId: number;
	/** Fantasy players. */
	inPlayerId: number;
	outPlayerId: number;
}

declare module "../frame/records" {
	interface GameRecords {
		gameweekSubstitutions: GameweekSubstitution;
	}
}

const isOnField = ({ benchPosition }: Pick) => benchPosition === "field";

/** Those whose points count in a round, after the substitutions so far. */
export function fielded({ game }: World, gameweek: Gameweek): readonly Pick[] {
	const lineUp = game.fantasyPlayerCollections.need(
		gameweek.fantasyPlayerCollectionId,
	);
	const changes = game.gameweekSubstitutions.where("gameweekId", gameweek.id);
	if (!changes.length) return lineUp.$picks.filter(isOnField);
	const came = new Map(
		changes.map(({ outPlayerId, inPlayerId }) => [outPlayerId, inPlayerId]),
	);
	const players = new Map(playersOf(lineUp).map((one) => [one.id, one]));
	return [...players.values()]
		.filter(isOnField)
		.map((player) => players.get(came.get(player.id) ?? 0) ?? player);
}

/**
 * Brings in bench players for those who are out. The first on the bench whom the formation allows
 * comes in; while he may still play, his place is kept for him.
 */
export function substitute(
	world: World,
	gameweek: Gameweek,
	form: Form,
): GameweekSubstitution[] {
	const { gameweekSubstitutions, fantasyPlayerCollections } = world.game;
	const lineUp = fantasyPlayerCollections.need(
		gameweek.fantasyPlayerCollectionId,
	);
	if (!lineUp.substitutes && !lineUp.goalkeeperSubstitutes) return [];
	const field = [...fielded(world, gameweek)];
	if (!field.some((player) => form.isOut(player))) return [];
	const players = playersOf(lineUp);
	const idOf = ({ realPlayerId }: Pick) =>
		players.find((one) => one.realPlayerId === realPlayerId)?.id ?? 0;
	const playing = new Set(field.map(idOf));
	const bench = players
		.filter((player) => !isOnField(player) && !playing.has(player.id))
		.sort((one, other) => (one.benchPosition < other.benchPosition ? -1 : 1));
	const made: GameweekSubstitution[] = [];
	for (const [place, player] of field.entries()) {
		if (!form.isOut(player)) continue;
		const next = bench.find(
			(one) =>
				!form.isOut(one) && canPlay(lineUp.gameType, field.with(place, one)),
		);
		if (!next || !form.hasPlayed(next)) continue;
		field[place] = next;
		bench.splice(bench.indexOf(next), 1);
		made.push(
			gameweekSubstitutions.add({
				gameweekId: gameweek.id,
				inPlayerId: next.id,
				outPlayerId: idOf(player),
			}),
		);
	}
	return made;
}

/** The two fantasy players of a substitution. */
export function exchanged(
	{ game }: World,
	{ gameweekId, inPlayerId, outPlayerId }: GameweekSubstitution,
): FantasyPlayer[] {
	const { fantasyPlayerCollectionId } = game.gameweeks.need(gameweekId);
	const lineUp = game.fantasyPlayerCollections.need(fantasyPlayerCollectionId);
	return playersOf(lineUp).filter(
		({ id }) => id === inPlayerId || id === outPlayerId,
	);
}

export default resource({
	api: "game",
	name: "gameweekSubstitutions",
	// Fantasy players are made from the line-up whenever they are sent.
	keys: { inPlayerId: null, outPlayerId: null },
});
