/*
 * Answers a super administrator's request for the users who may be given tickets, reduced to id,
 * uid and name. The query's scope picks the way: "campaign" finds users by a campaign's code,
 * anything else goes by their deposits. Both ways only read the wallet's records.
 */
import type { Call } from "../frame/call";
import { part } from "../frame/part";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import { isManualCredit } from "./providers";

type Payer = Row<"wallet", "users">;

/** Whom a campaign has brought. */
function broughtBy({ world: { wallet }, query }: Call): Payer[] {
	const campaign =
		wallet.campaigns.find(({ code }) => code === query.code) ??
		refuse("campaign.not_found", {}, 404);
	return wallet.users.filter(({ campaignId }) => campaignId === campaign.id);
}

/**
 * Who has paid in such an amount within a period. The form also sends what was typed for other ways to
 * choose people: that doesn't count here.
 */
function depositors(call: Call): Payer[] {
	const { transactionRequests, providers, users } = call.world.wallet;
	// A missing or unreadable date parses to NaN, which is falsy, so that end of the period stays
	// open.
	const from = Date.parse(call.text("from") ?? "") || 0;
	const to = Date.parse(call.text("to") ?? "") || Number.POSITIVE_INFINITY;
	const least = call.number("min") ?? 0;
	const most = call.number("max") ?? Number.POSITIVE_INFINITY;
	// Each deposit is measured by itself: with a min of 50, two deposits of 30 don't count.
	const paid = transactionRequests.filter((one) => {
		const time = Date.parse(one.createdAt);
		const provider = providers.get(one.providerId);
		return (
			one.operation === "deposit" &&
			one.status === "approved" &&
			provider !== undefined &&
			!isManualCredit(provider) &&
			time >= from &&
			time <= to &&
			one.amount >= least &&
			one.amount <= most
		);
	});
	// The Set compares records by identity, so somebody with two matching deposits is listed once
	// if both lookups give the same object.
	return [...new Set(paid.map(({ userId }) => users.need(userId)))];
}

export default part({
	api: "wallet",
	path: "users",
	calls: {
		"GET for_tickets": (call) => {
			if (!call.signedIn().isSuperAdmin) refuse("user.not_allowed", {}, 403);
			const isCampaign = call.query.scope === "campaign";
			const found = isCampaign ? broughtBy(call) : depositors(call);
			return { users: found.map(({ id, uid, name }) => ({ id, uid, name })) };
		},
	},
});
