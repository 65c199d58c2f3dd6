/*
 * Measures through the browser's devtools protocol what a fling over 2000 rows costs the page.
 * Counters are read before and after one touch gesture and only their differences are judged, so
 * the work of building the list must be over first. Emulated touch and a slowed processor stand
 * for the phone, and are undone when the test ends.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { cdp, page } from "vitest/browser";
import { frames, place } from "../../lib/testing";
import { touch } from "../../lib/testing/touch";
import type { Scroll } from "./scroll";
import "../button/button";
import "./scroll";

const rows = [...Array(2000).keys()].map(
	(index) => `<div style="display:flex;align-items:center;gap:8px">
		<span style="flex:1">Player ${index}</span><b>${index / 10}</b>
		<kv-button style="--button-height:44px">Pick</kv-button></div>`,
);

const devtools = cdp();

async function setPhone(enabled: boolean) {
	// A rate of 4 makes the processor four times slower; 1 is full speed again.
	const rate = enabled ? 4 : 1;
	await devtools.send("Emulation.setTouchEmulationEnabled", { enabled });
	await devtools.send("Emulation.setCPUThrottlingRate", { rate });
	// The processor's own time, whatever else the machine does.
	await devtools.send("Performance.enable", { timeDomain: "threadTicks" });
}

/** What the page has done so far; the time in ms. */
async function work() {
	const { metrics } = await devtools.send("Performance.getMetrics");
	// A metric that is missing becomes NaN, which fails every `toBeLessThan`, so nothing passes
	// unmeasured.
	const value = (name: string) =>
		metrics.find((metric) => metric.name === name)?.value ?? Number.NaN;
	return {
		layouts: value("LayoutCount"),
		styles: value("RecalcStyleCount"),
		time: value("TaskDuration") * 1000,
	};
}

test("a long list flings on a slow phone without work for the page, which hears each tap after it", {
	timeout: 60_000,
}, async () => {
	await page.viewport(390, 700);
	const list = await place<Scroll>(
		`<i-scroll direction="vertical" style="position:fixed;inset:0">${rows.join("")}</i-scroll>`,
	);
	let taps = 0;
	list.addEventListener("click", () => taps++);
	await setPhone(true);
	onTestFinished(() => setPhone(false));

	// Two thousand rows take their time on a busy machine.
	await vi.waitFor(async () => {
		const { time } = await work();
		await frames(10);
		expect((await work()).time - time).toBeLessThan(50);
	});

	const before = await work();
	const start = performance.now();
	// Listens before the touch, so that the end of the fling can't be missed.
	const end = new Promise((resolve) =>
		list.addEventListener("scrollEnd", resolve, { once: true }),
	);
	await touch(650, 600, 550, 500, 450, 400, 350, 300);
	await end;
	const time = performance.now() - start;
	const after = await work();

	// The finger itself moved by 350.
	expect(list.iscroll?.y).toBeLessThan(-1000);
	expect(after.layouts - before.layouts).toBeLessThan(3);
	expect(after.styles - before.styles).toBeLessThan(3);
	// The share of the elapsed time spent on work: a fling of 2000 ms may cost less than 1000 ms.
	expect((after.time - before.time) / time).toBeLessThan(0.5);

	for (const y of [100, 300, 500]) await touch(y);
	await vi.waitFor(() => expect(taps).toBe(3));
});
