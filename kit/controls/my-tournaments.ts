/*
 * Shows the strip from which users choose one of their tournaments, with and without prediction
 * games beside it. Four tournaments are made together with the user's teams, covering a fresh
 * entry, one under way with two teams, a horse racing game with stages and a finished one with a
 * payout. The strip gets them as properties, while the cards inside still ask for teams and are
 * answered from the models.
 */
import "../../client/navigation";
import { tournament } from "../../kvw/source/lib/testing/tournament";
import { FantasyTeam } from "../../kvw/source/models/fantasy-team";
import { Tournament } from "../../kvw/source/models/tournament";
import { WhiteLabel } from "../../kvw/source/models/white-label";
import tournamentSelector from "../../kvw/source/organisms/tournament-selector/tournament-selector";
import type { Control } from "../control";

let ids = 95_000;

/** A tournament with the user's teams in it. */
function entered(
	fields: object,
	teams: object[],
	setting?: Parameters<typeof tournament>[1],
): Tournament {
	// The tournament comes first because its teams refer to it by id. A team's own fields come
	// last and may replace both ids.
	const one = tournament(fields, setting);
	for (const team of teams)
		FantasyTeam.create({ id: ids++, tournamentId: one.id, ...team });
	return one;
}

// The kit has no server: the cards' requests for the user's teams are answered here.
Object.assign(Tournament.prototype, {
	// Put on the prototype, this serves every tournament in the page, not just those made here.
	// The teams are read at the time of the call, so teams created later are included.
	async load(this: Tournament) {
		return { fantasyTeams: this.fantasyTeams };
	},
});

const money = { buyIn: 10, rake: 1, prizePoolAmount: 12_500 };
const tournaments = [
	entered({ ...money, maxFantasyTeamsPerUser: 3 }, [{ score: 0 }]),
	entered(
		{
			...money,
			name: "The longest name that anyone has given to a Sunday afternoon",
			status: "in_progress",
			fantasyTeamsCount: 2410,
		},
		[
			{ score: 963, rank: 2, payout: 1250 },
			{ score: 410, rank: 1406 },
		],
		{ leagues: ["Monsoon Premier League", "Coastal Trophy"], startsIn: -2 },
	),
	entered(
		{ status: "closed", gameType: "horses", prizes: ["A signed whip"] },
		[
			{
				score: 88,
				rank: 12,
				extra: { stages: { 3: 40, 4: 48 }, stageRanks: { 3: 9, 4: 15 } },
			},
		],
		{ sport: "horses", startsIn: -72 },
	),
	entered(
		{ ...money, status: "closed" },
		[{ score: 700, rank: 1, payout: 900 }],
		{
			startsIn: -90,
		},
	),
];

/**
 * The second tournament is the chosen one. The counts per sport are written by hand and don't
 * follow the list above, so a new tournament needs a change here too.
 */
const strip = (properties: object) => () =>
	Object.assign(tournamentSelector(), {
		attached() {},
		changed() {},
		tournaments,
		tournament: tournaments[1],
		sport: "cricket",
		sports: { cricket: 3, horses: 1 },
		...properties,
	});

export default {
	title: "The user's tournaments",
	examples: {
		"With forecasts elsewhere": strip({
			countPredictionTournament: 2,
			whiteLabel: WhiteLabel.create({
				defaults: { features: { predictionGames: { enabled: true } } },
			}),
		}),
		"Of one sport": strip({ sports: { cricket: 3 } }),
	},
} satisfies Control;
