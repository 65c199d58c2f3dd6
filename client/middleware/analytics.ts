import { config } from "../../kvw/source/services/config";
import analytics, {
	publicPath,
} from "../../kvw/source/services/page/analytics";
import type { Handler } from "../services/url-router";

/** What an address says of the campaign that has sent the visitor. */
const campaignOf = (querystring: string): string =>
	querystring
		.split("&")
		.filter((pair) => /^(utm_\w+|[dg]clid)=/.test(pair))
		.join("&");

/**
 * Reports each page view. The parameters of the page's route, which may be secret, are known once it
 * was answered; nobody has seen the page of an address that was overtaken.
 */
const reportPageView: Handler = (request, next) => {
	const { params, pathname, querystring, signal } = request;
	next();
	if (signal.aborted) return;
	const page = publicPath(pathname, params);
	// Without this the tracker reads the address itself, and sends it with every event.
	analytics("set", {
		location: `${config.baseUrl}${page}?${campaignOf(querystring)}`,
	});
	analytics("send", { hitType: "pageview", page });
};

export default reportPageView;
