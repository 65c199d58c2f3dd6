/*
 * Takes one forecast for a cup through its whole life: filled in by a guest, paid for after a
 * login, changed, and opened again while the matches can't be loaded. What the page shows is
 * compared with the bodies that the server received, which count boils down to four numbers. The
 * steps build on each other, since the entry's id from the dashboard's address serves all later
 * ones.
 */
import type { Page } from "@playwright/test";
import { fillIn } from "./support/forecast";
import { expect, test } from "./support/journey";
import { logIn } from "./support/people";

/** The cup of the next season, which costs 5, and Marcus, who takes part. */
const CUP = 921;
const MARCUS = { userId: 3, tournamentId: CUP, name: "marcus" };

interface Body {
	id?: number;
	answers: object[];
	predictions: Record<string, unknown>[];
}

const submit = (page: Page) => page.locator("kv-prediction-games .submit");

/**
 * Sorts predictions by the fields they carry, not by a kind. A winner needs both a team and a
 * match, and a prediction that carries several of these fields counts in several groups.
 */
const count = ({ predictions }: Body) => ({
	scores: predictions.filter((one) => one.scores).length,
	places: predictions.filter((one) => one.rank).length,
	stages: predictions.filter((one) => one.round).length,
	winners: predictions.filter((one) => one.realTeamId && one.realMatchId)
		.length,
});

/**
 * Holds for the first entry and for the change alike, so a change must send the whole forecast and
 * not just the new pick.
 */
const WHOLE_CUP = { scores: 24, places: 8, stages: 14, winners: 2 };

test("a guest forecasts a cup, logs in on the way, and pays once; the entry can be changed", async ({
	page,
	control,
	services,
}) => {
	await control.send("POST", "records/game/fantasyTeams", MARCUS);
	await page.goto(`/predictions/2/${CUP}`);
	await expect(submit(page)).toHaveAttribute("aria-disabled", "true");
	// Measures the length of the history, which would grow if each pick added a step.
	const visited = () => page.evaluate(() => history.length);
	const before = await visited();
	await fillIn(page);
	// Back leads to where people came from, not through all that they have picked.
	expect(await visited()).toBe(before);
	// The buy-in of 5 and the fee of 0.5 make 5.50.
	await expect(submit(page)).toContainText("5.50");
	await submit(page).click();
	await expect(page.getByLabel("Password", { exact: true })).toBeVisible();
	expect(await control.requests("POST", "/game/predictions")).toEqual([]);

	await logIn(page, "marcus@example.com");
	const question = page.locator("kv-prompt");
	await expect(question).toContainText(
		"₹5.5? That is a buy-in of ₹5 and a fee of ₹0.5.",
	);
	// A double click tries to pay twice; the single request found below shows that the second
	// click did nothing.
	await question.getByText("Yes").dblclick();
	await expect(page).toHaveURL(/\/predictions-dashboard\/921\/\d+$/);
	const entry = page.url().split("/").at(-1);
	const [entered, ...others] = await control.requests(
		"POST",
		"/game/predictions",
	);
	const body = entered?.body as Body;
	expect(others).toEqual([]);
	// Without an id the request asks for a new entry.
	expect(body).not.toHaveProperty("id");
	expect(body.answers).toHaveLength(1);
	expect(count(body)).toEqual(WHOLE_CUP);

	await page.getByRole("button", { name: "Change your forecast" }).click();
	await expect(page.locator(".steps .done")).toHaveCount(4);
	await page.locator(".steps .step").nth(2).click();
	const final = page.locator(".stage").filter({ has: page.locator("#F") });
	const loser = final.locator(".pick:not(.active)");
	// Read before the click, because the locator looks anew each time: once this team is active,
	// it would find the other one.
	const winner = await loser.innerText();
	await loser.click();
	await expect(final.locator(".pick.active")).toHaveText(winner.trim());
	await submit(page).click();
	await expect(page).toHaveURL(
		new RegExp(`/predictions-dashboard/921/${entry}$`),
	);
	// A change is saved without the question about money that a new entry brings.
	await expect(page.locator("kv-prompt")).toHaveCount(0);
	await page.locator("kv-tab, .step").filter({ hasText: "Play-off" }).click();
	const champion = page
		.locator("kv-dashboard-playoff-stage section")
		.filter({ hasText: "Winner of the final" });
	await expect(champion.locator(".team")).toHaveText([winner.trim()]);
	const path = `/game/predictions/${entry}`;
	const [changed, ...more] = await control.requests("PATCH", path);
	expect(more).toEqual([]);
	expect(count(changed?.body as Body)).toEqual(WHOLE_CUP);

	// Set before the page opens, so that it has no matches to show and must keep its button
	// disabled.
	await services.fail("/game/real_matches");
	await page.goto(`/prediction-edit/2/${CUP}/${entry}`);
	await expect(page.getByRole("alert")).toBeVisible();
	await expect(submit(page)).toHaveAttribute("aria-disabled", "true");
});
