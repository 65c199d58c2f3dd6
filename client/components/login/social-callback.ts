import { parse } from "qs";
import crossTab from "../../../kvw/source/services/cross-tab";
import { endsHere } from "../../services/social-window";
import type { Handler } from "../../services/url-router";

const CHANNEL = "social:callback";

/**
 * Ends a social sign-in, whose second window arrives at "/auth/go": hands what the auth server
 * answered to the tab that began it, and closes the window.
 */
const socialCallback: Handler = ({ querystring }) => {
	// A login token must not stay in the address.
	history.replaceState(null, "", location.pathname);
	const { token, confirmationToken, email } = parse(querystring);
	crossTab(CHANNEL, {
		token,
		confirmationToken,
		email,
		rnd: Math.random(),
	});
	setTimeout(() => window.close(), 1100);
};

// Anybody can lead a visitor to an address that carries a token, which must not sign the visitor in.
crossTab(CHANNEL, async (outcome: object) => {
	if (!endsHere()) return;
	const { finish } = await import("../../services/social.service");
	await finish(outcome);
});

export default socialCallback;
