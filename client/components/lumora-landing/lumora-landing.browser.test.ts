/*
 * Tests the landing page in a real browser, with a canned server behind it. Each test opens the
 * page through open(), which waits for the figures, and then looks into its shadow root. Window
 * size, user agent and token are what vary, and they are shared by the whole page, so they are set
 * again before or after use.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { server } from "../../../kvw/source/lib/model/testing";
import {
	expectAccessible,
	frames,
	place,
	useTexts,
} from "../../../kvw/source/lib/testing";
import { config } from "../../../kvw/source/services/config";
import texts from "../../../sandbox/texts/en/front_page.json";
import type { LumoraLanding } from "./lumora-landing.component";
import "./lumora-landing.component";

const ANDROID = "Mozilla/5.0 (Linux; Android 15; Pixel 9) Chrome/140 Mobile";

// Texts are recognised first, then the figures; other requests get an empty object.
server.reply = ({ url }) => {
	if (url.includes("/translations/")) return { front_page: texts };
	return url.includes("/stats")
		? { tournamentsCount: 12, prizePool: 2_500_000 }
		: {};
};

// The first test leaves a token in config and others change the window, so each test starts anew
// as a guest in a wide window.
beforeEach(async () => {
	Object.assign(config, { currency: "₹", region: "IN", token: undefined });
	await useTexts({ front_page: texts });
	await page.viewport(1440, 900);
});

const open = async () => {
	const landing = await place<LumoraLanding>(
		"<kv-lumora-landing></kv-lumora-landing>",
	);
	// The figures arrive after the first draw. Without this wait the tests would look at a page
	// that still lacks them.
	await expect.poll(() => landing.prizePool).toBe(2_500_000);
	await frames();
	return landing;
};

const all = ({ shadowRoot }: LumoraLanding, selector: string) => [
	...(shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];

test("a guest sees the figures and the way in, a signed-in user the figures alone", async () => {
	const landing = await open();
	const figures = () => all(landing, "dd").map((node) => node.textContent);
	// 2,500,000 is 25 times 100,000, hence 25 lakh.
	expect(figures()).toEqual(["12", "₹25Lac"]);
	expect(all(landing, ".register")).toHaveLength(1);
	// Not while the pictures fade.
	for (const animation of landing.shadowRoot?.getAnimations() ?? [])
		animation.cancel();
	await expectAccessible(landing);

	// Only the middle part of the token is filled, with the user's data. It is set without a
	// login, so the test asks for the new draw itself.
	config.token = `.${btoa(JSON.stringify({ id: 5 }))}.`;
	landing.render();
	await frames();
	expect(all(landing, ".register")).toHaveLength(0);
});

test("a block comes to life when it is reached, and stays so", async () => {
	const landing = await open();
	const promo = all(landing, ".lumo-promo")[0] as HTMLElement;
	const isActive = () => promo.classList.contains("active");
	// Pictures that load meanwhile move the block.
	const scrollPast = (pixels: number) =>
		scrollTo(0, promo.offsetTop * 0.6 + pixels);
	// A block comes alive once 0.6 of its offset is scrolled. With an offset of 1000 that is 600:
	// this call stops at 580, and the later one with 1 goes to 601.
	scrollPast(-20);
	await frames(3);
	expect(isActive()).toBe(false);
	await expect
		.poll(() => {
			scrollPast(1);
			return isActive();
		})
		.toBe(true);
	// At the top the block is out of reach again, and a fresh draw must still find it in the set
	// of active ones.
	scrollTo(0, 0);
	await frames(3);
	landing.render();
	await frames();
	expect(promo.classList.contains("active")).toBe(true);
});

test.each([
	["an Android phone", ANDROID, 390, false, 2],
	["the app on it", ANDROID, 390, true, 0],
	["an Android tablet", ANDROID, 900, false, 0],
	["another phone", "iPhone", 390, false, 0],
])(
	"on %s the app is offered as it should be",
	async (_, agent, width, isApp, count) => {
		// The component reads the user agent when it is attached, so the mock has to stand before
		// open(). A count of 2 means the banner and the page's end.
		vi.spyOn(navigator, "userAgent", "get").mockReturnValue(agent);
		globalThis.phoneShell = isApp ? {} : undefined;
		await page.viewport(width, 800);
		const landing = await open();
		expect(all(landing, "[href='/apps/android']")).toHaveLength(count);
		globalThis.phoneShell = undefined;
		vi.restoreAllMocks();
	},
);

// At 1180 pixels plain cards are expected, at 820 the carousel, which also needs more than 736.
// Turning the window must bring it without a new element.
test("on a tablet the steps can be swiped, however it was held at first", async () => {
	await page.viewport(1180, 820);
	const landing = await open();
	expect(all(landing, ".cards .card")).toHaveLength(3);
	await page.viewport(820, 1180);
	await expect.poll(() => all(landing, "kv-carousel .card").length).toBe(3);
	// The carousel's code is imported on demand, so its tag can be drawn before the element is
	// defined.
	await expect.poll(() => customElements.get("kv-carousel")).toBeDefined();
	expect(all(landing, "h2")[0]?.textContent).toBe(texts.product_title_tablet);
});
