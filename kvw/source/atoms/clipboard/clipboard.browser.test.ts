/*
 * Tests that a press on the inner button copies the expected text once and marks the box for a
 * moment. The clipboard is mocked, so the real one stays untouched.
 */
import { expect, test, vi } from "vitest";
import { place } from "../../lib/testing";
import "./clipboard";

test.each([
	[
		`<kv-clipboard text="https://example.org/7">Invite</kv-clipboard>`,
		"https://example.org/7",
	],
	[`<kv-clipboard text="">KELVANE-7</kv-clipboard>`, "KELVANE-7"],
])("a press copies, and shows it for a moment: %s", async (markup, text) => {
	const write = vi.spyOn(navigator.clipboard, "writeText").mockResolvedValue();
	const box = await place(markup);
	box.shadowRoot?.querySelector("button")?.click();
	expect(write).toHaveBeenCalledExactlyOnceWith(text);
	// The class comes only after the awaited write and goes 250 ms later. Without this first wait,
	// the next one could pass before the class was ever set.
	await vi.waitFor(() => expect(box.className).toBe("copied"));
	await vi.waitFor(() => expect(box.className).toBe(""));
	write.mockRestore();
});
