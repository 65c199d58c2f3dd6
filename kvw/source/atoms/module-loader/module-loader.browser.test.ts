import { beforeAll, expect, test, vi } from "vitest";
import failure from "../../../../sandbox/texts/en/failure.json";
import modal from "../../../../sandbox/texts/en/modal.json";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import moduleLoader from "./module-loader";

beforeAll(() => useTexts({ failure, modal }));

test("turns until the module is there, and offers to try again when it can't be had", async () => {
	vi.spyOn(console, "warn").mockImplementation(() => {});
	const load = vi.fn().mockRejectedValueOnce(new TypeError("Failed to fetch"));
	const loader = moduleLoader({ load });
	const find = (selector: string) =>
		loader.shadowRoot?.querySelector<HTMLElement>(selector);
	const box = await place("<div></div>");
	box.append(loader);
	await expect.poll(() => find("[role=alert]")?.textContent).toContain("again");
	await expectAccessible(loader);

	let arrive = () => {};
	load.mockReturnValueOnce(new Promise<void>((resolve) => (arrive = resolve)));
	find("kv-button")?.click();
	await frames();
	expect(find("kv-loader")).toBeTruthy();
	arrive();
	await expect.poll(() => loader.isConnected).toBe(false);
});
