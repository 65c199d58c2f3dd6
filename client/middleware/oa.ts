import { isSecret } from "../services/secret-address";
import type { Handler } from "../services/url-router";

declare global {
	/** Command queue of the advertising tag, if the page has one. */
	var _odaq: unknown[][] | undefined;
}

let section: string | undefined;

/**
 * Reports to the advertising tag when the visitor enters another section of the site. The tag reads the
 * address itself.
 */
const reportSection: Handler = ({ pathname }, next) => {
	const [, first] = pathname.split("/");
	if (globalThis._odaq && first !== section && !isSecret(pathname)) {
		globalThis._odaq.push(["setSiteId", "LUMORA"], ["trackPageView"]);
		section = first;
	}
	next();
};

export default reportSection;
