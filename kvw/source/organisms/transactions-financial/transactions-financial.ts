import { Component, factory, Template } from "../../lib/component";
import "../../models/tillora/provider";
import { TransactionRequest } from "../../models/tillora/transaction-request";
import "../../services/payments/balances";
import emitter from "../../services/emitter";
import {
	MoneyHistory,
	type PageQuery,
} from "../../services/histories/money-history";
import webSocket from "../../services/live/web-socket";
import { signedIn } from "../../services/network/login-token";
import { complete, isTooLate } from "../../services/network/request";
import { keepPlace } from "../../services/overlays/focus";
import notify, { A_WHILE, notifyFailure } from "../../services/overlays/notify";
import { holdsWithdrawals } from "../../services/payments/withdrawal-hold";
import { Translation } from "../../services/texts/translation";
import template, { canBeCancelled } from "./template";

/** Something may still become of these by themselves. */
const OPEN = ["requested", "pending", "processing"];

/**
 * What the signed-in user has paid in and withdrawn, or tried to.
 *
 * @attr {Number} page from 0
 * @attr {Number} limit the length of a page
 * @attr {Array} hidecolumns columns that the table leaves out: "id", "provider"
 * @fires withdrawal:request {disabledWithdrawal} after each load: whether a deposit on this page keeps the user from withdrawing
 * @fires transactions:change when a request was cancelled
 */
@Component("kv")
@Template(template)
@Translation("transactions")
export class TransactionsFinancial extends MoneyHistory<TransactionRequest> {
	declare fires: {
		"withdrawal:request": { disabledWithdrawal: boolean };
		"transactions:change": null;
	};

	transactionRequests?: TransactionRequest[];

	/** Those that are being cancelled. */
	readonly cancelled = new Set<number>();

	get owner() {
		return signedIn()?.id;
	}

	protected get loaded() {
		return this.transactionRequests;
	}

	override attached() {
		super.attached();
		const again = () => this.load();
		// At once: somebody waits for the outcome.
		const follow = () => {
			if (this.rows?.some(({ status }) => OPEN.includes(status))) again();
		};
		this.listen(emitter, "payment:sent success:transaction-request", again)
			.listen(emitter, "socket:return", follow)
			.listen(webSocket, "accounts:my", follow);
	}

	protected async ask({ descending, order, page, limit }: PageQuery) {
		const answer = await TransactionRequest.load("financial", {
			userId: this.owner,
			descending,
			order,
			page,
			limit,
			$reload: true,
		});
		const { total, transactionRequests } = complete(
			answer,
			"transactionRequests",
		);
		return { total, transactionRequests };
	}

	override async load() {
		await super.load();
		this.emit("withdrawal:request", {
			disabledWithdrawal: Boolean(this.rows?.some(holdsWithdrawals)),
		});
	}

	/**
	 * Tells why a payment wasn't cancelled, unless it was: the answer may have got lost, and the payment
	 * may have gone on while the user was asked.
	 */
	async #tellFailure(id: number, error: unknown) {
		const load = TransactionRequest.load(id, { $reload: true });
		const answer = await load.catch(console.warn);
		const request = answer?.transactionRequest;
		if (request?.status === "canceled") {
			notify(this.t("was_cancelled"), { level: "success", timeout: A_WHILE });
			this.emit("transactions:change");
			return;
		}
		// A provider may have been paid already, and not have said so.
		if (isTooLate(error) || (request && !canBeCancelled(request)))
			notify(this.t("too_late"), { level: "warning", timeout: A_WHILE });
		else notifyFailure(error);
	}

	async cancel({ id }: TransactionRequest) {
		if (this.cancelled.has(id) || !confirm("Are you sure?")) return;
		this.cancelled.add(id);
		const drawInPlace = keepPlace(this);
		this.render();
		try {
			await TransactionRequest.destroy(id);
			this.emit("transactions:change");
		} catch (error) {
			console.warn(error);
			await this.#tellFailure(id, error);
		}
		// Also after a failure: without an answer nobody knows, and a refused one has gone on meanwhile.
		await this.load();
		this.cancelled.delete(id);
		drawInPlace();
	}
}

export default factory(TransactionsFinancial);

declare global {
	interface HTMLElementTagNameMap {
		"kv-transactions-financial": TransactionsFinancial;
	}
}
