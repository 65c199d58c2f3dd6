import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { $ } from "../../lib/template";
import { Odds } from "../../models/odds";
import emitter from "../../services/emitter";
import { type Translate, Translation } from "../../services/texts/translation";
import css from "./style.css?inline";

const figures = {
	average_odds: "averageOdds",
	total_stake: "totalStake",
	potential_loss: "potentialLoss",
	liability: "liability",
} as const;

const sign = (value: number) => (value < 0 ? "negative" : "positive");

/**
 * What the operator has taken for one outcome and stands to lose on it. Only slips with a single bet count.
 *
 * @attr {Odds} odds the outcome
 */
@Component("kv")
@Template(({ odds, t }: OddDetails) => [
	$("style", {}, [css]),
	odds &&
		$(
			"dl",
			{},
			Object.entries(figures).map(([key, field]) =>
				$("div", { key }, [
					$("dt", {}, [t(key)]),
					$("dd", { class: sign(odds[field]) }, [odds[field].toFixed(2)]),
				]),
			),
		),
])
@Translation("odd-details")
@Attribute("odds", Odds)
export class OddDetails extends ComponentElement {
	declare t: Translate;
	declare odds: Odds | undefined;

	override attached() {
		this.listen(emitter, "books:loaded", () => this.render());
	}
}

export default factory(OddDetails);

declare global {
	interface HTMLElementTagNameMap {
		"kv-odd-details": OddDetails;
	}
}
