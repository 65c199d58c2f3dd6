/*
 * Shows administrators' tools where a real match is used and moves it, takes it out or cancels
 * what hangs on it. Every call starts from `places`, which pairs each entry of the match with its
 * collection, round and type. The changing calls go through `each`, which picks the places to act
 * on and answers with fresh counts.
 */
import type { Call } from "../frame/call";
import { part } from "../frame/part";
import { refuse } from "../frame/refusal";
import { callOff } from "../game/closing";
import type { MatchCollection } from "../game/match-collections";
import type { MatchInCollection } from "../game/match-in-collections";

/** A collection of several rounds, of one round, or of this match alone. */
type Type = "multi" | "single" | "standalone";

interface Place {
	collection: MatchCollection;
	entry: MatchInCollection;
	round: number;
	type: Type;
}

/**
 * The rounds are looked at first, so a collection of several rounds stays "multi" even with one
 * match left.
 */
const typeOf = ({ gameweeks, matchCount }: MatchCollection): Type => {
	if (gameweeks.length > 1) return "multi";
	return matchCount > 1 ? "single" : "standalone";
};

/** Where a match stands in the tournaments' rounds. */
function places({ world: { game }, id }: Call): Place[] {
	const match = game.realMatches.need(id);
	return game.matchInCollections.where("realMatchId", id).map((entry) => {
		const collection = game.matchCollections.need(entry.matchCollectionId);
		return {
			collection,
			entry,
			round: entry.gameweek ?? match.gameweek,
			type: typeOf(collection),
		};
	});
}

/** How many collections of each type hold the match, by round. */
function counts(call: Call): object {
	const rows = new Map<number, Record<Type | "round", number>>();
	for (const { round, type } of places(call)) {
		const row = rows.get(round) ?? {
			round,
			multi: 0,
			single: 0,
			standalone: 0,
		};
		row[type]++;
		rows.set(round, row);
	}
	const collectionCounts = [...rows.values()].sort((a, b) => a.round - b.round);
	return { collectionCounts };
}

/** Does something with each collection that the administrator's button stands for. */
const each =
	(types: Type[], action: (call: Call, place: Place) => void) =>
	(call: Call): object => {
		call.only("admin");
		const { from, type } = call.body;
		if (!types.includes(type as Type)) refuse("match_collection.wrong_type");
		for (const place of places(call)) {
			// `places` has built its whole list beforehand, so an action can remove entries
			// without upsetting this loop.
			if (place.round === from && place.type === type) action(call, place);
		}
		// Counted anew, because an action can change types too: a one-round collection that drops
		// from two matches to one becomes "standalone".
		return counts(call);
	};

/**
 * Removes the entry and lowers `matchCount` with it; `typeOf` relies on that number.
 */
function takeOut({ world: { game } }: Call, { collection, entry }: Place) {
	game.matchInCollections.remove(entry);
	collection.matchCount--;
}

export default part({
	api: "game",
	path: "real_matches",
	calls: {
		"GET :id/collections": counts,
		"POST :id/shift": each(["multi"], (call, place) => {
			const to = Number(call.body.to);
			// A tournament that does not play the new round loses the match.
			if (!place.collection.gameweeks.includes(to)) takeOut(call, place);
			else {
				// The entry's own round takes precedence over the match's in `places`, so only
				// this collection sees the move.
				call.world.game.matchInCollections.patch(place.entry, { gameweek: to });
			}
		}),
		"POST :id/remove": each(["multi", "single"], takeOut),
		"POST :id/cancel": each(["standalone"], (call, place) => {
			const { tournaments } = call.world.game;
			for (const tournament of tournaments.where(
				"matchCollectionId",
				place.collection.id,
			)) {
				// Tournaments that are already closed or cancelled must not be called off again.
				const over = ["closed", "cancelled"].includes(tournament.status);
				if (!over) callOff(call.world, tournament);
			}
			takeOut(call, place);
		}),
	},
});
