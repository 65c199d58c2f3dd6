import axe from "axe-core";
import { expect } from "vitest";
import { cdp } from "vitest/browser";
import { frames } from "./place";

/** Ends what moves, or lets it move again: a colour that fades has another contrast halfway. */
async function still(isStill: boolean): Promise<void> {
	const value = isStill ? "reduce" : "";
	await cdp().send("Emulation.setEmulatedMedia", {
		features: [{ name: "prefers-reduced-motion", value }],
	});
	await frames();
}

/** Fails when axe finds a serious fault in what stands inside the element, shadow roots included. */
export async function expectAccessible(
	element: Element = document.body,
): Promise<void> {
	await still(true);
	const { violations } = await axe.run(element, {
		resultTypes: ["violations"],
		// Rules for whole pages say nothing about a part of one.
		rules: { region: { enabled: false } },
	});
	await still(false);
	const serious = violations
		.filter(({ impact }) => impact === "serious" || impact === "critical")
		.map(({ id, nodes }) => `${id}: ${nodes.map((node) => node.html)}`);
	expect(serious).toEqual([]);
}
