import {
	formations,
	type GameType,
	type PositionName,
} from "../../kelvane-rules";
import { groupBy } from "../frame/lists";
import type { Random } from "../frame/random";
import type { Row } from "../frame/records";
import type { World } from "../frame/world";
import { matchesIn } from "./match-collections";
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
}

type Membership = Row<"game", "realTeamMemberships">;

export interface Candidate {
	member: Membership;
	/** Millions. */
	price: number;
}

/** Whom one can pick in a tournament, with prices for a round; by player. */
export function candidates(
	world: World,
	tournament: Tournament,
	round: number,
): Map<number, Candidate> {
	const { game } = world;
	const collection = game.matchCollections.need(tournament.matchCollectionId);
	const single = collection.gameweeks.length === 1;
	const matches = matchesIn(world, collection);
	const teams = new Set(matches.flatMap((match) => match.realTeamIds));
	const found = new Map<number, Candidate>();
	for (const seasonId of collection.seasonIds) {
		const prices = single
			? roundPrices(world, seasonId, matchesIn(world, collection, round))
			: seasonPrices(world, seasonId);
		for (const member of game.realTeamMemberships.where("seasonId", seasonId)) {
			const price = prices.get(member.realPlayerId);
			if (price === undefined) continue;
			if (!teams.has(member.realTeamId)) continue;
			found.set(member.realPlayerId, { member, price });
		}
	}
	return found;
}

function roundPrices(
	{ game }: World,
	seasonId: number,
	matches: Row<"game", "realMatches">[],
): Map<number, number> {
	const rounds = new Set(
		matches
			.filter((match) => match.seasonId === seasonId)
			.map((match) => match.gameweek),
	);
	const prices = new Map<number, number>();
	for (const price of game.gameweekPrices.where("seasonId", seasonId)) {
		if (price.active && rounds.has(price.gameweek)) {
			prices.set(price.realPlayerId, Number(price.price));
		}
	}
	return prices;
}

/** The newest price of each player counts. */
function seasonPrices({ game }: World, seasonId: number): Map<number, number> {
	const newest = new Map<number, Row<"game", "seasonPrices">>();
	for (const price of game.seasonPrices.where("seasonId", seasonId)) {
		const known = newest.get(price.realPlayerId);
		if (!known || known.createdAt < price.createdAt) {
			newest.set(price.realPlayerId, price);
		}
	}
	const prices = new Map<number, number>();
	for (const [player, { active, price }] of newest) {
		if (active) prices.set(player, Number(price));
	}
	return prices;
}

const isGoalkeeperBench = (pick: Pick) =>
	pick.benchPosition === "sub_goalkeeper";

/** Whether the picks make a team by the tournament's rules, money aside. */
export function isLegal(
	tournament: Tournament,
	picks: Pick[],
	players: Map<number, Candidate>,
): boolean {
	const formation = formations[tournament.gameType as GameType];
	if (!formation) return false;
	const { substitutes, goalkeeperSubstitutes, captains } = tournament;
	const field = picks.filter((pick) => pick.benchPosition === "field");
	const count = (list: Pick[], test: (pick: Pick) => boolean) =>
		list.filter(test).length;
	const benched = ["sub1", "sub2", "sub3"].slice(0, substitutes);
	const places = [
		...benched,
		...(goalkeeperSubstitutes ? ["sub_goalkeeper"] : []),
	];
	if (field.length !== formation.active) return false;
	if (picks.length !== field.length + places.length) return false;
	for (const place of places) {
		if (count(picks, (pick) => pick.benchPosition === place) !== 1)
			return false;
	}
	const keeper = picks.find(isGoalkeeperBench);
	if (keeper && keeper.position !== "goalkeeper") return false;

	if (new Set(picks.map((pick) => pick.realPlayerId)).size !== picks.length) {
		return false;
	}
	for (const pick of picks) {
		const member = players.get(pick.realPlayerId)?.member;
		if (member?.position !== pick.position) return false;
		if (member.realTeamId !== pick.realTeamId) return false;
	}
	const positions = new Set<string>([
		...Object.keys(formation.min),
		...picks.map((pick) => pick.position),
	]);
	for (const name of positions) {
		const position = name as PositionName;
		const here = (pick: Pick) => pick.position === position;
		const playing = count(field, here);
		if (playing < (formation.min[position] ?? 0)) return false;
		if (playing > (formation.max[position] ?? 0)) return false;
		const most = formation.max_total[position] ?? formation.active;
		if (count(picks, here) > most) return false;
	}
	const { maxPlayersPerTeam } = tournament;
	if (maxPlayersPerTeam) {
		const teams = groupBy(picks, (pick) => pick.realTeamId);
		for (const mates of teams.values()) {
			if (mates.length > maxPlayersPerTeam) return false;
		}
	}
	return (
		count(picks, (pick) => pick.captaincy === "captain") ===
			(captains > 0 ? 1 : 0) &&
		count(picks, (pick) => pick.captaincy === "vice_captain") ===
			(captains > 1 ? 1 : 0)
	);
}

export function costOf(picks: Pick[], players: Map<number, Candidate>): number {
	let cost = 0;
	for (const pick of picks) cost += players.get(pick.realPlayerId)?.price ?? 0;
	return Math.round(cost * 10) / 10;
}

/** A line-up as somebody might choose it: legal, affordable and not too bad. */
export const draft = (
	tournament: Tournament,
	players: Map<number, Candidate>,
	random: Random,
): Pick[] | undefined => drafts(tournament, players, random).next().value;

/** Any number of such line-ups; none when the players make no team. */
export function* drafts(
	tournament: Tournament,
	players: Map<number, Candidate>,
	random: Random,
): Generator<Pick[], undefined> {
	const positions = groupBy(players.values(), ({ member }) => member.position);
	const attempts = 12;
	for (let attempt = 0; attempt < attempts; attempt++) {
		// Each failure makes the next attempt more careful with the money.
		const team = attemptTeam(
			tournament,
			positions,
			random,
			1.35 - attempt / 20,
		);
		if (!team) continue;
		yield team;
		attempt = -1;
	}
	return undefined;
}

function attemptTeam(
	tournament: Tournament,
	positions: Map<string, Candidate[]>,
	random: Random,
	generosity: number,
): Pick[] | undefined {
	const shape = shapeOf(tournament, random);
	const limit = tournament.maxPlayersPerTeam || Number.POSITIVE_INFINITY;
	let money = tournament.budget;
	let open = shape.length;
	const mates = new Map<number, number>();
	const taken = new Set<number>();
	const picks: Pick[] = [];
	for (const { position, benchPosition } of random.shuffle(shape)) {
		// About an equal share of the money for each place that is left.
		const share = (money / open) * generosity;
		const fitting = (positions.get(position) ?? []).filter(
			({ member, price }) =>
				price <= share &&
				!taken.has(member.realPlayerId) &&
				(mates.get(member.realTeamId) ?? 0) < limit,
		);
		if (!fitting.length) return undefined;
		const [one, other] = [random.pick(fitting), random.pick(fitting)];
		const { member, price } = one.price > other.price ? one : other;
		const { realPlayerId, realTeamId } = member;
		picks.push({
			realPlayerId,
			realTeamId,
			position,
			benchPosition,
			captaincy: "non_captain",
		});
		taken.add(realPlayerId);
		mates.set(realTeamId, (mates.get(realTeamId) ?? 0) + 1);
		money -= price;
		open--;
	}
	if (!picks.length || money < 0) return undefined;
	const field = picks.filter((pick) => pick.benchPosition === "field");
	const [captain, vice] = random.shuffle(field);
	if (captain && tournament.captains > 0) captain.captaincy = "captain";
	if (vice && tournament.captains > 1) vice.captaincy = "vice_captain";
	return picks;
}

/** The places to fill: a position for each player on the field and on the bench. */
function shapeOf(
	{ gameType, substitutes, goalkeeperSubstitutes }: Tournament,
	random: Random,
): { position: string; benchPosition: string }[] {
	const formation = formations[gameType as GameType];
	if (!formation) return [];
	const positions = Object.keys(formation.min) as PositionName[];
	const numbers = new Map(
		positions.map((name) => [name, formation.min[name] ?? 0]),
	);
	const sum = () => [...numbers.values()].reduce((one, two) => one + two, 0);
	while (sum() < formation.active) {
		const name = random.pick(
			positions.filter(
				(one) => (numbers.get(one) ?? 0) < (formation.max[one] ?? 0),
			),
		);
		numbers.set(name, (numbers.get(name) ?? 0) + 1);
	}
	const places = positions.flatMap((position) =>
		Array.from({ length: numbers.get(position) ?? 0 }, () => ({
			position: position as string,
			benchPosition: "field",
		})),
	);
	if (goalkeeperSubstitutes) {
		places.push({ position: "goalkeeper", benchPosition: "sub_goalkeeper" });
	}
	for (let bench = 1; bench <= substitutes; bench++) {
		const room = positions.filter(
			(name) =>
				name !== "goalkeeper" &&
				places.filter((place) => place.position === name).length <
					(formation.max_total[name] ?? formation.active),
		);
		const benchPosition = `sub${bench}`;
		places.push({ position: random.pick(room), benchPosition });
	}
	return places;
}

/** A line-up as the client writes it into addresses. */
export function teamToken(picks: readonly Pick[]): string {
	const state: Record<string, number | number[]> = {};
	const field: number[] = [];
	for (const { realPlayerId, benchPosition, captaincy } of picks) {
		if (captaincy === "captain") state.c = realPlayerId;
		else if (captaincy === "vice_captain") state.vc = realPlayerId;
		else if (benchPosition === "sub_goalkeeper") state.gb = realPlayerId;
		else if (benchPosition === "field") field.push(realPlayerId);
		else state[benchPosition.slice(-1)] = realPlayerId;
	}
	if (field.length) state.f = field;
	return btoa(JSON.stringify(state));
}
