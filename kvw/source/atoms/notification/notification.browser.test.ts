import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { isInView, place } from "../../lib/testing";
import { notify } from "../../services/overlays/notify";
import type { Notification } from "./notification";

test.each([360, 1280])(
	"a toast at %i px shows all of a long message, or lets it scroll",
	async (width) => {
		await page.viewport(width, 500);
		const toast = notify(`${"A long message. ".repeat(120)}${"x".repeat(200)}`);
		await expect
			.poll(() =>
				isInView(toast.shadowRoot?.querySelector(".kvs-notification")),
			)
			.toBe(true);
		const text = toast.shadowRoot?.querySelector(".kvs-notification_text");
		expect(text?.scrollHeight).toBeGreaterThan(text?.clientHeight ?? 0);
		expect(text?.scrollWidth).toBe(text?.clientWidth);
		toast.remove();
	},
);

test("the double click that brings a toast under the pointer leaves it there, and a press closes it", async () => {
	const toast = await place<Notification>(
		`<kv-notification level="static"><p style="height: 300px">No answer yet</p></kv-notification>`,
	);
	const button = document.createElement("button");
	button.textContent = "Yes";
	toast.replaceWith(button);
	button.addEventListener("click", () => button.replaceWith(toast));
	await userEvent.dblClick(button);
	expect([toast.isConnected, toast.isHiding]).toEqual([true, false]);
	await userEvent.click(toast, { position: { x: 100, y: 200 } });
	expect(toast.isHiding).toBe(true);
});
