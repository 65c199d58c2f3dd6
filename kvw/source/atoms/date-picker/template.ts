/*
 * Draws a date picker as one kv-select for each part of the date, with the hour and minute lists
 * only while picker.datetime is set. A choice is written as a number straight into the picker's
 * property of the same name.
 */
import { $ } from "../../lib/template";
import type { DatePicker } from "./date-picker";
import css from "./style.css?inline";

type Part = "day" | "month" | "year" | "hour" | "minute";

type Label = (value: number) => string;

const upTo = (last: number, first = 0) =>
	Array.from({ length: last - first + 1 }, (_, index) => index + first);

const nextYear = new Date().getFullYear() + 1;
/**
 * Worked out once, when the module loads: with 2030 as next year, 2030 down to 1930.
 */
const years = upTo(nextYear, nextYear - 100).reverse();

export default (picker: DatePicker) => {
	// The picker counts months from 1, the date object from 0, so 1 is drawn as "January (1)" in
	// English.
	const month = (value: number) =>
		`${picker
			.dates()
			.date(1)
			.month(value - 1)
			.format("MMMM")} (${value})`;

	const part = (name: Part, values: number[], label: Label = String) =>
		$(
			"kv-select",
			{
				placeholder: picker.t(name),
				value: picker[name],
				"(valueChanged)": (event) => {
					// Keeps the list's own event from listeners outside, who would take its value
					// for the picker's.
					event.stopPropagation();
					picker[name] = Number(event.value);
				},
			},
			values.map((value) => $("option", { value }, [label(value)])),
		);

	return [
		$("style", {}, [css]),
		$("div", { class: "date-picker" }, [
			part("day", upTo(picker.days, 1)),
			part("month", upTo(12, 1), month),
			part("year", years),
			picker.datetime &&
				$("div", { class: "datetime" }, [
					part("hour", upTo(23)),
					part("minute", upTo(59)),
				]),
		]),
	];
};
