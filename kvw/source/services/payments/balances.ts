import type { ComponentElement } from "../../lib/component/element";
import { Account } from "../../models/tillora/account";
import { User } from "../../models/tillora/user";
import "../live/account-updates";
import crossTab from "../cross-tab";
import emitter from "../emitter";
import { soon } from "../live/soon";
import webSocket from "../live/web-socket";
import { isMissing, StrayAnswer } from "../network/request";

/** An element that shows somebody's money. */
export interface Purse extends ComponentElement {
	/** Whose money it is, as the wallet has answered. */
	user: User | undefined;
	/** The auth id of somebody else; one's own money has none. */
	readonly userId?: number | undefined;
	reload(parameters?: { $reload?: boolean }): unknown;
}

/** What may have changed the money. Whoever asks for it in the same moment shares one request. */
const SPENT = "participated:tournament created:bet-slip";
const TOLD = "user:status user:account";
const MISSED = "socket:reload socket:return";

/** So long does the wallet need to book an order of the exchange. */
const BOOKING = 500;

const ask = () => emitter.emit("user:account");

emitter.on("odd-exchange:created", () => setTimeout(ask, BOOKING));
crossTab("balance:updated", ask);
crossTab("update:balance", () => {
	ask();
	// For those who list payments: one has ended in another tab, which doesn't say which.
	emitter.emit("success:transaction-request", "nothing");
});

const SECOND = 1000;
/** Money that couldn't be loaded is asked for again after so long, then after twice as long, and so on. */
const FIRST_PAUSE = 5 * SECOND;
const LONGEST_PAUSE = 60 * SECOND;

let pause = FIRST_PAUSE;
/** Runs while the signed-in user's money is missing. */
let missing: ReturnType<typeof setTimeout> | undefined;

function askAgain(): void {
	if (missing === undefined) return;
	clearTimeout(missing);
	missing = undefined;
	ask();
}

emitter.on("route:changed", askAgain);

/**
 * Loads somebody's money. One's own serves all who show it, whoever has asked; when it can't be loaded,
 * it is asked for again with the next page, and a little later by itself.
 */
export async function loadMoney(parameters: {
	userId?: number;
	$reload?: boolean;
}) {
	const isOwn = parameters.userId === undefined;
	try {
		const answer = await Account.load("my", parameters);
		const { user } = answer;
		if (!user) throw new StrayAnswer("No user");
		if (isOwn) emitter.emit("user:balance", { user });
		return answer;
	} catch (error) {
		if (isOwn && missing === undefined && !isMissing(error)) {
			missing = setTimeout(askAgain, pause);
			pause = Math.min(2 * pause, LONGEST_PAUSE);
		}
		throw error;
	}
}

emitter.on("user:balance", ({ user }: { user?: User }) => {
	if (!user) return;
	clearTimeout(missing);
	missing = undefined;
	pause = FIRST_PAUSE;
});

/** Loads the money at each visit, and whenever something may have changed it. */
export function followMoney(purse: Purse): void {
	const again = () => purse.reload({ $reload: true });
	const againSoon = soon(purse, again);
	const take = ({ user }: { user?: User }) => {
		if (purse.userId !== undefined || !user || user !== User.current) return;
		purse.user = user;
		purse.render();
	};
	purse
		.listen(emitter, "user:balance", take)
		.listen(emitter, `${SPENT} ${TOLD}`, again)
		.listen(emitter, MISSED, againSoon)
		.listen(webSocket, "tournament-canceled", againSoon)
		.listen(webSocket, "accounts:my", () => purse.render());
	purse.reload();
}

/** Loads a list of movements whenever money has moved, or may have while the connection was away. */
export function followMovements(list: ComponentElement, load: () => void) {
	const loadSoon = soon(list, load);
	list
		.listen(emitter, "payment:sent", load)
		.listen(emitter, "socket:return", loadSoon)
		.listen(webSocket, "accounts:my", loadSoon);
}
