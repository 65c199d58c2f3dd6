/*
 * Keeps a loading area waiting for one promise that fails on command, and checks its spinner, its
 * flag and the single message on the bus.
 */
import { expect, onTestFinished, test } from "vitest";
import { frames, place } from "../../lib/testing";
import emitter from "../../services/emitter";
import type { Loading } from "./loading";
import "./loading";

test("shows its content when all loads have settled, failed ones too, and says so once", async () => {
	let announced = 0;
	const count = () => announced++;
	emitter.on("loading:loaded", count);
	onTestFinished(() => void emitter.off("loading:loaded", count));

	const area = await place<Loading>("<kv-loading>content</kv-loading>");
	let fail = (_error: Error) => {};
	area.pending.push(
		new Promise((_, reject) => {
			fail = reject;
		}),
	);
	// Longer than the area's first drawing with its pause of 10 ms, so it waits for the load by
	// now.
	await new Promise((resolve) => setTimeout(resolve, 60));
	expect(area.loaded).toBe(false);
	expect(area.shadowRoot?.querySelector("kv-loader")).not.toBeNull();

	// The area goes on as long as the list has entries, so a settled promise mustn't stay in it.
	area.pending = [];
	fail(new Error("down"));
	await expect.poll(() => area.loaded).toBe(true);
	await frames();
	expect(announced).toBe(1);
	expect(area.shadowRoot?.querySelector("kv-loader")).toBeNull();
});
