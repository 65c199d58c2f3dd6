/*
 * Disturbs the answers of the game service and checks that pages recover and that money is taken
 * once. Two journeys let requests fail, heal the service and press "Try again". The third takes a
 * line-up from the sandbox's records, enters it through the page's own models while answers get
 * lost, and counts the payments before and after.
 */
import { type Control, expect, test } from "./support/journey";
import { look } from "./support/sight";
import { widgets } from "./support/widgets";

test("a lobby that gets web pages for answers says so, and fills once they are gone", async ({
	page,
	services,
}) => {
	const list = page.locator("kv-tournament-list");
	const rows = list.locator("kv-row");
	await page.goto("/tournaments");
	await expect(rows.first()).toBeVisible();

	await services.babble("/game/*");
	await page.reload();
	await expect(list.getByRole("alert")).toContainText("could not be loaded");
	await expect(rows).toHaveCount(0);

	await services.heal();
	await list.getByRole("button", { name: "Try again" }).click();
	await expect(rows.first()).toBeVisible();
	await expect(page.locator("kv-sport-selector")).toContainText("Cricket");
});

test("after an outage one press brings a page back whole", async ({
	page,
	services,
	signIn,
}) => {
	await signIn("marcus@example.com");
	for (const address of ["/tournaments", "/my-games", "/dashboard"]) {
		await page.goto(address);
		// The texts are the measure for the recovery, so they are read only when the page has
		// finished loading.
		await page.waitForLoadState("networkidle");
		const { texts } = await look(page);
		await services.babble("/game/*");
		await page.reload();
		const again = page.getByRole("button", { name: "Try again" });
		await again.first().waitFor();
		// Waits until the other requests have failed, too. If the service healed earlier, a late
		// one could succeed by itself, and the single press would prove less.
		await page.waitForLoadState("networkidle");
		await services.heal();
		await again.first().click();
		await expect
			.poll(async () => {
				const sight = await look(page);
				// Lists what the page showed before and still lacks. New texts do no harm; an
				// empty list means that everything is back.
				return texts.filter((text) => !sight.texts.includes(text));
			}, address)
			.toEqual([]);
		await expect(again).toHaveCount(0);
	}
});

/** An open tournament, and a line-up that somebody has entered there. */
async function lineUp(control: Control) {
	// Follows the ids from record to record: tournament, team, round, and the collection with its
	// picks. If no tournament fits, nothing stops here, and the id in the result becomes NaN.
	const { records } = control;
	const tournaments = await records("game/tournaments");
	const tournament = tournaments.find(
		({ status, buyIn, ticketOnly }) =>
			status === "waiting" && buyIn === 5 && !ticketOnly,
	);
	const team = (await records("game/fantasyTeams")).find(
		({ tournamentId }) => tournamentId === tournament?.id,
	);
	const round = (await records("game/gameweeks")).find(
		({ fantasyTeamId }) => fantasyTeamId === team?.id,
	);
	const { $picks } = await control.send<{ $picks: object[] }>(
		"GET",
		`records/game/fantasyPlayerCollections/${round?.fantasyPlayerCollectionId}`,
	);
	return {
		tournamentId: Number(tournament?.id),
		fantasyPlayerCollection: { fantasyPlayersAttributes: $picks },
	};
}

test("an entry whose answer is lost is paid once, however often it is sent", async ({
	page,
	control,
	services,
	signIn,
	expectFailure,
}) => {
	const entry = await lineUp(control);
	await signIn("marcus@example.com");
	await page.goto("/about");
	const kvWidgets = await widgets(page);
	// Runs in the browser with the page's own model. A failed save gives undefined instead of
	// throwing, so both outcomes can be compared as values.
	const enter = () =>
		kvWidgets.evaluate(
			({ models }, { tournamentId, ...picks }) =>
				models.FantasyTeam.create({ tournamentId })
					.save(picks)
					.then(
						({ fantasyTeam }) => fantasyTeam?.id,
						() => undefined,
					),
			entry,
		);
	// Counts the buy-ins of all players, which is why only the difference from `before` matters.
	const payments = async () =>
		(await control.records("wallet/transactions")).filter(
			({ kind }) => kind === "buyin",
		).length;
	const before = await payments();

	const call = { method: "POST", path: "/game/fantasy_teams" };
	expectFailure("POST /game/fantasy_teams net::");
	// One press: the browser itself sends the entry again.
	await control.next({ ...call, lose: true });
	expect(await enter()).toBeGreaterThan(0);
	// Two requests, but one payment: the repeated entry must be recognised as the same one.
	expect(await control.requests("POST", call.path)).toHaveLength(2);
	expect(await payments()).toBe(before + 1);

	// Another entry, for which the player has to press again.
	await control.next({ ...call, lose: true, times: 0 });
	expect(await enter()).toBeUndefined();
	await services.heal();
	expect(await enter()).toBeGreaterThan(0);
	// One payment for each of the two entries. The press that got no answer and the one after it
	// count as a single entry.
	expect(await payments()).toBe(before + 2);
});
