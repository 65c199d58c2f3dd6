/*
 * Draws the settings as a folding card with a subscription toggle and, where there is something to
 * say, a line about the push permission. Both the card and the toggle call back into the settings
 * object, whose `subscribed` decides how the toggle is drawn.
 */
import "../../atoms/toggle/toggle";
import { $ } from "../../lib/template";
import { foldingCard } from "../../services/page/folding-card";
import type { NotificationSettings } from "./notification-settings";
import css from "./style.css?inline";

const permissions = {
	granted: "visible_notify",
	denied: "disable_notify",
	default: "allow_send_notify",
};

export default (settings: NotificationSettings) => {
	const { opened, portable, pushStatus, subscribed, t } = settings;
	// Without a subscription the permission doesn't matter; with one but no `pushStatus` yet, the
	// line is left out.
	const status = subscribed
		? pushStatus && permissions[pushStatus]
		: "unsubscribed";
	return [
		$("style", {}, [css]),
		foldingCard(
			portable ? "Notifications" : t("notifications"),
			{ isOpen: opened, toggle: () => settings.toggle() },
			() => [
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
			],
		),
	];
};
