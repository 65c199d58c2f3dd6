/*
 * Builds the nodes of a date field: a read-only input, a button and a pop-up dialog with the month
 * to pick from. State comes only from the calendar; clicks go back through `toggle`, and the
 * picker's change through `choose`.
 */
import { $ } from "../../lib/template";
import type { Calendar } from "./calendar";
import css from "./style.css?inline";

export default (calendar: Calendar) => {
	// `open` is the state at this render. The input's click only opens, as it does nothing while
	// `open` is true; the button also closes.
	const { formattedDate, open, opensLeftwards, placeholder, t } = calendar;
	// The first non-empty text wins. If there is none, the input falls back to the word for the
	// date, and `filter(Boolean)` keeps a stray ": " out of the button's label.
	const name = calendar.ariaLabel || calendar.title || placeholder;
	const step = (side: "previous" | "next", icon: string) =>
		$("span", { slot: side, class: "step" }, [
			$("kv-icon", { name: icon }),
			$("span", { class: "visually-hidden" }, [t(side)]),
		]);
	return [
		$("style", {}, [css]),
		$("input", {
			type: "text",
			readonly: true,
			name: calendar.name,
			placeholder,
			"aria-label": name || t("date"),
			"[value]": formattedDate,
			"(click)": () => open || calendar.toggle(),
		}),
		$(
			"button",
			{
				class: "plain",
				type: "button",
				"aria-label": [name, t("calendar")].filter(Boolean).join(": "),
				"aria-expanded": String(open),
				"(click)": () => calendar.toggle(),
			},
			[$("kv-icon", { class: "medium right", name: "ui--calendar" })],
		),
		$(
			"div",
			{
				class: { "pop-up": true, leftwards: opensLeftwards },
				role: "dialog",
				"aria-label": t("calendar"),
				hidden: !open,
			},
			[
				$(
					"calendar-date",
					{
						"[locale]": calendar.dates.locale(),
						"[value]": formattedDate,
						"(change)": () => calendar.choose(calendar.picker?.value ?? ""),
					},
					[
						step("previous", "ui--left"),
						$("calendar-heading", {
							slot: "heading",
							"[month]": "long",
							"[year]": "numeric",
						}),
						step("next", "ui--right"),
						$("calendar-month"),
					],
				),
			],
		),
	];
};
