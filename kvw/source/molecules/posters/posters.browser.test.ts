/*
 * Runs the banner strip in a real browser with `Banner.load` replaced, so each test decides what
 * the strip receives. A test sets the answer first, then places the strip and looks at its links
 * or timers. Window width matters throughout, since the strip turns only on phones.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import type { Answer } from "../../lib/model";
import { frames, place } from "../../lib/testing";
import { Banner } from "../../models/banner";
import { config } from "../../services/config";
import emitter from "../../services/emitter";
import type { Posters } from "./posters";
import "./posters";

const load = vi.spyOn(Banner, "load");

beforeEach(() => page.viewport(390, 800));
// Fake timers and the narrow window would otherwise stay for the tests that follow.
afterEach(() => {
	vi.useRealTimers();
	return page.viewport(1280, 800);
});

/**
 * Ids come from the position in the list, unless the fields bring their own.
 */
const show = (banners: object[]) =>
	load.mockResolvedValue({
		banners: banners.map((fields, id) => Banner.create({ id, ...fields })),
	} as Answer);

async function placeStrip(looks = `interval="3000"`): Promise<Posters> {
	const strip = await place<Posters>(
		`<kv-posters name="kv-tournaments" ${looks}></kv-posters>`,
	);
	await frames(3);
	return strip;
}

const links = (strip: Element) => [
	...(strip.shadowRoot?.querySelectorAll("kv-link") ?? []),
];

test("shows the banners in their order, with addresses that are safe", async () => {
	show([
		{ priority: 3, url: "javascript:alert(1)" },
		{ priority: 1, url: "/tournaments" },
		{ priority: 2, url: "https://example.com/", target: "true" },
		{ priority: 2, url: "data:text/html,x", target: "yes" },
	]);
	const strip = await placeStrip();
	expect(load).toHaveBeenLastCalledWith({
		tab: "active",
		component: "kv-tournaments",
	});
	// Sorted by priority the order is 1, 2, 2, 3, and the two equal ones keep the order they came
	// in. Only the target "true" opens a new window; "yes" counts for nothing.
	expect(
		links(strip).map((link) => [link.label, link.href, link.target]),
	).toEqual([
		["banner1", "/tournaments", undefined],
		["banner2", "https://example.com/", "_blank"],
		["banner3", undefined, undefined],
		["banner4", undefined, undefined],
	]);
});

test("what an outage has kept away comes with the connection", async () => {
	config.spreadSeconds = 0;
	load.mockRejectedValue(new Error("server.failed"));
	const strip = await placeStrip();
	// The new answer must be in place before the event that makes the strip load again.
	show([{}]);
	emitter.emit("socket:return");
	await vi.waitFor(() => expect(links(strip)).toHaveLength(1));
});

test("on phones one follows the other, with one timer however often it comes back", async () => {
	// Only intervals are faked, so that waiting for frames still works.
	vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] });
	show([{ priority: 1 }, { priority: 2 }, { priority: 3 }]);
	const strip = await placeStrip();
	const parent = strip.parentElement;
	strip.remove();
	expect(vi.getTimerCount()).toBe(0);
	parent?.append(strip);
	await frames(3);
	const next = vi.spyOn(strip, "next");
	// 9000 ms at 3000 ms a turn make three calls; a timer left from before the removal would add
	// more.
	vi.advanceTimersByTime(9000);
	expect(next).toHaveBeenCalledTimes(3);
});

// The first three rows each break one condition for turning: more than one banner, an interval, a
// narrow window.
test.each([
	["one banner", [{}], `interval="3000"`, 390],
	["no interval", [{}, {}], "", 390],
	["a wide window", [{}, {}], `interval="3000"`, 1280],
	["no banner", [], `interval="3000"`, 390],
])("nothing turns with %s", async (_, banners, looks, width) => {
	await page.viewport(width, 800);
	vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] });
	show(banners);
	const strip = await placeStrip(looks);
	expect(vi.getTimerCount()).toBe(0);
	expect(links(strip)).toHaveLength(banners.length);
});
