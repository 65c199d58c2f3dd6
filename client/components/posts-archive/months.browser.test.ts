/*
 * Checks that month names written by the dates service are read back by monthNamed, and that
 * unreadable years or names give undefined.
 */
import { expect, test } from "vitest";
import dates, {
	dateLanguages,
	dateLocale,
	loadDateLocale,
} from "../../../kvw/source/services/texts/dates";
import { monthNamed } from "./months";

test.each(dateLanguages)(
	"an address in %s names its month",
	async (language) => {
		await loadDateLocale(language);
		dateLocale(language);
		const months = Array.from({ length: 12 }, (_, month) =>
			dates(new Date(2026, month)),
		);
		const names = months.map((month) => month.format("MMMM"));
		// English is set again before the lookup, so the names must be found whatever locale is
		// current.
		dateLocale("en");
		expect(names.map((name) => monthNamed("2026", name)?.month())).toEqual([
			0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11,
		]);
	},
);

test("anything else names none", () => {
	expect(monthNamed("2026", "spring")).toBeUndefined();
	expect(monthNamed("last", "May")).toBeUndefined();
	expect(monthNamed()).toBeUndefined();
});
