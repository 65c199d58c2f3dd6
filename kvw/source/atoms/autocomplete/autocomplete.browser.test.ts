/*
 * Drives the autocomplete as a user would, by typing, pressing and leaving the field, on a wide
 * and on a narrow screen. The tests get their element from start(), which also records the two
 * events of a choice, in order, and tells which options can be seen. The expected events come from
 * chosen().
 */
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import type { Autocomplete } from "./autocomplete";
import "./autocomplete";

/**
 * The options differ on purpose: one holds a nested element, and "Unlike" has a capital in its
 * label, so the lower-cased text "un" doesn't find it.
 */
const markup = `<div><kv-autocomplete placeholder="Country">
	<div label="finland" value="fi">Finland</div>
	<p value="gb" label="unitedkingdom"><b>United</b> Kingdom</p>
	<div label="Unlike" value="x">Unlike</div>
	<div label="unitedstates" value="us">United States</div>
</kv-autocomplete><button>Next</button></div>`;

beforeEach(async () => {
	// The width must be set before an element is placed, as it reads whether it is mobile when it
	// is attached.
	await page.viewport(1280, 800);
	await useTexts({ dropdown: { select: "Choose", show: "Show", close: "X" } });
});

async function start() {
	const box = await place(markup);
	const element = box.firstElementChild as Autocomplete;
	await frames();
	const heard = vi.fn();
	for (const name of ["selectedChanged", "select"])
		box.addEventListener(name, (event) =>
			heard(name, (event as Event & { selected?: string }).selected),
		);
	const shown = () =>
		[...element.children]
			.filter((option) => option.checkVisibility())
			.map((option) => option.getAttribute("value"));
	const input = element.shadowRoot?.querySelector(
		"kv-form-control:not(.visual) input",
	) as HTMLInputElement;
	return { element, heard, input, shown };
}

test("Enter that only accepts a composed word chooses nothing", async () => {
	const { heard, input } = await start();
	await userEvent.type(input, "un");
	// Key code 229 marks a key that an input method is handling. A plain Enter would choose "gb"
	// here, the first option with "un".
	input.dispatchEvent(
		new KeyboardEvent("keydown", { key: "Enter", keyCode: 229, bubbles: true }),
	);
	expect(heard).not.toHaveBeenCalled();
});

const chosen = (value?: string) => [
	["selectedChanged", value],
	["select", value],
];

// "Ted K" is searched as "tedk", which is part of "unitedkingdom". After "uni" the arrows mark
// "gb", then "us". With no text the first option is taken, and a quote with a bracket matches no
// label, so the choice is undefined.
test.each([
	["Ted K{Enter}", "gb"],
	["uni{ArrowDown}{ArrowDown}{Enter}", "us"],
	["un{Tab}", "gb"],
	["{Tab}", "fi"],
	[`"]{Enter}`, undefined],
])("typing %s chooses %s", async (keys, value) => {
	const { element, heard, input } = await start();
	input.focus();
	// Keys go one at a time, with frames between them, so that the field is redrawn before the
	// next.
	for (const key of keys.match(/\{\w+\}|./g) ?? []) {
		await userEvent.keyboard(key === "{Tab}" ? key : key.replace("]", "]]"));
		await frames();
	}
	expect(heard.mock.calls).toEqual(chosen(value));
	await frames(3);
	expect([element.selected, input.value]).toEqual([value, value ?? ""]);

	// Coming back to the choice and leaving it changes nothing.
	heard.mockClear();
	// Without a choice, leaving the field again would choose the first option.
	if (!value) return;
	input.focus();
	await userEvent.tab();
	expect(heard).not.toHaveBeenCalled();
});

test("the list shows what fits while it is typed, and takes a press", async () => {
	const { element, heard, input, shown } = await start();
	await userEvent.click(input);
	await frames(3);
	expect(shown()).toEqual(["fi", "gb", "x", "us"]);
	await expectAccessible(element);
	await userEvent.keyboard("UN");
	await frames(3);
	expect(shown()).toEqual(["gb", "us"]);
	// The press lands on the nested element, which has no value; the one around it gives "gb".
	await userEvent.click(element.querySelector("b") as Element);
	await frames(3);
	expect(heard.mock.calls).toEqual(chosen("gb"));
	expect(shown()).toEqual([]);
});

test("on a phone it is searched in a layer over the screen", async () => {
	await page.viewport(390, 800);
	const { element, heard, input, shown } = await start();
	expect(shown()).toEqual([]);
	await userEvent.click(
		element.shadowRoot?.querySelector(".visual") as Element,
	);
	// The field takes the focus after a delay, so this has to be polled.
	await vi.waitFor(() => expect(element.shadowRoot?.activeElement).toBe(input));
	await expectAccessible(element);
	await userEvent.keyboard("states");
	await frames(3);
	await userEvent.click(element.lastElementChild as Element);
	await frames(3);
	expect(heard.mock.calls).toEqual(chosen("us"));
	expect(shown()).toEqual([]);
	expect(document.body.style.position).toBe("");
});
