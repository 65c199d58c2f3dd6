import { Attribute, Component, factory, Template } from "../../lib/component";
import { Bet } from "../../models/tillora/bet";
import "../../models/tillora/pool";
import type { Transaction } from "../../models/tillora/transaction";
import "../../models/tillora/transaction";
import "../../models/tillora/user";
import { User } from "../../models/user";
import emitter from "../../services/emitter";
import {
	MoneyHistory,
	type PageQuery,
} from "../../services/histories/money-history";
import { soon } from "../../services/live/soon";
import webSocket from "../../services/live/web-socket";
import { complete } from "../../services/network/request";
import { followMovements } from "../../services/payments/balances";
import { Translation } from "../../services/texts/translation";
import template from "./template";

/** What administrators look for; texts are there once something was typed. */
export interface LedgerFilter {
	/** Kinds of movements, all of them when there is none. */
	types: readonly string[];
	id?: string;
	pool?: string;
	bet?: string;
	/** As "YYYY-MM-DD". */
	date?: string;
}

/**
 * What games have moved in and out of somebody's wallet. Administrators sort by every column, and filter.
 *
 * @attr {Number} page from 0
 * @attr {Number} limit the length of a page
 * @attr {Number} user-id whose money it is, by the auth API's id
 * @attr {String} role the viewer's: administrators get links to players, but not as a "user"
 * @attr {Array} hidecolumns columns that the table leaves out: "id"
 * @attr {String} financial not used
 * @fires show:pool {bet} when the pool of an entry is pressed: its host shows what it holds
 */
@Component("kv")
@Template(template)
@Translation("transactions")
@Attribute("user-id", Number)
@Attribute("financial", String)
export class TransactionsGaming extends MoneyHistory<Transaction> {
	declare userId: number | undefined;
	declare financial: string | undefined;
	declare fires: { "show:pool": { bet: Bet } };

	override order: string | undefined = "date";
	override descending: boolean | undefined = true;
	override filter: LedgerFilter = { types: [] };
	transactions?: Transaction[];
	/** The viewer. */
	user?: User;
	/** The viewer's role, as the host knows it. */
	viewerRole: string | null = null;

	get owner() {
		return this.userId;
	}

	protected get loaded() {
		return this.transactions;
	}

	get isAdmin(): boolean {
		return this.user?.role === "admin";
	}

	override attached() {
		this.page = 0;
		// It must not stay there: assistive technology has roles of its own, and "user" is none.
		this.viewerRole = this.getAttribute("role") ?? this.viewerRole;
		this.removeAttribute("role");
		super.attached();
		const again = () => this.load();
		this.listen(emitter, "show:transactions", again);
		this.listen(webSocket, "tournament-canceled", soon(this, again));
		followMovements(this, again);
	}

	override limitChange() {
		this.page = 0;
	}

	userIdChange() {
		this.page = 0;
	}

	protected async ask({ order, descending, page, limit }: PageQuery) {
		const [ledger, { user }] = await Promise.all([
			Bet.load({
				user_id: this.userId,
				page,
				limit,
				order,
				descending,
				...this.filter,
				$reload: true,
			}),
			User.load("@me"),
		]);
		const { total, transactions } = complete(ledger, "transactions");
		return { total, transactions, user };
	}

	toggleKind(kind: string, isWanted: boolean) {
		const others = this.filter.types.filter((other) => other !== kind);
		this.filter = {
			...this.filter,
			types: isWanted ? [...others, kind] : others,
		};
		this.search();
	}
}

export default factory(TransactionsGaming);

declare global {
	interface HTMLElementTagNameMap {
		"kv-transactions-gaming": TransactionsGaming;
	}
}
