/*
 * Drives the deposit and withdrawal dialogs against a fake server, with empty elements in place of
 * the wizards and the status card. Before each test another user is signed in, and the payments
 * and recorded requests that the tests share are emptied. A test then opens a dialog, and either
 * reads the properties that its wizard was given or sends the wizard's events itself. Most results
 * are polled for, since a wizard comes only after the server's answers.
 */
import "../../kvw/source/lib/model/testing";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { server } from "../../kvw/source/lib/model/testing";
import { frames, useTexts } from "../../kvw/source/lib/testing";
import { config } from "../../kvw/source/services/config";
import emitter from "../../kvw/source/services/emitter";
import {
	deposit as openDeposit,
	withdraw as openWithdrawal,
} from "./payment-dialogs";

// What the wizards and the card are given, and what they tell, is all that counts here.
vi.mock("../../kvw/source/organisms/deposit/deposit", () => ({}));
vi.mock("../../kvw/source/organisms/withdrawal/withdrawal", () => ({}));
vi.mock(
	"../../kvw/source/molecules/transaction-request-status/transaction-request-status",
	() => ({}),
);
/**
 * The mocked modules register no elements, so that is done here. Each turn of the loop makes a new
 * class, because a constructor can be registered only once.
 */
const tags = ["kv-deposit", "kv-withdrawal", "kv-transaction-request-status"];
for (const tag of tags)
	customElements.define(tag, class extends HTMLElement {});

const HOUR = 60 * 60 * 1000;
const ago = (hours: number) => new Date(Date.now() - hours * HOUR).toJSON();

/** The user's payments, the newest first. */
let payments: object[] = [];
/**
 * Counts up for users and payments alike, so that a test doesn't meet a user whose data an earlier
 * one has loaded.
 */
let id = 50;

beforeEach(async () => {
	await useTexts({ failure: { unknown: "It failed" } });
	config.token = `.${btoa(JSON.stringify({ id: ++id }))}.`;
	payments = [];
	server.requests = [];
	server.reply = ({ url }) => {
		// Without a page in the address this is 0, as `Number(null)` is. Of 61 payments page 0
		// gives 50 and page 1 the other 11.
		const page = Number(new URL(url).searchParams.get("page"));
		return url.includes("financial")
			? { transactionRequests: payments.slice(page * 50, page * 50 + 50) }
			: { user: { id, username: "anna", phoneNumber: "123" } };
	};
	// The queries below search the whole document, so a dialog left open would be found by the
	// next test.
	onTestFinished(() => {
		for (const dialog of document.querySelectorAll("kv-modal")) dialog.remove();
	});
});

const find = (tag: string) =>
	document.querySelector<HTMLElement & Record<string, unknown>>(tag);
const wizards = "kv-deposit, kv-withdrawal";
/**
 * Either wizard ends the wait: while one is open a press for the other opens none, and waiting for
 * its own tag would time out.
 */
const deposit = async () => {
	openDeposit();
	await expect.poll(() => find(wizards)).toBeTruthy();
};
const withdraw = async () => {
	openWithdrawal();
	await expect.poll(() => find(wizards)).toBeTruthy();
};
const all = (tag: string) => document.querySelectorAll(tag).length;
const asked = (part: string) =>
	server.requests.filter(({ url }) => url.includes(part)).length;

/**
 * The fields become properties of the event itself, not of a `detail`.
 */
const tell = (name: string, fields: object = {}) =>
	find(wizards)?.dispatchEvent(Object.assign(new Event(name), fields));

test("however often somebody presses, one wizard opens, with who pays", async () => {
	// Three presses come before any wizard is there, the fourth below while one is open.
	await Promise.all([deposit(), deposit(), withdraw()]);
	await deposit();
	expect([all("kv-deposit"), all("kv-withdrawal")]).toEqual([1, 0]);
	expect(find("kv-deposit")).toMatchObject({
		userData: {
			firstName: "anna",
			lastName: "Lastname",
			country: "IN",
			phoneNumber: "123",
		},
		successUrl: `${config.baseUrl}/cashier/financial`,
	});
});

test("who cancels a payment is led to the cashier, which itself leaves that to the deployment", async () => {
	await deposit();
	expect(find("kv-deposit")).toHaveProperty(
		"cancelUrl",
		`${config.baseUrl}/cashier/financial`,
	);
	tell("force:close");
	await expect.poll(() => all("kv-deposit")).toBe(0);
	openDeposit({ inCashier: true });
	await expect.poll(() => find("kv-deposit")).toBeTruthy();
	expect(find("kv-deposit")).not.toHaveProperty("cancelUrl");
});

test("the payer is asked for once, and again when the data have been saved", async () => {
	const payAndLeave = async () => {
		await deposit();
		tell("force:close");
		await expect.poll(() => all("kv-deposit")).toBe(0);
	};
	await payAndLeave();
	await payAndLeave();
	expect(asked("/users/")).toBe(1);
	document.dispatchEvent(new Event("user:iscomplete"));
	await payAndLeave();
	expect(asked("/users/")).toBe(2);
});

test.each([
	["are missing", () => ({})],
	["are refused", () => Response.json({}, { status: 500 })],
])(
	"when the payer's data %s, the dialog offers to ask again",
	async (_, fail) => {
		vi.spyOn(console, "warn").mockReturnValue();
		// The good answers are kept, and must be back in place before the button asks again.
		const { reply } = server;
		server.reply = fail;
		openDeposit();
		const again = () =>
			find("kv-module-loader")?.shadowRoot?.querySelector("kv-button");
		await expect.poll(again).toBeTruthy();
		expect(all("kv-deposit")).toBe(0);
		server.reply = reply;
		again()?.click();
		await expect.poll(() => all("kv-deposit")).toBe(1);
		expect(all("kv-module-loader")).toBe(0);
	},
);

test("nobody withdraws until the wallet has told of the latest deposits", async () => {
	vi.spyOn(console, "warn").mockReturnValue();
	const { reply } = server;
	// An answer without a list of payments counts as a failure here, not as a wallet without
	// deposits.
	server.reply = (request) =>
		request.url.includes("financial") ? {} : reply(request);
	openWithdrawal();
	const again = () =>
		find("kv-module-loader")?.shadowRoot?.querySelector("kv-button");
	await expect.poll(again).toBeTruthy();
	expect(all("kv-withdrawal")).toBe(0);
});

test("while the payer's data don't come the dialog says so, and the next press asks anew", async () => {
	const { reply } = server;
	// A promise that never settles keeps the dialog at its loader, without a failure.
	server.reply = () => new Promise(() => {});
	openDeposit();
	openWithdrawal();
	await expect.poll(() => all("kv-module-loader")).toBe(1);
	find("kv-module-loader")
		?.shadowRoot?.querySelector<HTMLElement>(".close")
		?.click();
	server.reply = reply;
	await deposit();
	expect(all("kv-deposit")).toBe(1);
});

// The last column lists the `transaction` attribute of each card expected: "9" for a payment with
// an id, no card at all for a success without one, and `null` for a card that has no such
// attribute, after an error.
test.each([
	["success:transaction-request", { transactionRequest: { id: 9 } }, ["9"]],
	["success:transaction-request", {}, []],
	["error:transaction-request", {}, [null]],
])("after %s with %j there is the right card", async (name, fields, cards) => {
	const paid = vi.fn();
	emitter.on("user:status", paid);
	onTestFinished(() => {
		emitter.off("user:status", paid);
	});
	await deposit();
	tell(name, fields);
	await expect.poll(() => all("kv-deposit")).toBe(0);
	const shown = [...document.querySelectorAll("kv-transaction-request-status")];
	expect(shown.map((card) => card.getAttribute("transaction"))).toEqual(cards);
	expect(paid).toHaveBeenCalledTimes(name.startsWith("success") ? 1 : 0);
});

test("a deposit closes when the payment has ended elsewhere, a withdrawal stays", async () => {
	const resume = () => document.dispatchEvent(new Event("resume"));
	await withdraw();
	resume();
	// Gives a wrongly closing dialog the time to do so; otherwise the check would pass too early.
	await frames();
	expect(find("kv-modal")).toHaveProperty("isOpen", true);
	tell("force:close");
	await expect.poll(() => all("kv-modal")).toBe(0);
	await deposit();
	resume();
	await expect.poll(() => all("kv-modal")).toBe(0);
});

const approved = { operation: "deposit", status: "approved" };
const other = { operation: "withdraw", status: "approved", createdAt: ago(1) };

// The limit lies between 71.9 hours, which is 71 hours 54 minutes and still holds withdrawals
// back, and 71.96, about 71 hours 58 minutes, which doesn't. With 60 withdrawals in front, the
// deposit stands at index 60 and so comes only with the second page of fifty.
test.each([
	["a deposit of yesterday", [{ ...approved, createdAt: ago(24) }], true],
	["one of 71.9 hours ago", [{ ...approved, createdAt: ago(71.9) }], true],
	["one of 72 hours ago", [{ ...approved, createdAt: ago(71.96) }], false],
	[
		"one that was declined",
		[{ ...approved, status: "declined", createdAt: ago(1) }],
		false,
	],
	[
		"one behind many others",
		[...Array(60).fill(other), { ...approved, createdAt: ago(2) }],
		true,
	],
	["withdrawals alone", Array(60).fill(other), false],
])("after %s withdrawals wait or not", async (_, list, isHeld) => {
	// The filled arrays repeat one object, so each payment is copied and gets its own id: from 51
	// on these are 52, 54, 56.
	payments = list.map((payment, index) => ({ ...payment, id: ++id + index }));
	await withdraw();
	expect(find("kv-withdrawal")).toMatchObject({
		alias: "bank_transfer_india",
		restrictedWithdrawal: isHeld,
	});
});
