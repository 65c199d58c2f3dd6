import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { TransactionRequest } from "../../models/tillora/transaction-request";
import "../../models/tillora/provider";
import emitter from "../../services/emitter";
import { Task } from "../../services/loading/task";
import {
	followPayment,
	type PaymentState,
	stateOf,
} from "../../services/payments/state";
import { currentRoute, ROUTER } from "../../services/router";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import template from "./template";

/**
 * The body of the dialog that tells how a deposit or a withdrawal has ended, or that it hasn't yet: then
 * it follows the payment. When the dialog closes, the query leaves the address, which may have named the
 * payment: a reload shows no card again.
 *
 * @attr {TransactionRequest} transaction the payment
 * @attr {Boolean} error there is no payment, because it was refused: nothing is loaded
 */
@Component("kv")
@Template(template)
@Translation("transaction_request_status")
@Attribute("transaction", TransactionRequest)
@Attribute("error", Boolean)
export class TransactionRequestStatus extends ComponentElement {
	declare t: Translate;
	declare transaction: TransactionRequest | undefined;
	declare error: boolean;

	readonly payment = new Task(
		this,
		(transaction: TransactionRequest) => transaction.load({ $reload: true }),
		"transactionRequest",
	);
	#isReported = false;

	get hasFailed(): boolean {
		return this.payment.state === "failed";
	}

	/** Nothing as long as nobody knows. */
	get state(): PaymentState | undefined {
		return this.error ? "declined" : stateOf(this);
	}

	get amount(): string {
		const { transaction } = this;
		return transaction ? Number(transaction.amount).toFixed(2) : "";
	}

	override attached() {
		// A wizard shows it in the place of its last step.
		const root = this.getRootNode();
		const outer = root instanceof ShadowRoot ? root.host : this;
		const dialog = outer.closest("kv-modal");
		if (dialog) this.listen(dialog, "closing:modal", () => this.leaveAddress());
		if (this.error) return;
		this.load();
		// Many payments end after the provider has led back here.
		followPayment(this);
	}

	async load() {
		const { transaction } = this;
		if (!transaction) return;
		if (await this.payment.run(transaction)) this.#report();
	}

	/** Tells analytics once, and only what the wallet has said. */
	#report() {
		if (this.#isReported) return;
		this.#isReported = true;
		const { amount, state, transaction } = this;
		emitter.emit("ga-request:initialized", {
			eventCategory: transaction?.operation,
			eventAction: state === "declined" ? "error" : "success",
			eventLabel: transaction?.provider?.name,
			eventValue: amount,
		});
	}

	leaveAddress() {
		const { path, search } = currentRoute();
		if (search) ROUTER.rewrite?.(path, { replace: true });
	}
}

export default factory(TransactionRequestStatus);

declare global {
	interface HTMLElementTagNameMap {
		"kv-transaction-request-status": TransactionRequestStatus;
	}
}
