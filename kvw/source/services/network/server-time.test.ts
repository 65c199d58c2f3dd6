/*
 * Checks how the difference between the server's clock and the device's is learned and kept. Date
 * is faked where exact numbers matter, and a mocked answer moves it on by four seconds to play a
 * slow network. The difference is module state that the tests share, so it goes back to 0 after
 * each one.
 */
import { afterEach, expect, test, vi } from "vitest";
import http from "../http";
import { askServerTime, learnServerTime, serverNow } from "./server-time";

const HOUR = 3_600_000;
const ahead = () => serverNow() - Date.now();

afterEach(() => {
	// Has to come before the real clock is back: while a faked one stands still, both bounds are
	// exactly 0.
	learnServerTime(Date.now(), Date.now());
	vi.useRealTimers();
	vi.restoreAllMocks();
});

test("an answer that was long on its way corrects no clock that is right, and one that is wrong", async () => {
	vi.useFakeTimers({ toFake: ["Date"], now: new Date("2026-05-01T10:00:00Z") });
	const get = vi.spyOn(http, "get");
	const answerAfter = (time: string) => async () => {
		vi.setSystemTime(Date.now() + 4000);
		return { time };
	};
	// Asked at 10:00:00 and there at 10:00:04, this answer allows a difference from -2500 to 1500
	// ms, so 0 stays.
	get.mockImplementation(answerAfter("2026-05-01T10:00:01.500Z"));
	await Promise.all([askServerTime(), askServerTime()]);
	expect(get).toHaveBeenCalledOnce();
	expect(ahead()).toBe(0);
	// Without a zone, and two hours away.
	get.mockImplementation(answerAfter("2026-05-01T08:00:06"));
	await askServerTime();
	expect(ahead()).toBeGreaterThanOrEqual(-2 * HOUR - 2000);
	expect(ahead()).toBeLessThanOrEqual(-2 * HOUR + 2000);
	get.mockResolvedValue({ time: "soon" });
	const before = ahead();
	await askServerTime();
	expect(ahead()).toBe(before);
});

test("a time in whole seconds leaves a finer one alone", () => {
	vi.useFakeTimers({ toFake: ["Date"], now: 10_900 });
	learnServerTime(10_000, 10_900, 1000);
	expect(ahead()).toBe(0);
	// The bounds are -5900 and 5000 + 1000 - 10,900 = -4900; the one nearer to 0 is taken.
	learnServerTime(5000, 10_900, 1000);
	expect(ahead()).toBe(-4900);
});

test("a damaged difference in storage counts as none", async () => {
	vi.stubGlobal("localStorage", { getItem: () => "soon" });
	// The stored difference is read as the module loads, so only a fresh import meets the stub.
	vi.resetModules();
	const fresh = await import("./server-time");
	vi.unstubAllGlobals();
	expect(Math.abs(fresh.serverNow() - Date.now())).toBeLessThan(HOUR);
});
