import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { EntryFigures } from "../../services/histories/entries";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import "../../atoms/tooltip/tooltip";
import type { DoughnutChart, LineChart } from "./charts";
import template from "./template";

/** What the card shows in figures. */
export type Stats = Pick<
	EntryFigures,
	"tournamentsCount" | "itm" | "totalBuyIn" | "totalRake" | "totalPayout"
>;

/** What the card hands to its host, in the event `chart:ready`. */
export interface ReadyCharts {
	charts: { lineChart: LineChart; doughnutChart: DoughnutChart };
	setLineChartData(data: LineChart["data"]): void;
	setDoughnutData(data: DoughnutChart["data"]): void;
	setStatData(stats: Stats): void;
}

/**
 * Sums up a history: how much was played, the share of entries that won, what came back of the money.
 * It asks for nothing: once its charts are there, the host fills it.
 *
 * @attr {String} financial the currency's sign
 * @fires chart:ready {charts, setLineChartData, setDoughnutData, setStatData} at each attachment
 */
@Component("kv")
@Template(template)
@Translation("statistic")
@Attribute("financial", String)
export class Statistic extends ComponentElement {
	declare t: Translate;
	declare financial: string | undefined;
	declare fires: { "chart:ready": ReadyCharts };

	stats?: Stats;
	/** Whether the returns have the whole card. */
	expandRoi = false;

	lineChart?: LineChart | undefined;
	doughnutChart?: DoughnutChart | undefined;
	/** Fits the returns' chart to its room; there while the charts are. */
	#fitRoi?: (() => void) | undefined;

	/** What came back of each 100 that were paid, less these; nothing paid and nothing won is 0. */
	get roiTotal(): number | undefined {
		if (!this.stats) return undefined;
		const { totalBuyIn, totalPayout, totalRake } = this.stats;
		const paid = totalBuyIn + totalRake;
		return ((totalPayout - paid) / paid) * 100 || 0;
	}

	override attached() {
		this.#draw().catch((error) => this.#report(error));
	}

	#report(error: unknown) {
		console.error(`${this.localName}:`, error);
	}

	async #draw() {
		const charts = await this.latest("charts", import("./charts"));
		const canvas = (name: string) =>
			this.shadowRoot?.querySelector<HTMLCanvasElement>(`.${name} canvas`);
		const [line, doughnut] = [canvas("roi"), canvas("itm")];
		if (!charts || !line || !doughnut || !this.isConnected) return;
		const { doughnutChart, expand, lineChart, show } = charts;
		const drawn = {
			lineChart: lineChart(line),
			doughnutChart: doughnutChart(doughnut),
		};
		Object.assign(this, drawn);
		this.#fitRoi = () => expand(drawn.lineChart, this.expandRoi);
		this.whileAttached(() => {
			this.#fitRoi = undefined;
			for (const chart of Object.values(drawn)) chart.destroy();
		});
		this.#fitRoi();
		const ready: ReadyCharts = {
			charts: drawn,
			setLineChartData: (data) => show(drawn.lineChart, data),
			setDoughnutData: (data) => show(drawn.doughnutChart, data),
			setStatData: (stats) => {
				this.stats = stats;
				this.render();
			},
		};
		this.emit("chart:ready", { ...ready });
	}

	expandRoiToggle() {
		this.expandRoi = !this.expandRoi;
		// The chart measures the room that it has then.
		this.render(() => this.#fitRoi?.());
	}
}

export default factory(Statistic);

declare global {
	interface HTMLElementTagNameMap {
		"kv-statistic": Statistic;
	}
}
