import { Attribute, ComponentElement } from "../../lib/component";
import type { BetSlip } from "../../models/bet-slip";
import { sortBy } from "../../services/histories/sorting";
import { lastingPage, loadAfresh } from "../../services/loading/lists";
import { type LoadState, Task } from "../../services/loading/task";
import { followMovements } from "../../services/payments/balances";
import type { Translate } from "../../services/texts/translation";

/** What a table of bets asks its server for. */
export interface BetQuery {
	page: number;
	order: string;
	descending: boolean;
}

/** A page of bets, with the number of those on all pages. */
export interface Bets {
	betSlips?: BetSlip[];
	total?: unknown;
}

/** What the tables of a user's bets share: one page at a time, the newest first unless sorted otherwise. */
@Attribute("page", Number)
@Attribute("total", Number)
export abstract class BetHistory extends ComponentElement {
	declare t: Translate;
	declare page: number | undefined;
	declare total: number | undefined;

	order = "created";
	descending = true;
	perPage = 15;
	/** Those of the page; nothing before the first answer. */
	betSlips?: BetSlip[];
	readonly listing = new Task(
		this,
		() =>
			lastingPage(this, () => {
				this.#asked = JSON.stringify(this.#query);
				return this.ask(this.#query);
			}),
		"betSlips",
	);

	abstract readonly columns: readonly string[];
	abstract readonly sortColumns: readonly string[];

	/** What the latest request was about. */
	#asked = "";

	protected abstract ask(query: BetQuery): Promise<Bets>;
	abstract numberOf(bet: BetSlip): string;
	/** What it pays unless it is lost. */
	abstract winOf(bet: BetSlip): number;
	abstract priceText(bet: BetSlip): string;
	abstract open(bet: BetSlip): void;

	get state(): LoadState {
		return this.listing.state;
	}

	override attached() {
		this.page ??= 0;
		const load = () => this.load();
		loadAfresh(this, load);
		// The wallet tells of each bet that is placed or settled. Of their matches these tables know nothing.
		followMovements(this, load);
	}

	override changed() {
		if (JSON.stringify(this.#query) !== this.#asked) this.load();
	}

	get #query(): BetQuery {
		const { descending, order, page = 0 } = this;
		return { page, order, descending };
	}

	async load(): Promise<void> {
		const answer = await this.listing.run();
		if (!answer) return;
		this.betSlips = answer.betSlips;
		this.total = Number(answer.total) || 0;
	}

	sortBy(column: string) {
		sortBy(this, column);
		this.load();
	}
}
