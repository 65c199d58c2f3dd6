/*
 * Creates a predictions game for a cup and checks the points that the form proposes for its
 * rounds. It first picks a single match, then the whole season, changes one figure and compares
 * the request that is sent. The table is read afresh each time through points.
 */
import { creation } from "./support/creation";
import { expect, test } from "./support/journey";

const CUP = 2;

test("a cup's rounds come with their usual points, which can be changed", async ({
	page,
	control,
	signIn,
}) => {
	await signIn("tara@example.com");
	await page.goto("/create-predictions");
	const { form, matches, rounds, submit, ...creating } = creation(page);
	const rows = form.locator(".points tbody tr");
	// Each row becomes one string of its input values, so a table can be compared as a list such
	// as "0 0 7 0".
	const points = async () => {
		const all = await rows.all();
		return Promise.all(
			all.map(async (row) => {
				const fields = await row.locator("input").all();
				const values = await Promise.all(fields.map((one) => one.inputValue()));
				return values.join(" ");
			}),
		);
	};
	await creating.chooseSeason(CUP);
	await creating.unfold(rounds.last());
	await matches.last().click();
	await expect.poll(points).toEqual(["0 0 7 0"]);
	await expect(rows.first()).toContainText("7");

	await creating.chooseContext("season");
	await creating.chooseSeason(CUP);
	await creating.selectRest();
	const groups = "0 1 1 0";
	await expect
		.poll(points)
		.toEqual([
			groups,
			groups,
			groups,
			"1 0 0 1",
			"0 0 0 4",
			"0 0 0 0",
			"0 0 7 4",
		]);
	await rows.last().locator("input").nth(2).fill("9");
	await submit.click();
	await expect(page).toHaveURL(/\/predictions\/2\/\d+\/new\//);
	await expect(page.locator(".steps .step").first()).toBeVisible();
	const [sent] = await control.requests("POST", "/game/tournaments");
	const round = expect.anything();
	// The last row was "0 0 7 4", and its third field now holds 9, which is sent as the winner's
	// points. Arrays must agree in length, so exactly seven rules are expected.
	expect(sent?.body).toMatchObject({
		predictionRules: [...Array(6).fill({ round }), { round: 7, winner: "9" }],
	});
});
