import { $ } from "../../../kvw/source/lib/template";
import { config } from "../../../kvw/source/services/config";
import { loadFailure } from "../../../kvw/source/services/load-failure";
import type { NotificationsPage } from "./notifications.page";
import css from "./style.css?inline";

export default (page: NotificationsPage) => [
	$("style", {}, [css]),
	// The phone app's bar names the page.
	!config.hashbang && $("h1", { class: "title" }, [page.t("notifications")]),
	page.user && $("kv-notifications"),
	page.hasFailed &&
		loadFailure(page, () => page.load(), "@notifications.failed"),
];
