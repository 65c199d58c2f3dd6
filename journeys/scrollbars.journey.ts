import { findChromium } from "../scripts/chromium.mjs";
import { expect, test } from "./support/journey";

// As most mice have them: they take up room, which the page must not give away while something lies over it.
test.use({
	launchOptions: {
		executablePath: findChromium(),
		ignoreDefaultArgs: ["--hide-scrollbars"],
	},
});

test("the account's panel comes into sight beside a page with a scrollbar", async ({
	page,
	signIn,
}) => {
	await signIn("marcus@example.com");
	await page.goto("/tournaments");
	const room = () =>
		page.evaluate(() => innerWidth - document.documentElement.clientWidth);
	await expect.poll(room).toBeGreaterThan(0);
	const width = await room();
	await page.getByRole("button", { name: "Account" }).click();
	const logOut = page.getByRole("button", { name: "Log out" });
	await expect(logOut).toBeInViewport();
	expect(await room()).toBe(width);
	await page.keyboard.press("Escape");
	await expect(logOut).toBeHidden();
	expect(await room()).toBe(width);
});
