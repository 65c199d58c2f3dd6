import analytics, { publicPath } from "../../kvw/source/services/analytics";
import type { Handler } from "../services/url-router";

/** Reports each page view. The parameters of the page's route are known once it was answered. */
const reportPageView: Handler = ({ pathname, params }, next) => {
	next();
	analytics("send", {
		hitType: "pageview",
		page: publicPath(pathname, params),
	});
};

export default reportPageView;
