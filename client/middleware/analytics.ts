import analytics, {
	publicPath,
} from "../../kvw/source/services/page/analytics";
import type { Handler } from "../services/url-router";

/**
 * Reports each page view. The parameters of the page's route, which may be secret, are known once it
 * was answered; nobody has seen the page of an address that was overtaken.
 */
const reportPageView: Handler = ({ pathname, params, signal }, next) => {
	next();
	if (signal.aborted) return;
	analytics("send", {
		hitType: "pageview",
		page: publicPath(pathname, params),
	});
};

export default reportPageView;
