/*
 * Drives the bet slip element in a browser, from the stake through the confirming step to what the
 * server's answer does to the slip, its notices, its toast and the focus. Tests mostly build
 * records with odds and show, press buttons through the shadow root, and read back text, focus,
 * events and posted bodies. The fake server, config, the emitter and the match are shared by the
 * whole module, so beforeEach resets the first two, and tests that alter anything else put it
 * back. Rendering and answers come late: a press waits two frames, and results of requests are
 * polled for.
 */
import "../../lib/model/testing";
import {
	beforeAll,
	beforeEach,
	expect,
	onTestFinished,
	test,
	vi,
} from "vitest";
import { page, userEvent } from "vitest/browser";
import texts from "../../../../sandbox/texts/en/bet_slips.json";
import currency from "../../../../sandbox/texts/en/currency.json";
import sport_rules from "../../../../sandbox/texts/en/sport_rules.json";
import { e } from "../../lib/e";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { book } from "../../lib/testing/book";
import { match } from "../../lib/testing/match";
import { RealMatch, RealPlayer, RealPlayerMatchStat } from "../../models";
import { Bet, BetSlip as Slip } from "../../models/betting";
import { config } from "../../services/config";
import emitter from "../../services/emitter";
import { focusedElement } from "../../services/overlays/focus";
import { enterSlip } from "../../services/shared-slip";
import type { BetSlip } from "./bet-slip";
import "./bet-slip";

/**
 * Has the shape of a JSON Web Token with an empty signature: header, payload and signature parted
 * by dots. The expiry counts in seconds, so 9e9 lies more than two centuries ahead and the session
 * doesn't run out during a test.
 */
const marcus = `${btoa("{}")}.${btoa(JSON.stringify({ id: 3, exp: 9e9 }))}.`;

beforeAll(() => useTexts({ currency, bet_slips: texts, sport_rules }));
// Toasts hang in the document and not in the slip, so they would outlive their test and be counted
// by toasts() in the next one.
beforeEach(async () => {
	config.token = marcus;
	config.currency = "₹";
	server.requests = [];
	server.reply = () => ({});
	await page.viewport(1000, 900);
	for (const toast of document.querySelectorAll("kv-notification"))
		toast.remove();
});

const game = match("football", { teams: ["Wexham", "Fjord"] });

/**
 * Each call makes a book of its own on the same match, so several picks in one slip never share a
 * book. The test with a closed pick relies on that to close one of two.
 */
const odds = (price: number) => {
	const about = { odds: price, realMatchId: game.id };
	const [realTeamId] = game.realTeamIds ?? [];
	const made = book("match", "goals", [
		{ ...about, realTeamId },
		{ ...about, draw: true },
	]);
	return made.odds[0];
};

/**
 * The element gets the slip by its id, so the record has to exist before the markup is placed. The
 * helpers search the shadow root afresh on each call and so follow every redraw. For an element
 * that isn't there, find gives null and text gives undefined, which is why the tests expect
 * different things of them.
 */
async function show(prices: readonly number[], stake = 0) {
	const slip = Slip.create({ stake });
	for (const price of prices) Bet.create({ betSlip: slip, odds: odds(price) });
	const view = await place<BetSlip>(
		`<kv-bet-slip slip="${slip.id}"></kv-bet-slip>`,
	);
	await frames(2);
	const find = (selector: string) =>
		view.shadowRoot?.querySelector<HTMLElement>(selector);
	// A selector that matches nothing is passed over silently, so a test has to check the result
	// of a press, not rely on it.
	const press = async (selector: string) => {
		find(selector)?.click();
		await frames(2);
	};
	const text = (selector: string) => find(selector)?.textContent;
	return { find, press, slip, text, view };
}

/**
 * Only the placing of a slip counts here. Books and balances are requested too, and would spoil a
 * count of all requests.
 */
const posts = () => server.requests.filter(({ method }) => method === "POST");
const said = () =>
	[...document.querySelectorAll("[aria-live] > p")].at(-1)?.textContent;
const toasts = () =>
	[...document.querySelectorAll("kv-notification")].map((it) => it.textContent);

test.each([
	[1, [2], "₹2.00", false],
	[0.99, [2], "₹1.98", true],
	[1000, [1.5, 2, 3.333], "₹10,000.00", false],
	[1000.01, [1.5, 2], "₹3,000.03", true],
	[1000, [10.01], "₹10,010.00", true],
	[100, [2.1, 1.75], "₹368.00", false],
	// Nobody has touched it yet.
	[0, [2], "₹0.00", false],
])(
	"a stake of %d on %j may win %s; refused: %s",
	async (stake, prices, win, isRefused) => {
		// The joint price is rounded to two decimals before it is multiplied: 2.1 × 1.75 = 3.675
		// becomes 3.68, and a stake of 100 may win 368.00, not 367.50. Likewise 1.5 × 2 × 3.333 =
		// 9.999 becomes 10.00, which reaches the highest win of 10,000.00 without exceeding it.
		// The refused rows break one bound each: stake too low, stake too high, win too high.
		const { find, press, text, view } = await show(prices, stake);
		expect(text(".win")).toBe(win);
		expect(find(".place")?.hasAttribute("disabled")).toBe(isRefused);
		await press(".place");
		// A stake of zero isn't refused, as the button stays enabled, but showConfirm stops at the
		// empty stake and leaves the step as it is.
		expect(view.selectedStep).toBe(isRefused || !stake ? "select" : "confirm");
		expect(posts()).toEqual([]);
		await expectAccessible(view);
	},
);

test("who has no stake yet is led to its field", async () => {
	const { find, press } = await show([2], 0);
	await press(".place");
	expect(focusedElement()).toBe(find(".stake input"));
});

test("a slip is placed once, at the prices that were confirmed, and then gone", async () => {
	const { press, slip, text, view } = await show([4.5], 12);
	const [bet] = slip.bets;
	await press(".place");
	// The price moves after the consent. The locked one must go on counting: 12 × 4.5 = 54.00,
	// where 4.2 would give 50.40.
	if (bet?.odds) bet.odds.odds = 4.2;
	view.render();
	await frames();
	expect([text(".overall"), text(".win")]).toEqual(["4.50", "₹54.00"]);
	// Holds the reply back until answer is called, so that the second press and the removal from
	// the page both happen while the request is under way.
	let answer = (_: object) => {};
	server.reply = () => new Promise((resolve) => (answer = resolve));
	const heard: string[] = [];
	const hear = (name: string) => () => heard.push(name);
	emitter.on("created:bet-slip", hear("bus"));
	view.addEventListener("created:bet-slip", hear("element"));
	view.addEventListener("slipChanged", ({ slip }) => heard.push(String(slip)));
	await press(".confirm");
	await press(".confirm");
	// Leaving the page changes nothing.
	const parent = view.parentElement;
	// confirm keeps the slip in a local variable, so its outcome is still handled when the element
	// is no longer in the page.
	view.remove();
	answer({ betSlip: { id: 77, stake: 12 } });
	await expect.poll(toasts).toEqual([texts.bet_placed_success]);
	expect(posts().map(({ body }) => body)).toMatchObject([
		{
			betSlip: { stake: 12, bets: [{ oddsId: bet?.oddsId, lockedOdds: 4.5 }] },
		},
	]);
	// The order matters to hosts: the slip is dropped first, which tells of a null slip, and only
	// then do the emitter and the element say that it was created.
	expect(heard).toEqual(["null", "bus", "element"]);
	expect([slip.bets, view.slip]).toEqual([[], undefined]);
	parent?.append(view);
	await frames(2);
	expect(text(".place")).toBeUndefined();

	// Nobody takes that for news of the next one, and on phones it would lie over the button.
	const next = await show([2], 12);
	expect(toasts()).toHaveLength(1);
	// Asking for consent clears the toast about the slip before. Merely showing another slip, as
	// above, leaves it alone.
	await next.press(".place");
	expect([next.view.selectedStep, toasts()]).toEqual(["confirm", []]);
});

test("who can't afford it sees his balance and a way to deposit; the present prices count again", async () => {
	const { find, press, slip, text, view } = await show([4.5], 12);
	await press(".place");
	if (slip.bets[0]?.odds) slip.bets[0].odds.odds = 4.2;
	// Only the POST is refused. The slip then loads the wallet anew, and that request has to get a
	// user and an account, or there would be no balance to tell.
	server.reply = ({ method }) =>
		method === "POST"
			? Response.json({ error: "bet.user.cant_afford" }, { status: 422 })
			: {
					user: { id: 9, uid: 3, mainAccountId: 8 },
					accounts: [{ id: 8, balance: "0.00" }],
				};
	const heard = vi.fn();
	// One spy listens to two events: the refusal asks for the books again, which is the first
	// call, and the deposit button makes the second.
	emitter.on("books:again", heard);
	emitter.on("financial:deposit", heard);
	// A click made by script moves no focus, so it is set by hand. The deposit button is focused
	// only if the focus has reached the stake's button when the balance arrives.
	find(".confirm")?.focus();
	await press(".confirm");
	await expect.poll(() => text(".message")).toContain("₹0.00");
	await expect.poll(said).toContain("₹0.00");
	expect(focusedElement()?.textContent).toBe(texts.new_deposit);
	// A refusal frees the locked prices, so the 4.2 that came in meanwhile shows at last.
	expect(text(".overall")).toBe("4.20");
	expect(heard).toHaveBeenCalledOnce();
	await press(".deposit");
	expect(heard).toHaveBeenCalledTimes(2);

	// In the phone app nobody pays in.
	Object.assign(config, { isDepositCashoutDisabled: () => true });
	onTestFinished(() => {
		Object.assign(config, { isDepositCashoutDisabled: undefined });
	});
	view.render();
	await frames();
	expect(text(".message")).toContain("₹0.00");
	expect(text(".deposit")).toBeUndefined();
});

test("without an answer the slip stays as it was confirmed, and says that it may be placed", async () => {
	const { press, slip, text, view } = await show([4.5], 12);
	await press(".place");
	// Rejects as fetch does when the network fails: nobody knows whether the bet was taken, which
	// is a different outcome from a refusal.
	server.reply = () => Promise.reject(new TypeError("Failed to fetch"));
	await press(".confirm");
	await expect.poll(() => text(".notice")).toBe(texts.unanswered);
	if (slip.bets[0]?.odds) slip.bets[0].odds.odds = 4.2;
	await press(".back");
	// Going back usually frees the prices. Here 4.50 has to stay although the odds are at 4.2 by
	// now, since the first request may have been accepted at that price.
	expect(text(".overall")).toBe("4.50");
	await press(".place");
	server.reply = () => ({ betSlip: { id: 78, stake: 12 } });
	await press(".confirm");
	await expect.poll(() => view.slip).toBeUndefined();
	const [first, second] = posts().map(({ body }) => body);
	// The second attempt must repeat the first one exactly, with the same stake and locked prices,
	// and not become a different bet.
	expect(second).toEqual(first);
});

test("a bet that may stand is told of, whatever is picked next, until there is an answer", async () => {
	const { press, text, view } = await show([4.5], 12);
	await press(".place");
	server.reply = () => Promise.reject(new TypeError("Failed to fetch"));
	await press(".confirm");
	await expect.poll(() => text(".notice")).toBe(texts.unanswered);
	const next = Slip.create({ stake: 12 });
	Bet.create({ betSlip: next, odds: odds(3.3) });
	// Another slip wipes the notice that was set on the element, but the getter still gives the
	// unanswered text as long as any slip may be paid. That is why going back doesn't remove it
	// either.
	view.slip = next;
	await frames(2);
	expect([text(".overall"), text(".notice")]).toEqual([
		"3.30",
		texts.unanswered,
	]);
	await press(".place");
	await press(".back");
	expect(text(".notice")).toBe(texts.unanswered);
	await press(".place");
	server.reply = () =>
		Response.json({ error: "bet_slips.closed" }, { status: 422 });
	await press(".confirm");
	await expect.poll(() => view.selectedStep).toBe("select");
	await frames(2);
	expect(text(".notice")).toBeTruthy();
	// Any answer ends the doubt, even a refusal of the newer slip, so its own reason takes the
	// place of the old notice.
	expect(text(".notice")).not.toBe(texts.unanswered);
	// A refusal is no part of the next question.
	await press(".place");
	expect([view.selectedStep, text(".notice")]).toEqual(["confirm", undefined]);
});

test.each([
	["placed", () => ({ betSlip: { id: 79, stake: 20 } }), []],
	[
		"refused",
		() => Response.json({ error: "bet_slips.invalid" }, { status: 422 }),
		[4.2],
	],
])(
	"a slip without an answer learns from the one beside it that it was %s, and isn't paid anew",
	async (_, reply, left) => {
		const doubtful = await show([4.5], 20);
		const { parentElement } = doubtful.view;
		await doubtful.press(".place");
		server.reply = () => Promise.reject(new TypeError("Failed to fetch"));
		await doubtful.press(".confirm");
		await expect.poll(() => doubtful.text(".notice")).toBe(texts.unanswered);
		const [bet] = doubtful.slip.bets;
		if (bet?.odds) bet.odds.odds = 4.2;

		const beside = await show([3], 10);
		// Puts the first slip back so that both are in the page. Being attached starts it over,
		// yet a slip in doubt begins at the confirming step again.
		parentElement?.append(doubtful.view);
		await frames(2);
		await beside.press(".place");
		server.reply = reply;
		await beside.press(".confirm");
		// What is left tells the two outcomes apart. A placed slip is emptied, so that it can't be
		// paid twice, and a refused one keeps its pick, freed from 4.5 to the present 4.2.
		await expect
			.poll(() => doubtful.slip.bets.map(({ oddsValue }) => oddsValue))
			.toEqual(left);
		await frames(2);
		expect(doubtful.text(".notice")).toBeUndefined();
		expect(doubtful.find(".confirm")).toBeFalsy();
	},
);

test("a slip that was refused shows which pick is closed, and can be placed without it", async () => {
	const { find, press, slip, text } = await show([2, 3], 12);
	const [open, closed] = slip.bets.map(({ odds }) => odds?.book?.id);
	// After this refusal the slip loads the match's books itself. The answer lists only the first
	// pick's book, and the one that is missing counts as closed.
	server.reply = ({ method }) =>
		method === "POST"
			? Response.json({ error: "bet_slips.closed" }, { status: 422 })
			: { books: [{ id: open }] };
	await press(".place");
	await press(".confirm");
	await expect.poll(() => text(".price.closed")).toBe(texts.pick_closed);
	const prices = [...(find("ul")?.querySelectorAll(".price") ?? [])];
	expect(prices.map((one) => one.textContent)).toEqual([
		"2.00",
		texts.pick_closed,
	]);
	expect(closed).toBeTruthy();
	expect(find(".place")?.hasAttribute("disabled")).toBe(true);
	find("li:last-child .remove")?.click();
	await frames(2);
	expect(find(".place")?.hasAttribute("disabled")).toBe(false);
});

test("a double click takes one pick back, and not the next one that moves up", async () => {
	const { find, view } = await show([2, 3, 4], 12);
	// Apart from the presses of other tests.
	const there = { clientX: 50, composed: true };
	// The detail of a click is its place in a series, 1 and then 2 for a double click. After the
	// first, the same selector finds the button of the pick that moved up, so the second has to be
	// ignored.
	for (const detail of [1, 2]) {
		const press = new MouseEvent("click", { ...there, detail });
		find(".remove")?.dispatchEvent(press);
		await frames(2);
	}
	// Read from the view, because removing a pick moves the others to a new slip record.
	expect(view.slip?.bets.map(({ odds }) => odds?.odds)).toEqual([3, 4]);
});

test("a pick whose match begins is closed at once", async () => {
	const { find, text } = await show([2], 12);
	const tell = (status: string) =>
		RealMatch.resolve({ realMatch: { id: game.id, status } });
	// The match is shared by the other tests, and would leave their picks closed if it stayed
	// live.
	onTestFinished(() => void tell("pending"));
	tell("live");
	await expect.poll(() => text(".price.closed")).toBe(texts.pick_closed);
	expect(find(".place")?.hasAttribute("disabled")).toBe(true);
});

test("who doesn't want to sign in again keeps his picks, and reads why they aren't placed", async () => {
	const { press, slip, text, view } = await show([2], 12);
	server.reply = () =>
		Response.json({ error: "user.not_logged_in" }, { status: 401 });
	await press(".place");
	await press(".confirm");
	await expect.poll(() => text(".notice")).toBeTruthy();
	// The refused slip stays in place with its picks, back at the first step, so it can be placed
	// again after signing in.
	expect([view.slip, view.selectedStep]).toEqual([slip, "select"]);
});

test("a double click on one step presses nothing in the next", async () => {
	const { find, press, view } = await show([2], 12);
	await press(".place");
	const { height, left, top, width } = (
		find(".back") as HTMLElement
	).getBoundingClientRect();
	// Asks what a real pointer would hit at the middle of the back button. The click() in press
	// would reach the button even while pointers pass through it.
	const pressed = () =>
		view.shadowRoot
			?.elementFromPoint(left + width / 2, top + height / 2)
			?.closest("kv-button")?.className;
	expect(pressed()).toBeUndefined();
	await expect.poll(pressed).toBe("back");
});

const [home, away] = (game.realTeamIds ?? []).map((realTeamId) => ({
	realTeamId,
}));
const { id: realPlayerId } = RealPlayer.create({ id: 411, firstName: "Jo" });
/**
 * Values are whole numbers and the line lies half a unit below: over 4 reads "Over 3.5", a
 * handicap of -1 reads "-1.5" and 1 reads "0.5". Over 1 for a player is simply "to score".
 */
const [over, under] = [{ over: true }, { over: false }];
test.each([
	[
		"pivot",
		"goals",
		[{ ...over, value: 1, realPlayerId }],
		["Jo ", "to score"],
	],
	[
		"pivot",
		"goals",
		[{ ...over, value: 2, realPlayerId }],
		["Jo ", "Over 1.5 goals"],
	],
	[
		"pivot",
		"goals",
		[{ ...under, value: 2, realPlayerId }],
		["Jo ", "Under 1.5 goals"],
	],
	// Each pick names its own line, whatever the book begins with.
	[
		"total",
		"goals",
		[
			{ ...over, value: 4 },
			{ ...over, value: 3 },
		],
		["Over 3.5 goals", "Number of goals"],
	],
	[
		"total",
		"goals",
		[{ ...over, value: 2, ...away }],
		["Fjord: Over 1.5 goals", "Number of goals"],
	],
	[
		"duel",
		"goals",
		[
			{ ...home, value: -1 },
			{ ...away, value: 2 },
		],
		["Wexham (-1.5)", "Handicap"],
	],
	[
		"duel",
		"yellow_card",
		[
			{ ...home, value: 1 },
			{ ...away, value: 0 },
		],
		["Wexham (0.5)", "Handicap: yellow cards"],
	],
	["duel", "goals", [home, away], ["Wexham", "to win"]],
] as const)(
	"a pick in %s on %s, %j: %j",
	async (kind, event, about, expected) => {
		const outcomes = about.map((one) => ({
			odds: 2,
			realMatchId: game.id,
			...one,
		}));
		const made = book(kind, event, outcomes);
		// The pick is another place in the list than the first.
		made.odds.reverse();
		const slip = Slip.create({});
		// After the reversal the last entry is the first one of the table's row, so the expected
		// words belong to that outcome.
		Bet.create({ betSlip: slip, odds: made.odds.at(-1) });
		const view = await place<BetSlip>(
			`<kv-bet-slip slip="${slip.id}"></kv-bet-slip>`,
		);
		await frames(2);
		const parts = view.shadowRoot?.querySelectorAll(".row .name, .row .soft");
		expect([...(parts ?? [])].map((one) => one.textContent)).toEqual(expected);
	},
);

test("a player's position has the name that his sport gives it", async () => {
	const cricket = match("cricket", { teams: ["Deccan", "Coast"] });
	const about = { realMatchId: cricket.id, realPlayerId };
	// The position is taken from the player's record for the season, so it has to carry the season
	// of this very match.
	RealPlayerMatchStat.create({
		id: 412,
		...about,
		seasonId: cricket.seasonId,
		position: "bowler",
	});
	// For points the half unit comes off before halving: (25 − 0.5) / 2 = 12.25.
	const line = { ...about, odds: 2, value: 25, over: true };
	const slip = Slip.create({});
	Bet.create({ betSlip: slip, odds: book("pivot", "points", [line]).odds[0] });
	const view = await place<BetSlip>(
		`<kv-bet-slip slip="${slip.id}"></kv-bet-slip>`,
	);
	await frames(2);
	const text = (selector: string) =>
		view.shadowRoot?.querySelector(selector)?.textContent;
	expect(text(".position")).toBe("BWL");
	// Its points are stored by halves.
	expect(text(".row .soft")).toBe("Over 12.25 points");
});

test("a guest is left to the host; removing a pick keeps the stake and leads back", async () => {
	const { press, slip, text, view } = await show([2, 3, 1.5], 12);
	config.token = undefined;
	const heard: unknown[] = [];
	view.addEventListener("attempt:saveSlip", ({ component, slip }) =>
		heard.push(component, slip),
	);
	await press(".place");
	// One event puts two entries in the list, so the length of 2 further down means that no second
	// event was fired.
	expect(heard).toEqual([view, slip]);
	// A host that knows better says so.
	view.preventSubmit = false;
	await press(".place");
	expect([heard.length, view.selectedStep]).toEqual([2, "confirm"]);
	await press(".back");
	config.token = marcus;
	view.showConfirm(slip);
	await frames();
	expect(view.selectedStep).toBe("confirm");
	await press(".remove");
	await frames(2);
	expect(view.selectedStep).toBe("select");
	// The picks at 3 and 1.5 remain, so the joint price is 4.50. They lie in a new slip that took
	// over the stake, and the old record is gone from the store.
	expect([text(".overall"), view.slip?.stake]).toEqual(["4.50", 12]);
	expect(text(".message")).toBe(texts.change);
	expect(Slip.all).not.toContain(slip);
});

test("by keyboard the focus goes along with the steps, and in the end back to the price", async () => {
	const price = e("button", "2.10");
	document.body.append(price);
	onTestFinished(() => price.remove());
	price.focus();
	const { find, slip, view } = await show([2], 12);
	// Plays the host, which takes the slip away once it is placed. Only then does the focus have
	// to find its way back to the price.
	view.addEventListener("slipChanged", () => view.remove());
	const press = async (keys: string) => {
		await userEvent.keyboard(keys);
		await frames(2);
		return focusedElement()?.textContent;
	};
	// Who is quick is on his way before the slip is here.
	const { parentElement } = view;
	view.remove();
	// The entry is noted while no slip is attached. On its return the element collects it, takes
	// the price as the place to go back to and focuses its panel.
	enterSlip(slip, price);
	parentElement?.append(view);
	await frames(2);
	expect(focusedElement()?.ariaLabel).toBe(texts.title);
	find(".place")?.focus();
	expect(await press("{Enter}")).toBe(texts.confrim_bet);
	expect(await press("{Tab}{Tab}{Enter}")).toBe(texts.bet_amount);
	find(".place")?.focus();
	await press("{Enter}");
	expect(await press("{Tab}")).toContain(texts.confirm_btn);
	server.reply = () => ({ betSlip: { id: 91, stake: 12 } });
	// On a busy machine two presses may be further apart than any double click.
	const clock = vi.spyOn(performance, "now").mockReturnValue(performance.now());
	await press("{Enter}");
	await expect.poll(focusedElement).toBe(price);
	// The second of two quick presses doesn't pick it again.
	const pick = vi.fn();
	price.addEventListener("click", pick);
	// Enter and then Space, as either key would click a focused button.
	await press("{Enter} ");
	expect(pick).not.toHaveBeenCalled();
	clock.mockRestore();
	await expect
		.poll(async () => {
			// Now that time passes again, presses are repeated until one counts. The poll ends at
			// the first that does.
			await press("{Enter}");
			return pick.mock.calls.length;
		})
		.toBe(1);
});

test("in a dark place it can be read, and as high as a phone its list grows", async () => {
	await page.viewport(390, 800);
	// A stake of 2000 is out of bounds, so the check for accessibility also covers how the error
	// looks on dark ground.
	const { find, view } = await show([2], 2000);
	view.dark = true;
	view.fillDevice = true;
	await frames(2);
	await expectAccessible(view);
	expect(find(".slip")?.offsetHeight).toBe(800);
	expect(find(".bets")?.offsetHeight).toBeGreaterThan(200);
	view.noHeader = true;
	expect(find("header")?.offsetHeight).toBe(0);
});

test("on phones it is a bar, which opens a sheet over the page", async () => {
	await page.viewport(390, 800);
	const { find, press, view } = await show([2], 5);
	view.preventBgScroll = true;
	view.startClosed = true;
	const { parentElement } = view;
	// Whether the slip starts closed is read when it is attached, so it has to leave the page and
	// return for the new settings to count.
	view.remove();
	parentElement?.append(view);
	await frames(3);
	expect(find(".place")).toBeNull();
	await press(".head");
	expect(find(".place")).toBeTruthy();
	expect(document.body.style.position).toBe("fixed");
	await expectAccessible(view);
	// Above an open keyboard the button makes room for what is typed.
	await page.viewport(320, 256);
	const stake = find("kv-form-control");
	// Scrolls the field to the lower edge, where a bar lying over the content would hide it. The
	// button must begin below the field's end.
	stake?.scrollIntoView({ block: "end" });
	await frames();
	const { bottom = 0 } = stake?.getBoundingClientRect() ?? {};
	expect(find(".place")?.getBoundingClientRect().top).toBeGreaterThan(bottom);
	await press(".head");
	// Closing the sheet has to give the page its own scrolling back, or it would stay fixed.
	expect(document.body.style.position).toBe("");
});
