/*
 * Checks at which moments `keepTrying` asks, on a fake clock and with `Math.random` fixed at
 * either end of its range.
 */
import { afterEach, expect, test, vi } from "vitest";
import { keepTrying } from "./keep-trying";

afterEach(() => {
	vi.useRealTimers();
	vi.restoreAllMocks();
});

// The waits are 5, 10, 20, 30 and 30 seconds. Share 0 halves them, which gives 2.5, then 2.5 + 5 =
// 7.5, and so on; share 1 keeps them whole.
test.each([
	{ share: 0, moments: [0, 2.5, 7.5, 17.5, 32.5, 47.5] },
	{ share: 1, moments: [0, 5, 15, 35, 65, 95] },
])(
	"a page whose share is $share asks at the seconds $moments",
	async ({ share, moments }) => {
		vi.useFakeTimers({ now: 0 });
		vi.spyOn(Math, "random").mockReturnValue(share);
		const asked: number[] = [];
		const failed = vi.fn();
		const answer = keepTrying(async () => {
			asked.push(Date.now() / 1000);
			if (asked.length < moments.length) throw "down";
			return "here";
		}, failed);
		await vi.advanceTimersByTimeAsync(100_000);
		expect(await answer).toBe("here");
		expect(asked).toEqual(moments);
		expect(failed).toHaveBeenCalledTimes(moments.length - 1);
	},
);
