import type { BetSlip as Slip } from "../../kvw/source/models/bet-slip";
import type { BetSlip } from "../../kvw/source/organisms/bet-slip/bet-slip";
import type { Translate } from "../../kvw/source/services/texts/translation";
import { ensureUser } from "./login.service";

/** A guest has pressed to place a bet: once signed in, he needn't press again. */
export async function logInAndPlace(
	t: Translate,
	{ component, slip }: { component: BetSlip; slip: Slip },
): Promise<void> {
	if (await ensureUser(t("@live_results.login_to_place_bet")))
		component.showConfirm(slip);
}
