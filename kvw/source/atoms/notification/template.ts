import { $ } from "../../lib/template";
import type { Notification } from "./notification";
import css from "./style.css?inline";

export default (toast: Notification) => [
	$("style", {}, [css]),
	$(
		"div",
		{
			class: [
				"kvs-notification",
				toast.isHiding ? "hide_notification" : "show_notification",
				toast.wrapperClass,
			],
		},
		[
			$("div", { class: "kvs-notification_icon" }, [
				$("kv-icon", { name: toast.notificationIcon }),
			]),
			$("div", { class: "kvs-notification_info" }, [
				$("h3", { class: "kvs-notification_title" }, [
					$("slot", { name: "header" }),
				]),
				$("div", { class: "kvs-notification_text" }, [$("slot")]),
			]),
			$("kv-icon", {
				class: "kvs-notification_close_btn",
				name: "ui--cross",
			}),
		],
	),
];
