import crossTab from "../../../kvw/source/services/cross-tab";
import { readQuery } from "../../../kvw/source/services/network/query";
import { startedAt } from "../../services/social-window";
import urlRouter, { type Handler } from "../../services/url-router";

const CHANNEL = "social:callback";

async function finish(outcome: object): Promise<void> {
	const service = await import("../../services/social.service");
	await service.finish(outcome);
}

/**
 * Ends a social sign-in, which arrives at "/auth/go". A second window hands what the auth server
 * answered to the tab that began it, and closes. Some browsers have only one: there it is the same
 * tab, which goes back to its page.
 */
const socialCallback: Handler = ({ querystring }) => {
	// A login token must not stay in the address.
	history.replaceState(null, "", location.pathname);
	const { token, confirmationToken, email } = readQuery(querystring);
	const start = startedAt();
	if (start) {
		// Who is signed in by this loads that page afresh.
		history.replaceState(null, "", start);
		return finish({ token, confirmationToken, email }).finally(() =>
			urlRouter.replace(start),
		);
	}
	crossTab(CHANNEL, {
		token,
		confirmationToken,
		email,
		rnd: Math.random(),
	});
	setTimeout(() => {
		window.close();
		// Browsers close only what a page has opened: whoever came by himself would see nothing.
		if (!window.closed) urlRouter.replace("/login");
	}, 1100);
	return undefined;
};

// Anybody can lead a visitor to an address that carries a token, which must not sign the visitor in.
crossTab(CHANNEL, async (outcome: object) => {
	if (startedAt()) await finish(outcome);
});

export default socialCallback;
