/*
 * Builds random line-ups that keep to a formation, a budget and a limit per club, and works out
 * the least a team can cost. The generator groups the players by position once, then tries whole
 * teams from scratch; a failed try is thrown away, not repaired. Each try first draws its places,
 * then fills them in random order while tracking the money left, the players taken and the count
 * per club. Those tallies belong to one try, so nothing carries over to the next but the grouped
 * players and the state of the random source.
 */
import { formations, type PositionName } from "../../kelvane-rules";
import { groupBy } from "../frame/lists";
import type { Random } from "../frame/random";
import { type Candidate, tenths } from "./candidates";
import { mostOf, type Pick } from "./line-ups";
import type { Tournament } from "./tournaments";

/** A line-up as somebody might choose it: legal, affordable and not too bad. */
export const draft = (
	tournament: Tournament,
	players: Map<number, Candidate>,
	random: Random,
): Pick[] | undefined => drafts(tournament, players, random).next().value;

/** What any team costs at least. It may be a little more where few may come from one club. */
export function leastCost(
	tournament: Omit<Tournament, "id">,
	players: Map<number, Candidate>,
): number {
	const { gameType, goalkeeperSubstitutes, substitutes } = tournament;
	const { active, min } = formations[gameType];
	const needed: number[] = [];
	const others: number[] = [];
	for (const [position, those] of groupBy(
		players.values(),
		({ member }) => member.position,
	)) {
		// The sort works in place, but on the fresh array from map, so the grouped candidates keep
		// their order.
		const prices = those.map(({ price }) => price).sort((a, b) => a - b);
		const least =
			(min[position as PositionName] ?? 0) +
			(position === "goalkeeper" ? goalkeeperSubstitutes : 0);
		needed.push(...prices.slice(0, least));
		// Beyond the minimum a position can only supply players up to its maximum: with a minimum
		// of 3 and a maximum of 5, just the fourth and fifth cheapest compete for the open places.
		others.push(...prices.slice(least, mostOf(tournament, position)));
	}
	const open = active + substitutes + goalkeeperSubstitutes - needed.length;
	// A negative end would make slice cut from the back instead of giving nothing, hence the floor
	// of 0.
	const cheapest = others.sort((a, b) => a - b).slice(0, Math.max(0, open));
	return tenths([...needed, ...cheapest].reduce((sum, one) => sum + one, 0));
}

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
		// The loop's increment turns this into 0, so the next team starts generous again at 1.35.
		// Only twelve failures in a row, down to 0.8, end the generator.
		attempt = -1;
	}
	return undefined;
}

/** Most fit: it takes few tries to find one, and all are looked through only where few do. */
function anyOf(
	players: readonly Candidate[],
	fits: (player: Candidate) => boolean,
	random: Random,
): Candidate | undefined {
	for (let tries = players.length ? 10 : 0; tries; tries--) {
		const player = random.pick(players);
		if (fits(player)) return player;
	}
	// Random tries can miss a rare fit, so undefined comes back only when nobody fits.
	const fitting = players.filter(fits);
	return fitting.length ? random.pick(fitting) : undefined;
}

function attemptTeam(
	tournament: Tournament,
	positions: Map<string, Candidate[]>,
	random: Random,
	generosity: number,
): Pick[] | undefined {
	const shape = shapeOf(tournament, random);
	// A limit of 0 counts as no limit.
	const limit = tournament.maxPlayersPerTeam || Number.POSITIVE_INFINITY;
	let money = tournament.budget;
	let open = shape.length;
	const mates = new Map<number, number>();
	const taken = new Set<number>();
	const picks: Pick[] = [];
	for (const { position, benchPosition } of random.shuffle(shape)) {
		// About an equal share of the money for each place that is left.
		const share = (money / open) * generosity;
		const fits = ({ member, price }: Candidate) =>
			price <= share &&
			!taken.has(member.realPlayerId) &&
			(mates.get(member.realTeamId) ?? 0) < limit;
		const players = positions.get(position) ?? [];
		const one = anyOf(players, fits, random);
		const other = anyOf(players, fits, random);
		if (!one || !other) return undefined;
		// The dearer of two draws wins, which steers the team towards using up its budget.
		const { member, price, priceId } = one.price > other.price ? one : other;
		const { realPlayerId, realTeamId } = member;
		picks.push({
			realPlayerId,
			realTeamId,
			position,
			benchPosition,
			captaincy: "non_captain",
			$priceId: priceId,
		});
		taken.add(realPlayerId);
		mates.set(realTeamId, (mates.get(realTeamId) ?? 0) + 1);
		// What a cheap pick saves raises later shares: with 100 for 15 places at 1.35 the first
		// share is 9, and after a price of 5 the next is about 9.16.
		money -= price;
		open--;
	}
	// A generosity above 1 lets the last place cost more than what is left, so the total is
	// checked here.
	if (!picks.length || money < 0) return undefined;
	const field = picks.filter((pick) => pick.benchPosition === "field");
	const [captain, vice] = random.shuffle(field);
	if (captain && tournament.captains > 0) captain.captaincy = "captain";
	if (vice && tournament.captains > 1) vice.captaincy = "vice_captain";
	return picks;
}

/** The places to fill: a position for each player on the field and on the bench. */
function shapeOf(
	tournament: Tournament,
	random: Random,
): { position: string; benchPosition: string }[] {
	const { gameType, substitutes, goalkeeperSubstitutes } = tournament;
	const formation = formations[gameType];
	const positions = Object.keys(formation.min) as PositionName[];
	const numbers = new Map(
		positions.map((name) => [name, formation.min[name] ?? 0]),
	);
	const sum = () => [...numbers.values()].reduce((one, two) => one + two, 0);
	// The maxima must add up to at least the active number, or the list to pick from runs empty.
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
		// Counted anew for each substitute, since those already placed use up their position's
		// maximum too.
		const room = positions.filter(
			(name) =>
				name !== "goalkeeper" &&
				places.filter((place) => place.position === name).length <
					mostOf(tournament, name),
		);
		const benchPosition = `sub${bench}`;
		places.push({ position: random.pick(room), benchPosition });
	}
	return places;
}
