import type { BetSlip } from "../models/bet-slip";

/** Those that others have followed, or that are placed. */
const gone = new WeakSet<BetSlip>();

/**
 * Takes an unsaved slip out of the store with its bets, once another one has followed it or it is placed:
 * they would count as stakes.
 */
export function discard(slip: BetSlip): void {
	gone.add(slip);
	for (const bet of slip.bets) bet.remove();
	slip.remove();
}

interface Holder {
	slip?: BetSlip | undefined;
}

/** The slip is filled wherever prices are, and each of these places shows it as it is. */
export const sharedSlip = (holder: Holder) => ({
	"[slip]": holder.slip,
	"(slipChanged)": ({ slip }: { slip?: BetSlip | null | undefined }) => {
		// An element that has just come doesn't know the slip yet: only `null` says that there is none.
		if (slip === undefined) return;
		// One of several elements may still tell of the slip that came before.
		if (!slip || !gone.has(slip)) holder.slip = slip ?? undefined;
	},
});
