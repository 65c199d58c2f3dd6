import {
	type Answer,
	belongsTo,
	endpoint,
	intentionOf,
	model,
	Resource,
} from "../../lib/model";
import { config } from "../../services/config";
import type { Flow, Provider } from "./provider";
import type { User } from "./user";

/** A deposit or a withdrawal. */
@model()
@endpoint("transaction_requests", {
	root: config.paymentUrl,
	isPaid: true,
	purpose: ({ operation }) => operation,
	storingActions: ["update_status"],
})
@belongsTo("user")
@belongsTo("approver", "User")
@belongsTo("provider")
export class TransactionRequest extends Resource<WalletRecords> {
	declare user: User | undefined;
	/** The administrator who decided. */
	declare approver: User | undefined;
	declare provider: Provider | undefined;

	declare operation: "deposit" | "withdraw";
	declare amount: number | string;
	/** `requested` while it waits, `approved` when done, and others that administrators set. */
	declare status: string;
	declare comment: string | null | undefined;
	declare fee: number | undefined;
	declare type: string | null | undefined;
	declare isWithdrawal: boolean | undefined;
	declare createdAt: string;
	declare info: { approverId?: number } | null | undefined;

	declare userId: number;
	declare providerId: number | null | undefined;
	/** Account and code at a provider that takes the money by itself. */
	declare accountId: string | undefined;
	declare verificationCode: string | undefined;
	declare bonusCodeId: number | undefined;

	// The payer, as the provider is told.
	declare country: string | undefined;
	declare firstName: string | undefined;
	declare lastName: string | undefined;
	declare fullName: string | undefined;
	declare email: string | undefined;
	declare language: string | undefined;
	declare address: string | undefined;
	declare city: string | undefined;
	declare postCode: string | undefined;
	declare dateOfBirth: string | undefined;
	declare phoneNumber: string | undefined;
	declare successUrl: string | undefined;
	declare errorUrl: string | undefined;
	declare cancelUrl: string | undefined;

	// A bank transfer.
	declare swift: string | undefined;
	declare iban: string | undefined;
	declare bankName: string | undefined;
	declare bankAddress: string | undefined;
	declare accountNumber: string | undefined;
	declare accountHolder: string | undefined;

	/** How the payment goes on: at an address, at once, or with a form that is sent to one. */
	declare flow: Flow | undefined;
	declare url: string | undefined;
	declare formData: [name: string, value: string][] | undefined;

	static {
		// Without an address of its own a payment leads nowhere, and not to the base class's function.
		Object.defineProperty(TransactionRequest.prototype, "url", {
			configurable: true,
			writable: true,
			value: undefined,
		});
	}

	get approverId(): number | undefined {
		return this.info?.approverId;
	}

	get isValid(): boolean {
		return Boolean(
			Number(this.amount) > 0 && this.operation && this.providerId,
		);
	}

	/** Whether a bank transfer can be made of it. */
	get isValidBT(): boolean {
		return Boolean(
			this.isValid &&
				(this.swift || this.iban) &&
				this.bankName &&
				this.bankAddress &&
				this.accountNumber &&
				this.accountHolder,
		);
	}

	/** Whether a provider with direct access to the account can carry it out. */
	get isValidVerif(): boolean {
		return Boolean(this.isValid && this.accountId && this.verificationCode);
	}

	/** Decides on it. The record has its new status once the server has accepted that. */
	async changeStatus(
		status: string,
		comment = this.comment,
	): Promise<Answer<WalletRecords>> {
		const { status: known } = this;
		const send = () => {
			const decided = { ...this.toJSON(), status, comment };
			return this.save("update_status", { transactionRequest: decided });
		};
		const answer = await send();
		const isRepeated = intentionOf(answer)?.isRepeated;
		// It was about an earlier step, of which the page has heard meanwhile.
		const isOld = isRepeated && answer.transactionRequest?.status === known;
		return isOld ? send() : answer;
	}

	/** Deletes it, which gives back what was to be withdrawn. The record then stays as a cancelled one. */
	async cancel(comment = this.comment): Promise<Answer<WalletRecords>> {
		await this.destroy({ comment });
		Object.assign(this, { status: "canceled", comment });
		return { transactionRequest: this };
	}
}

declare global {
	interface WalletRecords {
		TransactionRequest: TransactionRequest;
	}
	interface AnswerValues {
		transactionsTotal: number;
	}
}
