/*
 * Drives the team creation component in a real browser while prepared replies stand in for the
 * server. A test puts its replies into the shared `answers`, lets `build` or `change` mount a
 * builder, and then uses the builder's methods as its page would. What counts is what can be seen
 * afterwards: the line-up, the token in the address, the events fired and the records left in the
 * model classes. Those records, the viewport, the signed-in user and the timers outlive a single
 * step, so the order of set-up and action matters throughout.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { server } from "../../lib/model/testing";
import { frames } from "../../lib/testing";
import { Token } from "../../lib/token";
import {
	FantasyPlayer,
	FantasyPlayerCollection,
	FantasyTeam,
	Gameweek,
	Tournament,
} from "../../models";
import { config } from "../../services/config";
import emitter from "../../services/emitter";
import { state as changes, params } from "../../services/track-transfers";
import type { TeamCreation } from "./team-creation";
import {
	answers,
	build,
	change,
	entryAnswer,
	lineUp,
	list,
	pick,
	serve,
	signIn,
	tournamentAnswer,
} from "./testing";

// Replies have to be in place before a builder mounts and loads. The viewport is set anew because
// some tests shrink it to a phone, where the player list behaves differently.
beforeEach(async () => {
	serve();
	await page.viewport(1280, 800);
});

/** Records that were only made for a builder. */
const drafts = () =>
	[FantasyTeam, FantasyPlayerCollection, FantasyPlayer, Gameweek].flatMap(
		({ all }) => all.filter(({ id }) => id < 0),
	);

/**
 * Counts from the moment of the call, so it has to come before the action under test but after any
 * events that shouldn't count.
 */
const heard = (builder: TeamCreation, name: keyof TeamCreation["fires"]) => {
	const listener = vi.fn();
	builder.addEventListener(name, listener);
	return listener;
};

const captainOf = ({ fantasyPlayerCollection }: TeamCreation) =>
	fantasyPlayerCollection?.captain?.realPlayerId;

test("a new entry is built from its address, and anew from another one", async () => {
	// The captain stands apart under `c` and comes first among the picks. A minus marks a volatile
	// pick, so -102 becomes player 102 with `$isVolatile`. 999 finds no place in the line-up,
	// which leaves 104, 101, 102.
	const token = Token.encode({ f: [101, -102, 999], c: 104 });
	const builder = await build(
		tournamentAnswer(),
		`context="new" teamtoken="${token}"`,
	);
	const written = heard(builder, "teamtokenChanged");
	list(builder);
	const picks = () => builder.fantasyPlayerCollection?.fantasyPlayers ?? [];
	expect(picks().map((player) => player.realPlayerId)).toEqual([104, 101, 102]);
	expect(captainOf(builder)).toBe(104);
	expect(picks()[2]?.$isVolatile).toBe(true);
	// What an address says in another order is no change.
	builder.updateToken();
	expect(written).not.toHaveBeenCalled();

	pick(builder, 103);
	expect(written).toHaveBeenCalledTimes(1);
	const after = picks();
	// The pick has changed the token. Were the builder to take its own change for a new address,
	// it would rebuild the line-up within these frames.
	await frames();
	expect(picks()).toEqual(after);
	// A token set from outside does rebuild: 103 is gone again. Reading it fires no event, so the
	// count stays at one.
	builder.teamtoken = token;
	await frames();
	expect(picks().map((player) => player.realPlayerId)).toEqual([104, 101, 102]);
	expect(written).toHaveBeenCalledTimes(1);
});

test("an invitation goes into the address, and rebuilds nothing", async () => {
	const builder = await build(
		tournamentAnswer(),
		`context="new" teamtoken="e30=" token="head.body.end"`,
	);
	list(builder);
	pick(builder, 101);
	// Of the invitation, the part behind the last dot goes into the address, under `s`:
	// "head.body.end" leaves "end".
	expect(lineUp(builder)).toEqual({ f: [101], s: "end" });
	const [first] = builder.fantasyPlayerCollection?.fantasyPlayers ?? [];
	await frames();
	expect(builder.fantasyPlayerCollection?.fantasyPlayers).toEqual([first]);
});

test("of overlapping starts the latest counts, and nothing of the others stays", async () => {
	const [slow, quick] = [tournamentAnswer(), tournamentAnswer()];
	const builder = await build(quick);
	list(builder);
	pick(builder, 101);

	// Does nothing until the slow request is made, which swaps in the real resolver. The frames
	// awaited after the switch give that request time to start.
	let arrive = () => {};
	const { id } = slow.tournament;
	answers[`/tournaments/${id}`] = () =>
		new Promise((resolve) => {
			arrive = () => resolve(slow);
		});
	builder.tournament = Tournament.instance(id);
	await frames();
	// The old line-up and its drafts go as soon as the tournament changes, while the reply for the
	// next one is still pending.
	expect(builder.fantasyPlayerCollection).toBeUndefined();
	expect(drafts()).toEqual([]);
	builder.tournament = Tournament.instance(quick.tournament.id);
	await vi.waitFor(() => expect(builder.gameweek).toBeDefined());
	// The slow reply comes in after the quick tournament has been built, and must neither replace
	// it nor leave drafts of its own.
	arrive();
	await frames(4);
	expect(builder.tournament?.id).toBe(quick.tournament.id);
	// The address still says who was picked.
	await vi.waitFor(() => expect(builder.currentPlayers).toBe(1));
	// One builder with one pick accounts for four records with negative ids. More would be
	// leftovers of an abandoned start.
	expect(drafts()).toHaveLength(4);

	builder.remove();
	expect(drafts()).toEqual([]);
});

// Asking again won't help where a tournament is missing or forbidden, so the button leads to the
// list of tournaments. An empty answer or a server error may pass, so there it offers another try.
test.each<[string, () => object, string]>([
	[
		"isn't there",
		() => Response.json({}, { status: 404 }),
		"navigation.tournaments",
	],
	[
		"may not be seen",
		() => Response.json({}, { status: 403 }),
		"navigation.tournaments",
	],
	["is an empty answer", () => ({}), "failure.again"],
	[
		"can't be had now",
		() => Response.json({}, { status: 500 }),
		"failure.again",
	],
])("a tournament that %s leads on", async (_, reply, way) => {
	const answer = tournamentAnswer();
	const address = `/tournaments/${answer.tournament.id}`;
	answers[address] = reply;
	const builder = await build(answer);
	const button = builder.shadowRoot?.querySelector(".failure kv-button");
	expect(button?.textContent).toBe(way);

	answers[address] = () => answer;
	// Without this, `init` could be served from the cache instead of getting the reply that has
	// just been put right.
	Tournament.clearHTTPCache();
	await builder.init();
	expect(builder.failure).toBeUndefined();
	expect(builder.gameweek).toBeDefined();
});

// `rounds` maps the number of a round to its start in days from now, so `{ 8: -1 }` began
// yesterday. A running tournament stays open if late entries are allowed, and missing dates don't
// close one either.
test.each<[string, Parameters<typeof tournamentAnswer>[0], boolean]>([
	["that is over", { status: "closed" }, true],
	["that has begun", { status: "in_progress", rounds: { 8: -1 } }, true],
	["that takes late entries", { status: "in_progress", lateJoin: 8 }, false],
	["without dates", { rounds: {} }, false],
])("in a tournament %s", async (_, fields, isClosed) => {
	const builder = await build(tournamentAnswer(fields));
	expect(builder.gameweek === undefined).toBe(isClosed);
	expect(builder.failure).toEqual(
		isClosed ? { message: "tournament.closed" } : undefined,
	);
});

test("when registration ends, nobody is left with a team that can't be entered", async () => {
	// Starts are given in days, so two seconds are 2 / 24 / 60 / 60 of one.
	const inTwoSeconds = 2 / 24 / 60 / 60;
	const builder = await build(
		tournamentAnswer({ rounds: { 8: inTwoSeconds } }),
	);
	expect(builder.gameweek).toBeDefined();
	// Nothing touches the builder here: it has to notice the deadline by itself. The wait gets
	// four seconds because the default of one would end before the round starts.
	await vi.waitFor(() => expect(builder.failure).toBeDefined(), 4000);
	expect(drafts()).toEqual([]);
});

test("an entry of which no round is left takes no changes, and promises none", async () => {
	const answer = entryAnswer({ rounds: { 8: -1 } });
	const refusal = { message: "gameweek.started" };
	// The server refuses with a reason of its own, yet the builder is expected to report that the
	// tournament is closed.
	answers[`/fantasy_teams/${answer.fantasyTeam.id}`] = () =>
		Response.json(refusal, { status: 422 });
	const builder = await change(answer);
	expect(builder.failure).toEqual({ message: "tournament.closed" });
});

test("an address that names an entry by what is no number opens no other one", async () => {
	const answer = entryAnswer();
	answers["/fantasy_teams/relevant"] = () => answer;
	const open = (token: object) =>
		build(answer, `context="edit" teamtoken="${Token.encode(token)}"`);
	// Without `t` in the token, the builder falls back on the entry the server calls relevant.
	expect((await open({})).team?.id).toBe(answer.fantasyTeam.id);
	// A lenient parser would read the leading digits and open an existing entry: "12x" would pass
	// for 12. The id has to be a number as a whole.
	const unknown = await open({ t: `${answer.fantasyTeam.id}x` });
	expect(unknown.failure).toEqual({ message: "fantasy_team.not_found" });
	expect(unknown.shadowRoot?.textContent).not.toContain("Try again");
});

test("from a changed entry one gets to a new one in the same page", async () => {
	const next = tournamentAnswer({ rounds: { 9: 1, 10: 4 } });
	const { id } = next.tournament;
	answers[`/tournaments/${id}`] = () => next;
	const builder = await change(entryAnswer());
	// Leaves traces of the first entry, a tab and a fixture round, that must not show up in the
	// next one.
	builder.setFinishTab("history");
	builder.setFixtureRound(7);
	await frames();
	// Set in one go, before the next frame, so that the builder doesn't start from a mix of the
	// old entry and the new tournament.
	Object.assign(builder, {
		context: "new",
		team: undefined,
		teamtoken: "e30=",
		tournament: Tournament.instance(id),
	});
	const find = (selector: string) =>
		builder.shadowRoot?.querySelector(selector);
	await vi.waitFor(() => expect(find(".checklist")).not.toBeNull());
	// 9 is the first round of the new tournament; 7 would be left over from the entry before.
	expect(find("kv-fixtures")).toHaveProperty("round", 9);
});

test("a guest who wants to change an entry signs in first", async () => {
	signIn();
	// Listens on the body because the request to sign in is meant for the host page and bubbles up
	// to it.
	const host = heard(document.body as never, "load-team:unauthorized");
	const builder = await change(entryAnswer(), "prevent-submit");
	expect(host.mock.lastCall?.[0]).toMatchObject({ component: builder });
	expect(builder.failure).toMatchObject({ message: "user.not_logged_in" });
	expect(builder.gameweek).toBeUndefined();

	// Who has closed the log-in doesn't get it back by itself.
	config.spreadSeconds = 0;
	// A connection that comes back must not ask for the log-in a second time.
	emitter.emit("socket:return");
	await frames();
	expect(host).toHaveBeenCalledOnce();

	signIn("user");
	builder.preventSubmit = false;
	await vi.waitFor(() => expect(builder.gameweek).toBeDefined());
	expect(builder.failure).toBeUndefined();
});

test("an edit works on a copy, whatever the address says", async () => {
	const answer = entryAnswer();
	const builder = await change(answer);
	const asked = server.requests.map(({ url }) => url);
	expect(asked.join()).toContain("?round=editable&context=edit");
	list(builder);
	const t = answer.fantasyTeam.id;
	// The captain, 104, isn't repeated in `f`, so this entry has five players.
	const entered = { f: [101, 102, 103, 105], c: 104, t };
	expect(lineUp(builder)).toEqual(entered);
	expect(builder.displayBudget(builder.remainingBudget)).toBe("1.0M");
	expect(builder.changeCount).toBe(0);

	// Picking somebody who is in the line-up takes him out. The budget goes from 1.0 to 8.5, so
	// 102 gives back 7.5.
	pick(builder, 102);
	expect(builder.remainingBudget).toBe(8.5);
	// 112 comes in, 103 goes out, 113 comes in. Transfers pair who left with who came, in order:
	// 102 with 112, then 103 with 113.
	pick(builder, 112, 103, 113);
	expect(params().transfers).toEqual([
		[102, 112],
		[103, 113],
	]);
	// The rest may fall below zero: two transfers against one free one leave -1.
	expect([builder.transferCount, builder.remainingFreeTransfers]).toEqual([
		2, -1,
	]);
	const changed = lineUp(builder);
	// Unlike for a new entry, another token in the address doesn't rebuild an edit, or the changes
	// made so far would be lost.
	builder.teamtoken = Token.encode(entered);
	await frames();
	expect(builder.fantasyPlayerCollection?.stateData).toMatchObject({
		f: changed.f,
	});

	// Has to empty the tracked transfers as well, as they are kept outside the builder.
	builder.revert();
	expect(lineUp(builder)).toEqual(entered);
	expect(changes().transfers).toEqual([]);

	// The round is everybody's: its news don't disturb the builder, and it gets its own line-up back.
	const round = Gameweek.instance(answer.gameweek.id);
	pick(builder, 101);
	Gameweek.resolve({ gameweek: { ...answer.gameweek } });
	expect(builder.remainingBudget).toBe(6);
	expect(round.fantasyPlayers).toHaveLength(4);
	// While the builder is open the shared round shows four players, since 101 was taken out.
	// Removing the builder brings back the five that were entered.
	builder.remove();
	expect(round.fantasyPlayers).toHaveLength(5);
	expect(round.fantasyPlayerCollectionId).toBe(t);
	expect(drafts()).toEqual([]);
});

test.each([
	["football", false, "available"],
	["football", true, "refuted"],
	["hockey", true, "available"],
])(
	"%s, line-ups known: %s: others count as %s",
	async (gameType, isKnown, status) => {
		const builder = await build(tournamentAnswer({ gameType }));
		// A single record of match stats is enough for line-ups to count as known. In football,
		// whoever isn't listed is then refuted; in hockey he stays available.
		const realPlayerMatchStats = isKnown ? [{ id: 1 }] : [];
		const detail = { realTeamMemberships: [], realPlayerMatchStats };
		builder.updateRealTeamMemberships(
			new CustomEvent("load", { detail: detail as never }),
		);
		expect(builder.statusFallback).toBe(status);
	},
);

// --- picks -----------------------------------------------------------------------------------

test.each([
	[[101, 102], 105, "You can't have more players of Club 1."],
	[[101], 111, "There is no more room for goalkeepers."],
	[[101, 103, 113, 112], 102, "You are short of forwards."],
])("after %s, %s is refused with a reason", async (picked, id, reason) => {
	// Two per club make 105 the third of Club 1. In the last row four are picked and the place
	// left is needed for a forward, so 102, a defender, is turned away.
	const builder = await build(tournamentAnswer({ maxPlayersPerTeam: 2 }));
	list(builder);
	pick(builder, ...picked);
	const { teamtoken } = builder;
	// Faked before the refused pick, so that the timer which hides the message is one the test can
	// advance. Other clocks stay real.
	vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
	pick(builder, id);
	expect([builder.showerror, builder.errorMsg]).toEqual([true, reason]);
	vi.advanceTimersByTime(1500);
	vi.useRealTimers();
	expect(builder.showerror).toBe(false);
	// A refused pick must leave no trace in the address.
	expect(builder.teamtoken).toBe(teamtoken);
});

test("a full position leads to the next one with room", async () => {
	const builder = await build(tournamentAnswer());
	list(builder);
	expect(builder.showPosition).toBe("goalkeeper");
	vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
	pick(builder, 101);
	// The list moves on 300 ms after the position is full: at 299 it still shows goalkeepers, one
	// later defenders.
	vi.advanceTimersByTime(299);
	expect(builder.showPosition).toBe("goalkeeper");
	vi.advanceTimersByTime(1);
	expect(builder.showPosition).toBe("defender");

	// Takes 101 out again, so that 111 can fill the goal and start the delay anew. A tab chosen by
	// hand in the meantime has to win over the pending move.
	pick(builder, 101);
	builder.setPositionTab("goalkeeper");
	pick(builder, 111);
	builder.setPositionTab("forward");
	vi.advanceTimersByTime(300);
	expect(builder.showPosition).toBe("forward");
	vi.useRealTimers();
});

test("the pick after a tap on an empty bench place goes there", async () => {
	const builder = await build(
		tournamentAnswer({ gameType: "football", substitutes: 2 }),
	);
	list(builder);
	builder.togglePlayerList({ position: "defender", benchPosition: "sub2" });
	// The tapped place is used up by one pick: 103 goes to the second bench place, written under
	// the key 2, and 102 joins the field.
	pick(builder, 103, 102);
	expect(lineUp(builder)).toEqual({ 2: 103, f: [102] });
	expect(builder.showPlayerList).toBe(false);
});

test("a new captain takes the mark, and may have been vice captain", async () => {
	const builder = await build(tournamentAnswer({ captains: 2 }));
	list(builder);
	pick(builder, 101, 102, 103);
	// The captain setters want the id of the pick, not that of the real player. 0 stands for
	// somebody who isn't in the line-up.
	const id = (player: number) =>
		builder.fantasyPlayerCollection?.contains({ realPlayerId: player })?.id ??
		0;
	builder.setCaptain(id(101));
	builder.setViceCaptain(id(102));
	expect(lineUp(builder)).toEqual({ c: 101, vc: 102, f: [103] });
	// The id may come as a string, too. 102 gives up being vice captain, nobody follows him there,
	// and 101 drops back into `f`.
	builder.setCaptain(String(id(102)));
	expect(lineUp(builder)).toEqual({ f: [101, 103], c: 102 });
	builder.reset();
	expect(lineUp(builder)).toEqual({});
});

test("on a phone the list lies over a page that stands still", async () => {
	await page.viewport(390, 800);
	const builder = await build(tournamentAnswer());
	list(builder);
	const isStill = () => document.body.style.position === "fixed";
	builder.togglePlayerList({ position: "defender" });
	expect([builder.showPlayerList, builder.showPosition]).toEqual([
		true,
		"defender",
	]);
	expect(isStill()).toBe(true);
	// The fifth pick completes the line-up, which closes the list and lets the page scroll again.
	pick(builder, 101, 102, 103, 104, 105);
	expect([builder.showPlayerList, isStill()]).toEqual([false, false]);

	// A desktop has room for both; and whoever leaves can scroll.
	for (const leave of [
		() => page.viewport(1280, 800),
		() => builder.remove(),
	]) {
		await page.viewport(390, 800);
		builder.togglePlayerList();
		expect(isStill()).toBe(true);
		await leave();
		// A new width reaches the builder with some delay, hence the wait. Removing the builder
		// comes last because nothing can be toggled after it.
		await vi.waitFor(() => expect(isStill()).toBe(false));
	}
});

// --- pick list -------------------------------------------------------------------------------

test("a search shows everybody whom it fits, and its end the first position", async () => {
	const builder = await build(tournamentAnswer());
	const shown = () => [
		builder.showPosition,
		builder.filters.name || "",
		builder.filters.dreamTeam,
		builder.playerTablePage,
	];
	builder.setPositionTab("forward");
	// The filter bar announces itself thrice.
	for (const _ of [1, 2, 3]) builder.setFilter({ name: "", price: false });
	expect(shown()).toEqual(["forward", "", false, 0]);

	builder.playerTablePage = 2;
	// A new search starts on the first page, under the starred tab, which here shows results and
	// leaves `dreamTeam` off.
	builder.setFilter({ name: "jo", price: false });
	expect(shown()).toEqual(["starred", "jo", false, 0]);
	builder.setPositionTab("defender");
	// The name is the same as before, so a changed price doesn't pull the list away from the
	// chosen position.
	builder.setFilter({ name: "jo", price: 7 });
	expect(shown()).toEqual(["defender", "jo", false, 0]);
	builder.showStarred();
	expect(shown()).toEqual(["starred", "jo", false, 0]);
	builder.setFilter({ name: "" });
	expect(shown()).toEqual(["goalkeeper", "", false, 0]);

	// With no search running, the same call turns `dreamTeam` on, and a later change of price must
	// not end it.
	builder.showStarred();
	expect(shown()).toEqual(["starred", "", true, 0]);
	builder.setFilter({ name: "", price: 7 });
	expect(shown()).toEqual(["starred", "", true, 0]);
});

test("a pick ends the search, and the list goes on where he plays", async () => {
	const builder = await build(tournamentAnswer());
	list(builder);
	const bar = builder.shadowRoot?.querySelector("kv-player-filter");
	bar?.toggleAffordable(true);
	bar?.type("player 102");
	await vi.waitFor(() => expect(builder.showPosition).toBe("starred"));
	pick(builder, 102);
	// The pick clears the name but keeps the other filters. The list then goes to defenders, where
	// 102 plays, and not to goalkeepers as after a search that was emptied by hand.
	expect(builder.filters).toMatchObject({ name: "", onlyAffordable: true });
	expect(builder.showPosition).toBe("defender");
});
