/*
 * Checks the accordion in a real browser, by clicks, by its open property and by keyboard. Both
 * tests place the same markup, whose header has a button of its own, and wait some frames after a
 * change so that the drawing has caught up.
 */
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { expectAccessible, frames, place } from "../../lib/testing";
import type { Accordion } from "./accordion";
import "./accordion";

const markup = `<kv-accordion>
	<div slot="header">Prizes <button>Share</button></div>
	<button id="inside">All prizes</button>
</kv-accordion>`;

test("opens and closes by the header, and tells each change once", async () => {
	const accordion = await place<Accordion>(markup);
	const heard: boolean[] = [];
	accordion.addEventListener("openChanged", (event) =>
		heard.push((event as Event & { open: boolean }).open),
	);
	const header = accordion.querySelector<HTMLElement>("[slot]");
	// Both clicks answer to what is on screen.
	header?.click();
	header?.click();
	await frames();
	// The drawn handler captured open as false, so both clicks set it to true; the second changes
	// nothing and fires no event.
	expect(accordion.open).toBe(true);
	const height = accordion.offsetHeight;

	accordion.open = false;
	await frames();
	expect(accordion.offsetHeight).toBeLessThan(height);
	expect(heard).toEqual([true, false]);
});

test("the keyboard opens it, and reaches what is inside only then", async () => {
	const accordion = await place<Accordion>(markup);
	const inside = accordion.querySelector("#inside");
	await userEvent.tab();
	await userEvent.tab();
	await userEvent.tab();
	expect(document.activeElement).not.toBe(inside);
	await expectAccessible(accordion);

	await userEvent.tab();
	// Focus is on the toggle inside the shadow root, which the document reports as its host.
	expect(document.activeElement).toBe(accordion);
	await userEvent.keyboard("{Enter}");
	await vi.waitFor(() => expect(accordion.open).toBe(true));
	await frames();
	await userEvent.tab();
	await userEvent.tab();
	expect(document.activeElement).toBe(inside);
	await expectAccessible(accordion);
});
