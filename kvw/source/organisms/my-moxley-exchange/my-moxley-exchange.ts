import { Component, factory, Template } from "../../lib/component";
import type { BetSlip } from "../../models/bet-slip";
import { OddsExchange } from "../../models/betting";
import { Translation } from "../../services/texts/translation";
import { BetHistory, type BetQuery } from "../my-bets/bet-history";
import template from "../my-bets/template";

/**
 * The user's orders on the betting exchange, which come in the form of bet slips.
 *
 * @attr {Number} page from 0
 * @attr {Number} total the number of orders on all pages, set by each answer
 * @fires show:pool {bet} when a row is pressed: its host shows the order
 */
@Component("kv")
@Template(template)
@Translation("my_bets")
export class MyMoxleyExchange extends BetHistory {
	declare fires: { "show:pool": { bet: BetSlip } };

	readonly columns = [
		"betslip",
		"created",
		"odds",
		"stake",
		"payout",
		"status",
	];
	readonly sortColumns = this.columns;

	protected ask(query: BetQuery) {
		return OddsExchange.load("bet_list", { ...query, $reload: true });
	}

	numberOf({ id }: BetSlip) {
		return String(id);
	}

	winOf({ odds, stake }: BetSlip) {
		return stake * (Number(odds) || 0);
	}

	priceText({ odds }: BetSlip) {
		return String(odds ?? "");
	}

	open(bet: BetSlip) {
		this.emit("show:pool", { bet });
	}
}

export default factory(MyMoxleyExchange);

declare global {
	interface HTMLElementTagNameMap {
		"kv-my-moxley-exchange": MyMoxleyExchange;
	}
}
