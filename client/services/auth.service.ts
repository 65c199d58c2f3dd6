import { Tournament } from "../../kvw/source/models/tournament";
import { config } from "../../kvw/source/services/config";
import crossTab from "../../kvw/source/services/cross-tab";
import emitter from "../../kvw/source/services/emitter";
import { failureKey } from "../../kvw/source/services/failure";
import http from "../../kvw/source/services/http";
import {
	adopt,
	type LoginPayload,
	payload,
} from "../../kvw/source/services/login-token";
import { deviceReady, isPhone } from "../../kvw/source/services/phone-shell";
import { segment } from "../../kvw/source/services/request";
import { localStore } from "../../kvw/source/services/storage";
import type { Handler } from "./url-router";

declare module "../../kvw/source/services/config" {
	interface Configuration {
		/** The signed-in user: the log-in's answer, from the next navigation on the token's payload. */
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

const MINUTE = 60_000;
/** A token counts as recent for so long after its issue. */
const RECENT = 30_000;
/** No page and no log-in waits longer than this for a refresh. */
const PATIENCE = 5_000;
/** How long a log-out holds the page for its last requests. */
const FAREWELL = 2_000;

const wait = (milliseconds: number) =>
	new Promise<undefined>((resolve) => setTimeout(resolve, milliseconds));

const subscribers: Subscriber[] = [];
let signingIn: Promise<SignedIn> | undefined;
let refreshing: Promise<SignedIn | undefined> | undefined;
let isLeaving = false;

const stored = () => localStore.getItem("kvToken") ?? undefined;

/** Tells the other tabs; only a value that differs from the last one reaches them. */
const tellTabs = (channel: "login" | "logout") =>
	crossTab(channel, Math.random());

/** The user of the present token; nothing for a guest. */
export const current = (): LoginPayload | undefined => payload(config.token);

export const decode = (token: string): LoginPayload | undefined =>
	payload(token);

export const authorized = (): boolean => Boolean(config.token);

/** Calls back after each log-in and each refresh of the token. */
export const subscribe = (subscriber: Subscriber): void => {
	subscribers.push(subscriber);
};

export const unsubscribe = (subscriber: Subscriber): void => {
	const index = subscribers.indexOf(subscriber);
	if (index >= 0) subscribers.splice(index, 1);
};

/** Whether the token was issued less than 30 s ago, or doesn't say when. */
export const isRecent = (): boolean => {
	if (!config.token) return false;
	const issued = current()?.iat;
	return !issued || Date.now() - issued * 1000 < RECENT;
};

/** Lets the configuration's `current` follow the token, on every navigation. */
export const updateCurrent: Handler = (_request, next) => {
	if (config.token) config.current = current();
	next();
};

function apply(user: SignedIn): SignedIn {
	adopt(user);
	if (isPhone()) setSecureStorageValue("login", user.email ?? "");
	config.current = user;
	for (const subscriber of [...subscribers]) {
		try {
			subscriber(user);
		} catch (error) {
			reportError(error);
		}
	}
	checkExpiry();
	return user;
}

/** Takes over the token that another tab has stored in place of one that no longer serves. */
function adoptFromOtherTab(spent: string | undefined): boolean {
	const token = stored();
	if (!token || token === spent) return false;
	const ends = payload(token)?.exp ?? 0;
	if (ends * 1000 <= Date.now()) return false;
	adopt({
		token,
		refreshToken: localStore.getItem("refreshToken") ?? undefined,
	});
	return true;
}

async function signIn(fields: object): Promise<SignedIn> {
	await refreshing?.catch(() => undefined);
	const user = apply(await http.post<SignedIn>("/auth", fields));
	tellTabs("login");
	return user;
}

async function refresh(fields: object): Promise<SignedIn | undefined> {
	const token = stored();
	const before = config.token;
	try {
		const user = await http.patch<SignedIn>("/auth", {
			refreshToken: localStore.getItem("refreshToken") ?? undefined,
			...fields,
		});
		// Who has signed in or out meanwhile stays so.
		return config.token === before ? apply(user) : undefined;
	} catch (error) {
		if (config.token !== before || adoptFromOtherTab(token)) return undefined;
		if (failureKey(error) !== "user.invalid_login") {
			if (stored() === token) localStore.removeItem("kvToken");
			throw error;
		}
		logout();
		return undefined;
	} finally {
		refreshing = undefined;
	}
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
		refreshing ??= Promise.race([refresh(fields), wait(PATIENCE)]);
		return refreshing;
	}
	signingIn = signIn(fields).finally(() => {
		signingIn = undefined;
	});
	return signingIn;
}

async function detachPush(): Promise<void> {
	const push = await import("../../kvw/source/services/push");
	if (push.isSupported()) await push.detachDevice();
}

/** Signs out, in all tabs, and loads the page afresh. */
export async function logout(redirect = "/tournaments"): Promise<void> {
	if (isLeaving) return;
	isLeaving = true;
	emitter.emit("user:logout");
	// Detaching needs the session.
	await Promise.race([detachPush(), wait(FAREWELL)]).catch(console.error);
	const farewell = http.delete("/auth", { token: stored() });
	localStore.removeItem("kvToken");
	localStore.removeItem("refreshToken");
	delete config.token;
	delete config.current;
	tellTabs("logout");
	config.navigate(redirect);
	await Promise.race([farewell, wait(FAREWELL)]).catch(console.error);
	location.reload();
}

/** Ends a session whose token has expired, unless another tab has renewed it. */
function checkExpiry(): void {
	const ends = current()?.exp;
	if (!ends || ends * 1000 > Date.now()) return;
	if (!adoptFromOtherTab(config.token)) logout();
}

export const availability = (
	query: { email: string } | { username: string },
): Promise<{ exists: boolean }> => http.get("/users/availability", query);

export const register = (account: {
	email?: string;
	username?: string;
	password?: string;
	confirmPassword?: string;
}): Promise<unknown> => http.post("/users", account);

/** Asks for a mail with a link that sets a new password. */
export const reset = (fields: { email: string }): Promise<unknown> =>
	http.post("/auth/reset", fields);

export const saveReset = (fields: {
	password: string;
	resetToken: string;
}): Promise<unknown> => http.patch("/auth/reset", fields);

export const testResetToken = (resetToken: string): Promise<unknown> =>
	http.get("/auth/reset", { resetToken });

/** A user's personal record, by the id or a record that has it. */
export const profile = (
	user: number | string | { id: number | string },
): Promise<{ user: object }> =>
	http.get(`/users/${segment(typeof user === "object" ? user.id : user)}`);

export const verifyProfile = (): Promise<unknown> =>
	http.patch("/users/verifyProfile", {});

/** Gives the account of a social sign-up its name. */
export const setUsername = (fields: {
	confirmationToken: string;
	username: string;
}): Promise<{ token: string }> => http.patch("/auth/social", fields);

/** Remembers which affiliate's campaign brought the visitor, by its code or its tournament. */
export async function attachCampaign({
	code,
	tournamentId,
}: {
	code?: string;
	tournamentId?: number | string;
}): Promise<unknown> {
	if (tournamentId) {
		const tournament = Tournament.instance(Number(tournamentId));
		await tournament.load();
		const campaignCode = tournament.campaignCode?.trim();
		return campaignCode ? attachCampaign({ code: campaignCode }) : undefined;
	}
	if (!code) return undefined;
	const { Campaign } = await import("../../kvw/source/models/tillora/campaign");
	const answer = await Campaign.load("code", { code });
	if (answer.campaign)
		localStore.setItem("campaignId", String(answer.campaign.id));
	return answer;
}

/** The app's store in the phone's secure key storage. */
const SECURE_STORE = "kelvane";

/** Keeps a value in the phone's secure storage; what goes wrong is only noted. */
export async function setSecureStorageValue(
	key: string,
	value: string,
): Promise<void> {
	if (!key) return;
	try {
		const store = await globalThis.phoneShell?.openStore?.(SECURE_STORE);
		if (!store?.set) throw new Error("SS set error, SS not found");
		await store.set(key, value);
	} catch (error) {
		console.warn(error);
	}
}

export async function getSecureStorageValue(key: string): Promise<string> {
	await deviceReady();
	if (!key) throw new Error("SS retrieval error, missing key");
	const store = await globalThis.phoneShell?.openStore?.(SECURE_STORE);
	if (!store?.get) throw new Error("SS get error, SS not found");
	return store.get(key);
}

/** Opens the window in which a social network signs the visitor in; "/auth/go" ends it. */
export function social({ network }: { network: string }): void {
	if (network !== "facebook" && network !== "google") return;
	const { origin } = location;
	const site = origin.includes("ravell") ? `${origin}/games` : origin;
	window.open(`${site}/social/${network}?success=${site}/auth/go`);
}

checkExpiry();
setInterval(checkExpiry, MINUTE);
crossTab("logout", () => location.reload());
setTimeout(() => {
	const ends = current()?.exp;
	if (ends) console.log("The session ends at", new Date(ends * 1000));
}, 1000);
