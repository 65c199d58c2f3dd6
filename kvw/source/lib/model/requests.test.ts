/*
 * Runs record classes against a fake server and checks what they send, what they keep and how they
 * take the answers. A test sets `server.reply`, calls a class or record, then looks at
 * `server.requests`, the outcome and the records. The hook before each test resets the requests,
 * the reply, the token and two read caches, but not the records or the payments still open. Tests
 * therefore keep apart through ids and stakes of their own, and one that reuses another's may meet
 * what that one left. Many lines count requests or take the last one, so the order of calls
 * matters.
 */
import "./testing";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { config } from "../../services/config";
import http from "../../services/http";
import { failureKey } from "../../services/network/failure";
import { RecentList } from "../../services/page/recent-list";
import {
	endpoint,
	forgetFailures,
	intentionOf,
	mayBePaid,
	model,
	pending,
	Resource,
} from ".";
import { type Sent, server } from "./testing";

/**
 * Unpaid class of the game API; its reads, saves and deletions carry no uuid.
 */
@model()
@endpoint("test_teams")
class TestTeam extends Resource {
	/**
	 * `declare` emits no class field. A plain field could be defined anew after the base
	 * constructor has run, and so reset to undefined what that had set.
	 */
	declare name: string;
	declare score: number;
	/**
	 * Has no setter, so an answer that brings a `rank` can't change it: the save test gets rank 3,
	 * still reads 1 and expects one warning.
	 */
	get rank(): number {
		return 1;
	}
}

/**
 * Lives under another root, so its requests go to the host wallet.test. That lets the cache test
 * show that a change in one API leaves the kept reads of the other.
 */
@model()
@endpoint("test_accounts", { root: config.paymentUrl })
class TestAccount extends Resource<WalletRecords> {
	declare balance: number;
}

/**
 * `isPaid` makes its saves, posts and deletions carry a uuid, which a repeated attempt uses again
 * while the outcome of the earlier one is open.
 */
@model()
@endpoint("test_slips", { isPaid: true })
class TestSlip extends Resource {
	declare stake: number;
}

/**
 * Paid, with two refinements: `purpose` separates new entries by tournament, and the common action
 * "share" counts as one purpose whichever record it starts from.
 */
@model()
@endpoint("test_entries", {
	isPaid: true,
	purpose: ({ tournamentId }) => tournamentId,
	commonActions: ["share"],
})
class TestEntry extends Resource {}

/**
 * Merges the classes into the global interfaces for the type checker alone; nothing is registered
 * at run time. TestAccount belongs in WalletRecords, the interface its class hands to Resource.
 */
declare global {
	interface GameRecords {
		TestEntry: TestEntry;
		TestTeam: TestTeam;
		TestSlip: TestSlip;
	}
	interface WalletRecords {
		TestAccount: TestAccount;
	}
}

const GAME = "http://game.test/test_teams";
const lines = () =>
	server.requests.map(({ method, url }) => `${method} ${url}`);
/**
 * Switches the user within a test. Only the middle part carries the payload, and btoa throws on
 * characters beyond Latin-1.
 */
const token = (payload: object) =>
	`e30=.${btoa(JSON.stringify(payload))}.signature`;

/** Holds the answers back until the test gives them, in whatever order. */
function holdAnswers() {
	// The place in this list is the order in which requests reached the server, so `answers[1]`
	// answers the second one. A request stays open until its function is called.
	const answers: ((answer: object) => void)[] = [];
	server.reply = () => new Promise((resolve) => answers.push(resolve));
	return answers;
}

// Kept reads have to go, because a read answered from the cache sends nothing and would upset the
// request counts of the next test.
beforeEach(() => {
	server.requests = [];
	server.reply = () => ({});
	config.token = undefined;
	TestTeam.clearHTTPCache();
	TestAccount.clearHTTPCache();
});

// Runs after a failed test too. With fake timers left on, the real waits of later tests would
// never end.
afterEach(() => {
	vi.useRealTimers();
});

test("addresses hold the resource, a stored id and the action", async () => {
	const team = TestTeam.create({ id: 7 });
	const unsaved = TestTeam.create();
	// An action equal to the id isn't repeated: "7" on record 7 gives "/7". Dots are escaped
	// twice, since URL parsers treat "%2E%2E" just like ".." and would climb a level; "%252E%252E"
	// stays an ordinary segment. A slash in an id is escaped, one in an action separates segments.
	const cases: [string, string][] = [
		[team.url(), "/7"],
		[team.url("7"), "/7"],
		[team.url("@me"), "/7/@me"],
		[team.url("relevant/predictions"), "/7/relevant/predictions"],
		[team.url("a?b c"), "/7/a%3Fb%20c"],
		[TestTeam.create({ id: "../users/5" }).url(), "/%252E%252E%2Fusers%2F5"],
		[team.url("../.."), "/7/%252E%252E/%252E%252E"],
		[unsaved.url(), ""],
	];
	for (const [url, path] of cases) expect(url).toBe(GAME + path);
	// Banners and documents have a field of this name.
	expect(TestTeam.create({ id: 8, url: "/a" }).toJSON()).toEqual({
		id: 8,
		url: "/a",
	});

	// Lists repeat their name with "[]", undefined values are left out and `$reload` steers the
	// cache without entering the address. The "?" stays even when no parameter follows.
	await TestTeam.load({ ids: [1, 2], name: "R&B", none: undefined });
	await TestTeam.load("@me", { $reload: true });
	expect(lines()).toEqual([
		`GET ${GAME}?ids[]=1&ids[]=2&name=R%26B`,
		`GET ${GAME}/@me?`,
	]);
	expect(server.requests[0]?.headers.get("Authorization")).toMatch(
		/^Bearer kelvane \S+$/,
	);
});

test("identical reads of one user share one request and its records", async () => {
	server.reply = () => ({ testTeams: [{ id: 1, name: "A" }], total: 3 });
	const reads = [TestTeam.load({ a: 1, b: 2 }), TestTeam.load({ a: 1, b: 2 })];
	// Counts calls, not requests: two reads wait here for the one request that is sent.
	expect(pending).toHaveLength(2);
	const [first, second] = await Promise.all(reads);
	expect(pending).toHaveLength(0);
	expect(server.requests).toHaveLength(1);
	expect(first?.testTeams?.[0]).toBe(TestTeam.instance(1));
	expect(second?.testTeams).toBe(first?.testTeams);
	expect(first?.total).toBe(3);

	// What has come since isn't undone by the kept answer.
	TestTeam.create({ id: 1, name: "B" });
	// Answered from the cache without applying the old answer again; otherwise the name would go
	// back from "B" to "A".
	await TestTeam.load({ a: 1, b: 2 });
	expect(TestTeam.instance(1).name).toBe("B");

	// The order of parameters counts. The four requests are the shared first one, this one, the
	// one for user 5 and the one with `$reload`; the last read is served by the answer to that
	// reload.
	await TestTeam.load({ b: 2, a: 1 });
	config.token = token({ id: 5 });
	await TestTeam.load({ a: 1, b: 2 });
	await TestTeam.load({ a: 1, b: 2, $reload: true });
	await TestTeam.load({ a: 1, b: 2 });
	expect(server.requests).toHaveLength(4);
});

test("a failed read is shared for a second, or until somebody tries again", async () => {
	// Must precede the first read, so that the failure's age is measured on the fake clock. At 500
	// ms the same error object comes back; at 1500 ms a second request goes out, and
	// `forgetFailures` permits the third at once.
	vi.useFakeTimers();
	server.reply = () => Response.json({ error: "team.closed" }, { status: 422 });
	const read = () => TestTeam.load(5).catch((error: unknown) => error);
	const first = await read();
	expect(first).toMatchObject({ error: "team.closed" });
	vi.advanceTimersByTime(500);
	expect(await read()).toBe(first);
	vi.advanceTimersByTime(1000);
	await read();
	expect(server.requests).toHaveLength(2);
	forgetFailures();
	await read();
	expect(server.requests).toHaveLength(3);
});

test("a new read is shared by all who ask for it at once, and by no later one", async () => {
	const answers = holdAnswers();
	const reload = () => TestTeam.load({ $reload: true });
	const reads = [reload(), reload(), TestTeam.load()];
	// The pause ends what counts as "at once". The first three reads share request 0; the later
	// reload sends request 1 although request 0 is still unanswered, and the plain read after it
	// joins the newer one.
	await new Promise((resolve) => setTimeout(resolve, 5));
	// Something may have changed since the first was sent.
	reads.push(reload(), TestTeam.load());
	expect(server.requests).toHaveLength(2);
	answers.forEach((answer, place) => {
		answer({ total: place });
	});
	const totals = (await Promise.all(reads)).map(({ total }) => total);
	expect(totals).toEqual([0, 0, 0, 1, 1]);
});

test("a read with the time is a new one, and takes the place of the one before", async () => {
	const answers = holdAnswers();
	const read = async (params: object) => {
		const answer = TestTeam.load({ a: 1, ...params });
		// Relies on the request reaching the server in the same turn as `load`. A read served from
		// the cache leaves the list empty, and then nothing is called.
		answers.splice(0)[0]?.({ total: server.requests.length });
		return (await answer).total;
	};
	expect(await read({ x: 1000 })).toBe(1);
	expect(await read({ x: 2000 })).toBe(2);
	expect(await read({})).toBe(2);
	expect(lines()).toEqual([`GET ${GAME}?a=1&x=1000`, `GET ${GAME}?a=1&x=2000`]);
	// The kept address lacks `x`, although it was sent. That is why the read without `x` got total
	// 2, and why just one entry is left of two requests.
	expect(TestTeam.purge()).toEqual([`${GAME}?a=1|`]);
});

/**
 * The answer begins with status 200 and fails as its body is read. Each call makes a new stream,
 * as a body can be read only once.
 */
const brokenOff = () =>
	new ReadableStream({
		start: (body) => body.error(new TypeError("terminated")),
	});

test.each([
	["a web page", () => "<!doctype html><h1>Welcome</h1>"],
	["half an answer", () => '{"testTeams":[{"id":1'],
	["a lone text", () => '"busy"'],
	["broken off", brokenOff],
])("a successful answer that is %s counts as a failure", async (_, body) => {
	// Lets the test step past the second for which a failed read is shared, before it loads again
	// at the end.
	vi.useFakeTimers();
	server.reply = () => new Response(body());
	const team = TestTeam.create({ id: 20 });
	await expect(TestTeam.load()).rejects.toThrow();
	await expect(team.save()).rejects.toThrow();
	await expect(team.post("confirm")).rejects.toThrow();
	await expect(team.destroy()).rejects.toThrow();
	// The failed deletion has left the record in place.
	expect(TestTeam.all).toContain(team);

	vi.advanceTimersByTime(1000);
	server.reply = () => ({ total: 1 });
	expect(await TestTeam.load()).toEqual({ total: 1 });
});

test("an empty answer says that something is done, but is nothing to read", async () => {
	// Without a body, a post or a save resolves to an empty object, while a read rejects.
	// `$reload` keeps the 204 round from being handed the failure of the 200 round.
	for (const status of [200, 204]) {
		server.reply = () => new Response(null, { status });
		expect(await TestTeam.post("confirm")).toEqual({});
		expect(await TestTeam.create({ id: 21 }).save()).toEqual({});
		await expect(TestTeam.load({ $reload: true })).rejects.toThrow();
	}
	server.reply = () =>
		new Response("<html>", { status: 503, statusText: "Service Unavailable" });
	await expect(TestTeam.load({ $reload: true })).rejects.toThrow(
		/^503 \(Service Unavailable\)$/,
	);
});

const noAnswer = () => Promise.reject(new TypeError("Failed to fetch"));
/**
 * Names the slip with an id. An answer with an empty `testSlip` or another record doesn't count as
 * acceptance.
 */
const accepted = () => ({ testSlip: { id: 23 } });
/**
 * Gives a function so that each request gets a new Response; a used body can't be read again.
 */
const json =
	(status: number, body: unknown = {}) =>
	() =>
		Response.json(body, { status });

/** Sends a slip, and gives its uuid and what is known of the attempt. */
async function sendSlip(reply: typeof server.reply, fields: object) {
	server.reply = reply;
	// Many a screen makes its record at the press.
	const outcome = await TestSlip.create(fields)
		.save({ round: 1 })
		.catch((error: unknown) => error);
	// Takes the last request sent by anyone. When two sends overlap, the uuid may be that of the
	// other one, so such a test must not rely on it for the overtaken send.
	const [{ body }] = server.requests.slice(-1) as [Sent];
	const { uuid } = body as { uuid: string };
	// `outcome` is either the answer or the error; both may carry what is known of the attempt.
	const { isChanged, isJoined } = intentionOf(outcome) ?? {};
	return { uuid, isUnsure: mayBePaid(outcome), isChanged, isJoined };
}

// Every answer in this table leaves open whether the payment went through, even those with status
// 200, since none of them shows a stored slip.
test.each<[string, typeof server.reply]>([
	["none", noAnswer],
	["a web page", () => new Response("<h1>Welcome</h1>")],
	["an empty text", () => new Response("")],
	["204", () => new Response(null, { status: 204 })],
	["{}", json(200)],
	["[]", json(200, [])],
	["null", json(200, null)],
	["an empty record", json(200, { testSlip: {} })],
	["another record", json(200, { testTeam: { id: 1 } })],
	["408", json(408)],
	["500", json(500, { error: "server.failed" })],
	["504", json(504)],
])(
	"a paid request whose answer is %s may be paid, and the next one keeps its uuid until one is accepted or refused",
	async (_, unsure) => {
		const send = (reply: typeof server.reply, stake = 10) =>
			sendSlip(reply, { stake });
		const { uuid, isUnsure } = await send(unsure);
		expect([uuid, isUnsure]).toEqual([
			expect.stringMatching(/^[\da-f-]{36}$/),
			true,
		]);
		// The stake went from 10 to 20, yet the uuid stays: a changed order takes over the open
		// attempt and is marked as changed.
		expect(await send(noAnswer, 20)).toMatchObject({ uuid, isChanged: true });
		// Who is turned away for another reason hears nothing of the attempts before.
		for (const status of [401, 403, 429])
			expect(await send(json(status))).toMatchObject({ uuid, isUnsure: true });
		// A 422 settles the matter: it still goes out with the old uuid, but nothing is in doubt
		// afterwards, so the next send starts a new one.
		expect(await send(json(422))).toMatchObject({ uuid, isUnsure: false });

		const second = await send(accepted);
		expect(second.uuid).not.toBe(uuid);
		const third = await send(noAnswer);
		expect(third.uuid).not.toBe(second.uuid);
		// Open payments belong to a user. User 5 gets another uuid, and without the token the
		// third one is found again, also for stake 20.
		config.token = token({ id: 5 });
		expect((await send(accepted)).uuid).not.toBe(third.uuid);
		config.token = undefined;
		expect((await send(accepted, 20)).uuid).toBe(third.uuid);
	},
);

test("whoever is turned away at the first attempt has paid nothing, also if a web page says so", async () => {
	const replies = [401, 403, 429].flatMap((status) => [
		json(status),
		() => new Response("<h1>No</h1>", { status }),
	]);
	const uuids = new Set<string>();
	// Six refusals must give six uuids. Had one of them left its payment open, the next send would
	// have reused its uuid and the set would be smaller.
	for (const reply of replies) {
		const { isUnsure, uuid } = await sendSlip(reply, { stake: 30 });
		expect(isUnsure).toBe(false);
		uuids.add(uuid);
	}
	expect(uuids.size).toBe(replies.length);
});

test("an order in other words is the same one: fields in any order, emptied again, with blanks", async () => {
	const bank = { name: "Harbour", address: { city: "Oslo", street: "Quay" } };
	const first = { stake: 40, bank, iban: "NO93 8601" };
	// Equals `first` once key order is ignored at both levels, blanks are dropped from the text
	// and the empty `swift` counts as absent. Only `swift: "X"` makes it another order.
	const again = {
		swift: "",
		iban: "NO938601 ",
		bank: { address: { street: "Quay", city: "Oslo" }, name: "Harbour" },
		stake: 40,
	};
	await sendSlip(noAnswer, first);
	expect(await sendSlip(noAnswer, again)).toMatchObject({ isChanged: false });
	const changed = await sendSlip(accepted, { ...again, swift: "X" });
	expect(changed.isChanged).toBe(true);
});

test("what another tab got an answer to stays open for whoever got none", async () => {
	let lose = () => {};
	// Not awaited: this request has to be with the server before the next `sendSlip` replaces
	// `server.reply`. The accepted one then closes the payment under the same uuid, and the late
	// loss opens it again for a third send.
	const lost = sendSlip(
		() =>
			new Promise((_, reject) => {
				lose = () => reject(new TypeError("Failed to fetch"));
			}),
		{ stake: 50 },
	);
	const { uuid } = await sendSlip(accepted, { stake: 50 });
	lose();
	expect((await lost).isUnsure).toBe(true);
	expect((await sendSlip(accepted, { stake: 50 })).uuid).toBe(uuid);
});

test("a page repeats its own payment before those of other tabs", async () => {
	// A second list of the same name plays the other tab, as it works on the same stored payments.
	const shared = new RecentList<{ purpose: string; uuid: string }>("payments");
	const slip = { stake: 60 };
	const { uuid } = await sendSlip(noAnswer, slip);
	const purpose = shared.items.find((one) => one.uuid === uuid)?.purpose ?? "";
	// The other tab gets its answer, and none to the next payment.
	shared.remove((one) => one.uuid === uuid);
	// Now the shared list holds "other" for this purpose, while the page still remembers its own
	// uuid. Sends use the own one until it is accepted, then "other", then a new one.
	shared.put({ purpose, uuid: "other" }, () => false);
	expect((await sendSlip(noAnswer, slip)).uuid).toBe(uuid);
	expect((await sendSlip(accepted, slip)).uuid).toBe(uuid);
	expect((await sendSlip(accepted, slip)).uuid).toBe("other");
	expect((await sendSlip(accepted, slip)).uuid).not.toBe("other");
});

test("an answer may be about what another tab has sent, before it or since", async () => {
	const shared = new RecentList<{ order: string; uuid: string }>("payments");
	let sent = "";
	const isOurs = ({ uuid }: { uuid: string }) => uuid === sent;
	// Each row gives what the other tab does and whether our outcome should show it. It is tried
	// at three moments: during an accepted request, during one that gets no answer, and between
	// two attempts.
	const cases: [string, () => void, boolean][] = [
		["nothing", () => {}, false],
		[
			"another order",
			() => {
				const [item] = shared.shared.filter(isOurs);
				if (item) shared.put({ ...item, order: "" }, isOurs);
			},
			true,
		],
		["an order that is answered", () => shared.remove(isOurs), true],
	];
	const slip = { stake: 70 };
	for (const [what, happens, isJoined] of cases) {
		const meanwhile = (reply: typeof server.reply) => (request: Sent) => {
			// Has to be set before `happens` runs, because `isOurs` finds the stored payment by
			// this uuid.
			sent = (request.body as { uuid: string }).uuid;
			happens();
			return reply(request);
		};
		// One flag stands for both `isJoined` and `isChanged`, and the name in front tells which
		// row failed.
		const expected = [what, isJoined, isJoined];
		const answered = await sendSlip(meanwhile(accepted), slip);
		expect([what, answered.isJoined, answered.isChanged]).toEqual(expected);

		await sendSlip(meanwhile(noAnswer), slip);
		const again = await sendSlip(accepted, slip);
		expect([again.uuid, again.isChanged]).toEqual([sent, isJoined]);

		sent = (await sendSlip(noAnswer, slip)).uuid;
		happens();
		const late = await sendSlip(accepted, slip);
		expect([late.uuid, late.isChanged]).toEqual([sent, isJoined]);
	}
});

test("what is deleted goes back once: until somebody has heard of it, it is the same deletion", async () => {
	const slip = TestSlip.create({ id: 61 });
	const remove = async (reply: typeof server.reply) => {
		server.reply = reply;
		const failure = await slip.destroy({ comment: "why" }).catch((it) => it);
		const [{ body }] = server.requests.slice(-1) as [Sent];
		expect(body).toMatchObject({ comment: "why" });
		return [(body as { uuid: string }).uuid, mayBePaid(failure)];
	};
	// The first uuid lasts through silence, 500 and 403, and the 403 doesn't lift the doubt left
	// by the earlier attempts. The 422 does, so the next deletion gets a second uuid. An empty
	// object with status 200 is enough to complete a deletion, unlike a paid save.
	const [first] = await remove(noAnswer);
	expect(await remove(json(500))).toEqual([first, true]);
	expect(await remove(json(403))).toEqual([first, true]);
	expect(await remove(json(422))).toEqual([first, false]);
	const [second] = await remove(noAnswer);
	expect(second).not.toBe(first);
	expect(TestSlip.all).toContain(slip);
	expect(await remove(json(200))).toEqual([second, false]);
	expect(TestSlip.all).not.toContain(slip);
});

test("what is bought may bring the uuid, which an open payment for the same overrules", async () => {
	const send = async (own: string) => {
		// The uuid stands both in the record and beside it in the body; an open payment replaces
		// both. "second" and "third" go out as "first", and once that is accepted "fourth" keeps
		// its own.
		const slip = TestSlip.create({ stake: 10, uuid: own });
		await slip.save({ uuid: own }).catch(() => {});
		const body = server.requests.at(-1)?.body as Record<string, unknown>;
		expect(body).toMatchObject({ testSlip: { uuid: body.uuid } });
		return body.uuid;
	};
	server.reply = noAnswer;
	expect(await send("first")).toBe("first");
	// The same was made anew, as on a page that was left and opened again.
	expect(await send("second")).toBe("first");
	server.reply = accepted;
	expect(await send("third")).toBe("first");
	expect(await send("fourth")).toBe("fourth");
});

test("each purpose has a uuid of its own, and each edit", async () => {
	const uuidOf = async (sending: Promise<unknown>) => {
		await sending.catch(() => {});
		const [{ body }] = server.requests.slice(-1) as [Sent];
		return (body as { uuid: string }).uuid;
	};
	const enter = (tournamentId: number) =>
		TestEntry.create({ tournamentId }).save();
	const stored = (id: number) => TestEntry.create({ id, tournamentId: 1 });
	server.reply = noAnswer;
	// Six purposes, told apart by tournament, by record id and by action. As nothing is answered,
	// all stay open, and the second pass must find the same six uuids.
	const purposes = [
		() => enter(1),
		() => enter(2),
		() => stored(7).post("confirm"),
		() => stored(8).post("confirm"),
		() => stored(7).save("confirm_again"),
		() => stored(7).post("share", { with: [1] }),
	];
	const uuids: string[] = [];
	// One after the other, since `uuidOf` reads the last request sent.
	for (const send of purposes) uuids.push(await uuidOf(send()));
	expect(new Set(uuids).size).toBe(purposes.length);
	for (const [place, send] of purposes.entries())
		expect(await uuidOf(send())).toBe(uuids[place]);
	// It may start from any record, and be about others.
	expect(await uuidOf(stored(8).post("share", { with: [2] }))).toBe(
		uuids.at(-1),
	);
	// Saving a stored record without an action is an edit, and gets a new uuid even if the edit
	// before it is unanswered. That makes 6 + 2 different ones.
	const edits = [
		await uuidOf(stored(7).save()),
		await uuidOf(stored(7).save()),
	];
	expect(new Set([...uuids, ...edits]).size).toBe(purposes.length + 2);
});

test("only what is paid for carries a uuid, whichever way it is sent", async () => {
	server.reply = accepted;
	await TestSlip.save({ bets: { exchange: { stake: 5 } } });
	await TestSlip.create({ id: 22 }).post("retry");
	await TestTeam.post("confirm", { id: 1 });
	const uuid = expect.any(String);
	// The last body shows that an unpaid class sends its fields alone.
	expect(server.requests.map(({ body }) => body)).toEqual([
		{ bets: { exchange: { stake: 5 } }, uuid },
		{ uuid },
		{ id: 1 },
	]);
});

test("records are saved under their name, anew or changed", async () => {
	const unsaved = TestTeam.create({ name: "New" });
	const stored = TestTeam.create({ id: 12, name: "Old" });
	await unsaved.save();
	await stored.save({ funds: 5 });
	await stored.save("favourite");
	await TestTeam.save({ id: 12 });
	await TestTeam.save("confirm", { id: 12 });
	// A stored id turns POST into PATCH. The unsaved record has an id as well, which travels in
	// the body but doesn't enter the address.
	expect(lines()).toEqual([
		`POST ${GAME}`,
		`PATCH ${GAME}/12`,
		`PATCH ${GAME}/12/favourite`,
		`PATCH ${GAME}/12`,
		`PATCH ${GAME}/confirm`,
	]);
	expect(server.requests.map(({ body }) => body).slice(0, 2)).toMatchObject([
		{ testTeam: { id: unsaved.id, name: "New" } },
		{ testTeam: { id: 12, name: "Old" }, funds: 5 },
	]);

	const form = new FormData();
	await TestTeam.save(form);
	// The sixth request, after the five above. The form goes out as it is and without a
	// Content-Type, because fetch itself must write that header with the boundary between the
	// parts.
	expect(server.requests[5]?.body).toBe(form);
	expect(server.requests[5]?.headers.has("Content-Type")).toBe(false);
});

test("a record is saved once at a time, and can be saved again after a failure", async () => {
	const team = TestTeam.create({ id: 13 });
	server.reply = () => Response.json({ error: "no" }, { status: 500 });
	const first = team.save();
	// Asked while the first save is still under way, so it is turned away at once. Awaiting
	// `first` beforehand would defeat the check.
	await expect(team.save()).rejects.toEqual({ message: "Please wait." });
	await expect(first).rejects.toMatchObject({ error: "no" });
	server.reply = () => ({ testTeam: { id: 13, name: "Saved", rank: 3 } });
	const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
	expect((await team.save()).testTeam).toBe(team);
	expect([team.name, team.rank]).toEqual(["Saved", 1]);
	expect(warn).toHaveBeenCalledTimes(1);
	warn.mockRestore();
});

test("what gets no answer ends, and can be asked again", async () => {
	vi.useFakeTimers();
	server.reply = () => new Promise(() => {});
	const team = TestTeam.create({ id: 5 });
	const attempts = [
		() => team.save(),
		() => team.load(),
		() => team.destroy(),
		() => http.get("/ping"),
		() => http.delete("/auth"),
	];
	// The handlers are attached before the clock moves, so no rejection goes unhandled when the
	// time limit strikes.
	const outcomes = attempts.map((send) => send().catch(failureKey));
	const uploading = vi.fn();
	// An upload may take longer than other requests: after 31 seconds it is still waiting while
	// the five attempts have ended.
	TestTeam.save(new FormData()).finally(uploading);
	await vi.advanceTimersByTimeAsync(31_000);
	expect(new Set(await Promise.all(outcomes))).toEqual(
		new Set(["failure.unanswered"]),
	);
	expect(uploading).not.toHaveBeenCalled();

	// Another second passes, so that the failed load is no longer shared and the next one really
	// asks.
	await vi.advanceTimersByTimeAsync(1000);
	server.reply = () => ({ testTeam: { id: 5, score: 3 } });
	await team.load();
	expect(team.score).toBe(3);
	await team.save();
});

test("a save and any deletion drop the cached reads of their API, a post and a failed save none", async () => {
	const read = () => Promise.all([TestTeam.load(), TestAccount.load()]);
	// Gives the hosts that had to be asked again: an empty list means that both reads were still
	// kept. It also fills the cache again for the next step.
	const fresh = async () => {
		server.requests = [];
		await read();
		return server.requests.map(({ url }) => new URL(url).host);
	};
	await read();
	await TestTeam.post("confirm");
	expect(await fresh()).toEqual([]);
	server.reply = ({ method }) =>
		method === "GET" ? {} : Response.json({}, { status: 500 });
	await TestTeam.save({}).catch(() => {});
	expect(await fresh()).toEqual([]);
	// It may have been carried out, or somebody else has been faster.
	await expect(TestTeam.destroy(7)).rejects.toThrow();
	expect(await fresh()).toEqual(["game.test"]);
	server.reply = () => ({});
	await TestTeam.save({});
	expect(await fresh()).toEqual(["game.test"]);
	await TestAccount.create().save();
	expect(await fresh()).toEqual(["wallet.test"]);
	// An entry's deletion drops the teams' read too, as the cache is cleared by API and not by
	// class.
	await TestEntry.create({ id: 7 }).destroy();
	expect(await fresh()).toEqual(["game.test"]);
});

test("purge drops what begins with the address", async () => {
	for (const id of [5, 50, 6]) await TestTeam.load(id);
	// Plain text comparison: "/5" also begins "/50?", so both go, and only 6 is still served from
	// the cache.
	expect(TestTeam.purge(5)).toEqual([`${GAME}/5?|`, `${GAME}/50?|`]);
	server.requests = [];
	for (const id of [5, 6]) await TestTeam.load(id);
	expect(lines()).toEqual([`GET ${GAME}/5?`]);
});

test("what is destroyed doesn't come back", async () => {
	const [team, other, kept] = TestTeam.create([31, 32, 33]) as [
		TestTeam,
		TestTeam,
		TestTeam,
	];
	server.reply = () => ({ testTeams: [{ id: 31 }] });
	await TestTeam.load();
	server.reply = () => Response.json({}, { statusText: "Gone" });
	expect(await team.destroy()).toBe("Gone");
	await TestTeam.destroy(32);
	// With an action, the deletion concerns something under the record, so the record itself
	// stays.
	await kept.destroy("account_limits");
	expect(TestTeam.all).not.toContain(team);
	expect(TestTeam.all).not.toContain(other);
	expect(TestTeam.all).toContain(kept);
	server.reply = () => ({ testTeams: [] });
	// The earlier list with record 31 was dropped by the deletions, so this read gets the new,
	// empty one.
	expect((await TestTeam.load()).testTeams).toEqual([]);

	server.reply = () =>
		Response.json({ error: "team.paid" }, { status: 403, statusText: "No" });
	const failure = await kept.destroy().catch((error: unknown) => error);
	expect(failure).toMatchObject({ message: "No" });
	expect(failureKey(failure)).toBe("team.paid");
	expect(TestTeam.all).toContain(kept);
});

test("a late answer leaves alone what came after its request was sent", async () => {
	const answers = holdAnswers();
	// `place` counts the requests of this test from 0. The timeout gives the promise chain a turn
	// to apply the answer before the next step.
	const answer = async (place: number, testTeam: object) => {
		answers[place]?.({ testTeam });
		await new Promise((resolve) => setTimeout(resolve));
	};
	const team = TestTeam.create({ id: 41, name: "A", score: 1 });

	const read = team.load();
	// Sets the score after the read was sent. Age is judged by field: the answer may still change
	// the name to "B", but its score 2 loses to 5.
	TestTeam.resolve({ testTeam: { id: 41, score: 5 } });
	await answer(0, { id: 41, name: "B", score: 2 });
	await read;
	expect(team).toMatchObject({ name: "B", score: 5 });

	// A read that was sent while a save was under way may have seen the state before it.
	const save = team.save();
	// Sent before the save was answered, so its name "B" loses to "Saved". The save's answer held
	// no score, and therefore 6 is taken.
	const during = team.load({ $reload: true });
	await answer(1, { id: 41, name: "Saved" });
	await answer(2, { id: 41, name: "B", score: 6 });
	await Promise.all([save, during]);
	expect(team).toMatchObject({ name: "Saved", score: 6 });

	// Of two saves the answer of the first comes last.
	const saves = [TestTeam.save({ id: 41 }), TestTeam.save({ id: 41 })];
	await answer(4, { id: 41, name: "Second" });
	await answer(3, { id: 41, name: "First" });
	await Promise.all(saves);
	expect(team.name).toBe("Second");

	// Nothing is in flight any more: the next answer is the newest.
	const next = team.load({ $reload: true });
	await answer(5, { id: 41, name: "Next", score: 7 });
	await next;
	expect(team).toMatchObject({ name: "Next", score: 7 });
});
