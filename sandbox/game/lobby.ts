import { type SportName, sports } from "../../kelvane-rules";
import type { Call } from "../frame/call";
import { groupBy } from "../frame/lists";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import { read } from "../frame/token";
import type { World } from "../frame/world";
import { sportOf } from "./game-types";
import type { Tournament } from "./tournaments";

/** The lobby's categories. */
export const TABS = [
	"admin_created",
	"user_created",
	"draft_and_go",
	"prediction",
	"pickem",
] as const;

export type Tab = (typeof TABS)[number];

/** Games of so few entries start as soon as they are full. */
const SMALL = 10;

export function tabOf({ type, maxFantasyTeams, userId }: Tournament): Tab {
	if (type === "prediction" || type === "pickem") return type;
	if (maxFantasyTeams > 0 && maxFantasyTeams <= SMALL) return "draft_and_go";
	return userId === null ? "admin_created" : "user_created";
}

/** Whether the asking brand offers a tournament. */
export const isOffered = (
	{ account, whiteLabel }: Call,
	{ $whiteLabelIds }: Tournament,
): boolean =>
	account?.role === "admin" ||
	!$whiteLabelIds ||
	$whiteLabelIds.includes(whiteLabel.id);

/** Whether the asking user may take part in a tournament, or does already: private ones need more. */
export function isInvited(
	call: Call,
	tournament: Tournament,
	token?: string,
): boolean {
	const { world, user, account } = call;
	const { $private, userId, id } = tournament;
	const teams = world.game.fantasyTeams.where("tournamentId", id);
	if (user && teams.some((team) => team.userId === user.id)) return true;
	if (!isOffered(call, tournament)) return false;
	if (!$private || account?.role === "admin") return true;
	return userId === user?.id || read<{ sub: number }>(token)?.sub === id;
}

/** The tournament, if the asking user may take part in it. */
export function invited(
	call: Call,
	tournament: Tournament,
	token?: string,
): Tournament {
	if (isInvited(call, tournament, token)) return tournament;
	return refuse("tournament.private", { reason: "invalid_share_token" }, 403);
}

export const isFull = ({ maxFantasyTeams, fantasyTeamsCount }: Tournament) =>
	maxFantasyTeams > 0 && fantasyTeamsCount >= maxFantasyTeams;

type Group = Tournament[];

/** Tournaments over the same matches by the same rules share a row: they differ in price. */
function grouped(tournaments: Tournament[]): Group[] {
	const groups = groupBy(
		tournaments,
		(one) => `${one.matchCollectionId} ${one.type} ${one.gameType}`,
	);
	return [...groups.values()].map((group) =>
		group.sort((one, other) => one.buyIn - other.buyIn),
	);
}

/** The rows that the lobby's filter leaves, what is on next first. */
export function listTournaments(call: Call, tab: string | undefined) {
	const { world, user } = call;
	const { game, clock } = world;
	const sport = call.text("sport");
	const seasonId = call.number("season_id") ?? 0;
	const statuses = call.list("statuses");
	const now = clock.now();
	const start = ({ matchCollectionId }: Tournament) =>
		Date.parse(game.matchCollections.need(matchCollectionId).startTime);
	const isPinned = ({ pinnedAt }: Tournament) =>
		pinnedAt !== null && Date.parse(pinnedAt) <= now;

	const found = game.tournaments.filter(
		(one) =>
			(!tab || tabOf(one) === tab) &&
			(!sport || sportOf(one.gameType) === sport) &&
			(!statuses.length || statuses.includes(one.status)) &&
			(tab !== "draft_and_go" ||
				one.status !== "waiting" ||
				call.flag("show_full") ||
				!isFull(one)) &&
			(seasonId <= 0 ||
				game.matchCollections
					.need(one.matchCollectionId)
					.seasonIds.includes(seasonId)) &&
			isInvited(call, one),
	);
	const groups = (
		tab === "admin_created" ? grouped(found) : found.map((one) => [one])
	) as [Tournament, ...Group][];
	const order = new Map(
		groups.map((group) => {
			const away = Math.abs(start(group[0]) - now);
			return [group, group.some(isPinned) ? away - 1e12 : away];
		}),
	);
	groups.sort((a, b) => (order.get(a) ?? 0) - (order.get(b) ?? 0));
	const own = held(world, user);
	const wildcardActivations = own.fantasyTeams.flatMap((team) =>
		game.wildcardActivations.where("fantasyTeamId", team.id),
	);
	return {
		groups,
		seasons: offered(world, sport),
		own: { ...own, wildcardActivations },
	};
}

/** Every season of a sport on offer, whatever the filter leaves of its tournaments. */
function offered({ game }: World, sport: string | undefined) {
	return game.seasons.filter(({ id, leagueId }) => {
		const isShown = game.whiteLabelSeasons.where("seasonId", id).length > 0;
		const league = game.leagues.need(leagueId);
		return isShown && (!sport || league.gameType === sport);
	});
}

/** The user's own entries and tickets. */
function held({ game }: World, user?: Row<"game", "users">) {
	return {
		fantasyTeams: user ? [...game.fantasyTeams.where("userId", user.id)] : [],
		tournamentTickets: user
			? [...game.tournamentTickets.where("$userId", user.id)]
			: [],
	};
}

/**
 * The counts beside sports, categories and seasons: of the lobby's rows, or of the tournaments that have
 * another status. Each of these is to be settled, however full it was.
 */
export function overview(call: Call): object {
	const { world, user } = call;
	const { game } = world;
	const status = call.text("status") ?? "waiting";
	const isLobby = status === "waiting";
	const open = game.tournaments.filter(
		(one) => one.status === status && isInvited(call, one),
	);
	const tournamentTabs: Record<string, Record<string, number>> = {};
	const tournamentSports: Record<string, number | string> = {};
	const tournamentSeasons: Record<string, Record<string, number>> = {};
	for (const sport of Object.keys(sports) as SportName[]) {
		const here = open.filter((one) => sportOf(one.gameType) === sport);
		const tabs: Record<string, number> = {};
		let sum = 0;
		for (const tab of TABS) {
			const inTab = here.filter(
				(one) => tabOf(one) === tab && !(isLobby && isFull(one)),
			);
			const rows = isLobby && tab === "admin_created" ? grouped(inTab) : inTab;
			tabs[tab] = rows.length;
			sum += rows.length;
			tournamentSeasons[tab] ??= {};
			for (const row of rows) {
				const [first] = [row].flat();
				const collection = game.matchCollections.get(first?.matchCollectionId);
				for (const id of collection?.seasonIds ?? []) {
					const counts = tournamentSeasons[tab];
					counts[id] = (counts[id] ?? 0) + 1;
				}
			}
		}
		tournamentTabs[sport] = tabs;
		const isPlayed = game.leagues.find((league) => league.gameType === sport);
		tournamentSports[sport] = sum || (isPlayed ? 0 : "tba");
	}
	const own = held(world, user);
	const ids = new Set(own.fantasyTeams.map((team) => team.tournamentId));
	return {
		tournamentTabs,
		tournamentSports,
		tournamentSeasons,
		tournaments: [...ids].map((id) => game.tournaments.need(id)),
		...own,
	};
}
