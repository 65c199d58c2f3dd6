import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { Provider } from "../../models/tillora/provider";
import { type Translate, Translation } from "../../services/texts/translation";
import template from "./template";

/**
 * A way to pay in or out, as a row to press: its bounds, its fee and what to know of it. Whoever lists
 * them listens for clicks.
 *
 * @attr {JSON} provider the wallet's record
 * @attr {Boolean} deposit shows what holds for paying in, not for paying out
 * @attr {Boolean} last no line below the row
 */
@Component("kv")
@Template(template)
@Translation("provider")
@Attribute("provider", JSON)
@Attribute("deposit", Boolean)
@Attribute("last", Boolean)
export class PaymentProvider extends ComponentElement {
	declare t: Translate;
	declare provider: Provider | undefined;
	declare deposit: boolean;
	declare last: boolean;
}

export default factory(PaymentProvider);

declare global {
	interface HTMLElementTagNameMap {
		"kv-payment-provider": PaymentProvider;
	}
}
