import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { isInView } from "../../lib/testing";
import { notify } from "../../services/overlays/notify";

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
