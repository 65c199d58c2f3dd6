import type { FantasyPlayer } from "../../models/fantasy-player";
import type {
	Candidate,
	FantasyPlayerCollection,
} from "../../models/fantasy-player-collection";

const isPick = (player: Candidate): player is FantasyPlayer =>
	"benchPosition" in player;

/**
 * Who stands on the field: the fewest of every position first, then the others in their order, as long
 * as there is room.
 */
function fieldOf(
	{ maxPlayers, minPlayers }: FantasyPlayerCollection,
	players: readonly Candidate[],
): Set<Candidate> {
	const field = new Set<Candidate>();
	const counts = new Map<string, number>();
	const fill = (limit: (position: string) => number) => {
		for (const player of players) {
			const position = player.position || "null";
			const count = counts.get(position) ?? 0;
			const isFull = field.size >= (maxPlayers.total ?? Infinity);
			if (isFull || field.has(player) || count >= limit(position)) continue;
			field.add(player);
			counts.set(position, count + 1);
		}
	};
	fill((position) => minPlayers[position] ?? 0);
	fill((position) => maxPlayers[position] ?? Infinity);
	return field;
}

/** Moves a pick to the bench, where nobody is captain. */
function bench(lineUp: FantasyPlayerCollection, pick: FantasyPlayer) {
	const [place] = lineUp.availableBenchSlots(pick);
	if (!place) return;
	pick.benchPosition = place;
	pick.captaincy = "non_captain";
}

/**
 * Puts proposed players into a line-up, each where he is needed, so that a whole team ends up "ready":
 * added in the order of the proposal, they could leave a position short or the bench empty. Those who
 * are there stay, and on the field unless a newcomer's position needs the place. Whom the rules refuse
 * is left out.
 *
 * The new picks are volatile: the next proposal replaces them.
 */
export function seat(
	lineUp: FantasyPlayerCollection,
	newcomers: readonly Candidate[],
): void {
	const there = [...lineUp.fantasyPlayers];
	const captains = there.filter(({ captaincy }) => captaincy !== "non_captain");
	const onBench = there.filter((pick) => pick.benchPosition !== "field");
	const field = fieldOf(lineUp, [
		...captains,
		...there.filter((pick) => pick.benchPosition === "field"),
		...newcomers,
		...onBench,
	]);
	for (const pick of onBench) if (field.has(pick)) pick.benchPosition = "field";
	for (const pick of there) {
		const isMoving = pick.benchPosition === "field" && !field.has(pick);
		if (isMoving) bench(lineUp, pick);
	}
	const others = newcomers.filter((player) => !field.has(player));
	for (const player of [...field, ...others]) {
		if (isPick(player)) continue;
		const place = field.has(player)
			? undefined
			: lineUp.availableBenchSlots(player)[0];
		const pick = lineUp.add(player, place);
		if (pick) pick.$isVolatile = true;
	}
}
