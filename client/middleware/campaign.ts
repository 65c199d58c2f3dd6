/*
 * Picks campaign and affiliate parameters out of the query, hands on or stores them, and lets the
 * request continue without waiting for the calls it starts, whose failures are only logged.
 */
import { readQuery } from "../../kvw/source/services/network/query";
import { localStore } from "../../kvw/source/services/page/storage";
import { locale } from "../../kvw/source/services/texts/translation";
import { attachCampaign } from "../services/campaign";
import type { Handler } from "../services/url-router";

/** Keeps what an address says of the campaign or affiliate that sent the visitor. */
const captureCampaign: Handler = ({ querystring }, next) => {
	const query = readQuery(querystring);
	const { campaign, affiliate_request_id: request, affiliate_locale } = query;
	if (typeof campaign === "string")
		attachCampaign({ code: campaign }).catch(console.warn);
	if (typeof request === "string" && request) {
		const named = String(affiliate_locale).toLowerCase();
		// "HI" gives "hi"; "en-GB", or a missing locale, which reads "undefined", fails the
		// pattern: then "en" is stored, but the page's language stays.
		const language = /^[a-z]{2}$/.test(named) ? named : undefined;
		localStore.setItem("affiliateRequestId", request);
		localStore.setItem("affiliateLocale", language ?? "en");
		if (language) locale(language).catch(console.warn);
	}
	next();
};

export default captureCampaign;
