/*
 * Shows the facts of an entry and the prizes of its tournament, each in a column 400 wide. The
 * records are made once at load: a gameweek with its team and owner, and a closed tournament with
 * three paid teams. The examples are functions, so elements, and the tournaments behind the prize
 * examples, are made only when one is called.
 */
import { lineUp } from "../../kvw/source/lib/testing/line-up";
import { tournament } from "../../kvw/source/lib/testing/tournament";
import { FantasyTeam } from "../../kvw/source/models/fantasy-team";
import { User } from "../../kvw/source/models/user";
import { WhiteLabel } from "../../kvw/source/models/white-label";
import prizes from "../../kvw/source/molecules/dashboard-prize-distribution/dashboard-prize-distribution";
import teamInfo from "../../kvw/source/molecules/dashboard-team-info/dashboard-team-info";
import { column } from "../column";
import type { Control } from "../control";

const { id: whiteLabelId } = WhiteLabel.create({ id: 98_001, name: "kelvane" });
const owner = User.create({
	id: 98_002,
	uid: 71,
	name: "Marcus Okonkwo",
	whiteLabelId,
});

const gameweek = lineUp("football", {
	hasStarted: true,
	maxTransfersTotal: 10,
	fantasyTeamsCount: 230,
});
/**
 * The team takes the id that the gameweek already refers to; with another id the two records would
 * not belong together.
 */
const team = FantasyTeam.create({
	id: gameweek.fantasyTeamId,
	name: "The Unbelievably Long-Named Wanderers of Port Corvenia",
	userId: owner.id,
	rank: 12,
	funds: 12.345,
	createdAt: "2026-12-24T14:05:00Z",
});
gameweek.score = 58;
const contest = gameweek.tournament;

/**
 * The figures agree with each other: 12,500 teams at a buy-in of 10 make 125,000. The example with
 * two paid places keeps to this with 7 teams and 70.
 */
const money = {
	buyIn: 10,
	prizePoolAmount: 125_000,
	status: "in_progress",
	fantasyTeamsCount: 12_500,
};
const closed = tournament({ ...money, status: "closed" });
// These teams are tied to the closed tournament by tournamentId alone. The index gives ranks 1 to
// 3, so the payouts must stand from the highest to the lowest.
FantasyTeam.create(
	[28_604.5, 19_100, 14_325].map((payout, index) => ({
		id: 98_010 + index,
		tournamentId: closed.id,
		rank: index + 1,
		payout,
	})),
);

const narrow = (element: () => HTMLElement) => () => column(400, element());
/**
 * The given fields are spread last and win over the shared figures, so prize({ prizePoolAmount: 0
 * }) changes the pool and keeps the rest.
 */
const prize = (fields: object) =>
	narrow(() => prizes({ tournament: tournament({ ...money, ...fields }) }));

export default {
	title: "Facts and prizes of an entry",
	examples: {
		"With transfers": narrow(() =>
			teamInfo({ team, gameweek, tournament: contest, transferTotal: 3 }),
		),
		"With funds": narrow(() =>
			teamInfo({ team, gameweek, tournament: contest }),
		),
		"A prize pool": prize({}),
		"Two paid places": prize({ fantasyTeamsCount: 7, prizePoolAmount: 70 }),
		"The winner takes all": prize({
			prizeDistributionType: "winner_takes_all",
		}),
		"What the winners got": narrow(() => prizes({ tournament: closed })),
		"Nothing to win": prize({ prizePoolAmount: 0 }),
	},
} satisfies Control;
