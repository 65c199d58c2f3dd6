import { Attribute, Component, factory, Template } from "../../lib/component";
import type { Answer } from "../../lib/model";
import { upperFirst } from "../../lib/util";
import "../../models/tillora/campaign";
import { Provider } from "../../models/tillora/provider";
import { TransactionRequest } from "../../models/tillora/transaction-request";
import "../../models/tillora/user";
import {
	MoneyHistory,
	type PageQuery,
} from "../../services/histories/money-history";
import { SmallTask } from "../../services/loading/task";
import { isUnsent } from "../../services/network/failure";
import { signedIn } from "../../services/network/login-token";
import { complete } from "../../services/network/request";
import { wordsOrText } from "../../services/network/server-words";
import { keepPlace } from "../../services/overlays/focus";
import { prompt } from "../../services/overlays/modal";
import { pay } from "../../services/payments/pay";
import dates from "../../services/texts/dates";
import { Translation } from "../../services/texts/translation";
import { type Decision, isAfter, needsReason, statusAfter } from "./decisions";
import template from "./template";

/** What can be chosen from a list, several at a time. */
export type Choice = "statuses" | "providers" | "operations";

/** Without a choice there is no restriction; texts are there once something was typed. */
type RequestFilter = Record<Choice, readonly string[]> & {
	id?: string;
	/** As "YYYY-MM-DD", "" when it is none. */
	date?: string;
};

const STATUSES = [
	"pending",
	"approved",
	"declined",
	"canceled",
	"expired",
	"requested",
	"processing",
	"rejected",
];

/** Whether somebody else has decided last, as far as the wallet says who. */
const isOthers = ({ approver }: TransactionRequest) =>
	approver !== undefined && String(approver.uid) !== String(signedIn()?.id);

/** A day begins at the administrator's own midnight. */
const midnight = (day?: string) =>
	day && dates(day).startOf("day").toISOString();

/**
 * All deposits and withdrawals, or those of one user, for the administrators who decide on them.
 *
 * @attr {Number} user-id whose requests, by the auth API's id; everybody's without it
 * @attr {Number} page from 0
 * @attr {Number} limit the length of a page, 15 unless given
 * @attr {Array} providers the aliases of the providers that are chosen at first
 * @attr {Array} statuses those that are chosen at first
 * @attr {Array} operations "withdraw", "deposit": those that are chosen at first
 * @attr {String} context the named route behind a user's name, `user-transactions` unless given
 * @fires transactions:change when a decision is carried out
 * @fires manual:change when there is an outcome to a decision, even a refusal
 */
@Component("kv")
@Template(template)
@Translation("transactions")
@Attribute("user-id", Number)
@Attribute("providers", Array)
@Attribute("statuses", Array)
@Attribute("operations", Array)
@Attribute("context", String)
export class TransactionsAdminFinancial extends MoneyHistory<TransactionRequest> {
	declare userId: number | undefined;
	declare providers: readonly unknown[] | undefined;
	declare statuses: readonly unknown[] | undefined;
	declare operations: readonly unknown[] | undefined;
	declare context: string | undefined;
	declare fires: { "transactions:change": null; "manual:change": null };

	transactionRequests?: TransactionRequest[];
	override filter: RequestFilter = {
		statuses: [],
		providers: [],
		operations: [],
	};
	/** What there is to choose from. */
	readonly choices: Record<Choice, readonly string[]> = {
		statuses: STATUSES,
		providers: [],
		operations: ["withdraw", "deposit"],
	};
	readonly offer = new SmallTask(this, () => Provider.load(), "providers").take(
		({ providers }) => {
			this.choices.providers = providers.map(({ alias }) => alias);
		},
	);
	/** The requests that wait for the outcome of a decision. */
	readonly decided = new Set<number>();
	/** The decisions that got no answer, by request. */
	readonly #unanswered = new Map<number, Decision>();

	get owner() {
		return this.userId;
	}

	protected get loaded() {
		return this.transactionRequests;
	}

	override attached() {
		this.limit ??= this.usualLimit;
		const { operations, providers, statuses } = this;
		const chosen = { operations, providers, statuses };
		for (const [name, values = []] of Object.entries(chosen))
			this.filter = { ...this.filter, [name]: values.map(String) };
		this.searched = JSON.stringify(this.filter);
		this.offer.run();
		super.attached();
	}

	userIdChange() {
		this.page = 0;
	}

	protected async ask({ page, limit }: PageQuery) {
		const { date, ...filter } = this.filter;
		const answer = await TransactionRequest.load("financial", {
			userId: this.userId,
			page,
			limit,
			...filter,
			date: midnight(date),
			$reload: true,
		});
		const { total, transactionRequests } = complete(
			answer,
			"transactionRequests",
		);
		return { total, transactionRequests };
	}

	/** Takes something to choose from in or out. */
	choose(name: Choice, value: string) {
		const chosen = this.filter[name];
		const others = chosen.filter((other) => other !== value);
		const isNew = others.length === chosen.length;
		this.#restrict(name, isNew ? [...others, value] : others);
	}

	chooseAll(name: Choice) {
		this.#restrict(name, []);
	}

	#restrict(name: Choice, values: readonly string[]) {
		this.filter = { ...this.filter, [name]: values };
		this.render();
		this.search();
	}

	/** Sends a decision, unless somebody else has decided since it was made for a request that read `status`. */
	async #send(
		request: TransactionRequest,
		status: string,
		decision: Decision,
		comment: string | null,
	): Promise<Pick<Answer<WalletRecords>, "transactionRequest">> {
		const { id } = request;
		const answer = await TransactionRequest.load(id, { $reload: true });
		const { transactionRequest } = complete(answer, "transactionRequest");
		const { status: now } = transactionRequest;
		const isRepeated = this.#unanswered.get(id) === decision;
		// Who takes another's decision for his own makes the same bank transfer a second time.
		if (isRepeated && isAfter(decision, now) && !isOthers(transactionRequest))
			return { transactionRequest };
		if (now !== status)
			throw {
				message: this.t("decision.overtaken", { id, status: this.t(now) }),
			};
		return decision === "cancel"
			? request.cancel(comment)
			: request.changeStatus(statusAfter(decision), comment);
	}

	/**
	 * What the user is told of a decision: null without a reason, and nothing when the question was left. Then
	 * nothing is decided.
	 */
	#askReason({ comment }: TransactionRequest, decision: Decision) {
		return prompt(`Reason to ${decision}? (optional)`, {
			type: "text",
			answer: comment ?? "",
			skipBtnName: this.t("decision.no_reason"),
		}).then(
			(reason) => reason || null,
			() => undefined,
		);
	}

	/** Asks whether the administrator means it, and why, then sends the decision. One at a time for a request. */
	async decide(request: TransactionRequest, decision: Decision) {
		// The list may be loaded again while the reason is asked.
		const { comment = null, id, status } = request;
		if (this.decided.has(id) || !confirm("Are you sure?")) return;
		const drawInPlace = keepPlace(this);
		this.decided.add(id);
		const reason = needsReason(decision)
			? await this.#askReason(request, decision)
			: comment;
		if (reason !== undefined)
			await this.#carryOut(request, status, decision, reason);
		this.decided.delete(id);
		drawInPlace();
	}

	async #carryOut(
		request: TransactionRequest,
		status: string,
		decision: Decision,
		comment: string | null,
	) {
		const { t } = this;
		const { id } = request;
		const outcome = await pay(
			this,
			() => this.#send(request, status, decision, comment),
			{
				isWanted: ({ transactionRequest }) =>
					isAfter(decision, transactionRequest?.status),
				words: {
					unanswered: t("decision.unanswered", {
						id,
						decision: upperFirst(decision),
					}),
					unknown: t("decision.unknown", { id }),
					other: () => t("decision.other", { id, status: t(request.status) }),
					refused: wordsOrText,
				},
			},
		);
		const { is } = outcome;
		if (is === "unanswered") this.#unanswered.set(id, decision);
		else this.#unanswered.delete(id);
		if (is === "refused" && isUnsent(outcome.failure)) return;
		if (is === "done") this.emit("transactions:change");
		this.emit("manual:change");
		// Somebody else may have been first.
		if (is === "refused") await this.load();
	}
}

export default factory(TransactionsAdminFinancial);

declare global {
	interface HTMLElementTagNameMap {
		"kv-transactions-admin-financial": TransactionsAdminFinancial;
	}
}
