/*
 * Lets admins list pending tournaments whose prizes are marked doubtful, and clear that mark. The
 * seed sets `$isDoubtful`, the listing filters on it and the ignore call resets it, so an ignored
 * tournament drops out of the list with its payouts unchanged.
 */
import type { Call } from "../frame/call";
import { part } from "../frame/part";
import type { World } from "../frame/world";
import { refuseEnded } from "./closing";

/** Tournaments that await confirmation and whose prizes look wrong. */
function doubtful(call: Call): object {
	call.only("admin");
	const { matchCollections, tournaments } = call.world.game;
	const season = call.number("season_id") ?? 0;
	return call.named({
		tournaments: tournaments.filter(
			({ $isDoubtful, status, matchCollectionId }) =>
				$isDoubtful === true &&
				status === "pending_confirmation" &&
				(season <= 0 ||
					matchCollections.need(matchCollectionId).seasonIds.includes(season)),
		),
	});
}

/** Leaves the best entries of some tournaments without a prize. */
function seed({ game }: World): void {
	const pending = game.tournaments.filter(
		({ status }) => status === "pending_confirmation",
	);
	// Skips the first pending tournament and takes up to four after it, so one stays unmarked.
	// With three pending, the second and third are marked, and their entries ranked 1 get a payout
	// of 0.
	for (const tournament of pending.slice(1, 5)) {
		tournament.$isDoubtful = true;
		const teams = game.fantasyTeams.where("tournamentId", tournament.id);
		for (const team of teams) if (team.rank === 1) team.payout = 0;
	}
}

export default part({
	api: "game",
	path: "tournaments",
	after: ["game/sample-tournaments"],
	seed,
	calls: {
		"GET sanity": doubtful,
		/** Lets the prizes stand as they are. */
		"POST :id/ignore": (call) => {
			call.only("admin");
			const tournament = call.world.game.tournaments.need(call.id);
			refuseEnded(tournament);
			tournament.$isDoubtful = false;
		},
	},
});
