import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { Answer } from "../../lib/model";
import { clamp } from "../../lib/util";
import { Account } from "../../models/tillora/account";
import type { Provider } from "../../models/tillora/provider";
import { TransactionRequest } from "../../models/tillora/transaction-request";
import type { User } from "../../models/tillora/user";
import "../../models/tillora/user";
import emitter from "../../services/emitter";
import webSocket from "../../services/live/web-socket";
import { isUnsent } from "../../services/network/failure";
import { StrayAnswer } from "../../services/network/request";
import { notifyFailure } from "../../services/overlays/notify";
import { type Payer, payerFields } from "../../services/payments/payer";
import {
	isSafe,
	paymentMethods,
	UNSAFE,
} from "../../services/payments/provider";
import { showStep } from "../../services/payments/steps";
import { transfer } from "../../services/payments/transfer";
import { type Translate, Translation } from "../../services/texts/translation";
import template from "./template";

type Step =
	| "methods-step"
	| "amount-step"
	| "verification-step"
	| "bank-transfer-step"
	| "result-step"
	| "error-step";

interface Refusal {
	/** The key of the reason. */
	error?: string;
	/** What is wrong with each field. */
	errors?: Record<string, readonly string[]>;
}

const BANK_TRANSFER = "Bank Transfer";

/**
 * Leads through a payout: the method, the amount, what the method has to know, and the request to the
 * wallet. Each opening takes a new element, and each element makes one request.
 *
 * @attr {JSON} user-data who is paid, as the provider is told
 * @attr {String} success-url where the provider leads back to, like `error-url` and `cancel-url`
 * @attr {Boolean} restrictedWithdrawal the latest deposit is too fresh: nothing can be paid out yet
 * @attr {String} alias the methods that are offered
 * @attr {JSON} bt-extra-requirements keys of what the user has to agree to before a bank transfer
 * @fires force:close the user has cancelled
 * @fires success:transaction-request {transactionRequest} the wallet has taken the request
 * @fires error {error} the methods can't be loaded, or the wallet has refused the request; the wizard tells why
 */
@Component("kv")
@Template(template)
@Translation("withdrawal")
@Attribute("user-data", JSON)
@Attribute("success-url", String)
@Attribute("error-url", String)
@Attribute("cancel-url", String)
@Attribute("restrictedWithdrawal", Boolean)
@Attribute("alias", String)
@Attribute("bt-extra-requirements", JSON)
export class Withdrawal extends ComponentElement {
	declare t: Translate;
	declare userData: Payer | undefined;
	declare successUrl: string | undefined;
	declare errorUrl: string | undefined;
	declare cancelUrl: string | undefined;
	declare restrictedWithdrawal: boolean;
	declare alias: string | undefined;
	declare btExtraRequirements: string[] | undefined;
	declare fires: {
		"force:close": null;
		"success:transaction-request": { transactionRequest?: TransactionRequest };
		error: { error?: unknown };
	};

	step: Step = "methods-step";
	methods?: Provider[];
	activeMethod?: Provider;
	/** The wallet's own record: a copy would lose its accounts. */
	user?: User | undefined;
	/** A request is on its way, or has been taken. */
	$isSubmitting = false;
	notice: string | undefined;
	btToggles = new Set<string>();
	errorMessages: { field: string; message: string }[] = [];
	/** What has become of a request that the provider hasn't approved at once. */
	result?: TransactionRequest;

	#payment?: TransactionRequest;

	/** What is asked of the wallet. It keeps what was typed when the user goes back to the same method. */
	get payment(): TransactionRequest {
		this.#payment ??= TransactionRequest.create({
			operation: "withdraw",
			amount: 20,
		});
		return this.#payment;
	}

	get isVerified(): boolean {
		return this.user?.status === "verified";
	}

	get limitReached(): boolean {
		return Boolean(this.user?.withdrawalsInfo?.dailyLimitReached);
	}

	get availableAmount(): string {
		return Number(this.user?.mainAccount?.balance ?? 0).toFixed(2);
	}

	get disabledWithdrawal(): boolean {
		const { activeMethod, payment } = this;
		const amount = Number(payment.amount);
		// A request without an answer may have reached the limit itself: the next press finds out.
		const isFull = this.limitReached && !TransactionRequest.mayBePaid(payment);
		return (
			!activeMethod ||
			amount < activeMethod.withdrawalMinAmount ||
			amount > activeMethod.withdrawalMaxAmount ||
			isFull ||
			this.restrictedWithdrawal ||
			this.$isSubmitting
		);
	}

	/** Between which amounts the method pays out: whole ones. Whether there is so much, the wallet says. */
	get bounds(): { least: number; most: number } {
		const { withdrawalMaxAmount = 0, withdrawalMinAmount = 0 } =
			this.activeMethod ?? {};
		return {
			least: Math.ceil(withdrawalMinAmount),
			most: Math.floor(withdrawalMaxAmount),
		};
	}

	/** What there is to withdraw, where the method pays that out. People read it, and may try more all the same. */
	get likelyMost(): number {
		const { least, most } = this.bounds;
		const available = Math.floor(Number(this.availableAmount));
		// A request without an answer may have taken the money: it is safe to repeat as it is.
		const isKnown = !TransactionRequest.mayBePaid(this.payment);
		return isKnown && available >= least ? Math.min(available, most) : most;
	}

	get btTogglesAgreed(): boolean {
		return (this.btExtraRequirements ?? []).every((key) =>
			this.btToggles.has(key),
		);
	}

	override created() {
		// What is in it appears in no recording.
		this.dataset.private = "";
	}

	override attached() {
		this.$isSubmitting = false;
		this.btToggles.clear();
		// The news are in the records by then.
		const news = "accounts:my verifications:status";
		this.listen(webSocket, news, () => this.render());
		this.firstStep();
	}

	moveNextStep(step: Step) {
		this.step = step;
		this.notice = undefined;
		showStep(this);
	}

	async firstStep() {
		this.moveNextStep("methods-step");
		try {
			await Promise.all([this.reload(), this.loadMethods()]);
			this.render();
		} catch (error) {
			console.warn(error);
			this.handleError();
		}
	}

	async reload(params?: { $reload?: boolean }) {
		const { user } = await Account.load("my", params);
		if (!user) throw new StrayAnswer("No user");
		this.user = user;
	}

	async loadMethods() {
		if (this.methods) return;
		const providers = await paymentMethods();
		this.methods = providers.filter(
			({ alias, withdrawalType }) => withdrawalType && alias === this.alias,
		);
	}

	amountStep(method: Provider) {
		this.sendGoogleAnalytics({
			eventCategory: "withdraw",
			eventAction: "method",
			eventLabel: method.name,
		});
		const { amount } = this.payment;
		const last = this.activeMethod;
		// Account and code at one provider, or at a bank, are nothing for another.
		if (last && last.id !== method.id) this.#payment = undefined;
		this.activeMethod = method;
		Object.assign(this.payment, { amount, providerId: method.id });
		this.moveNextStep("amount-step");
	}

	/** Rounding leads nowhere beyond the method's bounds, and from what there is to no more than that. */
	roundAmount() {
		const { activeMethod, bounds, payment } = this;
		if (!activeMethod) return;
		const amount = Number(payment.amount);
		const isEnough = amount >= activeMethod.withdrawalMinAmount;
		const least = isEnough ? bounds.least : 0;
		const available = Number(this.availableAmount);
		const isBeyond = amount <= available && Math.round(amount) > available;
		const whole = isBeyond ? Math.floor(amount) : Math.round(amount);
		payment.amount = clamp(whole, least, bounds.most);
		this.render();
	}

	afterAmountStep() {
		this.roundAmount();
		const { activeMethod, payment } = this;
		if (this.disabledWithdrawal || !activeMethod) return;
		const { name, withdrawalType } = activeMethod;
		this.sendGoogleAnalytics({
			eventCategory: "withdraw",
			eventAction: "amount",
			eventLabel: name,
			eventValue: payment.amount,
		});
		if (name === BANK_TRANSFER) {
			this.btToggles.clear();
			this.moveNextStep("bank-transfer-step");
		} else if (name === "Neteller" || withdrawalType === "api")
			this.moveNextStep("verification-step");
		else this.authStep();
	}

	toggleBtExtraRequirement({ checked }: { checked?: boolean }, key: string) {
		if (checked) this.btToggles.add(key);
		else this.btToggles.delete(key);
		this.render();
	}

	/** Asks the provider to pay out, and tells it who is paid. */
	async authStep() {
		const { activeMethod, payment, userData } = this;
		const isDirect = activeMethod?.withdrawalType === "api";
		if (this.$isSubmitting || (isDirect && !payment.isValidVerif)) return;
		Object.assign(payment, payerFields(userData, this));
		// Browsers let a page open a window only while they handle a press.
		const opened =
			activeMethod?.withdrawalType === "iframe" ? open("", "_blank") : null;
		if (opened) opened.opener = null;
		const answer = await this.#send();
		const request = answer?.transactionRequest;
		const { flow, status, url } = request ?? {};
		const address = flow === "iframe" && url && isSafe(url) ? url : undefined;
		const isElsewhere = address && opened && !opened.closed;
		if (isElsewhere) opened.location.href = address;
		else opened?.close();
		if (!request) return;
		// The wallet has the request all the same.
		if (flow === "iframe" && url && !address) notifyFailure(UNSAFE);
		if (address && !isElsewhere) {
			// Whoever has closed the wizard meanwhile isn't led away.
			if (this.isConnected) location.assign(address);
		} else if (flow === "api" && status === "approved")
			this.emit("success:transaction-request", answer);
		else this.#showResult(request);
	}

	/** Asks for a transfer, which takes the bank some days. */
	async authStepBT() {
		const { btTogglesAgreed, payment } = this;
		if (this.$isSubmitting || !payment.isValidBT || !btTogglesAgreed) return;
		const answer = await this.#send();
		if (answer) this.emit("success:transaction-request", answer);
	}

	/** Gives the answer once the wallet has the request, which can't be sent again then. */
	async #send(): Promise<Answer<WalletRecords> | undefined> {
		this.$isSubmitting = true;
		const outcome = await transfer(this, this.payment, (failure) =>
			this.isConnected ? "" : this.#refusal(failure as Refusal),
		);
		this.$isSubmitting = outcome.is === "done";
		if (outcome.is === "refused" && !isUnsent(outcome.failure))
			this.handleError(outcome.failure as Refusal);
		this.render();
		return outcome.is === "done" ? outcome.answer : undefined;
	}

	/** For those who have closed the wizard before the wallet has answered. */
	#refusal({ errors = {} }: Refusal): string {
		const reasons = Object.entries(errors).map(
			([field, [message]]) => `${field} ${message}`,
		);
		return [this.t("refused"), ...reasons].join(" ");
	}

	#showResult(request: TransactionRequest) {
		this.result = request;
		this.moveNextStep("result-step");
	}

	handleError({ error, errors = {} }: Refusal = {}) {
		this.errorMessages = Object.entries(errors).map(([field, [message]]) => ({
			field,
			message: message ?? "",
		}));
		this.emit("error", { error });
		this.moveNextStep("error-step");
	}

	closeModal() {
		this.emit("force:close");
	}

	sendGoogleAnalytics(fields: object) {
		emitter.emit("ga-request:initialized", fields);
	}

	valueFix(value: number | string): string {
		return String(Math.trunc(Number(value)));
	}
}

export default factory(Withdrawal);

declare global {
	interface HTMLElementTagNameMap {
		"kv-withdrawal": Withdrawal;
	}
}
