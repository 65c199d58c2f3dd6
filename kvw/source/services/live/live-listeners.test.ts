import "../../lib/model/testing";
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { mixin } from "../../lib/mixin";
import { server } from "../../lib/model/testing";
import {
	FantasyTeam,
	MatchCollection,
	RealMatch,
	Season,
	Tournament,
} from "../../models";
import emitter from "../emitter";
import fantasyListener from "./fantasy-listener";
import liveResultsListener from "./live-results-listener";
import type { LiveSocket } from "./live-socket";
import type { MatchUpdate } from "./live-updates";

/** The server's end of the connection. */
const socket = vi.hoisted(() => {
	// Created in `vi.hoisted` because `vi.mock` is moved above the imports, and its factory needs
	// this object.
	const end = {
		connected: true,
		sent: [] as string[],
		// Does nothing until `onAny` puts the real receiver in its place.
		receive: (_name: string, _data: object) => {},
		io: { on: () => {} },
		on: () => {},
		onAny: (receive: (name: string, data: object) => void) => {
			end.receive = receive;
		},
		emit: (name: string, { room }: { room: string }) =>
			end.sent.push(`${name} ${room}`),
	};
	return end;
});
vi.mock("socket.io-client", () => ({ io: () => socket }));
// Waits for dynamic imports under way, so that a client loaded in that manner has its receiver
// before the first test.
beforeAll(() => vi.dynamicImportSettled());

/**
 * Empties the list while reading it: an expectation sees just what was sent since the previous
 * call.
 */
const sent = () => socket.sent.splice(0);

/** What the elements did, in order. */
let calls: string[] = [];

/** What the mixins need of an element. */
class Host {
	season?: Season | undefined;
	tournament?: Tournament | undefined;
	/**
	 * `declare` creates no field. An ordinary one would be undefined on the instance and hide a
	 * method of that name on the prototype.
	 */
	declare attached: () => void;
	declare seasonChange: () => void;
	declare tournamentChange: () => void;
	#stops: (() => void)[] = [];

	constructor(readonly name = "host") {}
	render() {
		calls.push(`draw ${this.name}`);
	}
	whileAttached(stop: () => void) {
		this.#stops.push(stop);
		return this;
	}
	listen(
		source: LiveSocket,
		names: keyof SocketMessages,
		callback: () => void,
	) {
		// One string may name several events, as the fantasy mixin's does; each gets its own
		// removal for `detached`.
		for (const name of names.split(" ") as (keyof SocketMessages)[]) {
			source.on(name, callback);
			this.whileAttached(() => source.off(name, callback));
		}
		return this;
	}
	detached() {
		for (const stop of this.#stops.splice(0)) stop();
	}
}

@mixin(liveResultsListener)
class Live extends Host {
	onLive({ realMatches, removedEvents }: MatchUpdate) {
		// In the text below, a score of [1, 0] turns into "1,0" and removed events [5] into "5".
		const score = realMatches?.[0]?.score ?? removedEvents;
		calls.push(`${this.name} ${score}`);
	}
}

@mixin(fantasyListener)
class Fantasy extends Host {}

function attach<H extends Host>(host: H, fields: Partial<Host> = {}): H {
	// The fields come first, because the mixins read season and tournament at the moment of
	// attachment.
	Object.assign(host, fields).attached();
	return host;
}

beforeEach(() => {
	vi.useFakeTimers();
	calls = [];
	socket.sent = [];
	return () => {
		// Lets rooms that wait to be left go while time is still faked, so that none is carried
		// into the next test.
		vi.runAllTimers();
		vi.useRealTimers();
	};
});

test("a message is in the records, once, before the first element hears it", async () => {
	const merges = vi.fn();
	const match = RealMatch.create({ id: 1, score: [0, 0] });
	const stop = match.subscribe(merges);
	// Forgets any call that subscribing itself made; the count below is then of the message alone.
	merges.mockClear();
	await RealMatch.load({ season_id: 7 });
	server.requests.length = 0;
	const hosts = [attach(new Live("a")), attach(new Live("b"))];

	socket.receive("matches:live", { realMatches: [{ id: 1, score: [1, 0] }] });
	expect(calls).toEqual(["a 1,0", "draw a", "b 1,0", "draw b"]);
	expect(merges).toHaveBeenCalledOnce();
	await RealMatch.load({ season_id: 7 });
	// The message made the loaded list outdated, so the same load goes to the server again.
	expect(server.requests).toHaveLength(1);

	emitter.emit("socket:reload");
	await RealMatch.load({ season_id: 7 });
	expect(server.requests).toHaveLength(2);

	calls = [];
	hosts[0]?.detached();
	socket.receive("matches:live", { removedEvents: [5] });
	expect(calls).toEqual(["b 5", "draw b"]);
	hosts[1]?.detached();
	// Hosts with neither season nor tournament hear the updates but join no room.
	expect(sent()).toEqual([]);
	stop();
});

test.each<[string, () => unknown]>([
	["news of matches came", () => socket.receive("matches:live", {})],
	["news of entries came", () => socket.receive("fantasy:live", {})],
	["a room was left", () => emitter.emit("socket:left", { at: Date.now() })],
])("what was loaded before %s is asked for again", async (_, tell) => {
	// Gives the number of requests that the same three loads cause: 0 when all are answered from
	// what is there, 3 when none is.
	const ask = async () => {
		server.requests.length = 0;
		const what = { before: "news" };
		await Promise.all([
			FantasyTeam.load(what),
			RealMatch.load(what),
			Tournament.load(what),
		]);
		return server.requests.length;
	};
	await ask();
	// The faked clock stands still by itself. One millisecond puts the loads before the news.
	vi.setSystemTime(Date.now() + 1);
	expect(await ask()).toBe(0);
	tell();
	expect(await ask()).toBe(3);
	// By now this is the next page.
	emitter.emit("socket:left", { at: Date.now() });
	// These loads were made in the very millisecond that `at` names, so they aren't older than the
	// leaving and stay valid.
	expect(await ask()).toBe(0);
});

test("an element that fails is drawn, and keeps the news from no other", () => {
	const error = vi.spyOn(console, "error").mockImplementation(() => {});
	const hosts = [attach(new Live("a")), attach(new Live("b"))];
	vi.spyOn(hosts[0] as Live, "onLive").mockImplementation(() => {
		throw new Error("broken");
	});
	socket.receive("matches:live", { removedEvents: [5] });
	// "a" has no entry of its own, as its `onLive` threw, but it is drawn from the `finally`
	// block.
	expect(calls).toEqual(["draw a", "b 5", "draw b"]);
	expect(error).toHaveBeenCalledOnce();
	error.mockRestore();
	for (const host of hosts) host.detached();
});

test("a season's room is held from attachment to detachment, by all its elements together", () => {
	const host = new Live();
	host.season = Season.instance(7);
	host.seasonChange();
	// A change before attachment joins nothing, since the mixin has no rooms for the host yet.
	expect(sent()).toEqual([]);
	host.attached();
	const other = attach(new Live(), { season: Season.instance(7) });
	expect(sent()).toEqual(["join live-results#7"]);

	host.season = Season.instance(8);
	host.seasonChange();
	other.season = undefined;
	other.seasonChange();
	vi.advanceTimersByTime(1000);
	// Joining is immediate, while leaving waits a second. Room 7 goes once both hosts have let go
	// of it.
	expect(sent()).toEqual(["join live-results#8", "leave live-results#7"]);

	host.detached();
	other.detached();
	host.seasonChange();
	vi.advanceTimersByTime(1000);
	expect(sent()).toEqual(["leave live-results#8"]);
});

test("a tournament's rooms follow the seasons of its match collection", () => {
	const tournament = Tournament.create({ id: 1 });
	const host = attach(new Live(), { tournament });
	expect(sent()).toEqual([]);

	Tournament.instance(1, { matchCollectionId: 5 });
	// The collection is known by its id, but its seasons aren't, so there is nothing to join yet.
	expect(sent()).toEqual([]);
	MatchCollection.instance(5, { seasonIds: [1, 2] });
	expect(sent()).toEqual(["join live-results#1", "join live-results#2"]);
	// An empty list of seasons is passed over and rooms 1 and 2 stay held. The renamings after it
	// subscribe to the collection anew, which must not join a room twice.
	MatchCollection.instance(5, { seasonIds: [] });
	for (const name of ["a", "b"]) Tournament.instance(1, { name });
	MatchCollection.instance(5, { seasonIds: [2, 3] });
	vi.advanceTimersByTime(1000);
	// From [1, 2] to [2, 3]: room 2 is held throughout and so isn't mentioned.
	expect(sent()).toEqual(["join live-results#3", "leave live-results#1"]);

	host.tournament = undefined;
	host.tournamentChange();
	// The host no longer follows this tournament, so season 4 must not be joined.
	MatchCollection.instance(5, { seasonIds: [4] });
	vi.advanceTimersByTime(1000);
	expect(sent()).toEqual(["leave live-results#2", "leave live-results#3"]);
	host.detached();
});

test("entries are followed in the tournament's room", () => {
	const tournament = Tournament.create({ id: 2 });
	const hosts = ["a", "b"].map((name) =>
		attach(new Fantasy(name), { tournament }),
	);
	expect(sent()).toEqual(["join fantasy#2"]);
	socket.receive("fantasy:participate", {
		tournament: { id: 2, fantasyTeamsCount: 5 },
	});
	expect(tournament.fantasyTeamsCount).toBe(5);
	expect(calls).toEqual(["draw a", "draw b"]);
	for (const host of hosts) host.detached();
	socket.receive("fantasy:live", {});
	vi.advanceTimersByTime(1000);
	// Still the two drawings from before: a detached host ignores the later message.
	expect(calls).toHaveLength(2);
	expect(sent()).toEqual(["leave fantasy#2"]);
});
