/*
 * Tests the ledger in a real browser against a fake server that answers two kinds of request: one
 * for the viewer, whose role each test can set, and one for the entries with their bets, pools and
 * users. Every test starts as a plain user with an empty record of requests and no cached viewer.
 * The tests then compare the drawn cells, links and cards with the fixture, and the recorded
 * addresses with the expected page, limit, order and filters.
 */
import "../../lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import texts from "../../../../sandbox/texts/en/transactions.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { User } from "../../models/user";
import emitter from "../../services/emitter";
import type { TransactionsGaming } from "./transactions-gaming";
import "./transactions-gaming";

const createdAt = "2026-05-30T18:45:00Z";

/**
 * The parts are joined by their ids: entry 2 leads to bet 2, and that to pool 2 and its game.
 * Entry 3 has a bet with a ticket.
 */
const ledger = {
	total: 90,
	transactions: [
		{ id: 1, betId: 1, kind: "buyin_refund", type: "credit", amount: 2 },
		{ id: 2, betId: 2, kind: "buyin", type: "debit", amount: 7.5 },
		{ id: 3, betId: 3, kind: "buyin", type: "debit", amount: 5 },
		// Money from outside belongs to no game.
		{ id: 4, betId: null, kind: "deposit", type: "credit", amount: 50 },
	].map((one) => ({ ...one, createdAt })),
	bets: [
		{ id: 1, poolId: 1, userId: 10, uid: 91, status: "cancelled" },
		{ id: 2, poolId: 2, userId: 10, uid: 8, status: "won" },
		{ id: 3, poolId: 1, userId: 10, uid: 92, status: "pending", ticket: 5 },
	],
	pools: [
		{ id: 1, game: "fantasy", uid: 41 },
		{ id: 2, game: "moxley", uid: 8 },
	],
	users: [{ id: 10, uid: 1003, name: "mar<b>cus" }],
};

let role: string;

beforeEach(async () => {
	await page.viewport(1200, 800);
	await useTexts({
		transactions: texts,
		currency: { amount: "{currency}{amount}" },
	});
	role = "user";
	// The viewer's answer is kept between loads, so a changed role counts only once this cache is
	// empty.
	User.clearHTTPCache();
	server.requests = [];
	// Entries go out as a fresh copy each time, so nothing the list does to an answer reaches the
	// shared fixture.
	server.reply = ({ url }) =>
		url.includes("/users/@me")
			? { user: { id: 3, uid: 1003, role } }
			: structuredClone(ledger);
});

const all = ({ shadowRoot }: TransactionsGaming, selector: string) => [
	...(shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];

const textsOf = (list: TransactionsGaming, selector: string) =>
	all(list, selector).map(({ textContent }) => textContent.trim());

/**
 * Leaves out the viewer's requests and decodes the rest, so that the kinds read as types[]=buyin.
 */
const asked = () =>
	server.requests
		.map(({ url }) => decodeURIComponent(url))
		.filter((url) => url.includes("/bets"))
		.map((url) => url.replace("http://wallet.test/bets?user_id=1003&", ""));

async function open(attributes = "") {
	const list = await place<TransactionsGaming>(
		`<kv-transactions-gaming user-id="1003" limit="10" ${attributes}></kv-transactions-gaming>`,
	);
	await vi.waitUntil(() => all(list, ".more, kv-row .pool").length);
	await frames(4);
	return list;
}

test("puts what came in below one heading, and what went out below the other", async () => {
	const list = await open();
	expect(textsOf(list, "kv-row .debit")).toEqual(["€2", "", "", "€50"]);
	// The third cell holds the ticket's icon, which has no text; the next line looks for it.
	expect(textsOf(list, "kv-row .credit")).toEqual(["", "€7.5", "", ""]);
	expect(all(list, "kv-row .credit kv-icon")).toHaveLength(1);
	expect(textsOf(list, "kv-row .type")).toEqual([
		"Entry refunded",
		"Stake",
		"Entry",
		"Deposit",
	]);
	// Three links for four entries, since the deposit has no pool.
	expect(textsOf(list, ".hyperlink")).toEqual(["41", "8", "41"]);
	const heard = vi.fn();
	list.addEventListener("show:pool", heard);
	all(list, ".hyperlink")[0]?.click();
	expect(heard.mock.lastCall?.[0].bet).toMatchObject({ uid: 91 });
	await expectAccessible(list);
});

test("lets administrators search, once they have left a field", async () => {
	role = "admin";
	const list = await open('hidecolumns=\'["id", "provider"]\'');
	// Nine columns without "id" make eight; "provider" is no column here and changes nothing.
	expect(all(list, "header kv-col")).toHaveLength(8);
	expect(all(list, ".admin-filters kv-col")).toHaveLength(8);
	// Leaves the first page, so that the toggles have to lead back to page 0.
	list.page = 2;
	await frames(4);
	for (const kind of ["buyin", "rake"])
		all(list, `kv-toggle[value=${kind}]`)[0]?.click();
	// With "id" hidden, the inputs are those of date, pool and bet, so the second is the pool's.
	const [, pool] = all(list, "kv-form-control input") as HTMLInputElement[];
	pool?.focus();
	if (pool) pool.value = "41";
	pool?.dispatchEvent(new Event("input", { bubbles: true }));
	await frames(4);
	const order = "order=date&descending=true";
	// The typed pool is missing here: it is sent when the field loses focus, while each toggle
	// searches at once.
	expect(asked()).toEqual([
		`page=0&limit=10&${order}`,
		`page=2&limit=10&${order}`,
		`page=0&limit=10&${order}&types[]=buyin`,
		`page=0&limit=10&${order}&types[]=buyin&types[]=rake`,
	]);
	pool?.blur();
	await frames(4);
	expect(asked().slice(4)).toEqual([
		`page=0&limit=10&${order}&types[]=buyin&types[]=rake&pool=41`,
	]);

	list.page = 2;
	await frames(4);
	list.limit = 30;
	await frames(4);
	emitter.emit("show:transactions");
	// Skips the five searches above and the move to page 2. The new limit leads back to page 0,
	// and the event then asks for the same page again.
	expect(asked().slice(6)).toEqual(
		Array(2).fill(expect.stringContaining("page=0&limit=30")),
	);
});

test("folds each entry into a card on phones", async () => {
	await page.viewport(390, 800);
	role = "tester";
	const testers = await open();
	expect(all(testers, "dd a")).toEqual([]);
	role = "admin";
	// Without this the second list would still see the tester.
	User.clearHTTPCache();
	const list = await open("hidecolumns='[\"id\"]'");
	all(list, ".summary")[0]?.click();
	await frames(4);
	expect(all(list, "kv-accordion[open]")).toHaveLength(1);
	// The id is hidden in the table but opens the card, followed by the player.
	expect(textsOf(list, "kv-accordion:first-of-type dd").slice(0, 2)).toEqual([
		"1",
		"mar<b>cus",
	]);
	// The deposit has no bet and so no player, which leaves three links.
	expect(all(list, "dd a")).toHaveLength(3);
	// The viewer is still an administrator; the role given by the host alone takes the links away.
	const own = await open('role="user"');
	expect(all(own, "dd a")).toEqual([]);
	await expectAccessible(own);
});
