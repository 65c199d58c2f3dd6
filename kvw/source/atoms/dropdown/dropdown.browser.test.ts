/*
 * Runs kv-dropdown in a real browser and checks what a user gets: where the panel opens, what
 * closes it, where the focus goes and whether the page behind is held still. Each test places
 * fresh markup, opens it by a click on the header or by keyboard, then measures the panel in the
 * shadow root. The window's width decides between the two forms of the panel, so the wide one is
 * set before each test and the narrow group sets its own after that.
 */
import { beforeEach, describe, expect, onTestFinished, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import type { Dropdown } from "./dropdown";
import "../link/link";
import "../toggle/toggle";
import "./dropdown";

beforeEach(async () => {
	await page.viewport(1280, 800);
	await useTexts({ dropdown: { select: "Choose", show: "Show", close: "X" } });
});

const find = (dropdown: Element, selector: string) =>
	dropdown.shadowRoot?.querySelector(selector) as HTMLElement;

/**
 * Asks whether the panel is really drawn, which the open attribute alone wouldn't prove.
 */
const isShown = (dropdown: Element) =>
	find(dropdown, ".list").checkVisibility();

/**
 * The component draws and moves the focus after the click, so every check has to wait for the
 * frames.
 */
async function press(element: Element) {
	(element as HTMLElement).click();
	await frames();
}

const menu = `<kv-dropdown label="Status">
	<button>Open</button><kv-link href="#ended">Ended</kv-link>
</kv-dropdown>`;

const filter = `<kv-dropdown label="Status" keep-open>
	<kv-toggle>Open</kv-toggle><kv-toggle>Ended</kv-toggle>
</kv-dropdown>`;

// The window is 800 px high. At 700 half of the rest is (800 - 700) / 2 = 50, under the 80 px that
// opening downwards needs, so the panel goes up and gets 800 / 2 = 400. At 400 the half is 200,
// which is enough. The content is 2000 px high so that the limit, not the text, sets the height.
test.each([
	[700, "up", 400],
	[400, "down", 200],
])(
	"a header %i px down the window opens its panel %swards, %i px high",
	async (top, direction, height) => {
		const dropdown = await place<Dropdown>(
			`<kv-dropdown label="Round" style="position:fixed;top:${top}px"><p style="height:2000px">All</p></kv-dropdown>`,
		);
		await press(find(dropdown, ".selected"));
		const header = find(dropdown, ".selected").getBoundingClientRect();
		const panel = find(dropdown, ".list").getBoundingClientRect();
		expect(find(dropdown, ".dropdwon-content").offsetHeight).toBe(height);
		if (direction === "up")
			expect(panel.bottom).toBeLessThanOrEqual(header.top);
		else expect(panel.top).toBeGreaterThanOrEqual(header.bottom);
	},
);

test("of two only one is open, and a choice or a click elsewhere closes it", async () => {
	const box = await place(`<div>${menu}${menu}</div>`);
	const [first, second] = box.children as unknown as Dropdown[];
	const states = () => [first, second].map((each) => isShown(each as Dropdown));
	await press(find(first as Dropdown, ".selected"));
	expect(states()).toEqual([true, false]);
	// This click lies outside the first drop-down, whose listener on the document closes it while
	// the second one opens.
	await press(find(second as Dropdown, ".selected"));
	expect(states()).toEqual([false, true]);
	await press(second?.querySelector("button") as Element);
	expect(states()).toEqual([false, false]);

	await press(find(second as Dropdown, ".selected"));
	// A link keeps its click to itself.
	const link = second?.querySelector("kv-link") as Element;
	// Keeps the test page from moving to "#ended".
	link.addEventListener("click", (event) => event.preventDefault());
	// The native link stands in the shadow root of kv-link. Its click is heard only because the
	// drop-down listens on the document in the capture phase.
	await press(find(link, "a"));
	expect(states()).toEqual([false, false]);

	await press(find(second as Dropdown, ".selected"));
	await press(document.body);
	expect(states()).toEqual([false, false]);
});

test("a filter stays open while its boxes are ticked", async () => {
	const dropdown = await place<Dropdown>(filter);
	await press(find(dropdown, ".selected"));
	// With keep-open a click inside the panel is kept, while the later one on the body counts as
	// beside it.
	for (const toggle of dropdown.querySelectorAll("kv-toggle"))
		await press(toggle);
	expect(isShown(dropdown)).toBe(true);
	expect(dropdown.querySelectorAll("[checked]")).toHaveLength(2);
	await press(document.body);
	expect(isShown(dropdown)).toBe(false);
});

describe("on a narrow screen", () => {
	// 700 is below the 736 px up to which the panel is a layer over the screen.
	beforeEach(() => page.viewport(700, 800));

	test.each([".heading button", ".save-mobile"])(
		"the panel covers the window, whatever moves the page, until %s is pressed",
		async (way) => {
			// A transformed parent becomes the frame of reference for fixed children and its
			// overflow cuts them off, so only the browser's top layer can still reach all four
			// edges of the window.
			const box = await place(
				`<div style="transform:translateX(-300px);overflow:hidden">${filter}</div>`,
			);
			const dropdown = box.firstElementChild as Dropdown;
			await press(find(dropdown, ".selected"));
			const { x, y, width, height } = find(
				dropdown,
				".list",
			).getBoundingClientRect();
			expect([x, y, width, height]).toEqual([0, 0, 700, 800]);
			expect(find(dropdown, ".heading").textContent).toBe("Choose");
			expect(document.body.style.position).toBe("fixed");
			await expectAccessible(dropdown);

			await press(find(dropdown, way));
			expect(isShown(dropdown)).toBe(false);
			expect(document.body.style.position).toBe("");
		},
	);

	test("a browser without a top layer keeps the page still, too", async () => {
		// Stands in for a browser without popovers: the component skips the missing method but
		// still opens its layer, which is what holds the body.
		const { togglePopover } = HTMLElement.prototype;
		Reflect.deleteProperty(HTMLElement.prototype, "togglePopover");
		// The prototype is shared by the whole page, so it has to be put back even when the test
		// fails.
		onTestFinished(() => {
			HTMLElement.prototype.togglePopover = togglePopover;
		});
		const dropdown = await place<Dropdown>(filter);
		await press(find(dropdown, ".selected"));
		expect(isShown(dropdown)).toBe(true);
		expect(document.body.style.position).toBe("fixed");
		await press(find(dropdown, ".heading button"));
		expect(document.body.style.position).toBe("");
	});

	test("a window that grows turns the layer into a panel", async () => {
		const dropdown = await place<Dropdown>(filter);
		await press(find(dropdown, ".selected"));
		await page.viewport(1280, 800);
		// The media query tells of its change some time after the resize, hence the waiting.
		await vi.waitFor(() => expect(document.body.style.position).toBe(""));
		expect(find(dropdown, ".list").offsetWidth).toBeLessThan(400);
	});

	test("one that leaves the page frees it", async () => {
		const dropdown = await place<Dropdown>(filter);
		await press(find(dropdown, ".selected"));
		// Taken out while open, with neither a click nor close() before it.
		dropdown.remove();
		await frames();
		expect(document.body.style.position).toBe("");
	});
});

describe("by keyboard", () => {
	test("it opens, is walked through, and gives the focus back", async () => {
		const box = await place(`<div>${menu}<input aria-label="Next"></div>`);
		const dropdown = box.firstElementChild as Dropdown;
		const chosen = vi.fn();
		dropdown.querySelector("button")?.addEventListener("click", chosen);
		// Tab reaches the visually hidden button in the header; Enter clicks it, and the click
		// bubbles to the header, which toggles.
		await userEvent.tab();
		await userEvent.keyboard("{Enter}");
		await frames();
		expect(isShown(dropdown)).toBe(true);
		await expectAccessible(dropdown);
		const heard: string[] = [];
		for (const name of ["scroll:up", "scroll:down"] as const)
			dropdown.addEventListener(name, ({ type }) => heard.push(type));
		// Nothing in the panel has the focus yet, so the first press goes from index -1 to 0, the
		// button, and the second to 1, the link. The Up that follows leads back to the button,
		// which Enter then clicks.
		await userEvent.keyboard("{ArrowDown}{ArrowDown}");
		expect(document.activeElement?.localName).toBe("kv-link");
		await userEvent.keyboard("{ArrowUp}{Enter}");
		expect(heard).toEqual(["scroll:up", "scroll:up", "scroll:down"]);
		expect(chosen).toHaveBeenCalledOnce();
		await frames();
		expect(isShown(dropdown)).toBe(false);
		// The button in the header has the focus; from outside a shadow root the document names
		// its host.
		expect(document.activeElement).toBe(dropdown);
	});

	test("the arrows walk through what a press beside its button has opened", async () => {
		const dropdown = await place<Dropdown>(menu);
		// A scripted click moves no focus, so the arrow arrives only because toggle() focuses the
		// header's button.
		await press(find(dropdown, ".selected"));
		await userEvent.keyboard("{ArrowDown}");
		expect(document.activeElement?.textContent).toBe("Open");
	});

	test("Escape closes it alone, and the focus going elsewhere too", async () => {
		const box = await place(`<div>${menu}<input aria-label="Next"></div>`);
		const dropdown = box.firstElementChild as Dropdown;
		// The window hears the key after the drop-down, so it can see that Escape was already
		// claimed and leave its own overlays open.
		const escaped = vi.fn((event: Event) => event.defaultPrevented);
		addEventListener("keydown", escaped, { once: true });
		await press(find(dropdown, ".selected"));
		dropdown.querySelector("button")?.focus();
		await userEvent.keyboard("{Escape}");
		await frames();
		expect(escaped).toHaveReturnedWith(true);
		expect(isShown(dropdown)).toBe(false);

		await press(find(dropdown, ".selected"));
		box.querySelector("input")?.focus();
		// The drop-down looks at the focus in a timeout after focusout, not during the event.
		await vi.waitFor(() => expect(isShown(dropdown)).toBe(false));
	});
});
