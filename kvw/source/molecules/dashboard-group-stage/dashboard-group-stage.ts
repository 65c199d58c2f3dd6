import { Component, factory, Template } from "../../lib/component";
import { ForecastPart } from "../../services/forecasts/forecast-part";
import { Translation } from "../../services/texts/translation";
import "../../atoms/bubble/bubble";
import "../../atoms/tabs/tabs";
import "../dashboard-match/dashboard-match";
import template from "./template";

/** What phones show one at a time. */
export const groupTabs = ["matches", "group"] as const;
export type GroupTab = (typeof groupTabs)[number];

/**
 * The scores that an entry foretells, group by group, and the table that they make up, beside what has
 * become of them. Attributes: see `ForecastPart`.
 */
@Component("kv")
@Template(template)
@Translation("dashboard_group_stage")
export class DashboardGroupStage extends ForecastPart {
	/** What each group shows on narrow screens, by its name: its matches, unless it says otherwise. */
	activeTab: Readonly<Record<string, GroupTab>> = {};

	override teamChange() {
		this.activeTab = {};
		super.teamChange();
	}

	selectTab(group: string, tab: GroupTab) {
		this.activeTab = { ...this.activeTab, [group]: tab };
		this.render();
	}
}

export default factory(DashboardGroupStage);

declare global {
	interface HTMLElementTagNameMap {
		"kv-dashboard-group-stage": DashboardGroupStage;
	}
}
