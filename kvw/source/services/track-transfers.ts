import type {
	BenchPosition,
	Captaincy,
	FantasyPlayer,
} from "../models/fantasy-player";
import type { RealPlayer } from "../models/real-player";
import type { RealTeam } from "../models/real-team";

/**
 * What has changed in a line-up since its editing began. There is one comparison for the page:
 * whoever takes a new snapshot replaces that of everybody else.
 */

/** How a player stood when the tracker was called; what becomes of the pick later doesn't show here. */
export interface TrackedPlayer {
	readonly player: RealPlayer | undefined;
	readonly team: RealTeam | undefined;
	readonly position: string | null | undefined;
	/** His captaincy; the empty text without one. */
	readonly c: Exclude<Captaincy, "non_captain"> | "";
	readonly bench: BenchPosition;
}

/** Who left, or held a place before, and who came for him. */
export type Exchange = readonly [before: TrackedPlayer, now: TrackedPlayer];

export interface TransferState {
	readonly transfers: readonly Exchange[];
	/** Bench places and captaincies that changed hands. */
	readonly internal: readonly Exchange[];
	/** Those who left without a replacement. */
	readonly incompletes: readonly TrackedPlayer[];
}

/** The changes as the server takes them, in ids of real players. */
export interface TransferParams {
	transfers: [sold: number, bought: number][];
	internal: Record<string, [before: number, now: number]>;
}

type Listener = (state: TransferState) => unknown;

const SLOTS = [
	"sub_goalkeeper",
	"sub1",
	"sub2",
	"sub3",
	"captain",
	"vice_captain",
] as const;

const unchanged = (): TransferState => ({
	transfers: [],
	internal: [],
	incompletes: [],
});

let snapshot: readonly TrackedPlayer[] = [];
let current = unchanged();
const listeners = new Set<Listener>();

const record = (pick: FantasyPlayer): TrackedPlayer => ({
	player: pick.realPlayer,
	team: pick.realTeam,
	position: pick.position,
	c: pick.captaincy === "non_captain" ? "" : pick.captaincy,
	bench: pick.benchPosition,
});

/** The place that a player is known by: a captaincy goes before the bench. */
const slotOf = ({ c, bench }: TrackedPlayer) => c || bench;

const missingIn = (others: readonly TrackedPlayer[]) => {
	const players = new Set(others.map(({ player }) => player));
	return ({ player }: TrackedPlayer) => !players.has(player);
};

/** How well a newcomer takes the place of one who left. */
const relevance = (sold: TrackedPlayer, bought: TrackedPlayer): number =>
	(sold.position === bought.position ? 8 : 0) +
	(sold.c === bought.c ? 4 : 0) +
	(sold.bench === bought.bench ? 2 : 0) +
	(sold.position !== "goalkeeper" && bought.position !== "goalkeeper" ? 1 : 0);

/**
 * Finds a partner for each of those who left, in their order. Among equals the last one wins, and
 * the next search goes on with the order that this one has made.
 */
function pair(
	sold: readonly TrackedPlayer[],
	bought: readonly TrackedPlayer[],
): Exchange[] {
	let candidates = bought;
	const pairs: Exchange[] = [];
	for (const player of sold) {
		candidates = candidates.toSorted(
			(a, b) => relevance(player, a) - relevance(player, b),
		);
		const partner = candidates.at(-1);
		if (!partner) break;
		candidates = candidates.slice(0, -1);
		pairs.push([player, partner]);
	}
	return pairs;
}

function changedSlots(now: readonly TrackedPlayer[]): Exchange[] {
	return SLOTS.flatMap((slot): Exchange[] => {
		const before = snapshot.find((player) => slotOf(player) === slot);
		const holder = now.find((player) => slotOf(player) === slot);
		return before && holder && before.player !== holder.player
			? [[before, holder]]
			: [];
	});
}

function tell(state: TransferState): TransferState {
	current = state;
	for (const listener of [...listeners]) listener(state);
	return state;
}

/** Takes the snapshot that later line-ups are compared with. */
export function initTracking(players: readonly FantasyPlayer[] = []): void {
	snapshot = players.map(record);
}

/** Compares a line-up with the snapshot; does nothing as long as that is empty. */
export function trackTransfers(
	players: readonly FantasyPlayer[],
): TransferState | undefined {
	if (!snapshot.length) return undefined;
	const now = players.map(record);
	const sold = snapshot.filter(missingIn(now));
	const transfers = pair(sold, now.filter(missingIn(snapshot)));
	return tell({
		transfers,
		internal: changedSlots(now),
		incompletes: sold.slice(transfers.length),
	});
}

/** Forgets the changes, but not the snapshot. */
export function resetTracking(): void {
	tell(unchanged());
}

export const state = (): TransferState => current;

/** Calls back with each new result, until the returned function is called. */
export function subscribe(listener: Listener): () => void {
	listeners.add(listener);
	return () => {
		listeners.delete(listener);
	};
}

const ids = ([before, now]: Exchange): [number, number] => [
	before.player?.id ?? 0,
	now.player?.id ?? 0,
];

export const params = (): TransferParams => ({
	transfers: current.transfers.map(ids),
	internal: Object.fromEntries(
		current.internal.map((exchange) => [slotOf(exchange[0]), ids(exchange)]),
	),
});
