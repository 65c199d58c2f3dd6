/*
 * Keeps the list of tournaments that could not be reported to operators and lets an admin list or
 * retry them. The seed makes sample failures, for connections as well as bet slips; `failed` shows
 * both, while a retry handles connections only.
 */
import type { Call } from "../frame/call";
import { resource } from "../frame/part";
import { refuse } from "../frame/refusal";

/** A tournament that an operator's own system was to hear of, and did not. */
export interface TournamentConnection {
	id: number;
	whiteLabelId: number;
	tournamentId: number;
	/** What went wrong. */
	failure: string;
	/** His system is still down: another attempt fails, too. */
	$isDown?: boolean;
}

declare module "../frame/records" {
	// Merges the table into the shared record types, which is what types
	// `game.tournamentConnections`.
	interface GameRecords {
		tournamentConnections: TournamentConnection;
	}
}

/** Everything that operators could not be told. */
function failed(call: Call): object {
	call.only("admin");
	const { tournamentConnections, betSlips } = call.world.game;
	return call.named({
		tournamentConnections: tournamentConnections.all(),
		betSlips: betSlips.filter(({ $failure }) => $failure !== undefined),
	});
}

export default resource({
	api: "game",
	name: "tournamentConnections",
	after: ["game/sample-tournaments", "game/sample-entries"],
	seed({ game }) {
		const closed = game.tournaments.filter(({ status }) => status === "closed");
		const failures: Omit<TournamentConnection, "id" | "tournamentId">[] = [
			{ whiteLabelId: 1, failure: "timeout" },
			{ whiteLabelId: 2, failure: "502 Bad Gateway", $isDown: true },
			{
				whiteLabelId: 1,
				failure:
					"The answer was not what we expected: <html><head><title>Maintenance</title></head><body>We will be back soon.</body></html>",
			},
		];
		for (const [index, failure] of failures.entries()) {
			// Counts back from the end: index 0 takes the last closed tournament, index 1 the one
			// before it. With fewer than three closed, the remaining failures get 0.
			const tournamentId = closed.at(-1 - index)?.id ?? 0;
			game.tournamentConnections.add({ tournamentId, ...failure });
		}
		const over = game.betSlips.filter(({ status }) => status !== "pending");
		for (const slip of over.slice(0, 2)) slip.$failure = "timeout";
	},
	calls: {
		GET: failed,
		"POST :id/retry": (call) => {
			call.only("admin");
			const { tournamentConnections } = call.world.game;
			const connection = tournamentConnections.need(call.id);
			// The refusal has to come before the removal, so that the connection stays listed
			// while the system is down.
			if (connection.$isDown) refuse("no_answer");
			tournamentConnections.remove(connection);
		},
	},
});
