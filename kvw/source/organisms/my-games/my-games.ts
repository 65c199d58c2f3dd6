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
import "../../atoms/button/button";
import "../../atoms/dropdown/dropdown";
import "../../atoms/form-control/form-control";
import "../../atoms/icons/icons";
import "../../atoms/link/link";
import "../../atoms/pagination/pagination";
import "../../atoms/table/table";
import "../../molecules/sport-selector/sport-selector";
import "../../molecules/statistic/statistic";
import type { ReadyCharts } from "../../molecules/statistic/statistic";
import "../../molecules/tournament-status/tournament-status";
import { chartItmData, chartRoiData } from "./chart-data";
import template from "./template";

const START = "start_time";

/**
 * The history of a user's entries in fantasy tournaments, with what they cost and won. It is grouped
 * by month until a column sorts it.
 *
 * @attr {String} financial the currency's sign; without it there are no amounts
 * @attr {String} sport a sport or "allSports"
 * @attr {String} order the column that sorts
 * @attr {Boolean} descending
 * @attr {Number} page from 0
 * @attr {Number} per-page 15, set at each attachment
 * @attr {String} id whose entries an administrator sees, by the auth API's id; else one's own
 * @attr {Number} total the number of entries on all pages
 * @attr {String} stage accepted from hosts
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
@Attribute("stage", String)
export class MyGames extends ComponentElement implements Partial<Entries> {
	declare t: Translate;
	declare financial: string | undefined;
	declare sport: string | undefined;
	declare order: string | undefined;
	declare descending: boolean;
	declare page: number | undefined;
	declare perPage: number;
	declare id: string;
	declare total: number;
	declare stage: string | undefined;

	statsFilter = everything();
	/** What the server sums up by, until a column sorts. */
	group?: string | undefined;
	/** What was typed to find a tournament by its id. */
	tournamentId = "";
	/** The column marked in the panel that sorts on narrow screens. */
	currentFilter = START;
	mobFilterOpen = false;

	fantasyTeams: FantasyTeam[] = [];
	sports?: Sports;
	groups?: Entries["groups"];
	stats?: EntryFigures;
	state: LoadState = "loading";

	// The summary's, once its charts are there.
	charts?: ReadyCharts["charts"];
	setStatData?: ReadyCharts["setStatData"];
	setDoughnutData?: ReadyCharts["setDoughnutData"];
	setLineChartData?: ReadyCharts["setLineChartData"];

	/** The questions asked last. */
	#askedList = "";
	#askedStats = "";

	get sportsAll(): Sports | undefined {
		return withAllSports(this.sports);
	}

	override attached() {
		this.page = 0;
		this.perPage = 15;
		if (!this.order) {
			this.descending = true;
			this.group = "end_time";
		}
		this.whileAttached(screen.observe(() => this.render()));
		loadAfresh(this, () => {
			this.reloadStats();
			this.reload();
		});
	}

	sportChange() {
		this.sport ??= "allSports";
	}

	override changed() {
		this.#ask();
	}

	// --- loading -----------------------------------------------------------------------------

	get #statsQuery() {
		const { id, sport, statsFilter } = this;
		return { ...statsFilter, sport, user_id: id || undefined };
	}

	get #listQuery() {
		const { descending, group, id, order, page, perPage, sport } = this;
		return {
			...this.statsFilter,
			order,
			descending,
			page,
			per_page: perPage,
			sport,
			group,
			tournamentId: this.tournamentId || undefined,
			user_id: id || undefined,
		};
	}

	/** Loads what has become another question. */
	#ask() {
		if (JSON.stringify(this.#statsQuery) !== this.#askedStats)
			this.reloadStats();
		if (JSON.stringify(this.#listQuery) !== this.#askedList) this.reload();
	}

	async reload() {
		const entries = loadEntries(this, () => {
			const query = this.#listQuery;
			this.#askedList = JSON.stringify(query);
			return query;
		});
		followLoad(this, entries);
		await this.update(entries);
	}

	async reloadStats() {
		const query = this.#statsQuery;
		this.#askedStats = JSON.stringify(query);
		try {
			const stats = await this.latest("stats", loadFigures(query));
			if (!stats) return;
			this.stats = stats;
			this.#fillCard();
			this.render();
		} catch (error) {
			// The figures of before are still there, and the list tells of its own failure.
			console.warn(error);
		}
	}

	// --- the summary -------------------------------------------------------------------------

	takeCharts(ready: ReadyCharts) {
		const { charts, setDoughnutData, setLineChartData, setStatData } = ready;
		Object.assign(this, {
			charts,
			setDoughnutData,
			setLineChartData,
			setStatData,
		});
		this.#fillCard();
		this.sport ??= "allSports";
	}

	#fillCard() {
		const { stats } = this;
		if (!stats) return;
		const style = getComputedStyle(this);
		const colors = ["--trend", "--trend-rest"].map((name) =>
			style.getPropertyValue(name).trim(),
		);
		this.setStatData?.(stats);
		this.setDoughnutData?.(chartItmData(stats, colors));
		this.setLineChartData?.(chartRoiData(stats));
	}

	// --- choosing ----------------------------------------------------------------------------

	setStatsFilter(change: Partial<EntryFilter> = {}) {
		this.statsFilter = filtered(this.statsFilter, change);
		this.page = 0;
		this.#ask();
		this.render();
	}

	chooseSport(sport: string) {
		this.sport = sport;
		this.setStatsFilter();
	}

	/** One status or all: the only one chosen gives way to all. */
	toggleStatus(status: TournamentStatus | "all_statuses") {
		const { statuses } = this.statsFilter;
		const isOnly = statuses.length === 1 && statuses[0] === status;
		this.setStatsFilter({
			statuses:
				status === "all_statuses" || isOnly ? Tournament.statuses : [status],
		});
	}

	async search(text: string) {
		this.tournamentId = text.trim();
		if (await typingEnds(this)) this.#ask();
	}

	sortBy(column: string) {
		sortBy(this, column);
		this.group = undefined;
		this.#ask();
	}

	toggleSorting() {
		this.mobFilterOpen = !this.mobFilterOpen;
		this.render();
	}

	chooseSorting(column: string) {
		this.currentFilter = column;
		this.mobFilterOpen = false;
		this.sortBy(column);
	}

	resetFilter() {
		this.order = undefined;
		this.currentFilter = START;
		this.mobFilterOpen = false;
		this.#ask();
		this.render();
	}

	changePage(page: number) {
		this.page = page;
		this.shadowRoot
			?.querySelector("kv-table")
			?.scrollIntoView({ behavior: "smooth", block: "start" });
	}
}

export default factory(MyGames);

declare global {
	interface HTMLElementTagNameMap {
		"kv-my-games": MyGames;
	}
}
