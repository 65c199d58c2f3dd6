import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { AccountVerification } from "../../../kvw/source/models/tillora/account-verification";
import "../../../kvw/source/models/tillora/user";
import {
	lastingPage,
	loadAfresh,
} from "../../../kvw/source/services/loading/lists";
import {
	type LoadState,
	Task,
} from "../../../kvw/source/services/loading/task";
import { notifyFailure } from "../../../kvw/source/services/overlays/notify";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import { confirmed } from "../../services/confirmed";
import template from "./template";

/** The columns with their titles; the reviewers' screens are in English alone. */
const fields = {
	id: "ID",
	name: "Name",
	status: "Status",
	verifier: "Verifier",
	updated_at: "Updated At",
	action: "Action",
};

export type Column = keyof typeof fields;
export type Filtered = Exclude<Column, "action">;

/**
 * The list from which administrators take the identities that they check.
 *
 * @attr {String} scope "recent" for those that wait, "all"
 * @attr {Number} page from 0
 * @fires status:change a review was begun, or refused because somebody else was first
 */
@Component("kv")
@Template(template)
@Translation("verification")
@Attribute("scope", String)
@Attribute("page", Number)
export class AccountVerifications extends ComponentElement {
	declare t: Translate;
	declare scope: string | undefined;
	declare page: number | undefined;
	declare fires: { "status:change": null };

	readonly fields = Object.entries(fields) as [Column, string][];
	readonly statuses = AccountVerification.statuses;
	readonly perPage = 100;

	filter: { sort: Column; dir: "asc" | "desc" } & Partial<
		Record<Filtered, string>
	> = { sort: "updated_at", dir: "desc" };
	/** Those of the page, one for each user; nothing before the first answer. */
	users?: AccountVerification[];
	total = 0;
	readonly listing = new Task(
		this,
		() =>
			lastingPage(this, () => {
				const query = this.#query;
				this.#asked = JSON.stringify(query);
				return AccountVerification.load({ ...query, $reload: true });
			}),
		"accountVerifications",
	);
	/** Set from the question whether to start until the server has answered. */
	isStarting = false;

	/** What the latest request was about. */
	#asked = "";

	get state(): LoadState {
		return this.listing.state;
	}

	override attached() {
		this.page = 0;
		loadAfresh(this, () => this.search());
	}

	scopeChange() {
		this.page = 0;
	}

	/** A page that was turned, or another scope. */
	override changed() {
		this.searchAnew();
	}

	get #query() {
		const { filter, page = 0, perPage, scope } = this;
		// Copied values often bring blanks along.
		const sought = Object.entries(filter).map(([name, value]) => [
			name,
			value?.trim() || undefined,
		]);
		return {
			...Object.fromEntries(sought),
			limit: perPage,
			page: page + 1,
			type: scope,
		};
	}

	async search(): Promise<void> {
		const answer = await this.listing.run();
		if (!answer) return;
		this.users = answer.accountVerifications;
		this.total = Number(answer.total) || 0;
	}

	/** Searches unless this is what was asked for last. */
	searchAnew() {
		if (JSON.stringify(this.#query) !== this.#asked) this.search();
	}

	sort(column: Column) {
		const { dir, sort } = this.filter;
		const isTurned = sort === column && dir === "asc";
		this.filter = {
			...this.filter,
			sort: column,
			dir: isTurned ? "desc" : "asc",
		};
		this.search();
	}

	/** Notes what is looked for; the search begins when the field is left. */
	narrow(column: Filtered, value: string) {
		this.filter = { ...this.filter, [column]: value || undefined };
		this.page = 0;
	}

	/** Opens the review. What waits is taken on first, if the administrator means it. */
	async startVerification(
		verification: AccountVerification,
		confirm = true,
	): Promise<void> {
		if (this.isStarting) return;
		this.isStarting = true;
		this.render();
		try {
			if (confirm) {
				if (!(await confirmed(this.t("documents.confirm")))) return;
				await verification
					.changeStatus("in_process")
					.finally(() => this.emit("status:change"));
			}
			this.kvwConfig.navigate(
				this.link("review-verification", { verification }),
			);
		} catch (error) {
			notifyFailure(error);
			// Somebody else may have been first.
			this.search();
		} finally {
			this.isStarting = false;
			this.render();
		}
	}
}

export default factory(AccountVerifications);

declare global {
	interface HTMLElementTagNameMap {
		"kv-account-verifications": AccountVerifications;
	}
}
