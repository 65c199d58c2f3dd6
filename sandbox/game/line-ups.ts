import {
	formations,
	type GameType,
	type PositionName,
} from "../../kelvane-rules";
import { groupBy } from "../frame/lists";
import type { Candidate } from "./candidates";
import type { Tournament } from "./tournaments";

/** One picked player. */
export interface Pick {
	realPlayerId: number;
	realTeamId: number;
	position: string;
	/** `field`, `sub1` to `sub3` or `sub_goalkeeper` */
	benchPosition: string;
	/** `captain`, `vice_captain` or `non_captain` */
	captaincy: string;
	/** The season price at which the team bought him; none in tournaments of one round. */
	$priceId?: number;
}

/** What the body of an entry says of its line-up. */
export interface SentLineUp {
	fantasyPlayerCollection?: { fantasyPlayersAttributes?: Partial<Pick>[] };
}

/** The picks that were sent, by the names of the services alone. */
export const picksOf = ({ fantasyPlayerCollection }: SentLineUp): Pick[] =>
	[fantasyPlayerCollection?.fantasyPlayersAttributes ?? []]
		.flat()
		.map((one) => ({
			realPlayerId: Number(one.realPlayerId),
			realTeamId: Number(one.realTeamId),
			position: String(one.position),
			benchPosition: String(one.benchPosition ?? "field"),
			captaincy: String(one.captaincy ?? "non_captain"),
		}));

/** The most players of a position on field and bench together. */
export function mostOf(
	{ gameType, substitutes, goalkeeperSubstitutes }: Omit<Tournament, "id">,
	position: string,
): number {
	const { max, max_total } = formations[gameType];
	const name = position as PositionName;
	const playing = max[name] ?? 0;
	const benched =
		position === "goalkeeper" ? goalkeeperSubstitutes : substitutes;
	return Math.min(playing + benched, max_total[name] ?? playing);
}

/** Whether a formation allows these players on the field. */
export function canPlay(gameType: GameType, field: readonly Pick[]): boolean {
	const { min, max, active } = formations[gameType];
	if (field.length !== active) return false;
	const positions = groupBy(field, (pick) => pick.position);
	for (const name of new Set([...Object.keys(min), ...positions.keys()])) {
		const position = name as PositionName;
		const playing = positions.get(name)?.length ?? 0;
		if (playing < (min[position] ?? 0)) return false;
		if (playing > (max[position] ?? 0)) return false;
	}
	return true;
}

/** Whether the picks make a team by the tournament's rules, money aside. */
export function isLegal(
	tournament: Tournament,
	picks: readonly Pick[],
	players: Map<number, Candidate>,
): boolean {
	const { gameType, substitutes, goalkeeperSubstitutes } = tournament;
	const { captains, maxPlayersPerTeam } = tournament;
	const benched = ["sub1", "sub2", "sub3"].slice(0, substitutes);
	if (goalkeeperSubstitutes) benched.push("sub_goalkeeper");
	const field = picks.filter((pick) => pick.benchPosition === "field");
	const bench = picks.filter((pick) => pick.benchPosition !== "field");
	const places = new Set(bench.map((pick) => pick.benchPosition));
	if (!canPlay(gameType, field)) return false;
	if (bench.length !== benched.length) return false;
	if (!benched.every((place) => places.has(place))) return false;
	const keeper = bench.find((pick) => pick.benchPosition === "sub_goalkeeper");
	if (keeper && keeper.position !== "goalkeeper") return false;

	if (new Set(picks.map((pick) => pick.realPlayerId)).size !== picks.length) {
		return false;
	}
	for (const pick of picks) {
		const member = players.get(pick.realPlayerId)?.member;
		if (member?.position !== pick.position) return false;
		if (member.realTeamId !== pick.realTeamId) return false;
	}
	for (const [position, those] of groupBy(picks, (pick) => pick.position)) {
		if (those.length > mostOf(tournament, position)) return false;
	}
	if (maxPlayersPerTeam) {
		const teams = groupBy(picks, (pick) => pick.realTeamId);
		for (const mates of teams.values()) {
			if (mates.length > maxPlayersPerTeam) return false;
		}
	}
	const holders = (role: string) =>
		picks.filter((pick) => pick.captaincy === role).length;
	return (
		holders("captain") === (captains > 0 ? 1 : 0) &&
		holders("vice_captain") === (captains > 1 ? 1 : 0)
	);
}

/** A line-up as it stands in addresses: real player ids. */
export interface TeamState {
	c?: number;
	vc?: number;
	f?: number[];
	1?: number;
	2?: number;
	3?: number;
	gb?: number;
}

/** A line-up as the client writes it into addresses. */
export function teamToken(picks: readonly Pick[]): string {
	const state: TeamState = {};
	for (const { realPlayerId, benchPosition, captaincy } of picks) {
		if (captaincy === "captain") state.c = realPlayerId;
		else if (captaincy === "vice_captain") state.vc = realPlayerId;
		else if (benchPosition === "sub_goalkeeper") state.gb = realPlayerId;
		else if (benchPosition === "field") {
			state.f ??= [];
			state.f.push(realPlayerId);
		} else state[benchPosition.slice(-1) as "1"] = realPlayerId;
	}
	return btoa(JSON.stringify(state));
}

/** The picks that such a line-up stands for. */
export function picksFrom(
	state: TeamState,
	players: Map<number, Candidate>,
): Pick[] {
	const { c, vc, f = [], gb } = state;
	const places: [id: number | undefined, place: string, captaincy?: string][] =
		[
			[c, "field", "captain"],
			[vc, "field", "vice_captain"],
			...f.map((id): [number, string] => [id, "field"]),
			[state[1], "sub1"],
			[state[2], "sub2"],
			[state[3], "sub3"],
			[gb, "sub_goalkeeper"],
		];
	return places.flatMap(([id, benchPosition, captaincy = "non_captain"]) => {
		const found = id && players.get(id);
		if (!found) return [];
		const { realPlayerId, realTeamId, position } = found.member;
		const place = { benchPosition, captaincy, $priceId: found.priceId };
		return [{ realPlayerId, realTeamId, position, ...place }];
	});
}
