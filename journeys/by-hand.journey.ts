/*
 * Builds a fantasy football team of six in the browser, swaps the player on the bench with one on
 * the field and pays for the entry, first by keyboard on a wide screen, then by touch on a phone.
 * Both tests get a tournament of their own from offer, open its entry page with the same account
 * and end in expectEntry, which checks the page, the address and the request that was sent. The
 * order of the players array decides who lands on the bench, so both runs depend on it.
 */
import type { Page } from "@playwright/test";
import { phone } from "./support/devices";
import { type Control, expect, test } from "./support/journey";

/** In the order in which they are picked: then the field is full before the only midfielder comes. */
const players = [
	{ id: 101, position: "goalkeeper", club: 1, price: 5, name: "Jonas Lind" },
	{ id: 102, position: "defender", club: 1, price: 8, name: "Kofi Asante" },
	{ id: 112, position: "defender", club: 3, price: 7, name: "Ivo Petrov" },
	{ id: 104, position: "forward", club: 2, price: 11, name: "Luca Rossi" },
	{ id: 105, position: "forward", club: 1, price: 6, name: "Daan Koster" },
	{ id: 103, position: "midfielder", club: 2, price: 9, name: "José Marín" },
];

/** Five on the field and one on the bench, for ₹11. */
async function offer(control: Control): Promise<number> {
	const [tournament] = await control.offer({
		sport: "football",
		players,
		offers: [
			{
				gameType: "five_a_side",
				budget: 50,
				captains: 0,
				substitutes: 1,
				buyIn: 10,
				rake: 1,
			},
		],
	});
	return tournament?.id ?? 0;
}

/**
 * A string has to match the whole accessible name. For a pattern Playwright ignores exact, so the
 * pattern sets its own bounds.
 */
const button = (page: Page, name: string | RegExp) =>
	page.getByRole("button", { name, exact: true });

/** What is said to those who hear the page. */
const said = (page: Page) => page.locator("body > [aria-live=polite]");

/** Where the team goes that was paid for, with the midfielder on the field. */
async function expectEntry(page: Page, control: Control, id: number) {
	await expect(said(page)).toContainText("You have entered");
	// After the tournament come the number of the new entry, which can't be known beforehand, and
	// round 1.
	await expect(page).toHaveURL(new RegExp(`/dashboard/${id}/\\d+/1$`));
	const place = page.locator("kv-field .midfielder kv-player");
	await expect(place).toContainText("Marín");
	const entries = await control.requests("POST", "/game/fantasy_teams");
	// Exactly one request: a second would mean that the same team was entered twice.
	expect(entries).toHaveLength(1);
}

test("a team is built, put right and paid by keyboard alone", async ({
	page,
	control,
	signIn,
}) => {
	// Tab is pressed a hundred times.
	test.slow();
	const id = await offer(control);
	await page.setViewportSize({ width: 1440, height: 900 });
	await signIn("anna@example.com");
	await page.goto(`/enter/${id}`);
	const { keyboard } = page;
	const press = async (name: string | RegExp) => {
		const target = button(page, name);
		await target.first().waitFor();
		// The handles are taken once, so the focus is compared with the elements that were there
		// before the first Tab.
		const all = await target.elementHandles();
		const isThere = () =>
			page.evaluate(
				(all) => all.some((one) => (one as Element).matches(":focus")),
				all,
			);
		// The focus is looked at before each Tab, so a button that already has it costs no step.
		// After 99 steps the loop gives up, and the expectation below names the button that wasn't
		// reached.
		for (let steps = 0; steps < 99 && !(await isThere()); steps++)
			await keyboard.press("Tab");
		expect(await isThere(), `Tab leads to ${name}`).toBe(true);
		await keyboard.press("Enter");
	};
	const rowOf = (name: string) =>
		page.locator("kv-team-membership").filter({ hasText: name });

	await press("Pick a player: goalkeeper");
	await expect(rowOf("Lind")).toBeFocused();
	await keyboard.press("Enter");
	await expect(said(page)).toContainText("1 of 6 players, 45.0M left to spend");
	// The list leads on by itself.
	await expect(rowOf("Asante")).toBeFocused();
	await keyboard.press("Enter");
	await keyboard.press("ArrowDown");
	await keyboard.press("Enter");
	await expect(rowOf("Marín")).toBeFocused();
	await press("Pick a player: forward");
	await expect(rowOf("Rossi")).toBeFocused();
	await keyboard.press("Enter");
	await keyboard.press("ArrowDown");
	await keyboard.press("Enter");
	await press("Pick a player: midfielder");
	await expect(rowOf("Marín")).toBeFocused();
	await keyboard.press("Enter");
	// The six cost 5 + 8 + 7 + 11 + 6 + 9 = 46 of the budget of 50, which leaves 4.
	await expect(said(page)).toContainText("6 of 6 players, 4.0M left to spend");
	await expect(rowOf("Lind")).toBeFocused();

	// All places are taken, and the only midfielder sits on the bench.
	await expect(page.locator(".checklist")).toContainText("midfielders");
	await press("José Marín");
	await press("Bench");
	await press("Luca Rossi");
	await expect(said(page)).toContainText("changed places");
	await press("Done");
	await expect(page.locator("kv-field .sub1 .name")).toBeFocused();
	await press(/^Enter \(/);
	await press("Yes");
	await expectEntry(page, control, id);
});

test.describe("on a phone", () => {
	test.use(phone);

	test("a team is built, put right and paid with a finger", async ({
		page,
		control,
		signIn,
	}) => {
		const id = await offer(control);
		await signIn("anna@example.com");
		await page.goto(`/enter/${id}`);
		await button(page, "Pick a player: goalkeeper").tap();
		for (const { name, position } of players) {
			// The tab is tapped for each player, also where two in a row share a position, so no
			// step relies on which list is open.
			await page.locator(`kv-tab.${position}`).tap();
			await page.locator("kv-team-membership", { hasText: name }).tap();
		}
		await expect(page.locator(".player-list")).toBeHidden();

		await page.locator("kv-field .sub1 kv-player").tap();
		await button(page, "Bench").tap();
		await page.locator(".candidates kv-player", { hasText: "Rossi" }).tap();
		await button(page, "Done").tap();
		await button(page, /^Enter \(/).tap();
		await button(page, "Yes").tap();
		await expectEntry(page, control, id);
	});
});
