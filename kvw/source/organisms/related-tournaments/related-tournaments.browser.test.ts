/*
 * Runs the related-tournaments dialog in a real browser against a fake server. The tests steer its
 * answers through the shared variables related, tickets and order, which are set back before each
 * test. open() shows the dialog and waits for the first load; then a test toggles, presses or
 * emits a balance, and looks at the shadow DOM, the getters and the recorded orders. An answer has
 * to be changed before the request that shall get it, and after a change of related in an open
 * dialog the cache of Tournament is cleared, too.
 */
import "../../lib/model/testing";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { page } from "vitest/browser";
import tournaments from "../../../../sandbox/texts/en/tournaments.json";
import type { Modal } from "../../atoms/modal/modal";
import { e } from "../../lib/e";
import { server } from "../../lib/model/testing";
import {
	columnsOf,
	expectAccessible,
	frames,
	useTexts,
} from "../../lib/testing";
import { tournament } from "../../lib/testing/tournament";
import { FantasyTeam, Tournament, User } from "../../models";
import emitter from "../../services/emitter";
import { modal } from "../../services/overlays/modal";
import type { RelatedTournaments } from "./related-tournaments";
import "./related-tournaments";

/**
 * The server names this id as that of the viewer, so records with it are the user's own.
 */
const ANNA = 1;
const FRIEND = 2;

/**
 * Has to be the same key that isSwitchedOff() reads.
 */
const SWITCH = "disable-related-tournaments";

/**
 * Isn't set back between tests, so no id that is drawn from it comes twice.
 */
let ids = 97_000;
let related: Tournament[] = [];
let tickets: object[] = [];
/** What the server says to an order. */
let order = () => Response.json({});

beforeEach(async () => {
	await useTexts({
		tournaments,
		currency: { amount: "₹{amount}" },
		failure: { unanswered: "No connection." },
	});
	// Otherwise a load could be answered with what an earlier test has left in the cache.
	for (const records of [Tournament, User]) records.clearHTTPCache();
	related = [];
	tickets = [];
	order = () => Response.json({});
	server.requests = [];
	server.reply = ({ method, url }) => {
		if (method === "POST") return order();
		if (url.includes("/users/@me"))
			return { user: { id: ANNA }, tournamentTickets: [{ id: ids++ }] };
		if (url.includes("/tournaments/@me")) return { tournamentTickets: tickets };
		// Only ids are sent. Names, prices and the rest come from the records that the test has
		// created beforehand.
		return { tournaments: related.map(({ id }) => ({ id })) };
	};
});

const orders = () =>
	server.requests
		.filter(({ method }) => method === "POST")
		.map(({ body }) => body as { tournaments: number[]; uuid: string });

/** Opens the offer for a team that has just been entered. */
async function open(
	properties: object = {},
): Promise<{ dialog: Modal; offer: RelatedTournaments }> {
	const entered = tournament({ name: "Free & easy" });
	// The link to the entered tournament is needed: load() gives up when the team has none.
	const team = FantasyTeam.create({ id: ids++, tournamentId: entered.id });
	const offer = e("kv-related-tournaments", {
		team,
		financial: "₹",
		...properties,
	}) as RelatedTournaments;
	const dialog = modal(offer) as Modal;
	onTestFinished(() => dialog.remove());
	// The first load ends in one of three ways: with a list, with a failure, or with a closed
	// dialog. The last also covers the switch, where no list ever comes.
	await vi.waitUntil(
		() => offer.tournaments || offer.hasFailed || !dialog.isOpen,
	);
	await frames();
	return { dialog, offer };
}

/**
 * A missing element gives undefined and an empty one an empty string, so toBeDefined() on the
 * result tells that the element exists.
 */
const text = (offer: RelatedTournaments, selector: string) =>
	offer.shadowRoot?.querySelector(selector)?.textContent;
const button = (offer: RelatedTournaments) =>
	offer.shadowRoot?.querySelector<HTMLElement>(".participate");

test("offers what the user may enter and can pay, the highest prizes first", async () => {
	const entered = tournament({ maxFantasyTeamsPerUser: 1 });
	// This uses up the one entry that is allowed, so the entered tournament itself drops out of
	// the offer. "Again" has an entry, too, but no limit, and stays.
	FantasyTeam.create({ id: ids++, tournamentId: entered.id, userId: ANNA });
	const again = tournament({ name: "Again", buyIn: 1 });
	FantasyTeam.create({ id: ids++, tournamentId: again.id, userId: ANNA });
	const named = (name: string, fields: object) =>
		tournament({ name, prizePoolAmount: 0, ...fields });
	// Four of these ten must go: the one entered, a friend's without any team, the dummy and the
	// one with an entry code. "Own" has no team either, but belongs to the user.
	related = [
		entered,
		again,
		named("Own", { buyIn: 2, userId: ANNA, fantasyTeamsCount: 0 }),
		named("Empty", { userId: FRIEND, fantasyTeamsCount: 0 }),
		named("Friend's", { buyIn: 3, userId: FRIEND, fantasyTeamsCount: 1 }),
		named("For qualifiers", { dummy: true }),
		named("Coded", { details: { entry_code: "saffron" } }),
		named("Dear", { buyIn: 10, rake: 0.5 }),
		named("Small", { prizePoolAmount: 50 }),
		named("Big", { prizePoolAmount: 500 }),
	];
	const names = ({ shadowRoot }: RelatedTournaments) =>
		[...(shadowRoot?.querySelectorAll(".headline") ?? [])].map(
			({ textContent }) => textContent,
		);
	const { offer } = await open();
	// Those with a prize pool come first, by its size: 500, 50. The others follow by buy-in: 10,
	// 3, 2, 1.
	const expected = ["Big", "Small", "Dear", "Friend's", "Own", "Again"];
	expect(names(offer)).toEqual(expected);
	expect(text(offer, "h2")).toContain("Free & easy");
	expect(text(offer, "kv-row:last-of-type .userTeamsCount")).toBe("1/∞");
	expect(text(offer, '[aria-label="Dear, ₹10.50"]')).toBeDefined();
	await expectAccessible(offer);

	// The fee belongs to what an entry costs.
	emitter.emit("account-balance", 10);
	// Until now the balance was unknown, and no price ruled anything out. With 10 to spend, "Dear"
	// goes, because 10 + 0.50 is more.
	await vi.waitUntil(() => offer.tournaments?.length === 3);
	await frames();
	expect(names(offer)).toEqual(["Friend's", "Own", "Again"]);
});

test("says that the team is in, also when nothing else can be had", async () => {
	// The load rejects before there is any list, so hasFailed is set, and that is what open()
	// waits for.
	server.reply = () => Response.error();
	const { offer } = await open();
	expect(text(offer, "h2")).toContain("Your team is in Free & easy");
});

test("a ticket pays one entry, the first that is chosen", async () => {
	const [a, b, c] = [
		tournament({ name: "A", buyIn: 5, rake: 0.5 }),
		tournament({ name: "B", buyIn: 5, rake: 0.5 }),
		tournament({ name: "C", buyIn: 2.5, rake: 0.25 }),
	] as const;
	related = [a, b, c];
	tickets = [5, 40].map((buyIn) => ({ id: ids++, buyIn }));
	const { offer } = await open();
	const sums = () => [offer.totalCost, offer.totalRake];
	// Two tickets are sent, but the dialog keeps just those that deal() could assign among all
	// that is offered.
	expect(offer.tournamentTickets).toHaveLength(1);
	offer.toggle(b);
	expect(sums()).toEqual(["0.00", "0.00"]);
	offer.toggle(a);
	offer.toggle(c);
	// B holds the ticket and costs nothing. A and C are left to pay: 5 + 2.50 = 7.50, and 0.50 +
	// 0.25 = 0.75.
	expect(sums()).toEqual(["7.50", "0.75"]);
	expect([...offer.ticketUsage.values()]).toEqual([b]);

	// Only the handler of the event calls load(), so a balance that is set directly leaves the
	// offer and the choice as they are.
	offer.accountBalance = 7;
	await frames();
	expect(button(offer)?.ariaDisabled).toBe("true");
	offer.accountBalance = 7.5;
	await frames();
	expect(button(offer)?.ariaDisabled).toBeNull();

	// Dropping B frees its ticket without passing it on to A, so B gets it back when it is chosen
	// again.
	offer.toggle(b);
	offer.toggle(b);
	expect([...offer.ticketUsage.values()]).toEqual([b]);
	offer.toggle(b);
	// B is full by now. What is still there stays chosen, and the ticket goes to the first of it.
	related = [c, a];
	Tournament.clearHTTPCache();
	emitter.emit("account-balance", 20);
	await vi.waitUntil(() => offer.tournaments?.length === 2);
	// The server says C, A, but the choice keeps its own order. That matters, as the ticket goes
	// to A, and C remains with 2.50 + 0.25.
	expect(offer.selected).toEqual([a, c]);
	expect([...offer.ticketUsage.values()]).toEqual([a]);
	expect(sums()).toEqual(["2.50", "0.25"]);
});

test.each([320, 600, 1440])(
	"at %i px twenty long names stay in their rows, above the answers",
	async (width) => {
		const { innerHeight, innerWidth } = window;
		await page.viewport(width, 700);
		onTestFinished(() => page.viewport(innerWidth, innerHeight));
		const name = "The Northern Lights Invitational for Very Old Friends";
		related = [...Array(20).keys()].map(() => tournament({ name, budget: 95 }));
		const { offer } = await open();
		const boxes = (selector: string) =>
			[...(offer.shadowRoot?.querySelectorAll(selector) ?? [])].map((one) =>
				one.getBoundingClientRect(),
			);
		const rows = boxes("kv-row");
		for (const content of [".headline", "kv-tournament-labels", ".buyIn"])
			for (const [index, box] of boxes(`kv-row ${content}`).entries()) {
				expect(box.top).toBeGreaterThanOrEqual(rows[index]?.top ?? 0);
				expect(box.bottom).toBeLessThanOrEqual(rows[index]?.bottom ?? 0);
			}
		for (const figure of [".buyIn", ".prizePoolAmount", ".add"]) {
			// The first box is that of the column title. If all right edges agree, the set of the
			// cells' edges has one member, the title's.
			const [title, ...cells] = boxes(figure).map(({ right }) => right);
			expect(new Set(cells)).toEqual(new Set([title]));
		}
		const [columns = 0] = columnsOf(offer);
		expect(columns).toBeGreaterThan(4);
		// Twenty rows and the header make 21, each with the same number of columns.
		expect(columnsOf(offer)).toEqual(Array(21).fill(columns));
		const [list, answers] = boxes("kv-table, .answers");
		// With a precision of 0 the two edges may differ by less than half a pixel.
		expect(answers?.top).toBeCloseTo(list?.bottom ?? 0, 0);
		expect(answers?.bottom).toBeLessThanOrEqual(700);
	},
);

test("in an enlarged page nothing covers the choice that has the focus", async () => {
	const { innerHeight, innerWidth } = window;
	await page.viewport(320, 256);
	onTestFinished(() => page.viewport(innerWidth, innerHeight));
	// The spread turns the holes of Array(5) into values, as map() would skip them.
	related = [...Array(5)].map(() => tournament({}));
	const { offer } = await open();
	const choices = [...(offer.shadowRoot?.querySelectorAll("kv-toggle") ?? [])];
	expect(choices).toHaveLength(5);
	for (const choice of choices) {
		choice.scrollIntoView({ block: "nearest" });
		// The middle of the toggle must hit the toggle itself. Anything lying over it, such as the
		// answers, would be found instead.
		const { height, left, top, width } = choice.getBoundingClientRect();
		const [x, y] = [left + width / 2, top + height / 2];
		// A dialog that has just come takes no pointer for a moment.
		await expect
			.poll(() => offer.shadowRoot?.elementFromPoint(x, y))
			.toBe(choice);
	}
});

test("closes by itself when there is nothing to offer", async () => {
	const { dialog, offer } = await open();
	// Text right below the shadow root would be a value that the template let through by mistake,
	// such as the 0 of an empty list's length.
	const texts = [...(offer.shadowRoot?.childNodes ?? [])].filter(
		(node) => node instanceof Text,
	);
	expect(texts).toEqual([]);
	await dialog;
	expect(offer.isConnected).toBe(false);

	// The switch is read before any request is made, so the list of requests, emptied below, has
	// to stay empty.
	localStorage.setItem(SWITCH, "1");
	onTestFinished(() => localStorage.removeItem(SWITCH));
	server.requests = [];
	await (await open()).dialog;
	expect(server.requests).toEqual([]);
});

test("a creator pays for each copy, and nobody for a freeroll", async () => {
	const paid = { buyIn: 10, rake: 1 };
	related = [
		tournament({ ...paid, userId: ANNA, copies: 3 }),
		tournament({ ...paid, freeroll: true }),
	];
	const { offer } = await open();
	// The creator's three copies cost 3 × 10 + 3 × 1 = 33. The freeroll adds nothing, so the
	// button says 30 + 3.
	for (const one of related) offer.toggle(one);
	await frames();
	expect(text(offer, "kv-row .buyIn:not(.freeroll)")).toContain("₹33");
	expect(text(offer, ".participate")).toContain("₹30.00 + ₹3.00");
});

test("a ticket that was used elsewhere changes the sum, not the balance", async () => {
	const [a] = [tournament({ buyIn: 10, rake: 1 })] as const;
	related = [a];
	tickets = [{ id: ids++, buyIn: 10 }];
	const { dialog, offer } = await open();
	offer.toggle(a);
	await frames();
	const press = async () => {
		button(offer)?.click();
		// participate() sets isChecking before it first waits, so isBusy is already true right
		// after the click and turns false when the press is done.
		await vi.waitUntil(() => !offer.isBusy);
		await frames();
	};
	tickets = [];
	// The check before the payment loads the offer anew and finds no ticket. The sum goes from
	// 0.00 to 10.00 + 1.00, which isn't what the button said, so nothing is ordered. The second
	// press finds the sum unchanged and orders.
	await press();
	expect([offer.totalCost, offer.totalRake]).toEqual(["10.00", "1.00"]);
	expect(orders()).toEqual([]);
	await press();
	await dialog;
	expect(orders()).toHaveLength(1);
});

test.each([
	["was carried out", "other tournaments, too", 1],
	["was not carried out", "so far", 0],
])(
	"who leaves without an answer hears that the order %s, and repeats it only if not",
	async (_, said, entries) => {
		const [a] = [tournament()] as const;
		related = [a];
		const { dialog, offer } = await open();
		offer.toggle(a);
		await frames();
		order = () => Response.error();
		button(offer)?.click();
		await vi.waitUntil(() => offer.shadowRoot?.querySelector(".notice"));
		// The failure may have left a notification, and the one looked for below has to be the one
		// that follows the closing.
		for (const toast of document.querySelectorAll("kv-notification"))
			toast.remove();
		// Stands for an order that was carried out although its answer got lost: the count of
		// entries rises from 0 to 1, which is how the dialog tells on leaving.
		if (entries)
			FantasyTeam.create({ id: ids++, tournamentId: a.id, userId: ANNA });
		dialog.close(new Error("closed"));
		const toast = await vi.waitUntil(() =>
			document.querySelector("kv-notification"),
		);
		expect(toast.textContent).toContain(said);
		toast.remove();
		order = () => Response.json({});
		// Sends the same order again, past the dialog. If the first is known to be done, its
		// intention has ended and this one gets a new uuid; if not, it goes out under the old one
		// and counts as a repetition.
		await offer.team?.post("bulk_participate", { tournaments: [a.id] });
		const [first, second] = orders();
		expect(second?.uuid === first?.uuid).toBe(!entries);
	},
);

test("whatever fails, an entry is paid once", async () => {
	const [a, b] = [tournament({ buyIn: 5 }), tournament()] as const;
	related = [a, b];
	const { dialog, offer } = await open();
	const failed = vi.fn();
	emitter.on("failed:related-tournaments", failed);
	onTestFinished(() => {
		emitter.off("failed:related-tournaments", failed);
	});
	const press = async () => {
		button(offer)?.click();
		// The second click comes while the first is being carried out and must do nothing. The
		// four orders counted at the end prove it.
		button(offer)?.click();
		await vi.waitUntil(() => !offer.isBusy);
		await frames();
	};
	const message = "bet.user.cant_afford";
	offer.toggle(b);
	offer.toggle(a);
	await frames();
	// A refusal is a clear answer: nothing was paid, no doubt remains, and the next press is a new
	// order with its own uuid.
	order = () => Response.json({ message }, { status: 422 });
	await press();
	expect(failed.mock.lastCall?.[0]).toMatchObject({ error: { message } });
	expect(dialog.isOpen).toBe(true);

	// Nobody knows whether these have been carried out.
	order = () => Response.json({}, { status: 504 });
	// From here on the order is in doubt, so the following presses skip the check and go straight
	// to the order.
	await press();
	order = () => Response.error();
	await press();
	expect(text(offer, ".notice")).toContain("you never pay twice");
	// Of what may be entered by now, nothing goes from the list.
	related = [];
	Tournament.clearHTTPCache();
	// They may have taken what is missing now.
	emitter.emit("account-balance", 0.5);
	// The new offer is dropped because of the doubt, so there is no change to wait for, and a few
	// frames have to do.
	await frames(5);
	expect(button(offer)?.hasAttribute("disabled")).toBe(false);
	// Even the changed order keeps the uuid of those in doubt, so one of them at most is carried
	// out. That is why the message speaks of one of several.
	offer.toggle(b);
	order = () => Response.json({});
	await press();
	await dialog;
	const toasts = [...document.querySelectorAll("kv-notification")];
	expect(toasts.at(-1)?.textContent).toContain("only one of your orders");

	const [refused, ...others] = orders();
	const both = [b.id, a.id];
	expect(orders().map((one) => one.tournaments)).toEqual([
		both,
		both,
		both,
		[a.id],
	]);
	// The three orders after the refusal share one uuid, although the last names only A.
	expect(new Set(others.map(({ uuid }) => uuid)).size).toBe(1);
	expect(others[0]?.uuid).not.toBe(refused?.uuid);
});
