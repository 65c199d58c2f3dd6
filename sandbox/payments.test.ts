/*
 * Plays deposits and withdrawals against running services and checks what they do to a user's
 * money. Requests go to the wallet as a client would send them, `press` answers on the provider's
 * page, and `control` does what no user can: reset the data, move the clock, lose answers, end a
 * payment. The tests share one set of services, so a reset before each of them keeps their sums
 * apart. Balances are read as a list of main, bonus and locked money.
 */
import { afterAll, beforeEach, expect, test } from "vitest";
import { start } from "./start";
import { call, client } from "./testing";

const services = await start({ speed: 0, site: "http://site.test" });
afterAll(() => services.stop());
const { control, signIn } = client(services);
const { world, wallet, url } = services;

let marcus: string;
// Each test starts from the reset data with a new token for Marcus, whose main money is then 500.
// The sums below build on that.
beforeEach(async () => {
	await control("POST reset");
	marcus = await signIn("marcus");
});

const CARD = 1;
const NETELLER = 3;
const BANK = 4;

/**
 * `uuid` marks a request as the same one sent again; without it, two equal requests are two
 * payments.
 */
const send = (token: string, transactionRequest: object, uuid?: string) =>
	call(`${wallet}/transaction_requests`, {
		method: "POST",
		token,
		body: { transactionRequest, uuid },
	});

/** Main, bonus and locked money. */
const money = async (token: string): Promise<number[]> =>
	(await call(`${wallet}/accounts/my`, { token })).body.accounts.map(
		({ balance }: { balance: number }) => balance,
	);

const statusOf = async (token: string, id: number) =>
	(await call(`${wallet}/transaction_requests/${id}`, { token })).body
		.transactionRequest.status;

/** Presses a button on the provider's page: where it leads. */
const press = async (id: number, result: string) =>
	(
		await fetch(`${url}/pay/${id}/result`, {
			method: "POST",
			body: new URLSearchParams({ result }),
			redirect: "manual",
		})
	).headers.get("location");

/**
 * The first two lead straight to the site, the last to a page of the services themselves, so the
 * tests can tell the ways back apart.
 */
const ways = {
	successUrl: "http://site.test/cashier/financial",
	errorUrl: "http://site.test/cashier/financial",
	cancelUrl: `${url}/payment/canceled`,
};

const byCard = async (more = {}) =>
	(
		await send(marcus, {
			operation: "deposit",
			providerId: CARD,
			amount: 50,
			...ways,
			...more,
		})
	).body.transactionRequest;

// The sum is the main money right after the press: 500 + 50 = 550 when paid at once, and still 500
// when the money comes later.
test.each([
	["success", "approved", 550],
	["later", "pending", 500],
	["error", "declined", 500],
	["cancel", "canceled", 500],
])("a payment that ends with %s does so once", async (result, status, main) => {
	const { id } = await byCard();
	const cashier = `http://site.test/cashier/financial?id=${id}`;
	// The cashier's address gets the payment's id added, while the address for cancelling is used
	// as it was given.
	const back = result === "cancel" ? ways.cancelUrl : cashier;
	expect(await press(id, result)).toBe(back);
	expect(await statusOf(marcus, id)).toBe(status);
	expect((await money(marcus))[0]).toBe(main);

	// Once one button has been pressed, the others change nothing: each leads back to where the
	// first one led.
	for (const again of ["success", "later", "error", "cancel"]) {
		expect(await press(id, again), again).toBe(back);
	}
	// Only now does a payment put off with "later" arrive. A second credit from the presses above
	// would show here as 600 instead of 550.
	await control("POST clock", { by: 11_000 });
	const isPaid = result === "success" || result === "later";
	expect((await money(marcus))[0]).toBe(isPaid ? 550 : 500);
	expect(await statusOf(marcus, id)).toBe(isPaid ? "approved" : status);
});

test("the provider's page shows what the form has brought", async () => {
	const { id, formData, url: page } = await byCard({ firstName: "<b>Mar" });
	const form = new FormData();
	for (const [name, value] of formData) form.set(name, value);
	// The phone sends it in the background, and opens the address at which it ends.
	for (const body of [form, new URLSearchParams(formData)]) {
		// `fetch` follows the redirect, so `answer.url` is the address at which the form ended. It
		// is then read again by a plain GET without the fields, and the page must still show them.
		const answer = await fetch(page, { method: "POST", body });
		const text = await (await fetch(answer.url)).text();
		// The first name comes back escaped, 60 and 62 being the character codes of "<" and ">".
		expect(text).toContain("&#60;b&#62;Mar");
		expect(text).toContain("50.00");
	}
	expect(await statusOf(marcus, id)).toBe("pending");
});

test("a bonus comes with the money, up to its limit", async () => {
	const { body } = await call(`${wallet}/bonus_codes/check`, {
		method: "POST",
		token: marcus,
		body: { name: "welcome" },
	});
	const bonusCodeId = body.bonusCode.id;
	const { id } = await byCard({ bonusCodeId });
	expect(await money(marcus)).toEqual([500, 0, 50]);
	await press(id, "success");
	// 50 brings a bonus of 7.5, which is 15 percent. At that rate 1000 would bring 150, but only
	// 50 is added: 7.5 + 50 = 57.5.
	expect(await money(marcus)).toEqual([550, 7.5, 50]);
	await press((await byCard({ bonusCodeId, amount: 1000 })).id, "success");
	expect(await money(marcus)).toEqual([1550, 57.5, 50]);
});

test("who cancels a deposit pays nothing any more; who has paid can't cancel", async () => {
	const cancel = (id: number) =>
		call(`${wallet}/transaction_requests/${id}`, {
			method: "DELETE",
			token: marcus,
		});
	const first = await byCard();
	expect((await cancel(first.id)).status).toBe(200);
	// The provider's page can still be open after the cancelling; a press on it must not bring the
	// money back to life.
	await press(first.id, "success");
	expect((await money(marcus))[0]).toBe(500);
	expect(await statusOf(marcus, first.id)).toBe("canceled");

	const second = await byCard();
	// After "later" the payment is still pending, yet the user has done his part, so cancelling is
	// refused and the money arrives with the clock.
	await press(second.id, "later");
	expect((await cancel(second.id)).status).toBe(422);
	await control("POST clock", { by: 11_000 });
	expect((await money(marcus))[0]).toBe(550);
});

test("a deposit whose answers are lost is made once", async () => {
	const deposit = {
		operation: "deposit",
		providerId: NETELLER,
		amount: 20,
		accountId: "marcus@example.com",
		verificationCode: "123456",
	};
	const path = "/wallet/v1/transaction_requests";
	// The next two answers are lost although the requests are carried out. The third, with the
	// same uuid, gets the payment already made: 500 + 20 = 520, not 560.
	await control("POST next", { method: "POST", path, lose: true, times: 2 });
	await expect(send(marcus, deposit, "a")).rejects.toThrow();
	await expect(send(marcus, deposit, "a")).rejects.toThrow();
	const { transactionRequest } = (await send(marcus, deposit, "a")).body;
	expect(transactionRequest).toMatchObject({ flow: "api", status: "approved" });
	expect((await money(marcus))[0]).toBe(520);
	const list = await call(`${wallet}/transaction_requests/financial?`, {
		token: marcus,
	});
	// The total also counts the payments that the reset data hold for Marcus, so it changes with
	// the sample data.
	expect(list.body.total).toBe(46);

	// The verification code decides how the payment ends. No uuid is sent here, so each request is
	// a new one, and neither moves money.
	const codes = { "000000": "declined", "111111": "pending" };
	for (const [verificationCode, status] of Object.entries(codes)) {
		const answer = await send(marcus, { ...deposit, verificationCode });
		expect(answer.body.transactionRequest.status).toBe(status);
	}
	expect((await money(marcus))[0]).toBe(520);
});

const withdrawal = { operation: "withdraw", providerId: BANK, amount: 21 };

// Anna starts with 100, 7 and 3. A request for 21 moves that sum from main to locked money, giving
// 79, 7 and 24. Approval takes it out of the locked money; a rejection or cancelling puts it back
// into the main money.
test.each([
	["approved", [79, 7, 3]],
	["rejected", [100, 7, 3]],
	["canceled", [100, 7, 3]],
])("a withdrawal that is %s", async (status, after) => {
	const anna = await signIn("anna");
	const { transactionRequest } = (await send(anna, withdrawal)).body;
	expect(transactionRequest).toMatchObject({
		status: "requested",
		isWithdrawal: true,
	});
	expect(await money(anna)).toEqual([79, 7, 24]);
	const { id } = transactionRequest;
	await control("POST payments", { id, status: "processing" });
	expect(await money(anna)).toEqual([79, 7, 24]);
	await control("POST payments", { id, status });
	expect(await money(anna)).toEqual(after);
	// A payment that has ended can't end again, or a late rejection would pay back the 21 a second
	// time.
	const { error } = await control("POST payments", { id, status: "rejected" });
	expect(error).toBe("transaction_request.ended");
	expect(await money(anna)).toEqual(after);
});

test("withdrawals that break a rule are refused with their reason", async () => {
	const anna = await signIn("anna");
	const reason = async (token: string, more = {}) => {
		// Every refusal must also leave the balances as they were, so they are compared before the
		// reason is looked at.
		const before = await money(token);
		const { status, body } = await send(token, { ...withdrawal, ...more });
		expect(status).toBe(422);
		expect(await money(token)).toEqual(before);
		return body.errors.amount[0];
	};
	expect(await reason(await signIn("ivar"))).toContain("identity");
	expect(await reason(anna, { amount: 10 })).toContain("10.99 and 500.50");
	expect(await reason(anna, { amount: -20 })).toContain("10.99 and 500.50");
	expect(await reason(anna, { amount: "all" })).toContain("10.99 and 500.50");
	// 101 lies within the limits but above Anna's main money of 100, so it reaches the check of
	// the balance.
	expect(await reason(anna, { amount: 101 })).toContain("balance");
	expect(await reason(anna, { providerId: CARD })).toContain("Credit Card");
	// Written straight into the record, and last, because from here on the limit would also hold
	// for the cases above.
	world.wallet.users.need(12).withdrawalsInfo = { dailyLimitReached: true };
	expect(await reason(anna)).toContain("today");
});

test("each end reaches its user, also one that moves no money", async () => {
	const heard: unknown[] = [];
	const { deliver } = world;
	world.deliver = ({ user }, event, data) => {
		const { accounts } = data as { accounts: { balance: number }[] };
		heard.push([user, event, accounts[0]?.balance]);
	};
	const { id } = await byCard();
	await control("POST payments", { id, status: "declined" });
	await press((await byCard()).id, "success");
	// Put back before the check, so that a failed check doesn't leave the listener in place for
	// the tests that follow.
	world.deliver = deliver;
	expect(heard).toEqual([
		[1003, "accounts:my", 500],
		[1003, "accounts:my", 550],
	]);
});

test("nobody reads or cancels the payments of others, but administrators", async () => {
	const { id } = await byCard();
	// Anna asks first: her refusals leave the payment pending, and Ada can then still cancel it.
	// For the same reason the DELETE stands last in `statuses`.
	const [anna, ada] = [await signIn("anna"), await signIn("ada")];
	const address = `${wallet}/transaction_requests`;
	const statuses = async (token: string) => [
		(await call(`${address}/${id}`, { token })).status,
		(await call(`${address}/financial?userId=1003`, { token })).status,
		(await call(`${address}/${id}`, { method: "DELETE", token })).status,
	];
	expect(await statuses(anna)).toEqual([403, 403, 403]);
	expect(await statuses(ada)).toEqual([200, 200, 200]);
});

test("the ledger is searched and sorted by what it shows", async () => {
	const read = async (query: string) =>
		(await call(`${wallet}/bets?limit=500&${query}`, { token: marcus })).body;
	const all = await read("order=pool&descending=true");
	const poolOf = new Map<number, number>(
		all.bets.map(({ id, poolId }: { id: number; poolId: number }) => [
			id,
			all.pools.find((pool: { id: number }) => pool.id === poolId).uid,
		]),
	);
	// A transaction without a bet counts as pool 0, and so comes last in descending order.
	const uids: number[] = all.transactions.map(
		({ betId }: { betId: number | null }) => poolOf.get(betId ?? 0) ?? 0,
	);
	expect(uids).toEqual(uids.toSorted((one, other) => other - one));
	// What has come in stands below "debit".
	const { transactions } = await read("order=debit&descending=true");
	const [highest, next] = transactions;
	expect([highest.type, next.type]).toEqual(["credit", "credit"]);
	expect(highest.amount).toBeGreaterThanOrEqual(next.amount);
	const found = await read(`pool=${uids[0]}`);
	// The search must find as many rows as the full list has for this pool, which needs the limit
	// of 500 to cover the whole ledger.
	expect(found.total).toBe(uids.filter((uid) => uid === uids[0]).length);
});
