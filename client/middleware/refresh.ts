import { storedTokens } from "../../kvw/source/services/network/login-token";
import { localStore } from "../../kvw/source/services/page/storage";
import { isRecent, login } from "../services/auth.service";
import type { Handler } from "../services/url-router";

const LEAVING = 1000;

/** The next start is that of a guest, unless the token has been renewed by then. */
const forget = (token: string) =>
	// The requests of a page that is being left fail, too: it ends before this.
	setTimeout(() => {
		if (storedTokens().token === token) localStore.removeItem("kvToken");
	}, LEAVING);

/** Renews a token that isn't recent before the page is shown, whatever comes of it. */
const refreshToken: Handler = async ({ samePage }, next) => {
	const { token } = storedTokens();
	if (!samePage && token && !isRecent()) {
		// Firefox breaks off requests as soon as a page is being left, however long the next one takes. Where
		// people stay after all, as with a download, the next start only tries once more.
		let isLeft = false;
		const leave = () => {
			isLeft = true;
		};
		addEventListener("beforeunload", leave);
		await login("token").catch((error) => {
			console.warn(error);
			if (!isLeft) forget(token);
		});
		removeEventListener("beforeunload", leave);
	}
	next();
};

export default refreshToken;
