import "../../atoms/bubble/bubble";
import "../../atoms/icons/icons";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { Answer } from "../../lib/model";
import { OddsExchange } from "../../models/betting";
import type { Odds } from "../../models/odds";
import { type Translate, Translation } from "../../services/texts/translation";
import template from "./template";

/** The answer that tells of one order: it stands there by itself, not in a list. */
export type OrderAnswer = Partial<Omit<Answer, "oddsExchanges">> & {
	oddsExchanges?: OddsExchange | undefined;
};

/**
 * An order of the betting exchange, for a dialog: what it cost and brings, and the outcome that it was
 * placed on. Whoever opens it gives the answer that it shows.
 *
 * @attr {OddsExchange} oddsExchange
 */
@Component("kv")
@Template(template)
@Translation("moxley_exch_details")
@Attribute("oddsExchange", OddsExchange)
export class MoxleyExchangeDetails extends ComponentElement {
	declare t: Translate;
	declare oddsExchange: OddsExchange | undefined;

	data?: OrderAnswer | undefined;

	/** The outcomes of its book, its own first. */
	get odds(): Odds[] {
		const { odds = [], oddsExchanges: order } = this.data ?? {};
		const isOwn = ({ id }: Odds) => id === order?.oddsId;
		return [...odds.filter(isOwn), ...odds.filter((one) => !isOwn(one))];
	}

	override attached() {
		this.load();
	}

	override changed() {
		this.load();
	}

	/** Shares the request of whoever has opened it. */
	async load() {
		try {
			await this.oddsExchange?.load();
			this.render();
		} catch (error) {
			console.warn(error);
		}
	}
}

export default factory(MoxleyExchangeDetails);

declare global {
	interface HTMLElementTagNameMap {
		"kv-moxley-exchange-details": MoxleyExchangeDetails;
	}
}
