/*
 * Plays the quiz that proposes players from an expected match result, then hands them to the team
 * builder. The proposal is read from the dialog, the line-up taken over from the page itself, and
 * the quiz must remember both answers and players when it is opened again.
 */
import type { Page } from "@playwright/test";
import { expect, test } from "./support/journey";
import { lineUpOf } from "./support/line-up";

const picks = (page: Page): number[] =>
	Object.values(lineUpOf(page)).flat().map(Number);

test("the quiz suggests who gains from an expected result, and auto-fill completes the team", async ({
	page,
}) => {
	const quiz = page.locator("kv-quizard");
	const players = quiz.locator(".player");
	const kept = quiz.locator(".keep.active");
	const generate = quiz.locator(".generate");
	const names = () => players.locator("b").allTextContents();
	const open = async () => {
		await page.locator("kv-team-creation-actions .ask_coach").click();
		await expect(quiz.locator(".match")).toHaveCount(10);
	};

	await page.goto("/enter/1001");
	await open();
	const match = quiz.locator(".match").nth(1);
	await match.getByText("Draw").click();
	await match.getByText("Many goals").click();
	await generate.click();
	await expect(quiz.locator(".sums")).toContainText("6/12");
	await expect(kept).toHaveCount(6);
	const clubs = await players
		.locator(".emblem")
		.evaluateAll((emblems) => emblems.map((emblem) => emblem.outerHTML));
	// Six players with three to each emblem mean two clubs in equal shares.
	for (const club of new Set(clubs))
		expect(clubs.filter((other) => other === club)).toHaveLength(3);
	for (const text of await players.allTextContents())
		expect(text).toMatch(/^(MID|FWD) /);

	const suggested = await names();
	await page.waitForTimeout(1000);
	// With all six kept, generating again has nothing to replace. The pause afterwards gives a
	// late change time to show.
	await generate.click();
	await page.waitForTimeout(500);
	expect(await names()).toEqual(suggested);

	const [released] = suggested;
	await players.first().locator(".keep").click();
	await expect(kept).toHaveCount(5);
	await generate.click();
	await expect(kept).toHaveCount(6);
	const others = suggested.filter((name) => name !== released);
	// One of six was released, so the other five must stay, while the free place may go to
	// anybody.
	expect(await names()).toEqual(expect.arrayContaining(others));

	const final = await names();
	await quiz.getByText("Use this team").click();
	await expect(quiz).toHaveCount(0);
	// The address follows the line-up a moment later.
	await expect.poll(() => picks(page)).toHaveLength(6);
	// If the largest number is below zero, so are the others.
	expect(Math.max(...picks(page))).toBeLessThan(0);

	await open();
	await expect(players).toHaveCount(6);
	// Sorted on both sides, as the order may differ after reopening.
	expect((await names()).sort()).toEqual(final.sort());
	await expect(kept).toHaveCount(0);
	await expect(match.locator("kv-toggle[checked]")).toHaveText([
		"Draw",
		"Many goals",
	]);
	await quiz.getByRole("button", { name: "Close" }).click();
	await expect(quiz).toHaveCount(0);

	await page.locator("kv-team-creation-actions .autocomplete").click();
	// Auto-fill adds six players to the six taken over.
	await expect.poll(() => picks(page).length).toBe(12);
});
