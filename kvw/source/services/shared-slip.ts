import type { BetSlip } from "../models/bet-slip";

interface Holder {
	slip?: BetSlip | undefined;
}

/** The slip is filled wherever prices are, and each of these places shows it as it is. */
export const sharedSlip = (holder: Holder) => ({
	"[slip]": holder.slip,
	"(slipChanged)": ({ slip }: Event & { slip?: BetSlip | null }) => {
		holder.slip = slip ?? undefined;
	},
});
