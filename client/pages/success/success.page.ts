/*
 * Loads the payment in the address afresh, then tells the rest of the app and other tabs that the
 * balance may have changed. What is shown follows from a state derived on each read, not from a
 * stored one. Loading starts when the page is attached and when the payment in the address
 * changes. The template turns the getters into texts and the button that leads on.
 */
import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import "../../../kvw/source/models/tillora/provider";
import { TransactionRequest } from "../../../kvw/source/models/tillora/transaction-request";
import crossTab from "../../../kvw/source/services/cross-tab";
import emitter from "../../../kvw/source/services/emitter";
import { complete } from "../../../kvw/source/services/network/request";
import {
	followPayment,
	type PaymentState,
	stateOf,
} from "../../../kvw/source/services/payments/state";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import template from "./template";

/**
 * The random number makes each message differ from the one before it.
 */
const tellTabs = (channel: "balance:updated" | "update:balance") =>
	crossTab(channel, { updated: Math.random() });

/**
 * Where providers lead back to from a payment: tells how it stands, which needn't be a success yet.
 *
 * @attr {TransactionRequest} transaction the payment; without one there is only the way on
 */
@Page(
	"/success/:transaction",
	{},
	{ needsUser: ({ transaction }) => Boolean(transaction) },
)
@Template(template)
@Translation("success_page")
@Attribute("transaction", TransactionRequest)
export class SuccessPaymentPage extends ComponentElement {
	declare t: Translate;
	declare transaction: TransactionRequest | undefined;

	hasFailed = false;

	get state(): PaymentState | undefined {
		return stateOf(this);
	}

	get transactionAmount(): string {
		// A missing amount becomes NaN, and that and 0 both give an empty text; 12.5 gives
		// "12.50".
		const amount = Number(this.transaction?.amount);
		return amount ? amount.toFixed(2) : "";
	}

	get transactionContext(): string {
		return this.transaction?.flow ?? "";
	}

	get transactionProvider(): string {
		return this.transaction?.provider?.name ?? "";
	}

	get transactionOperation(): string {
		return this.transaction?.operation ?? "";
	}

	/** The text of the way on. */
	get switchContext(): string {
		return this.transactionContext === "iframe" ? "gotolobby" : "cashier";
	}

	override attached() {
		this.classList.add("full-width");
		this.load();
		followPayment(this);
	}

	transactionChange() {
		// A payment set before the page is attached is left to attached, which loads it anyway.
		if (this.isConnected) this.load();
	}

	async load(): Promise<void> {
		this.hasFailed = false;
		// Takes an earlier failure off the screen before the new attempt has an answer.
		this.render();
		try {
			const answer = await this.latest("payment", this.#ask());
			// A page without a payment gets an empty object, which is truthy and goes on. An empty
			// answer ends here, without events or another render.
			if (!answer) return;
			emitter.emit("user:status", "empty");
			// Sent just for a real payment, while the news about the balance goes out either way.
			if (this.transaction) emitter.emit("account:transaction", answer);
			tellTabs("balance:updated");
		} catch (error) {
			console.warn(error);
			// The error goes no further than the console; the template offers another attempt
			// because of this flag.
			this.hasFailed = true;
		}
		this.render();
	}

	async #ask(): Promise<object> {
		const { transaction } = this;
		if (!transaction) return {};
		const answer = await transaction.load({ $reload: true });
		return complete(answer, "transactionRequest");
	}

	/** A payment that has left the site may have left a tab behind, whose wizard closes now. */
	goToCashier() {
		// With "api" the way leads to the cashier and other tabs hear nothing; with any other flow
		// they are told first, and it leads to the tournaments.
		const isDirect = this.transactionContext === "api";
		if (!isDirect) tellTabs("update:balance");
		this.kvwConfig.navigate(isDirect ? "/cashier" : "/tournaments");
	}
}

export default factory(SuccessPaymentPage);
