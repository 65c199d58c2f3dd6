import type { Tournament } from "../../models/tournament";
import { groupsOf } from "./groups";
import type { ForecastMatch } from "./matches";
import {
	buildPlayoffs,
	isComplete,
	placesIn,
	stagesOf,
	winnersOf,
} from "./play-off";
import { fill, qualified, sortQualification } from "./qualification";

/**
 * Whether somebody can forecast these matches to the end. The teams of a play-off come from the tables of
 * the groups, and these may send on more or fewer than it has places for.
 */
export function canComplete(
	matches: readonly ForecastMatch[],
	{ predictionType, sport }: Pick<Tournament, "predictionType" | "sport">,
): boolean {
	const stages = stagesOf(matches.filter(({ playOffStage }) => playOffStage));
	if (!stages.length) return true;
	const places = placesIn(stages);
	const rows = sortQualification(groupsOf(matches), sport);
	const goOn =
		predictionType === "noqualifications"
			? qualified(rows)
			: rows.slice(0, places);
	if (goOn.length !== places) return false;
	const winners = winnersOf(stages);
	const teams = goOn.map(({ team }) => team);
	const bracket = buildPlayoffs(stages, teams, {}, (entries, { code }) =>
		fill(entries, winners[code] ?? 1),
	);
	return stages.every(({ code }) => isComplete(code, bracket, winners));
}
