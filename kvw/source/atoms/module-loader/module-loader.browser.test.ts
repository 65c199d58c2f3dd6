/*
 * Tests both ways in which a module is waited for: a loader placed by hand whose load fails once
 * and then succeeds, and moduleFor with a promise that never settles. The first runs on real time,
 * the second steps through the waiting with faked timers.
 */
import "../../lib/model/testing";
import { beforeAll, expect, onTestFinished, test, vi } from "vitest";
import failure from "../../../../sandbox/texts/en/failure.json";
import modal from "../../../../sandbox/texts/en/modal.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import moduleLoader, { moduleFor } from "./module-loader";

beforeAll(() => useTexts({ failure, modal }));

test("turns until the module is there, and offers to try again when it can't be had", async () => {
	vi.spyOn(console, "warn").mockImplementation(() => {});
	const load = vi.fn().mockRejectedValueOnce(new TypeError("Failed to fetch"));
	const loader = moduleLoader({ load });
	const find = (selector: string) =>
		loader.shadowRoot?.querySelector<HTMLElement>(selector);
	const box = await place("<div></div>");
	box.append(loader);
	await expect.poll(() => find("[role=alert]")?.textContent).toContain("again");
	await expectAccessible(loader);

	let arrive = () => {};
	// Held open until arrive is called, so that the turning sign can be seen between the press and
	// the module.
	load.mockReturnValueOnce(new Promise<void>((resolve) => (arrive = resolve)));
	find("kv-button")?.click();
	await frames();
	expect(find("kv-loader")).toBeTruthy();
	arrive();
	await expect.poll(() => loader.isConnected).toBe(false);
});

test("a press whose module never comes is answered after a moment, and led on in the end", async () => {
	// Only these two are faked, so animation frames still come.
	vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
	onTestFinished(() => void vi.useRealTimers());
	server.reply = () => new Response("<!doctype html>");
	moduleFor(() => new Promise(() => {}));
	const loader = () => document.querySelector("kv-module-loader")?.shadowRoot;
	// 1900 ms is short of the 2000 that moduleFor waits before it opens a dialog; the next 200
	// pass it.
	await vi.advanceTimersByTimeAsync(1900);
	expect(loader()).toBeUndefined();
	await vi.advanceTimersByTimeAsync(200);
	await frames();
	expect(loader()?.querySelector("kv-loader")).toBeTruthy();
	await vi.advanceTimersByTimeAsync(30_000);
	vi.useRealTimers();
	await expect
		.poll(() => loader()?.querySelector("kv-button")?.textContent)
		.toBe(failure.reload);
	// The promise of moduleFor never resolves here, so nothing else would close the dialog.
	document.querySelector("kv-modal")?.remove();
});
