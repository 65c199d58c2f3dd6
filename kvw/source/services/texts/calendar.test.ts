/*
 * Writes times around a fixed present in two languages, to see where the words for near days give
 * way to weekday names and then to a plain date.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { config } from "../config";
import { calendar } from "./calendar";
import { dateLocale, loadDateLocale } from "./dates";

beforeEach(() => {
	// Half past midnight on a Sunday: 23:55 is only 35 minutes ago and must still be yesterday,
	// since calendar days count and not hours.
	vi.useFakeTimers({ now: new Date(2027, 0, 3, 0, 30) });
});

afterEach(() => {
	vi.useRealTimers();
	config.lang = "en";
});

test.each([
	["en", 0, 5, "Today 00:05"],
	["en", -1, 55, "Yesterday 23:55"],
	["no", -1, 55, "I går 23:55"],
	["no", -6, 55, "Mandag 23:55"],
	["en", -7, 55, "27/12/2026"],
])(
	"in %s, the time of day %d is written for people",
	async (language, day, minute, text) => {
		config.lang = language;
		await loadDateLocale(language);
		dateLocale(language);
		// Today's time is five past midnight; the other days use 23:55.
		const time = new Date(2027, 0, 3 + day, day ? 23 : 0, minute);
		expect(calendar(time)).toBe(text);
		expect(calendar("soon")).toBe("");
	},
);
