import { Token } from "../../lib/token";
import { config } from "../config";
import emitter from "../emitter";
import { localStore } from "../page/storage";
import { checkEarlyAnswers } from "./request";
import { serverNow } from "./server-time";

/** What a login token says about its user. The servers check it; here it only decides what is shown. */
export interface LoginPayload {
	/** The user's id in the auth API. */
	id: number;
	role: string;
	username: string;
	email: string;
	/** End and start of its validity, in seconds. */
	exp: number;
	iat: number;
	/** The user should check the stored personal data. */
	confirmDetails?: boolean;
}

export interface Tokens {
	token: string;
	/** Renews the session; one that came without a log-in of ours has none. */
	refreshToken?: string | undefined;
}

/** What a token says; nothing for one that can't be read. */
export function payload(token?: string): LoginPayload | undefined {
	if (!token) return undefined;
	const data = Token.decodeJwt(token);
	if (!Object.keys(data).length) return undefined;
	// Other issuers name the user elsewhere.
	const id = data.id ?? data.sub ?? data.uid;
	return { ...data, id } as LoginPayload;
}

export const hasEnded = (token?: string): boolean => {
	const ends = payload(token)?.exp;
	return Boolean(ends && ends * 1000 <= serverNow());
};

/**
 * Who is signed in; nobody for a guest and for a token that can't be read. Whatever depends on it
 * asks here, each time.
 */
export const signedIn = (): LoginPayload | undefined => payload(config.token);

/**
 * Whether people have to sign in before they do what only users can: guests, and those whose session has
 * run out. Of one that the server has ended, its answers tell.
 */
export const mustSignIn = (): boolean => !signedIn() || hasEnded(config.token);

// Another tab may have signed somebody else in since, and a token that has ended is a guest's.
checkEarlyAnswers(
	(token) => payload(token)?.id === signedIn()?.id && !hasEnded(token),
);

/** The tokens that all tabs share. */
export const storedTokens = (): Partial<Tokens> => ({
	token: localStore.getItem("kvToken") ?? undefined,
	refreshToken: localStore.getItem("refreshToken") ?? undefined,
});

/**
 * Makes an answer's token the one that is used and stored from now on. An answer without one has
 * signed nobody in.
 */
export function adopt({ token, refreshToken }: Tokens): void {
	if (!token) throw new TypeError("The answer holds no login token");
	config.token = token;
	localStore.setItem("kvToken", token);
	if (refreshToken) localStore.setItem("refreshToken", refreshToken);
	else localStore.removeItem("refreshToken");
	emitter.emit("token:adopted");
}

/** Makes a guest of who is signed in. */
export function dropTokens(): void {
	delete config.token;
	localStore.removeItem("kvToken");
	localStore.removeItem("refreshToken");
	emitter.emit("token:dropped");
}
