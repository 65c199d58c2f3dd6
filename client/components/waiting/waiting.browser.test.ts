/*
 * Steps the bar through its 300 ms of patience with the real router and faked timeouts, from a
 * quick address to a slow one.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { frames, place } from "../../../kvw/source/lib/testing";
import urlRouter from "../../services/url-router";
import type { Waiting } from "./waiting.component";
import "./waiting.component";

const home = location.pathname + location.search;

test("the bar shows for an address that keeps people waiting, and for no other", async () => {
	// Only timeouts are faked, so promises and animation frames still run by themselves.
	vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
	onTestFinished(() => void vi.useRealTimers());
	let answer = () => {};
	const slow = new Promise<void>((resolve) => {
		answer = resolve;
	});
	urlRouter.route("/quick", () => {});
	urlRouter.route("/slow", () => slow);
	// Set before the start, so that the router begins at an address that answers at once.
	history.replaceState(null, "", "/quick");
	urlRouter.start();
	const bar = await place<Waiting>("<kv-waiting></kv-waiting>");
	const isShown = () =>
		Boolean(bar.shadowRoot?.querySelector("[role=progressbar]"));
	const pass = async (time: number) => {
		vi.advanceTimersByTime(time);
		await frames();
	};
	await pass(1000);
	expect(isShown()).toBe(false);
	urlRouter("/slow");
	await pass(200);
	expect(isShown()).toBe(false);
	// 200 ms stay below the patience of 300; with these it is 400, and the bar's timer has fired.
	await pass(200);
	expect(isShown()).toBe(true);
	answer();
	await expect.poll(isShown).toBe(false);
	urlRouter.stop();
	history.replaceState(null, "", home);
});
