import type { GameType } from "../../kelvane-rules";
import type { Call } from "../frame/call";
import { resource } from "../frame/part";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import { issue } from "../frame/token";
import type { World } from "../frame/world";
import { callOff, callOffUnaccepted, close } from "./closing";
import { recount } from "./entering";
import {
	isFull,
	isInvited,
	isOffered,
	listTournaments,
	overview,
} from "./lobby";
import { matchesIn } from "./match-collections";
import { rowsIn } from "./pickem-collections";
import { questionsIn } from "./questions";
import { advance, noteLive, redistribute } from "./scoring";
import { ownRows, standings } from "./standings";
import { ticketFor } from "./tournament-tickets";

export type TournamentStatus =
	"waiting" | "in_progress" | "pending_confirmation" | "closed" | "cancelled";

export interface TournamentDetails {
	/** {last round of a stage: transfers allowed} */
	stages?: Record<string, number>;
	/** Asked before an official tournament's entry. */
	entry_code?: string;
	late_join?: number;
	/** The tournament whose seats can be won. */
	satellite_tournament?: number;
	main_tournament?: number;
	qualifiers?: number;
	dummy?: boolean;
	predictionType?: "full" | "noqualifications" | "question";
	/** Per cent. */
	subtractiveRake?: number;
	/** Per cent. */
	gppCoverage?: number;
	jackpotLimits?: Record<string, number>;
	confirmed_by?: string;
	confirmed_id?: number;
}

/** One contest. */
export interface Tournament {
	id: number;
	/** Without one the client makes a name from seasons and times. */
	name: string | null;
	type: "fantasy" | "dreamteam" | "pickem" | "prediction";
	gameType: GameType;
	status: TournamentStatus;
	/** Who made it; null for an official one. */
	userId: number | null;
	whiteLabelId: number;
	matchCollectionId: number;
	buyIn: number;
	rake: number;
	prizePoolAmount: number;
	guaranteedPrizePoolAmount: number;
	guaranteedPrizePool: boolean;
	freeroll: boolean;
	ticketOnly: boolean;
	prizeDistributionType:
		| "normal"
		| "double_or_nothing"
		| "winner_takes_all"
		| "satellite"
		| "jackpot";
	/** Per cent of the entries. */
	prizeDistributionRatio: number;
	/** Fixed prizes by place. */
	prizes: string[];
	prizesShort: string | null;
	satelliteCost: number | null;
	satelliteCount: number | null;
	/** Millions. */
	budget: number;
	substitutes: number;
	goalkeeperSubstitutes: number;
	maxPlayersPerTeam: number;
	captains: number;
	/** -1 = no limit */
	maxTransfersPerGameweek: number;
	maxTransfersTotal: number | null;
	transferPenalty: number;
	fantasyTeamsCount: number;
	entrantsCount: number;
	/** 0 = no limit; 2 = head to head */
	maxFantasyTeams: number;
	maxFantasyTeamsPerUser: number;
	/** The asking user's entries. */
	userTeamsCount?: number;
	/** Last round that still takes entries. */
	lateJoin: number | null;
	suspended: boolean;
	passwordProtected: boolean;
	chatEnabled: boolean;
	dummy?: boolean;
	copies?: number;
	/** The way into a private tournament, for its creator. */
	token?: string | null;
	campaignCode: string | null;
	pinnedAt: string | null;
	winnerDeclaredAt: string | null;
	details: TournamentDetails;
	$private?: boolean;
	/** The equal ones that were made with it: its creator's entry goes into all of them. */
	$copyIds?: number[];
	/** Its prizes look wrong. */
	$isDoubtful?: boolean;
	/** Brands that offer it; all when absent. */
	$whiteLabelIds?: number[];
	/** Rounds whose points have changed since the last ranking. */
	$stale?: Set<number>;
	/** The last round that its entries have begun. */
	$opened?: number;
	/** Entries that were sent to somebody, who wants to hear how they do. */
	$watched?: Set<number>;
}

declare module "../frame/records" {
	interface GameRecords {
		tournaments: Tournament;
	}
}

export const invitation = (tournament: Tournament): string =>
	issue({ sub: tournament.id });

/** What every screen about one tournament needs. */
export function tournamentAnswer(call: Call, tournament: Tournament): object {
	const { world, user } = call;
	const { game } = world;
	const collection = game.matchCollections.need(tournament.matchCollectionId);
	return call.named(
		{
			tournament,
			...(user && { user }),
			matchCollection: collection,
			matchInCollections: game.matchInCollections.where(
				"matchCollectionId",
				collection.id,
			),
			realMatches: matchesIn(world, collection),
			wildcards: game.wildcards.where("tournamentId", tournament.id),
			fantasyTeams: ownTeams(world, tournament, user),
			...foretold(world, tournament),
		},
		["fantasyTeams"],
	);
}

/** What entries without a line-up foretell, and what it is worth. */
function foretold(world: World, { id, type }: Tournament): object {
	if (type === "pickem") return rowsIn(world, id);
	if (type !== "prediction") return {};
	const predictionRules = world.game.predictionRules.where("tournamentId", id);
	return { predictionRules, ...questionsIn(world, id) };
}

export const ownTeams = (
	{ game }: World,
	tournament: Tournament,
	user?: Row<"game", "users">,
) =>
	game.fantasyTeams
		.where("tournamentId", tournament.id)
		.filter((team) => user && team.userId === user.id);

/** The tournament in the path. Who knows the number of a private one may read it, too. */
function seen(call: Call): Tournament {
	const tournament = call.world.game.tournaments.need(call.id);
	const isOpen =
		isOffered(call, tournament) ||
		// Whoever has entered on another brand's site follows his game here, too.
		ownTeams(call.world, tournament, call.user).length > 0;
	if (!isOpen) refuse("tournament.not_found", {}, 404);
	return tournament;
}

/** The tournament in the path, for those who run it. */
function managed(call: Call): Tournament {
	const user = call.signedIn();
	const tournament = call.world.game.tournaments.need(call.id);
	const own = tournament.userId === user.id && tournament.buyIn === 0;
	if (!own) call.only("admin");
	return tournament;
}

/** Open tournaments that the asking user may enter with the same line-up. */
function alike(call: Call, tournament: Tournament): Tournament[] {
	const { world, user } = call;
	const { game } = world;
	const plays = ({ matchCollectionId, ...rules }: Tournament) => {
		const { seasonIds, startTime, matchCount } =
			game.matchCollections.need(matchCollectionId);
		const { gameType, substitutes, goalkeeperSubstitutes, captains } = rules;
		return [
			...[seasonIds, startTime, matchCount, gameType],
			...[substitutes, goalkeeperSubstitutes, captains, rules.budget],
			rules.maxPlayersPerTeam,
		].join();
	};
	const canPay = (one: Tournament) =>
		!one.ticketOnly || (user && ticketFor(world, one, user)) !== undefined;
	const wanted = plays(tournament);
	return game.tournaments.filter(
		(one) =>
			one !== tournament &&
			one.type === "fantasy" &&
			one.status === "waiting" &&
			!one.suspended &&
			!isFull(one) &&
			plays(one) === wanted &&
			canPay(one) &&
			isInvited(call, one),
	);
}

const EDITABLE = [
	"name",
	"pinnedAt",
	"guaranteedPrizePoolAmount",
	"maxFantasyTeamsPerUser",
	"prizesShort",
	"chatEnabled",
	"dummy",
] as const;

export default resource({
	api: "game",
	name: "tournaments",
	show: (tournament, { game }, asker) => {
		const [user] = asker ? game.users.where("uid", asker.id) : [];
		const mine = user !== undefined && tournament.userId === user.id;
		return {
			...tournament,
			userTeamsCount: ownTeams({ game } as World, tournament, user).length,
			token: tournament.$private && mine ? invitation(tournament) : null,
		};
	},
	// A jump of the clock brings the matches first, then their points.
	after: ["sports/match-day"],
	hears: { "matches:live": noteLive },
	tick(world, step) {
		callOffUnaccepted(world, step);
		advance(world, step);
	},
	calls: {
		GET: (call) => {
			const tab = call.text("tab");
			const { groups, seasons, own } = listTournaments(call, tab);
			const rows = groups.flat();
			const tournaments = call.page(rows, call.number("per_page") ?? 30);
			const ids = new Set(tournaments.map((tournament) => tournament.id));
			return call.named(
				{
					tournaments,
					...own,
					seasons,
					total: rows.length,
					wildcards: call.world.game.wildcards.filter((one) =>
						ids.has(one.tournamentId),
					),
				},
				["tournaments", "fantasyTeams", "gameweeks"],
			);
		},
		"GET @me": overview,
		"GET :id": (call) => {
			const tournament = seen(call);
			if (call.query.limit !== undefined) return standings(call, tournament);
			if (call.query.per_page !== undefined) {
				managed(call);
				const { fantasyTeams, users, total } = standings(call, tournament, 100);
				const answer = tournamentAnswer(call, tournament);
				return { ...answer, fantasyTeams, users, total };
			}
			const { matchCollections } = call.world.game;
			const rounds = matchCollections.need(tournament.matchCollectionId);
			const round = call.number("round");
			if (round !== undefined && !rounds.gameweeks.includes(round)) {
				refuse("gameweek.not_found", {}, 404);
			}
			return tournamentAnswer(call, tournament);
		},
		"GET :id/@me": (call) => ownRows(call, seen(call)),
		"GET :id/predictions": (call) => {
			const tournament = seen(call);
			if (call.flag("@me")) {
				const fantasyTeams = ownTeams(call.world, tournament, call.user);
				const users = call.user ? [call.user] : [];
				return { fantasyTeams, users, total: fantasyTeams.length };
			}
			const { gameweeks: _, ...answer } = standings(call, tournament);
			return answer;
		},
		"GET :id/related": (call) => {
			const tournaments = alike(call, seen(call));
			const fantasyTeams = tournaments.flatMap((one) =>
				ownTeams(call.world, one, call.user),
			);
			return call.named({ tournaments, fantasyTeams }, ["fantasyTeams"]);
		},
		"GET :id/payouts": (call) => {
			const { id, status } = seen(call);
			// Until it is closed, nobody has won.
			const fantasyTeams = call.world.game.fantasyTeams
				.where("tournamentId", id)
				.filter((team) => status === "closed" && team.payout > 0)
				.sort((one, other) => (one.rank ?? 0) - (other.rank ?? 0));
			return call.named({ fantasyTeams, users: [], whiteLabels: [] }, [
				"tournaments",
			]);
		},
		"GET :id/token": (call) => {
			const user = call.signedIn();
			const tournament = call.world.game.tournaments.need(call.id);
			if (tournament.userId !== user.id) call.only("admin");
			return { token: invitation(tournament) };
		},
		"PATCH :id": (call) => {
			const tournament = managed(call);
			const sent = (call.body.tournament ?? {}) as Partial<Tournament>;
			const { guaranteedPrizePoolAmount: amount } = tournament;
			// Players count on it.
			if (Number(sent.guaranteedPrizePoolAmount ?? amount) < amount)
				refuse("create_tournament.guaranteed_least", { details: { amount } });
			for (const name of EDITABLE) {
				if (sent[name] !== undefined) {
					Object.assign(tournament, { [name]: sent[name] });
				}
			}
			if (tournament.guaranteedPrizePoolAmount !== amount) {
				recount(call.world, tournament);
				redistribute(call.world, tournament);
			}
			return { tournament };
		},
		"DELETE :id": (call) => callOff(call.world, managed(call)),
		"POST :id/confirm": (call) => {
			call.only("admin");
			const tournament = call.world.game.tournaments.need(call.id);
			close(call.world, tournament, call.account);
			return { tournament };
		},
	},
});
