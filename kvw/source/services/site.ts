import { request } from "./request";

/**
 * Asks the site that the page came from whether it is there. If it is, a module that can't be loaded
 * has gone with a new version, whose own modules come with a reload.
 */
export const askSite = (): Promise<Response> =>
	request(location.pathname, {
		method: "HEAD",
		headers: { Accept: "text/html" },
		cache: "no-store",
	});
