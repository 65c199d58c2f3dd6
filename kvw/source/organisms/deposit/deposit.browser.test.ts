import "../../lib/model/testing";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import texts from "../../../../sandbox/texts/en/deposit.json";
import { e } from "../../lib/e";
import { type Sent, server } from "../../lib/model/testing";
import {
	expectAccessible,
	frames,
	typeAtOnce,
	useTexts,
} from "../../lib/testing";
import { Provider } from "../../models/tillora/provider";
import { config } from "../../services/config";
import { modal } from "../../services/overlays/modal";
import "./deposit";

type Reply = ReturnType<typeof server.reply>;

/**
 * The least amount is text and lies above the 10 that the wizard starts with, so Continue is
 * disabled until a test enters more.
 */
const method = {
	id: 2,
	name: "Neteller",
	depositType: "api",
	depositMinAmount: "10.5",
	depositMaxAmount: 5000,
};
/**
 * Not of the type "api", so Continue pays at once, without the step that asks for account and
 * code.
 */
const other = {
	id: 3,
	name: "Skrill",
	depositType: "iframe",
	depositMinAmount: 25,
	depositMaxAmount: 250,
};
const person = {
	firstName: "Marcus",
	locale: "nb",
	phoneCountryCode: "+47",
	phoneNumber: 12345678,
};
/**
 * There is no limit here; a test that needs one adds `depositLimit`.
 */
const code = { id: 4, name: "WELCOME", percentageDeposit: 15 };

let depositType: string;
/** What the wallet says to a deposit. */
let answer: (sent: Sent) => Reply;
/** What it says to a bonus code. */
let check: (name: string) => Reply;
let offered: Reply;

/**
 * Makes a function that builds a fresh answer at each call. The given fields come last, so they
 * can replace the id and the amount.
 */
const taken = (fields: object) => () => ({
	transactionRequest: { id: 78, operation: "deposit", amount: 20, ...fields },
});
/**
 * Fails the way `fetch` does when the network is gone: the wizard can't know whether the wallet
 * has the deposit.
 */
const lost = (): never => {
	throw new TypeError("Failed to fetch");
};

beforeEach(async () => {
	vi.spyOn(console, "warn").mockReturnValue();
	await useTexts({
		deposit: texts,
		failure: { again: "Try again", unknown: "It failed" },
		user: { limit: "You have a limit" },
		provider: { unsafe: "Not secure" },
		currency: { amount: "{currency}{amount}" },
	});
	depositType = "api";
	answer = taken({ flow: "api", status: "approved" });
	check = () => ({});
	offered = {};
	// Otherwise a list kept from an earlier test could come back with that test's `depositType`.
	Provider.clearHTTPCache();
	server.requests = [];
	server.reply = (sent) => {
		const { body, url } = sent;
		if (url.includes("/providers")) {
			// The bank has no `depositType`, so `loadMethods()` leaves it out. The first row is
			// then Neteller and the last one Skrill.
			const providers = [
				{ ...method, depositType },
				{ id: 9, name: "Bank" },
				other,
			];
			return { providers };
		}
		if (url.includes("/auto_populatable")) return offered;
		if (url.endsWith("/check")) return check((body as { name: string }).name);
		return url.endsWith("/transaction_requests") ? answer(sent) : {};
	};
});

/** Opens the wizard at the amount. */
async function open(fields: object = {}) {
	const wizard = e("kv-deposit", {
		userData: person,
		...fields,
	}) as HTMLElementTagNameMap["kv-deposit"];
	// Closing the dialog detaches the wizard, which stops the bonus timer and its other pending
	// work.
	const dialog = modal(wizard);
	onTestFinished(() => dialog.remove());
	// The cast hides that nothing may be found, so a test that asks whether an element is there
	// has to check the value itself.
	const find = <E extends HTMLElement>(selector: string) =>
		wizard.shadowRoot?.querySelector<E>(selector) as E;
	await vi.waitFor(() => expect(find("kv-payment-provider")).toBeTruthy());
	const heard: Event[] = [];
	for (const name of ["success", "error"] as const)
		wizard.addEventListener(`${name}:transaction-request`, (event) =>
			heard.push(event),
		);
	find("kv-payment-provider").click();
	await frames();
	const text = () => wizard.shadowRoot?.textContent ?? "";
	const next = () => find<HTMLElement>(".answers kv-button:last-child");
	return { find, heard, next, text, wizard };
}

/** Gives the method what it asks for, and pays. */
async function pay(
	{ next, wizard }: Awaited<ReturnType<typeof open>>,
	amount = 20,
) {
	// Written straight to the wizard, so the fields of the steps play no part. The code has the
	// six characters that `canSend` asks for.
	wizard.amount = amount;
	wizard.accountId = "marcus";
	wizard.verificationCode = "123456";
	await frames();
	next().click();
	await frames();
	// A method of the type "api" stops here for account and code and needs a second press; others
	// have paid with the first.
	if (wizard.step === "verification-step") next().click();
	// As long as there is no payment, the comparison with undefined fails and `waitFor` tries
	// again. The id stays negative even when the wallet's answer is held back, so this doesn't
	// wait for the answer.
	await vi.waitFor(() => expect(wizard.payment?.id).toBeLessThan(0));
	await frames(3);
}

/**
 * `endsWith` leaves out requests that only look up one deposit, such as
 * `/transaction_requests/79`.
 */
const deposits = () =>
	server.requests
		.filter(({ url }) => url.endsWith("/transaction_requests"))
		.map(
			({ body }) =>
				body as { uuid: string; transactionRequest: Record<string, unknown> },
		);

test("the amount starts with 10; beyond the bounds it says what is missing, and nothing is paid", async () => {
	const { find, next, wizard } = await open();
	const input = find<HTMLInputElement>("input[type=number]");
	expect(wizard.amount).toBe(10);
	// Each row is what is typed, what the field then shows, the wizard's amount, and whether
	// Continue is enabled. From 19.999 to 19.991 the amount stays 19.99, so no new drawing would
	// correct the text; the field's own handler has to.
	for (const [typed, shown, amount, canPay] of [
		["10", "10", 10, false],
		["10.5", "10.5", 10.5, true],
		["19.999", "19.99", 19.99, true],
		["19.991", "19.99", 19.99, true],
		["99999", "5000", 5000, true],
		["", "", 0, false],
	] as const) {
		typeAtOnce(input, typed);
		await frames();
		expect([input.value, wizard.amount]).toEqual([shown, amount]);
		expect(next().hasAttribute("disabled")).toBe(!canPay);
		expect(find("#range").textContent).toBe(
			`From 10 to 5000${canPay ? "" : "Pay in €10.50 or more."}`,
		);
	}
	find("kv-chip:nth-child(2)").click();
	await frames();
	expect([input.value, wizard.amount]).toEqual(["50", 50]);
	await expectAccessible(wizard);
	// The focused button goes away with its step, so the focus has to move to the new title
	// instead of getting lost.
	find("header button").focus();
	find("header button").click();
	await frames();
	expect(wizard.shadowRoot?.activeElement).toBe(find(".title"));
	// Even the same method starts again with 10, not with the 50 chosen before.
	find("kv-payment-provider").click();
	expect(wizard.amount).toBe(10);
});

test("another method learns nothing of the account at the first one", async () => {
	const { find, next, wizard } = await open();
	Object.assign(wizard, { accountId: "marcus", verificationCode: "123456" });
	const choose = async (row: string) => {
		wizard.firstStep();
		await frames();
		find(`kv-payment-provider:${row}`).click();
		await frames();
	};
	// Choosing the same method again keeps the account; only a method with another id clears it.
	await choose("first-of-type");
	expect(wizard.accountId).toBe("marcus");
	await choose("last-of-type");
	// The least that Skrill takes. One press is enough, since it isn't of the type "api".
	wizard.amount = 25;
	next().click();
	await vi.waitFor(() => expect(deposits()).toHaveLength(1));
	const [sent] = deposits();
	expect(sent?.transactionRequest).toMatchObject({ providerId: 3, amount: 25 });
	expect(sent?.transactionRequest).not.toHaveProperty("accountId");
	expect(sent?.transactionRequest).not.toHaveProperty("verificationCode");
});

test("after no answer another press repeats the deposit; once taken, it can't be sent again", async () => {
	answer = lost;
	const opened = await open();
	const { heard, next, text, wizard } = opened;
	await pay(opened);
	expect(text()).toContain(texts.unanswered);
	expect(document.querySelector("kv-notification")).toBeNull();
	expect(heard).toEqual([]);

	// Whatever this device's clock says.
	const createdAt = new Date(0).toISOString();
	answer = taken({ flow: "api", status: "approved", createdAt });
	next().click();
	await vi.waitFor(() => expect(heard).toHaveLength(1));
	expect(heard[0]).toMatchObject({
		type: "success:transaction-request",
		transactionRequest: { id: 78 },
	});
	// `#hold()` has left `$isSubmitting` set after the success, so `canSend` is false and this
	// call sends nothing.
	wizard.pay();
	const [first, second, ...others] = deposits();
	expect(others).toEqual([]);
	// The same `uuid` marks the second request as a repetition of the first, not as another
	// deposit.
	expect(second?.uuid).toBe(first?.uuid);
});

/** Loses the answer to a deposit of 20, which stands so by now, and pays in this sum a minute later. */
async function payAgain(made: object, now: object, amount: number) {
	answer = lost;
	const before = await open();
	await pay(before);
	// The second wizard is a new element, so what is known of the lost deposit has to outlive the
	// first one.
	before.wizard.remove();
	const createdAt = new Date(Date.now() - 60_000).toISOString();
	const { reply } = server;
	// Looking up deposit 79 tells how it stands now; everything else goes to the reply set before.
	server.reply = (sent) =>
		sent.url.includes("/transaction_requests/79")
			? { transactionRequest: { id: 79, amount: 20, createdAt, ...now } }
			: reply(sent);
	const [first] = deposits();
	const stored = taken({ id: 79, providerId: 2, createdAt, ...made });
	const anew = taken({ id: 80, flow: "api", status: "approved", amount });
	// Behaves like a wallet that knows its deposits: the first `uuid` brings back number 79 as it
	// was stored, any other makes number 80.
	answer = ({ body }) =>
		(body as { uuid: string }).uuid === first?.uuid ? stored() : anew();
	const opened = await open();
	await pay(opened, amount);
	return opened;
}

const direct = { flow: "api", status: "pending" };
/**
 * The address differs from the current page only in its hash, so following it shows in
 * `location.hash` without leaving the tests.
 */
const led = { flow: "iframe", status: "pending", url: `${location.href}#old` };

// In the first case the sum is the same, but the old deposit is over. In the second it still
// waits, but for 20 while the payer now wants 50. Both must end in deposit 80 under a second
// `uuid`.
test.each([
	["was declined", direct, "declined", 20],
	["still waits for its payer, who wants another", led, "pending", 50],
] as const)(
	"a lost deposit that %s stands in nobody's way",
	async (_, made, status, amount) => {
		depositType = made.flow;
		const { heard } = await payAgain(made, { status }, amount);
		await vi.waitFor(() => expect(heard).toHaveLength(1));
		expect(heard[0]).toMatchObject({
			type: "success:transaction-request",
			transactionRequest: { id: 80 },
		});
		expect(location.hash).toBe("");
		expect(new Set(deposits().map(({ uuid }) => uuid)).size).toBe(2);
	},
);

// `end` picks the text: "processing" is told as pending, "approved" as success. The last row shows
// that an equal sum makes no difference once the old deposit is paid.
test.each([
	["success", "approved", 50],
	["pending", "processing", 50],
	["success", "approved", 20],
] as const)(
	"a lost deposit of a wizard that was closed is told of as %s, and the next press pays in the new one",
	async (end, status, amount) => {
		const { find, heard, next, text, wizard } = await payAgain(
			direct,
			{ status },
			amount,
		);
		await vi.waitFor(() => expect(wizard.notice).toBeTruthy());
		await frames();
		// The text is compared up to its placeholder, followed by the 20 of the lost deposit, not
		// the sum entered now.
		const [told = ""] = texts.earlier[end].split("{amount}");
		expect(text()).toContain(`${told}€20.00`);
		expect(wizard.shadowRoot?.activeElement).toBe(find(".notice"));
		// The notice concerns the old deposit, so the host hears of no success until the new one
		// is paid.
		expect(heard).toEqual([]);
		next().click();
		await vi.waitFor(() => expect(heard).toHaveLength(1));
		expect(heard[0]).toMatchObject({ transactionRequest: { id: 80 } });
	},
);

// Same sum and still pending: the payer is led to the page of the old deposit instead of starting
// another.
test("a lost deposit that still waits at its provider goes on there", async () => {
	depositType = "iframe";
	await payAgain(led, { status: "pending" }, 20);
	await vi.waitFor(() => expect(location.hash).toBe("#old"));
	// Takes the hash away without loading the page, as other tests expect it to be empty.
	history.replaceState(null, "", location.pathname + location.search);
});

test.each(["javascript:location.hash='run'", "pay.test/78", "ftp://pay.test"])(
	"a provider's page at %s isn't opened, and the payer hears why",
	async (url) => {
		depositType = "iframe";
		answer = taken({ flow: "iframe", status: "pending", url });
		const opened = await open();
		await pay(opened);
		const { heard, next } = opened;
		const toast = () => document.querySelector("kv-notification");
		await vi.waitFor(() => expect(toast()?.textContent).toBe("Not secure"));
		// The toast lies outside the wizard and its dialog, so it is removed by hand before
		// another case looks for one.
		toast()?.remove();
		expect(heard).toMatchObject([{ type: "error:transaction-request" }]);
		// `#goOn()` refuses the address before it calls `#hold()`, so the payer can press again.
		expect(next().hasAttribute("disabled")).toBe(false);
		expect(location.hash).toBe("");
	},
);

// None of these answers tells what became of the first request. The wizard therefore keeps its
// notice and the same `uuid`, through to the third attempt, which is taken.
test.each([
	["server.failed", 500],
	["too.many", 429],
	["user.not_logged_in", 401],
])(
	"after a lost answer, %s says nothing of a refusal",
	async (error, status) => {
		answer = lost;
		const opened = await open();
		await pay(opened);
		answer = () => Response.json({ error }, { status });
		await opened.wizard.pay();
		await frames();
		expect(opened.text()).toContain(texts.unanswered);
		expect(document.querySelector("kv-notification")).toBeNull();
		expect(opened.heard).toEqual([]);
		answer = taken({ flow: "api", status: "approved" });
		await opened.wizard.pay();
		expect(new Set(deposits().map(({ uuid }) => uuid)).size).toBe(1);
	},
);

test("who closes the wizard while it pays isn't led away, but hears if nobody knows the outcome", async () => {
	let end = () => {};
	const closeFirst = async (reply: typeof answer) => {
		// The answer is held back until `end()` is called, which leaves time to remove the wizard
		// while its request is under way.
		answer = async (sent) => {
			await new Promise<void>((resolve) => {
				end = resolve;
			});
			return reply(sent);
		};
		const opened = await open();
		await pay(opened);
		opened.wizard.remove();
		end();
		await frames(3);
	};
	depositType = "iframe";
	// Without the check of `isConnected` in `#goOn()`, this would set the hash.
	await closeFirst(taken({ flow: "iframe", url: `${location.href}#provider` }));
	expect(location.hash).toBe("");
	// With the wizard gone its notice can't be seen, so the unknown outcome is told in a toast.
	await closeFirst(lost);
	const toast = document.querySelector("kv-notification");
	expect(toast?.textContent).toBe(texts.unknown);
	toast?.remove();
});

// Without a `url` there is nowhere to go, whatever the flow, so `#goOn()` moves to the result
// step. A pending deposit fires no success.
test.each(["api", "iframe", "post"])(
	"a deposit by %s that leads nowhere and isn't approved shows how it stands in the place of the step",
	async (flow) => {
		answer = taken({ id: 82, flow, status: "pending" });
		const opened = await open();
		await pay(opened);
		expect(opened.find("kv-transaction-request-status")).toBeTruthy();
		expect(opened.heard).toEqual([]);
	},
);

// A message that names a text is translated, and any other is shown as it stands, markup included
// as plain characters. Without a message the error is told, and without either the general text.
test.each([
	["No <b>cards", "No <b>cards"],
	["user.limit", "You have a limit"],
	["card.expired", "card.expired"],
	// The name of a whole table.
	["provider", "provider"],
	[undefined, "closed"],
	["", "It failed"],
])(
	"the refusal %j is told as %j, and the next press asks anew",
	async (message, told) => {
		// JSON leaves out undefined fields, so the case with the empty message sends no error at
		// all.
		const error = message === "" ? undefined : "closed";
		answer = () => Response.json({ error, message }, { status: 422 });
		const opened = await open();
		await pay(opened);
		const toast = document.querySelector("kv-notification");
		expect(toast?.textContent).toBe(told);
		toast?.remove();
		expect(opened.heard).toMatchObject([
			{
				type: "error:transaction-request",
				...(error && { error }),
			},
		]);
		await opened.wizard.pay();
		await frames();
		document.querySelector("kv-notification")?.remove();
		const [first, second] = deposits();
		// A refusal settles the attempt, unlike a lost answer, so the next one gets a `uuid` of
		// its own.
		expect(second?.uuid).not.toBe(first?.uuid);
	},
);

test("the provider gets the payer's data, given as a record or as text, and ways back", async () => {
	// Only `successUrl` is given to the wizard; the two other ways back are built from this
	// address.
	config.paymentFallbackUrl = "https://back.test";
	for (const userData of [person, JSON.stringify(person)]) {
		const successUrl = "https://site.test/cashier";
		await pay(await open({ userData, successUrl }));
		expect(deposits().at(-1)?.transactionRequest).toMatchObject({
			operation: "deposit",
			providerId: 2,
			amount: 20,
			firstName: "Marcus",
			language: "nb",
			phoneNumber: "+4712345678",
			accountId: "marcus",
			verificationCode: "123456",
			successUrl,
			errorUrl: "https://back.test/error",
			cancelUrl: "https://back.test/canceled",
		});
	}
});

test("a bonus belongs to the text in its field, and Continue waits for it", async () => {
	// Holds the open questions by code, so that the test can answer them in an order of its
	// choice.
	const answers: Record<string, (answer: object) => void> = {};
	check = (name) =>
		new Promise((resolve) => {
			answers[name] = resolve;
		});
	const { find, next, text, wizard } = await open();
	wizard.amount = 50;
	const input = find<HTMLInputElement>("#bonusCode input");
	typeAtOnce(input, "first");
	await vi.waitFor(() => expect(answers.first).toBeTruthy());
	typeAtOnce(input, "welcome");
	await vi.waitFor(() => expect(answers.welcome).toBeTruthy());
	// The answer to "first" comes after "welcome" was typed. `Bonus` compares its turn and drops
	// it, so 99 percent never shows and Continue still waits.
	answers.first?.({ bonusCode: { ...code, id: 5, percentageDeposit: 99 } });
	await frames();
	expect(text()).not.toContain("99");
	expect(next().hasAttribute("disabled")).toBe(true);
	answers.welcome?.({ bonusCode: code });
	// 15 percent of 50, with no limit to cut it.
	await vi.waitFor(() => expect(text()).toContain("€7.5."));
	expect(next().hasAttribute("disabled")).toBe(false);

	typeAtOnce(input, " copied ");
	// The question arrives under the name without blanks, as `#check()` trims it.
	await vi.waitFor(() => expect(answers.copied).toBeTruthy());
	// The share is still 7.5, but the limit of 5 is lower and wins.
	answers.copied?.({ bonusCode: { ...code, depositLimit: 5 } });
	await vi.waitFor(() => expect(text()).toContain("€5, and"));

	// Blanks alone ask the wallet nothing, so no code is reported as unknown and Continue isn't
	// held up.
	typeAtOnce(input, " ");
	await frames();
	expect(wizard.bonus.code).toBeUndefined();
	expect(text()).not.toContain(texts.bonusInfo.notFound);
	expect(next().hasAttribute("disabled")).toBe(false);
});

test("a code that everybody is offered comes back with the methods, but never replaces what is being typed", async () => {
	offered = { bonusCode: code };
	const { find, wizard } = await open();
	await vi.waitFor(() => expect(wizard.bonus.code?.id).toBe(4));
	expect(find<HTMLInputElement>("#bonusCode input").value).toBe("WELCOME");

	// Replaced at once by the promise's `resolve`, so the second offer stays open until the test
	// answers it.
	let offer = (_answer: object) => {};
	offered = new Promise((resolve) => {
		offer = resolve;
	});
	wizard.firstStep();
	find("kv-payment-provider")?.click();
	// Typing raises the turn that `offer()` remembered, so the offer that arrives next is dropped.
	wizard.bonus.type("mine");
	offer({ bonusCode: code });
	await frames(3);
	expect([wizard.bonus.name, wizard.bonus.code]).toEqual(["mine", undefined]);
});

test("the phone app sends the provider's form itself, and opens the page that it leads to", async () => {
	globalThis.phoneShell = {};
	onTestFinished(() => {
		globalThis.phoneShell = undefined;
	});
	// Keeps a real window from opening and records the call.
	const show = vi.spyOn(window, "open").mockReturnValue(null);
	depositType = "post";
	answer = taken({
		flow: "post",
		status: "pending",
		url: "https://pay.test/78",
		formData: [["reference", "78"]],
	});
	const opened = await open();
	await pay(opened);
	await vi.waitFor(() => expect(show).toHaveBeenCalledOnce());
	const form = server.requests.find(({ url }) => url === "https://pay.test/78");
	expect((form?.body as FormData | undefined)?.get("reference")).toBe("78");
	await frames();
	// On the phone the wizard stays open behind the provider's page, so `#release()` makes the
	// button usable again.
	expect(opened.next().hasAttribute("disabled")).toBe(false);
});

test.each([
	["refused", () => Response.json({ error: "no" }, { status: 500 })],
	["missing in the answer", () => ({})],
])("methods that are %s can be asked for again", async (_, fail) => {
	const { reply } = server;
	// Every request fails this way, not only the one for the methods.
	server.reply = fail;
	const wizard = e("kv-deposit");
	document.body.append(wizard);
	onTestFinished(() => wizard.remove());
	const text = () => wizard.shadowRoot?.textContent ?? "";
	await vi.waitFor(() => expect(text()).toContain(texts.happened));
	// An empty list is a valid answer: the wizard then says that there are no methods, instead of
	// offering another try.
	server.reply = (sent) =>
		sent.url.includes("/providers") ? { providers: [] } : reply(sent);
	wizard.shadowRoot?.querySelector<HTMLElement>(".failure kv-button")?.click();
	await vi.waitFor(() => expect(text()).toContain(texts.no_methods));
});
