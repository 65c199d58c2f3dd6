/*
 * Presses toggles, radio groups, a switch, a pager and tabs in a browser, and compares the events
 * they send with the state they end in. The tests start to listen before they act, and wait for
 * `frames` where the outcome comes later than the press.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import type { Pagination } from "../pagination/pagination";
import type { RadioCollection } from "../radio-collection/radio-collection";
import "../pagination/pagination";
import "../radio-collection/radio-collection";
import "../switch/switch";
import "../tabs/tabs";
import type { Toggle } from "./toggle";

/**
 * The events carry their data as fields of their own, such as `checked`, so they are read by name.
 */
type Fields = Event & Record<string, unknown>;

/** The field of every event of a name that an element sends. */
function hear(element: Element, name: string, field: string) {
	// The list is handed out empty and grows with each event, so a test can keep it and compare it
	// at the end.
	const heard: unknown[] = [];
	element.addEventListener(name, (event) =>
		heard.push((event as Fields)[field]),
	);
	return heard;
}

// Each row gives the attributes, the `checked` told by each event and the state at the end. A
// radio button tells only of the first press, as a chosen one can't be unchecked; with
// `prevent-toggle` both presses are told but nothing changes.
test.each([
	["", [true, false], false],
	["checked", [false, true], true],
	[`type="radio"`, [true], true],
	[`type="radio" checked`, [], true],
	["prevent-toggle", [false, false], false],
	["disabled", [], false],
])("pressing a toggle with %s twice", async (attributes, events, checked) => {
	const toggle = await place(`<kv-toggle ${attributes}>Label</kv-toggle>`);
	const heard = hear(toggle, "toggle", "checked");
	toggle.focus();
	// A space and Enter: each key has to count as one press.
	await userEvent.keyboard(" {Enter}");
	expect(heard).toEqual(events);
	expect(toggle).toHaveProperty("checked", checked);
	// `ariaChecked` is written in `changed`, not by the press itself.
	await frames();
	expect(toggle.ariaChecked).toBe(String(checked));
	await expectAccessible(toggle);
});

test("a radio group tells of its choice and unchecks the others", async () => {
	const group = await place<RadioCollection>(
		"<kv-radio-collection></kv-radio-collection>",
	);
	Object.assign(group, { fields: [1, 2], labels: ["A", "B"], selected: 1 });
	await frames();
	const heard = hear(group, "change:radios", "selected");
	const toggles = [...(group.shadowRoot?.querySelectorAll("kv-toggle") ?? [])];
	toggles[1]?.click();
	await frames();
	// The field was given as the number 2 and is told as a string.
	expect(heard).toEqual(["2"]);
	expect(toggles.map(({ checked }) => checked)).toEqual([false, true]);
});

test("radio buttons in a group are one stop for the keyboard, and arrows choose among them", async () => {
	const box = await place(
		`<div><div role="radiogroup" aria-label="Entry fee">
			${["1", "2", "3", "4"].map((name) => `<kv-toggle type="radio" name="${name}">${name}</kv-toggle>`).join("")}
		</div><button>After</button></div>`,
	);
	const toggles = [...box.querySelectorAll<Toggle>("kv-toggle")];
	const [first, second, third, fourth] = toggles as [
		Toggle,
		Toggle,
		Toggle,
		Toggle,
	];
	// Plays the host's part: the radio buttons share one tab stop but don't uncheck each other.
	box.addEventListener("toggle", ({ target }) => {
		for (const toggle of toggles) toggle.checked = toggle === target;
	});
	third.disabled = true;
	await frames();
	// Tab stops are settled in a microtask after a change, so the focus is read only after a wait.
	const focused = async (keys: string) => {
		await userEvent.keyboard(keys);
		await frames();
		return document.activeElement?.textContent;
	};
	// With none chosen, the first enabled button is the stop.
	expect(await focused("{Tab}")).toBe("1");
	expect(await focused("{Tab}")).toBe("After");
	expect(await focused("{Shift>}{Tab}{/Shift}")).toBe("1");
	// Right leads from 1 to 2, and Down passes over the disabled 3 to 4.
	expect(await focused("{ArrowRight}{ArrowDown}")).toBe("4");
	expect(toggles.filter(({ checked }) => checked)).toEqual([fourth]);
	// Among the enabled 1, 2 and 4 the arrows go round: Right from 4 to 1, Left back to 4, Up to
	// 2.
	expect(await focused("{ArrowRight}{ArrowLeft}{ArrowUp}")).toBe("2");
	expect(await focused("{Tab}")).toBe("After");
	// The chosen button was the only stop. Its removal settles the group again; otherwise the rest
	// would keep a `tabIndex` of -1 and Tab would pass them by.
	second.remove();
	await frames();
	expect(await focused("{Shift>}{Tab}{/Shift}")).toBe("1");
	// Focus that arrives by Tab chooses nothing; only arrows and presses do.
	expect(first.checked).toBe(false);
	await expectAccessible(box);
});

test("a switch starts on its left side and flips", async () => {
	const element = await place(
		`<kv-switch left="List" right="Field"></kv-switch>`,
	);
	const heard = hear(element, "valueChanged", "value");
	element.click();
	element.focus();
	await userEvent.keyboard(" ");
	expect(heard).toEqual([1, 0]);
	await expectAccessible(element);
});

test("the pager stays within its pages", async () => {
	await useTexts({ pagination: { page: "Page" } });
	const pager = await place<Pagination>(
		`<kv-pagination current="5" size="15" total="100"></kv-pagination>`,
	);
	const heard = hear(pager, "currentChanged", "current");
	const press = (index: number) =>
		pager.shadowRoot?.querySelectorAll("button")[index]?.click();
	// `current` counts from 0, so 5 is shown as page 6; 100 items at 15 a page make 7.
	expect(pager.shadowRoot?.querySelector(".page")?.textContent).toBe(
		"Page 6/7",
	);
	// Button 3 leads to the last page, 6, and button 0 to the first. Buttons 2 and 1 then have
	// nowhere to go, and the same number is told again.
	for (const index of [3, 2, 0, 1]) press(index);
	expect(heard).toEqual([6, 6, 0, 0]);
});

// A single page shows no text at all. For a size of 0 the results are those of 15 a page: 40 items
// make 3 pages.
test.each([
	[15, 15, undefined],
	[15, 16, "Page 1/2"],
	[0, 40, "Page 1/3"],
	[0, 15, undefined],
])("a pager of %i a page for %i items", async (size, total, text) => {
	await useTexts({ pagination: { page: "Page" } });
	const pager = await place(
		`<kv-pagination size="${size}" total="${total}"></kv-pagination>`,
	);
	expect(pager.shadowRoot?.querySelector(".page")?.textContent).toBe(text);
});

test("tabs are pressed, or followed, by the keyboard", async () => {
	const tabs = await place(
		`<kv-tabs><kv-tab active>One</kv-tab><kv-tab href="#two">Two</kv-tab></kv-tabs>`,
	);
	// Heard on the strip, so the events have to bubble up from the tabs.
	const heard = hear(tabs, "click:button", "type");
	await userEvent.tab();
	await userEvent.keyboard("{Enter}");
	await userEvent.tab();
	// Here Enter follows the link inside, whose click bubbles to the tab; the first tab turned the
	// key into a click itself.
	await userEvent.keyboard("{Enter}");
	expect(heard).toHaveLength(2);
	await expectAccessible(tabs);
});
