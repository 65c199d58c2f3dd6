import type { Answer } from "../../lib/model";
import type { Tournament } from "../../models/tournament";
import loadTeam, {
	HIDDEN,
	isUninvited,
	NO_ROUND,
} from "../../services/load-team";
import type { IsOvertaken } from "../../services/loading/turns";
import { failureKey } from "../../services/network/failure";
import { signedIn } from "../../services/network/login-token";
import { type Choice, hasLineUps } from "./choice";
import { otherRound } from "./way-out";

/** How the load of an entry ends. */
export type Ending =
	| { state: "shown" | "overtaken" }
	/** The user has none in the tournament. */
	| { state: "without entry"; tournament: Tournament }
	/** It is a pick'em ticket: its tournament is all there is to show. */
	| { state: "without line-up"; tournament: Tournament }
	/** The entry doesn't have the round, or may not be seen: not yet, or as its tournament is private. */
	| { state: "refused"; tournament: Tournament; isHidden: boolean }
	| { state: "failed"; error: unknown };

interface Options {
	/** The server is to be asked, whatever is known. */
	isFresh: boolean;
	isOvertaken: IsOvertaken;
	/** Takes the entry's answer, before the tournament is loaded for its round. */
	take: (answer: Answer) => unknown;
}

/** The user has no entry in the tournament, or nobody is signed in. */
class WithoutEntry extends Error {}

async function loadEntry(
	{ round, team, tournament }: Choice,
	reload: boolean,
): Promise<Answer> {
	if (!team && !signedIn()) throw new WithoutEntry();
	try {
		return await loadTeam({
			team,
			tournament,
			round: round ?? tournament?.currentGameweek,
			reload,
		});
	} catch (error) {
		const isMissing = failureKey(error) === "fantasy_team.not_found";
		throw !team && isMissing ? new WithoutEntry() : error;
	}
}

/** Loads the entry, then its tournament as of the entry's round. */
async function attempt(
	choice: Choice,
	{ isFresh, isOvertaken, take }: Options,
): Promise<Ending> {
	const { round, team, tournament } = choice;
	if (tournament && !hasLineUps(tournament)) {
		await tournament.load({ round, $reload: isFresh });
		return { state: "without line-up", tournament };
	}
	// Where all three are known, neither need wait for the other.
	const isFull = Boolean(isFresh && team && tournament && round);
	if (isFull) tournament?.load({ round, $reload: true }).catch(() => {});
	const answer = await loadEntry(choice, isFresh);
	if (isOvertaken()) return { state: "overtaken" };
	take(answer);
	const loaded = answer.gameweek?.gameweek;
	const $reload = isFresh && !(isFull && loaded === round);
	await answer.tournament?.load({ round: loaded, $reload });
	return { state: "shown" };
}

/** The tournament tells what there is to see instead. It may not know the round either. */
async function loadTournament({ round, tournament }: Choice) {
	const answer = await tournament
		?.load({ round })
		.catch((error) => (round ? tournament.load() : Promise.reject(error)));
	return answer?.tournament;
}

/** Where a failed load leads: to its end, or to another round. */
async function wayOut(
	error: unknown,
	choice: Choice,
	refused: Set<number>,
): Promise<Ending | number> {
	const tournament = await loadTournament(choice);
	if (!tournament) return { state: "failed", error };
	if (!hasLineUps(tournament)) return { state: "without line-up", tournament };
	if (error instanceof WithoutEntry)
		return { state: "without entry", tournament };
	if (isUninvited(error))
		return { state: "refused", tournament, isHidden: false };
	const key = failureKey(error);
	if (key !== NO_ROUND && key !== HIDDEN) return { state: "failed", error };
	const round = choice.round ?? tournament.currentGameweek ?? 0;
	refused.add(round);
	const next = otherRound(key, round, tournament, choice.team);
	return next === undefined || refused.has(next)
		? { state: "refused", tournament, isHidden: key === HIDDEN }
		: next;
}

/** Loads an entry, in another round where the one that is wanted can't be shown. */
export async function follow(wish: Choice, options: Options): Promise<Ending> {
	const refused = new Set<number>();
	let choice = wish;
	for (;;) {
		const way = await attempt(choice, options)
			.catch((error) => wayOut(error, choice, refused))
			.catch((error): Ending => ({ state: "failed", error }));
		if (options.isOvertaken()) return { state: "overtaken" };
		if (typeof way !== "number") return way;
		choice = { ...choice, round: way };
	}
}
