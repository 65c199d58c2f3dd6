/*
 * Plays through what happens when the server no longer recognizes a session, with a fake server
 * and a mocked log-in. Importing `./sign-in-again` registers the handler under test. Each test
 * starts with the "old" session signed in while the server knows only "new", so a request is
 * refused, a renewal is tried through `renew`, and if that is refused too, the log-in is called. A
 * mocked log-in that succeeds has to adopt the new token, because the repeated request is sent
 * with whatever token is then in place.
 */
import "../../kvw/source/lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import { server } from "../../kvw/source/lib/model/testing";
import { useTexts } from "../../kvw/source/lib/testing";
import { BetSlip } from "../../kvw/source/models/bet-slip";
import { User } from "../../kvw/source/models/user";
import { config } from "../../kvw/source/services/config";
import { loadViewer } from "../../kvw/source/services/loading/viewer";
import { failureKey } from "../../kvw/source/services/network/failure";
import { adopt } from "../../kvw/source/services/network/login-token";
import { RecentList } from "../../kvw/source/services/page/recent-list";
import { current, login } from "./auth.service";
import logIn from "./login.service";
import "./sign-in-again";

// The handler imports the log-in dynamically, and the mock covers that import as well.
vi.mock("./login.service", () => ({ default: vi.fn() }));

/**
 * Taken once, so that the same arguments always give the same string and tokens can be compared as
 * text.
 */
const NOW = Math.floor(Date.now() / 1000);
/**
 * Only the middle part has content. A negative `left` makes a token that has already run out: -60
 * ends it a minute ago.
 */
const tokenOf = (session: string, left = 3600) =>
	`.${btoa(JSON.stringify({ id: 5, session, exp: NOW + left, iat: NOW - 60 }))}.`;

/** The sessions that the services know. */
let known: string[] = [];
/** How the auth API answers who wants to renew his. */
let renew: () => object | Promise<object>;

const ended = () =>
	Response.json({ error: "user.invalid_login" }, { status: 401 });
const slips = () =>
	server.requests.filter(({ url }) => url.includes("bet_slips"));
const renewals = () =>
	server.requests.filter(({ url }) => url.includes("/auth?"));
/**
 * Turns both outcomes into a word, "placed" or the failure's key, so that tests can compare them
 * directly.
 */
const place = () =>
	BetSlip.create({ stake: 5 })
		.save()
		.then(
			() => "placed",
			(failure: unknown) => failureKey(failure),
		);

/** Tells whoever has another token than the new one what guests are told. */
const answerGuests: typeof server.reply = ({ headers, url }) => {
	// Unlike the default reply, this one doesn't refuse an unknown token with a 401: it answers
	// normally and leaves out `user`.
	if (url.includes("/auth?")) return renew();
	const isKnown = headers.get("Authorization")?.endsWith(tokenOf("new"));
	return { whiteLabel: { id: 1 }, ...(isKnown && { user: { id: 5 } }) };
};

beforeEach(async () => {
	await useTexts({});
	vi.spyOn(console, "warn").mockReturnValue();
	// The server doesn't know this session, so the first request of a test is refused unless the
	// test changes that.
	adopt({ token: tokenOf("old"), refreshToken: "r" });
	known = ["new"];
	renew = ended;
	server.requests = [];
	server.reply = ({ headers, url }) => {
		if (url.includes("/auth?")) return renew();
		const token = headers.get("Authorization")?.split(" ").at(-1) ?? "";
		return known.some((session) => token === tokenOf(session))
			? { betSlip: { id: 7 } }
			: Response.json({ error: "user.not_logged_in" }, { status: 401 });
	};
	vi.mocked(logIn).mockReset();
});

test("whose session the server has ended signs in where he is, and his bet is placed as it was sent", async () => {
	vi.mocked(logIn).mockImplementation(async () => {
		adopt({ token: tokenOf("new") });
		return current() as never;
	});
	expect(await Promise.all([place(), place()])).toEqual(["placed", "placed"]);
	expect(logIn).toHaveBeenCalledOnce();
	const sent = slips().map(({ body }) => (body as { uuid: string }).uuid);
	// Two bets, each sent before and after the log-in, make four requests. They all carry one
	// uuid, by which a repeat can be recognized.
	expect([sent.length, new Set(sent).size]).toEqual([4, 1]);
});

test("whom the server answers as it does a guest signs in where he is, and has what he asked for", async () => {
	server.reply = answerGuests;
	// Loading is not a write, so the handler asks for a log-in only while the user is active on
	// the page.
	vi.spyOn(navigator.userActivation, "isActive", "get").mockReturnValue(true);
	vi.mocked(logIn).mockImplementation(async () => {
		adopt({ token: tokenOf("new") });
		return current() as never;
	});
	expect(await loadViewer()).toMatchObject({ user: { id: 5 } });
	expect(logIn).toHaveBeenCalledOnce();
});

test("while people sign in, other tabs may place another bet", async () => {
	const open = new RecentList("payments");
	vi.mocked(logIn).mockImplementation(async () => {
		// Checked while the log-in is open: the refused bet must not stay on the list that tabs
		// share.
		expect(open.shared).toEqual([]);
		adopt({ token: tokenOf("new") });
		return current() as never;
	});
	expect(await place()).toBe("placed");
	expect(logIn).toHaveBeenCalledOnce();
});

test("a bet that got lost before the session ended is placed once, also by whoever has closed the log-in first", async () => {
	const { reply } = server;
	// A rejected fetch stands for a lost connection: whether the bet arrived remains unknown.
	server.reply = () => Promise.reject(new TypeError("Failed to fetch"));
	await place();
	server.reply = reply;
	vi.mocked(logIn).mockRejectedValueOnce(new Error("closed"));
	await place();
	expect(current()).toBeUndefined();
	vi.mocked(logIn).mockImplementation(async () => {
		adopt({ token: tokenOf("new") });
		return current() as never;
	});
	expect(await place()).toBe("placed");
	const sent = slips().map(({ body }) => (body as { uuid: string }).uuid);
	// The first two sends carry the uuid of the last, so neither the lost answer nor the closed
	// log-in has made a new bet of it.
	expect([sent[0], sent[1]]).toEqual([sent.at(-1), sent.at(-1)]);
});

test("who closes the log-in is a guest where he is, and is asked again at his next press", async () => {
	vi.mocked(logIn).mockRejectedValue(new Error("closed"));
	expect(await place()).toBe("user.not_logged_in");
	expect(current()).toBeUndefined();
	// A write asks again even after a refusal to log in; only loading respects that the user has
	// declined.
	expect(await place()).toBe("user.not_logged_in");
	expect(logIn).toHaveBeenCalledTimes(2);
});

test("a session that has run out may take its time to be renewed", async () => {
	config.token = tokenOf("old", -60);
	renew = () =>
		new Promise((resolve) =>
			setTimeout(() => resolve({ id: 5, token: tokenOf("new") }), 5500),
		);
	expect(await place()).toBe("placed");
	// The bet waits for the renewal and goes out once, already with the new token, so it is never
	// refused.
	expect([slips().length, vi.mocked(logIn).mock.calls]).toEqual([1, []]);
});

// With 3600 the token still looks good and the server's refusal starts the renewal; with -60 it
// has run out by its own date.
test.each([3600, -60])(
	"without an answer to the renewal nothing is sent, and the next press sends it (%s s left)",
	async (left) => {
		config.token = tokenOf("old", left);
		renew = () => Promise.reject(new TypeError("Failed to fetch"));
		expect(await place()).toBe("failure.not_sent");
		renew = () => ({ id: 5, token: tokenOf("new") });
		expect(await place()).toBe("placed");
		expect(logIn).not.toHaveBeenCalled();
	},
);

test("what a page loads while its session is being renewed comes with the new one, and nobody is asked", async () => {
	renew = () => ({ id: 5, token: tokenOf("new") });
	// Not awaited yet, so that the load below starts while the renewal is under way.
	const renewal = login("token");
	expect(await BetSlip.load(7, { $reload: true })).toMatchObject({
		betSlip: { id: 7 },
	});
	await renewal;
	expect(logIn).not.toHaveBeenCalled();
});

test("what the server has answered to a guest counts no more once the session is renewed", async () => {
	server.reply = answerGuests;
	renew = () => ({ id: 5, token: tokenOf("new") });
	// The guest's answer is fetched first, so that the viewer loaded after the renewal would show
	// it if it were still used.
	expect(await User.load("@me", { $reload: true })).not.toHaveProperty("user");
	await login("token");
	expect(await loadViewer()).toMatchObject({ user: { id: 5 } });
});

test("a service that refuses new tokens, too, costs one renewal, and a later press sends it", async () => {
	// No session is known, so even the token from a successful renewal is refused.
	known = [];
	renew = () => ({ id: 5, token: tokenOf("new") });
	vi.spyOn(navigator.userActivation, "isActive", "get").mockReturnValue(true);
	const load = () => BetSlip.load(7, { $reload: true }).catch(failureKey);
	dispatchEvent(new Event("click"));
	expect(await place()).toBe("failure.not_sent");
	expect(await Promise.all([load(), place()])).toEqual([
		"failure.not_sent",
		"failure.not_sent",
	]);
	known = ["new"];
	expect(await place()).toBe("placed");
	// One renewal serves all four attempts: a token that was just renewed and is refused again
	// ends in "failure.not_sent", not in another renewal or a log-in.
	expect(renewals()).toHaveLength(1);
	expect(logIn).not.toHaveBeenCalled();
});

test("a tab that has fallen asleep while it renewed the session holds up no other", async () => {
	// Holds the lock with a promise that never settles, as a sleeping tab would.
	navigator.locks
		.request("session", () => new Promise(() => {}))
		.catch(() => {});
	const patience = new AbortController();
	// Puts the end of the wait in the test's hands; otherwise it would last between 10 and 15
	// seconds.
	vi.spyOn(AbortSignal, "timeout").mockReturnValue(patience.signal);
	renew = () => ({ id: 5, token: tokenOf("new") });
	const renewal = login("token");
	// The renewal must be queued for the lock before the wait is aborted, or the test wouldn't
	// show that it had waited.
	await vi.waitFor(async () => {
		const { pending } = await navigator.locks.query();
		expect(pending).toHaveLength(1);
	});
	expect(renewals()).toEqual([]);
	patience.abort();
	await renewal;
	// The refresh token may have served by now.
	expect(renewals()).toMatchObject([{ body: { token: tokenOf("old") } }]);
	// Giving up the wait marks "r" as already sent. As the old login token is still valid, it
	// renews the session alone.
	expect(renewals()[0]?.body).not.toHaveProperty("refreshToken");
	expect(config.token).toBe(tokenOf("new"));
});
