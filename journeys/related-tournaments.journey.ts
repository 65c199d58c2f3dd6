/*
 * Plays the ways into further tournaments after an entry, and checks that a lost answer, a second
 * press, a reload or a second tab doesn't make Marcus pay twice. `arrange` offers the tournaments
 * and the ticket, `enter` opens the form with a finished line-up and submits it, and the small
 * locator functions take a page because some tests use two tabs. The tests that count money read
 * `balance` before the step that may cost some, then compare it and `ownEntries` with what the
 * steps should have led to. Failures are announced with `expectFailure` before they are provoked.
 */
import type { Page } from "@playwright/test";
import { Token } from "../kvw/source/lib/token";
import { type Control, expect, test } from "./support/journey";
import { logIn } from "./support/people";

/**
 * Both line-ups below cost 39 of the 40 allowed, as 103 and 106 share position and price.
 */
const players = [
	{ id: 101, position: "goalkeeper", club: 1, price: 5 },
	{ id: 102, position: "defender", club: 1, price: 8 },
	{ id: 103, position: "midfielder", club: 2, price: 9 },
	{ id: 104, position: "forward", club: 2, price: 11 },
	{ id: 105, position: "forward", club: 1, price: 6 },
	{ id: 106, position: "midfielder", club: 3, price: 9 },
];

/**
 * The ticket is tied to `id`, whereas the wallet's users are found by `uid`.
 */
const MARCUS = { id: 3, uid: 1003 };

/** A freeroll and three games for ₹11 over the same matches, and Marcus with one ticket. */
async function arrange(control: Control, { tickets = 1 } = {}) {
	const fives = { gameType: "five_a_side", budget: 40, captains: 0 };
	const paid = { ...fives, buyIn: 10, rake: 1 };
	const tournaments = await control.offer({
		sport: "football",
		players,
		offers: [
			{ ...fives, name: "Free Fives", freeroll: true, buyIn: 0, rake: 0 },
			{ ...paid, name: "Alpha" },
			{ ...paid, name: "Beta" },
			{ ...paid, name: "Coded", details: { entry_code: "saffron" } },
		] as object[],
	});
	// A switch, not a number: any value but 0 gives one ticket, whose buy-in of 10 fits the paid
	// games.
	if (tickets)
		await control.send("POST", "records/game/tournamentTickets", {
			tournamentId: null,
			buyIn: 10,
			seasonId: null,
			fantasyTeamId: null,
			$userId: MARCUS.id,
		});
	return tournaments.map(({ id }) => id) as [number, number, number, number];
}

const FIRST = [101, 102, 103, 104, 105];
const OTHERS = [101, 102, 106, 104, 105];

const submit = (page: Page) => page.locator(".finish_step").click();
const yes = (page: Page) => page.locator("kv-prompt").getByText("Yes").click();

/** Enters a tournament, which leads to the offer of others. */
async function enter(page: Page, tournament: number, players = FIRST) {
	// The line-up travels in the address, so the form opens filled and can be submitted at once.
	const lineUp = Token.encode({ f: players });
	await page.goto(`/participate/${tournament}/new/${lineUp}`);
	await submit(page);
}

const offer = (page: Page) => page.locator("kv-related-tournaments");
const row = (page: Page, name: string) =>
	offer(page).locator("kv-row", { hasText: name });
const participate = (page: Page) => offer(page).locator(".participate");
/**
 * Keeps the order of the records and repeats a tournament that was entered twice. It doesn't
 * filter by user, which works because `arrange` asks for no entries.
 */
const ownEntries = async (control: Control) =>
	(await control.records("game/fantasyTeams")).map(
		({ tournamentId }) => tournamentId,
	);

/** What Marcus has in all his accounts. */
async function balance(control: Control): Promise<number> {
	const users = await control.records("wallet/users");
	const marcus = users.find(({ uid }) => uid === MARCUS.uid) ?? {};
	const accounts = await control.records("wallet/accounts");
	return accounts
		.filter(({ id }) =>
			[marcus.mainAccountId, marcus.bonusAccountId].includes(id),
		)
		.reduce((sum, account) => sum + Number(account.balance), 0);
}

test("one ticket and ₹11 bring a team into two more tournaments", async ({
	page,
	control,
	signIn,
}) => {
	const [freeroll, alpha, beta] = await arrange(control);
	const before = await balance(control);
	await signIn("marcus@example.com");
	await enter(page, freeroll);
	// Alpha and Beta only: neither the freeroll just entered nor the tournament with an entry code
	// is offered.
	await expect(offer(page).locator("kv-row")).toHaveCount(2);
	// Beta is chosen first and takes the ticket, which leaves Alpha to be paid: 10 + 1 = 11.
	await row(page, "Beta").locator("kv-toggle").click();
	await row(page, "Alpha").locator("kv-toggle").click();
	await expect(participate(page)).toContainText("₹10.00 + ₹1.00");
	await expect(row(page, "Beta").locator(".consumed")).toHaveCount(1);
	await expect(row(page, "Alpha").locator(".ticket")).toHaveCount(0);
	// The second press must not send a second order; the list of requests below has to hold
	// exactly one.
	await participate(page).dblclick();
	await expect(page).toHaveURL(new RegExp(`/dashboard/${freeroll}/\\d+/1$`));
	const [team] = await control.records("game/fantasyTeams");
	const orders = await control.requests(
		"POST",
		`/game/fantasy_teams/${team?.id}/bulk_participate`,
	);
	expect(orders).toMatchObject([{ body: { tournaments: [beta, alpha] } }]);
	expect(await balance(control)).toBe(before - 11);
});

test("of two orders, the second one changed for want of an answer, one is carried out; Back leads on", async ({
	page,
	control,
	signIn,
	expectFailure,
}) => {
	expectFailure("bulk_participate");
	const [freeroll, alpha] = await arrange(control);
	await signIn("marcus@example.com");
	await enter(page, freeroll);
	await row(page, "Alpha").locator("kv-toggle").click();
	// Answers stay lost until the rule is deleted below, however often the page tries.
	await control.next({ method: "POST", path: "/game/*", lose: true, times: 0 });
	await participate(page).click();
	await expect(page.getByText("never pay twice")).toHaveCount(1);
	// The order sent again now names Alpha and Beta, while the first one, for Alpha alone, has
	// already been carried out. The result is Alpha once and no Beta.
	await row(page, "Beta").locator("kv-toggle").click();
	await control.send("DELETE", "next");
	await participate(page).click();
	await expect(
		page.locator("kv-notification", { hasText: "only one of your orders" }),
	).toHaveCount(1);
	await expect(page).toHaveURL(new RegExp(`/dashboard/${freeroll}/`));
	expect(await ownEntries(control)).toEqual([freeroll, alpha]);

	await enter(page, freeroll);
	await expect(row(page, "Beta")).toBeVisible();
	await page.goBack();
	await expect(page).toHaveURL(new RegExp(`/dashboard/${freeroll}/`));
	expect(await ownEntries(control)).toEqual([freeroll, alpha, freeroll]);
});

test("an order whose answer was lost is carried out once, also after a reload and from another entry", async ({
	page,
	control,
	signIn,
	expectFailure,
}) => {
	expectFailure("bulk_participate");
	const [freeroll, alpha, beta] = await arrange(control, { tickets: 0 });
	const before = await balance(control);
	await signIn("marcus@example.com");
	const order = async () => {
		await enter(page, freeroll);
		for (const name of ["Alpha", "Beta"])
			await row(page, name).locator("kv-toggle").click();
		await participate(page).click();
	};
	await control.next({
		method: "POST",
		path: "/game/fantasy_teams/*",
		lose: true,
		times: 0,
	});
	await order();
	await expect(page.getByText("never pay twice")).toHaveCount(1);
	await control.send("DELETE", "next");
	// The reload discards what the page held in memory, and `order` then starts from a new
	// freeroll entry. Alpha and Beta must still be entered once each: 2 × 11 = 22.
	await page.reload();
	await order();
	await expect(page).toHaveURL(new RegExp(`/dashboard/${freeroll}/`));
	expect(await ownEntries(control)).toEqual([freeroll, alpha, beta, freeroll]);
	expect(await balance(control)).toBe(before - 22);
});

test("who can't afford it is asked to the cashier, and the offer stays", async ({
	page,
	control,
	signIn,
	expectFailure,
}) => {
	expectFailure("bulk_participate 422");
	const [freeroll] = await arrange(control);
	await signIn("marcus@example.com");
	await enter(page, freeroll);
	await row(page, "Alpha").locator("kv-toggle").click();
	// The refusal comes from this rule, whatever Marcus really has in his accounts.
	await control.next({
		method: "POST",
		path: "/game/*",
		status: 422,
		body: "bet.user.cant_afford",
	});
	await participate(page).click();
	const question = page.locator("kv-prompt");
	// An exact match, because a text search would otherwise also take words that merely contain
	// "no".
	await question.getByText("No", { exact: true }).click();
	await expect(question).toHaveCount(0);
	await expect(participate(page)).toContainText("Enter 1 more");
	await offer(page).getByText("No, thanks").click();
	await expect(page).toHaveURL(new RegExp(`/dashboard/${freeroll}/`));
	expect(await ownEntries(control)).toEqual([freeroll]);
});

test("an entry that is left on its way is told of, and paid once when it is sent again", async ({
	page,
	control,
	signIn,
}) => {
	const [, alpha] = await arrange(control, { tickets: 0 });
	const before = await balance(control);
	await signIn("marcus@example.com");
	await control.next({
		method: "POST",
		path: "/game/fantasy_teams",
		delay: 8000,
	});
	await enter(page, alpha);
	await yes(page);
	await page.getByRole("link", { name: "Tournaments" }).first().click();
	// The address changes before the lobby is there.
	await expect(page.locator("kv-tournament-list")).toBeVisible();
	// Back on the form, the same line-up is submitted while the first entry may still be pending;
	// both presses must end in one entry and one payment of ₹11.
	await page.goBack();
	await submit(page);
	await yes(page);
	await expect(
		page.locator("kv-notification", { hasText: "You have entered Alpha." }),
	).toHaveCount(1);
	await expect(offer(page)).toBeVisible();
	expect(await ownEntries(control)).toEqual([alpha]);
	expect(await balance(control)).toBe(before - 11);
});

test("a lost entry is paid once from any tab; once it is told of, a press on a fresh page enters anew", async ({
	page,
	control,
	signIn,
	expectFailure,
}) => {
	expectFailure("POST /game/fantasy_teams");
	const [, alpha] = await arrange(control, { tickets: 0 });
	const before = await balance(control);
	await signIn("marcus@example.com");
	const lost = { method: "POST", path: "/game/fantasy_teams", lose: true };
	await control.next({ ...lost, times: 0 });
	await enter(page, alpha);
	await yes(page);
	await expect(page.getByText("never pay twice")).toHaveCount(1);
	await control.send("DELETE", "next");

	// A tab of the same context shares cookies and local storage with the first, but not its
	// memory. It sends another line-up, with 106 for 103.
	const tab = await page.context().newPage();
	await enter(tab, alpha, OTHERS);
	await yes(tab);
	const exchange = tab.locator("kv-prompt", { hasText: "already" });
	// After "No" there is still the one entry, and the next submit counts as a new one that costs
	// another ₹11.
	await exchange.getByText("No", { exact: true }).click();
	await expect(exchange).toHaveCount(0);
	expect(await ownEntries(control)).toEqual([alpha]);
	await submit(tab);
	await expect(tab.locator("kv-prompt")).toContainText("₹11");
	await yes(tab);
	await expect(offer(tab)).toBeVisible();
	expect(await ownEntries(control)).toEqual([alpha, alpha]);
	expect(await balance(control)).toBe(before - 22);

	// Here nobody has heard of the first one yet.
	await submit(page);
	await yes(page);
	await expect(offer(page)).toBeVisible();
	// Still two: the first page has sent the lost entry again, which was already there.
	expect(await ownEntries(control)).toEqual([alpha, alpha]);

	// Only now does the same form enter anew: three entries, 3 × 11 = 33.
	await page.reload();
	await submit(page);
	await yes(page);
	await expect(offer(page)).toBeVisible();
	expect(await ownEntries(control)).toEqual([alpha, alpha, alpha]);
	expect(await balance(control)).toBe(before - 33);
});

test("one ticket pays once, though two tabs use it at the same moment", async ({
	context,
	control,
	page,
	signIn,
}) => {
	const [, alpha, beta] = await arrange(control);
	await signIn("marcus@example.com");
	const tabs = [page, await context.newPage()] as const;
	await enter(tabs[0], alpha);
	await enter(tabs[1], beta);
	const use = (tab: Page) => tab.getByText("Use the ticket");
	// Both tabs must offer the ticket before either uses it; otherwise there would be no contest.
	for (const tab of tabs) await expect(use(tab)).toBeVisible();
	const before = await balance(control);
	await control.next({
		method: "POST",
		path: "/game/fantasy_teams",
		delay: 500,
	});
	await Promise.all(tabs.map((tab) => use(tab).click()));
	const asked = (tab: Page) =>
		tab.locator("kv-prompt", { hasText: "Your ticket has been used" });
	// Either tab may lose, so the first to show the prompt is taken. The other one's wait may run
	// out later, which `Promise.any` ignores.
	const second = await Promise.any(
		tabs.map((tab) =>
			asked(tab)
				.waitFor()
				.then(() => tab),
		),
	);
	expect(await balance(control)).toBe(before);
	expect(await ownEntries(control)).not.toEqual(
		expect.arrayContaining([alpha, beta]),
	);
	await asked(second).getByText("Yes").click();
	// The click doesn't wait for the entry, and the order depends on which tab won, hence the poll
	// and the loose match.
	await expect
		.poll(() => ownEntries(control))
		.toEqual(expect.arrayContaining([alpha, beta]));
	expect(await balance(control)).toBe(before - 11);
});

test("whose session ends before he uses his ticket finds it after the log-in, which opens once", async ({
	control,
	expectFailure,
	page,
	signIn,
}) => {
	const [, alpha] = await arrange(control);
	await signIn("marcus@example.com");
	await enter(page, alpha);
	const use = page.getByText("Use the ticket");
	await expect(use).toBeVisible();
	const before = await balance(control);
	await control.endSessions();
	expectFailure(/ 401$|user\.not_logged_in|closed/);
	await use.click();
	const login = page.locator("kv-login");
	await expect(login).toBeVisible();
	await page.keyboard.press("Escape");
	await expect(login).toHaveCount(0);
	// Another one would be there by now.
	await page.waitForTimeout(1000);
	await expect(login).toHaveCount(0);

	// The ticket has to be on offer again after the log-in; the unchanged balance shows that it
	// paid, not the account.
	await submit(page);
	await logIn(page, "marcus@example.com");
	await use.click();
	await expect.poll(() => ownEntries(control)).toContain(alpha);
	expect(await balance(control)).toBe(before);
});
