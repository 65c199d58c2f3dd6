/*
 * Opens the payment card in a real modal against a fake wallet, and checks what it says, what it
 * asks the server and what it tells analytics. The tests steer the wallet through the shared
 * status variable, which the fake server reads at each request. A change of status therefore shows
 * only after the card loads again, by its retry button or by a socket message.
 */
import "../../lib/model/testing";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import texts from "../../../../sandbox/texts/en/transaction_request_status.json";
import { e } from "../../lib/e";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, useTexts } from "../../lib/testing";
import emitter from "../../services/emitter";
import webSocket from "../../services/live/web-socket";
import { modal } from "../../services/overlays/modal";
import "./transaction-request-status";

/** What the wallet says of the payment; nothing while it can't be asked. */
let status: string | undefined;
/**
 * Raised by each opening that uses the default fields, so no test meets a payment that an earlier
 * one has loaded.
 */
let id = 40;

beforeEach(async () => {
	await useTexts({
		transaction_request_status: texts,
		currency: { amount: "{currency}{amount}" },
		failure: { again: "Try again" },
	});
	server.requests = [];
	server.reply = () =>
		status
			? {
					transactionRequest: {
						id,
						status,
						operation: "withdraw",
						amount: 20,
						providerId: 4,
					},
					providers: [{ id: 4, name: "Bank <b>Transfer" }],
				}
			: Response.json({ error: "server.failed" }, { status: 500 });
});

/** Opens the card of a payment of which nothing is known yet. */
async function open(fields: object = { transaction: ++id }) {
	const reported = vi.fn();
	// Must be in place before the card exists, to catch the handlers it registers. The clearing
	// drops calls recorded for earlier cards.
	const on = vi.spyOn(webSocket, "on").mockClear();
	emitter.on("ga-request:initialized", reported);
	const card = e("kv-transaction-request-status", fields);
	const dialog = modal(card);
	onTestFinished(() => {
		emitter.off("ga-request:initialized", reported);
		dialog.remove();
	});
	await frames(4);
	const text = () => card.shadowRoot?.textContent ?? "";
	/** The wallet tells that something has become of the user's money. */
	const news = () => {
		// Calls the captured handlers directly, so no socket connection is needed.
		for (const [name, hear] of on.mock.calls)
			if (name === "accounts:my") (hear as () => void)();
	};
	return { card, news, reported, text };
}

// Analytics knows two results only: a payment that is still open counts as success, and just the
// declined ones as error.
test.each([
	["approved", texts.successfully_withdrawal, "success"],
	["requested", texts.transaction_requested, "success"],
	["pending", texts.transaction_pending, "success"],
	["processing", texts.transaction_processing, "success"],
	["declined", texts.declined_message, "error"],
	["rejected", texts.declined_message, "error"],
	["canceled", texts.declined_message, "error"],
	["expired", texts.declined_message, "error"],
])("%s is told as such", async (now, message, eventAction) => {
	status = now;
	const { card, reported, text } = await open();
	await vi.waitFor(() => expect(text()).toContain(message));
	expect(reported.mock.calls).toEqual([
		[
			{
				eventCategory: "withdraw",
				eventAction,
				eventLabel: "Bank <b>Transfer",
				eventValue: "20.00",
			},
		],
	]);
	await expectAccessible(card);
});

test("a payment that can't be checked is neither done nor refused, and is followed until it ends", async () => {
	vi.spyOn(console, "error").mockReturnValue();
	status = undefined;
	const { card, news, reported, text } = await open();
	// The failed load shows the retry text under the neutral heading, and reports nothing, since
	// the wallet hasn't said anything yet.
	await vi.waitFor(() => expect(text()).toContain(texts.failed));
	expect(text()).toContain(texts.payment);
	expect(reported).not.toHaveBeenCalled();

	status = "pending";
	card.shadowRoot?.querySelector<HTMLElement>(".failure kv-button")?.click();
	await vi.waitFor(() => expect(text()).toContain(texts.transaction_pending));
	status = "approved";
	news();
	await vi.waitFor(() => expect(text()).toContain("€20"));
	// Counted after the approval is shown: once the payment has ended, further news must cause no
	// request.
	const { length } = server.requests;
	news();
	await frames();
	expect(server.requests).toHaveLength(length);
	// The report went out with "pending"; the later approval must not send a second one.
	expect(reported).toHaveBeenCalledOnce();
});

test("a status that nobody knows leaves the card empty, and no spinner", async () => {
	status = "on_hold";
	const { card, text } = await open();
	await vi.waitFor(() =>
		expect(card.shadowRoot?.querySelector("kv-loader")).toBeNull(),
	);
	// The heading must be the last text on the card, which proves that the body below it is empty.
	expect(text()).toMatch(new RegExp(`${texts.payment}$`));
});

// With error set, the state is declined from the start and attached returns before it loads or
// follows anything.
test("a refusal without a payment asks nobody", async () => {
	const { reported, text } = await open({ error: true });
	expect(text()).toContain(texts.declined_message);
	expect(server.requests).toEqual([]);
	expect(reported).not.toHaveBeenCalled();
});
