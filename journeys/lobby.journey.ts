/*
 * Takes guests, players and an administrator through the tournament lobby at several window sizes,
 * on the website and in the phone app. Journeys that need certain rows offer their own tournaments
 * first, and the others use what the services hold. The small locator helpers at the top are
 * shared by all of them and look things up anew at each use, so they stay right when the list is
 * replaced. Requests are compared with the address and the rows to show that the three agree.
 */
import type { Locator, Page } from "@playwright/test";
import { phone } from "./support/devices";
import { type Control, expect, test } from "./support/journey";

/**
 * Counted in seconds, as startsIn takes them: DAY - MINUTE is 86340, which a countdown shows as
 * 23:59:00.
 */
const MINUTE = 60;
const DAY = 24 * 60 * MINUTE;

const table = (page: Page) => page.locator("kv-tournament-list");
const rows = (page: Page) => table(page).locator("kv-row");
const names = (page: Page) => table(page).locator(".headline");
const status = (page: Page) =>
	table(page).locator("kv-tournament-filter-statuses select");
const card = (page: Page) => page.locator("kv-tournament-info-preview");

/** What the latest request for a list asked for. */
async function asked(control: Control, resource = "match_collections") {
	const requests = await control.requests("GET", `/game/${resource}`);
	return new URLSearchParams(requests.at(-1)?.query);
}

/** What comes late, and what shows that it is there. */
const latecomers = {
	"/game/match_collections": "kv-tournament-list kv-row",
	"/game/users/@me": "kv-tab.pickemGames",
	"/game/tournaments/@me": "kv-sport-selector .item",
	"/game/banners": "kv-posters img",
};

for (const { width, height, top } of [
	{ width: 390, height: 844, top: 385 },
	{ width: 820, height: 1180, top: 400 },
	{ width: 1440, height: 900, top: 440 },
])
	test(`at ${width} px the list begins high up, and nothing moves while the services are slow`, async ({
		page,
		services,
	}) => {
		await page.setViewportSize({ width, height });
		// Each call is held back for 3 seconds, so the page has to stand without them at first.
		for (const call of Object.keys(latecomers)) await services.slow(call, 3000);
		// The page is complete only when some of them have come.
		await page.goto("/tournaments", { waitUntil: "commit" });
		// The placeholders must be there before shifts are counted: what moves until then is the
		// page being built.
		await expect(table(page).locator(".shape").first()).toBeVisible();
		// The handle keeps the object inside the page, where the observer goes on adding to it.
		// Returning the number itself would give its value at this moment, 0.
		const shift = await page.evaluateHandle(() => {
			const sum = { value: 0 };
			new PerformanceObserver((list) => {
				// The general type of an entry has no value, though a layout shift has one; hence
				// Reflect.get.
				for (const entry of list.getEntries())
					sum.value += Reflect.get(entry, "value");
			}).observe({ type: "layout-shift" });
			return sum;
		});
		// All four have to be there before the sum is read, or a shift caused by the last one
		// would be missed.
		for (const sign of Object.values(latecomers))
			await expect(page.locator(sign).first()).toBeAttached();
		// A shift is told of when its frame has been painted.
		await page.waitForTimeout(200);
		expect(await shift.evaluate(({ value }) => value)).toBeLessThan(0.001);
		const box = await rows(page).first().boundingBox();
		expect(box?.y).toBeLessThanOrEqual(top);
	});

test("all rows are equally high, whatever they hold", async ({
	page,
	control,
	signIn,
}) => {
	await signIn("anna@example.com");
	const name = "Invitational of the Grand Masters of Thiruvananthapuram";
	// Seven prices that start at the same time share one row, which makes it the fullest of the
	// three. The others hold a single short name, and a long name with a large prize.
	const prices = [0, 5, 10, 50, 100, 500, 1000].map((buyIn) => ({
		name,
		buyIn,
	}));
	const large = { maxFantasyTeams: 10_000, guaranteedPrizePoolAmount: 12.5e6 };
	await control.offer(
		{ startsIn: DAY, offers: [{ name: "Sixes", buyIn: 5 }] },
		{ startsIn: DAY + MINUTE, offers: prices },
		{ startsIn: DAY + 2 * MINUTE, offers: [{ name, ...large }] },
	);
	await page.goto("/tournaments");
	// Nine offers with three different starts make three rows.
	await expect(rows(page)).toHaveCount(3);
	for (const width of [360, 390, 700, 820, 1024, 1440]) {
		await page.setViewportSize({ width, height: 900 });
		// A set keeps each height once, so a length of 1 means that all rows are equally high. It
		// is polled because the layout may need a moment after the window has changed.
		const heights = () =>
			rows(page).evaluateAll((all: HTMLElement[]) => [
				...new Set(all.map(({ offsetHeight }) => offsetHeight)),
			]);
		await expect.poll(heights, `at ${width} px`).toHaveLength(1);
	}
});

test.describe("on a desktop", () => {
	test.use({ viewport: { width: 1280, height: 900 } });

	test("a row offers the same game at several prices", async ({
		page,
		control,
	}) => {
		const offer = (buyIn: number, guaranteedPrizePoolAmount: number) => ({
			name: `Sixes for ${buyIn}`,
			buyIn,
			rake: 0,
			guaranteedPrizePoolAmount,
			prizePoolAmount: guaranteedPrizePoolAmount,
		});
		// Five offers with two starts: the first row holds three prices, the second two. The
		// starts lie on either side of a full day, which decides how each row tells its time.
		await control.offer(
			{
				startsIn: DAY - MINUTE,
				offers: [offer(5, 0), offer(10, 500), offer(20, 1000)],
			},
			{
				startsIn: DAY + 10 * MINUTE,
				offers: [offer(5, 100), offer(10, 300)],
			},
		);
		await page.goto("/tournaments");
		await expect(names(page)).toHaveText(["Sixes for 5", "Sixes for 10"]);
		const query = await asked(control);
		expect(Object.fromEntries(query)).toMatchObject({
			tab: "admin_created",
			"statuses[]": "waiting",
			page: "0",
			per_page: "30",
		});

		const [first, second] = [rows(page).nth(0), rows(page).nth(1)];
		const countDown = first.locator("kv-count-down");
		// A minute less than a day begins at 23:59:00, and the pattern leaves the page more than
		// eight minutes before it fails.
		await expect(countDown).toHaveText(/^23:5\d:\d\d$/);
		const before = await countDown.textContent();
		// The text has to change by itself, which shows that the countdown runs.
		await expect(countDown).not.toHaveText(before ?? "");
		// Ten minutes more than a day away, the second row gives date and time instead of counting
		// down.
		await expect(second.locator("time")).toHaveText(/^\d\d\. \w+ \d\d:\d\d$/);

		await expect(card(page).getByRole("heading").first()).toHaveText(
			"Sixes for 5",
		);
		// Another price changes the name, prize and button in the row and the preview beside it,
		// and all that without a dialog.
		await first.getByRole("radio", { name: "₹10" }).click();
		await expect(names(page).nth(0)).toHaveText("Sixes for 10");
		await expect(first.locator(".prize_short")).toHaveText("₹500");
		await expect(first.locator(".participate")).toHaveText("Play (₹10)");
		await expect(card(page).getByRole("heading").first()).toHaveText(
			"Sixes for 10",
		);
		await expect(page.locator("kv-modal")).toHaveCount(0);
	});

	test("status, address and rows agree, also after going back", async ({
		page,
		control,
	}) => {
		/** What the page shows, by what the address says of it. */
		const shows = async (address: string, select: string, first: string) => {
			await expect(page).toHaveURL(
				new RegExp(`/tournaments/cricket/${address}$`),
			);
			await expect(status(page)).toHaveValue(select);
			await expect(names(page).first()).toHaveText(first);
		};
		// Waits for a row before reading, as textContent of a list still loading could belong to
		// nothing.
		const firstName = async () => {
			await expect(rows(page).first()).toBeVisible();
			return (await names(page).first().textContent()) ?? "";
		};
		await page.goto("/tournaments");
		const open = await firstName();
		await shows("admin_created/all/open", "open", open);

		await status(page).selectOption("closed");
		await expect(page).toHaveURL(/closed$/);
		// One choice in the menu stands for two statuses in the request.
		expect((await asked(control)).getAll("statuses[]")).toEqual([
			"closed",
			"cancelled",
		]);
		// The old rows may stand for a moment after the address has changed. Without this wait,
		// the name read next could still be that of the open list.
		await expect(names(page).first()).not.toHaveText(open);
		const closed = await firstName();
		await page.reload();
		await shows("admin_created/all/closed", "closed", closed);

		await page.getByRole("button", { name: /Players' games/ }).click();
		await expect(page).toHaveURL(/user_created\/all\/closed$/);
		// Players' games come from another resource than the collections, but the chosen status
		// has to go along.
		expect((await asked(control, "tournaments")).getAll("statuses[]")).toEqual([
			"closed",
			"cancelled",
		]);
		// Each choice has made an entry of its own: one step back undoes the category, the next
		// one the status.
		await page.goBack();
		await shows("admin_created/all/closed", "closed", closed);
		await page.goBack();
		await shows("admin_created/all/open", "open", open);
		await page.goForward();
		await shows("admin_created/all/closed", "closed", closed);
		// The menu leads to the plain lobby, so the status chosen before must not stick.
		await page.getByRole("link", { name: "Tournaments" }).first().click();
		await shows("admin_created/all/open", "open", open);
	});

	test("an address that names a league opens the lobby on its sport", async ({
		page,
		control,
	}) => {
		const sport = page.locator("kv-sport-selector [aria-pressed=true]");
		const league = page.locator("kv-seasons-pane .season[aria-pressed=true]");
		await page.goto("/tournaments");
		await page.getByRole("button", { name: "Football" }).click();
		await expect(sport).toContainText("Football");
		await page.locator("kv-seasons-pane .season").nth(1).click();
		// The number of the league takes the place that "all" has otherwise.
		await expect(page).toHaveURL(/admin_created\/\d+\/open$/);
		const [name, first] = [
			await league.textContent(),
			await names(page).first().textContent(),
		];
		// Only requests made from the reload on are to be counted.
		await control.forget();
		await page.reload();
		await expect(names(page).first()).toHaveText(first ?? "");
		await expect(league).toHaveText(name ?? "");
		await expect(sport).toContainText("Football");
		const lists = await control.requests("GET", "/game/match_collections");
		// The sport and league must be known from the address before the list is asked for.
		// Loading the usual list first and then the right one would make two requests.
		expect(lists).toHaveLength(1);
	});

	test("slow and failing services leave the lobby usable", async ({
		page,
		control,
		services,
		signIn,
		expectFailure,
	}) => {
		await signIn("anna@example.com");
		await services.slow("/game/banners", 4000);
		await services.fail("/game/tournaments/@me");
		await services.fail("/game/users/@me");
		await page.goto("/tournaments");
		// How many there are depends on the time of day.
		await expect(rows(page).nth(20)).toBeVisible({ timeout: 3500 });
		await expect(
			page.getByRole("link", { name: "New tournament" }).first(),
		).toBeVisible();

		const category = (name: string) =>
			page.getByRole("button", { name: new RegExp(name) }).click();
		const list = { method: "GET", path: "/game/tournaments" };
		// The next list comes 2 seconds late, and its category is left before that. What then
		// arrives must not replace the six small tables.
		await control.next({ ...list, delay: 2000 });
		await category("Players' games");
		await expect(table(page).locator("kv-loader")).toBeVisible();
		await category("Small tables");
		await expect(rows(page)).toHaveCount(6);
		await expect(page).toHaveURL(/draft_and_go\/all\/open$/);
		const small = await names(page).allTextContents();

		await control.next({ ...list, status: 503, body: "server.busy" });
		expectFailure("GET /game/tournaments 503");
		expectFailure("server.busy");
		await status(page).selectOption("all");
		await expect(table(page).getByRole("alert")).toContainText(
			"could not be loaded",
		);
		// The failure was set for one request only, so the second try gets its answer.
		await table(page).getByRole("button", { name: "Try again" }).click();
		await expect(rows(page).first()).toBeVisible();
		await page.goBack();
		// Going back past the failed choice has to bring the very same small tables in the same
		// order.
		await expect(names(page)).toHaveText(small);
	});

	test("who runs tournaments edits them, and enters none", async ({
		page,
		signIn,
	}) => {
		await signIn("ada@example.com");
		await page.goto("/tournaments");
		await expect(table(page).locator(".participate").first()).toHaveText(
			"View",
		);
		await expect(table(page).locator(".participate.ico")).toHaveCount(0);
		const side = page.locator("kv-tournaments .card");
		await expect(side.locator("header kv-button")).toHaveText(["Join", "Edit"]);
		await side.getByRole("link", { name: "Edit" }).click();
		await expect(page).toHaveURL(/\/edit-tournament\/\d+$/);
	});
});

test.describe("on a phone", () => {
	test.use(phone);

	test("from a row through its preview to the team", async ({
		page,
		control,
		signIn,
	}) => {
		await signIn("anna@example.com");
		// The offered tournaments come back in the order they were given, which is how the dearer
		// one's id is known below.
		const [cheap, dear] = await control.offer({
			startsIn: DAY,
			offers: [
				{
					name: `<img src=x onerror="document.title = 1">`,
					buyIn: 5,
					rake: 0,
				},
				{ name: "R&B", buyIn: 10, rake: 0 },
			],
		});
		await page.goto("/tournaments");
		// The name has to appear as plain text. Had it been taken for markup, there would be an
		// image and no text beginning with <img.
		await expect(names(page)).toHaveText([/^<img/]);
		const [row] = await rows(page).all();
		// Tapping a price only changes the row; the preview opens with a tap on the row itself.
		await row?.getByRole("radio", { name: "₹10" }).tap();
		await expect(names(page)).toHaveText(["R&B"]);
		await expect(page.locator("kv-modal")).toHaveCount(0);
		await row?.tap();
		const preview = page.locator("kv-tournament-preview");
		await expect(preview.getByRole("heading").first()).toHaveText("R&B");
		await preview.getByRole("button", { name: "Play (₹10.00)" }).tap();
		// The address must carry the id of the price chosen in the row, not of the one it showed
		// first.
		await expect(page).toHaveURL(new RegExp(`/participate/${dear?.id}/new/`));
		// Without two different ids the address would prove nothing about the choice.
		expect(cheap?.id).not.toBe(dear?.id);
		await expect(page.locator("kv-modal")).toHaveCount(0);
	});

	test("quick taps open one dialog, and Back closes nothing but that", async ({
		page,
	}) => {
		// Gives the history a page before the lobby, which the last step back has to reach.
		await page.goto("/about");
		await page.goto("/tournaments");
		const dialog = page.locator("kv-modal");
		const tapTwice = async (target: Locator) => {
			// It stands still.
			await target.tap({ trial: true });
			// The sides of a DOMRect are getters on its prototype; toJSON turns them into a plain
			// object that can leave the page.
			const { left, top } = await target.evaluate((element) =>
				element.getBoundingClientRect().toJSON(),
			);
			// Taps at a point, without the checks a locator makes. The second one lands at once,
			// even if a dialog already covers the target.
			for (let taps = 0; taps < 2; taps++)
				await page.touchscreen.tap(left + 5, top + 5);
			await expect(dialog).toHaveCount(1);
			// A second dialog may come late, so the count is taken again after a while.
			await page.waitForTimeout(700);
			await expect(dialog).toHaveCount(1);
			await page.goBack();
			await expect(dialog).toHaveCount(0);
			await expect(page).toHaveURL(/cricket\/admin_created\/all\/open$/);
		};
		await tapTwice(names(page).first());
		await tapTwice(rows(page).first().locator("kv-tournament-duration .count"));
		// Two dialogs have been opened and closed by now. Had either left an entry behind, this
		// step would end in the lobby.
		await page.goBack();
		await expect(page).toHaveURL(/about$/);
	});

	test("the phone app swipes from one tournament to the next", async ({
		page,
	}) => {
		await page.goto("/phone.html#!/tournaments");
		await expect(rows(page)).toHaveCount(15);
		const bullets = table(page).locator(".bullet");
		await expect(bullets).toHaveCount(15);
		const second = (await names(page).nth(1).textContent()) ?? "";
		// Out of view at first, so that its appearance below can only come from the tap on the
		// bullet.
		await expect(names(page).nth(1)).not.toBeInViewport();
		await bullets.nth(1).tap();
		// A ratio of 1 asks for the whole name: a swipe that stops halfway isn't enough.
		await expect(names(page).nth(1)).toBeInViewport({ ratio: 1 });
		await expect(names(page).nth(1)).toHaveText(second);
		await expect(bullets.nth(1)).toHaveClass(/active/);
	});
});
