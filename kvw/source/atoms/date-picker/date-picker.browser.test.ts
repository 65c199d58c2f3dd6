/*
 * Tests the picker's days, its value and its events, by setting fields or by choosing in the
 * native selects. `hear` collects the values told, and `pick` sets fields and waits for the
 * rendering, after which the events have come.
 */
import { expect, onTestFinished, test } from "vitest";
import { cdp } from "vitest/browser";
import { frames, place } from "../../lib/testing";
import type { DatePicker } from "./date-picker";
import "./date-picker";

const pick = (picker: DatePicker, fields: object) => {
	Object.assign(picker, fields);
	return frames();
};

/**
 * Listens on the parent, so an event that escaped from one of the inner selects would be counted
 * too.
 */
function hear(picker: DatePicker): number[] {
	const heard: number[] = [];
	picker.parentElement?.addEventListener("valueChanged", (event) =>
		heard.push((event as Event & { value: number }).value),
	);
	return heard;
}

// Without a year the picker reckons with 2000, a leap year, so February has 29 days. The first
// select is the one for the day.
test.each([
	[{}, 31],
	[{ month: 2 }, 29],
	[{ month: 2, year: 2001 }, 28],
	[{ month: 4, year: 2001 }, 30],
])("%o offers %i days", async (fields, days) => {
	const picker = await place<DatePicker>("<kv-date-picker></kv-date-picker>");
	await pick(picker, fields);
	const select = picker.shadowRoot?.querySelector("kv-select");
	expect(select?.options).toHaveLength(days);
});

test("a choice is told once the date is complete, and only by the picker", async () => {
	const picker = await place<DatePicker>("<kv-date-picker></kv-date-picker>");
	const heard = hear(picker);
	const selects = [...(picker.shadowRoot?.querySelectorAll("kv-select") ?? [])];
	// The selects stand in the order day, month, year. Nothing is told until the year completes
	// the date.
	for (const [index, text] of ["31", "1", "2027"].entries()) {
		const native = selects[index]?.shadowRoot?.querySelector("select");
		const options = [...(native?.options ?? [])].map(({ value }) => value);
		if (native) native.selectedIndex = options.indexOf(text);
		native?.dispatchEvent(new Event("change", { bubbles: true }));
		await frames();
	}
	// `Date.UTC` counts months from 0, the picker from 1.
	expect(heard).toEqual([Date.UTC(2027, 0, 31)]);
	// 31 February doesn't exist: the day is above the 28 of 2027, so the change is told with NaN.
	await pick(picker, { month: 2 });
	expect(heard[1]).toBeNaN();
});

test("west of Greenwich too, what was read can be written back", async () => {
	const inZone = (timezoneId: string) =>
		cdp().send("Emulation.setTimezoneOverride", { timezoneId });
	await inZone("America/New_York");
	// The empty zone takes the override back, so that later tests run in the browser's own zone.
	onTestFinished(() => inZone("").then(() => {}));
	const picker = await place<DatePicker>(
		`<kv-date-picker date="2027-04-18"></kv-date-picker>`,
	);
	const { value } = picker;
	// The value is midnight UTC, which is still the evening of the 17th in New York. Reading it by
	// its UTC day keeps the 18.
	picker.value = value;
	expect([picker.day, picker.value]).toEqual([18, Date.UTC(2027, 3, 18)]);
});

test("with the time, it is a local one", async () => {
	const picker = await place<DatePicker>(
		`<kv-date-picker datetime date="2027-04-18T19:30"></kv-date-picker>`,
	);
	const heard = hear(picker);
	// The hour stays 19 from the date that was read, and only the minute changes, so there is one
	// event.
	await pick(picker, { minute: 45 });
	expect(heard).toEqual([new Date(2027, 3, 18, 19, 45).valueOf()]);
});
