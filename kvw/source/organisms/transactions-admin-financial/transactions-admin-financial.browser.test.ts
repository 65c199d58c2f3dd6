/*
 * Runs the administrator's list in a real browser page against a scripted server, from the buttons
 * it offers to the requests it sends and the messages it shows. Tests set `rows` to what the
 * server holds and `decide` to how it answers a decision, then open the list and press buttons in
 * its shadow root. Changing `rows` after opening makes the server differ from what the list shows,
 * which is how another administrator's work is imitated. The recorded server requests then tell
 * what was asked or sent, and they are emptied before each test.
 */
import "../../lib/model/testing";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import texts from "../../../../sandbox/texts/en/transactions.json";
import { server } from "../../lib/model/testing";
import {
	expectAccessible,
	frames,
	place,
	typeAtOnce,
	useTexts,
} from "../../lib/testing";
import { Provider } from "../../models/tillora/provider";
import { TransactionRequest } from "../../models/tillora/transaction-request";
import type { Prompt } from "../../molecules/prompt/prompt";
import { closeDialog } from "../../services/overlays/modal";
import { ROUTER } from "../../services/router";
import type { TransactionsAdminFinancial } from "./transactions-admin-financial";
import "./transactions-admin-financial";

/**
 * The names matter: the rules for buttons compare them with "Bank Transfer" and "Manual Credit".
 * The aliases are what the provider filter offers.
 */
const providers = [
	{ id: 1, name: "Credit Card", alias: "credit_card" },
	{ id: 4, name: "Bank Transfer", alias: "bank_transfer_india" },
	{ id: 5, name: "Manual Credit", alias: "manual_credit" },
];
const [CARD, BANK, CREDIT] = providers.map(({ id }) => id);

/**
 * Unless fields say otherwise, this is a requested withdrawal by bank transfer, the kind with the
 * longest chain of decisions. The fields are spread last, so they win over the defaults.
 */
const request = (id: number, fields: object) => ({
	id,
	userId: 10,
	providerId: BANK,
	operation: "withdraw",
	isWithdrawal: true,
	amount: "12.5",
	fee: 0.75,
	status: "requested",
	comment: null,
	createdAt: "2026-05-30T18:45:00Z",
	...fields,
});

/**
 * What the server holds at the moment. It is read at each reply, so a new value reaches the list
 * only when the list, or a decision, asks again.
 */
let rows: ReturnType<typeof request>[];
let total: number;
/** What the server says to a decision. */
let decide: (body: { transactionRequest?: object }) => object;

// The list builds its links from route names, so these must exist before it is drawn. The first is
// the default context for a user's name.
for (const [name, address] of Object.entries({
	"user-transactions": "/balance/{user}",
	"user-profile": "/user/{user}",
	"bank-transfer-details": "/bank/{transaction}",
}))
	ROUTER.route(name, address);

beforeEach(async () => {
	await page.viewport(1400, 900);
	await useTexts({ transactions: texts });
	localStorage.clear();
	// The list loads the providers without `$reload`, unlike the requests, so an answer kept from
	// an earlier test must not stand in for a new one.
	Provider.clearHTTPCache();
	server.requests = [];
	total = 16;
	decide = (body) => body;
	// Each decision begins with the browser's own confirm, which is answered with yes unless a
	// test says otherwise.
	vi.spyOn(globalThis, "confirm").mockReturnValue(true);
	vi.spyOn(console, "warn").mockReturnValue();
	// The order of the checks counts: whatever is not a GET is a decision, then come the
	// providers, then a single request by the number in its address, and what remains is the list.
	server.reply = ({ body, method, url }) => {
		if (method !== "GET") return decide(body as object);
		if (url.includes("/providers")) return { providers };
		const [, id] = /transaction_requests\/(\d+)/.exec(url) ?? [];
		if (id)
			return { transactionRequest: rows.find((row) => row.id === Number(id)) };
		// Rows are copied, so the objects in a list reply are not those in `rows`. One user's name
		// contains markup, which lets a test see that names are shown as text.
		return {
			transactionRequests: rows.map((row) => ({ ...row })),
			total,
			users: [
				{ id: 10, uid: 1003, name: "mar<b>cus", campaignId: 15 },
				{ id: 9, uid: 1009, name: "vera" },
			],
			campaigns: [{ id: 15, name: "Spring" }],
		};
	};
	// Dialogs and notifications are looked up in the document, outside the list, so they are
	// removed here lest the next test find an old one.
	onTestFinished(() => {
		for (const it of document.querySelectorAll("kv-modal, kv-notification"))
			it.remove();
	});
});

const all = ({ shadowRoot }: TransactionsAdminFinancial, selector: string) => [
	...(shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];
const textsOf = (list: TransactionsAdminFinancial, selector: string) =>
	all(list, selector).map(({ textContent }) => textContent.trim());

async function open(attributes = "") {
	const list = await place<TransactionsAdminFinancial>(
		`<kv-transactions-admin-financial ${attributes}></kv-transactions-admin-financial>`,
	);
	// Rows and providers come from separate requests, and either may be last. Both must be there
	// before the buttons and filters can be checked.
	await vi.waitUntil(() => list.rows && list.choices.providers.length);
	await frames(3);
	return list;
}

/** The queries of the list since the last time. */
const asked = () =>
	server.requests
		.splice(0)
		.filter(({ url }) => url.includes("/financial"))
		.map(({ url }) => decodeURIComponent(url.split("?")[1] ?? ""));
/**
 * Leaves the record as it is, whereas `asked` empties it. Repeated calls therefore count
 * everything sent since the record was last cleared.
 */
const sent = () =>
	server.requests.filter(({ method }) => method !== "GET") as {
		method: string;
		url: string;
		body: { uuid: string; comment?: string; transactionRequest?: object };
	}[];

/**
 * Without a third argument no question is answered, null presses the button that goes without a
 * reason, and a text is typed in. It returns once no decision is pending any more.
 */
const press = async (
	list: TransactionsAdminFinancial,
	label: string,
	reason?: string | null,
) => {
	const button = all(list, ".action kv-button").find(
		({ textContent }) => textContent === label,
	);
	// The button is pressed twice on purpose. The first press puts the id in `decided` before
	// anything is awaited, so the second must come to nothing; tests that count what was sent rely
	// on this.
	button?.click();
	button?.click();
	if (reason !== undefined) await answerWith(reason);
	await vi.waitUntil(() => !list.decided.size);
	await frames(3);
};

const questionAsked = () =>
	document.querySelector<Prompt>("kv-modal[open] kv-prompt");

/** Gives a reason, or presses the button that goes without one. */
async function answerWith(reason: string | null) {
	const question = await vi.waitUntil(questionAsked);
	await frames(3);
	const within = (selector: string) =>
		question.shadowRoot?.querySelector<HTMLElement>(selector) as HTMLElement;
	if (reason === null) {
		const refusal = within(".responses kv-button[bordered]");
		expect(refusal.textContent).toBe("Without a reason");
		refusal.click();
	} else {
		await userEvent.fill(within("input"), reason);
		await userEvent.keyboard("{Enter}");
	}
	// The question has to be gone from the page, or the next search for an open one could find it
	// again.
	await vi.waitUntil(() => !question.isConnected);
}
const toast = () => document.querySelector("kv-notification")?.textContent;

// Each case is one row, with ids from 10 upwards, and the expected buttons are in the order in
// which they are drawn. The fourth case shows that a deposit by bank transfer gets the same
// buttons as a withdrawal.
test("offers what each kind of request allows in its status", async () => {
	const deposit = { operation: "deposit", isWithdrawal: false };
	const cases: [fields: object, buttons: string][] = [
		[{}, "Approve Reject"],
		[{ status: "pending" }, "Processing Cancel"],
		[{ status: "processing" }, "Complete Decline"],
		[deposit, "Approve Reject"],
		[{ providerId: CARD }, "Cancel"],
		[{ providerId: CARD, status: "processing" }, ""],
		[{ ...deposit, providerId: CREDIT }, "Approve Cancel"],
		[{ ...deposit, providerId: CREDIT, status: "pending" }, ""],
		[{ ...deposit, providerId: CARD, status: "pending" }, "Cancel"],
		[{ status: "approved" }, ""],
	];
	rows = cases.map(([fields], index) => request(10 + index, fields));
	const list = await open('context="user-profile"');
	// The row of filters is a kv-row as well, so it is left out to keep one cell for each case.
	const buttons = all(list, "kv-row:not(.admin-filters) > .action").map(
		(cell) =>
			[...cell.querySelectorAll("kv-button")]
				.map(({ textContent }) => textContent)
				.join(" "),
	);
	expect(buttons).toEqual(cases.map(([, expected]) => expected));
	const links = all(list, "kv-row a").map((link) => link.getAttribute("href"));
	// The context attribute leads the name to the profile route, with the uid 1003 and not the id
	// 10. The second link is the bank transfer of the first row, which does have the id 10.
	expect(links.slice(0, 2)).toEqual(["/user/1003", "/bank/10"]);
	// The slice skips id and date and stops before status and action, leaving the six columns from
	// user to fee.
	expect(textsOf(list, "kv-row:nth-of-type(2) > kv-col").slice(2, 8)).toEqual([
		"mar<b>cus",
		"Spring",
		"Bank Transfer",
		"Withdrawal",
		"12.5",
		"0.75",
	]);
	await expectAccessible(list);
});

test("begins with what its host has chosen, and asks for each change once", async () => {
	rows = [request(30, {})];
	const list = await open(
		`user-id="1003" operations='["withdraw"]' statuses='["pending"]'`,
	);
	const start = "userId=1003&page=0&limit=15";
	expect(asked()).toEqual([
		`${start}&statuses[]=pending&operations[]=withdraw`,
	]);
	const toggles = () => all(list, ".status kv-toggle");
	const checked = () =>
		toggles()
			.filter((toggle) => toggle.matches("[checked]"))
			.map(({ textContent }) => textContent);
	expect(checked()).toEqual(["Pending"]);
	// Turning to page 1 first makes it visible that a new choice goes back to page 0.
	list.page = 1;
	await frames(3);
	// Index 0 is "All", so index 2 is the second status, "Approved". It is added to the "Pending"
	// that the host chose.
	toggles()[2]?.click();
	await frames(3);
	expect(checked()).toEqual(["Pending", "Approved"]);
	// It stays on, however often it is pressed.
	for (let times = 0; times < 2; times++) {
		toggles()[0]?.click();
		await frames(3);
		expect(checked()).toEqual(["All"]);
	}
	const withdrawals = "operations[]=withdraw";
	// Three queries for four changes: the second press on "All" leaves the filter as it was and
	// asks nothing.
	expect(asked()).toEqual([
		`userId=1003&page=1&limit=15&statuses[]=pending&${withdrawals}`,
		`${start}&statuses[]=pending&statuses[]=approved&${withdrawals}`,
		`${start}&${withdrawals}`,
	]);

	// Months count from 0, so 4 is May. The date is made in local time and then written in UTC, as
	// the list does with the day that was typed, so the test holds in any time zone.
	const midnight = new Date(2026, 4, 30).toISOString();
	for (const [name, value] of [
		["date", "2026-05-30"],
		["id", "30"],
		["id", ""],
	] as const) {
		const field = all(list, `.${name} input`)[0] as HTMLInputElement;
		field.focus();
		typeAtOnce(field, value);
		field.blur();
		await frames(3);
	}
	// The date stays in force while the id changes. An emptied id is sent as `id=`, not left out.
	expect(asked()).toEqual([
		`${start}&${withdrawals}&date=${midnight}`,
		`${start}&${withdrawals}&id=30&date=${midnight}`,
		`${start}&${withdrawals}&id=&date=${midnight}`,
	]);
});

test("a decision is sent once, and shows what the server says", async () => {
	rows = [request(40, {}), request(41, { status: "pending" })];
	const list = await open();
	const heard: string[] = [];
	for (const name of ["transactions:change", "manual:change"] as const)
		list.addEventListener(name, () => heard.push(name));

	// Two refusals are needed because `press` clicks twice: a refused confirm returns before the
	// id is noted, so the second click asks again.
	vi.mocked(confirm).mockReturnValueOnce(false).mockReturnValueOnce(false);
	await press(list, "Reject");
	// Who leaves the question has decided nothing.
	for (const leave of [
		(question: Prompt) => closeDialog(question),
		({ shadowRoot }: Prompt) =>
			shadowRoot?.querySelector<HTMLElement>(".cross")?.click(),
		() => userEvent.keyboard("{Escape}"),
	]) {
		// Called without a reason, so the question stays open for the test to leave. Awaiting
		// `left` afterwards shows that leaving it also ends the wait for an outcome.
		const left = press(list, "Reject");
		const question = await vi.waitUntil(questionAsked);
		expect(question.question).toBe("Reason to reject? (optional)");
		await frames(3);
		await leave(question);
		await left;
		expect(sent()).toEqual([]);
		await vi.waitUntil(() => !question.isConnected);
	}

	await press(list, "Reject", "why");
	expect(sent()).toMatchObject([
		{
			method: "PATCH",
			url: "http://wallet.test/transaction_requests/40/update_status",
			body: {
				transactionRequest: { id: 40, status: "rejected", comment: "why" },
			},
		},
	]);
	// Cancelling goes out as a DELETE with the comment beside the uuid, while other decisions go
	// out as a PATCH with the new status. "Cancel" belongs to row 41, which is pending.
	await press(list, "Cancel", null);
	expect(sent()[1]).toMatchObject({
		method: "DELETE",
		url: "http://wallet.test/transaction_requests/41",
		body: { comment: null, uuid: expect.any(String) },
	});
	// The server echoes the body by default. For the DELETE that holds no request, and the row
	// still has to read "canceled".
	expect(list.rows).toMatchObject([
		{ status: "rejected", comment: "why" },
		{ status: "canceled", comment: null },
	]);
	expect(textsOf(list, ".action kv-button")).toEqual([]);
	// For each decision that is carried out the narrower event comes first. The questions that
	// were left and the refused confirms add nothing.
	expect(heard).toEqual([
		"transactions:change",
		"manual:change",
		"transactions:change",
		"manual:change",
	]);
});

test("a refused decision leaves no trace, and the server's words tell why", async () => {
	rows = [request(50, {}), request(51, { providerId: CARD })];
	const list = await open();
	const changed = vi.fn();
	list.addEventListener("transactions:change", changed);
	decide = () => Response.json({ error: "request.ended" }, { status: 422 });
	// Covers both ways of sending: "Reject" acts on the bank transfer and "Cancel" on the card
	// payment.
	for (const label of ["Reject", "Cancel"]) {
		await press(list, label, "why");
		await expect.poll(toast).toBe("request.ended");
	}
	expect(list.rows).toMatchObject([
		{ status: "requested", comment: null },
		{ status: "requested", comment: null },
	]);
	// A refused cancellation must also leave the request among the known models.
	expect(TransactionRequest.all).toContain(list.rows?.[1]);
	expect(changed).not.toHaveBeenCalled();
	// Each decision has a uuid of its own, and the double click sent neither of them twice.
	expect(new Set(sent().map(({ body }) => body.uuid)).size).toBe(2);
});

test("without an answer the next press repeats the decision, and a later step is one of its own", async () => {
	// The card payment comes first on purpose. Once request 60 is pending it offers "Cancel" too,
	// and `press` takes the first button with the label, which has to be that of 61.
	rows = [request(61, { providerId: CARD }), request(60, {})];
	const list = await open();
	for (const [label, decided, reason] of [
		["Approve", { ...request(60, { status: "pending" }) }],
		["Cancel", undefined, "why"],
	] as const) {
		server.requests = [];
		decide = () => Promise.reject(new TypeError("Failed to fetch"));
		await press(list, label, reason);
		await expect.poll(toast).toContain(`Press "${label}" again`);
		decide = () => (decided ? { transactionRequest: decided } : {});
		await press(list, label, reason);
		expect(toast()).toBeUndefined();
		// Both attempts carry the same uuid, so the server can tell a repetition from a new
		// decision. The record was emptied at the start of the round, hence exactly two.
		expect(new Set(sent().map(({ body }) => body.uuid)).size).toBe(1);
		expect(sent()).toHaveLength(2);
	}
	expect(list.rows).toMatchObject([
		{ status: "canceled" },
		{ status: "pending" },
	]);

	// This time the page hears of the outcome before anybody presses again.
	server.requests = [];
	decide = () => Promise.reject(new TypeError("Failed to fetch"));
	await press(list, "Processing");
	rows = [request(60, { status: "processing" })];
	await list.load();
	const first = sent()[0]?.body.uuid;
	// A body with the first uuid is answered with "processing" and any other is echoed. The row
	// can therefore end as "approved" only if "Complete" went out under another uuid.
	decide = (body) =>
		(body as { uuid?: string }).uuid === first
			? { transactionRequest: request(60, { status: "processing" }) }
			: body;
	await frames(3);
	await press(list, "Complete");
	expect(list.rows).toMatchObject([{ status: "approved" }]);
	expect(toast()).toBeUndefined();
});

test("what another administrator has decided since is shown, and not decided again", async () => {
	rows = [request(70, {}), request(71, {})];
	const list = await open();
	// The list is not loaded again here, so it still offers "Reject" on request 70 while the
	// server already reads "processing".
	rows = [request(70, { status: "processing" }), request(71, {})];
	await press(list, "Reject", null);
	await expect.poll(toast).toContain('reads "Processing" by now');
	// The request is read afresh before anything is sent; "processing" is not the "requested" that
	// the decision was made for, so it stops there. The refusal then reloads the list, which gives
	// row 70 its new buttons.
	expect(sent()).toEqual([]);
	expect(textsOf(list, ".action kv-button")).toEqual([
		"Complete",
		"Decline",
		"Approve",
		"Reject",
	]);

	// The approver's id 9 is that of the second user in the list reply.
	const vera = { status: "pending", info: { approverId: 9 } };
	// The same decision, but not one's own: whoever makes the transfer is the other one.
	rows = [request(70, { status: "approved" }), request(71, {})];
	const changed = vi.fn();
	list.addEventListener("transactions:change", changed);
	// "approved" is just what "Complete" leads to, but no earlier press of it went unanswered, so
	// the status cannot count as its result.
	await press(list, "Complete");
	await expect.poll(toast).toContain('reads "Approved" by now');
	expect(changed).not.toHaveBeenCalled();
	expect(sent()).toEqual([]);

	// Nor is it when the list has told of it behind the question for a reason.
	const reject = press(list, "Reject", "why");
	// The reload happens while the question is open. The decision keeps the status that was read
	// when the button was pressed, "requested", so the newer "pending" still counts as overtaken.
	rows = [request(70, { status: "approved" }), request(71, vera)];
	await vi.waitUntil(questionAsked);
	await list.load();
	await reject;
	await expect.poll(toast).toContain('reads "Pending" by now');
	expect(sent()).toEqual([]);
	rows = [request(70, { status: "approved" }), request(71, {})];
	await list.load();
	await frames(3);

	// Nor is it when one's own press got no answer.
	decide = () => Promise.reject(new TypeError("Failed to fetch"));
	await press(list, "Approve");
	await expect.poll(toast).toContain('Press "Approve" again');
	// Now the press is a repetition and "pending" is what "Approve" leads to, but the approver is
	// another user. Only that last check keeps this from passing as one's own success.
	rows = [request(70, {}), request(71, vera)];
	await press(list, "Approve");
	await expect.poll(toast).toContain('reads "Pending" by now');
	expect(changed).not.toHaveBeenCalled();

	// An answer without the request says nothing of it.
	rows = [request(70, { status: "processing" }), request(71, {})];
	await list.load();
	await frames(3);
	// Unlike a cancellation, a change of status needs the request in the answer. Without it the
	// outcome stays open and the row keeps "processing".
	decide = () => ({});
	await press(list, "Complete");
	await expect.poll(toast).toContain("There was no answer");
	expect(list.rows?.[0]?.status).toBe("processing");
});
