/*
 * Finds the books to bet on for one of the asking user's line-ups. Ownership is checked first;
 * then each pick is matched to its club's next pending match in the given match collection, and
 * the books for that match and player are gathered in a set. The odds of those books fill both the
 * answer's lists and its scores.
 */
import type { Call } from "../frame/call";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import { matchBook, playerBook } from "./bookmaking";
import type { Book } from "./books";
import { playersOf } from "./fantasy-players";
import { oddsIn } from "./markets";
import { matchesIn } from "./match-collections";

type LineUp = Row<"game", "fantasyPlayerCollections">;

/** A line-up of the asking user's: those of others may still be hidden. */
function ownLineUp(call: Call): LineUp {
	const { game } = call.world;
	const user = call.signedIn();
	const lineUp = game.fantasyPlayerCollections.need(
		call.number("fantasy_player_collection_id"),
	);
	// A line-up row is not asked for its owner: it counts as the user's if one of its gameweeks
	// belongs to a fantasy team of his.
	const isOwn = game.gameweeks
		.where("fantasyPlayerCollectionId", lineUp.id)
		.some(
			(one) => game.fantasyTeams.get(one.fantasyTeamId)?.userId === user.id,
		);
	return isOwn ? lineUp : refuse("gameweeks.no_peeking", {}, 403);
}

/** What can be bet on the players of a line-up, and on their clubs' next matches. */
export function forLineUp(call: Call): object {
	const { world } = call;
	const { game } = world;
	const lineUp = ownLineUp(call);
	const collection = game.matchCollections.need(
		call.number("match_collection_id"),
	);
	const open = matchesIn(world, collection)
		.filter((match) => match.status === "pending")
		.sort((one, other) => (one.startTime < other.startTime ? -1 : 1));
	const books = new Set<Book>();
	for (const { realPlayerId, realTeamId } of lineUp.$picks) {
		// The matches rise by start time, so the first hit is the club's next one: of Saturday's
		// and Tuesday's, it is Saturday's.
		const match = open.find((one) => one.realTeamIds.includes(realTeamId));
		const member = game.realTeamMemberships
			.where("realPlayerId", realPlayerId)
			.find((one) => one.seasonId === match?.seasonId);
		if (!match || !member) continue;
		if (match.realTeamIds.length === 2) books.add(matchBook(world, match));
		books.add(playerBook(world, match, member));
	}
	// The lower, the sooner it is suggested: what is likely comes first.
	const realPlayer: Record<number, Record<string, number>> = {};
	const realTeam: Record<number, Record<string, number>> = {};
	const all = [...books].flatMap((book) => oddsIn(world, book));
	for (const [{ odds }, { realPlayerId, realTeamId, over }] of all) {
		// Later odds on the same player overwrite earlier ones, so one number is left for each id.
		if (realPlayerId && over) realPlayer[realPlayerId] = { points: odds };
		if (realTeamId && !realPlayerId) realTeam[realTeamId] = { goals: odds };
	}
	return {
		...call.named({
			books: [...books],
			odds: all.map(([odds]) => odds),
			assertions: all.map(([, assertion]) => assertion),
			fantasyPlayers: playersOf(lineUp),
		}),
		scores: { realPlayer, realTeam },
	};
}
