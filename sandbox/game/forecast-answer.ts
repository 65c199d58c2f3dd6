import type { Call } from "../frame/call";
import type { FantasyTeam } from "./fantasy-teams";
import { invited } from "./lobby";
import { questionsIn } from "./questions";
import { watch } from "./standings";

/**
 * What an entry foretells, and all that it is measured by. Until the start nobody else sees it: the
 * rest of the answer tells others whose entry it is.
 */
export function forecastAnswer(call: Call, team: FantasyTeam): object {
	const { world, user } = call;
	const { game, clock } = world;
	const tournament = game.tournaments.need(team.tournamentId);
	invited(call, tournament);
	const matchCollection = game.matchCollections.need(
		tournament.matchCollectionId,
	);
	const isHidden =
		Date.parse(matchCollection.startTime) > clock.now() &&
		team.userId !== user?.id &&
		!call.is("admin");
	watch(tournament, [team]);
	return call.named(
		{
			fantasyTeam: team,
			tournament,
			matchCollection,
			matchInCollections: game.matchInCollections.where(
				"matchCollectionId",
				matchCollection.id,
			),
			predictions: isHidden
				? []
				: game.predictions.where("fantasyTeamId", team.id),
			answers: isHidden ? [] : game.answers.where("fantasyTeamId", team.id),
			predictionRules: game.predictionRules.where(
				"tournamentId",
				tournament.id,
			),
			cupResults: matchCollection.seasonIds.flatMap((id) =>
				game.cupResults.where("seasonId", id),
			),
			...questionsIn(world, tournament.id),
		},
		["fantasyTeams"],
	);
}
