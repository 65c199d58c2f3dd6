/*
 * Tests a carousel in a real browser, from its rendered indicators to the scroller's position.
 * Each test places a fresh element with texts of its own, acts on it by clicks, keys or new
 * children, and then waits for what follows. The carousel is 300 px wide and so is each slide, so
 * page n, counted from 0, rests at x = -300 * n.
 */
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import type { Carousel } from "./carousel";
import "./carousel";

const slide = `<a href="#slide" style="width:100%;height:100px">Slide</a>`;

async function carousel(slides: number, attributes = "") {
	await useTexts({
		carousels: { previous: "Previous", next: "Next", page: "Page {page}" },
	});
	const element = await place<Carousel>(
		`<kv-carousel ${attributes} style="width:300px">${slide.repeat(slides)}</kv-carousel>`,
	);
	await frames();
	return element;
}

const buttons = (element: Carousel, name: string) => [
	...(element.shadowRoot?.querySelectorAll<HTMLElement>(`.${name}`) ?? []),
];
/**
 * Gives the numbers as shown, with a star after the active one: "2*" is page 2 being current.
 */
const indicators = (element: Carousel) =>
	buttons(element, "indicator").map(
		({ textContent, classList }) =>
			textContent + (classList.contains("active") ? "*" : ""),
	);

// There is one indicator fewer than there are pages, so 4 slides show 1 to 3 and a single slide
// shows none.
test.each([
	[1, []],
	[2, ["1*"]],
	[4, ["1*", "2", "3"]],
])("%i slides have the indicators %j", async (slides, expected) => {
	const element = await carousel(slides);
	expect(element.pages).toHaveLength(slides);
	expect(indicators(element)).toEqual(expected);
});

test("arrows and indicators turn the pages, also when they are pressed quickly", async () => {
	const element = await carousel(4);
	const [next] = buttons(element, "right");
	next?.click();
	// The second click comes while the first move may still be running; both have to count, which
	// leads to page index 2.
	next?.click();
	await frames();
	expect(indicators(element)).toEqual(["1", "2", "3*"]);
	// The indicators change at once but the slides move over time, so the position is polled, for
	// up to 2000 ms.
	await vi.waitFor(() => expect(element.iscroll?.x).toBe(-600), 2000);
	buttons(element, "indicator")[1]?.click();
	await vi.waitFor(() => expect(element.iscroll?.x).toBe(-300), 2000);
	expect(indicators(element)).toEqual(["1", "2*", "3"]);
	await expectAccessible(element);
});

test("the arrow keys turn the pages", async () => {
	const element = await carousel(3, "disabled");
	expect(indicators(element)).toEqual([]);
	// Keys go to the focused element, so the focus has to be inside the carousel first.
	(element.firstElementChild as HTMLElement).focus();
	await userEvent.keyboard("{ArrowRight}");
	await vi.waitFor(() => expect(element.iscroll?.x).toBe(-300), 2000);
});

// One slide has no indicator. The second makes two pages, so the star on "1" shows that the
// carousel noticed the new child and rendered again.
test("a slide that comes later is a page too", async () => {
	const element = await carousel(1);
	element.insertAdjacentHTML("beforeend", slide);
	await vi.waitFor(() => expect(indicators(element)).toEqual(["1*"]));
});
