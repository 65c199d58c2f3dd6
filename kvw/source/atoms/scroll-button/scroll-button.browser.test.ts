import { afterEach, expect, test } from "vitest";
import { page } from "vitest/browser";
import { frames, place } from "../../lib/testing";
import "./scroll-button";

afterEach(() => page.viewport(1280, 800));

test("shows on the way up, on small screens alone", async () => {
	await page.viewport(390, 800);
	const box = await place(
		`<div style="height: 5000px"><kv-scroll-button></kv-scroll-button></div>`,
	);
	const element = box.firstElementChild as Element;
	const button = () =>
		element.shadowRoot?.querySelector<HTMLElement>("button") as HTMLElement;
	const scroll = async (top: number) => {
		window.scrollTo({ top, behavior: "instant" });
		await frames(3);
		return button().offsetWidth > 0;
	};
	expect(await scroll(2000)).toBe(false);
	expect(await scroll(1500)).toBe(true);
	// What is below it must not shine through.
	expect(getComputedStyle(button()).backgroundColor).not.toBe(
		"rgba(0, 0, 0, 0)",
	);
	expect(await scroll(1600)).toBe(false);
	element.remove();
	box.append(element);
	await frames();
	expect(await scroll(1200)).toBe(true);
	button().click();
	await frames(3);
	expect([window.scrollY, button().offsetWidth]).toEqual([0, 0]);
	await page.viewport(1280, 800);
	await scroll(1000);
	expect(await scroll(500)).toBe(false);
});
