import type { Answer } from "../../lib/model";
import { RealPlayer } from "../../models/real-player";
import type { Tournament } from "../../models/tournament";
import { complete } from "../network/request";

/** Loads all who can be picked in a tournament. Whoever asks for the same one shares the answer. */
export async function loadPickable(tournament: Tournament): Promise<Answer> {
	await tournament.load();
	const { id, sport } = tournament;
	const answer = await RealPlayer.load({ tournament_id: id, sport });
	return complete(answer, "realTeamMemberships");
}
