/*
 * Shows the other tournaments that a team could enter: with some chosen, without money, and after
 * a failed load. Users, tournaments, teams and the ticket are made once when the module loads and
 * shared by the examples. Each call makes a new element and writes its state straight onto it.
 */
import { tournament } from "../../kvw/source/lib/testing/tournament";
import { FantasyTeam } from "../../kvw/source/models/fantasy-team";
import type { Tournament } from "../../kvw/source/models/tournament";
import { TournamentTicket } from "../../kvw/source/models/tournament-ticket";
import { User } from "../../kvw/source/models/user";
import relatedTournaments from "../../kvw/source/organisms/related-tournaments/related-tournaments";
import type { Control } from "../control";

const user = User.create({ id: 96_001, name: "Anna" });
const friend = User.create({ id: 96_002, name: "Schwarzenbacher" });
const entered = tournament({ name: "Friday Freeroll", freeroll: true });
/**
 * Its tournament is kept out of the list of tournaments on offer.
 */
const team = FantasyTeam.create({ id: 96_003, tournamentId: entered.id });
const tournaments = [
	tournament({ prizePoolAmount: 12_500, fantasyTeamsCount: 1180 }),
	tournament({
		name: "The longest name that anyone has given to a Sunday afternoon",
		prizePoolAmount: 180,
		maxFantasyTeams: 20,
		fantasyTeamsCount: 18,
		userId: friend.id,
	}),
	tournament({ name: "Beginners", freeroll: true, buyIn: 0, rake: 0 }),
	tournament({ name: "High Noon", buyIn: 250, rake: 25, prizePoolAmount: 0 }),
];
// The result isn't kept: the ids alone tie this team to the first tournament and to the user.
FantasyTeam.create({
	id: 96_004,
	tournamentId: tournaments[0]?.id,
	userId: user.id,
});
const ticket = TournamentTicket.create({ id: 96_005, buyIn: 10 });

/** The kit has no server to ask for these. */
const offer = (properties: object) => () => {
	// The empty attached takes the place of the element's own hook before the element is on the
	// page, so that hook can't overwrite the state given here. The properties come last and may
	// replace the user or team.
	const element = Object.assign(relatedTournaments(), {
		attached() {},
		user,
		team,
		...properties,
	});
	element.style.maxWidth = "100%";
	return element;
};

/**
 * A slice holds the same objects as the list, so they can also be recognised by identity.
 */
const chosen = tournaments.slice(0, 2) as Tournament[];

/**
 * The map goes from tournament id to ticket, and only the first of the two chosen has one.
 */
export default {
	title: "Other tournaments for a team",
	examples: {
		"Two chosen, one of them with a ticket": offer({
			tournaments,
			financial: "₹",
			tournamentTickets: [ticket],
			selected: chosen,
			ticketed: new Map([[chosen[0]?.id, ticket]]),
		}),
		"Without money": offer({ tournaments }),
		"Not loaded": offer({ hasFailed: true }),
	},
} satisfies Control;
