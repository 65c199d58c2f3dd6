/*
 * Runs the real wizard in a browser against a stubbed server and checks what people read, which
 * requests go out and which events are fired. Before each test the user, balance and provider are
 * reset; a test changes them first, sets `answer` for the POST requests, and then calls `open`,
 * because the data is loaded as the wizard opens. Windows of the provider are stubbed as well, so
 * a test can see whether they were led on or closed.
 */
import "../../lib/model/testing";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import texts from "../../../../sandbox/texts/en/withdrawal.json";
import { e } from "../../lib/e";
import { type Sent, server } from "../../lib/model/testing";
import {
	expectAccessible,
	frames,
	typeAtOnce,
	useTexts,
} from "../../lib/testing";
import { Account } from "../../models/tillora/account";
import { Provider } from "../../models/tillora/provider";
import { modal } from "../../services/overlays/modal";
import "./withdrawal";

type Reply = ReturnType<typeof server.reply>;

/**
 * The limits have fractions so that they differ from the whole bounds, 11 and 500, which the
 * wizard rounds to.
 */
const method = {
	id: 2,
	name: "Skrill",
	alias: "wallet",
	withdrawalType: "iframe",
	withdrawalMinAmount: 10.4,
	withdrawalMaxAmount: 500.5,
};

/**
 * `server.reply` reads these at each request, so a change counts only for what is loaded
 * afterwards.
 */
let provider: object = method;
let user: object;
let balance: string;
/** What the wallet says to a request. */
let answer: (sent: Sent) => Reply;

/**
 * The given fields win over the defaults, so a test can set another id.
 */
const taken = (fields: object) => () => ({
	transactionRequest: { id: 77, operation: "withdraw", amount: 20, ...fields },
});
/**
 * The markup in the second reason shows whether reasons are rendered as text.
 */
const refused = () =>
	Response.json(
		{ errors: { amount: ["is more than your balance"], iban: ["is <b>odd"] } },
		{ status: 422 },
	);
/**
 * Throws as `fetch` does when the network fails: nobody knows whether the wallet has got the
 * request.
 */
const lost = (): never => {
	throw new TypeError("Failed to fetch");
};

beforeEach(async () => {
	vi.spyOn(console, "warn").mockReturnValue();
	await useTexts({
		withdrawal: texts,
		failure: { again: "Try again" },
		currency: { amount: "{currency}{amount}" },
	});
	provider = method;
	balance = "1000";
	user = { id: 5, status: "verified", mainAccountId: 7 };
	// Otherwise a test could be given the user and balance cached by the one before.
	Account.clearHTTPCache();
	Provider.clearHTTPCache();
	server.requests = [];
	server.reply = (sent) => {
		if (sent.url.includes("/accounts/my"))
			return { user, accounts: [{ id: 7, balance }] };
		// The second provider has another alias, so `loadMethods` drops it and only one row can be
		// found.
		if (sent.url.includes("/providers"))
			return { providers: [provider, { ...method, id: 9, alias: "other" }] };
		return sent.method === "POST" ? answer(sent) : {};
	};
});

/** Opens the wizard, at the amount if a method can be chosen. */
async function open(fields: object = {}) {
	// The fields override the alias and set attributes such as `restrictedWithdrawal`.
	const wizard = e("kv-withdrawal", {
		alias: "wallet",
		...fields,
	}) as HTMLElementTagNameMap["kv-withdrawal"];
	const dialog = modal(wizard);
	onTestFinished(() => dialog.remove());
	// The cast hides that nothing may be found; `find` then gives `null` or `undefined`.
	const find = <E extends HTMLElement>(selector: string) =>
		wizard.shadowRoot?.querySelector<E>(selector) as E;
	await vi.waitFor(() => expect(find("kv-payment-provider")).toBeTruthy());
	const heard: string[] = [];
	// Listening starts after loading, so `heard` holds only what happens from the choice of the
	// method on.
	for (const name of ["error", "success:transaction-request"] as const)
		wizard.addEventListener(name, () => heard.push(name));
	// For a user who can't withdraw this does nothing, and the wizard stays at the methods.
	find("kv-payment-provider").click();
	await frames();
	const text = () => wizard.shadowRoot?.textContent ?? "";
	return { find, heard, text, wizard };
}

/** A window of the provider's that records what becomes of it. */
function stubWindow() {
	// `opener` starts as an object so that a test can see it being set to `null`.
	const opened = { opener: {}, closed: false, location: { href: "" }, close };
	function close() {
		opened.closed = true;
	}
	vi.spyOn(window, "open").mockReturnValue(opened as never);
	return opened;
}

const sentRequests = () =>
	server.requests.filter(({ method }) => method === "POST");

test("it begins with 20, and whether there is so much is for the wallet to say", async () => {
	// Less than the 20 it begins with. `disabledWithdrawal` doesn't compare with the balance, so
	// the button works and the refusal comes from the server.
	balance = "15.00";
	answer = refused;
	stubWindow();
	const { find, text, wizard } = await open();
	expect(find(".available").textContent).toContain("15.00");
	expect(wizard.payment.amount).toBe(20);
	expect(text()).toContain("Withdraw €15.00 or less.");
	find(".answers kv-button:last-child").click();
	await vi.waitFor(() =>
		expect(text()).toContain("amount is more than your balance"),
	);
});

// "600" is capped at 500.5 by the input, rounds to 501 and is clamped to 500. "10.4" meets the
// minimum, rounds to 10 and is raised to 11. "5" is below the minimum and stays as it is. "36.6"
// would round to 37, beyond the balance of 36.60, so it is rounded down.
test.each([
	["20.50", 21],
	["20.4", 20],
	["600", 500],
	["10.4", 11],
	["5", 5],
	["36.6", 36, "36.60"],
])(
	"%s typed is %s when the field is left",
	async (typed, amount, all = "1000") => {
		balance = all;
		const { find, text, wizard } = await open();
		const input = find<HTMLInputElement>("input");
		input.focus();
		typeAtOnce(input, typed);
		// While typing, the cap is the method's own maximum; whole amounts come only when the
		// field is left.
		expect(input.value).toBe(typed === "600" ? "500.5" : typed);
		input.blur();
		await frames();
		expect([wizard.payment.amount, input.value]).toEqual([
			amount,
			String(amount),
		]);
		const isEnough = amount >= method.withdrawalMinAmount;
		expect(wizard.disabledWithdrawal).toBe(!isEnough);
		expect(text()).toContain("From 10 to 500");
		expect(text().includes("Withdraw €11.00 or more.")).toBe(!isEnough);
	},
);

test("what was typed for one method isn't sent with another", async () => {
	stubWindow();
	answer = taken({ flow: "iframe" });
	const { wizard } = await open();
	const typed = { amount: 30, accountId: "a@b.no", iban: "NO9386" };
	Object.assign(wizard.payment, typed);
	// The same id keeps the payment with all that was typed.
	wizard.amountStep(method as Provider);
	expect(wizard.payment).toMatchObject(typed);
	// Another id starts a new payment, which takes over only the amount.
	wizard.amountStep({ ...method, id: 3 } as Provider);
	await wizard.authStep();
	const [sent] = sentRequests();
	expect(sent?.body).toMatchObject({
		transactionRequest: { providerId: 3, amount: 30 },
	});
	for (const name of ["accountId", "iban"])
		expect(sent?.body).not.toHaveProperty(`transactionRequest.${name}`);
});

test("the provider's window opens with the press, and only for a request that was taken", async () => {
	answer = refused;
	const unused = stubWindow();
	const failed = await open();
	failed.wizard.afterAmountStep();
	// Checked without waiting: `afterAmountStep` reaches `open` before its first `await`, as
	// browsers demand for a window opened by a press.
	expect(unused.opener).toBeNull();
	await vi.waitFor(() => expect(unused.closed).toBe(true));
	await frames();
	expect(failed.text()).toContain("amount is more than your balance");
	expect(failed.text()).toContain("iban is <b>odd");
	expect(failed.heard).toEqual(["error"]);

	answer = taken({ flow: "iframe", url: "https://pay.test/77" });
	const used = stubWindow();
	const { heard, wizard } = await open();
	wizard.afterAmountStep();
	await vi.waitFor(() =>
		expect(used.location.href).toBe("https://pay.test/77"),
	);
	// The payment ends in the other window, and shows so in this one.
	expect([wizard.step, wizard.result?.id]).toEqual(["result-step", 77]);
	// `$isSubmitting` is still true after a taken request, so neither call sends anything. The two
	// requests counted are the refused one and the taken one.
	wizard.afterAmountStep();
	wizard.authStep();
	expect(sentRequests()).toHaveLength(2);
	expect(heard).toEqual([]);
});

test("a request that leads nowhere closes the provider's window, and shows how it stands", async () => {
	// Without a `url` there is nowhere to lead the window.
	answer = taken({ id: 76, flow: "iframe", status: "pending" });
	const opened = stubWindow();
	const { wizard } = await open();
	wizard.afterAmountStep();
	await vi.waitFor(() => expect(wizard.step).toBe("result-step"));
	expect([opened.closed, opened.location.href]).toEqual([true, ""]);
});

test("without a window the page itself goes to the provider, unless the wizard was closed", async () => {
	// This is what `open` returns when the browser blocks the window.
	vi.spyOn(window, "open").mockReturnValue(null);
	// An address that differs only in its hash lets `location.assign` run without unloading the
	// test page.
	answer = taken({ flow: "iframe", url: `${location.href}#provider` });
	const closed = await open();
	closed.wizard.afterAmountStep();
	// Removed before the answer is there, so `isConnected` is false when the wizard would leave
	// the page.
	closed.wizard.remove();
	await frames(4);
	expect(location.hash).toBe("");
	const { wizard } = await open();
	wizard.afterAmountStep();
	await vi.waitFor(() => expect(location.hash).toBe("#provider"));
	// Takes the hash away again for the tests that follow.
	history.replaceState(null, "", location.pathname + location.search);
});

test.each([
	["refused", refused, texts.refused],
	["lost", lost, texts.unknown],
])(
	"who has closed the wizard hears that the request was %s",
	async (_, reply, text) => {
		stubWindow();
		answer = reply;
		const { wizard } = await open();
		wizard.afterAmountStep();
		// Gone before the answer, so the wizard itself can't show the failure and a notification
		// has to.
		wizard.remove();
		const toast = () => document.querySelector("kv-notification");
		await vi.waitFor(() => expect(toast()?.textContent).toContain(text));
		// Left in place, it would be found by the next case.
		toast()?.remove();
	},
);

test("after no answer another press repeats the request, and what isn't approved yet shows as it stands", async () => {
	provider = { ...method, name: "Neteller", withdrawalType: "api" };
	answer = lost;
	const { find, heard, text, wizard } = await open();
	wizard.afterAmountStep();
	// Returns early: an "api" method needs account and code first, so no request is counted below.
	await wizard.authStep();
	expect(sentRequests()).toEqual([]);
	Object.assign(wizard.payment, { accountId: "a@b.no", verificationCode: "1" });
	await wizard.authStep();
	await frames();
	expect(text()).toContain(texts.unanswered);
	expect(wizard.step).toBe("verification-step");
	await expectAccessible(wizard);
	// It may have been the last one of the day.
	Object.assign(wizard.user ?? {}, {
		withdrawalsInfo: { dailyLimitReached: true },
	});
	// The limit alone would disable it, but a payment still without an answer may be the one that
	// reached it, and must stay repeatable.
	expect(wizard.disabledWithdrawal).toBe(false);

	answer = taken({ flow: "api", status: "pending" });
	await wizard.authStep();
	await frames();
	expect(find("kv-transaction-request-status")).toBeTruthy();
	expect(heard).toEqual([]);
	const [first, second] = sentRequests().map(
		({ body }) => (body as { uuid: string }).uuid,
	);
	// The same `uuid` marks the second request as a repetition of the first, not as another
	// payout.
	expect(second).toBe(first);
});

test("a lost request is the wanted one with its account typed anew; for another account people read of it first", async () => {
	provider = { ...method, name: "Bank Transfer", withdrawalType: "api" };
	const bank = {
		iban: "NO9386",
		bankName: "Harbour",
		bankAddress: "Quay 1",
		accountNumber: "8601",
		accountHolder: "Anna",
	};
	// Each call opens a new wizard, fills in the bank account with the given changes, and sends
	// the request.
	const ask = async (fields: object) => {
		const opened = await open();
		Object.assign(opened.wizard.payment, bank, fields);
		opened.wizard.afterAmountStep();
		await opened.wizard.authStepBT();
		await frames();
		return opened;
	};
	const createdAt = new Date(Date.now() - 60_000).toISOString();
	const made = { flow: "api", status: "requested", createdAt, ...bank };
	const uuids = () =>
		sentRequests().map(({ body }) => (body as { uuid: string }).uuid);

	answer = lost;
	const retyped = await ask({});
	answer = taken({ id: 89, ...made });
	// The same account as "NO9386" but for case and spaces, so the answer counts as the wanted
	// request.
	retyped.wizard.payment.iban = " no93 86 ";
	await retyped.wizard.authStepBT();
	expect(retyped.heard).toEqual(["success:transaction-request"]);
	expect(new Set(uuids()).size).toBe(1);

	answer = lost;
	await ask({});
	answer = taken({ id: 90, ...made });
	// A new wizard asks for another account, yet the answer tells of the earlier request to
	// "NO9386". That is shown as a notice and not reported as a success.
	const { find, heard, text, wizard } = await ask({ iban: "NO11" });
	// Only the part before the time is compared, as the time differs with each run.
	const [told = ""] = texts.earlier.pending.split(" at ");
	expect(text()).toContain(
		told.replace("{amount}", "€20.00").replace("{place}", "NO9386"),
	);
	expect(wizard.shadowRoot?.activeElement).toBe(find(".notice"));
	expect(heard).toEqual([]);
	answer = taken({ id: 91, flow: "api", status: "requested" });
	await wizard.authStepBT();
	expect(heard).toEqual(["success:transaction-request"]);
	// The first two belong to the retyped request. The next two share one `uuid` although they
	// come from different wizards; the press after the notice has a new one.
	const [, , first, second, third] = uuids();
	expect(second).toBe(first);
	expect(third).not.toBe(first);
});

test.each([
	["verify", { status: "in_process" }, {}, texts.verify],
	["their reason", { status: "suspended", reason: "a <b>" }, {}, "a <b>"],
	["suspended", { status: "suspended" }, {}, texts.suspended],
	["72 hours", {}, { restrictedWithdrawal: true }, "72 hours"],
])(
	"who can't withdraw reads why: %s",
	async (_, fields, attributes, reason) => {
		// The `null` reason makes the third case fall back to the general text, while the second
		// brings its own.
		user = { ...user, reason: null, ...fields };
		const { find, text, wizard } = await open(attributes);
		expect(text()).toContain(reason);
		// The methods can still be seen, but not reached.
		expect(find("kv-payment-provider").closest("[inert]")).toBeTruthy();
		expect(wizard.step).toBe("methods-step");
		await expectAccessible(wizard);
	},
);
