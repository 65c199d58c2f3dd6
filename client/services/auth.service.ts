import { User } from "../../kvw/source/models/user";
import { config } from "../../kvw/source/services/config";
import crossTab from "../../kvw/source/services/cross-tab";
import emitter from "../../kvw/source/services/emitter";
import http from "../../kvw/source/services/http";
import { askDue } from "../../kvw/source/services/live/soon";
import { failureKey } from "../../kvw/source/services/network/failure";
import {
	adopt,
	dropTokens,
	hasEnded,
	type LoginPayload,
	payload,
	signedIn,
	storedTokens,
} from "../../kvw/source/services/network/login-token";
import { beforeRequests } from "../../kvw/source/services/network/request";
import {
	askServerTime,
	learnServerTime,
	serverNow,
} from "../../kvw/source/services/network/server-time";
import { isPhone } from "../../kvw/source/services/page/phone-shell";
import { localStore, tabStore } from "../../kvw/source/services/page/storage";
import { ourTurn, renewTokens } from "./renewal";
import { returnedPayment } from "./returned-payment";
import { setSecureStorageValue } from "./secure-storage";
import urlRouter, { type Handler } from "./url-router";

// Operators' scripts find all that concerns accounts here.
export {
	availability,
	profile,
	register,
	reset,
	saveReset,
	setUsername,
	testResetToken,
	verifyProfile,
} from "./account-requests";
export { attachCampaign } from "./campaign";
export { getSecureStorageValue, setSecureStorageValue } from "./secure-storage";
export { social } from "./social-window";

declare module "../../kvw/source/services/config" {
	interface Configuration {
		/**
		 * The signed-in user, for scripts outside the bundle: the log-in's answer, from the next
		 * navigation on the token's payload. We ask `current()`.
		 */
		current?: Partial<SignedIn> | LoginPayload;
	}
}

/** What a log-in or a refresh answers: the account with its new tokens. */
export interface SignedIn {
	id: number;
	email?: string;
	token: string;
	refreshToken?: string;
	confirmDetails?: boolean;
	[field: string]: unknown;
}

type Subscriber = (user: SignedIn) => unknown;

/** Stands in a tab whose session has ended until `hasLostSession` has told. */
const ENDED = "session:ended";

const SECOND = 1000;
const MINUTE = 60 * SECOND;
/** A token counts as recent for so long after its issue. */
const RECENT = 30 * SECOND;
/** No page and no log-in waits longer than this for a refresh. */
const PATIENCE = 5 * SECOND;
/** What one tab has stored, all others see no later than this. */
const SETTLING = SECOND / 2;
/** How long a log-out holds the page for its last requests. */
const FAREWELL = 2 * SECOND;
/** A session is renewed so long before its end: there is time for a second try. */
const IN_GOOD_TIME = 2 * MINUTE;
/** So long after a renewal nobody gains anything by another one. */
const JUST_NOW = 10 * SECOND;

const wait = (milliseconds: number) =>
	new Promise<undefined>((resolve) => setTimeout(resolve, milliseconds));

const subscribers: Subscriber[] = [];
let signingIn: Promise<SignedIn> | undefined;
/** A refresh, as far as pages wait for it. */
let refreshing: Promise<SignedIn | undefined> | undefined;
/** The same to its end. */
let renewing: Promise<SignedIn | undefined> | undefined;
/** The token that this page has got so, until it isn't quite new any more. */
let newToken: string | undefined;
let isLeaving = false;
/** Whose session has ended on this page, which may still show what is his. */
let former: LoginPayload | undefined;
/** Whether the services have taken this page's user for a guest, though he may not know of it. */
let isUnknown = false;
/** What pages do for who becomes a guest on them: see `stayAsGuest`. */
const stays = new Set<() => void>();

/** The log-ins that this page asks for: each is called when somebody has signed in, in another tab. */
const awaited = new Set<() => void>();

function openChannel(): BroadcastChannel | undefined {
	try {
		return new BroadcastChannel("session");
	} catch {
		// Firefox refuses it where it keeps no site data.
		return undefined;
	}
}

/**
 * Browsers keep pages for the way back, and show them for a moment as they were left, before any script runs.
 * Chromium drops those that have missed a message.
 */
const keptPages = openChannel();
const forgetKeptPages = () => keptPages?.postMessage("changed");

/** Tells the other tabs; only a value that differs from the last one reaches them. */
const tellTabs = (channel: "login" | "logout") => {
	crossTab(channel, Math.random());
	forgetKeptPages();
};

/** The signed-in user; nothing for a guest. */
export const current = signedIn;

export const decode: (token: string) => LoginPayload | undefined = payload;

export const authorized = (): boolean => Boolean(current());

/** Calls back after each log-in and each refresh of the token. The result ends that. */
export const subscribe = (subscriber: Subscriber): (() => void) => {
	subscribers.push(subscriber);
	return () => unsubscribe(subscriber);
};

export const unsubscribe = (subscriber: Subscriber): void => {
	const index = subscribers.indexOf(subscriber);
	if (index >= 0) subscribers.splice(index, 1);
};

function tellSubscribers(user: SignedIn): void {
	for (const subscriber of [...subscribers]) {
		try {
			subscriber(user);
		} catch (error) {
			reportError(error);
		}
	}
}

/**
 * Whether the token was issued less than 30 s ago, or doesn't say when. One from times to come tells
 * of a device whose clock is behind.
 */
export const isRecent = (): boolean => {
	const user = current();
	if (!user) return false;
	return !user.iat || Math.abs(serverNow() - user.iat * SECOND) < RECENT;
};

/** Lets the configuration's `current` follow the token, on every navigation. */
export const updateCurrent: Handler = (_request, next) => {
	if (config.token) config.current = current();
	next();
};

/** Takes over the answer of a log-in or a refresh that was sent at `askedAt`. */
function apply(user: SignedIn, askedAt: number): SignedIn {
	const issued = payload(user.token)?.iat;
	if (issued) learnServerTime(issued * SECOND, askedAt, SECOND);
	adopt(user);
	if (isPhone()) setSecureStorageValue("login", user.email ?? "");
	config.current = user;
	tellSubscribers(user);
	return user;
}

/** Loads the page afresh for somebody else: what is on screen, and what waits here, isn't his. */
function giveWay(): void {
	isLeaving = true;
	location.reload();
}

/**
 * For the services he was a guest, and so they have answered what the page has asked since his session ended.
 * All of it is asked again, as after a long break of the connection, but at once.
 */
function fillPage(): void {
	User.purge("@me");
	emitter.emit("socket:reload");
	emitter.emit("socket:return");
	askDue();
}

/** The services have taken this page's user for a guest. Once he is known again, all is asked again. */
export function noteUnknown(): void {
	isUnknown = true;
}

/** Whoever is back goes on with his page; it is no news to others who sign in. */
function goOn(): void {
	if (!former && !isUnknown) return;
	former = undefined;
	isUnknown = false;
	// What he has sent goes first, in the other tabs, too.
	setTimeout(fillPage, SECOND);
}

/** Takes over the session that another tab has begun or renewed. */
function adoptFromOtherTab(): boolean {
	const { token, refreshToken } = storedTokens();
	if (!token || token === config.token || hasEnded(token)) return false;
	const user = current();
	const { id } = user ?? former ?? {};
	if (id !== undefined && id !== payload(token)?.id) {
		giveWay();
		return true;
	}
	adopt({ token, refreshToken });
	if (!user) tellSubscribers({ ...(current() as LoginPayload), token });
	goOn();
	return true;
}

/**
 * Calls back when somebody has signed in, in another tab, and this page goes on with his session. The result
 * ends that.
 */
export function awaitOtherTab(callback: () => void): () => void {
	awaited.add(callback);
	return () => awaited.delete(callback);
}

/** Somebody has signed in, in another tab. Guests whom nobody asks to do so stay undisturbed. */
async function followOtherTab(): Promise<void> {
	// What waits in several tabs goes on in one after another: they share what they know of payments.
	const done = await ourTurn();
	await wait(SETTLING);
	done();
	await signingIn?.catch(() => undefined);
	if (!current() && !former && !awaited.size) return;
	if (!adoptFromOtherTab() || isLeaving) return;
	for (const callback of [...awaited]) callback();
}

/** What waits for a session must not go on with somebody else's: it ends with the page. */
const unlessLeaving = async (): Promise<void> => {
	if (isLeaving) await new Promise(() => {});
};

async function signIn(fields: object): Promise<SignedIn> {
	await refreshing?.catch(() => undefined);
	const askedAt = Date.now();
	const answer = await http.post<SignedIn>("/auth", fields);
	const user = apply(answer, askedAt);
	tellTabs("login");
	if (former && former.id !== current()?.id) giveWay();
	await unlessLeaving();
	goOn();
	return user;
}

async function renew(fields: object): Promise<SignedIn | undefined> {
	const { token } = storedTokens();
	const before = config.token;
	/** Who has signed in or out meanwhile, in whichever tab, stays so. */
	const isOvertaken = () =>
		config.token !== before || storedTokens().token !== token;
	const askedAt = Date.now();
	try {
		const user = await renewTokens(fields);
		if (isOvertaken()) {
			adoptFromOtherTab();
			return undefined;
		}
		newToken = user.token;
		setTimeout(() => {
			if (newToken === user.token) newToken = undefined;
		}, JUST_NOW);
		return apply(user, askedAt);
	} catch (error) {
		const isRefused = failureKey(error) === "user.invalid_login";
		// Another tab may have been first, and what it got is stored in a moment.
		if (isRefused && !isOvertaken()) await wait(SECOND);
		if (config.token !== before || adoptFromOtherTab()) return undefined;
		if (!isRefused) throw error;
		// The tokens that others have got meanwhile may have ended, too, while this tab slept.
		if (isOvertaken() && storedTokens().token) return renew(fields);
		end();
		return undefined;
	}
}

/** Each refresh token serves once, so the tabs of the site renew their session one after another. */
async function refresh(fields: object): Promise<SignedIn | undefined> {
	await start;
	const done = await ourTurn();
	if (isLeaving || (adoptFromOtherTab() && (isLeaving || isRecent()))) {
		done();
		return undefined;
	}
	return renew(fields).finally(() => setTimeout(done, SETTLING));
}

/**
 * Signs in with credentials (type "local") or renews the token (any other type). One of each runs
 * at a time, and calls meanwhile share it. A refresh that takes longer than five seconds goes on
 * by itself: its promise settles without a user.
 */
export function login(
	type: "local",
	fields: { email?: string; password?: string; otp?: string },
): Promise<SignedIn>;
export function login(
	type: string,
	fields?: object,
): Promise<SignedIn | undefined>;
export function login(
	type: string,
	fields: object = {},
): Promise<SignedIn | undefined> {
	if (signingIn) return signingIn;
	if (type !== "local") {
		if (!refreshing) {
			renewing = refresh(fields).finally(() => {
				refreshing = undefined;
				renewing = undefined;
			});
			refreshing = Promise.race([renewing, wait(PATIENCE)]);
		}
		return refreshing;
	}
	signingIn = signIn(fields).finally(() => {
		signingIn = undefined;
	});
	return signingIn;
}

/**
 * Renews the session in the middle of what people do, however long that takes, and fails when nobody
 * answers. Whoever can't go on with it becomes a guest where he is. A guest joins the session that there is
 * in another tab.
 */
export async function renewHere(): Promise<void> {
	if (!current() && !adoptFromOtherTab()) return;
	const stay = () => {};
	stays.add(stay);
	try {
		await login("token");
		await renewing;
		await unlessLeaving();
	} finally {
		stays.delete(stay);
	}
}

/**
 * Whether the session has another token than this one by now, or gets one: a device's clock that is behind
 * lets a page begin with one that has ended.
 */
export async function isRenewed(token: string): Promise<boolean> {
	await renewing?.catch(() => undefined);
	return config.token !== undefined && config.token !== token;
}

/** Whether the token is so new that a service which refuses it will refuse the next one, too. */
export const isJustRenewed = (token: string): boolean => token === newToken;

/**
 * Loads the page afresh for who has just signed in. In a browser that keeps no site data a reload
 * would end the session; there the lobby opens.
 */
export function startAfresh(): void {
	const user = current();
	if (!user || localStore.outlastsPage("kvToken")) {
		location.reload();
		return;
	}
	tellSubscribers({ ...user, token: config.token ?? "" });
	urlRouter.replace("/tournaments");
}

/**
 * Signs in with a token that came without a log-in of ours. Tells whether the user goes on with what he was
 * doing when his session ended; otherwise the page loads afresh.
 */
export function enter(token: string): boolean {
	const user = payload(token);
	const isBack = former !== undefined && former.id === user?.id;
	adopt({ token });
	tellTabs("login");
	if (isBack) {
		tellSubscribers({ ...user, token });
		goOn();
	} else startAfresh();
	return isBack;
}

async function detachPush(): Promise<void> {
	const push = await import("../../kvw/source/services/push");
	if (push.isSupported()) await push.detachDevice();
}

/** Signs out, in all tabs, and loads the page afresh. In the phone app the log-in comes next. */
export async function logout(
	redirect = isPhone() ? "/login" : "/tournaments",
): Promise<void> {
	if (isLeaving) return;
	isLeaving = true;
	emitter.emit("user:logout");
	// Detaching needs the session.
	await Promise.race([detachPush(), wait(FAREWELL)]).catch(console.error);
	const farewell = http.delete("/auth", { token: storedTokens().token });
	dropTokens();
	delete config.current;
	tellTabs("logout");
	config.navigate(redirect);
	await Promise.race([farewell, wait(FAREWELL)]).catch(console.error);
	location.reload();
}

/**
 * Ends a session that can't be renewed. Who is busy on a page stays there, as a guest. So does whoever
 * comes back from a payment's provider: the page asks him to sign in, and shows the payment then.
 */
function end(): void {
	const isAtPayment = Boolean(returnedPayment());
	if (!stays.size && !isAtPayment) {
		tabStore.setItem(ENDED, "true");
		logout();
		return;
	}
	former = current() ?? former;
	dropTokens();
	forgetKeptPages();
	delete config.current;
	for (const ended of stays) ended();
	if (isAtPayment) startAfresh();
}

/** Whose session has ended on this page, which still shows what was his; nobody once somebody has signed in. */
export const formerUser = (): LoginPayload | undefined => former;

/** Whether this tab's session has ended and nobody has said so yet: only the first call tells. */
export function hasLostSession(): boolean {
	const isNews = Boolean(tabStore.getItem(ENDED));
	tabStore.removeItem(ENDED);
	return isNews;
}

/**
 * For pages on which people have much to lose: until the result is called, who can't go on with the
 * session becomes a guest there, and `ended` is called. Elsewhere the page is loaded afresh.
 */
export function stayAsGuest(ended: () => void): () => void {
	stays.add(ended);
	keepSession();
	return () => stays.delete(ended);
}

/** Drops a token that had expired before the page was opened, unless another tab has renewed it. */
async function dropExpired(): Promise<void> {
	if (!hasEnded(config.token)) return;
	try {
		// It only seems so where the device's clock is ahead.
		await askServerTime();
	} catch {
		// Who is offline will be asked again.
		return;
	}
	if (hasEnded(config.token) && !adoptFromOtherTab()) end();
}

/** In place of a service's answer: without a session it wouldn't have carried out what was to be sent. */
export function notSent(error: unknown): Response {
	console.warn(error);
	return new Response(JSON.stringify({ error: "failure.not_sent" }), {
		status: 401,
	});
}

/** Whether a request is about the session itself, or about one that is being ended. */
export const isOfSession = (address: string): boolean =>
	isLeaving || address.startsWith(`${config.authUrl}/auth`);

const endsSoon = () => {
	const { exp = Number.POSITIVE_INFINITY } = current() ?? {};
	return exp * SECOND - serverNow() < IN_GOOD_TIME;
};

/** Lets the session go on for as long as a page is open. */
function keepSession(): void {
	if (endsSoon() && adoptFromOtherTab() && !endsSoon()) return;
	if (endsSoon()) login("token").catch(console.warn);
}

const start = dropExpired();
start.then(() => {
	setInterval(keepSession, MINUTE);
	// After a device has slept, a request may be the first to meet the end of the session.
	beforeRequests((address, isWrite) => {
		if (isOfSession(address) || !hasEnded(config.token)) return undefined;
		return isWrite
			? renewHere().catch(notSent)
			: login("token").catch(console.warn);
	});
});
// The router renews a token before it shows a page, but only begins when all scripts have run.
if (storedTokens().token && !isRecent()) login("token").catch(() => {});
crossTab("logout", () => location.reload());
crossTab("login", followOtherTab);
// A page that Back brings as it was left has heard nothing of the other tabs or pages since.
addEventListener("pageshow", ({ persisted }) => {
	if (!persisted) return;
	const { id } = current() ?? former ?? {};
	if (id === payload(storedTokens().token)?.id) {
		adoptFromOtherTab();
		return;
	}
	document.documentElement.hidden = true;
	giveWay();
});
setTimeout(() => {
	const ends = current()?.exp;
	if (ends) console.log("The session ends at", new Date(ends * SECOND));
}, SECOND);
