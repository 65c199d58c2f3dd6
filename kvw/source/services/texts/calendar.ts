import { config } from "../config";
import { serverNow } from "../network/server-time";
import dates from "./dates";

const capitalize = ([first = "", ...rest]: string) =>
	first.toLocaleUpperCase(config.lang) + rest.join("");

/**
 * A time as people say it: "Today 14:05", "Monday 14:05"; a week and more away, the short date. What
 * is no time gives no text.
 */
export function calendar(value: Date | string): string {
	const time = dates(value);
	if (!time.isValid()) return "";
	const days = time
		.startOf("day")
		.diff(dates(serverNow()).startOf("day"), "day");
	if (Math.abs(days) > 6) return time.format("L");
	const day =
		Math.abs(days) > 1
			? time.format("dddd")
			: new Intl.RelativeTimeFormat(config.lang, { numeric: "auto" }).format(
					days,
					"day",
				);
	return `${capitalize(day)} ${time.format("LT")}`;
}

/** The date of a day of this year, counted from 1: "1 Feb" for 32. Rounds of daily games are such days. */
export const dayOfYear = (day: number): string =>
	dates(serverNow()).startOf("year").date(day).format("D MMM");
