/*
 * Holds which tab administrators have open and how many items wait in two of the lists. Two tasks
 * load one count each and put it into a field that the tabs read. Both run when the page is
 * attached and again when the template hears of a change in either list.
 */
import {
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { AccountVerification } from "../../../kvw/source/models/tillora/account-verification";
import { TransactionRequest } from "../../../kvw/source/models/tillora/transaction-request";
import { loadAfresh } from "../../../kvw/source/services/loading/lists";
import { SmallTask } from "../../../kvw/source/services/loading/task";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import template from "./template";

/**
 * Apart from "transactions", these names are also the scope handed to the list of verifications.
 */
export type Tab = "transactions" | "recent" | "all";

/** What waits for administrators. */
@Page("/requests", {}, { role: "admin" })
@Template(template)
@Translation("header")
export class RequestsPage extends ComponentElement {
	declare t: Translate;
	activeTab: Tab = "transactions";
	/** The payments that nobody has decided on. */
	transactionsTotal = 0;
	/** The identities that wait to be checked. */
	verificationsTotal = 0;

	readonly payments = new SmallTask(this, () =>
		TransactionRequest.load("admin_transactions_count", {
			statuses: ["requested"],
			limit: 100,
			$reload: true,
		}),
	).take(({ transactionsTotal = 0 }) => {
		// An answer without a total counts as 0, for which the tab shows no bubble.
		this.transactionsTotal = transactionsTotal;
	});
	readonly identities = new SmallTask(this, () =>
		AccountVerification.load("admin_verifications_count", {
			type: "recent",
			limit: 100,
			$reload: true,
		}),
	).take(({ verificationsTotal = 0 }) => {
		this.verificationsTotal = verificationsTotal;
	});

	override attached() {
		loadAfresh(this, () => this.loadTransactionsCount());
	}

	/** Counts what is open in both lists. */
	loadTransactionsCount() {
		// The two run side by side, and the promise is fulfilled once both are.
		return Promise.all([this.payments.run(), this.identities.run()]);
	}

	selectTab(tab: Tab) {
		this.activeTab = tab;
		// The tab is a plain field and no attribute, so the change has to be drawn explicitly.
		this.render();
	}
}

export default factory(RequestsPage);
