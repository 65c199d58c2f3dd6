/*
 * Goes through the team builder in a real browser: building a team and paying for it, changing an
 * entry, dragging, searching, and the list that slides in on a phone. A journey first has
 * `control` offer a tournament, because the address to open needs the id that comes back;
 * `signIn`, where it is used, has to come before the page that it is meant for. The helpers then
 * work on the rows of the list and the cards on the field, while the token in the address tells
 * which line-up the page holds. Where money or transfers are at stake, the recorded requests show
 * what reached the services.
 */
import type { Page } from "@playwright/test";
import { Token } from "../kvw/source/lib/token";
import type { Wish } from "../sandbox/game/arranging";
import { phone } from "./support/devices";
import { type Control, expect, test } from "./support/journey";
import { lineUpOf } from "./support/line-up";
import { logIn } from "./support/people";

/**
 * In seconds, as `rounds` counts them from now, with what is past below zero. `moveClock` takes
 * milliseconds instead.
 */
const DAY = 24 * 60 * 60;

/** Two clubs: 101, 102 and 105 play in the first one, the others in the second. */
const players = [
	{ id: 101, position: "goalkeeper", club: 1, price: 5, name: "Jonas Lind" },
	{ id: 102, position: "defender", club: 1, price: 8, name: "Kofi Asante" },
	{ id: 103, position: "midfielder", club: 2, price: 9, name: "José Marín" },
	{ id: 104, position: "forward", club: 2, price: 11, name: "Luca Rossi" },
	{ id: 105, position: "forward", club: 1, price: 6, name: "Daan Koster" },
];
/**
 * Each can take the place of a player above in the same position: 112 costs 0.5 more than 102, and
 * 113 costs the same as 103. Their club is a third one.
 */
const newcomers = [
	{ id: 112, position: "defender", club: 3, price: 8.5, name: "Ivo Petrov" },
	{ id: 113, position: "midfielder", club: 3, price: 9, name: "Tariq Aziz" },
];

/** A game of five a side, with 40M for the team, one captain and ₹11 to pay. */
const fives = (fields: object = {}) => ({
	gameType: "five_a_side" as const,
	budget: 40,
	captains: 1,
	buyIn: 10,
	rake: 1,
	...fields,
});

/**
 * Offers one tournament and returns it, with the id that the addresses need. The wish is spread
 * last, so it may name another sport.
 */
async function offer(control: Control, wish: Wish) {
	const [tournament] = await control.offer({ sport: "football", ...wish });
	if (!tournament) throw new Error("No tournament");
	return tournament;
}

/**
 * A player in the list to choose from, as opposed to his card on the field. The text may be a part
 * of the name.
 */
const row = (page: Page, name: string) =>
	page.locator("kv-team-membership").filter({ hasText: name });
const card = (page: Page, name: string) =>
	page.locator("kv-field kv-player").filter({ hasText: name });
/**
 * Goes by the class of the tab, so it also finds "history", which is no position.
 */
const tab = (page: Page, position: string) =>
	page.locator(`kv-tab.${position}`);
const submit = (page: Page) => page.locator(".finish_step");

/**
 * Polls, because the address may follow a press a little later. The whole line-up is compared: a
 * player too many fails as well as one who is missing.
 */
const expectState = (page: Page, expected: object) =>
	expect.poll(() => lineUpOf(page)).toEqual(expected);

/** Picks players, each on the tab of his position. */
async function pick(page: Page, ...ids: number[]) {
	for (const id of ids) {
		// Ids that a journey makes up for its own players, such as 200 and above, are not found
		// here and throw.
		const player = [...players, ...newcomers].find((one) => one.id === id);
		if (!player) throw new Error(`Who is ${id}?`);
		await tab(page, player.position).click();
		await row(page, player.name).click();
		// The next player has to wait until this one has his card, which shows just the surname:
		// "Lind" for "Jonas Lind".
		await expect(card(page, player.name.split(" ")[1] ?? "")).toHaveCount(1);
	}
}

test("a guest builds a team, logs in on the way, and pays once", async ({
	page,
	control,
}) => {
	// The five cost 5 + 8 + 9 + 11 + 6 = 39 of the 40M, so the whole team can be afforded.
	const { id } = await offer(control, { players, offers: [fives()] });
	await page.goto(`/participate/${id}`);
	const steps = () => page.evaluate(() => history.length);
	const before = await steps();
	await pick(page, 101);
	await expectState(page, { f: [101] });
	await pick(page, 102, 103, 104, 105);
	// Picks replace the address instead of adding to the history. Otherwise the way back would
	// lead through each player.
	expect(await steps()).toBe(before);
	await page
		.getByRole("combobox", { name: "Captain" })
		.selectOption({ label: "Luca Rossi (FWD)" });
	// The captain stands under `c` and no longer among the others in `f`.
	const built = { f: [101, 102, 103, 105], c: 104 };
	await expectState(page, built);

	// After a reload the team and its captain have to come back, and the address must still read
	// the same.
	await page.reload();
	await expect(page.locator("kv-field kv-player")).toHaveCount(5);
	await expect(card(page, "Rossi").locator(".captain")).toHaveText("C");
	await expectState(page, built);

	await submit(page).click();
	await expect(page.getByText("Log in to enter with this team.")).toBeVisible();
	await logIn(page);
	const question = page.locator("kv-prompt");
	// Buy-in, rake and their sum. The `\b` keeps "₹1" from being found within "₹10" or "₹11", so
	// the rake has to be named on its own.
	for (const sum of ["₹10", "₹1", "₹11"])
		await expect(question).toContainText(new RegExp(`${sum}\\b`));
	// Nothing may be sent before the question is answered.
	expect(await control.requests("POST", "/game/fantasy_teams")).toEqual([]);
	// Two presses in quick succession must still make one entry, which the empty `others` proves
	// below.
	await question.getByText("Yes").dblclick();
	await expect(page).toHaveURL(new RegExp(`/dashboard/${id}/\\d+/1$`));
	const [entry, ...others] = await control.requests(
		"POST",
		"/game/fantasy_teams",
	);
	expect(others).toEqual([]);
	expect(entry?.body).toHaveProperty(
		"fantasyPlayerCollection.fantasyPlayersAttributes.length",
		5,
	);
});

test("an entry whose answer was lost is paid once, and gets the line-up that was sent last", async ({
	page,
	control,
	signIn,
	expectFailure,
}) => {
	// Without this the lost answers would fail the journey at its end, whatever it checks itself.
	expectFailure("POST /game/fantasy_teams");
	const { id } = await offer(control, {
		players: [...players, ...newcomers],
		offers: [fives({ captains: 0 })],
	});
	// With no captain to choose, the five can be sent as they come from the address.
	await signIn("anna@example.com");
	const lost = { method: "POST", path: "/game/fantasy_teams", lose: true };
	// With `times: 0` the fault lasts until it is deleted, so any further attempt before the
	// reload loses its answer too.
	await control.next({ ...lost, times: 0 });
	await page.goto(
		`/participate/${id}/new/${Token.encode({ f: [101, 102, 103, 104, 105] })}`,
	);
	const yes = page.locator("kv-prompt").getByText("Yes");
	await submit(page).click();
	await yes.click();
	await expect(page.getByText("never pay twice")).toHaveCount(1);

	await page.reload();
	await expect(page.locator("kv-field kv-player")).toHaveCount(5);
	// Marín makes way for Aziz at the same price of 9, so the budget still fits, but the line-up
	// now differs from the one that was sent.
	await card(page, "Marín").locator(".remove").click();
	await pick(page, 113);
	// From here on answers arrive again. This has to come before the second attempt.
	await control.send("DELETE", "next");
	await submit(page).click();
	await yes.click();
	// The first "Yes" agrees to pay. This second question comes up because the entry exists
	// already, and its "Yes" changes that entry instead.
	const exchange = page.locator("kv-prompt", { hasText: "already" });
	await exchange.getByText("Yes").click();
	await expect(page).toHaveURL(new RegExp(`/dashboard/${id}/\\d+/1$`));
	const entries = await control.records("game/fantasyTeams");
	// The records hold entries of other tournaments too.
	const own = entries.filter(({ tournamentId }) => tournamentId === id);
	expect(own).toHaveLength(1);
	// A transfer is a pair of who goes and who comes. The array has to match in length, so exactly
	// one change was sent.
	expect(
		await control.requests("PATCH", `/game/fantasy_teams/${own[0]?.id}`),
	).toMatchObject([{ status: 200, body: { transfers: [[103, 113]] } }]);
});

test("a session that would end while a team is built goes on, or begins anew with the entry", async ({
	page,
	control,
	signIn,
	expectFailure,
}) => {
	const { id } = await offer(control, {
		players,
		offers: [fives({ captains: 0 })],
	});
	const built = Token.encode({ f: [101, 102, 103, 104, 105] });
	const renewals = () => control.requests("PATCH", "/auth/auth");
	const question = page.locator("kv-prompt");
	// So little is left of the token that the page renews it without any press.
	await signIn("anna@example.com", { left: 4 });
	await page.goto(`/participate/${id}/new/${built}`);
	await expect.poll(renewals).toMatchObject([{ status: 200 }]);
	await submit(page).click();
	await expect(question).toContainText("₹11");

	// The refusal below is meant. It has to be named, since a status of 400 or more counts as a
	// failure.
	expectFailure("PATCH /auth/auth 401");
	await control.next({
		method: "PATCH",
		path: "/auth/auth",
		status: 401,
		body: "user.invalid_login",
	});
	// The new session is put into storage as the next page begins, so the page has to be opened
	// again after this.
	await signIn("anna@example.com", { left: 4 });
	await page.goto(`/participate/${id}/new/${built}`);
	// The record goes on from the first half of the journey: one renewal that went well and one
	// that was refused.
	await expect.poll(renewals).toHaveLength(2);
	// Once the token is gone the page takes the visitor for a guest. A press before that could
	// still go out with the old session.
	await page.waitForFunction(() => !localStorage.getItem("kvToken"));
	await submit(page).click();
	await logIn(page);
	await question.getByText("Yes").click();
	await expect(page).toHaveURL(new RegExp(`/dashboard/${id}/`));
});

test("an entry is changed by transfers", async ({ page, control, signIn }) => {
	// Round 7 began two days ago and round 8 begins in one, so changes count from round 8. Anna
	// has 1M left and paid 7 for Asante, who costs 8 by now.
	const { id, teamIds } = await offer(control, {
		rounds: { 7: -2 * DAY, 8: DAY, 9: 4 * DAY },
		players: [...players, ...newcomers],
		offers: [fives({ maxTransfersPerGameweek: 1, transferPenalty: 4 })],
		teams: [
			{
				name: "anna",
				lineUp: { f: [101, 102, 103, 105], c: 104 },
				funds: 1,
				paid: { 102: 7 },
			},
		],
	});
	await signIn("anna@example.com");
	await page.goto(`/edit/${id}/${teamIds[0]}`);
	const left = page.locator(".heading .budget");
	await expect(left).toContainText("1.0M");
	// There is nothing to send until something has changed.
	await expect(submit(page)).toHaveAttribute("disabled");
	await card(page, "Asante").locator(".remove").click();
	// Selling Asante at 8 brings back 7.5, as 0.5 of the gain goes as tax: 1.0 + 7.5 = 8.5. That
	// is just what Petrov costs.
	await expect(left).toContainText("8.5M");
	await pick(page, 112);
	await card(page, "Marín").locator(".remove").click();
	await pick(page, 113);
	// One transfer per round is free and this is the second, so it costs the penalty of 4 points.
	await expect(page.locator(".heading .cost")).toContainText("4 points");

	await tab(page, "history").click();
	const transfers = page.locator("kv-team-creation-history li");
	await expect(transfers).toHaveCount(2);
	await expect(transfers.nth(0)).toContainText("Tax: 0.5");
	await submit(page).click();
	const question = page.locator("kv-confirm-transfers");
	await expect(question).toContainText(/free/i);
	// This is a true minus sign, not a hyphen. A hyphen would not match.
	await expect(question).toContainText("−4");
	await question.getByText("Make them").click();
	await expect(page).toHaveURL(`/dashboard/${id}/${teamIds[0]}/8`);
	const changes = await control.requests(
		"PATCH",
		`/game/fantasy_teams/${teamIds[0]}`,
	);
	// Both transfers go out in a single request, in the order in which they were made, for round
	// 8.
	expect(changes).toMatchObject([
		{
			body: {
				transfers: [
					[102, 112],
					[103, 113],
				],
				internal: {},
				round: 8,
			},
		},
	]);
});

test("changes that were open when their round began go into the next one", async ({
	page,
	control,
	signIn,
}) => {
	// Round 8 begins in ten minutes, which leaves time to open the page and make a change first.
	const { id, teamIds } = await offer(control, {
		rounds: { 7: -2 * DAY, 8: 10 * 60, 9: 4 * DAY },
		players: [...players, ...newcomers],
		offers: [fives({ maxTransfersPerGameweek: 1, transferPenalty: 4 })],
		teams: [{ name: "anna", lineUp: { f: [101, 102, 103, 105], c: 104 } }],
	});
	await signIn("anna@example.com");
	await page.goto(`/edit/${id}/${teamIds[0]}`);
	await card(page, "Marín").locator(".remove").click();
	await pick(page, 113);
	// Eleven minutes pass, one more than round 8 was away. The change is still open then, so it
	// can only count from round 9.
	await control.moveClock(11 * 60_000);
	await submit(page).click();
	const notice = page.locator("kv-prompt", { hasText: "round 9" });
	await notice.getByText("OK").click();
	await page.locator("kv-confirm-transfers").getByText("Make them").click();
	await expect(page).toHaveURL(`/dashboard/${id}/${teamIds[0]}/9`);
	expect(
		await control.requests("PATCH", `/game/fantasy_teams/${teamIds[0]}`),
	).toMatchObject([{ status: 200, body: { transfers: [[103, 113]] } }]);
});

test("of two tabs that change an entry, the second one takes nothing back and costs nothing", async ({
	page,
	context,
	control,
	signIn,
}) => {
	const { id, teamIds } = await offer(control, {
		rounds: { 7: -2 * DAY, 8: DAY, 9: 4 * DAY },
		players: [...players, ...newcomers],
		offers: [fives({ maxTransfersPerGameweek: 1, transferPenalty: 4 })],
		teams: [{ name: "anna", lineUp: { f: [101, 102, 103, 105], c: 104 } }],
	});
	await signIn("anna@example.com");
	// A page of the same context shares its storage, and so Anna's session.
	const other = await context.newPage();
	// Both tabs have to show the old team before either changes it, or the second would start from
	// the new one.
	for (const tab of [page, other]) {
		await tab.goto(`/edit/${id}/${teamIds[0]}`);
		await expect(tab.locator("kv-field kv-player")).toHaveCount(5);
	}
	// A page that lies behind another may not be drawn in some browsers, so each tab comes to the
	// front before it is used.
	await page.bringToFront();
	await card(page, "Marín").locator(".remove").click();
	await pick(page, 113);
	await other.bringToFront();
	await card(other, "Asante").locator(".remove").click();
	await pick(other, 112);
	await page.bringToFront();
	await submit(page).click();
	await page.getByText("Make them").click();
	await expect(page).toHaveURL(`/dashboard/${id}/${teamIds[0]}/8`);

	await other.bringToFront();
	await submit(other).click();
	await expect(
		other.locator("kv-notification", { hasText: "Your team has changed" }),
	).toHaveCount(1);
	// The second tab now shows what the first one saved, with Aziz in the team, and has dropped
	// its own open change, so Asante is back.
	await expect(card(other, "Aziz")).toHaveCount(1);
	await expect(card(other, "Asante")).toHaveCount(1);
	await expect(other.locator("kv-confirm-transfers")).toHaveCount(0);
	expect(
		await control.requests("PATCH", `/game/fantasy_teams/${teamIds[0]}`),
	).toHaveLength(1);
});

test("players are dragged to their places", async ({ page, control }) => {
	// Ids follow the order here, from 101 for Frost to 106 for Holm. Storm, at index 4, is the one
	// player of club 2.
	const clubmates = [
		["goalkeeper", "Adam Frost"],
		["defender", "Bela Nagy"],
		["midfielder", "Carl Berg"],
		["forward", "Dino Serra"],
		["midfielder", "Emil Storm"],
		["defender", "Finn Holm"],
	].map(([position = "", name = ""], index) => ({
		id: 101 + index,
		position,
		club: index === 4 ? 2 : 1,
		price: 5,
		name,
	}));
	const { id } = await offer(control, {
		// All outfield players: the goalkeeper's place stays empty.
		players: clubmates.map((player) => ({
			...player,
			position:
				player.position === "goalkeeper" ? "midfielder" : player.position,
		})),
		offers: [
			{
				gameType: "football",
				substitutes: 1,
				goalkeeperSubstitutes: 0,
				captains: 2,
				maxPlayersPerTeam: 3,
			},
		],
	});
	// Storm stands at place 1, Frost is captain and Nagy his deputy. The id of Serra is negative,
	// and the sign has to outlast the dragging.
	const token = Token.encode({ 1: 105, c: 101, vc: 102, f: [103, -104] });
	await page.goto(`/participate/${id}/new/${token}`);
	await expect(page.locator("kv-field kv-player")).toHaveCount(5);
	await card(page, "Frost").dragTo(card(page, "Storm"));
	// The two have changed places, and the captaincy stays with the place: Storm is captain now,
	// and Frost stands at place 1.
	await expectState(page, { 1: 101, c: 105, vc: 102, f: [103, -104] });

	// Berg, a midfielder, is dropped near the corner of the forwards' area. He must keep one card,
	// and the line-up below must still hold him.
	await card(page, "Berg").dragTo(page.locator("kv-field .area.forward"), {
		targetPosition: { x: 10, y: 60 },
	});
	await expect(card(page, "Berg")).toHaveCount(1);
	await tab(page, "defender").click();
	// This drop has to change nothing: Holm gets no card and Storm stays captain. Holm is of club
	// 1, which has four of the five cards already, where `maxPlayersPerTeam` is 3.
	await row(page, "Holm").dragTo(card(page, "Storm"));
	await expect(card(page, "Storm").locator(".captain")).toHaveText("C");
	await expect(card(page, "Holm")).toHaveCount(0);
	await expectState(page, { 1: 101, c: 105, vc: 102, f: [103, -104] });
});

test("a player is found by name, price and position", async ({
	page,
	control,
}) => {
	// As 7 and 45 have no common divisor, `(index * 7) % 45` takes each value from 0 to 44 once.
	// The prices run from 4 to 12.8 in steps of 0.2, all different and out of order, so that
	// sorting has work to do.
	const midfielders = Array.from({ length: 45 }, (_, index) => ({
		id: 200 + index,
		position: "midfielder",
		price: 4 + ((index * 7) % 45) / 5,
		name: index === 20 ? "José Marín" : `Player Number${index}`,
	}));
	// Player 103 is left out, for he would be a second José Marín. With the other four there are
	// 49 players.
	const { id } = await offer(control, {
		players: [...midfielders, ...players.filter(({ id }) => id !== 103)],
		offers: [fives()],
	});
	await page.goto(`/enter/${id}`);
	await tab(page, "midfielder").click();
	const rows = page.locator("kv-team-membership");
	const prices = async () =>
		(await rows.locator(".price").allTextContents()).map(Number.parseFloat);
	// A page of the list holds 19 rows: the 45 midfielders fill two pages and leave 7 for the
	// third.
	await expect(rows).toHaveCount(19);
	expect(await control.requests("GET", "/game/real_players")).toHaveLength(1);
	const first = await prices();
	expect(first).toEqual(first.toSorted((a, b) => b - a));
	const pages = page.locator("kv-player-table kv-pagination");
	await expect(pages).toContainText("1/3");
	const next = pages.getByRole("button", { name: "Next" });
	await next.click();
	await next.click();
	await expect(rows).toHaveCount(7);

	const search = page.getByRole("textbox", { name: "Find a player" });
	// Neither the capital nor the accent has to be typed.
	await search.fill("jose");
	await expect(rows).toHaveCount(1);
	await expect(rows).toContainText("José Marín");
	// One of the 49 is shown, so 48 are filtered out.
	await expect(page.locator("kv-player-table .filtered")).toContainText("48");
	await page.getByText("Show all").click();
	await expect(search).toHaveValue("");
	await expect(rows).toHaveCount(1);
	// "Show all" also leads back to the goalkeepers, of whom Lind is the only one.
	await expect(rows).toContainText("Jonas Lind");

	await tab(page, "midfielder").click();
	await page.getByLabel("Highest price").selectOption({ label: "≤ 7.0M" });
	// The limit includes its own price: the player at index 15 costs 4 + 15 / 5 = 7.
	await expect.poll(async () => Math.max(...(await prices()))).toBe(7);
});

test.describe("on a phone", () => {
	test.use(phone);

	test("the list slides over the page, which stays where it was", async ({
		page,
		control,
	}) => {
		const { id } = await offer(control, { players, offers: [fives()] });
		// Gives the history a page before the builder, to which the second step back below can
		// lead.
		await page.goto("/tournaments/football");
		await page.goto(`/enter/${id}`);
		const list = page.locator(".player-list");
		await expect(list).toBeHidden();
		// The page grows as long as it loads.
		await page.waitForLoadState("networkidle");
		await page.mouse.wheel(0, 150);
		await expect.poll(() => page.evaluate(() => scrollY)).toBe(150);
		const place = page.getByRole("button", { name: "Pick a player: defender" });
		await place.first().tap();
		await expect(list).toBeVisible();
		await expect(row(page, "Asante")).toBeVisible();
		// The page is held in place while the list lies over it. The scroll position is checked
		// once the list has gone.
		await expect(page.locator("body")).toHaveCSS("position", "fixed");
		await pick(page, 101, 102, 103, 104);
		await tab(page, "forward").click();
		// The list stays open through the first four picks and closes by itself with the fifth,
		// when the team is full.
		await row(page, "Koster").tap();
		await expect(list).toBeHidden();
		await expectState(page, { f: [101, 102, 103, 104, 105] });
		await expect.poll(() => page.evaluate(() => scrollY)).toBe(150);

		await card(page, "Marín").tap();
		await page.getByRole("button", { name: "Exchange" }).tap();
		await expect(list).toBeVisible();
		await expect(row(page, "Marín")).toBeVisible();
		// "Exchange" takes the player off the field at once, before a new one is chosen, and the
		// address follows.
		await expect(card(page, "Marín")).toHaveCount(0);
		await expectState(page, { f: [101, 102, 104, 105] });

		// The open list counts as a step of its own: the first step back just closes it, the
		// second leaves the builder.
		await page.goBack();
		await expect(list).toBeHidden();
		await page.goBack();
		await expect(page.locator("kv-tournament-list")).toBeVisible();
		await expect(page.locator("body")).not.toHaveCSS("position", "fixed");
		await page.goForward();
		// The team comes back as it was left, without Marín.
		await expect(page.locator("kv-field kv-player")).toHaveCount(4);
	});
});

test("a friend enters a private tournament by its invitation", async ({
	page,
	control,
	signIn,
}) => {
	const { id, token } = await offer(control, {
		players,
		offers: [fives({ userId: 5, isPrivate: true, captains: 0 })],
	});
	await signIn("marcus@example.com");
	await page.goto(`/challenge/${token}`);
	await pick(page, 101);
	// The address carries just the last part of the invitation, after its final dot, beside the
	// line-up, and has to keep it as players are added.
	const s = token?.split(".").at(-1);
	await expectState(page, { f: [101], s });
	await pick(page, 102, 103, 104, 105);
	await submit(page).click();
	await page.locator("kv-prompt").getByText("Yes").click();
	await expect(page).toHaveURL(new RegExp(`/dashboard/${id}/`));
	const [entry] = await control.requests("POST", "/game/fantasy_teams");
	// The entry is sent with the whole invitation, not just the part in the address.
	expect(entry?.body).toMatchObject({ fantasyTeam: { token } });
});
