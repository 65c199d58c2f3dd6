import type { Call } from "../frame/call";
import { DAY } from "../frame/clock";
import type { FantasyTeam } from "./fantasy-teams";
import { sportOf } from "./game-types";
import type { MatchCollection } from "./match-collections";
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

const STATUSES: TournamentStatus[] = [
	"in_progress",
	"waiting",
	"pending_confirmation",
	"closed",
	"cancelled",
];

/** The user's own entries that the history's filter leaves. */
function played(call: Call): Played[] {
	const { game, clock } = call.world;
	const own = call.signedIn();
	const uid = call.number("user_id") ?? own.uid;
	if (uid !== own.uid) call.only("admin");
	const userId = game.users.where("uid", uid)[0]?.id ?? 0;
	const isForecast = call.text("type") === "prediction";
	const statuses = call.list("statuses");
	const sport = call.text("sport");
	const since = DURATIONS[call.text("duration") ?? ""];
	const { from = 0, to = 0 } = call.map("dateRange");
	const id = call.number("id") ?? call.number("tournamentId");
	return game.fantasyTeams.where("userId", userId).flatMap((team) => {
		const tournament = game.tournaments.need(team.tournamentId);
		const collection = game.matchCollections.need(tournament.matchCollectionId);
		const end = Date.parse(collection.endTime);
		const fits =
			(tournament.type === "prediction") === isForecast &&
			(!statuses.length || statuses.includes(tournament.status)) &&
			(!sport ||
				sport === "allSports" ||
				sport === sportOf(tournament.gameType)) &&
			(!since || end > clock.now() - since) &&
			(!Number(from) || end >= Number(from)) &&
			(!Number(to) || end <= Number(to)) &&
			(!id || id === team.id || id === tournament.id);
		return fits ? [{ team, tournament, collection }] : [];
	});
}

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
};

const sum = (rows: Played[], amount: (row: Played) => number): number =>
	Math.round(rows.reduce((all, row) => all + amount(row), 0) * 100) / 100;

/** One page of the user's entries, with counts by sport and sums by month. */
export function history(call: Call): object {
	const rows = played(call);
	const by = columns[call.text("order") ?? "end_time"] ?? columns.end_time;
	if (by) rows.sort((a, b) => (by(a) > by(b) ? 1 : by(a) < by(b) ? -1 : 0));
	if (call.flag("descending") || !call.text("order")) rows.reverse();
	const page = call.page(rows, call.number("per_page") ?? 15);
	const sports: Record<string, number> = {};
	const groups: Record<string, { buyIn: number; payout: number }> = {};
	for (const { team, tournament, collection } of rows) {
		const sport = sportOf(tournament.gameType);
		sports[sport] = (sports[sport] ?? 0) + 1;
		const month = collection.endTime.slice(2, 7).replace("-", "");
		groups[month] ??= { buyIn: 0, payout: 0 };
		groups[month].buyIn += tournament.buyIn;
		groups[month].payout += team.payout;
	}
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

/** What the entries cost and won. */
export function figures(call: Call): object {
	const rows = played(call);
	const won = rows.filter((row) => row.team.payout > 0);
	const days = new Map<string, Played[]>();
	for (const row of rows) {
		const day = row.collection.endTime.slice(0, 10);
		days.set(day, [...(days.get(day) ?? []), row]);
	}
	const buyIn = ({ tournament }: Played) => tournament.buyIn;
	const payout = ({ team }: Played) => team.payout;
	return {
		tournamentsCount: new Set(rows.map((row) => row.tournament)).size,
		payoutsCount: won.length,
		itm: rows.length ? won.length / rows.length : 0,
		totalBuyIn: sum(rows, buyIn),
		totalRake: sum(rows, ({ tournament }) => tournament.rake),
		totalPayout: sum(rows, payout),
		rois: [...days]
			.map(([day, those]) => ({
				day,
				sum: sum(those, buyIn),
				payout: sum(those, payout),
			}))
			.filter((one) => one.sum > 0)
			.sort((one, other) => (one.day < other.day ? -1 : 1)),
		fantasyTeamsCount: STATUSES.map((status) => ({
			status,
			count: rows.filter((row) => row.tournament.status === status).length,
		})),
	};
}
