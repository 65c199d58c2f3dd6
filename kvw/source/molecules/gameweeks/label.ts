/*
 * Turns a round into what its cell reads: a day and month where the strip asks for days, otherwise
 * the number, which golf seasons get in either mode.
 */
import type { Dayjs } from "dayjs";
import { $, type Child } from "../../lib/template";
import { serverNow } from "../../services/network/server-time";
import dates from "../../services/texts/dates";
import type { Gameweeks } from "./gameweeks";

const dateLabel = (at: Dayjs, month: string): Child => [
	$("span", { class: "number" }, [at.date()]),
	$("span", { class: "month" }, [month]),
];

const inLanguage = (at: Dayjs, format: string) =>
	at.locale(dates.locale()).format(format);

/** The number of a round, or the day on which it begins. */
export function label(strip: Gameweeks, round: number): Child {
	const { customMatches, gwAsDate, season } = strip;
	if (customMatches && !season?.isGolf) {
		const match = season?.realMatches.find((one) => one.gameweek === round);
		const start = match?.startTime;
		// With no match or no start the number is shown, even if `gwAsDate` is set too.
		if (start) return dateLabel(start, inLanguage(start, "MMMM").slice(0, 3));
	} else if (gwAsDate && !season?.isGolf) {
		// Days count from 1 January and run on past the month's end: round 32 is 1 February.
		const day = dates(serverNow()).startOf("year").date(round);
		return dateLabel(day, inLanguage(day, "MMM"));
	}
	return $("span", { class: "number" }, [round]);
}
