import { parse } from "qs";
import crossTab from "../../../kvw/source/services/cross-tab";
import type { Handler } from "../../services/url-router";

/**
 * Ends a social sign-in, whose second window arrives at "/auth/go": hands what the auth server
 * answered to the tab that began it, and closes the window.
 */
const socialCallback: Handler = ({ querystring }) => {
	// A login token must not stay in the address.
	history.replaceState(null, "", location.pathname);
	const { token, confirmationToken, email } = parse(querystring);
	crossTab("social:callback", {
		token,
		confirmationToken,
		email,
		rnd: Math.random(),
	});
	setTimeout(() => window.close(), 1100);
};

export default socialCallback;
