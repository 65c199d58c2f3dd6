import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { FantasyTeam } from "../../models/fantasy-team";
import { Tournament, type TournamentStatus } from "../../models/tournament";
import {
	type Entries,
	type EntryFigures,
	type EntryFilter,
	everything,
	filtered,
	loadEntries,
	loadFigures,
	type Sports,
	withAllSports,
} from "../../services/histories/entries";
import { sortBy } from "../../services/histories/sorting";
import { typingEnds } from "../../services/histories/typing";
import { followLoad, type LoadState, loadAfresh } from "../../services/lists";
import screen from "../../services/screen";
import { type Translate, Translation } from "../../services/translation";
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
@Attribute("financial", String)
@Attribute("sport", String)
@Attribute("order", String)
@Attribute("descending", Boolean)
@Attribute("page", Number)
@Attribute("per-page", Number)
@Attribute("id", String)
@Attribute("total", Number)
export class MyPredictions
	extends ComponentElement
	implements Partial<Entries>
{
	declare t: Translate;
	declare financial: string | undefined;
	declare sport: string | undefined;
	declare order: string | undefined;
	declare descending: boolean;
	declare page: number | undefined;
	declare perPage: number;
	declare id: string;
	declare total: number;

	statsFilter = everything();
	/** What was typed to find an entry by its id. */
	fantasyTeamId = "";
	currentTab: Tab = "filter";
	/** The column marked among those that sort on phones. */
	currentFilter = "name";
	/** Whether narrow screens show the days to choose. */
	calendarsOpen = false;

	fantasyTeams: FantasyTeam[] = [];
	sports?: Sports;
	stats?: EntryFigures;
	state: LoadState = "loading";

	/** Without a ticked status there is nothing to ask for, unless two days are chosen then. */
	#isCleared = false;
	/** The questions asked last. */
	#askedList = "";
	#askedStats = "";

	get sportsAll(): Sports | undefined {
		return withAllSports(this.sports);
	}

	get isAllChecked(): boolean {
		return this.statsFilter.statuses.length === Tournament.statuses.length;
	}

	override attached() {
		this.page = 0;
		this.perPage = 15;
		this.order ??= "status";
		this.sport ??= "allSports";
		this.whileAttached(screen.observe(() => this.render()));
		loadAfresh(this, () => {
			if (this.#isCleared) return;
			this.reloadStats();
			this.reload();
		});
	}

	override changed() {
		this.#ask();
	}

	// --- loading -----------------------------------------------------------------------------

	/** What figures and list are asked alike. */
	get #scope() {
		const { id, sport } = this;
		return { sport, type: "prediction", user_id: id || undefined };
	}

	get #statsQuery() {
		return { ...this.statsFilter, ...this.#scope };
	}

	get #listQuery() {
		const { descending, fantasyTeamId, order, page, perPage } = this;
		return {
			...this.statsFilter,
			order,
			descending,
			page,
			per_page: perPage,
			...this.#scope,
			id: fantasyTeamId || undefined,
		};
	}

	/** Loads what has become another question. */
	#ask() {
		if (this.#isCleared) return;
		if (JSON.stringify(this.#statsQuery) !== this.#askedStats)
			this.reloadStats();
		if (JSON.stringify(this.#listQuery) !== this.#askedList) this.reload();
	}

	reload() {
		this.#show(
			loadEntries(this, () => {
				const query = this.#listQuery;
				this.#askedList = JSON.stringify(query);
				return query;
			}),
		);
	}

	#show(entries: Promise<Partial<Entries>>) {
		followLoad(this, entries);
		this.update(entries);
	}

	async reloadStats() {
		const query = this.#statsQuery;
		this.#askedStats = JSON.stringify(query);
		try {
			const stats = await this.latest("stats", loadFigures(query));
			if (!stats) return;
			this.stats = stats;
			this.render();
		} catch (error) {
			// The figures of before are still there, and the list tells of its own failure.
			console.warn(error);
		}
	}

	// --- filtering ---------------------------------------------------------------------------

	setStatsFilter(change: Partial<EntryFilter> = {}) {
		const { statuses } = { ...this.statsFilter, ...change };
		this.#isCleared = !statuses.length;
		if (this.#isCleared) {
			this.statsFilter = { ...this.statsFilter, statuses };
			this.#askedList = "";
			// A list on its way is overtaken by this one.
			this.#show(Promise.resolve({ fantasyTeams: [], total: 0 }));
			return;
		}
		if (change.duration) this.#emptyCalendars();
		this.statsFilter = filtered(this.statsFilter, change);
		this.page = 0;
		this.#ask();
		this.render();
	}

	chooseSport(sport: string) {
		this.sport = sport;
		this.setStatsFilter();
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
		this.#ask();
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
		if (await typingEnds(this)) this.#ask();
	}

	openTab(tab: Tab) {
		this.currentTab = tab;
		this.fantasyTeamId = "";
		this.#ask();
		this.render();
	}

	// --- sorting and paging ------------------------------------------------------------------

	sortBy(column: string) {
		sortBy(this, column);
		this.#ask();
	}

	chooseSorting(column: string) {
		this.currentFilter = column;
		this.sortBy(column);
	}

	changePage(page: number) {
		this.page = page;
		this.shadowRoot
			?.querySelector("kv-table")
			?.scrollIntoView({ behavior: "smooth", block: "start" });
	}
}

export default factory(MyPredictions);

declare global {
	interface HTMLElementTagNameMap {
		"kv-my-predictions": MyPredictions;
	}
}
