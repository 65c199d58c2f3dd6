import { cdp } from "vitest/browser";

/** Touches the page at these heights, 10 ms apart, and lets go. */
export async function touch(...heights: number[]): Promise<void> {
	let timestamp = Date.now() / 1000;
	const send = (type: "touchStart" | "touchMove" | "touchEnd", y?: number) => {
		timestamp += 0.01;
		const touchPoints = y === undefined ? [] : [{ x: 350, y }];
		return cdp().send("Input.dispatchTouchEvent", {
			type,
			touchPoints,
			timestamp,
		});
	};
	await Promise.all([
		...heights.map((y, index) => send(index ? "touchMove" : "touchStart", y)),
		send("touchEnd"),
	]);
}
