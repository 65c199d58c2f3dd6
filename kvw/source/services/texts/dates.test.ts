/*
 * Switches the language of dates and checks that long dates and relative times both follow it.
 */
import { expect, test } from "vitest";
import dates, { dateLocale, loadDateLocale } from "./dates";

/**
 * Read once, before any language is set: a date made earlier must also be written in the language
 * of the moment.
 */
const readBefore = dates("2027-01-03");

test.each([
	["en", "3 January 2027", "in 2 hours"],
	["no", "3. januar 2027", "om 2 timer"],
	["sv", "3 januari 2027", "i 2 timmar"],
	["de", "3. Januar 2027", "in 2 Stunden"],
])("dates are written in %s", async (language, date, ahead) => {
	await loadDateLocale(language);
	dateLocale(language);
	expect(readBefore.format("LL")).toBe(date);
	expect(dates().add(2, "hours").fromNow()).toBe(ahead);
});
