import { Component, factory, Template } from "../../lib/component";
import { Tournament, type TournamentStatus } from "../../models/tournament";
import {
	type EntryFilter,
	everything,
	filtered,
} from "../../services/histories/entries";
import { Translation } from "../../services/texts/translation";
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

	/** Of the entry that is searched. */
	get fantasyTeamId(): string | undefined {
		return this.searchedId;
	}

	protected get listScope() {
		return { id: this.fantasyTeamId };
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
		} else super.setStatsFilter(change);
		this.#showDays();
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

	/** Nothing is asked before both days are chosen. In the wrong order they change places. */
	chooseDay(end: "from" | "to", day: number) {
		const dateRange = { ...this.statsFilter.dateRange, [end]: day };
		const { from, to } = dateRange;
		this.statsFilter = { ...this.statsFilter, dateRange };
		if (!from || !to) return;
		this.statsFilter.duration = everything().duration;
		if (from > to) this.statsFilter.dateRange = { from: to, to: from };
		this.#showDays();
		this.#isCleared = false;
		this.page = 0;
		this.ask();
		this.render();
	}

	resetDays() {
		this.statsFilter = filtered(this.statsFilter, {
			duration: everything().duration,
		});
		this.setStatsFilter();
	}

	/** The calendars follow the filter. */
	#showDays() {
		const { from, to } = this.statsFilter.dateRange;
		const calendars = this.shadowRoot?.querySelectorAll("kv-calendar") ?? [];
		for (const [index, calendar] of [...calendars].entries())
			Object.assign(calendar, {
				value: [from, to][index] || undefined,
			}).render();
	}

	toggleCalendars() {
		this.calendarsOpen = !this.calendarsOpen;
		this.render();
	}

	openTab(tab: Tab) {
		this.currentTab = tab;
		this.searched = "";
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
