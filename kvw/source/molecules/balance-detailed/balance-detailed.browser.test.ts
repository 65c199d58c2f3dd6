/*
 * Checks in a browser what the detailed balance shows: the amounts with their sum, a change of
 * user while an answer is still on its way, and a new try after a failure. `server.reply` is set
 * before the element is placed, since the element asks for the money by itself. `answer` builds a
 * reply from four figures, and `amounts` reads back what is drawn.
 */
import "../../lib/model/testing";
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import texts from "../../../../sandbox/texts/en/balance-detailed.json";
import failure from "../../../../sandbox/texts/en/failure.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, place, useTexts } from "../../lib/testing";
import { Account } from "../../models/tillora/account";
import { config } from "../../services/config";
import type { BalanceDetailed } from "./balance-detailed";
import "./balance-detailed";

const OWN = 5;
const ANNA = 42;
const BEA = 43;

/** What the wallet tells of somebody: the main account, in play, the bonus, what is on its way out. */
const answer = (uid: number, [main, inPlay, bonus, locked]: unknown[]) => ({
	user: {
		id: uid * 10,
		uid,
		inPlay,
		mainAccountId: uid * 100,
		bonusAccountId: uid * 100 + 1,
		pendingWithdrawalsAccountId: uid * 100 + 2,
	},
	accounts: [main, bonus, locked].map((balance, index) => ({
		id: uid * 100 + index,
		balance,
	})),
});

/**
 * A request without `userId` is for the signed-in user, here 5.
 */
const askedFor = (url: string) =>
	Number(new URL(url).searchParams.get("userId") ?? OWN);

beforeAll(() =>
	useTexts({
		"balance-detailed": texts,
		failure,
		currency: { amount: "{currency}{amount}" },
	}),
);

beforeEach(() => {
	// Of the three parts between the dots only the middle one is filled: the login as JSON in
	// Base64.
	config.token = `.${btoa(JSON.stringify({ id: OWN }))}.`;
	server.requests = [];
	Account.clearHTTPCache();
});

const amounts = ({ shadowRoot }: BalanceDetailed) =>
	[...(shadowRoot?.querySelectorAll("dd") ?? [])].map(
		({ textContent }) => textContent,
	);

// The first sum is 10 + 5 + 3 = 18, without the bonus of 7. Amounts may come as strings, so
// "10.50" and "2" have to give 12.5 and not a joined text, and null counts as 0.
test.each([
	[
		[10, 5, 7, 3],
		["€10", "€5", "€7", "€3", "€18"],
	],
	[
		["10.50", "2", "0.00", "0"],
		["€10.5", "€2", "€0", "€0", "€12.5"],
	],
	[
		[10, null, 0, 3],
		["€10", "€0", "€0", "€3", "€13"],
	],
])("of %j all but the bonus is added up", async (money, shown) => {
	server.reply = () => answer(OWN, money);
	const purse = await place<BalanceDetailed>(
		"<kv-balance-detailed></kv-balance-detailed>",
	);
	await expect.poll(() => amounts(purse)).toEqual(shown);
	await expectAccessible(purse);
});

test("somebody else's money takes the place of the last one's at once, whatever comes late", async () => {
	let arrive = (_: object) => {};
	// Stays pending until `arrive` is called, so that this answer comes after the one to a later
	// choice.
	const late = new Promise<object>((resolve) => (arrive = resolve));
	server.reply = ({ url }) =>
		askedFor(url) === BEA ? late : answer(askedFor(url), [1, 0, 0, 0]);
	const purse = await place<BalanceDetailed>(
		`<kv-balance-detailed user-id="${ANNA}"></kv-balance-detailed>`,
	);
	await expect.poll(() => purse.user?.uid).toBe(ANNA);
	purse.userId = BEA;
	await expect.poll(() => server.requests.length).toBe(2);
	// The former user has to be gone while the new answer is still pending.
	expect(purse.user).toBeUndefined();
	purse.userId = ANNA;
	await expect.poll(() => purse.user?.uid).toBe(ANNA);
	arrive(answer(BEA, [2, 0, 0, 0]));
	// A late answer that is rightly dropped changes nothing that could be polled for, so a short
	// wait gives it time to show up.
	await new Promise((resolve) => setTimeout(resolve, 50));
	expect(purse.user?.uid).toBe(ANNA);
	expect(amounts(purse)[0]).toBe("€1");
});

test("without an answer it says so, and another try shows the money", async () => {
	vi.spyOn(console, "error").mockImplementation(() => {});
	server.reply = () => Response.json({}, { status: 500 });
	const purse = await place<BalanceDetailed>(
		`<kv-balance-detailed user-id="77"></kv-balance-detailed>`,
	);
	const again = () => purse.shadowRoot?.querySelector("kv-button");
	// The list of amounts has no button, so finding one means that the failure notice is drawn.
	await expect.poll(again).toBeTruthy();
	server.reply = () => answer(77, [4, 0, 0, 0]);
	again()?.click();
	await expect.poll(() => amounts(purse)[0]).toBe("€4");
});
