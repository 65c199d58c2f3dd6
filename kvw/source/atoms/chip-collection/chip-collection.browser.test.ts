/*
 * Tests which chip of a collection is checked after clicks, keys and changes by the host, and how
 * often `change:chips` is told. `collection` places three chips with the values 1 to 3 and returns
 * the element, the spy and a reader of the checked values. `selected` is an index from 0, so it is
 * one less than the value of the chip it stands for.
 */
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { expectAccessible, frames, place } from "../../lib/testing";
import type { Chip } from "../chip/chip";
import type { ChipCollection } from "./chip-collection";
import "./chip-collection";

const chips = (type = "radio") =>
	[1, 2, 3]
		.map(
			(value) => `<kv-chip type="${type}" value="${value}">${value}</kv-chip>`,
		)
		.join("");

async function collection(attributes = "", type?: string) {
	const changed = vi.fn();
	// Listens before the element is placed, because the collection already makes its first choice
	// when it is attached.
	document.addEventListener("change:chips", changed);
	const element = await place<ChipCollection>(
		`<kv-chip-collection ${attributes}>${chips(type)}</kv-chip-collection>`,
	);
	const checked = () =>
		[...element.querySelectorAll<Chip>("kv-chip")]
			.filter((chip) => chip.checked)
			.map((chip) => chip.value);
	return { element, changed, checked };
}

test("exactly one chip is checked, by the user or the host", async () => {
	const { element, changed, checked } = await collection();
	expect(checked()).toEqual(["1"]);
	// This one call is the choice of the first chip on attaching.
	expect(changed).toHaveBeenCalledTimes(1);

	(element.children[1] as Chip).click();
	await frames();
	// Choosing sets `selected`, but `selectedChange` then finds the chip checked and doesn't
	// choose again. So the click adds one call, not two.
	expect([element.selected, checked()]).toEqual(["1", ["2"]]);
	// A checked radio chip ignores the press, so the count stays at 2.
	(element.children[1] as Chip).click();
	await frames();
	expect(changed).toHaveBeenCalledTimes(2);

	// Here the host sets the index of a chip that isn't checked yet, so `selectedChange` makes the
	// choice and tells of it.
	element.selected = "2";
	await frames();
	expect(checked()).toEqual(["3"]);
	expect(changed).toHaveBeenCalledTimes(3);
	await expectAccessible(element);
});

test("a chip whose markup says that it is not checked can be chosen", async () => {
	const { element, checked } = await collection();
	// If this text were read as checked, `selectedChange` would skip the choice and the first chip
	// would stay checked.
	element.children[2]?.setAttribute("checked", "false");
	element.selected = "2";
	await frames();
	expect(checked()).toEqual(["3"]);
});

test("arrow keys move the choice", async () => {
	const { element, checked } = await collection();
	(element.children[0] as Chip).focus();
	// To the left of the first chip the choice wraps round to the last, and the focus goes with
	// it.
	await userEvent.keyboard("{ArrowLeft}");
	await frames();
	expect(checked()).toEqual(["3"]);
	expect(document.activeElement).toBe(element.children[2]);
});

test("without logic the chips only tell of clicks", async () => {
	const { element, changed, checked } = await collection(
		"no-logic",
		"checkbox",
	);
	const heard = vi.fn();
	element.addEventListener("toggle", (event) => {
		// The fields given to `emit` are found on the event itself, hence the cast to read them.
		const { checked, value } = event as unknown as Chip;
		heard(checked, value);
	});
	const chip = element.children[1] as Chip;
	chip.click();
	// The first click left the chip unchecked. Now the host checks it, so the second click tells
	// `true`, the state before it; once disabled, the chip tells nothing.
	chip.checked = true;
	chip.click();
	chip.disabled = true;
	chip.click();
	expect(heard.mock.calls).toEqual([
		[false, "2"],
		[true, "2"],
	]);
	expect(checked()).toEqual(["2"]);
	expect(changed).not.toHaveBeenCalled();
});
