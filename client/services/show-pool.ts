/*
 * Sends a bet to the view that fits its pool's game, since `pool.uid` numbers a different thing in
 * each. Fantasy teams open by address in a new window, while orders and slips become dialogs whose
 * code is loaded on demand.
 */
import {
	moduleFor,
	withModule,
} from "../../kvw/source/atoms/module-loader/module-loader";
import { e } from "../../kvw/source/lib/e";
import type { Bet } from "../../kvw/source/models/tillora/bet";
import { modal } from "../../kvw/source/services/overlays/modal";
import { ROUTER } from "../../kvw/source/services/router";
import { translate } from "../../kvw/source/services/texts/translation";

const loadSlip = () =>
	import("../../kvw/source/organisms/bet-slip-details/bet-slip-details");

const loadOrders = () =>
	import("../../kvw/source/organisms/moxley-exchange-details/show-order");

/** Opens the team, the order or the bet slip that a movement of money belongs to. */
export async function showPool(
	{ pool, uid }: Bet,
	slipTitle?: string,
): Promise<void> {
	if (!pool) return;
	if (pool.game === "fantasy") {
		const team = { tournament: pool.uid, fantasyTeam: uid };
		open(ROUTER.link("fantasy-team", team));
		return;
	}
	// Fetched only after the fantasy branch, which opens its window without awaiting anything
	// first.
	const title = await translate("cashier.betslip_id");
	if (pool.game === "exchange") {
		const { showOrder } = await moduleFor(loadOrders);
		await showOrder(pool.uid, title);
		return;
	}
	const slip = e("kv-bet-slip-details", { slip: pool.uid });
	// Without a title of the caller's, pool 41 gives "Bet slip 41" where the text is "Bet slip".
	const header = slipTitle ?? `${title} ${pool.uid}`;
	modal(withModule(slip, loadSlip), { header });
}
