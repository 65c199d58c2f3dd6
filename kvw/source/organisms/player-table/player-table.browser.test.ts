/*
 * Runs the player table in a real browser against a made-up market and a server that answers from
 * a table of replies. `placeTable` sets the replies, places the element, waits until its load has
 * ended and hands out helpers that read the shadow DOM afresh at each call. The tests then change
 * attributes, press columns or keys, or alter records, wait some frames for the drawing, and
 * compare the rows and `players` with what the market holds. The server's replies, its list of
 * requests and the login token are shared by the tests, so the order in which they are set
 * matters.
 */
import "../../lib/model/testing";
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import player_table from "../../../../sandbox/texts/en/player_table.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { type Market, market } from "../../lib/testing/market";
import { FantasyPlayer, FavouritePlayer, RealPlayer } from "../../models";
import { config } from "../../services/config";
import type { Dragging } from "../../services/drag-and-drop";
import type { Candidate } from "./candidates";
import { availability, type PlayerFilter } from "./filter";
import type { PlayerTable } from "./player-table";
import "./player-table";

beforeAll(() => useTexts({ player_table, pagination: { page: "Page" } }));
// Without this, `asked` would also count the requests of earlier tests, and a token left from one
// test would make the next table ask for favourites. So each test begins as a guest.
beforeEach(() => {
	server.requests = [];
	config.token = undefined;
});

const asked = (part: string) =>
	server.requests.filter(({ url }) => url.includes(part)).length;

const ids = (records: readonly { id: number }[]) => records.map(({ id }) => id);

/** The list of a market's midfielders. The server knows its players, and what is given beside them. */
async function placeTable(
	offer: Market,
	looks = "",
	answers: Record<string, object> = {},
) {
	// `answers` is spread last, so a test can replace the reply for "/real_players" as well as add
	// others. A request gets the reply of the first key that its URL contains, and an empty object
	// where none fits.
	const { collection, gameweek, tournament } = offer;
	const all: Record<string, object> = {
		"/real_players": {
			realTeamMemberships: ids(offer.realTeamMemberships),
			realPlayerMatchStats: ids(offer.realPlayerMatchStats),
		},
		...answers,
	};
	server.reply = ({ url }) => {
		const found = Object.keys(all).find((part) => url.includes(part));
		return structuredClone(all[found ?? ""] ?? {});
	};
	const table = await place<PlayerTable>(
		`<kv-player-table tournament="${tournament.id}" gameweek="${gameweek.id}"
			collection="${collection.id}" position="midfielder" round="8" size="19"
			sort-by="price" budget="9" ${looks}></kv-player-table>`,
	);
	// A failed load ends this wait, too, as its state is no longer "loading". The frames after it
	// give the table time to draw the outcome.
	await vi.waitFor(() => expect(table.state).not.toBe("loading"));
	await frames(3);
	const select = <E extends Element = HTMLElement>(selector: string) => [
		...(table.shadowRoot?.querySelectorAll<E>(selector) ?? []),
	];
	const rows = () =>
		select<HTMLElementTagNameMap["kv-team-membership"]>("kv-team-membership");
	const press = async (selector: string) => {
		select(selector)[0]?.click();
		await frames(3);
	};
	return { table, select, rows, press };
}

// Nobody has points, so `loadPlayers` leaves the column at the price that the markup names, and
// `reverse` is false after attaching, which sorts downwards. The 45 midfielders at 19 a page make
// three pages of 19, 19 and 7.
test("lists the dearest first as long as nobody has points, page by page", async () => {
	const { rows, select, table } = await placeTable(
		market({ clubs: 5, points: false }),
	);
	const prices = table.players.map(({ price }) => price);
	expect(prices).toHaveLength(45);
	expect(prices).toEqual(prices.toSorted((a, b) => b - a));
	expect(rows()).toHaveLength(19);
	// The table is placed by a guest: `#loadFavourites` returns before it asks for anything.
	expect([asked("/real_players"), asked("/favourite_players")]).toEqual([1, 0]);
	await expectAccessible(table);

	const heard = vi.fn();
	table.addEventListener("indexChanged", heard);
	const [pager] = select("kv-pagination");
	pager?.shadowRoot?.querySelectorAll("button")[3]?.click();
	await frames(3);
	expect(heard.mock.lastCall?.[0]).toHaveProperty("index", 2);
	expect(rows()).toHaveLength(7);

	// After a pick one may afford so few that this page is gone.
	table.filter = { onlyAffordable: true };
	// The index stays 2 while the list gets shorter. `page()` limits it to the last page there is,
	// so rows are still shown.
	table.budget = 6;
	await frames(3);
	expect(rows().length).toBeGreaterThan(0);
});

test("lists those with the most points first once somebody has any, then as people wish", async () => {
	// The markup asks for the price, but a single player with points makes `loadPlayers` change
	// the column to the total points.
	const { press, select, table } = await placeTable(market());
	const teams = () => table.players.map(({ name, team }) => `${team}, ${name}`);
	expect(table.sortBy).toBe("totalPoints");
	// A column that is new to `setSort` starts upwards, with `reverse` true. The second press
	// finds the same column and turns it round, so the last of the rising list comes first.
	await press("#column_team");
	const rising = teams();
	expect(rising).toEqual(rising.toSorted((a, b) => a.localeCompare(b)));
	expect(select("[aria-sort=ascending]")).toHaveLength(1);
	await press("#column_team");
	expect(teams()).not.toEqual(rising);
	expect(teams().toSorted()).toEqual(rising.toSorted());
	expect(teams()[0]).toBe(rising.at(-1));
});

test("leaves those whom the filter fits, and tells how many it hides", async () => {
	const offer = market();
	const { press, select, table } = await placeTable(offer);
	const [known] = offer.realTeamMemberships;
	// Uses the same fallback as `players` does for football once any line-up is known. With
	// "available" instead, a player without a status would be expected under the wrong choice.
	const status = ({ membership }: Candidate) =>
		availability(membership.statusType(offer.tournament, "refuted"));
	const dearest = table.players[0]?.price ?? 0;
	const cases: [PlayerFilter, (player: Candidate) => boolean][] = [
		[{ price: dearest }, ({ price }) => price <= dearest],
		[{ onlyAffordable: true }, ({ price }) => price <= 9],
		[{ status: "doubt" }, (player) => status(player) === "doubt"],
		// Once line-ups are known, whoever is in none is out.
		[{ status: "injured" }, (player) => status(player) === "injured"],
		[
			{ team: known?.realTeamId as number },
			({ membership }) => membership.realTeamId === known?.realTeamId,
		],
		[{ name: "MARIN" }, ({ name }) => name === "Marín"],
	];
	// Taken before the first filter is set, because `players` holds only those who pass it. Each
	// case replaces the filter before it, so they don't add up.
	const everybody = table.players;
	for (const [filter, fits] of cases) {
		table.filter = filter;
		await frames(3);
		const left = everybody.filter(fits);
		expect(left.length, JSON.stringify(filter)).toBeGreaterThan(0);
		expect(table.players).toEqual(left);
		const hidden = everybody.length - left.length;
		expect(Number(select("[role=status] b")[0]?.textContent)).toBe(hidden);
	}

	const heard = vi.fn();
	table.addEventListener("reset:filter", heard);
	// The filter by name from the last case still stands. With a name, the tab of the favourites
	// lists every position, so the hidden ones are counted from all players on offer and not from
	// the midfielders alone.
	table.position = "starred";
	await frames(3);
	const all = offer.realTeamMemberships.length;
	expect(table.filteredCount()).toBe(all - table.players.length);
	expect(table.players.length).toBeGreaterThan(1);
	await press(".filtered kv-button");
	expect(heard).toHaveBeenCalledOnce();

	// `resetFilter` only emits its event and moves the focus, so the filter is set from here. With
	// no name in it, `filteredCount` gives 0 in this tab: nobody counts as hidden, and the list
	// explains the stars instead.
	table.filter = { dreamTeam: true };
	await frames(3);
	expect(select(".empty")[0]?.textContent).toBe(player_table.starred_info);
	expect(select(".filtered")).toEqual([]);
});

test("marks who is picked, who can be paid and whose club is full", async () => {
	const offer = market();
	const { collection, realTeamMemberships } = offer;
	const [club] = ids(
		realTeamMemberships.map(({ realTeam }) => realTeam as never),
	);
	const { rows, table } = await placeTable(offer);
	// Has all midfielders on one page, so that the loop below meets the whole club and not just
	// the first 19 rows.
	table.size = 99;
	const picks = realTeamMemberships.filter(
		({ position, realTeamId }) =>
			position === "midfielder" && realTeamId === club,
	);
	// Three picks fill the club: from then on its other midfielders are disabled, and so are the
	// three themselves. The collection is changed in place and the attribute keeps its value, so
	// the test asks for the drawing itself.
	for (const player of picks.slice(0, 3)) collection.add(player);
	table.render();
	await frames(3);
	for (const { added, affordable, player, price, teamDisabled } of rows()) {
		expect(added).toBe(picks.slice(0, 3).includes(player as never));
		expect(teamDisabled).toBe(player?.realTeamId === club);
		expect(affordable).toBe(String(price <= 9));
	}
});

test("shows who would be refused because other positions need the places", async () => {
	const offer = market();
	const { collection, realTeamMemberships } = offer;
	const { rows, table } = await placeTable(offer);
	const isClosed = () => rows().map(({ teamDisabled }) => teamDisabled);
	expect(isClosed()).not.toContain(true);
	// The ten picks, 1 + 5 + 4, may come from few clubs, so the limit for each club is ignored
	// here. What disables the rows in the end is the closed position.
	const add = (position: string, count: number) =>
		realTeamMemberships
			.filter((player) => player.position === position)
			.slice(0, count)
			.forEach((player) => {
				collection.add(player, undefined, { ignoreTeamLimit: true });
			});
	// The last place is for a forward.
	add("goalkeeper", 1);
	add("defender", 5);
	add("midfielder", 4);
	table.render();
	await frames(3);
	expect(isClosed()).not.toContain(false);
});

test("lists those of a stored entry whom the league has lost, once", async () => {
	const offer = market();
	const { gameweek, realTeamMemberships, tournament } = offer;
	const [gone, other] = realTeamMemberships.filter(
		({ position }) => position === "midfielder",
	);
	// Both are in the stored entry, but only `other` is still on offer. `gone` must come in
	// through the entry, and `other`, who arrives from both sides, must not be listed twice.
	const entered = [gone, other].map((player) =>
		FantasyPlayer.create({
			realPlayerId: player?.realPlayerId,
			realTeamId: player?.realTeamId,
		}),
	);
	const left = realTeamMemberships.filter((player) => player !== gone);
	const { table } = await placeTable(
		{ ...offer, realTeamMemberships: left },
		`context="edit"`,
		{
			"/fantasy_teams": {
				fantasyTeam: { id: gameweek.fantasyTeamId },
				tournament: { id: tournament.id },
				fantasyPlayers: ids(entered),
			},
		},
	);
	expect(gameweek.id).toBeDefined();
	const listed = table.players.map(({ membership }) => membership);
	expect(listed.filter((player) => player === gone)).toHaveLength(1);
	expect(listed.filter((player) => player === other)).toHaveLength(1);
});

test("knows the favourites of whoever is signed in", async () => {
	// Has to be set before the table is placed, since attaching it loads the favourites at once,
	// and only for somebody who is signed in. The id is the `userId` of the favourite below.
	config.token = `.${btoa(JSON.stringify({ id: 9, role: "user" }))}.`;
	const offer = market();
	const [, other, favourite] = offer.realTeamMemberships;
	const { rows, table } = await placeTable(
		offer,
		`position="starred" filter='{"dreamTeam":true}'`,
		{
			"/favourite_players": {
				favouritePlayers: [
					{ id: 1, realPlayerId: favourite?.realPlayerId, userId: 9 },
				],
			},
		},
	);
	table.position = "starred";
	table.filter = { dreamTeam: true };
	await frames(3);
	// Pairs each listed player with the state of his star, which is inside the row's own shadow
	// root.
	const stars = () =>
		rows().map(({ player, shadowRoot }) => [
			player,
			shadowRoot?.querySelector(".player-favourite")?.ariaPressed,
		]);
	expect(stars()).toEqual([[favourite, "true"]]);

	// His profile has a star, too.
	FavouritePlayer.create({ id: 2, realPlayerId: other?.realPlayerId });
	await frames(3);
	expect(stars()).toHaveLength(2);
	FavouritePlayer.instance(1).remove();
	await frames(3);
	expect(stars()).toEqual([[other, "true"]]);
	// The tab of the favourites can't show a star that is off. Without the filter, and in the
	// player's own position, his row stays in the list whether he is a favourite or not.
	table.filter = {};
	table.size = 99;
	table.position = favourite?.position;
	await frames(3);
	expect(stars()).toContainEqual([favourite, "false"]);
	FavouritePlayer.create({ id: 3, realPlayerId: favourite?.realPlayerId });
	await frames(3);
	expect(stars()).toContainEqual([favourite, "true"]);
	// These records belong to the model and not to the table, so they are removed before another
	// test can meet them.
	for (const { id } of FavouritePlayer.all)
		FavouritePlayer.instance(id).remove();
});

test("the keyboard goes through the players, and on to the next page", async () => {
	const { rows, table } = await placeTable(market());
	const picked = vi.fn();
	table.addEventListener("toggle:real-team-membership", picked);
	// The focus is looked up in the table's shadow root, as the document would name only the table
	// itself. It is -1 while no row has it.
	const focused = () =>
		rows().indexOf(table.shadowRoot?.activeElement as never);

	rows()[0]?.focus();
	await userEvent.keyboard("{ArrowDown}{Enter}");
	expect(focused()).toBe(1);
	expect(picked.mock.lastCall?.[0].realTeamMembership).toBe(rows()[1]?.player);

	rows().at(-1)?.focus();
	const last = rows().at(-1)?.player;
	await userEvent.keyboard("{ArrowDown}");
	await frames(3);
	// Down from the last row leads to the first one of page 1, and up from there to the last one
	// of page 0, where the way began.
	expect([table.index, focused()]).toEqual([1, 0]);
	await userEvent.keyboard("{ArrowUp}");
	await frames(3);
	expect(rows()[focused()]?.player).toBe(last);

	// A position is full, and the builder leads on to the next.
	table.position = "forward";
	await frames(3);
	expect(focused()).toBe(0);
	// Only one row can be reached with the Tab key; the arrows lead to the others.
	expect(rows().filter(({ tabIndex }) => tabIndex === 0)).toHaveLength(1);
});

test("a row is dragged sideways, with a player who is gone afterwards", async () => {
	// Wide enough not to count as a device, on which `dragPlayer` cancels every drag.
	await page.viewport(1280, 900);
	const { rows } = await placeTable(market());
	const [row] = rows();
	const heard: Dragging[] = [];
	row?.addEventListener("kv-drag", (event) => {
		heard.push((event as Event & { dragging: Dragging }).dragging);
	});
	// The button goes down at 0, 0, so the coordinates of the move are also its distance: 5, 9
	// goes further down than sideways and is cancelled as scrolling, while 9, 5 is a drag.
	const move = (clientX: number, clientY: number) => {
		row?.dispatchEvent(new MouseEvent("mousedown", { bubbles: true }));
		dispatchEvent(new MouseEvent("mousemove", { clientX, clientY }));
		return heard.at(-1);
	};
	const before = FantasyPlayer.all.length;
	expect(move(5, 9)?.cancel).toBe(true);
	expect(FantasyPlayer.all).toHaveLength(before);

	const dragging = move(9, 5);
	expect(dragging?.realTeamMembership).toBe(row?.player);
	expect(dragging?.dragPlayer).toBe(FantasyPlayer.all.at(-1));
	expect(dragging?.image?.localName).toBe("kv-player");
	dispatchEvent(new MouseEvent("mouseup"));
	// Letting go removes the player who was created for the card, so no drag leaves a record
	// behind.
	expect(FantasyPlayer.all).toHaveLength(before);
});

test("a failed load can be repeated", async () => {
	vi.spyOn(console, "error").mockReturnValue();
	const offer = market();
	const failure = { "/real_players": new Response("", { status: 500 }) };
	const { press, rows } = await placeTable(offer, "", failure);
	expect(rows()).toEqual([]);
	server.reply = ({ url }) =>
		url.includes("/real_players")
			? { realTeamMemberships: ids(offer.realTeamMemberships) }
			: {};
	// Makes the second attempt ask the server again, which by now has its new reply.
	RealPlayer.clearHTTPCache();
	await press(".failure kv-button");
	await vi.waitFor(() => expect(rows()).toHaveLength(19));
});
