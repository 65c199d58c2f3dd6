import { $ } from "../../lib/template";
import type { NotificationSettings } from "./notification-settings";
import css from "./style.css?inline";

const permissions = {
	granted: "visible_notify",
	denied: "disable_notify",
	default: "allow_send_notify",
};

export default (settings: NotificationSettings) => {
	const { opened, portable, pushStatus, subscribed, t } = settings;
	const status = subscribed
		? pushStatus && permissions[pushStatus]
		: "unsubscribed";
	return [
		$("style", {}, [css]),
		$("section", { class: "card" }, [
			portable
				? $(
						"button",
						{
							class: "plain head",
							type: "button",
							"aria-expanded": String(opened),
							"(click)": () => settings.toggle(),
						},
						[
							"Notifications",
							$("kv-icon", { name: opened ? "ui--collapse" : "ui--expand" }),
						],
					)
				: $("h2", { class: "title head" }, [t("notifications")]),
			(opened || !portable) &&
				$("div", { class: "body" }, [
					$(
						"kv-toggle",
						{
							checked: subscribed,
							"prevent-toggle": true,
							"(toggle)": () => settings.toggleSubscription(),
						},
						[t("subscribed_to_notify")],
					),
					status && $("p", { class: "soft", role: "status" }, [t(status)]),
				]),
		]),
	];
};
