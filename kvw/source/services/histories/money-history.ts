import { Attribute, ComponentElement } from "../../lib/component";
import { lastingPage, loadAfresh } from "../loading/lists";
import { Question } from "../loading/question";
import { type LoadState, Task } from "../loading/task";
import screen from "../page/screen";
import type { Translate } from "../texts/translation";
import { sortBy } from "./sorting";

/** The page of a history that is asked for. */
export interface PageQuery {
	order: string | undefined;
	descending: boolean | undefined;
	page: number;
	limit: number | undefined;
}

/**
 * What the tables of somebody's money share: one page at a time, which is asked for at each visit, and
 * never shown to another user.
 */
@Attribute("page", Number)
@Attribute("limit", Number)
@Attribute("hidecolumns", Array)
export abstract class MoneyHistory<
	Row extends object = object,
> extends ComponentElement {
	declare t: Translate;
	declare page: number | undefined;
	declare limit: number | undefined;
	declare hidecolumns: readonly unknown[] | undefined;

	/** The length of a page without a `limit`. */
	readonly usualLimit: number = 15;
	order: string | undefined;
	descending: boolean | undefined;
	total: number | undefined;
	readonly question = new Question(this, () =>
		JSON.stringify([this.owner, this.query, this.searched]),
	);
	readonly listing = new Task(this, () =>
		lastingPage(this, () => {
			this.question.ask();
			return this.ask(this.query);
		}),
	);
	/** What administrators look for; each list has names of its own. */
	filter: object = {};
	/** What the rows were searched by, as text. */
	searched = "";
	/** Whose rows these are. */
	rowsOf: unknown;

	/** They belong to another page or order than the one that has failed to load. */
	#areStale = false;

	/** The id of the user whose money this is. */
	abstract readonly owner: number | undefined;
	/** What the latest answer has brought. */
	protected abstract readonly loaded: readonly Row[] | undefined;
	/** Loads the fields that the answer sets, `total` among them, and none besides. */
	protected abstract ask(query: PageQuery): Promise<{ total?: unknown }>;

	get state(): LoadState {
		return this.listing.state;
	}

	get #isOwn(): boolean {
		return this.rowsOf === this.owner;
	}

	/** The rows of the page; nothing before the first answer, and after a failure none of another page. */
	get rows(): readonly Row[] | undefined {
		return this.#isOwn && !this.#areStale ? this.loaded : undefined;
	}

	/** The number of rows on all pages, as far as it is known. */
	get count(): number | undefined {
		return this.#isOwn ? this.total : undefined;
	}

	get perPage(): number {
		return this.limit || this.usualLimit;
	}

	get query(): PageQuery {
		const { descending, limit, order, page = 0 } = this;
		return { order, descending, page, limit };
	}

	override attached() {
		this.page ??= 0;
		this.whileAttached(screen.observe(() => this.render()));
		loadAfresh(this, () => this.load());
	}

	/** The first row of the page stays on it; the first limit of all begins anew. */
	limitChange(now: unknown, before: unknown) {
		const row = (this.page ?? 0) * Number(before);
		this.page = Math.floor(row / (Number(now) || this.usualLimit));
	}

	override changed() {
		if (this.isConnected && this.question.isNew) this.load();
	}

	async load(): Promise<void> {
		const { owner } = this;
		const answer = await this.listing.run();
		if (answer) {
			const total = Number(answer.total) || 0;
			Object.assign(this, answer, { total, rowsOf: owner });
			this.question.answer();
		} else if (this.state !== "failed") return;
		this.#areStale = !this.question.isAnswered;
	}

	sortBy(column: string) {
		sortBy(this, column);
		this.load();
	}

	/** Notes what is looked for; `search` begins the search. */
	type(name: string, text: string) {
		this.filter = { ...this.filter, [name]: text };
	}

	search() {
		const filter = JSON.stringify(this.filter);
		if (filter === this.searched) return;
		this.searched = filter;
		this.page = 0;
		this.load();
	}
}
