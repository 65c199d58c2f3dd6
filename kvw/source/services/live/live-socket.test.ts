/*
 * Tests the live connection with a real Socket.IO server and client on this machine. `heard`
 * collects what reaches the server, across reconnections too, and the page's side is observed
 * through `emitter`. Only the date and timeouts are faked: a break of minutes passes at once,
 * while the network works in real time, for which `until` and `pause` wait. A test therefore moves
 * the clock by hand first and then waits for the messages to arrive. Server, client and
 * `LiveSocket` are new for each test.
 */
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { Server } from "socket.io";
import { io, type Socket } from "socket.io-client";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { config } from "../config";
import emitter from "../emitter";
import { learnServerTime } from "../network/server-time";
import { LiveSocket } from "./live-socket";

let server: Server;
let client: Socket;
let live: LiveSocket;
/** What the server has heard, as [event, data]. */
let heard: [string, Record<string, unknown>][];

/**
 * Events with their rooms, such as "join a". One without a room, such as "user", loses the
 * trailing space.
 */
const events = () =>
	heard.map(([name, { room }]) => [name, room].join(" ").trim());

/** Lets the network do its work until the condition holds: its own time is real, the timers' isn't. */
const until = async (holds: () => boolean) => {
	// `performance.now` and `setImmediate` aren't faked, so the limit of two seconds is real and
	// the loop gives way to network events.
	const end = performance.now() + 2000;
	while (!holds() && performance.now() < end)
		await new Promise((resolve) => setImmediate(resolve));
	expect(holds()).toBe(true);
};

/**
 * Real waiting time for showing that something does not arrive. It has to stay below the two
 * seconds of `until`.
 */
const pause = (milliseconds: number) => {
	const end = performance.now() + milliseconds;
	return until(() => performance.now() > end);
};

/** Cuts the connection; it is back after the given time. */
async function cut(milliseconds: number) {
	// What is heard from here on belongs to the new connection, so a test can count from index 0.
	heard = [];
	// Closes the transport beneath the client. `client.disconnect()` would count as intended, and
	// the client wouldn't come back by itself.
	client.io.engine.close();
	vi.setSystemTime(Date.now() + milliseconds);
	// Fires the client's reconnection delay, which is faked as well. The clock thus moves two
	// seconds further than asked for.
	vi.advanceTimersByTime(2000);
	await until(() => client.connected);
}

beforeEach(async () => {
	// Faking more, `setImmediate` for instance, would bring `until` to a halt.
	vi.useFakeTimers({ toFake: ["Date", "setTimeout", "clearTimeout"] });
	config.whiteLabel = "kelvane";
	config.token = undefined;
	heard = [];
	const http = createServer().listen(0);
	server = new Server(http);
	server.on("connection", (socket) => {
		socket.onAny((name, data) => heard.push([name, data]));
	});
	const { port } = http.address() as AddressInfo;
	client = io(`http://localhost:${port}`, { transports: ["websocket"] });
	live = new LiveSocket().use(client);
});

afterEach(async () => {
	// The client goes first: one that loses its server would try to connect again.
	client.disconnect();
	await server.close();
	vi.useRealTimers();
});

test("the server hears who we are and, after a break, each held room once", async () => {
	live.joinRoom("fantasy#7");
	// The room was asked for before there was a connection; the server hears of it after "user",
	// which makes two messages.
	await until(() => heard.length === 2);
	expect(heard[0]).toEqual(["user", { whiteLabel: "kelvane" }]);
	live.joinRoom("fantasy#7");
	live.joinRoom("live-results#3");
	live.joinRoom("chat/kelvane/1");
	// The leave is still waiting, as the faked second doesn't pass, so the list below has the join
	// without a leave.
	live.leaveRoom("chat/kelvane/1");
	await pause(50);
	expect(events()).toEqual([
		"user",
		"join fantasy#7",
		"join live-results#3",
		"join chat/kelvane/1",
	]);

	const at = Date.now();
	await cut(5000);
	// Within the second of its last leave, which the server no longer needs.
	live.joinRoom("chat/kelvane/1");
	await pause(50);
	const back = [
		"user",
		"join fantasy#7",
		"join live-results#3",
		"join chat/kelvane/1",
	];
	expect(events()).toEqual(back);
	vi.advanceTimersByTime(1000);
	await until(() => heard.length === 5);
	expect(heard[4]?.[0]).toBe("live:replay");
	// The replay starts no later than the moment before the break, so that nothing falls between.
	expect(heard[4]?.[1].at).toBeLessThanOrEqual(at);
});

test("two breaks in a row lose nothing, and the server hears its own time", async () => {
	await until(() => client.connected);
	const at = Date.now();
	await cut(5000);
	// The second break comes before the second after which a replay is asked for has passed. The
	// one request that follows must reach back to before the first break.
	await cut(5000);
	const HOUR = 3_600_000;
	// Makes the server's clock an hour ahead of the device's; the replay's time is expected in the
	// server's terms, `at + HOUR`.
	learnServerTime(Date.now() + HOUR, Date.now());
	vi.advanceTimersByTime(1000);
	await until(() => events().includes("live:replay"));
	// Sets the difference back to zero, because it outlasts this test.
	learnServerTime(Date.now(), Date.now());
	const replays = heard.filter(([name]) => name === "live:replay");
	expect(replays).toEqual([["live:replay", { at: at + HOUR }]]);
});

test("a break in which the missed news get lost asks for them again", async () => {
	await until(() => client.connected);
	const at = Date.now();
	const replays = () => heard.filter(([name]) => name === "live:replay");
	// No news follow the first replay, so after the second break the request must still start at
	// the old time.
	for (const _ of [1, 2]) {
		await cut(5000);
		vi.advanceTimersByTime(1000);
		await until(() => replays().length === 1);
		expect(replays()[0]?.[1].at).toBeLessThanOrEqual(at);
	}
});

test("a heartbeat that was read after the device had slept hides no news", async () => {
	await until(() => client.connected);
	const at = Date.now();
	const ping = vi.fn();
	client.io.on("ping", ping);
	vi.setSystemTime(at + 60_000);
	const [connection] = Object.values(Reflect.get(server.engine, "clients"));
	// Sends a heartbeat by hand. The client reads it when its clock is already a minute on, and
	// that minute must not count as covered.
	Reflect.get(Object(connection), "sendPacket").call(connection, "ping");
	await until(() => ping.mock.calls.length > 0);
	await cut(0);
	vi.advanceTimersByTime(1000);
	await until(() => events().includes("live:replay"));
	expect(heard.at(-1)?.[1].at).toBeLessThanOrEqual(at);
});

test.each([
	{ minutes: 7.8, replays: 1, reloads: 0 },
	{ minutes: 10, replays: 0, reloads: 1 },
	// The device's clock was put back meanwhile.
	{ minutes: -60, replays: 0, reloads: 1 },
])(
	"after $minutes minutes away: $replays replays, $reloads reloads",
	async ({ minutes, replays, reloads }) => {
		const reload = vi.fn();
		emitter.on("socket:reload", reload);
		await until(() => client.connected);
		await cut(minutes * 60_000);
		vi.advanceTimersByTime(1000);
		// Leaves time for a replay that shouldn't come to show up.
		await pause(50);
		emitter.off("socket:reload", reload);
		expect(events().filter((name) => name === "live:replay")).toHaveLength(
			replays,
		);
		// With `reloads` 0 the expected list is empty; with 1 it holds one call with its single
		// argument.
		expect(reload.mock.calls).toEqual(Array(reloads).fill([{ timeout: true }]));
	},
);

test("a room is left a second after its last holder, unless it is held again", async () => {
	await until(() => heard.length === 1);
	// Leaving a room that nobody holds sends nothing.
	live.leaveRoom("never joined");
	live.joinRoom("a");
	live.joinRoom("a");
	live.joinRoom("b");
	live.leaveRoom("a");
	live.leaveRoom("b");
	vi.advanceTimersByTime(1000);
	await until(() => events().includes("leave b"));
	live.leaveRoom("a");
	// Held again within the second: the server hears neither a leave nor another join for "a",
	// which had one holder left until then.
	live.joinRoom("a");
	vi.advanceTimersByTime(1000);
	await pause(50);
	expect(events()).toEqual(["user", "join a", "join b", "leave b"]);
});

test("the page hears that it has left rooms, also when a new connection knows nothing of them", async () => {
	const left = vi.fn();
	emitter.on("socket:left", left);
	live.joinRoom("before the first connection");
	live.leaveRoom("before the first connection");
	await until(() => heard.length === 1);
	// The server never heard of this room, yet the page is told that it was left as soon as the
	// connection stands.
	expect(left).toHaveBeenCalledTimes(1);

	live.joinRoom("a");
	live.leaveRoom("a");
	live.joinRoom("a");
	vi.advanceTimersByTime(1000);
	// Still one: the room was taken up again before its second was over.
	expect(left).toHaveBeenCalledTimes(1);
	live.leaveRoom("a");
	vi.advanceTimersByTime(1000);
	expect(left).toHaveBeenCalledTimes(2);
	emitter.off("socket:left", left);
});

test("who was away when the session ended hears of the return once it is renewed", async () => {
	const told = vi.fn();
	emitter.on("socket:return", told);
	await until(() => client.connected);
	// The middle part carries the session's data, with `exp` in seconds. It ends 30 seconds from
	// now, during the break of 60.
	config.token = `.${btoa(JSON.stringify({ id: 5, exp: Date.now() / 1000 + 30 }))}.`;
	await cut(60_000);
	vi.advanceTimersByTime(1000);
	expect(told).not.toHaveBeenCalled();
	config.token = `.${btoa(JSON.stringify({ id: 5 }))}.`;
	emitter.emit("token:adopted");
	// Adopting a token a second time must not announce the same return again.
	emitter.emit("token:adopted");
	emitter.off("socket:return", told);
	expect(told).toHaveBeenCalledTimes(1);
});

test("a sign-in without a reload is told to the server", async () => {
	await until(() => heard.length === 1);
	config.token = "new";
	emitter.emit("token:adopted");
	await until(() => heard.length === 2);
	expect(heard[1]).toEqual(["user", { token: "new", whiteLabel: "kelvane" }]);
});

test("a connection that the server ended is opened again, by each page at a moment of its own", async () => {
	await until(() => heard.length === 1);
	vi.spyOn(Math, "random").mockReturnValue(0.5);
	server.disconnectSockets();
	await until(() => !client.connected);
	// With the random number held at 0.5 the wait is exactly 6000 milliseconds: nothing happens at
	// 5999, and one more starts the connection.
	vi.advanceTimersByTime(5999);
	expect(client.active).toBe(false);
	vi.advanceTimersByTime(1);
	vi.mocked(Math.random).mockRestore();
	await until(() => heard.length === 2);
});

test("news reach every listener but those taken off, whatever one of them does", async () => {
	const error = vi.spyOn(console, "error").mockImplementation(() => {});
	const [kept, removed] = [vi.fn(), vi.fn()];
	live.on("matches:live", removed).on("matches:live", () => {
		throw new Error("broken element");
	});
	// `kept` is added after the listener that throws, so it is reached only if the error is caught
	// for each listener separately.
	live.on("matches:live", kept).off("matches:live", removed);
	await until(() => heard.length === 1);
	server.emit("matches:live", { realMatches: [] });
	await until(() => kept.mock.calls.length === 1);
	expect(kept).toHaveBeenCalledWith({ realMatches: [] });
	expect(removed).not.toHaveBeenCalled();
	expect(error).toHaveBeenCalledOnce();
	error.mockRestore();
});
