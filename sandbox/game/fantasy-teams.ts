/*
 * Declares the record of an entry in a tournament and the calls that read and change it. Entering,
 * editing, leaving, history and forecasts are handed to other modules; built here are the list of
 * the user's own tournaments, the entry that fits him best and what the client needs before it
 * enters or edits. `show` decides by the asker which fields of a team go out. No state is kept
 * here: the handlers read from the call's world.
 */
import type { Call } from "../frame/call";
import { resource } from "../frame/part";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { edit } from "./editing";
import { enter, enterMany, takeOut } from "./entering";
import { forecastAnswer } from "./forecast-answer";
import { sportOf } from "./game-types";
import { figures, history } from "./history";
import { teamToken } from "./line-ups";
import { invited } from "./lobby";
import { teamAnswer } from "./team-answer";
import type { Tournament } from "./tournaments";

/** A user's entry in a tournament of any type. */
export interface FantasyTeam {
	id: number;
	uuid?: string;
	/** May hold percent escapes. */
	name: string;
	userId: number;
	tournamentId: number;
	rank: number | null;
	/** Points times the sport's factor in fantasy tournaments. */
	score: number;
	/** Won so far. */
	payout: number;
	/** Cash left over, millions. */
	funds?: number;
	/** The last line-up as the client writes it into addresses, for the owner. */
	state?: string;
	createdAt: string;
	extra: {
		/** {last round of a stage: score} */
		stages?: Record<string, number>;
		stageRanks?: Record<string, number>;
		joined_rounds?: Record<string, boolean>;
		last_payout?: number;
		last_payout_rank?: number;
		last_payout_score?: number;
		/** Points of the parts of a forecast. */
		group?: number;
		playoff?: number;
		question?: number;
	};
	/** How many times a pick'em ticket has paid the price: once for each of its combinations. */
	$combinations?: number;
}

declare module "../frame/records" {
	interface GameRecords {
		fantasyTeams: FantasyTeam;
	}
}

/**
 * What the `recent` flag leaves: closed and cancelled tournaments drop out.
 */
const RECENT = ["waiting", "in_progress", "pending_confirmation"];

/** The user's own tournaments, those being played first. */
function mine(call: Call): object {
	const { world } = call;
	const { game } = world;
	const user = call.signedIn();
	// False also when no type is asked for, which is why the filter tests for the text again. Any
	// type but "prediction" gives all that are not predictions, pick'em included.
	const isForecast = call.text("tournamentType") === "prediction";
	const teams = game.fantasyTeams.where("userId", user.id).filter((team) => {
		const { type, status } = game.tournaments.need(team.tournamentId);
		return (
			(!call.text("tournamentType") ||
				(type === "prediction") === isForecast) &&
			(!call.flag("recent") || RECENT.includes(status))
		);
	});
	const sports: Record<string, number> = {};
	const tournaments = new Set<Tournament>();
	// Sports are counted before the wanted one is applied, so the counts cover all the entries
	// left above, while the tournaments are of that sport.
	const wanted = call.text("sport");
	for (const team of teams) {
		const tournament = game.tournaments.need(team.tournamentId);
		const sport = sportOf(tournament.gameType);
		sports[sport] = (sports[sport] ?? 0) + 1;
		if (!wanted || wanted === sport) tournaments.add(tournament);
	}
	// `>>> 0` turns the -1 of any other status into 4294967295, so the order is in_progress (0),
	// waiting (1), then the rest.
	const place = ({ status }: Tournament) =>
		["in_progress", "waiting"].indexOf(status) >>> 0;
	const listed = [...tournaments].sort((a, b) => place(a) - place(b));
	return call.named({
		tournaments: listed,
		fantasyTeams: teams.filter((team) =>
			tournaments.has(game.tournaments.need(team.tournamentId)),
		),
		sports,
	});
}

/** The user's own entry that fits best: that of the tournament, else the latest. */
function relevant(call: Call): object {
	const { fantasyTeams, tournaments } = call.world.game;
	const own = fantasyTeams
		.where("userId", call.signedIn().id)
		.filter((team) => tournaments.need(team.tournamentId).type === "fantasy");
	// With a tournament id there is no falling back: without an entry in it the answer is a 404,
	// not the latest entry.
	const wanted = call.number("tournament_id");
	const team = wanted
		? own.find((one) => one.tournamentId === wanted)
		: own.at(-1);
	return teamAnswer(call, team ?? refuse("fantasy_team.not_found", {}, 404));
}

function forEntering(call: Call, tournament: Tournament): object {
	const { matchCollections } = call.world.game;
	const matchCollection = matchCollections.need(tournament.matchCollectionId);
	return call.named({ tournament, matchCollection }, ["fantasyTeams"]);
}

export default resource({
	api: "game",
	name: "fantasyTeams",
	show(team, { game }: World, asker) {
		// The asker's id is the `uid` of a user, while a team holds the user's `id`, so the two
		// can't be compared directly. Without an asker `user` stays undefined and matches no team.
		const [user] = asker ? game.users.where("uid", asker.id) : [];
		if (user?.id !== team.userId && asker?.role !== "admin") {
			const { funds: _, uuid: __, ...open } = team;
			return open;
		}
		// The token comes from the line-up of the last round stored; an entry without one gets the
		// token of no picks.
		const last = game.gameweeks.where("fantasyTeamId", team.id).at(-1);
		const lineUp = game.fantasyPlayerCollections.get(
			last?.fantasyPlayerCollectionId,
		);
		return { ...team, state: teamToken(lineUp?.$picks ?? []) };
	},
	calls: {
		GET: history,
		"GET stats": figures,
		"GET @me": mine,
		"GET relevant": relevant,
		"GET new": (call) => {
			const { tournaments } = call.world.game;
			const tournament = tournaments.need(call.number("tournament_id"));
			return forEntering(call, invited(call, tournament, call.text("token")));
		},
		"GET :id": (call) =>
			teamAnswer(call, call.world.game.fantasyTeams.need(call.id)),
		"GET :id/edit": (call) => {
			const { fantasyTeams, tournaments } = call.world.game;
			const team = fantasyTeams.need(call.id);
			return forEntering(call, tournaments.need(team.tournamentId));
		},
		"GET :id/predictions": (call) =>
			forecastAnswer(call, call.world.game.fantasyTeams.need(call.id)),
		POST: enter,
		"PATCH :id": edit,
		"POST :id/bulk_participate": enterMany,
		"DELETE :id": takeOut,
	},
});
