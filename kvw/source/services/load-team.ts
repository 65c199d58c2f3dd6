import type { Answer, Params } from "../lib/model";
import { FantasyTeam } from "../models/fantasy-team";
import type { Gameweek } from "../models/gameweek";
import type { Tournament } from "../models/tournament";
import { User } from "../models/user";
import emitter from "./emitter";
import { signedIn } from "./network/login-token";
import { complete } from "./network/request";

type Id = number | string;

/** Said of rounds that an entry doesn't have, or that others may not see yet. */
export const NO_ROUND = "gameweek.not_found";
export const HIDDEN = "gameweeks.no_peeking";

/** Whether somebody is refused because a tournament is private, and he has no invitation. */
export const isUninvited = (error: unknown): boolean =>
	(error as { reason?: string } | undefined)?.reason === "invalid_share_token";

export interface TeamOptions {
	/** The entry, or "new"; one that isn't saved counts as none. */
	team?: FantasyTeam | Id | null | undefined;
	/** The tournament whose entry is wanted. */
	tournament?: Tournament | Id | null | undefined;
	/** A round of an entry, which names both; its bare id says nothing. */
	gameweek?: Gameweek | Id | null | undefined;
	round?: number | undefined;
	/** The last round of a stage, shown instead of a round. */
	stage?: number | undefined;
	/** "edit" asks for the round that can be changed; all but "show" keep the answer to themselves. */
	context?: string | undefined;
	/** The invitation to a private tournament. */
	token?: string | null | undefined;
	/** Asks the server, whatever is known. */
	reload?: boolean | undefined;
}

interface Relevant {
	team: number;
	round: number | undefined;
	tournament: number | undefined;
	answer: Promise<Answer>;
}

/** What one user has looked at, so that screens shown one after another share an answer. */
class Memory {
	readonly user = signedIn()?.id;
	/** The entry that the server has chosen for the user. */
	relevant?: Relevant;
	/** The round shown last, by entry. */
	readonly rounds = new Map<number | string, number>();
	/** The user's entry, by tournament. */
	readonly teams = new Map<number, number>();
}

let memory = new Memory();

/** Forgets all entries; what is on its way is not remembered either. */
export function invalidate(): void {
	memory = new Memory();
}

emitter.on("answers:forgotten", () => {
	delete memory.relevant;
});

const isRecord = <T extends object>(value?: T | Id | null): value is T =>
	typeof value === "object" && value !== null;

/** The id of a record that is stored. */
function idOf(record?: { id: number } | Id | null): number | undefined {
	const id = Number(isRecord(record) ? record.id : record);
	return id > 0 ? id : undefined;
}

/** Whether the remembered entry is the one that is asked for. */
function serves(
	relevant: Relevant,
	team: number | undefined,
	round: number | undefined,
	tournament: number | undefined,
): boolean {
	const isTeam = team
		? team === relevant.team
		: !tournament || tournament === relevant.tournament;
	return isTeam && (!round || round === relevant.round);
}

function remember(
	own: Memory,
	loaded: Answer,
	answer: Promise<Answer>,
	{ isRelevant, reload }: { isRelevant: boolean; reload: boolean | undefined },
): void {
	const { fantasyTeam, gameweek, tournament } = loaded;
	if (!fantasyTeam) return;
	const { id: team, user } = fantasyTeam;
	const round = gameweek?.gameweek;
	if (isRelevant || (reload && team === own.relevant?.team))
		own.relevant = { team, round, tournament: tournament?.id, answer };
	if (round && (reload || !own.rounds.has(team))) own.rounds.set(team, round);
	// Others' entries are looked at, too.
	const isOwn = isRelevant || (user && user === User.current);
	if (tournament && isOwn && !own.teams.has(tournament.id))
		own.teams.set(tournament.id, team);
}

/**
 * Loads an entry with its line-up of one round. Without a team it is the user's own: that of the
 * tournament, else the one that the server finds most relevant.
 */
export default function loadTeam(options: TeamOptions): Promise<Answer> {
	const { gameweek, reload, stage, context = "show" } = options;
	const isEdit = context === "edit";
	const isNew = options.team === "new";
	const tournament = idOf(options.tournament);
	const shown = isRecord(gameweek) ? gameweek : undefined;
	let round = shown?.gameweek || options.round;

	if (memory.user !== signedIn()?.id) invalidate();
	const own = memory;
	const known = isEdit || isNew ? undefined : own.teams.get(tournament ?? 0);
	const team = idOf(shown?.fantasyTeamId) ?? idOf(options.team) ?? known;
	const name = team ?? (isNew ? "new" : "relevant");

	const query: Params = {};
	if (stage) query.stage = stage;
	else if (round || isEdit) query.round = round || "editable";
	if (!team && tournament) query.tournament_id = tournament;
	const token =
		options.token ||
		(isRecord(options.tournament) ? options.tournament.token : undefined);
	if (name === "new" && token) query.token = token;
	if (isEdit) query.context = "edit";
	if (reload) query.$reload = true;

	// An edit needs the present state, and a stage is a view of its own.
	if (name === "new") return FantasyTeam.load(name, query);
	if (isEdit || stage)
		return FantasyTeam.load(name, query).then((loaded) =>
			complete(loaded, "fantasyTeam"),
		);

	if (round) own.rounds.set(name, round);
	else round = own.rounds.get(name);
	const { relevant } = own;
	if (!reload && relevant && serves(relevant, team, round, tournament))
		return relevant.answer;

	const answer: Promise<Answer> = FantasyTeam.load(name, query).then(
		(loaded) => {
			complete(loaded, "fantasyTeam");
			const isRelevant = name === "relevant";
			if (context === "show")
				remember(own, loaded, answer, { isRelevant, reload });
			return loaded;
		},
	);
	return answer;
}
