/*
 * Places the ticket list in a real browser against a fake server, and checks what three kinds of
 * viewer get to see: a player, an administrator and somebody without a role. The three tickets are
 * the same in each test; `me` alone changes, and must be set before `open` because the list loads
 * its viewer along with the tickets.
 */
import "../../lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import texts from "../../../../sandbox/texts/en/tickets.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { User } from "../../models/user";
import { ROUTER } from "../../services/router";
import type { Tickets } from "./tickets";
import "./tickets";

// The list builds its links from these routes, so the expected addresses below follow their
// patterns.
ROUTER.route("tournament", "/dashboard/{tournament}");
ROUTER.route("fantasy-team", "/dashboard/{tournament}/{fantasyTeam}");
ROUTER.route("user-transactions", "/admin/user-balance/{user}/financial");

/**
 * The markup in the name must come out as text. Were it parsed, the cell would read "anna".
 */
const user = { id: 5, uid: 1005, name: "an<b>na" };
const createdAt = "2026-05-30T12:00:00Z";
const given = { user, createdAt, updatedAt: createdAt, buyIn: 0 };

/**
 * One ticket for a tournament, one for a season and one already used. The last names no tournament
 * itself: entry 91 leads to 42.
 */
const answer = {
	total: 120,
	tournamentTickets: [
		{ ...given, id: 1, tournamentId: 41, buyIn: 10 },
		{ ...given, id: 2, seasonId: 7, ref: "T-2", comment: "welcome" },
		{
			...given,
			id: 3,
			fantasyTeamId: 91,
			updatedAt: "2026-06-02T12:00:00Z",
			approver: { id: 4, uid: 1004, name: "ada" },
			comment: "sorry",
		},
	],
	tournaments: [{ id: 41 }, { id: 42 }],
	fantasyTeams: [{ id: 91, tournamentId: 42 }],
	seasons: [{ id: 7, leagueId: 3 }],
	leagues: [{ id: 3, name: "Meridian League" }],
};

/** The viewer. */
let me: object;

beforeEach(async () => {
	await page.viewport(1200, 800);
	await useTexts({
		tickets: texts,
		currency: { amount: "{currency}{amount}" },
	});
	// Otherwise the viewer of the test before could be answered from the cache.
	User.clearHTTPCache();
	server.requests = [];
	server.reply = ({ url }) =>
		url.includes("/users/@me") ? { user: me } : structuredClone(answer);
});

const cells = ({ shadowRoot }: Tickets) =>
	[...(shadowRoot?.querySelectorAll("kv-row") ?? [])].map((row) =>
		[...row.children].map(({ textContent }) => textContent),
	);

async function open() {
	const list = await place<Tickets>('<kv-tickets user-id="1005"></kv-tickets>');
	await vi.waitUntil(() => list.state === "loaded");
	await frames(4);
	return list;
}

test("tells players what their tickets are for", async () => {
	me = { id: 5, uid: 1005, role: "tester" };
	const list = await open();
	// Noon in UTC is still 30 May anywhere from UTC-12 to UTC+11.
	const day = expect.stringContaining("30 May 2026");
	expect(cells(list)).toEqual([
		["1", day, "€10", "41", "", "-"],
		["2", day, "", "Meridian League", "", "-"],
		["3", day, "", "", "91", expect.stringContaining("2 Jun 2026")],
	]);
	// Tournament 41 and entry 91 are linked; the season is not.
	const links = [...(list.shadowRoot?.querySelectorAll("a") ?? [])];
	expect(links.map((link) => link.getAttribute("href"))).toEqual([
		"/dashboard/41",
		"/dashboard/42/91",
	]);
	await expectAccessible(list);

	await page.viewport(390, 800);
	await expect
		.poll(() => list.shadowRoot?.querySelectorAll("dl a"))
		.toHaveLength(2);
	await page.viewport(1200, 800);
	await frames(4);

	list.page = 1;
	await frames(4);
	list.limit = 50;
	await frames(4);
	expect(server.requests.at(-1)?.url).toContain("page=0&limit=50");
	// Page 1 of 50 begins at ticket 50. With 10 to a page, that ticket opens page 5.
	list.page = 1;
	await frames(4);
	list.limit = 10;
	await frames(4);
	expect(server.requests.at(-1)?.url).toContain("page=5&limit=10");
});

test("tells administrators where tickets came from", async () => {
	me = { id: 6, uid: 1006, role: "admin" };
	const list = await open();
	// Affiliate, user and approver. The trim drops the space before "comment:" where nobody
	// approved.
	expect(
		cells(list).map((row) => [row[2], row[3], row.at(-1)?.trim()]),
	).toEqual([
		["-", "an<b>na", ""],
		["-", "an<b>na", "comment: welcome"],
		["-", "an<b>na", "ada comment: sorry"],
	]);
	// The link takes the user's `uid`, 1005, and not the `id`, 5.
	expect(list.shadowRoot?.querySelector(".user a")?.getAttribute("href")).toBe(
		"/admin/user-balance/1005/financial",
	);
});

test("shows no table to somebody unknown", async () => {
	me = { id: 7 };
	const list = await open();
	expect(list.shadowRoot?.querySelector("kv-table")).toBeNull();
	expect(list.shadowRoot?.querySelector("kv-pagination")).not.toBeNull();
});
