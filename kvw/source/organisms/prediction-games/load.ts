import type { FantasyTeam } from "../../models/fantasy-team";
import type { Question } from "../../models/question";
import { RealMatch } from "../../models/real-match";
import type { Season } from "../../models/season";
import type { Tournament } from "../../models/tournament";
import { loadViewer } from "../../services/loading/viewer";
import { mustSignIn } from "../../services/network/login-token";
import { complete } from "../../services/network/request";
import { type Forecast, savedForecast } from "./forecast";
import type { Shares } from "./statistics";

/** What a forecast is made of. */
export interface Material {
	questions: readonly Question[];
	seasons: readonly Season[];
	shares: Shares;
	/** That of the entry which is changed. */
	saved: Forecast | undefined;
	/** The entry is somebody else's, who has passed on the address. */
	isForeign: boolean;
}

/** What an entry was saved with. The store may still hold older forecasts of it: the answer counts. */
export async function loadSaved(team: FantasyTeam): Promise<Forecast> {
	const answer = await team.load("predictions", { $reload: true });
	return savedForecast(complete(answer, "predictions", "answers"));
}

/** Loads all of it, or fails: nobody must pay for a forecast that lacks a part, or lose a saved one. */
export async function load(
	tournament?: Tournament,
	entry?: FantasyTeam,
): Promise<Material> {
	if (!tournament) throw { message: "tournament.not_found" };
	// To others the entry seems to have no forecast.
	if (entry && mustSignIn()) throw { message: "user.not_logged_in" };
	const query = { tournament_id: tournament.id, prediction_stats: true };
	const [own, matches, saved, viewer] = await Promise.all([
		tournament.load({ $reload: true }),
		RealMatch.load({ ...query, $reload: true }),
		entry && loadSaved(entry),
		entry && loadViewer(),
	]);
	complete(own, "tournament");
	const isOther = entry?.tournamentId && entry.tournamentId !== tournament.id;
	if (tournament.type !== "prediction" || isOther)
		throw { message: "tournament.not_found" };
	complete(matches, "realMatches");
	const owner = entry?.userId;
	const isForeign = owner !== undefined && owner !== viewer?.user?.id;
	return {
		questions: matches.questions ?? own.questions ?? [],
		seasons: own.seasons ?? [],
		shares: matches.predictionStats ?? {},
		saved: isForeign ? undefined : saved,
		isForeign,
	};
}
