import type { BetSlip } from "../models/bet-slip";
import emitter from "./emitter";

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

interface Entry {
	slip: BetSlip | undefined;
	/** Where people come from, and go back to. */
	price: HTMLElement | null | undefined;
}

/** Who is quick asks for a slip whose element is still being loaded. */
let entry: Entry | undefined;

/** Leads people who go by keyboard into a slip, as soon as it is shown. */
export function enterSlip(slip: Entry["slip"], price?: Entry["price"]): void {
	entry = { slip, price };
	emitter.emit("slip:enter");
}

/** For the element that shows a slip: whether somebody is on his way there. He arrives once. */
export function takeEntry(slip: BetSlip | undefined): Entry | undefined {
	if (!slip || entry?.slip !== slip) return undefined;
	const taken = entry;
	entry = undefined;
	return taken;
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
