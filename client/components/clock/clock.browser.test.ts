/*
 * Checks that the clock takes over the server's time, and that attaching it again leaves one
 * interval running. Just Date is faked and stands still, so the expected text can't move on during
 * the wait.
 */
import { expect, test, vi } from "vitest";
import { server } from "../../../kvw/source/lib/model/testing";
import { frames, place } from "../../../kvw/source/lib/testing";
import dates from "../../../kvw/source/services/texts/dates";
import type { Clock } from "./clock.component";
import "./clock.component";

const now = (ahead = 0) => dates(Date.now() + ahead).format("LTS");

test("the clock runs with the server's, and has one ticker however often it is attached", async () => {
	vi.useFakeTimers({ toFake: ["Date"], now: new Date(2026, 4, 1, 12, 0, 0) });
	// The first request fails, so the clock has to show the machine's own time.
	server.reply = () => new Response("{}", { status: 500 });
	const clock = await place<Clock>("<qlo-clock></qlo-clock>");
	const text = () => clock.shadowRoot?.textContent;
	await frames();
	expect(text()).toBe(now());

	// A time without a zone is in UTC.
	const ahead = new Date(Date.now() + 90_000).toISOString().slice(0, -1);
	server.reply = () => ({ time: ahead });
	const start = vi.spyOn(globalThis, "setInterval");
	const stop = vi.spyOn(globalThis, "clearInterval");
	const parent = clock.parentElement;
	clock.remove();
	parent?.append(clock);
	// Date stands at 12:00:00 and the server is 90,000 ms ahead, so this is 12:01:30.
	await expect.poll(text).toBe(now(90_000));
	// The spies came after the first attach: the removal clears that interval and the second
	// attach starts another.
	expect([start.mock.calls.length, stop.mock.calls.length]).toEqual([1, 1]);
	vi.useRealTimers();
});
