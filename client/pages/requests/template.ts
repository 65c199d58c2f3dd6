import "../../../kvw/source/atoms/bubble/bubble";
import "../../../kvw/source/atoms/tabs/tabs";
import { $ } from "../../../kvw/source/lib/template";
import "../../components/account-verifications/account-verifications.component";
import { heading } from "../../services/heading";
import type { RequestsPage, Tab } from "./requests.page";
import css from "./style.css?inline";

const tabs: Record<Tab, string> = {
	recent: "Verification Requests",
	all: "All Verifications",
};

const tab = (page: RequestsPage, name: Tab) => {
	const count = name === "recent" && page.verificationsTotal;
	return $(
		"kv-tab",
		{
			key: name,
			active: name === page.activeTab,
			"(click)": () => page.selectTab(name),
		},
		[tabs[name], Boolean(count) && $("kv-bubble", { success: true }, [count])],
	);
};

export default (page: RequestsPage) => [
	$("style", {}, [css]),
	heading(page, page.t("routes.requests"), { isHidden: true }),
	$("kv-tabs", { streched: true, "bottom-bordered": true }, [
		tab(page, "recent"),
		tab(page, "all"),
	]),
	$("kv-account-verifications", {
		scope: page.activeTab,
		"(status:change)": () => page.count(),
	}),
];
