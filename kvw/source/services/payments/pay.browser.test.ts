/*
 * Sends bet slips through `pay` from a small element with a pay button, while `server.reply`
 * decides what the service answers. The tests compare three things: the outcome that `pay`
 * returns, the notice beside the button, and the toasts for people who have left. Many lose an
 * attempt first, because the next one may then find out about that earlier payment instead of
 * making its own.
 */
import "../../lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import { Component, ComponentElement, Template } from "../../lib/component";
import { server } from "../../lib/model/testing";
import { $ } from "../../lib/template";
import { frames, place, quickHand } from "../../lib/testing";
import { BetSlip } from "../../models/betting";
import { RecentList } from "../page/recent-list";
import { notice, pay, type Till } from "./pay";

@Component("kv")
@Template((counter: TestCounter) => [
	$("button", { "(click)": () => counter.onPress() }, ["Pay"]),
	notice(counter),
])
class TestCounter extends ComponentElement implements Till {
	/**
	 * `tell` asks whether the property exists, not whether it has a value, so declaring it is what
	 * keeps the text out of the toasts.
	 */
	notice: string | undefined;
	/**
	 * The template looks this up at each press, so a test can swap in a spy without a new drawing.
	 */
	onPress: () => unknown = () => {};
}

const words = {
	unanswered: "Press again.",
	unknown: "Look it up.",
	// Names the stake that the service has stored, which shows whether the earlier or the wanted
	// payment was told.
	other: ({ betSlip }: { betSlip?: BetSlip }) => `Paid ${betSlip?.stake}.`,
	refused: () => "No money.",
};

const bet = (till: Till, stake: number) =>
	pay(till, () => BetSlip.create({ stake }).save(), {
		words,
		// An equal stake isn't enough: a payment first sent from elsewhere counts as another one,
		// and people are told of it.
		isWanted: ({ betSlip }, isFromElsewhere) =>
			betSlip?.stake === stake && !isFromElsewhere,
	});

/**
 * `pay` doesn't wait for the notice to be drawn, so this looks again until it fits. Without a
 * notice there is no alert element at all, hence undefined.
 */
const expectNotice = (element: HTMLElement, text: string | undefined) =>
	vi.waitFor(() =>
		expect(element.shadowRoot?.querySelector("[role=alert]")?.textContent).toBe(
			text,
		),
	);
const toasts = () =>
	[...document.querySelectorAll("kv-notification")].map(
		(one) => one.textContent,
	);

const lost = () => Promise.reject(new TypeError("Failed to fetch"));
/**
 * The stake serves as the id too, so different stakes are different records.
 */
const stored = (stake: number) => () => ({ betSlip: { id: stake, stake } });

beforeEach(() => {
	vi.spyOn(console, "warn").mockReturnValue();
});

test("an attempt tells beside the button what it has led to, and the next one takes that away", async () => {
	const till = await place<TestCounter>("<kv-test-counter></kv-test-counter>");
	server.reply = lost;
	expect((await bet(till, 10)).is).toBe("unanswered");
	await expectNotice(till, "Press again.");
	// The service had taken the first attempt.
	server.reply = stored(10);
	// 20 was wanted but 10 is stored, so `isWanted` says no and nothing counts as done yet.
	expect((await bet(till, 20)).is).toBe("other");
	await expectNotice(till, "Paid 10.");
	server.reply = stored(20);
	expect((await bet(till, 20)).is).toBe("done");
	await expectNotice(till, undefined);

	server.reply = lost;
	await bet(till, 30);
	server.reply = stored(30);
	// The lost attempt was this screen's own and for the same stake, so finding it stored is as
	// good as having paid now.
	expect((await bet(till, 30)).is).toBe("done");
	server.reply = () => Response.json({ error: "no" }, { status: 422 });
	expect((await bet(till, 30)).is).toBe("refused");
	await expectNotice(till, "No money.");
	expect(toasts()).toEqual([]);
});

test("a double press that finds out what was paid doesn't pay anew", async () => {
	const till = await place<TestCounter>("<kv-test-counter></kv-test-counter>");
	server.reply = lost;
	await bet(till, 15);
	const hand = quickHand(
		till.shadowRoot?.querySelector("button") as HTMLElement,
	);
	server.reply = stored(15);
	// The answer is the lost 15 instead of 25. For such an outcome `tell` calls `restPointer`,
	// since the next press would pay again.
	await bet(till, 25);
	till.onPress = vi.fn();
	hand.press();
	expect(till.onPress).not.toHaveBeenCalled();
	hand.wait();
	await frames();
	hand.press();
	expect(till.onPress).toHaveBeenCalledOnce();
});

test("a press that comes before the outcome is drawn doesn't pay anew", async () => {
	const till = await place<TestCounter>("<kv-test-counter></kv-test-counter>");
	server.reply = stored(16);
	// A done payment has no words, so `tell` returns before it rests pointer or keys. Only
	// `drawAtRest` in `pay` can hold off the click below.
	await bet(till, 16);
	till.onPress = vi.fn();
	const button = till.shadowRoot?.querySelector("button");
	button?.click();
	expect(till.onPress).not.toHaveBeenCalled();
	await frames();
	button?.click();
	expect(till.onPress).toHaveBeenCalledOnce();
});

test("whoever has left hears it from a toast", async () => {
	const till = await place<TestCounter>("<kv-test-counter></kv-test-counter>");
	server.reply = lost;
	const sending = bet(till, 40);
	// Removed while the attempt is under way: `tell` asks `hasLeft` only after the outcome is
	// there, so it picks `unknown` and a toast.
	till.remove();
	await sending;
	expect(toasts()).toEqual(["Look it up."]);
	server.reply = stored(40);
	// `retract` removes the earlier toast at the start, and a done payment adds none.
	await bet(till, 40);
	expect(toasts()).toEqual([]);
});

test("a payment that was lost on another screen isn't told as the one of this screen, however often it gets lost", async () => {
	const another = () =>
		place<TestCounter>("<kv-test-counter></kv-test-counter>");
	const earlier = await another();
	server.reply = lost;
	await bet(earlier, 50);
	earlier.remove();
	const till = await another();
	// Losing it here as well must not turn the earlier screen's payment into this one's.
	await bet(till, 50);
	server.reply = stored(50);
	// The stakes are equal, so only `isFromElsewhere` can make `isWanted` say no. The press after
	// that is a payment of this screen, and done.
	expect((await bet(till, 50)).is).toBe("other");
	expect((await bet(till, 50)).is).toBe("done");
});

test("a payment that was lost here isn't told as done once another tab has had its answer", async () => {
	const till = await place<TestCounter>("<kv-test-counter></kv-test-counter>");
	server.reply = lost;
	await bet(till, 55);
	// Stands in for the other tab, which has had its answer: the payment is no longer in the
	// shared list when this screen asks again.
	new RecentList("payments").remove(() => true);
	server.reply = stored(55);
	expect((await bet(till, 55)).is).toBe("other");
	expect((await bet(till, 55)).is).toBe("done");
});

// `share` judges the answer by the waiting screen's own `isWanted`, here for 65. Both 60 and 70
// are therefore another payment to it, although 70 is just what the second screen wanted. A
// refusal only clears the notice, as its reason concerns the other order.
test.each([
	["finds an earlier one", stored(60), "Paid 60."],
	["finds another one", stored(70), "Paid 70."],
	["is refused", () => Response.json({}, { status: 422 }), undefined],
])(
	"a screen that has asked to press again learns that the payment beside it %s",
	async (_, reply, text) => {
		const [till, other] = [
			await place<TestCounter>("<kv-test-counter></kv-test-counter>"),
			document.createElement("kv-test-counter") as TestCounter,
		];
		// Both must stand in the page at once, the first still waiting with its open attempt.
		till.after(other);
		server.reply = lost;
		await bet(till, 65);
		await expectNotice(till, "Press again.");
		server.reply = reply;
		await bet(other, 70);
		await expectNotice(till, text);
	},
);
