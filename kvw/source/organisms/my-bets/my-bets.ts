import { withModule } from "../../atoms/module-loader/module-loader";
import { Component, factory, Template } from "../../lib/component";
import { e } from "../../lib/e";
import { BetSlip } from "../../models/betting";
import { round } from "../../models/rounding";
import { modal } from "../../services/overlays/modal";
import { Translation } from "../../services/texts/translation";
import { BetHistory, type BetQuery } from "./bet-history";
import template from "./template";

/**
 * The bet slips that the user has placed in the sportsbook. A row opens its slip.
 *
 * @attr {Number} page from 0
 * @attr {Number} total the number of slips on all pages, set by each answer
 */
@Component("kv")
@Template(template)
@Translation("my_bets")
export class MyBets extends BetHistory {
	readonly columns = [
		"created",
		"betslip",
		"stake",
		"odds",
		"payout",
		"type",
		"status",
	];
	readonly sortColumns = this.columns.filter((column) => column !== "type");

	protected ask(query: BetQuery) {
		return BetSlip.load({ ...query, $reload: true });
	}

	numberOf({ id }: BetSlip) {
		return `b${id}`;
	}

	winOf({ possibleWin }: BetSlip) {
		return possibleWin;
	}

	priceText({ totalOdds }: BetSlip) {
		return round(totalOdds, 2).toFixed(2);
	}

	open(slip: BetSlip) {
		const header = `${this.t("betslip")} (${slip.id})`;
		const load = () => import("../bet-slip-details/bet-slip-details");
		modal(withModule(e("kv-bet-slip-details", { slip }), load), { header });
	}
}

export default factory(MyBets);

declare global {
	interface HTMLElementTagNameMap {
		"kv-my-bets": MyBets;
	}
}
