import { localStore } from "../../kvw/source/services/storage";
import { isRecent, login } from "../services/auth.service";
import type { Handler } from "../services/url-router";

/** Renews a token that isn't recent before the page is shown, whatever comes of it. */
const refreshToken: Handler = async ({ samePage }, next) => {
	const token = localStore.getItem("kvToken");
	if (token && !samePage && !isRecent())
		await login("token", { token }).catch(console.warn);
	next();
};

export default refreshToken;
