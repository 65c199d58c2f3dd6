import http from "../../kvw/source/services/http";
import { failureKey } from "../../kvw/source/services/network/failure";
import {
	hasEnded,
	storedTokens,
} from "../../kvw/source/services/network/login-token";
import type { SignedIn } from "./auth.service";

/**
 * Waits until no other tab renews the session; the result lets the next one do so. Browsers without
 * locks, or without site data, wait for nobody.
 */
export const ourTurn = (): Promise<() => void> =>
	new Promise((begin) => {
		const hold = () => new Promise<void>(begin);
		const free = () => begin(() => {});
		if (navigator.locks) navigator.locks.request("session", hold).catch(free);
		else free();
	});

/**
 * Sends the session's tokens for new ones. Whoever never heard the answer, because it got lost or he left
 * the page too early, holds a refresh token that is spent: then the login token alone renews the session.
 */
export async function renewTokens(fields: object): Promise<SignedIn> {
	const { token, refreshToken } = storedTokens();
	const renew = (tokens: object) =>
		http.patch<SignedIn>("/auth", { ...tokens, token, ...fields });
	try {
		return await renew({ refreshToken });
	} catch (error) {
		const isSpent = refreshToken && failureKey(error) === "user.invalid_login";
		if (!isSpent || !token || hasEnded(token)) throw error;
		return renew({});
	}
}
