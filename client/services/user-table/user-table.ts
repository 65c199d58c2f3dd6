import { ComponentElement } from "../../../kvw/source/lib/component";
import { typingEnds } from "../../../kvw/source/services/histories/typing";
import http from "../../../kvw/source/services/http";
import {
	lastingPage,
	loadAfresh,
} from "../../../kvw/source/services/loading/lists";
import { Question } from "../../../kvw/source/services/loading/question";
import { Task } from "../../../kvw/source/services/loading/task";
import { reveal } from "../../../kvw/source/services/page/reveal";
import type { Translate } from "../../../kvw/source/services/texts/translation";

/** An account, as the auth API lists it for administrators. */
export interface Account {
	readonly id: number;
	username: string;
	email: string;
	firstName?: string | null;
	lastName?: string | null;
	role?: string;
	/** Nothing while it is unconfirmed. */
	confirmedAt?: string | null;
	/** Nothing while it is unlocked. */
	lockedAt?: string | null;
	/** There while a new password is pending. */
	resetPasswordToken?: string | null;
	resetPasswordSentAt?: string | null;
}

interface Accounts {
	users: Account[];
	/** On all pages. */
	total: number;
}

/** Milliseconds after the last keystroke. */
const PAUSE = 350;

/**
 * The list from which administrators pick somebody: sorted and searched by its columns, one page at a
 * time. `template.ts` beside it draws it. Filter, order and page outlast a visit.
 */
export abstract class UserTable extends ComponentElement {
	declare t: Translate;

	abstract readonly perPage: number;
	/** From 0. */
	page = 0;
	/** The one column that sorts the list: 1 is ascending, -1 descending. */
	order: Record<string, 1 | -1> = { id: -1 };
	/** What was typed above the columns. */
	filter: Readonly<Record<string, string | number>> = {};
	readonly question = new Question(this, () => JSON.stringify(this.parameters));
	readonly listing = new Task(
		this,
		() =>
			lastingPage(this, () => {
				this.question.ask();
				return http.get<Accounts>("/users", this.parameters);
			}),
		"users",
	).take(() => this.question.answer());

	/** What the list is asked for. (Pages are given their address's `query`.) */
	get parameters(): object {
		const { filter, order, page, perPage } = this;
		// Copied values often bring blanks along.
		const sought = Object.entries(filter).map(([name, value]) => [
			name,
			String(value).trim(),
		]);
		return {
			$limit: perPage,
			$sort: order,
			$skip: page * perPage || undefined,
			...Object.fromEntries(sought),
		};
	}

	/** Those of the page; nothing before the first answer. */
	get users(): readonly Account[] | undefined {
		return this.listing.answer?.users;
	}

	get total(): number {
		return Number(this.listing.answer?.total) || 0;
	}

	override attached() {
		loadAfresh(this, () => this.search());
	}

	search(): Promise<unknown> {
		// What has been typed is in the query already.
		this.latest("typing");
		return this.listing.run();
	}

	/** The same column again turns the direction; another one begins with its lowest. */
	sort(column: string) {
		this.order = { [column]: this.order[column] === 1 ? -1 : 1 };
		this.page = 0;
		this.search();
	}

	/** Notes what is looked for, and searches when the typing ends. */
	async narrow(column: string, text: string | number): Promise<void> {
		this.filter = { ...this.filter, [column]: text };
		this.page = 0;
		if (await typingEnds(this, PAUSE)) this.search();
	}

	turnTo(page: number) {
		this.page = page;
		reveal(this.shadowRoot?.querySelector("kv-table"));
		this.search();
	}
}
