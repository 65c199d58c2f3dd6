/*
 * Checks that a dialog and a question can be worked without a mouse. The first test opens a dialog
 * full of controls, walks through it with Tab in the order of the markup, and compares which
 * elements report events. The table at the end answers a question along several paths. Keys go
 * through press, which waits for frames in between, so that focus and rendering can keep up.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import "../kvw/source/atoms/accordion/accordion";
import "../kvw/source/atoms/button/button";
import "../kvw/source/atoms/calendar/calendar";
import "../kvw/source/atoms/chip/chip";
import "../kvw/source/atoms/dropdown/dropdown";
import "../kvw/source/atoms/select/select";
import "../kvw/source/atoms/slider/slider";
import "../kvw/source/atoms/switch/switch";
import "../kvw/source/atoms/tabs/tabs";
import "../kvw/source/atoms/toggle/toggle";
import { frames, place, useTexts } from "../kvw/source/lib/testing";
import { focusedElement } from "../kvw/source/services/overlays/focus";
import { modal, prompt } from "../kvw/source/services/overlays/modal";

const form = `<div>
	<kv-form-control placeholder="Name"></kv-form-control>
	<kv-switch aria-label="View" left="List" right="Field"></kv-switch>
	<kv-toggle>Private</kv-toggle>
	<kv-select aria-label="Sport"><option value="a">Cricket</option><option value="b">Football</option></kv-select>
	<kv-slider aria-label="Entries" single></kv-slider>
	<kv-chip>Free</kv-chip>
	<kv-tabs><kv-tab>Prizes</kv-tab></kv-tabs>
	<kv-dropdown label="Status" keep-open><kv-toggle>Open</kv-toggle><kv-toggle>Ended</kv-toggle></kv-dropdown>
	<kv-calendar placeholder="From"></kv-calendar>
	<kv-accordion><b slot="header">Rules</b><kv-button>All rules</kv-button></kv-accordion>
	<kv-button id="delete">Delete</kv-button>
</div>`;

// The assertions rely on these texts, for instance on Close as the label of the first stop in the
// dialog.
beforeEach(async () => {
	await page.viewport(1280, 900);
	await useTexts({
		datepicker: { calendar: "calendar" },
		dropdown: { select: "Choose" },
		modal: { close: "Close" },
		prompt: { yes: "Yes", no: "No" },
	});
});

/** Presses keys one after the other, as fast as people do. */
async function press(keys: string) {
	// A name in braces counts as one key, other characters singly: "{Tab}A" gives {Tab} and A. For
	// an empty string match returns null, and nothing is pressed.
	for (const key of keys.match(/\{[^}]+\}|./g) ?? []) {
		await userEvent.keyboard(key);
		await frames();
	}
}

test("a dialog with all its controls is used by keyboard alone", async () => {
	const opener = await place("<kv-button>Create</kv-button>");
	const template = document.createElement("template");
	template.innerHTML = form;
	const content = template.content.firstElementChild as HTMLElement;
	// Collects the names of the elements that sent events, and later the answer to the question.
	const heard: unknown[] = [];
	for (const name of [
		"valueChanged",
		"toggle",
		"dateChanged",
		"openChanged",
		"click:button",
	])
		content.addEventListener(name, (event) =>
			heard.push(event.target instanceof Element && event.target.localName),
		);
	opener.addEventListener("click", () =>
		modal(content, { header: "New tournament" }),
	);
	content.querySelector("#delete")?.addEventListener("click", async () => {
		// A refusal rejects the promise, so the catch turns it into a value that can be recorded
		// like an answer.
		heard.push(await prompt("Delete it?", { type: "yesno" }).catch((no) => no));
	});

	await press("{Tab}{Enter}");
	await frames(3);
	// Empties the list before the keys and returns a copy, so that an expectation sees the events
	// of its own keys alone.
	const told = async (keys: string) => {
		heard.length = 0;
		await press(keys);
		return [...heard];
	};
	await press("{Tab}");
	expect(focusedElement()?.ariaLabel).toBe("Close");
	expect(await told("{Tab}A")).toEqual(["kv-form-control"]);
	expect(await told("{Tab} ")).toEqual(["kv-switch"]);
	expect(await told("{Tab} ")).toEqual(["kv-toggle"]);
	expect(await told("{Tab}{ArrowDown}")).toEqual(["kv-select"]);
	// Two keys change the value, so two events are expected.
	expect(await told("{Tab}{ArrowLeft}{Home}")).toEqual([
		"kv-slider",
		"kv-slider",
	]);
	expect(await told("{Tab} ")).toEqual(["kv-chip"]);
	expect(await told("{Tab} ")).toEqual(["kv-tab"]);
	// Enter opens the menu, Tab reaches the first toggle, and the arrow moves on to the second;
	// both are switched with a space.
	expect(await told("{Tab}{Enter}{Tab} {ArrowDown} ")).toEqual([
		"kv-toggle",
		"kv-toggle",
	]);
	// Escape closes the menu, and leaves the dialog.
	await press("{Escape}");
	expect(focusedElement()?.ariaExpanded).toBe("false");
	await press("{Tab}");
	expect(focusedElement()?.localName).toBe("input");
	// Opens the calendar; the Enter after the wait picks the focused day.
	await press("{Tab}{Enter}");
	await frames(3);
	expect(await told("{Enter}")).toEqual(["kv-calendar"]);
	await frames(3);
	expect(await told("{Tab}{Enter}")).toEqual(["kv-accordion"]);
	await press("{Tab}");
	expect(focusedElement()?.textContent).toBe("All rules");

	// Tab leads from "All rules" to the delete button. The first Enter opens the question, the
	// second accepts it.
	await press("{Tab}{Enter}");
	await frames(3);
	await press("{Enter}");
	await vi.waitFor(() => expect(heard).toContain(true));
	await vi.waitFor(() => expect(focusedElement()?.id).toBe("delete"));

	// With the question gone, Escape now closes the dialog, and focus must return to the button
	// that opened it.
	await press("{Escape}");
	await vi.waitFor(() => expect(document.activeElement).toBe(opener));
	await vi.waitFor(() => expect(document.querySelector("kv-modal")).toBeNull());
});

// The fourth row shows that focus goes round: three tabs lead back to the accepting button, as if
// none had been pressed.
test.each([
	["{Enter}", true],
	["{Tab}{Enter}", "cancelled"],
	["{Tab}{Tab}{Enter}", "cancelled"],
	["{Tab}{Tab}{Tab}{Enter}", true],
	["{Tab}{Tab} ", "cancelled"],
])("a question is answered with %s", async (keys, answer) => {
	// Not awaited yet, because the promise settles only once the keys have been pressed.
	const answered = prompt("Delete it?", { type: "yesno" }).catch((no) => no);
	await frames(3);
	await press(keys);
	expect(await answered).toBe(answer);
});
