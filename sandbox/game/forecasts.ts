import type { Row } from "../frame/records";
import type { World } from "../frame/world";
import type { Assertion } from "./assertions";
import type { FantasyTeam } from "./fantasy-teams";
import { winnerOf } from "./outcomes";
import type { PickemCollection } from "./pickem-collections";
import type { Prediction } from "./predictions";
import type { Tournament } from "./tournaments";

/** Whether entries foretell something instead of having a line-up. */
export const isForecast = ({ type }: Pick<Tournament, "type">): boolean =>
	type === "prediction" || type === "pickem";

type Foretold = Omit<Prediction, "id" | "fantasyTeamId" | "tournamentId">;

/** What an entry of a prediction tournament foretells. */
export interface Forecast {
	predictions: Foretold[];
	answers: { questionId: number; choiceId: number }[];
}

/** What is picked in each row of a pick'em tournament. */
export type Ticket = [row: PickemCollection, picks: readonly Assertion[]][];

/** A score with the winner that follows from it. */
export const foretoldScore = (
	match: Row<"game", "realMatches">,
	score: [number, number],
): Foretold => ({
	type: "outcome",
	realMatchId: match.id,
	realTeamId: winnerOf({ ...match, score, winningTeamId: null }) ?? null,
	score,
});

/** Stores a forecast in place of the entry's last one. */
export function keepForecast(
	world: World,
	team: FantasyTeam,
	{ predictions, answers }: Forecast,
): void {
	const { game } = world;
	forget(world, team);
	const { id: fantasyTeamId, tournamentId } = team;
	for (const one of predictions)
		game.predictions.add({ fantasyTeamId, tournamentId, ...one });
	for (const one of answers) game.answers.add({ fantasyTeamId, ...one });
}

/** How many entries a ticket amounts to: one for each way to take one pick of every row. */
export const combinationsOf = (ticket: Ticket): number =>
	ticket.reduce((product, [, picks]) => product * picks.length, 1);

export function keepTicket(
	{ game }: World,
	team: FantasyTeam,
	ticket: Ticket,
): void {
	const { id: fantasyTeamId } = team;
	team.$combinations = combinationsOf(ticket);
	for (const [{ id: pickemCollectionId }, picks] of ticket)
		for (const { id: assertionId } of picks)
			game.pickemChoices.add({
				fantasyTeamId,
				pickemCollectionId,
				assertionId,
			});
}

/** Drops all that an entry has foretold. */
export function forget({ game }: World, { id }: FantasyTeam): void {
	for (const one of game.predictions.where("fantasyTeamId", id))
		game.predictions.remove(one);
	for (const one of game.answers.where("fantasyTeamId", id))
		game.answers.remove(one);
	for (const one of game.pickemChoices.where("fantasyTeamId", id))
		game.pickemChoices.remove(one);
}
