import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/dropdown/dropdown";
import "../../../kvw/source/atoms/select/select";
import "../../../kvw/source/atoms/tabs/tabs";
import "../../../kvw/source/atoms/toggle/toggle";
import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import type { Bet } from "../../../kvw/source/models/tillora/bet";
import { TransactionRequest } from "../../../kvw/source/models/tillora/transaction-request";
import "../../../kvw/source/molecules/balance-detailed/balance-detailed";
import "../../../kvw/source/organisms/tickets/tickets";
import "../../../kvw/source/organisms/transactions-financial/transactions-financial";
import "../../../kvw/source/organisms/transactions-gaming/transactions-gaming";
import { isMissing } from "../../../kvw/source/services/network/request";
import screen from "../../../kvw/source/services/page/screen";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import {
	deposit,
	forgetPayer,
	payerData,
	showPayment,
	withdraw,
} from "../../services/payment-dialogs";
import { returnedPayment } from "../../services/returned-payment";
import { showPool } from "../../services/show-pool";
import template from "./template";

/** A column that people may hide. */
export type FilterType = "id" | "provider";

/** The user's money: what there is, the way in and out, and all that has moved. */
@Page("/cashier/:activeTab/", { activeTab: "financial" }, { needsUser: true })
@Template(template)
@Translation("cashier")
@Attribute("activeTab", String)
export class CashierPage extends ComponentElement {
	declare t: Translate;
	declare activeTab: string | undefined;

	readonly itemsPerPageOptions = [10, 20, 30, 40, 50];
	itemsPerPage = 20;
	readonly filterTypes: readonly FilterType[] = ["id", "provider"];
	/** The hidden ones. */
	filterColumns: readonly FilterType[] = [];

	override attached() {
		scrollTo(0, 0);
		this.activeTabChange();
		this.whileAttached(screen.observe(() => this.render()));
		this.#showReturned();
		// Whoever presses a button soon doesn't have to wait. A failure is told then.
		forgetPayer();
		payerData().catch(console.warn);
	}

	/** Links to the cashier name no tab, also those that are pressed there. */
	activeTabChange() {
		this.activeTab ||= "financial";
	}

	/** Opens nothing for a payment that isn't the user's. All else that goes wrong is told by its card. */
	async #showReturned() {
		const id = returnedPayment();
		if (!id) return;
		const isOwn = TransactionRequest.load(id, { $reload: true }).then(
			() => true,
			(error) => !isMissing(error),
		);
		if ((await this.latest("returned", isOwn)) && this.isConnected)
			showPayment(id);
	}

	pay(way: "deposit" | "withdraw") {
		if (way === "deposit") deposit({ inCashier: true });
		else withdraw();
	}

	selectTab(tab: string) {
		this.kvwConfig.navigate(`/cashier/${tab}`);
	}

	showRows(count: number) {
		this.itemsPerPage = count;
		this.render();
	}

	showColumn(name: FilterType, isShown: boolean) {
		const others = this.filterColumns.filter((other) => other !== name);
		this.filterColumns = isShown ? others : [...others, name];
		this.render();
	}

	showAllColumns() {
		this.filterColumns = [];
		this.render();
	}

	/** Opens what a movement of money belongs to. */
	visitPool(bet: Bet) {
		return showPool(bet);
	}
}

export default factory(CashierPage);
