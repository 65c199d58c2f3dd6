/*
 * Runs the order form of kv-create-odds-exchange in a browser against a server whose replies each
 * test sets. placeLine creates a match with a ladder of other people's orders, places the element
 * and returns helpers that press, type and read. What was sent is read from server.requests, and
 * the messages from the notifications in the document. Both outlive a test, so they are cleared
 * before each one, and a reply has to be set before the press that needs it.
 */
import "../../lib/model/testing";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import create_odds_exchanges from "../../../../sandbox/texts/en/create_odds_exchanges.json";
import user from "../../../../sandbox/texts/en/user.json";
import { e } from "../../lib/e";
import { server } from "../../lib/model/testing";
import { frames, place, useTexts } from "../../lib/testing";
import {
	exchangeBook,
	fixture,
	type Orders,
	order,
} from "../../lib/testing/exchange";
import { Odds, OddsExchange } from "../../models/betting";
import { Account } from "../../models/tillora/account";
import { config } from "../../services/config";
import { focusedElement } from "../../services/overlays/focus";
import type { CreateOddsExchange } from "./create-odds-exchange";
import "./create-odds-exchange";

/**
 * Each order is a type, a price and a stake. They are out of order on purpose of the ladder, which
 * shows three a side: the back order at 3.2 is the fourth and stays out.
 */
const orders: Orders = [
	["lay", 2.2, 20],
	["lay", 2.1, 15],
	["lay", 2.4, 50],
	["back", 3.2, 10],
	["back", 2.8, 30],
	["back", 2.6, 25],
	["back", 2.9, 5],
];

beforeEach(async () => {
	// The middle part of the token carries the user's id. The guest's test takes the token away
	// again.
	config.token = `.${btoa(JSON.stringify({ id: 5 }))}.`;
	server.requests = [];
	server.reply = () => ({ oddsExchanges: [] });
	vi.spyOn(console, "warn").mockReturnValue();
	// Notifications hang in the document and not in the line, so they would otherwise be counted
	// by the next test.
	for (const toast of document.querySelectorAll("kv-notification"))
		toast.remove();
	await useTexts({
		create_odds_exchanges,
		user,
		currency: { amount: "{currency}{amount}" },
		failure: { unanswered: "No answer.", unknown: "Something went wrong." },
	});
});

/**
 * An empty balance stands for one that isn't known yet, which the line then loads by itself.
 */
async function placeLine({ balance = "100", short = false } = {}) {
	const { match, season } = fixture();
	const book = exchangeBook(match);
	const odd = book.odds[0] as Odds;
	const waiting = order(odd, orders);
	const main = await place("<div></div>");
	// The properties are set before the element is attached, so its first drawing already has
	// them.
	const line = e("kv-create-odds-exchange", {
		...{ odd, match, season, balance, short, book },
	}) as CreateOddsExchange;
	main.append(line);
	await frames();
	const all = (selector: string) => [
		...(line.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
	];
	return {
		all,
		line,
		odd,
		// The price identifies an order here, as no two in the list share one.
		idOf: (price: number) => waiting.find(({ odds }) => odds === price)?.id,
		prices: () => all(".price").map(({ textContent }) => textContent),
		typed: () => all(".order input").map((one) => Reflect.get(one, "value")),
		texts: (selector: string) =>
			all(selector).map(({ textContent }) => textContent),
		async press(text: string) {
			// A cell is found by its price alone, since it also contains the sum, and a button by
			// its whole text. When nothing matches, nothing is pressed.
			const found = all(".cell, kv-button").find(
				(one) => (one.querySelector(".price") ?? one).textContent === text,
			);
			found?.click();
			await frames();
		},
		// Field 0 is the price and field 1 the stake. Leaving the field belongs to the typing, so
		// that whatever happens on blur has happened too.
		async type(field: number, text: string) {
			const input = all(".order input")[field] as HTMLInputElement;
			await userEvent.fill(input, text);
			input.blur();
			await frames();
		},
	};
}

/**
 * Loading a balance also makes requests, so everything but a POST is dropped.
 */
const sent = () =>
	server.requests.flatMap(({ body, method }) =>
		method === "POST"
			? (body as { bets: { exchange: object } }).bets.exchange
			: [],
	);
const toasts = () =>
	[...document.querySelectorAll("kv-notification")].map(
		(one) => one.textContent,
	);
const { create, cancel } = create_odds_exchanges;

test("a double click on a price opens its form, and a later press closes it", async () => {
	const { all, line } = await placeLine();
	const [price] = all(".cell") as [HTMLElement];
	await userEvent.dblClick(price);
	// The first cell holds a lay order, and answering it takes a back order.
	expect(line.selected.type).toBe("back");
	price.click();
	expect(line.selected.type).toBe(undefined);
});

test("the best prices meet in the middle, and an answered order leaves at once", async () => {
	const { idOf, line, odd, press, prices, texts } = await placeLine();
	// Lay prices rise to 2.4 and back prices start at 2.6, so the best of both sides are
	// neighbours.
	expect(prices()).toEqual(["2.1", "2.2", "2.4", "2.6", "2.8", "2.9"]);
	await press("2.4");
	// The form starts with the order's own price and stake, and 50 at 2.4 wins 50 × 1.4 = 70.
	expect(texts("output")).toEqual(["70.00"]);
	const created = vi.fn();
	line.addEventListener("exchange:created", created);
	await press(create);
	await vi.waitFor(() => expect(created).toHaveBeenCalledOnce());
	// The new order names the one it answers in counterBetId. Price and stake are still numbers,
	// because nobody has typed in the fields.
	expect(sent()).toEqual([
		{
			...{ id: -1, oddsId: odd.id, type: "back", odds: 2.4, stake: 50 },
			counterBetId: idOf(2.4),
		},
	]);
	await frames();
	expect(prices()).toEqual(["2.1", "2.2", "2.6", "2.8", "2.9"]);
	expect(toasts()).toEqual([create_odds_exchanges.success]);
});

test("an order that others have answered in part shows what is left of it", async () => {
	const { idOf, odd, press, texts, typed } = await placeLine();
	const [asked] = odd.oddsExchanges.filter(({ id }) => id === idOf(2.4));
	// Of 50, 30 are matched, so both the ladder and the form should offer the remaining 20.
	Object.assign(asked ?? {}, { matchedAmount: 30 });
	await frames();
	expect(texts(".sum")[2]).toContain("20");
	await press("2.4");
	expect(typed().map(Number)).toEqual([2.4, 20]);
	server.reply = () => ({
		oddsExchanges: [{ id: 9, oddsId: odd.id, stake: 20, matchedAmount: 15 }],
	});
	await press(create);
	await vi.waitFor(() => expect(toasts()).toHaveLength(1));
	// Of the 20 sent, 15 were matched at once and 5 are left waiting.
	expect(toasts()[0]).toMatch(/15.* matched.*5.* waits/);
});

test("an order that nobody has answered yet says that it waits", async () => {
	const { odd, press } = await placeLine();
	server.reply = () => ({
		oddsExchanges: [{ id: 10, oddsId: odd.id, stake: 50, matchedAmount: 0 }],
	});
	await press("2.4");
	await press(create);
	await vi.waitFor(() => expect(toasts()).toHaveLength(1));
	// The pattern leaves room for a currency sign and decimals around the amount.
	expect(toasts()[0]).toMatch(/: \S*50\S* waits/);
});

// A new stake still answers the order that was pressed, but a new price doesn't. Prices are
// compared as numbers, so "2.20" is still 2.2.
test.each([
	// field, typed, whether the order is still answered
	["another stake", 1, "7.5", true],
	["another price", 0, "2.3", false],
	["the same price, typed", 0, "2.20", true],
])("with %s", async (_, field, text, isAnswer) => {
	const { idOf, press, type } = await placeLine();
	await press("2.2");
	await type(field, text);
	await press(create);
	await vi.waitFor(() => expect(sent()).toHaveLength(1));
	const name = field ? "stake" : "odds";
	// A typed value is sent as text with two decimals: "7.5" becomes "7.50".
	expect(sent()[0]).toMatchObject({ [name]: Number(text).toFixed(2) });
	expect(Reflect.get(sent()[0] as object, "counterBetId")).toBe(
		isAnswer ? idOf(2.2) : undefined,
	);
});

// A back order needs its stake, so 49.99 doesn't cover 50. A lay order needs price times stake: 3
// × 40 = 120, which 100 doesn't cover and 120 just does. In the last row 1.1 × 100 is
// 110.00000000000001 in floating point, so an unrounded comparison would refuse a balance of 110.
test.each([
	// balance, pressed, price, stake, whether it is sent
	["49.99", "2.4", "2.4", "50", false],
	["100", "2.6", "3", "40", false],
	["120", "2.6", "3", "40", true],
	["110", "2.6", "1.1", "100", true],
])(
	"a balance of %s, %s, at %s for %s: covered is %s",
	async (balance, pressed, price, stake, isSent) => {
		const { press, texts, type, typed } = await placeLine({ balance });
		await press(pressed);
		await type(0, price);
		await type(1, stake);
		await press(create);
		const { not_enough_money } = create_odds_exchanges;
		expect(texts("[role=alert]")).toEqual(isSent ? [] : [not_enough_money]);
		expect(sent()).toHaveLength(isSent ? 1 : 0);
		// A refused order stays in the form as it was typed.
		if (!isSent) expect(typed().map(Number)).toEqual([+price, +stake]);
	},
);

test("who is quicker than his balance waits for it, and reads why when it can't be loaded", async () => {
	let answer = (_: object) => {};
	// Orders are answered at once, while the balance stays open until the test calls answer.
	server.reply = ({ method }) =>
		method === "POST"
			? { oddsExchanges: [] }
			: new Promise<object>((resolve) => {
					answer = resolve;
				});
	const accounts = [{ id: 70, balance: 50 }];
	const money = { user: { id: 700, mainAccountId: 70 }, accounts };
	const { all, line, press, texts, type } = await placeLine({ balance: "" });
	const { no_balance, success } = create_odds_exchanges;
	await press("2.4");
	await press(create);
	// The press is remembered while the balance loads: nothing is sent, nothing is reported, and
	// it can't be pressed again.
	expect([line.canBet, sent(), texts("[role=alert]")]).toEqual([false, [], []]);
	answer(Response.json({}, { status: 500 }));
	await expect.poll(() => texts("[role=alert]")).toEqual([no_balance]);
	// After the failure the form is still there and can be sent again, which starts another
	// attempt to load.
	expect([line.canBet, sent(), all(".order").length]).toEqual([true, [], 1]);

	// None of them is the order that was pressed.
	for (const other of [cancel, "2.4", "7", "2.2"]) {
		// Without this the balance could come from the account that an earlier round has loaded,
		// and there would be nothing to wait for.
		Account.purge("my");
		await press(create);
		// Each round changes the order during the wait: closed by its button, closed by a second
		// press on its price, given another stake, or swapped for another price.
		await (other === "7" ? type(1, other) : press(other));
		answer(money);
		await vi.waitFor(() => expect(line.isSending).toBe(false));
		await frames();
		// The balance has arrived and would be enough, yet the press has lapsed with the order it
		// was meant for.
		expect([sent(), texts("[role=alert]")]).toEqual([[], []]);
		// Two of the changes close the form, so it is opened again for the next round.
		if (!line.selected.type) await press("2.4");
	}

	// The last round has left the order at 2.2 selected and the balance of 50 loaded, which covers
	// its stake of 20.
	await press(create);
	await expect.poll(toasts).toEqual([success]);
	expect(sent()).toHaveLength(1);
});

test("a guest is asked to sign in, and keeps what he typed", async () => {
	config.token = undefined;
	const { line, press, texts, type, typed } = await placeLine({ balance: "" });
	const guest = vi.fn();
	line.addEventListener("attempt:submit", guest);
	await press("2.4");
	await type(1, "7");
	await press(create);
	// Instead of a request there is an event, by which the page can ask the guest to sign in.
	expect(guest).toHaveBeenCalledOnce();
	expect([sent(), texts("[role=alert]")]).toEqual([[], []]);
	expect(typed().map(Number)).toEqual([2.4, 7]);
});

test("who doesn't want to sign in again keeps his order, and reads why it isn't placed", async () => {
	server.reply = () =>
		Response.json({ error: "user.not_logged_in" }, { status: 401 });
	const { line, press } = await placeLine();
	await press("2.4");
	await press(create);
	await expect.poll(toasts).toEqual([user.not_logged_in]);
	// The selection survives the refusal, so the order needn't be entered again.
	expect(line.selected.odds).toBe(2.4);
});

test("a second press closes the form, and so does any empty place", async () => {
	const { all, line, press } = await placeLine({ short: true });
	const isOpen = () => all(".order").length > 0;
	await press("2.4");
	expect([isOpen(), all(".chosen").length]).toEqual([true, 1]);
	await press("2.4");
	expect([isOpen(), all(".chosen").length]).toEqual([false, 0]);
	// Changing from one price to another keeps the form open; a press closes it just when the same
	// price is already chosen.
	await press("2.6");
	await press("2.4");
	expect(isOpen()).toBe(true);
	// An empty place has no order behind it, so the method is called directly with undefined and
	// the place's number.
	line.selectExchange(undefined, "lay", 9);
	await frames();
	expect(isOpen()).toBe(false);
	line.selectExchange(undefined, "lay", 9);
	await frames();
	expect(line.canBet).toBe(false);
	// The lowest possible price is 1.01. The values are text, as typed ones are, so they must be
	// compared as numbers.
	for (const [odds, stake, isPossible] of [
		["-2.00", "-5.00", false],
		["1.00", "10.00", false],
		["1.01", "10.00", true],
	] as const) {
		Object.assign(line.selected, { odds, stake });
		expect(line.canBet).toBe(isPossible);
	}
	await press(cancel);
	expect(isOpen()).toBe(false);
});

test("what an order still needs stands beside the button that waits for it", async () => {
	const { all, press, texts, type } = await placeLine();
	await press("2.4");
	const described = () =>
		all("kv-button").at(-1)?.getAttribute("aria-describedby");
	// 1.005 is too low and must not pass by being rounded up to 1.01. While something is needed,
	// the button's description points to the element that says so, and afterwards the attribute is
	// gone.
	for (const [price, needs, id] of [
		["1.005", [create_odds_exchanges.invalid], "need"],
		["1.01", [], null],
	] as const) {
		await type(0, price);
		expect([texts(".need"), described()]).toEqual([needs, id]);
	}
});

test("an answer leaves the next order alone, which can't be sent before it", async () => {
	let answer = (_: object) => {};
	server.reply = () =>
		new Promise<object>((resolve) => {
			answer = resolve;
		});
	const { line, press } = await placeLine();
	await press("2.4");
	await press(create);
	await press("2.2");
	await press(create);
	// The second press sends nothing while the first order is on its way, though its form is
	// already open.
	expect([sent().length, line.canBet]).toEqual([1, false]);
	answer({ oddsExchanges: [] });
	await vi.waitFor(() => expect(line.canBet).toBe(true));
	// The answer belongs to the order at 2.4, so it must not close or change the form that has
	// been opened since.
	expect(line.selected.odds).toBe(2.2);
});

/**
 * This is how fetch rejects when there is no response, which leaves open whether the server has
 * received the order.
 */
const lost = () => Promise.reject(new TypeError("Failed to fetch"));

test("an order that is refused says why, and can be sent again as it is", async () => {
	server.reply = () => Response.json({ message: "closed" }, { status: 422 });
	const { line, press, prices, type, typed } = await placeLine();
	const created = vi.fn();
	line.addEventListener("exchange:created", created);
	await press("2.4");
	await type(1, "7");
	await press(create);
	// The server's message names the text that is shown.
	await vi.waitFor(() =>
		expect(toasts()).toEqual([create_odds_exchanges.closed]),
	);
	expect(document.querySelector("kv-notification")?.timeout).toBe(8000);
	await frames();
	expect(typed().map(Number)).toEqual([2.4, 7]);
	// A refused order certainly doesn't stand, so nothing is announced and the price that it
	// wanted to answer stays in the ladder.
	expect(created).not.toHaveBeenCalled();
	expect(prices()).toContain("2.4");
});

test("an order that gets lost may stand: the next press finds out, and whoever writes another one reads so", async () => {
	server.reply = lost;
	const { all, idOf, line, odd, press, texts, type } = await placeLine();
	const created = vi.fn();
	line.addEventListener("exchange:created", created);
	const answered = idOf(2.4);
	await press("2.4");
	await press(create);
	const { either, unanswered } = create_odds_exchanges;
	await vi.waitFor(() => expect(texts(".doubt")).toEqual([unanswered]));
	// The event is fired although no answer came, because the order may have been placed and the
	// balance may have changed.
	expect([created.mock.calls.length, toasts()]).toEqual([1, []]);

	// It was placed: the money is gone, and so is what it has answered. The match has begun since.
	line.balance = "0";
	Object.assign(odd, { disable: true });
	OddsExchange.instance(answered as number).remove();
	server.reply = () => ({ oddsExchanges: [] });
	// The repeated press must get through in spite of the empty balance, the disabled odds and the
	// missing counter order, as any of these may be the result of the first one.
	await press(create);
	await vi.waitFor(() =>
		expect(toasts()).toEqual([create_odds_exchanges.success]),
	);
	// The repeated request equals the first one, down to the order it answers.
	expect(sent()[1]).toEqual(sent()[0]);
	expect(all(".order")).toEqual([]);

	Object.assign(odd, { disable: false });
	line.balance = "100";
	await frames();
	server.reply = lost;
	await press("2.2");
	// The doubt was settled by the last answer, so a new order starts without it.
	expect(texts(".doubt")).toEqual([]);
	await press(create);
	await vi.waitFor(() => expect(texts(".doubt")).toEqual([unanswered]));
	await press(cancel);
	await press("2.1");
	// This doubt is still open, and neither cancelling nor choosing another price removes it.
	expect(texts(".doubt")).toEqual([unanswered]);
	await type(1, "7");
	server.reply = () => ({ oddsExchanges: [] });
	await press(create);
	// Another order has been placed, which says nothing about the lost one, so a message of its
	// own mentions that.
	await vi.waitFor(() => expect(toasts()).toContain(either));
});

test("a draw between three players has a name of its own, in any language", async () => {
	const { match } = fixture();
	const book = exchangeBook(match, "duel");
	const odd = book.odds.find(({ draw }) => draw) as Odds;
	const line = e("kv-create-odds-exchange", { odd, match, book });
	(await place("<div></div>")).append(line);
	const name = async () => {
		await frames();
		return line.shadowRoot?.querySelector(".name b")?.textContent;
	};
	expect(await name()).toBe(create_odds_exchanges.draw);
	// One more outcome in the same book turns the plain draw into the one with its own name.
	Odds.create({ bookId: book.id, realMatchId: match.id });
	line.render();
	expect(await name()).toBe(create_odds_exchanges["big-draw"]);
});

test("by keyboard the form follows its place in the ladder, and leads back to it", async () => {
	const { all } = await placeLine();
	const press = async (keys: string) => {
		await userEvent.keyboard(keys);
		await frames(2);
	};
	// The second back cell is used, so returning to the first one by default would be noticed.
	const cell = all(".cell.back")[1];
	cell?.focus();
	await press("{Enter}");
	expect(focusedElement()).toBe(all(".order")[0]);
	// Three steps lead from the form to its cancel button.
	await press("{Tab}{Tab}{Tab}");
	expect(focusedElement()?.textContent).toBe(cancel);
	// The second of two quick presses doesn't open it again. They are quick on slow machines, too.
	const clock = vi.spyOn(performance, "now").mockReturnValue(performance.now());
	// The clock is given back even when the test fails, since it stands still for everything on
	// the page.
	onTestFinished(() => clock.mockRestore());
	// The first Enter presses cancel, which closes the form and returns the focus to the cell. The
	// second therefore lands on the cell, and with no time passed it must be ignored, so both
	// rounds expect the same.
	for (const _ of [1, 2]) {
		await press("{Enter}");
		expect([all(".order"), focusedElement()]).toEqual([[], cell]);
	}
});
