/*
 * Checks in a browser how a slider snaps its values, hands a drag from one thumb to the other and
 * answers the arrow keys.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { expectAccessible, place } from "../../lib/testing";
import type { Slider } from "./slider";
import "./slider";

/**
 * The fixed width turns pixels into known ratios: 120 of 200 is 0.6 of the rail.
 */
const slider = (attributes: string) =>
	place<Slider>(
		`<kv-slider ${attributes} aria-label="Price" style="width:200px"></kv-slider>`,
	);

// In the second row 0.3 / 0.1 gives a trace less than 3, which would fall to 0.2 if it weren't
// rounded before the floor. In the third, 200 is clamped to 95 and then falls to the step at 90.
test.each<[string, number[], number[]]>([
	["", [], [0, 100]],
	[`min="0" max="1" step="0.1"`, [0.3, 0.7], [0.3, 0.7]],
	[`min="5" max="95" step="10"`, [7, 200], [0, 90]],
	["", [80, 20], [20, 80]],
])("a slider with %s snaps %j to %j", async (attributes, given, expected) => {
	const element = await slider(attributes);
	element.value = given;
	// The setter only renders; it is `true` that makes the values snap.
	element.adjust(true);
	expect(element.value).toEqual(expected);
});

test("a thumb dragged over the other one takes its part", async () => {
	const element = await slider(`min="0" max="100"`);
	element.value = [10, 50];
	const { left } = element.getBoundingClientRect();
	const heard: unknown[] = [];
	element.addEventListener("valueChanged", (event) =>
		heard.push((event as Event & { value: number[] }).value),
	);
	let thumb = element.onDrag(
		new PointerEvent("pointermove", { clientX: left + 120 }),
		0,
	);
	expect(element.value).toEqual([50, 60]);
	// The first move gave back thumb 1. With thumb 0 again, 90 would replace the 50 and leave [60,
	// 90].
	thumb = element.onDrag(
		new PointerEvent("pointermove", { clientX: left + 180 }),
		thumb,
	);
	expect(element.value).toEqual([50, 90]);
	expect(heard).toEqual([
		[50, 60],
		[50, 90],
	]);
});

test("arrow keys move one value by a step, inside the limits", async () => {
	const element = await slider(`single min="0" max="2" step="1"`);
	element.value = [0, 1];
	await userEvent.tab();
	// The second press asks for 3, which is clamped to 2.
	await userEvent.keyboard("{ArrowRight}{ArrowRight}");
	expect(element.value[1]).toBe(2);
	await expectAccessible(element);
});
