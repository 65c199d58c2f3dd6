import type { ComponentElement } from "../lib/component/element";
import type { BetSlip } from "../models/bet-slip";
import type { Book } from "../models/book";
import type { RealMatch } from "../models/real-match";
import type { RealPlayer } from "../models/real-player";
import type { Season } from "../models/season";

/** Prices to pick from, drawn once the sportsbook is part of the app. */
interface Books extends ComponentElement {
	match: RealMatch;
	player: RealPlayer;
	books: readonly Book[];
	matchBooks: boolean;
	slip: BetSlip | undefined;
	fires: {
		slipChanged: { slip?: BetSlip | null };
		"slip:changed": null;
	};
}

/** What has been picked, to be placed; like `Books` it may be missing. */
export interface SlipPanel extends ComponentElement {
	slip: BetSlip | undefined;
	season: Season;
	dark: boolean;
	fillDevice: boolean;
	preventBgScroll: boolean;
	startClosed: boolean;
	/** Set until somebody is signed in. */
	preventSubmit: boolean;
	userData: object;
	user_balance: object;
	/** Places the slip. */
	showConfirm(slip: BetSlip): void;
	fires: {
		slipChanged: { slip?: BetSlip | null };
		"betslip:toggle": { open?: boolean };
		"created:bet-slip": null;
		"attempt:saveSlip": { slip: BetSlip; component: SlipPanel };
	};
}

declare global {
	interface HTMLElementTagNameMap {
		"kv-books": Books;
		"kv-bet-slip": SlipPanel;
	}
}

interface Holder {
	slip?: BetSlip | undefined;
}

/** The slip is filled wherever prices are, and each of these places shows it as it is. */
export const sharedSlip = (holder: Holder) => ({
	"[slip]": holder.slip,
	"(slipChanged)": ({ slip }: { slip?: BetSlip | null | undefined }) => {
		holder.slip = slip ?? undefined;
	},
});
