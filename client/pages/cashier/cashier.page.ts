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
import "../../../kvw/source/organisms/tickets/tickets";
import "../../../kvw/source/organisms/transactions-financial/transactions-financial";
import "../../../kvw/source/organisms/transactions-gaming/transactions-gaming";
import screen from "../../../kvw/source/services/screen";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/translation";
import Page from "../../page";
import {
	deposit,
	forgetPayer,
	payerData,
	showPayment,
	withdraw,
} from "../../services/payment-dialogs";
import template from "./template";

/** A column that people may hide. */
export type FilterType = "id" | "provider";

/** The payment that a provider has led back with: its id ends the address. */
function returned(): number | undefined {
	const [, id] = /id=(\d+)$/.exec(location.search) ?? [];
	return Number(id) || undefined;
}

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
	/** The wizard whose data are on their way. */
	opening: "deposit" | "withdraw" | undefined;

	override attached() {
		scrollTo(0, 0);
		this.activeTab ||= "financial";
		this.whileAttached(screen.observe(() => this.render()));
		this.#showReturned();
		// Whoever presses a button soon doesn't have to wait. A failure is told then.
		forgetPayer();
		payerData().catch(console.warn);
	}

	/** A payment that can't be loaded opens nothing. */
	async #showReturned() {
		const id = returned();
		if (!id) return;
		const load = TransactionRequest.load(id, { $reload: true });
		const answer = await this.latest("returned", load).catch(console.warn);
		if (answer && this.isConnected) showPayment(id);
	}

	async pay(way: "deposit" | "withdraw") {
		this.opening = way;
		this.render();
		await (way === "deposit" ? deposit({ keepOpen: true }) : withdraw());
		this.opening = undefined;
		this.render();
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

	/** Opens the team that a movement of money belongs to. */
	visitPool({ pool, uid }: Bet) {
		if (pool?.game !== "fantasy") return;
		const team = { tournament: pool.uid, fantasyTeam: uid };
		open(this.link("fantasy-team", team));
	}
}

export default factory(CashierPage);
