/*
 * Runs the strip of combination numbers in a real browser, because its result is a matter of
 * layout: which cell stands in the middle. The tests change `points`, drag the scroller or press a
 * cell, then poll until the movement has ended.
 */
import { expect, test, vi } from "vitest";
import type { Scroll } from "../../atoms/scroll/scroll";
import { frames, place } from "../../lib/testing";
import type { PickemSystem } from "./pickem-system";
import "./pickem-system";

async function show(points: number) {
	const strip = await place<PickemSystem>(
		`<kv-pickem-system points="${points}" style="width:140px"></kv-pickem-system>`,
	);
	// The first scroll to the middle waits for a render, so one frame wouldn't do.
	await frames(4);
	const scroll = strip.shadowRoot?.querySelector("i-scroll") as Scroll;
	const cells = [...scroll.querySelectorAll<HTMLElement>("[value]")];
	/** The number in the middle of the strip. */
	const middle = () => {
		const { left, width } = strip.getBoundingClientRect();
		const isThere = (cell: Element) => {
			const box = cell.getBoundingClientRect();
			return Math.abs(box.left + box.width / 2 - left - width / 2) < 2;
		};
		// With no cell within two pixels of the middle this is NaN, which equals none of the
		// expected numbers.
		return Number(cells.find(isThere)?.textContent);
	};
	return { cells, middle, scroll, strip };
}

test("the strip follows the ticket, as far as it has the number", async () => {
	const { cells, middle, strip } = await show(6);
	// The last number is 3 to the power of 12, for the strip's 12 rows.
	expect([cells.length, cells.at(-1)?.textContent]).toEqual([91, "531441"]);
	expect(middle()).toBe(6);
	strip.points = 24;
	await expect.poll(middle, { timeout: 5000 }).toBe(24);
	await expect.poll(() => strip.autoScroll).toBe(false);
	// This is 3 to the power of 13 and not in the list, so no cell is found and the strip stays
	// where it was.
	strip.points = 1_594_323;
	await frames(4);
	expect(middle()).toBe(24);
});

test.each([
	["its start", 0, 1],
	["between two numbers", -105, 3],
	["its end", -9999, 531_441],
])("let go at %s, it comes to rest at a number", async (_, x, rest) => {
	const { middle, scroll, strip } = await show(24);
	await expect.poll(() => strip.autoScroll).toBe(false);
	// The spy comes after the strip has settled, so it doesn't count the scroll from the start.
	const snap = vi.spyOn(strip, "scrollToEl");
	scroll.iscroll?.grab();
	scroll.iscroll?.drag(x, 0);
	scroll.iscroll?.release();
	await expect.poll(middle, { timeout: 5000 }).toBe(rest);
	await expect.poll(() => strip.autoScroll).toBe(false);
	// Coming to rest ends a scroll as well; if that one weren't told apart by `autoScroll`, it
	// would start the next.
	expect(snap).toHaveBeenCalledTimes(1);
});

test("a pressed number is a limit, and moves nothing", async () => {
	const { cells, middle, strip } = await show(6);
	const cell = cells.find(({ textContent }) => textContent === "9");
	cell?.click();
	await frames();
	expect([strip.limitPoint, middle()]).toEqual([9, 6]);
	const colour = (element?: Element | null) =>
		element && getComputedStyle(element).color;
	const [before, after] = [
		cell?.previousElementSibling,
		cell?.nextElementSibling,
	];
	expect(colour(after)).not.toBe(colour(before));
});
