/*
 * Tests the payments list in a real browser against a fake server. Before each test user 1003 is
 * signed in and the server answers with what payments and total hold when a request arrives, so a
 * test fills payments before it opens the list and can change them later to play a payment that
 * has moved on. The server records its requests, and asked shortens them to method and path, so
 * that the tests can check both what is drawn and what was sent, in order.
 */
import "../../lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import texts from "../../../../sandbox/texts/en/transactions.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { config } from "../../services/config";
import emitter from "../../services/emitter";
import type { TransactionsFinancial } from "./transactions-financial";
import "./transactions-financial";

const HOUR = 3_600_000;
const hoursAgo = (hours: number) =>
	new Date(Date.now() - hours * HOUR).toISOString();

/**
 * The tag in the first name has to come out as plain text, not as markup.
 */
const providers = [
	{ id: 1, name: "Credit <b>Card" },
	{ id: 4, name: "Bank Transfer" },
];

const payment = {
	operation: "deposit",
	providerId: 1,
	amount: "12.5",
	fee: 0.75,
	status: "approved",
	createdAt: hoursAgo(100),
};

let payments: object[];
let total: number;

/**
 * The middle one of the three parts carries the id as base64 JSON, as in a JSON Web Token.
 */
const signIn = (id: number) => {
	config.token = `e30.${btoa(JSON.stringify({ id }))}.x`;
};

beforeEach(async () => {
	await page.viewport(1200, 800);
	await useTexts({ transactions: texts, failure: { unknown: "It failed" } });
	config.currency = "";
	signIn(1003);
	server.requests = [];
	total = 40;
	server.reply = ({ method }) =>
		method === "DELETE"
			? {}
			: { transactionRequests: payments, providers, total };
});

const rows = ({ shadowRoot }: TransactionsFinancial) => [
	...(shadowRoot?.querySelectorAll<HTMLElement>("kv-row") ?? []),
];

const asked = () =>
	server.requests.map(
		({ method, url }) => `${method} ${url.replace("http://wallet.test/", "")}`,
	);

/**
 * Waits for a first row, so payments must hold at least one entry, or the wait times out.
 */
async function open(attributes = ""): Promise<TransactionsFinancial> {
	const list = await place<TransactionsFinancial>(
		`<kv-transactions-financial ${attributes}></kv-transactions-financial>`,
	);
	await vi.waitUntil(() => rows(list).length);
	await frames();
	return list;
}

test("lets people cancel only what nobody has begun to pay", async () => {
	// Being "pending" rules out a bank transfer alone, so a pending request without a provider can
	// still be cancelled.
	const cases: [status: string, providerId: number | null, can: boolean][] = [
		["requested", 4, true],
		["pending", 4, false],
		["pending", 1, true],
		["pending", null, true],
		["processing", 1, false],
		["approved", 1, false],
	];
	// Every request has the ticket type, yet the ticket shows in the fourth row alone: the others
	// have a providerId, which goes first.
	payments = cases.map(([status, providerId], index) => ({
		...payment,
		id: 10 + index,
		status,
		providerId,
		type: "TournamentTicket",
	}));
	const list = await open('hidecolumns=\'["id", "fee"]\'');
	expect(
		rows(list).map((row) => Boolean(row.querySelector(".cancel-btn"))),
	).toEqual(cases.map(([, , can]) => can));
	const [bank, , card, ticket] = rows(list).map((row) =>
		row.querySelector(".provider"),
	);
	expect(bank?.textContent).toBe("Bank Transfer");
	expect(card?.textContent).toBe("Credit <b>Card");
	expect(ticket?.querySelector("kv-icon")).toMatchObject({
		name: "ui--ticket",
	});
	expect(rows(list)[0]?.querySelector(".amount")?.textContent).toBe(" €12.50");
	await expectAccessible(list);
});

test("asks again after a payment, and for what is still open", async () => {
	// An approved deposit of this age is reported as holding withdrawals back; the pending one of
	// 100 hours that replaces it below isn't.
	payments = [{ ...payment, id: 20, createdAt: hoursAgo(71.94) }];
	const heard = vi.fn();
	addEventListener("withdrawal:request", heard);
	const list = await open('limit="10" page="3"');
	expect(asked()).toEqual([
		"GET transaction_requests/financial?userId=1003&page=3&limit=10",
	]);
	expect(heard.mock.lastCall?.[0].disabledWithdrawal).toBe(true);
	// An approved payment isn't open any more, so the returning socket must not cause a second
	// request.
	emitter.emit("socket:return");
	await frames();
	expect(asked()).toHaveLength(1);

	payments = [{ ...payment, id: 21, status: "pending" }];
	emitter.emit("payment:sent");
	await vi.waitFor(() =>
		expect(heard.mock.lastCall?.[0].disabledWithdrawal).toBe(false),
	);
	// Now the payment is pending, so this asks again. The count is read without waiting: the
	// request has to leave during the emit.
	emitter.emit("socket:return");
	expect(asked()).toHaveLength(3);

	// The first row of the page stays in view.
	list.limit = 20;
	await frames(3);
	// Page 3 with 10 rows begins at row 30, counted from 0. With 20 rows to a page, that row lies
	// on page 1, which holds rows 20 to 39.
	expect(asked().slice(3)).toEqual([
		"GET transaction_requests/financial?userId=1003&page=1&limit=20",
	]);
});

// The status is what the server tells after the failure. "processing" is too late by its status,
// whereas "pending" on a card could still be cancelled, so there the 422 has to decide.
test.each([
	["processing", 500, texts.too_late],
	["pending", 422, texts.too_late],
	["canceled", 422, texts.was_cancelled],
	["requested", 500, "It failed"],
])(
	"cancels once, and when that fails tells what became of a payment that is %s after %i",
	async (status, code, told) => {
		// Opened as "requested", because the button must be there to be pressed.
		payments = [{ ...payment, id: 30, status: "requested" }];
		const list = await open();
		const cancel = () =>
			rows(list)[0]?.querySelector<HTMLElement>(".cancel-btn")?.click();
		const sure = vi.spyOn(globalThis, "confirm").mockReturnValue(false);
		// Refused in the dialog, so this press must not send a DELETE.
		cancel();
		sure.mockReturnValue(true);
		const changed = vi.fn();
		list.addEventListener("transactions:change", changed);
		vi.spyOn(console, "warn").mockReturnValue();
		const { reply } = server;
		server.reply = (sent) => {
			if (sent.method === "DELETE")
				return Response.json({ error: "on_its_way" }, { status: code });
			return sent.url.includes("/30")
				? { transactionRequest: payments[0] }
				: reply(sent);
		};
		payments = [{ ...payment, id: 30, status }];
		cancel();
		// The first press has already put the id into the set, so this one sends nothing.
		cancel();
		// The id leaves the set after the reload, so all three requests have been sent by then.
		await vi.waitUntil(() => !list.cancelled.size);
		expect(asked().slice(1)).toEqual([
			"DELETE transaction_requests/30",
			"GET transaction_requests/30?",
			"GET transaction_requests/financial?userId=1003&page=0",
		]);
		expect(changed).toHaveBeenCalledTimes(status === "canceled" ? 1 : 0);
		const toast = () => document.querySelector("kv-notification");
		await expect.poll(() => toast()?.textContent).toBe(told);
		// Otherwise the next case could find this message instead of its own.
		toast()?.remove();
	},
);

test("never shows one user's payments to another", async () => {
	payments = [{ ...payment, id: 40 }];
	const list = await open();
	signIn(1005);
	server.reply = () => Response.json({}, { status: 500 });
	vi.spyOn(console, "error").mockReturnValue();
	// Draws without loading: the rows must go because the token names another user, before any new
	// answer comes.
	list.render();
	await frames();
	expect(rows(list)).toEqual([]);
	// A failed load for the new user must show the failure and not bring the old rows back.
	await list.load();
	await frames(3);
	expect(rows(list)).toEqual([]);
	expect(list.shadowRoot?.querySelector(".failure")?.textContent).toContain(
		texts.failed,
	);
});
