/*
 * Draws the heading and below it one of two things: the notifications if there is a user, or else
 * what `taskFailure` makes of the task that loads him.
 */
import { $ } from "../../../kvw/source/lib/template";
import { config } from "../../../kvw/source/services/config";
import { taskFailure } from "../../../kvw/source/services/loading/task";
import { heading } from "../../services/heading";
import type { NotificationsPage } from "./notifications.page";
import css from "./style.css?inline";

export default (page: NotificationsPage) => [
	$("style", {}, [css]),
	// The phone app's bar names the page.
	heading(page, page.t("notifications"), {
		isHidden: Boolean(config.hashbang),
	}),
	page.user && $("kv-notifications"),
	!page.user && taskFailure(page.who, "@notifications.failed"),
];
