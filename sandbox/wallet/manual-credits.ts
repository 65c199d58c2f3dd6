/*
 * Records a request to credit a user's wallet, made by an administrator. It checks the amount and
 * the user, then hands an ordinary deposit to begin with the status "requested", so no balance
 * changes here; advance books the money once the request turns "approved".
 */
import type { Call } from "../frame/call";
import { part } from "../frame/part";
import { refuse } from "../frame/refusal";
import { cents } from "./bets";
import { text } from "./new-payment";
import { begin } from "./payments";
import { isManualCredit } from "./providers";

/** Notes what an administrator wants to give somebody. It is paid once it has been approved. */
function credit(call: Call): object {
	call.only("admin");
	const { world, body } = call;
	const { wallet } = world;
	const sent = (body.manualCredit ?? {}) as Record<string, unknown>;
	const no = (reason: string) =>
		refuse("manual_credit.refused", { errors: { base: [reason] } });
	const amount = cents(Number(sent.amount));
	// NaN fails the first test and Infinity the second.
	if (!(amount > 0 && Number.isFinite(amount))) {
		no("The amount must be above 0.");
	}
	// The default runs when the lookup finds nobody, so begin is never reached without a payer.
	const [payer = no("There is no such user.")] = wallet.users.where(
		"uid",
		Number(sent.user_id),
	);
	const comment = text(sent.comment) ?? null;
	const { id } = begin(world, payer, {
		providerId: wallet.providers.find(isManualCredit)?.id ?? null,
		operation: "deposit",
		amount,
		status: "requested",
		comment,
	});
	return { manualCredit: { id, amount, comment, user_id: payer.uid } };
}

export default part({
	api: "wallet",
	path: "manual_credits",
	calls: { POST: credit },
});
