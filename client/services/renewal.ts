import http from "../../kvw/source/services/http";
import {
	hasEnded,
	storedTokens,
} from "../../kvw/source/services/network/login-token";
import { isUnanswered } from "../../kvw/source/services/network/request";
import { tabStore } from "../../kvw/source/services/page/storage";
import { takeTurn, turn } from "../../kvw/source/services/page/turn";
import type { SignedIn } from "./auth.service";

/** The refresh token that was sent, as long as no answer has come here. */
const SENT = "refresh:sent";

/** A renewal rarely takes as long. */
const PATIENCE = 10_000;

/**
 * Waits until no other tab renews the session; the result lets the next one do so. One that has fallen asleep
 * meanwhile loses its turn. What it has sent may have served, so that this tab goes on without it.
 */
export async function ourTurn(): Promise<() => void> {
	// Of several tabs that wait, one goes first.
	const patience = PATIENCE * (1 + Math.random() / 2);
	try {
		return await turn("session", AbortSignal.timeout(patience));
	} catch {
		tabStore.setItem(SENT, storedTokens().refreshToken ?? "");
		return takeTurn("session");
	}
}

/**
 * Sends the session's tokens for new ones. A page that is left too early never hears the answer, and
 * its refresh token is spent: then the login token alone renews the session.
 */
export async function renewTokens(fields: object): Promise<SignedIn> {
	const { token, refreshToken } = storedTokens();
	// Once the login token has ended, only the other one can help: perhaps it never arrived.
	const isSpent = refreshToken === tabStore.getItem(SENT) && !hasEnded(token);
	if (refreshToken) tabStore.setItem(SENT, refreshToken);
	try {
		const user = await http.patch<SignedIn>("/auth", {
			refreshToken: isSpent ? undefined : refreshToken,
			token,
			...fields,
		});
		tabStore.removeItem(SENT);
		return user;
	} catch (error) {
		if (!isUnanswered(error)) tabStore.removeItem(SENT);
		throw error;
	}
}
