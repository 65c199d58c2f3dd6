import { ComponentElement } from "../../../kvw/source/lib/component";
import {
	lastingPage,
	loadAfresh,
} from "../../../kvw/source/services/loading/lists";
import {
	type LoadState,
	Task,
} from "../../../kvw/source/services/loading/task";
import { reveal } from "../../../kvw/source/services/page/reveal";
import screen from "../../../kvw/source/services/page/screen";
import type { Translate } from "../../../kvw/source/services/texts/translation";

export interface Rows<Row> {
	rows: readonly Row[];
	/** On all pages. */
	total: number;
}

/** What the tables of somebody's account share: one page at a time, in a card that small screens fold. */
export abstract class AccountTable<Row> extends ComponentElement {
	declare t: Translate;

	/** From 0. It outlasts a visit. */
	page = 0;
	readonly perPage = 10;
	total = 0;
	/** Those of the page; nothing before the first answer. */
	rows?: readonly Row[] | undefined;
	readonly listing = new Task(
		this,
		() => lastingPage(this, (page) => this.ask(page)),
		"rows",
	);
	opened = false;

	get state(): LoadState {
		return this.listing.state;
	}

	protected abstract ask(page: number): Promise<Rows<Row>>;

	override attached() {
		this.opened = false;
		this.whileAttached(screen.observe(() => this.render()));
		loadAfresh(this, () => this.reload());
	}

	async reload(): Promise<void> {
		const answer = await this.listing.run();
		if (!answer) return;
		this.rows = answer.rows;
		this.total = answer.total;
	}

	turnTo(page: number) {
		this.page = page;
		reveal(this.shadowRoot?.querySelector("kv-table"));
		this.reload();
	}

	toggle() {
		this.opened = !this.opened;
		this.render();
	}
}
