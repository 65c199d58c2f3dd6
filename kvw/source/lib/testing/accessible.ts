import axe from "axe-core";
import { expect } from "vitest";

/** Fails when axe finds a serious fault in what stands inside the element, shadow roots included. */
export async function expectAccessible(
	element: Element = document.body,
): Promise<void> {
	const { violations } = await axe.run(element, {
		resultTypes: ["violations"],
		// Rules for whole pages say nothing about a part of one.
		rules: { region: { enabled: false } },
	});
	const serious = violations
		.filter(({ impact }) => impact === "serious" || impact === "critical")
		.map(({ id, nodes }) => `${id}: ${nodes.map((node) => node.html)}`);
	expect(serious).toEqual([]);
}
