import settings from "../../kvw/source/molecules/notification-settings/notification-settings";
import type { Control } from "../control";

/** The card as it stands after its loads, for which the kit has no server. */
const card =
	(subscribed: boolean, pushStatus: NotificationPermission) => () => {
		const element = settings({ subscribed, pushStatus, opened: true });
		return Object.assign(element, { attached() {} });
	};

export default {
	title: "Push notification settings",
	examples: {
		Allowed: card(true, "granted"),
		"Blocked by the browser": card(true, "denied"),
		"Not asked yet": card(true, "default"),
		Off: card(false, "default"),
	},
} satisfies Control;
