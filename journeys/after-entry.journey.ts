/*
 * Enters a five-a-side team through an address that already holds the whole line-up, then follows
 * the tester from the confirmation to the dashboard. The tournament is made for this test, so
 * names, prices and the sum on the screen are known beforehand.
 */
import { Token } from "../kvw/source/lib/token";
import { expect, test } from "./support/journey";

const players = [
	{ id: 101, position: "forward", price: 11, name: "Luca Rossi" },
	{ id: 102, position: "goalkeeper", price: 5.5, name: "Jonas Lind" },
	{ id: 103, position: "defender", price: 8, name: "Kofi Asante" },
	{ id: 104, position: "midfielder", price: 9, name: "José Marín" },
	{ id: 105, position: "forward", price: 6, name: "Daan Koster" },
];

test("a tester who has entered a team sees it, and goes on to its dashboard", async ({
	page,
	control,
	signIn,
}) => {
	const [tournament] = await control.offer({
		sport: "football",
		players,
		offers: [{ gameType: "five_a_side", budget: 40, captains: 1 }],
	});
	await signIn("tara@example.com");
	// The captain stands in `c` alone and isn't repeated in `f`: four ids and one make the five
	// players.
	const lineUp = Token.encode({ f: [102, 103, 104, 105], c: 101 });
	await page.goto(`/participate/${tournament?.id}/new/${lineUp}`);
	await page.locator(".finish_step").click();
	await expect(page).toHaveURL(
		new RegExp(`/confirm/${tournament?.id}/\\d+/1$`),
	);

	const screen = page.locator("kv-congrats");
	// Goalkeeper, defender and midfielder have fixed places; the two forwards may come in either
	// order.
	await expect(screen.locator(".name b")).toHaveText([
		"Jonas Lind",
		"Kofi Asante",
		"José Marín",
		/Luca Rossi|Daan Koster/,
		/Luca Rossi|Daan Koster/,
	]);
	await expect(screen.locator(".captaincy")).toHaveText("Captain");
	// 11 + 5.5 + 8 + 9 + 6 = 39.5, just within the budget of 40.
	await expect(screen.getByText("In all 39.5M")).toBeVisible();
	await expect(screen.locator("kv-moxley-suggestions li")).not.toHaveCount(0);

	await screen.getByText("Follow your team").click();
	await expect(page).toHaveURL(
		new RegExp(`/dashboard/${tournament?.id}/\\d+/1$`),
	);
	await expect(page.locator("kv-player")).toHaveCount(5);
});
