import {
	Assertion,
	Choice,
	MatchInCollection,
	PredictionRule,
	Question,
	RealMatch,
	RealTeam,
} from "../../models";
import type { Tournament } from "../../models/tournament";
import { tournament } from "./tournament";

let ids = 700_000;

/** Who plays whom in a group of four, round by round: each team hosts somebody. */
const rounds = [
	[
		[0, 1],
		[2, 3],
	],
	[
		[0, 2],
		[3, 1],
	],
	[
		[3, 0],
		[1, 2],
	],
] as const;

const DAY = 24 * 3_600_000;

/** What a cup is to be like. */
interface Plan {
	groups?: number;
	/** The number of matches of each stage. A stage of two lists is played over two rounds. */
	playOff?: Record<string, number | readonly number[]>;
	/** The number of choices of each question. */
	questions?: readonly number[];
}

function question(tournament: Tournament, choices: number): Question {
	const one = Question.create({
		id: ids++,
		tournament,
		question: "Who scores first?",
		points: 3,
		game: "manual",
	});
	for (let index = 0; index < choices; index++) {
		const team = RealTeam.create({ id: ids++, name: `Choice ${index + 1}` });
		const assertion = Assertion.create({
			id: ids++,
			...(index === 1 ? { draw: true } : { realTeamId: team.id }),
		});
		Choice.create({ id: ids++, questionId: one.id, assertion });
	}
	return one;
}

/** A cup to forecast, with groups of four, as the server would have sent it. */
export function cup(
	fields: object = {},
	{
		groups = 4,
		playOff = { QF: 4, SF: 2, LF: 1, F: 1 },
		questions = [],
	}: Plan = {},
): Tournament {
	const sport = "football";
	const cupTournament = tournament(
		{ type: "prediction", gameType: sport, buyIn: 5, rake: 0.5, ...fields },
		{ sport, leagues: ["Continental Cup"], rounds: [1, 2, 3, 4, 5, 6, 7] },
	);
	const { matchCollectionId, seasons } = cupTournament;
	const add = (round: number, details: object, realTeamIds: number[] = []) => {
		const match = RealMatch.create({
			id: ids++,
			seasonId: seasons?.[0]?.id,
			gameweek: round,
			status: "pending",
			startTime: new Date(Date.now() + round * DAY).toISOString(),
			realTeamIds,
			details,
		});
		MatchInCollection.create({
			id: ids++,
			matchCollectionId,
			realMatchId: match.id,
			gameweek: round,
		});
	};
	for (let group = 0; group < groups; group++) {
		const groupStage = String.fromCharCode(65 + group);
		const teams = [1, 2, 3, 4].map(
			(place) =>
				RealTeam.create({ id: ids++, name: `Team ${groupStage}${place}` }).id,
		);
		for (const [index, matches] of rounds.entries())
			for (const [home, away] of matches)
				add(index + 1, { groupStage }, [teams[home], teams[away]] as number[]);
	}
	let round = rounds.length;
	for (const [playOffStage, sizes] of Object.entries(playOff))
		for (const size of [sizes].flat()) {
			round += 1;
			for (let match = 0; match < size; match++) add(round, { playOffStage });
		}
	PredictionRule.create({
		id: ids++,
		tournamentId: cupTournament.id,
		round: 1,
		result: 1,
		winner: 1,
		presence: 2,
	});
	for (const choices of questions) question(cupTournament, choices);
	return cupTournament;
}

/** What the server answers to who forecasts the cup. */
export const cupAnswer = (
	{ id, questions, realMatches = [], seasons = [] }: Tournament,
	predictionStats: object = {},
) => ({
	tournament: { id },
	seasons: seasons.map((season) => ({ id: season.id })),
	realMatches: realMatches.map((match) => ({ id: match.id })),
	questions: questions.map((one) => ({ id: one.id })),
	predictionStats,
});
