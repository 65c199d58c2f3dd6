import http from "../../kvw/source/services/http";
import { storedTokens } from "../../kvw/source/services/network/login-token";
import { isUnanswered } from "../../kvw/source/services/network/request";
import { tabStore } from "../../kvw/source/services/page/storage";
import { turn } from "../../kvw/source/services/page/turn";
import type { SignedIn } from "./auth.service";

/** Waits until no other tab renews the session; the result lets the next one do so. */
export const ourTurn = () => turn("session");

/** The refresh token that this tab has sent, as long as no answer has come. */
const SENT = "refresh:sent";

/**
 * Sends the session's tokens for new ones. A page that is left too early never hears the answer, and
 * its refresh token is spent: then the login token alone renews the session.
 */
export async function renewTokens(fields: object): Promise<SignedIn> {
	const { token, refreshToken } = storedTokens();
	const isSpent = refreshToken === tabStore.getItem(SENT);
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
