import { $ } from "../../../kvw/source/lib/template";
import type { NotificationsPage } from "./notifications.page";
import css from "./style.css?inline";

export default (page: NotificationsPage) => [
	$("style", {}, [css]),
	page.user && $("kv-notifications"),
	page.isGuest &&
		$("div", { class: "empty" }, [
			$("kv-icon", { class: "large", name: "ui--notification" }),
			page.t("for_members"),
			$("kv-button", { accent: true, href: page.link("login") }, [
				page.t("@header.log_in"),
			]),
		]),
];
