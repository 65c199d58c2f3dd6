/*
 * Turns a page of tickets into a money table and the short line that stands for each ticket. A
 * single set of fields says how a ticket's values are drawn, and the viewer's role then decides
 * which of them become columns. Helpers build the cell contents from the ticket and its linked
 * records, and give plain text or nothing where a link can't be made.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { TournamentTicket } from "../../models/tournament-ticket";
import type { User } from "../../models/user";
import { type Field, moneyTable } from "../../services/histories/money-table";
import dates from "../../services/texts/dates";
import css from "./style.css?inline";
import type { Tickets } from "./tickets";

type Ticket = TournamentTicket;

/**
 * Names to pick from the fields below. Their order here has no effect, since the columns keep the
 * order of `fieldsOf`.
 */
const PLAYERS = [
	"id",
	"created_at",
	"buyIn",
	"tournament",
	"used",
	"updated_at",
];
const ADMINS = [
	...PLAYERS.slice(0, 2),
	"affiliate",
	"user",
	...PLAYERS.slice(2),
	"approver",
];

const hyperlink = (href: string, text: Child): VNode =>
	$("a", { class: "hyperlink", href, target: "_blank" }, [text]);

/** The name leads to his money, which administrators alone may see. */
function person(list: Tickets, user?: User): Child {
	// Stays undefined without a user, which lets the affiliate column fall back to "-".
	const name = user && $("bdi", {}, [user.name]);
	if (!user || list.user?.role !== "admin") return name;
	return hyperlink(list.link("user-transactions", { user: user.uid }), name);
}

/**
 * A price of zero, or one that is no number, gives false, and the cell stays empty.
 */
const worth = (list: Tickets, { buyIn }: Ticket): Child =>
	Boolean(Number(buyIn)) && list.money(Number(buyIn));

function validFor(list: Tickets, ticket: Ticket): Child {
	const { season, tournamentId } = ticket;
	// A ticket without a tournament is good for a season, so the season's name stands there
	// unlinked.
	if (!tournamentId) return season?.name;
	const href = list.link("tournament", { tournament: tournamentId });
	return hyperlink(href, tournamentId);
}

/** The entry that the ticket has paid. */
function entry(list: Tickets, { fantasyTeam, fantasyTeamId }: Ticket): Child {
	if (!fantasyTeamId) return undefined;
	const tournament = fantasyTeam?.tournament;
	// The address needs the tournament as well as the entry; until that is known, the bare id is
	// shown.
	if (!tournament) return fantasyTeamId;
	const team = { tournament, fantasyTeam: fantasyTeamId };
	return hyperlink(list.link("fantasy-team", team), fantasyTeamId);
}

const dateText = (time: string) => dates(time).format("lll");

const fieldsOf = (list: Tickets): Field<Ticket>[] => [
	{ name: "id", width: 0.6, content: ({ id }) => id },
	{
		name: "created_at",
		width: 1.4,
		content: ({ createdAt }) => dateText(createdAt),
	},
	{
		name: "affiliate",
		content: ({ affiliate }) => person(list, affiliate) ?? "-",
	},
	{ name: "user", content: ({ user }) => person(list, user) },
	{ name: "buyIn", width: 0.8, content: (ticket) => worth(list, ticket) },
	{ name: "tournament", content: (ticket) => validFor(list, ticket) },
	{ name: "used", content: (ticket) => entry(list, ticket) },
	{
		name: "updated_at",
		width: 1.4,
		// Equal times mean that nothing has changed since the ticket was made.
		content: ({ createdAt, updatedAt }) =>
			updatedAt === createdAt ? "-" : dateText(updatedAt),
	},
	{
		name: "approver",
		width: 1.4,
		hint: ({ ref }) => ref ?? undefined,
		content: ({ approver, comment }) =>
			$("span", {}, [
				approver && $("bdi", {}, [approver.name]),
				comment && [" comment: ", $("bdi", {}, [comment])],
			]),
	},
];

const summary = (list: Tickets, ticket: Ticket): VNode =>
	$("span", { class: "line" }, [
		$("b", {}, [worth(list, ticket)]),
		" / ",
		$("bdi", {}, [ticket.user?.name]),
		Boolean(ticket.tournamentId) && [
			" / ",
			// The link leads on, and leaves the card as it is.
			$("span", { "(click)": (event) => event.stopPropagation() }, [
				validFor(list, ticket),
			]),
		],
	]);

export default (list: Tickets) => {
	// A viewer without a role gets no columns at all, whereas any role but "admin" gets those of
	// players.
	const role = list.user?.role;
	const isAdmin = role === "admin";
	const fields = fieldsOf(list);
	const chosen = (names: readonly string[]) =>
		fields.filter(({ name }) => names.includes(name));
	return [
		$("style", {}, [css]),
		moneyTable(list, {
			columns: role ? chosen(isAdmin ? ADMINS : PLAYERS) : [],
			fields: fields.filter(
				({ name }) => name !== "approver" && (isAdmin || name !== "affiliate"),
			),
			summary: (ticket) => [summary(list, ticket)],
		}),
	];
};
