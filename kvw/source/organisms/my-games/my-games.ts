import { Attribute, Component, factory, Template } from "../../lib/component";
import { Tournament, type TournamentStatus } from "../../models/tournament";
import type { Entries, EntryFigures } from "../../services/histories/entries";
import { Translation } from "../../services/texts/translation";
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
import { EntryHistory } from "./entry-history";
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
@Attribute("stage", String)
export class MyGames extends EntryHistory {
	declare stage: string | undefined;

	/** What the server sums up by, until a column sorts. */
	group?: string | undefined;
	groups?: Entries["groups"];
	currentFilter = START;
	/** Whether the panel that sorts on narrow screens is open. */
	mobFilterOpen = false;

	// The summary's, once its charts are there.
	charts?: ReadyCharts["charts"];
	setStatData?: ReadyCharts["setStatData"];
	setDoughnutData?: ReadyCharts["setDoughnutData"];
	setLineChartData?: ReadyCharts["setLineChartData"];

	override attached() {
		if (!this.order) {
			this.descending = true;
			this.group = "end_time";
		}
		super.attached();
	}

	sportChange() {
		this.sport ??= "allSports";
	}

	/** Of the one that is searched. */
	get tournamentId(): string | undefined {
		return this.searchedId;
	}

	protected get listScope() {
		const { group, tournamentId } = this;
		return { group, tournamentId };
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

	protected override showStats(stats: EntryFigures) {
		super.showStats(stats);
		this.#fillCard();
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

	/** One status or all: the only one chosen gives way to all. */
	toggleStatus(status: TournamentStatus | "all_statuses") {
		const { statuses } = this.statsFilter;
		const isOnly = statuses.length === 1 && statuses[0] === status;
		this.setStatsFilter({
			statuses:
				status === "all_statuses" || isOnly ? Tournament.statuses : [status],
		});
	}

	override sortBy(column: string) {
		this.group = undefined;
		super.sortBy(column);
	}

	toggleSorting() {
		this.mobFilterOpen = !this.mobFilterOpen;
		this.render();
	}

	override chooseSorting(column: string) {
		this.mobFilterOpen = false;
		super.chooseSorting(column);
	}

	resetFilter() {
		this.order = undefined;
		this.currentFilter = START;
		this.mobFilterOpen = false;
		this.ask();
		this.render();
	}
}

export default factory(MyGames);

declare global {
	interface HTMLElementTagNameMap {
		"kv-my-games": MyGames;
	}
}
