import { storedTokens } from "../../kvw/source/services/login-token";
import { isRecent, login } from "../services/auth.service";
import type { Handler } from "../services/url-router";

/** Renews a token that isn't recent before the page is shown, whatever comes of it. */
const refreshToken: Handler = async ({ samePage }, next) => {
	if (!samePage && storedTokens().token && !isRecent())
		await login("token").catch(console.warn);
	next();
};

export default refreshToken;
