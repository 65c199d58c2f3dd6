/*
 * Answers with a user's past and present entries, as a list or as statistics. Both calls take the
 * same path: `entries` joins each team with its tournament and match collection, `filtered`
 * applies the client's filter, and the small money functions turn a row into what it cost and won.
 * `history` then sorts, pages and groups by month, while `figures` takes its sums from closed
 * tournaments.
 */
import type { Call } from "../frame/call";
import { DAY } from "../frame/clock";
import { groupBy, sortBy } from "../frame/lists";
import type { FantasyTeam } from "./fantasy-teams";
import { sportOf } from "./game-types";
import type { MatchCollection } from "./match-collections";
import { isFree } from "./prizes";
import { watch } from "./standings";
import type { Tournament, TournamentStatus } from "./tournaments";

/** An entry with what the history shows of it. */
interface Played {
	team: FantasyTeam;
	tournament: Tournament;
	collection: MatchCollection;
}

const DURATIONS: Record<string, number> = {
	last_month: 30 * DAY,
	last_week: 7 * DAY,
	last_day: DAY,
};

/**
 * The order counts twice: sorting by status follows it, and so do the counts in `figures`.
 */
const STATUSES: TournamentStatus[] = [
	"in_progress",
	"waiting",
	"pending_confirmation",
	"closed",
	"cancelled",
];

/** All entries of the user, or of the one that an administrator looks at. */
function entries(call: Call): Played[] {
	const { game } = call.world;
	const own = call.signedIn();
	const uid = call.number("user_id") ?? own.uid;
	// Another user's entries are for administrators, so this has to come before they are looked
	// up.
	if (uid !== own.uid) call.only("admin");
	const userId = game.users.where("uid", uid)[0]?.id ?? 0;
	const isForecast = call.text("type") === "prediction";
	return game.fantasyTeams.where("userId", userId).flatMap((team) => {
		const tournament = game.tournaments.need(team.tournamentId);
		const collection = game.matchCollections.need(tournament.matchCollectionId);
		return (tournament.type === "prediction") === isForecast
			? [{ team, tournament, collection }]
			: [];
	});
}

/** Those that the history's filter leaves. */
function filtered(call: Call, rows: Played[]): Played[] {
	const { clock } = call.world;
	const statuses = call.list("statuses");
	const sport = call.text("sport");
	const since = DURATIONS[call.text("duration") ?? ""];
	// Milliseconds; 0 or a text that is no number leaves that side open.
	const { from = 0, to = 0 } = call.map("dateRange");
	const id = call.text("id");
	const tournamentId = call.text("tournamentId");
	return rows.filter(({ team, tournament, collection }) => {
		// Time is measured by the end, so "last_week" also lets through tournaments that end in
		// the future.
		const end = Date.parse(collection.endTime);
		return (
			(!statuses.length || statuses.includes(tournament.status)) &&
			(!sport ||
				sport === "allSports" ||
				sport === sportOf(tournament.gameType)) &&
			(!since || end > clock.now() - since) &&
			(!Number(from) || end >= Number(from)) &&
			// The last day is named by its midnight.
			(!Number(to) || end < Number(to) + DAY) &&
			(!id || id === String(team.id)) &&
			(!tournamentId || tournamentId === String(tournament.id))
		);
	});
}

/**
 * Keys are what the client may send as `order`. An entry without a rank sorts as 0, before the
 * first place when ascending.
 */
const columns: Record<string, (row: Played) => string | number> = {
	start_time: ({ collection }) => collection.startTime,
	end_time: ({ collection }) => collection.endTime,
	fantasy_teams_count: ({ tournament }) => tournament.fantasyTeamsCount,
	buy_in: ({ tournament }) => tournament.buyIn,
	rank: ({ team }) => team.rank ?? 0,
	payout: ({ team }) => team.payout,
	status: ({ tournament }) => STATUSES.indexOf(tournament.status),
	tournament_id: ({ tournament }) => tournament.id,
	prediction_id: ({ team }) => team.id,
	predictions_amount: ({ tournament }) => tournament.fantasyTeamsCount,
	name: ({ tournament }) => tournament.name ?? "",
};

/** How often an entry pays its tournament's price. */
const times = ({ team, tournament }: Played) =>
	isFree(tournament) ? 0 : (team.$combinations ?? 1);

const buyIn = (row: Played) => times(row) * row.tournament.buyIn;

const rake = (row: Played) => times(row) * row.tournament.rake;

/**
 * Three combinations at a buy-in of 2 and a rake of 0.5 cost 6 + 1.5 = 7.5; a free tournament
 * costs 0.
 */
const cost = (row: Played) => buyIn(row) + rake(row);

const isClosed = ({ tournament }: Played) => tournament.status === "closed";

/** Until a tournament is closed, nobody has won. */
const won = (row: Played) => (isClosed(row) ? row.team.payout : 0);

/**
 * Rounded to cents after adding, since fractions such as 0.1 + 0.2 don't add up exactly.
 */
const sum = (rows: Played[], amount: (row: Played) => number): number =>
	Math.round(rows.reduce((all, row) => all + amount(row), 0) * 100) / 100;

/** One page of the user's entries, with counts by sport and sums by month. */
export function history(call: Call): object {
	const all = entries(call);
	const rows = filtered(call, all);
	const by = columns[call.text("order") ?? "end_time"] ?? columns.end_time;
	// This sorts `rows` in place; `all` keeps its order, as the filter made a new array.
	if (by) sortBy(rows, by);
	// Without an `order` the latest end comes first; with one, the order ascends unless
	// `descending` is set.
	if (call.flag("descending") || !call.text("order")) rows.reverse();
	const page = call.page(rows, call.number("per_page") ?? 15);
	for (const { team, tournament } of page) watch(tournament, [team]);
	const sports: Record<string, number> = {};
	for (const { tournament } of all) {
		const sport = sportOf(tournament.gameType);
		sports[sport] = (sports[sport] ?? 0) + 1;
	}
	// An end of 2031-05-09 falls under "3105". All filtered rows are grouped, not just the page.
	const months = groupBy(rows, ({ collection }) =>
		collection.endTime.slice(2, 7).replace("-", ""),
	);
	// Costs include the rake and also entries still being played, whose payout counts as 0.
	const groups = Object.fromEntries(
		[...months].map(([month, those]) => [
			month,
			{ buyIn: sum(those, cost), payout: sum(those, won) },
		]),
	);
	return call.named(
		{
			fantasyTeams: page.map((row) => row.team),
			tournaments: [...new Set(page.map((row) => row.tournament))],
			matchCollections: [...new Set(page.map((row) => row.collection))],
			total: rows.length,
			sports,
			...(call.text("type") !== "prediction" && { groups }),
		},
		["fantasyTeams"],
	);
}

/** What the finished games among the entries cost and won: all others are no losses. */
export function figures(call: Call): object {
	const rows = filtered(call, entries(call));
	const closed = rows.filter(isClosed);
	const winners = closed.filter((row) => won(row) > 0);
	const days = groupBy(closed, ({ collection }) =>
		collection.endTime.slice(0, 10),
	);
	// Tournaments are counted once however many entries the user had, while payouts and `itm` go
	// by entry: 2 winners of 8 give 0.25, and 0 stands when nothing is closed.
	return {
		tournamentsCount: new Set(closed.map((row) => row.tournament)).size,
		payoutsCount: winners.length,
		itm: closed.length ? winners.length / closed.length : 0,
		totalBuyIn: sum(closed, buyIn),
		totalRake: sum(closed, rake),
		totalPayout: sum(closed, won),
		rois: [...days]
			.map(([day, those]) => ({
				day,
				sum: sum(those, cost),
				payout: sum(those, won),
			}))
			.filter((one) => one.sum > 0)
			.sort((one, other) => (one.day < other.day ? -1 : 1)),
		fantasyTeamsCount: STATUSES.map((status) => ({
			status,
			count: rows.filter((row) => row.tournament.status === status).length,
		})),
	};
}
