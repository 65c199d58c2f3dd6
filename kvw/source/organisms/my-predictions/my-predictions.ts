import { Component, factory, Template } from "../../lib/component";
import { Tournament, type TournamentStatus } from "../../models/tournament";
import { type EntryFilter, filtered } from "../../services/histories/entries";
import { typingEnds } from "../../services/histories/typing";
import { Translation } from "../../services/translation";
import { EntryHistory } from "../my-games/entry-history";
import template, { type Tab } from "./template";

/**
 * The history of a user's entries in prediction tournaments, with what they cost and won.
 *
 * @attr {String} financial accepted from hosts: the amounts show either way
 * @attr {String} sport a sport or "allSports"
 * @attr {String} order the column that sorts, "status" unless given
 * @attr {Boolean} descending
 * @attr {Number} page from 0
 * @attr {Number} per-page 15, set at each attachment
 * @attr {String} id whose entries an administrator sees, by the auth API's id; else one's own
 * @attr {Number} total the number of entries on all pages
 */
@Component("kv")
@Template(template)
@Translation("my_games")
export class MyPredictions extends EntryHistory {
	/** What was typed to find an entry by its id. */
	fantasyTeamId = "";
	currentTab: Tab = "filter";
	currentFilter = "name";
	/** Whether narrow screens show the days to choose. */
	calendarsOpen = false;

	/** Without a ticked status there is nothing to ask for, unless two days are chosen then. */
	#isCleared = false;

	get isAllChecked(): boolean {
		return this.statsFilter.statuses.length === Tournament.statuses.length;
	}

	override attached() {
		this.order ??= "status";
		this.sport ??= "allSports";
		super.attached();
	}

	// --- loading -----------------------------------------------------------------------------

	protected override get scope() {
		return { ...super.scope, type: "prediction" };
	}

	protected get listScope() {
		return { id: this.fantasyTeamId || undefined };
	}

	protected override ask() {
		if (!this.#isCleared) super.ask();
	}

	protected override refresh() {
		if (!this.#isCleared) super.refresh();
	}

	// --- filtering ---------------------------------------------------------------------------

	override setStatsFilter(change: Partial<EntryFilter> = {}) {
		const { statuses } = { ...this.statsFilter, ...change };
		this.#isCleared = !statuses.length;
		if (this.#isCleared) {
			this.statsFilter = { ...this.statsFilter, statuses };
			this.clear();
			return;
		}
		if (change.duration) this.#emptyCalendars();
		super.setStatsFilter(change);
	}

	toggleStatus(status: TournamentStatus) {
		const { statuses } = this.statsFilter;
		const isTicked = (one: TournamentStatus) =>
			statuses.includes(one) !== (one === status);
		this.setStatsFilter({ statuses: Tournament.statuses.filter(isTicked) });
	}

	toggleAll() {
		this.setStatsFilter({
			statuses: this.isAllChecked ? [] : Tournament.statuses,
		});
	}

	/** Nothing is asked before both days are chosen. */
	chooseDay(end: "from" | "to", day: number) {
		const dateRange = { ...this.statsFilter.dateRange, [end]: day };
		this.statsFilter = { ...this.statsFilter, dateRange };
		if (!dateRange.from || !dateRange.to) return;
		this.statsFilter.duration = "all_time";
		this.#isCleared = false;
		this.page = 0;
		this.ask();
		this.render();
	}

	resetDays() {
		this.#emptyCalendars();
		this.statsFilter = filtered(this.statsFilter, { duration: "all_time" });
		this.setStatsFilter();
	}

	#emptyCalendars() {
		for (const calendar of this.shadowRoot?.querySelectorAll("kv-calendar") ??
			[])
			calendar.reset();
	}

	toggleCalendars() {
		this.calendarsOpen = !this.calendarsOpen;
		this.render();
	}

	async search(text: string) {
		this.fantasyTeamId = text.trim();
		if (await typingEnds(this)) this.ask();
	}

	openTab(tab: Tab) {
		this.currentTab = tab;
		this.fantasyTeamId = "";
		this.ask();
		this.render();
	}
}

export default factory(MyPredictions);

declare global {
	interface HTMLElementTagNameMap {
		"kv-my-predictions": MyPredictions;
	}
}
