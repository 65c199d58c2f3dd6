/*
 * Checks the calendar field in a real browser: choosing a day by keyboard, clearing it, and the
 * ways to open and close the picker. The helpers find the icon, tell whether the picker can be
 * seen, and press something and wait for the drawing.
 */
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import type { Calendar } from "./calendar";
import "./calendar";

const icon = (calendar: Calendar) =>
	calendar.shadowRoot?.querySelector("button") as HTMLElement;

const isShown = (calendar: Calendar) => calendar.picker?.checkVisibility();

async function press(element: HTMLElement) {
	element.click();
	await frames(3);
}

test("a day is chosen by keyboard, told as its local midnight, and can be cleared", async () => {
	const words = { calendar: "Calendar", previous: "Back", next: "On" };
	await useTexts({ datepicker: words });
	const calendar = await place<Calendar>(
		`<kv-calendar placeholder="From"></kv-calendar>`,
	);
	const heard = vi.fn();
	calendar.addEventListener("dateChanged", (event) =>
		heard((event as Event & { value: number }).value),
	);
	calendar.value = new Date(2027, 3, 18).valueOf();
	await frames();
	icon(calendar).focus();
	await userEvent.keyboard("{Enter}");
	// The focus moves into the picker after it is drawn, and the arrow keys need it there.
	await vi.waitFor(() =>
		expect(calendar.matches(":focus-within") && isShown(calendar)).toBe(true),
	);
	await frames(3);
	await expectAccessible(calendar);
	await userEvent.keyboard("{ArrowDown}");
	await frames(3);
	await userEvent.keyboard("{Enter}");
	await frames(3);
	// Months count from 0, so this is April: one week down from the 18th is the 25th. Setting the
	// value beforehand fired no event.
	expect(heard.mock.calls).toEqual([[new Date(2027, 3, 25).valueOf()]]);
	const field = calendar.shadowRoot?.querySelector("input");
	expect(field?.value).toBe("2027-04-25");
	expect(calendar.shadowRoot?.activeElement).toBe(icon(calendar));

	calendar.reset();
	await frames();
	expect([field?.value, calendar.value]).toEqual(["", undefined]);
});

test("the icon opens and closes it, also after a choice; a click elsewhere doesn't", async () => {
	const calendar = await place<Calendar>(
		`<kv-calendar placeholder="From"></kv-calendar>`,
	);
	await press(icon(calendar));
	await press(document.body);
	expect(isShown(calendar)).toBe(true);
	await press(icon(calendar));
	expect(isShown(calendar)).toBe(false);

	await press(icon(calendar));
	// choose() toggles the picker, so it has to be open first; the next press must then open it
	// again.
	calendar.choose("2027-04-18");
	await frames(3);
	expect(isShown(calendar)).toBe(false);
	await press(icon(calendar));
	expect(isShown(calendar)).toBe(true);
	await userEvent.keyboard("{Escape}");
	await frames();
	expect(isShown(calendar)).toBe(false);
});
