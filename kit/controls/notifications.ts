/*
 * Shows the list of notifications filled, loading, empty and failed. The full one takes its
 * entries from the table of kinds, so a kind added there appears here without further work.
 */
import { Notification } from "../../kvw/source/models/notification";
import { kinds } from "../../kvw/source/molecules/notifications/kinds";
import notifications from "../../kvw/source/molecules/notifications/notifications";
import dates from "../../kvw/source/services/texts/dates";
import type { Control } from "../control";

/**
 * One set of details serves all kinds; the long title shows how the text wraps.
 */
const details = {
	title:
		"Rajasthan Thunderbirds against Hyderabad Nightingales starts in ten minutes",
	body: "Three of your players are on the bench. You can still change your team until the first ball is bowled.",
	rank: 3,
};

/** The list as it stands after its loads, for which the kit has no server. */
const list = (fields: object) => () =>
	Object.assign(notifications(), { attached() {}, ...fields });

/**
 * Even places have no reading date, so the first is unread. Each is eleven hours older than the
 * one before: the third is 22 hours old.
 */
export default {
	title: "Notifications",
	examples: {
		"All kinds, every other one unread": list({
			total: 40,
			notifications: Object.keys(kinds).map((kind, index) =>
				Notification.create({
					kind,
					details,
					readAt: index % 2 ? "2027-01-01" : null,
					createdAt: dates()
						.subtract(index * 11, "hours")
						.toISOString(),
				}),
			),
		}),
		"On their way": list({ isLoading: true }),
		None: list({}),
		Failed: list({ hasFailed: true }),
	},
} satisfies Control;
