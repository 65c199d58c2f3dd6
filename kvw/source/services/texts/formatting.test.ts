/*
 * Checks how numbers, shortened amounts and places in a ranking are written. Language and region
 * are read from the shared configuration at each call, so the tests change it in between and it is
 * reset before each one.
 */
import { beforeEach, expect, test } from "vitest";
import { config } from "../config";
import { format, humanNumbers } from "./number";
import { ordinal } from "./ordinal";

beforeEach(() => {
	Object.assign(config, { lang: "en", region: undefined });
});

test("numbers in the signs of the language and region", () => {
	expect([1234.567, 5, 5.5, undefined, 0].map(format)).toEqual([
		"1,234.57",
		"5",
		"5.5",
		"0",
		"0",
	]);
	config.region = "IN";
	// India groups by two digits above the thousands.
	expect(format(1234567)).toBe("12,34,567");
	config.lang = "no";
	expect(format(1234.5)).toBe("1\u00a0234,5");
});

test("English amounts read as the platform writes them", () => {
	// The amounts cover the edges of grouping, rounding to two decimals and very large numbers;
	// the platform's own output is the measure.
	const amounts = [0, 7, 999, 1000, 12345, 123456.7, 9876543.21, 1e9, 1e21];
	for (const [region, locale] of [
		["IN", "en-IN"],
		["", "en-GB"],
	] as const) {
		config.region = region;
		expect(amounts.map(format)).toEqual(
			amounts.map((amount) => amount.toLocaleString(locale)),
		);
	}
});

// India counts in Lac (100,000) and Cr (10,000,000): 12345678 / 10000000 gives 1.23Cr. Amounts
// below 1000, negative ones included, come back as numbers and not as text.
test.each([
	["IN", 12345678, "1.23Cr"],
	["IN", 2500000, "25Lac"],
	["IN", 1500, "1.5K"],
	["IN", 999, 999],
	["", 2_000_000_000, "2B"],
	["", 1234567, "1.23M"],
	["", -5000, -5000],
	["", undefined, 0],
])("region %j writes %j as %j", (region, amount, text) => {
	config.region = region;
	expect(humanNumbers(amount)).toBe(text);
});

test("places", () => {
	// 11, 12, 13, 111 and 112 take "th" despite their last digit.
	const places = [1, 2, 3, 4, 10, 11, 12, 13, 20, 21, 22, 111, 112, -1];
	expect(places.map(ordinal).join(" ")).toBe(
		"1st 2nd 3rd 4th 10th 11th 12th 13th 20th 21st 22nd 111th 112th -1th",
	);
	config.lang = "sv";
	expect(ordinal(22)).toBe("22.");
});
