/*
 * Shows an administrator the bank details of one transaction and offers them as a table for
 * spreadsheets. Loading runs in two steps: the transaction's answer names the user, whose uid then
 * fetches the account with the full name. The bank details can therefore be shown before the name.
 */
import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { TransactionRequest } from "../../../kvw/source/models/tillora/transaction-request";
import "../../../kvw/source/models/tillora/user";
import { SmallTask, Task } from "../../../kvw/source/services/loading/task";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { accountOf } from "../../services/verification-requests";
import { csv } from "./csv";
import template from "./template";

/**
 * The order sets both the header and the columns of the table.
 */
const BANK_FIELDS = [
	"iban",
	"swift",
	"bankName",
	"bankAddress",
	"accountNumber",
	"amount",
	"fullName",
] as const;

/**
 * Where a bank transfer has to go, for the administrator who makes it.
 *
 * @attr {TransactionRequest} transaction
 */
@Page("/bank-transfer-details/:transaction", {}, { role: "admin" })
@Template(template)
@Translation("failure")
@Attribute("transaction", TransactionRequest)
export class BankTransferDetailsPage extends ComponentElement {
	declare t: Translate;
	declare transaction: TransactionRequest | undefined;

	readonly request = new Task(
		this,
		(transaction: TransactionRequest) => transaction.load({ $reload: true }),
		"transactionRequest",
	).take(({ transactionRequest }) => {
		const { uid } = transactionRequest.user ?? {};
		// Without a user no account is asked for, and the full name stays empty.
		if (uid) this.account.run(Number(uid));
	});
	/** The wallet knows no full names. */
	readonly account = new SmallTask(this, async (uid: number) => ({
		user: await accountOf(uid),
	}));

	get user() {
		return this.account.answer?.user;
	}

	/**
	 * Empty until the account arrives; a missing part leaves no stray space.
	 */
	get fullName(): string {
		const { firstName, lastName } = this.user ?? {};
		return [firstName, lastName].filter(Boolean).join(" ");
	}

	/** What a spreadsheet is given. */
	get csv(): string {
		const values = { ...this.transaction, fullName: this.fullName };
		return csv([[...BANK_FIELDS], BANK_FIELDS.map((name) => values[name])]);
	}

	override attached() {
		this.load();
	}

	transactionChange() {
		// Before the page is attached nothing is loaded, as attached does it.
		if (this.isConnected) this.load();
	}

	load() {
		// Both answers go first, so that the previous owner's name never stands beside new bank
		// details.
		this.request.clear();
		this.account.clear();
		if (this.transaction) this.request.run(this.transaction);
	}
}

export default factory(BankTransferDetailsPage);
