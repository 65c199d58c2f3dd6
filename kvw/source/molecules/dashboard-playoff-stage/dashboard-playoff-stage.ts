import { Component, factory, Template } from "../../lib/component";
import { ForecastPart } from "../../services/forecasts/forecast-part";
import { Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import template from "./template";

/**
 * The teams that an entry sends through the play-off, stage by stage, and whom it has win, each with what
 * has become of it. Attributes: see `ForecastPart`.
 */
@Component("kv")
@Template(template)
@Translation("dashboard_playoff_stages")
export class DashboardPlayoffStage extends ForecastPart {}

export default factory(DashboardPlayoffStage);

declare global {
	interface HTMLElementTagNameMap {
		"kv-dashboard-playoff-stage": DashboardPlayoffStage;
	}
}
