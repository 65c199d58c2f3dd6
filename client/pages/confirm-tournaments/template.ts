/*
 * Draws a row of tabs and below it the panel of the chosen one. The keys of `tabs` are at once the
 * values in the address, the text keys and the order of the tabs. Clicks and the loaded tournament
 * are written to the page, which holds the choice, and the next drawing reads it from there.
 */
import "../../../kvw/source/atoms/tabs/tabs";
import { $, type VNode } from "../../../kvw/source/lib/template";
import "../../../kvw/source/molecules/manipulate-fixtures/manipulate-fixtures";
import "../../../kvw/source/organisms/confirm-tournaments/confirm-tournaments";
import "../../../kvw/source/organisms/failed-callbacks/failed-callbacks";
import "../../../kvw/source/organisms/sanity-check-tournaments/sanity-check-tournaments";
import { config } from "../../../kvw/source/services/config";
import { heading } from "../../services/heading";
import type { ConfirmTournamentsPage } from "./confirm-tournaments.page";
import css from "./style.css?inline";

/**
 * A new tab needs an entry here and a text of the same name.
 */
const tabs: Record<string, (page: ConfirmTournamentsPage) => VNode> = {
	confirm: (page) =>
		$("kv-confirm-tournaments", {
			key: "confirm",
			financial: config.currency,
			tournament: page.tournament,
			"(confirm-tournament:loaded)": (event) => page.show(event.tournament),
		}),
	sanity: () => $("kv-sanity-check-tournaments", { key: "sanity" }),
	callbacks: () => $("kv-failed-callbacks", { key: "callbacks" }),
	fixtures: () => $("kv-manipulate-fixtures", { key: "fixtures" }),
};

export default (page: ConfirmTournamentsPage) => {
	const { t } = page;
	// Searching the table's own names keeps inherited ones out: "constructor" in the address ends
	// at "confirm", though `tabs["constructor"]` would find something.
	const names = Object.keys(tabs);
	// An address may name one that isn't there.
	const tab = names.find((name) => name === page.tab) ?? "confirm";
	return [
		$("style", {}, [css]),
		heading(page, t("title"), { isHidden: true, detail: t(tab) }),
		$("kv-tabs", { streched: true, "bottom-bordered": true }, [
			names.map((name) =>
				$(
					"kv-tab",
					{
						key: name,
						active: name === tab,
						"(click)": () => {
							page.tab = name;
						},
					},
					[t(name)],
				),
			),
		]),
		tabs[tab]?.(page),
	];
};
