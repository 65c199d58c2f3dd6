import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { BetSlip } from "../../models/betting";
import { Task } from "../../services/loading/task";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/bubble/bubble";
import "../../atoms/loader/loader";
import template from "./template";

/**
 * A bet slip that has been placed: what was picked at which prices, and what has come of it.
 *
 * @attr {BetSlip} slip
 */
@Component("kv")
@Template(template)
@Translation("bet_slip_details")
@Attribute("slip", BetSlip)
export class BetSlipDetails extends ComponentElement {
	declare t: Translate;
	declare slip: BetSlip | undefined;

	readonly loading = new Task(
		this,
		(slip: BetSlip) => slip.load({ $reload: true }),
		"betSlip",
	);

	override attached() {
		if (this.slip) this.loading.run(this.slip);
	}

	slipChange() {
		this.loading.clear();
		if (this.slip) this.loading.run(this.slip);
	}
}

export default factory(BetSlipDetails);

declare global {
	interface HTMLElementTagNameMap {
		"kv-bet-slip-details": BetSlipDetails;
	}
}
