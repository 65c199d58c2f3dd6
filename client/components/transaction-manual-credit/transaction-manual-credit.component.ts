import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { ManualCredit } from "../../../kvw/source/models/tillora/manual-credit";
import { serverWords } from "../../../kvw/source/services/network/server-words";
import { pay } from "../../../kvw/source/services/payments/pay";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import template from "./template";

type Credit = Pick<ManualCredit, "amount" | "comment" | "user_id">;

/** A refusal that says what is wrong with the credit. */
export interface CreditRefusal {
	errors: { base: readonly string[] };
}

const isAboutCredit = (failure: unknown): failure is CreditRefusal =>
	Boolean((failure as Partial<CreditRefusal>).errors?.base);

const isSame = (one: Credit, other: Credit) =>
	Number(one.amount) === Number(other.amount) &&
	(one.comment ?? "") === (other.comment ?? "");

/**
 * The form with which administrators give money to a user, for a dialog. Whoever opens it sets `user_id` and
 * `username` first, closes the dialog and tells what has come of it.
 *
 * @fires manualcredit:added {amount, comment, user_id}
 * @fires manualcredit:error {error} the credit is refused for what is in it
 */
@Component("kv")
@Template(template)
@Translation("users")
export class TransactionManualCredit extends ComponentElement {
	declare t: Translate;
	declare fires: {
		"manualcredit:added": Credit;
		"manualcredit:error": { error: CreditRefusal };
	};

	/** The user's id in the auth API. */
	user_id?: number;
	username?: string;
	credit = ManualCredit.create({ amount: 10, comment: "" });
	notice: string | undefined = undefined;

	override attached() {
		if (this.user_id) this.credit.user_id = this.user_id;
	}

	set(fields: Partial<Credit>) {
		Object.assign(this.credit, fields);
	}

	async submit(): Promise<void> {
		const { credit, t } = this;
		if (credit.$isSubmitting) return;
		const { amount, comment, user_id } = credit;
		const wanted = { amount, comment, user_id };
		const outcome = await pay(
			this,
			() => credit.save({ manualCredit: wanted }),
			{
				// One that an earlier form has sent may have been meant for something else. And the wallet
				// needn't say what it has booked.
				isWanted: ({ manualCredit: made }, isFromElsewhere) =>
					isFromElsewhere ? false : made && isSame(made, wanted),
				words: {
					unanswered: t("credit.unanswered"),
					unknown: t("credit.unknown", wanted),
					other: ({ manualCredit: made }) =>
						made
							? t("credit.other", { amount: made.amount, wanted: amount })
							: t("credit.either"),
					either: t("credit.either"),
					refused: (failure) =>
						isAboutCredit(failure) ? "" : serverWords(failure),
				},
			},
		);
		this.render();
		if (outcome.is === "done") this.emit("manualcredit:added", wanted);
		if (outcome.is === "refused" && isAboutCredit(outcome.failure))
			this.emit("manualcredit:error", { error: outcome.failure });
	}
}

export default factory(TransactionManualCredit);

declare global {
	interface HTMLElementTagNameMap {
		"kv-transaction-manual-credit": TransactionManualCredit;
	}
}
