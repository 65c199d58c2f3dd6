/*
 * Runs the two tables of bets in a browser against a fake server and a fake socket. A test sets
 * `server.reply`, places a table with `open`, then compares its cells or the requests that the
 * server has recorded. Reply, requests and `total` are shared by the tests and set anew before
 * each one. The reply reads `total` when it is asked, so a test can change it between two loads.
 */
import "../../lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import texts from "../../../../sandbox/texts/en/my_bets.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { socket } from "../../lib/testing/socket";
import { BetSlip, OddsExchange } from "../../models/betting";
import { config } from "../../services/config";
import type { MyMoxleyExchange } from "../my-moxley-exchange/my-moxley-exchange";
import "../my-moxley-exchange/my-moxley-exchange";
import type { MyBets } from "./my-bets";
import "./my-bets";

vi.mock("socket.io-client", () => import("../../lib/testing/socket"));

type Table = MyBets | MyMoxleyExchange;

const createdAt = "2026-05-30T18:45:00Z";

const slips = [
	{ id: 1, stake: "7.50", status: "won", createdAt },
	{ id: 2, stake: 10, status: "pending", createdAt },
	{ id: 3, stake: 10, status: "lost", createdAt },
	{ id: 4, stake: 5, status: "draw", createdAt },
	{ id: 5, stake: 7.5, status: "won", createdAt },
];
/**
 * Slip, locked odds and, where it differs, the bet's own status. The index gives the id, from 1.
 * Slip 2 gets three bets, which makes it a multi.
 */
const bets = [
	[1, 1.3],
	[2, 1.85],
	[2, 2.4],
	[2, 3.1],
	[3, 12.5],
	[4, 2],
	[5, 2.21],
	[5, 1.6],
	[5, 1.55, "draw"],
].map(([betSlipId, lockedOdds, status], id) => ({
	...{ id: id + 1, betSlipId, lockedOdds, status },
}));

let total: number;

beforeEach(async () => {
	await useTexts({ my_bets: texts });
	config.currency = "₹";
	total = 40;
	server.requests = [];
	server.reply = () => ({ betSlips: slips, bets, total });
});

const rows = ({ shadowRoot }: Table) => [
	...(shadowRoot?.querySelectorAll<HTMLElement>("kv-row") ?? []),
];

/**
 * One list per row, in the order of the columns asked for; a cell that is not there reads
 * undefined.
 */
const cells = (table: Table, ...columns: string[]) =>
	rows(table).map((row) =>
		columns.map((column) => row.querySelector(`.${column}`)?.textContent),
	);

/**
 * Waits for the first row, so the reply must hold at least one slip by then. An empty one would
 * let the wait run out.
 */
async function open<T extends Table>(tag: string): Promise<T> {
	const table = await place<T>(`<${tag}></${tag}>`);
	await vi.waitUntil(() => rows(table).length);
	return table;
}

const asked = () =>
	server.requests.map(({ url }) => url.replace("http://game.test/", ""));

const head = ({ shadowRoot }: Table, column: string) =>
	shadowRoot?.querySelector<HTMLElement>(`header .${column} button`);

test("tells what each slip has brought or may bring", async () => {
	const table = await open<MyBets>("kv-my-bets");
	// Odds are rounded before they are multiplied by the stake: 1.85 × 2.4 × 3.1 = 13.764 reads
	// 13.76 and pays 137.60, not 137.64. For slip 5 the drawn bet counts as 1, so 2.21 × 1.6 =
	// 3.536 becomes 3.54, and 7.5 × 3.54 = 26.55.
	expect(cells(table, "betslip", "stake", "odds", "payout", "type")).toEqual([
		["b1", "₹7.50", "1.30", "₹9.75", "Single"],
		["b2", "₹10.00", "13.76", "₹137.60", "Multi (3)"],
		["b3", "₹10.00", "12.50", "₹0", "Single"],
		["b4", "₹5.00", "2.00", "₹5.00", "Single"],
		// One bet has given its stake back. The wallet reckons with the two decimals that people read.
		["b5", "₹7.50", "3.54", "₹26.55", "Multi (3)"],
	]);
	expect(head(table, "type")).toBeNull();
	await expectAccessible(table);
});

test("asks once for each page and order, and keeps the page while it sorts", async () => {
	const table = await open<MyBets>("kv-my-bets");
	// Time for a needless second request to show up in the list below.
	await frames(3);
	table.page = 2;
	await frames(3);
	// The first press on a new column sorts downwards, the second turns it, and going back to
	// `created` starts downwards again.
	for (const column of ["stake", "stake", "created"]) {
		head(table, column)?.click();
		await frames(3);
	}
	expect(asked()).toEqual([
		"bet_slips?page=0&order=created&descending=true",
		"bet_slips?page=2&order=created&descending=true",
		"bet_slips?page=2&order=stake&descending=true",
		"bet_slips?page=2&order=stake&descending=false",
		"bet_slips?page=2&order=created&descending=true",
	]);

	// Fewer than there were: the last page that there is, asked for once.
	total = 20;
	// With 15 to a page, 20 slips fill pages 0 and 1, so page 2 has gone. The step back to page 1
	// changes the attribute too, which must not cause a third request.
	await table.load();
	await frames(3);
	expect(table.page).toBe(1);
	expect(asked().slice(5)).toEqual([
		"bet_slips?page=2&order=created&descending=true",
		"bet_slips?page=1&order=created&descending=true",
	]);
});

test("keeps its rows when a load fails, and offers to repeat it", async () => {
	const table = await open<MyBets>("kv-my-bets");
	vi.spyOn(console, "error").mockImplementation(() => {});
	server.reply = () => Response.json({}, { status: 500 });
	await table.load();
	await frames(3);
	// A function, because the notice comes and goes between the checks.
	const failure = () => table.shadowRoot?.querySelector(".failure");
	expect(rows(table)).toHaveLength(5);
	expect(failure()?.textContent).toContain(texts.failed);
	server.reply = () => ({ betSlips: [], total: 0 });
	failure()?.querySelector("kv-button")?.click();
	await vi.waitUntil(() => !rows(table).length);
	await frames(3);
	expect(failure()).toBeNull();
	expect(table.shadowRoot?.querySelector(".empty")?.textContent).toBe(
		texts.no_bets,
	);
});

test("follows the bets that are settled while somebody looks", async () => {
	const table = await open<MyBets>("kv-my-bets");
	const settled = slips.map((slip) => ({ ...slip, status: "lost" }));
	server.reply = () => ({ betSlips: settled, bets, total });
	// The message names no bet. It is only the sign to load again, hence the second request that
	// is counted below.
	socket.receive("accounts:my", {});
	const outcome = () => cells(table, "payout", "status")[1];
	await expect.poll(outcome).toEqual(["₹0", texts.lost]);
	expect(asked()).toHaveLength(2);
});

test("a row opens its slip", async () => {
	const table = await open<MyBets>("kv-my-bets");
	rows(table)[1]?.querySelector<HTMLElement>(".betslip button")?.click();
	await frames();
	const dialogs = document.querySelectorAll("kv-modal");
	expect(dialogs).toHaveLength(1);
	expect(dialogs[0]).toMatchObject({ header: "Bet slip (2)" });
	const details = dialogs[0]?.querySelector("kv-bet-slip-details");
	// The details are imported when the slip is opened, so the element is in the dialog before it
	// has a shadow root.
	await expect.poll(() => details?.shadowRoot).toBeTruthy();
	expect(details?.slip).toBe(BetSlip.instance(2));
	// The dialog lies in the document, not in the table, and would otherwise still be there for
	// the next test.
	dialogs[0]?.remove();
});

test("lists orders apart from the slips of the same numbers, and leaves them to the host", async () => {
	// Has the number of the second order below. If both kinds shared their records, that answer
	// would overwrite its stake of 80 with 5.
	const slip = BetSlip.create({ id: 2, stake: 80, status: "won" });
	server.reply = () => ({
		betSlips: [
			{ id: 1, odds: 2.3, stake: 4, status: "won", createdAt },
			{ id: 2, odds: 3.92, stake: 5, status: "lost", createdAt },
			// Two of ten were matched.
			{ id: 3, odds: 3.5, stake: 10, payout: 15, status: "won", createdAt },
		],
		total: 3,
	});
	const table = await open<MyMoxleyExchange>("kv-my-moxley-exchange");
	expect(asked()).toEqual([
		"odds_exchanges/bet_list?page=0&order=created&descending=true",
	]);
	// The first order has no payout yet and is reckoned as 4 × 2.3 = 9.20. The third shows the
	// payout it came with: 2 × 3.5 = 7 for the matched part and the other 8 back, not 10 × 3.5 =
	// 35.
	expect(cells(table, "betslip", "odds", "stake", "payout")).toEqual([
		["1", "2.3", "₹4.00", "₹9.20"],
		["2", "3.92", "₹5.00", "₹0"],
		["3", "3.5", "₹10.00", "₹15.00"],
	]);
	expect(slip).toMatchObject({ stake: 80, status: "won" });
	const heard = vi.fn();
	table.addEventListener("show:pool", heard);
	rows(table)[1]?.click();
	expect(heard.mock.lastCall?.[0].bet).toBe(table.betSlips?.[1]);
	OddsExchange.clearHTTPCache();
});
