import { $ } from "../../../kvw/source/lib/template";
import type { NotificationsPage } from "./notifications.page";
import css from "./style.css?inline";

export default (page: NotificationsPage) => [
	$("style", {}, [css]),
	page.user && $("kv-notifications"),
];
