import type { ComponentElement } from "../lib/component/element";
import { Account } from "../models/tillora/account";
import type { User } from "../models/tillora/user";
import "../models/tillora/user";
import crossTab from "./cross-tab";
import emitter from "./emitter";
import webSocket from "./web-socket";

/** An element that shows somebody's money. */
export interface Purse extends ComponentElement {
	/** Whose money it is, as the wallet has answered. */
	user: User | undefined;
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
// Before any element hears it: each message is merged once.
webSocket.on("accounts:my", (news: object) => Account.takeNews(news));

/** Loads the money at each visit, and whenever something may have changed it. */
export function followMoney(purse: Purse): void {
	const again = () => purse.reload({ $reload: true });
	purse
		.listen(emitter, `${SPENT} ${TOLD} ${MISSED}`, again)
		.listen(webSocket, "tournament-canceled", again)
		.listen(webSocket, "accounts:my", () => purse.render());
	purse.reload();
}
