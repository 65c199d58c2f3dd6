import axe from "axe-core";
import { expect, onTestFinished } from "vitest";
import { cdp } from "vitest/browser";
import { frames } from "./place";

/** Whether what moves is there at once: a colour that fades has another contrast halfway. */
async function still(isStill: boolean): Promise<void> {
	const value = isStill ? "reduce" : "";
	await cdp().send("Emulation.setEmulatedMedia", {
		features: [{ name: "prefers-reduced-motion", value }],
	});
}

/**
 * Fails when axe finds a serious fault in what stands inside the element, shadow roots included. It
 * looks for all that it knows, or only for the rules that are named. Nothing moves until the test ends.
 */
export async function expectAccessible(
	element: Element = document.body,
	only?: string[],
): Promise<void> {
	onTestFinished(() => still(false));
	await still(true);
	await frames();
	const { violations } = await axe.run(element, {
		resultTypes: ["violations"],
		// No rule needs the style sheets by themselves.
		preload: false,
		// Rules for whole pages say nothing about a part of one.
		...(only ? { runOnly: only } : { rules: { region: { enabled: false } } }),
	});
	const serious = violations
		.filter(({ impact }) => impact === "serious" || impact === "critical")
		.map(({ id, nodes }) => `${id}: ${nodes.map((node) => node.html)}`);
	expect(serious).toEqual([]);
}
