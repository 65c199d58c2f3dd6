import type { BetSlip } from "../../models/bet-slip";
import type { Congrats } from "./congrats";

/** The slip is filled wherever prices are, and each of these places shows it as it is. */
export const sharedSlip = (screen: Congrats) => ({
	"[slip]": screen.slip,
	"(slipChanged)": ({ slip }: Event & { slip?: BetSlip | null }) => {
		screen.slip = slip ?? undefined;
	},
});
