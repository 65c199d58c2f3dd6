import { $ } from "../../../kvw/source/lib/template";
import { config } from "../../../kvw/source/services/config";
import { taskFailure } from "../../../kvw/source/services/loading/task";
import type { NotificationsPage } from "./notifications.page";
import css from "./style.css?inline";

export default (page: NotificationsPage) => [
	$("style", {}, [css]),
	// The phone app's bar names the page.
	!config.hashbang && $("h1", { class: "title" }, [page.t("notifications")]),
	page.user && $("kv-notifications"),
	!page.user && taskFailure(page.who, "@notifications.failed"),
];
