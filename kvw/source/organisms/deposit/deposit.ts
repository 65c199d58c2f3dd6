import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { Answer } from "../../lib/model";
import type { Provider } from "../../models/tillora/provider";
import { TransactionRequest } from "../../models/tillora/transaction-request";
import emitter from "../../services/emitter";
import { isUnsent } from "../../services/network/failure";
import notify, { notifyFailure } from "../../services/overlays/notify";
import { isPhone } from "../../services/page/phone-shell";
import { payerFields } from "../../services/payments/payer";
import {
	isSafe,
	paymentMethods,
	UNSAFE,
} from "../../services/payments/provider";
import { walletRefusal } from "../../services/payments/refusal";
import { showStep } from "../../services/payments/steps";
import { transfer } from "../../services/payments/transfer";
import { type Translate, Translation } from "../../services/texts/translation";
import { Bonus } from "./bonus";
import { type ProviderForm, postDirectly } from "./provider-form";
import template from "./template";

type Step =
	"methods-step" | "amount-step" | "verification-step" | "result-step";

const FIRST_AMOUNT = 10;
const CODE_LENGTH = 6;
/** How long the page says that it leads on before it does. */
const PAUSE = 1000;

/**
 * Leads through a deposit: the method, the amount with an optional bonus code, what the method has to
 * know, and the request to the wallet. Many payments go on from there at their provider's page.
 *
 * @attr {JSON} user-data who pays, as the provider is told
 * @attr {String} success-url where the provider leads back to, like `error-url` and `cancel-url`
 * @attr {Number} amount what is entered; it starts anew with each method
 * @fires force:close the user has cancelled
 * @fires success:transaction-request {transactionRequest} the money is there
 * @fires error:transaction-request {error, message} the wallet has refused the deposit, for this reason
 */
@Component("kv")
@Template(template)
@Translation("deposit")
@Attribute("user-data", JSON)
@Attribute("success-url", String)
@Attribute("error-url", String)
@Attribute("cancel-url", String)
@Attribute("amount", Number)
export class Deposit extends ComponentElement {
	declare t: Translate;
	declare userData: unknown;
	declare successUrl: string | undefined;
	declare errorUrl: string | undefined;
	declare cancelUrl: string | undefined;
	declare amount: number | undefined;
	declare fires: {
		"force:close": null;
		"success:transaction-request": { transactionRequest?: TransactionRequest };
		"error:transaction-request": { error?: unknown; message?: string };
	};

	step: Step = "methods-step";
	methods: Provider[] | undefined;
	hasFailed = false;
	activeMethod: Provider | undefined;
	readonly bonus = new Bonus(() => this.render());
	accountId = "";
	verificationCode = "";
	/** The latest attempt. */
	payment: TransactionRequest | undefined;
	notice: string | undefined;
	/** What the wallet has taken, but not seen paid. */
	result: TransactionRequest | undefined;
	form: ProviderForm | undefined;

	/** A request is on its way, or the payment goes on elsewhere. */
	get $isSubmitting(): boolean {
		return Boolean(this.payment?.$isSubmitting);
	}

	get isOutOfBounds(): boolean {
		const { activeMethod, amount = 0 } = this;
		return (
			!activeMethod ||
			amount < Number(activeMethod.depositMinAmount) ||
			amount > Number(activeMethod.depositMaxAmount)
		);
	}

	/** Whether the amount and its bonus are settled. */
	get canContinue(): boolean {
		return !this.$isSubmitting && !this.isOutOfBounds && !this.bonus.isChecking;
	}

	/** Whether the provider can be asked: some take the money by themselves, with the user's code. */
	get canSend(): boolean {
		const { accountId, activeMethod, canContinue, verificationCode } = this;
		const isIdentified = accountId && verificationCode.length >= CODE_LENGTH;
		return (
			canContinue && (activeMethod?.depositType !== "api" || !!isIdentified)
		);
	}

	override created() {
		// What is in it appears in no recording.
		this.dataset.private = "";
	}

	override attached() {
		this.amount = FIRST_AMOUNT;
		this.whileAttached(() => this.bonus.stop());
		// Back from the provider's page, a browser may show this one as it was left.
		this.listen(window, "pageshow", ({ persisted }: PageTransitionEvent) => {
			if (persisted) this.#release();
		});
		this.firstStep();
	}

	#moveTo(step: Step) {
		this.step = step;
		this.notice = undefined;
		showStep(this);
	}

	firstStep() {
		this.#moveTo("methods-step");
		this.bonus.offer();
		if (!this.methods) this.loadMethods();
	}

	async loadMethods() {
		this.hasFailed = false;
		this.render();
		try {
			const providers = await this.latest("methods", paymentMethods());
			if (!providers) return;
			this.methods = providers.filter(({ depositType }) => depositType);
		} catch (error) {
			console.warn(error);
			this.hasFailed = true;
		}
		this.render();
	}

	choose(method: Provider) {
		emitter.emit("ga-request:initialized", {
			eventCategory: "deposit",
			eventAction: "method",
			eventLabel: method.name,
		});
		this.amount = FIRST_AMOUNT;
		// Account and code at one provider are nothing for another.
		if (method.id !== this.activeMethod?.id) {
			this.accountId = "";
			this.verificationCode = "";
		}
		this.activeMethod = method;
		this.#moveTo("amount-step");
	}

	afterAmountStep() {
		if (!this.canContinue) return;
		if (this.activeMethod?.depositType === "api")
			this.#moveTo("verification-step");
		else this.pay();
	}

	async pay() {
		const { accountId, activeMethod, amount, bonus, verificationCode } = this;
		if (!this.canSend || !activeMethod) return;
		this.payment = TransactionRequest.create({
			operation: "deposit",
			providerId: activeMethod.id,
			amount,
			...payerFields(this.userData, this),
			...(accountId && { accountId }),
			...(verificationCode && { verificationCode }),
			...(bonus.code && { bonusCodeId: bonus.code.id }),
		});
		// The wallet's refusals show in a toast, and the host closes the wizard.
		const outcome = await transfer(this, this.payment, () => "");
		if (outcome.is === "done") this.#goOn(outcome.answer);
		else if (outcome.is === "refused" && !isUnsent(outcome.failure))
			this.#refuse(outcome.failure);
		this.render();
	}

	async #refuse(failure: unknown) {
		const { message } = failure as { message?: string };
		this.emit("error:transaction-request", { ...(failure as object), message });
		const text = await walletRefusal(failure);
		notify(text, { level: "danger", timeout: 5000, about: failure });
	}

	#goOn(answer: Answer<WalletRecords>) {
		const request = answer.transactionRequest as TransactionRequest;
		const { flow, formData = [], status, url } = request;
		const isElsewhere = flow !== "api" && url && status !== "approved";
		if (isElsewhere && !isSafe(url)) {
			this.#refuse(UNSAFE);
			return;
		}
		// What the wallet has taken is not to be sent again, also while the dialog closes.
		this.#hold();
		if (status === "approved")
			this.emit("success:transaction-request", { ...answer });
		else if (!isElsewhere) {
			this.result = request;
			this.#moveTo("result-step");
		}
		// Whoever has closed the wizard meanwhile isn't led away.
		else if (!this.isConnected) return;
		else if (flow === "post") this.#postForm({ url, fields: formData });
		else location.assign(url);
	}

	#postForm(form: ProviderForm) {
		this.form = form;
		if (isPhone()) {
			postDirectly(form)
				.catch(notifyFailure)
				.finally(() => this.#release());
			return;
		}
		const timer = setTimeout(() => {
			const form = this.shadowRoot?.querySelector("form");
			// A field of the provider's may be named "submit", too.
			if (form) HTMLFormElement.prototype.submit.call(form);
		}, PAUSE);
		this.whileAttached(() => clearTimeout(timer));
	}

	#hold() {
		if (this.payment) this.payment.$isSubmitting = true;
	}

	#release() {
		if (this.payment) this.payment.$isSubmitting = false;
		this.render();
	}

	closeModal() {
		this.emit("force:close");
	}
}

export default factory(Deposit);

declare global {
	interface HTMLElementTagNameMap {
		"kv-deposit": Deposit;
	}
}
