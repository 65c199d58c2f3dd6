/*
 * Turns the list's state into its elements: placeholders during the first load, then the rows, and
 * below them a failure, a note that there are none, or a button for more. It keeps no state;
 * presses go back to the list through `setRead` and `reload`, and the list draws again when they
 * change something.
 */
import { each } from "../../lib/each";
import { $ } from "../../lib/template";
import type { Notification } from "../../models/notification";
import { loadFailure } from "../../services/loading/load-failure";
import screen from "../../services/page/screen";
import type { Notifications } from "./notifications";
import css from "./style.css?inline";

const skeleton = (text: string) => $("span", { class: "skeleton" }, [text]);

/** The shape of those that are on their way. */
const expected = [1, 2, 3, 4, 5, 6].map((key) =>
	$("div", { key, class: "shape" }, [
		$("span", { class: "icon" }),
		$("div", { class: "texts" }, [
			$("b", {}, [skeleton("A team is in")]),
			$("p", {}, [skeleton("Good luck with the Sunday Cup")]),
		]),
		$("time", {}, [skeleton("Today 12:00")]),
	]),
);

export default (list: Notifications) => {
	const { hasFailed, isLoading, notifications, t, total } = list;

	const texts = (one: Notification) => {
		const { kind } = one;
		// A custom one brings its own words, which are set as text, so tags in its body show as
		// they are written. The other kinds take theirs from the translations, whose body is set
		// as HTML.
		const [title, body] = one.isCustom
			? [one.title, one.body]
			: [
					t(`${kind}.title`, one),
					{ "[innerHTML]": t.html(`${kind}.body`, one) },
				];
		// The button has no handler of its own: its click bubbles up to the row, which makes the
		// row usable by keyboard.
		return $("div", { class: "texts" }, [
			$("button", { class: "plain", type: "button", dir: "auto" }, [title]),
			$("p", { dir: "auto" }, [body]),
		]);
	};

	// The record itself is the key, so a row keeps its element when newer ones are put before it.
	const item = (one: Notification) => {
		const status = list.getStatusIcon(one.kind);
		return $(
			"li",
			{
				key: one,
				class: { unread: !one.readAt },
				"(click)": () => list.setRead(one),
			},
			[
				$("span", { class: ["icon", one.kind] }, [
					$("kv-icon", { name: list.getIconName(one.kind) }),
					status && $("kv-icon", { class: ["status", status], name: status }),
				]),
				texts(one),
				$(
					"time",
					{ datetime: one.createdAt, title: list.fullTime(one.createdAt) },
					[list.shortTime(one.createdAt)],
				),
			],
		);
	};

	// A reload with rows already there leaves them standing; placeholders show only while there is
	// nothing else.
	const isFirst = isLoading && !notifications.length;
	const items = isFirst
		? $("div", { key: "expected", "aria-hidden": "true" }, expected)
		: $("ul", { key: "items" }, each(notifications, item));

	return [
		$("style", {}, [css]),
		screen.isDevice
			? $("div", { key: "device", class: "wrapper" }, [items])
			: $(
					"i-scroll",
					{ key: "desktop", class: "wrapper", direction: "vertical" },
					[items],
				),
		hasFailed && loadFailure(list, () => list.reload()),
		!isLoading &&
			!hasFailed &&
			!notifications.length &&
			$("div", { class: "empty" }, [
				$("kv-icon", { name: "ui--notification" }),
				t("none"),
			]),
		total > notifications.length &&
			$("footer", {}, [
				$(
					"kv-button",
					{
						bordered: true,
						loading: isLoading,
						"(click)": () => list.reload({ append: true }),
					},
					[t("all_notifications")],
				),
			]),
	];
};
