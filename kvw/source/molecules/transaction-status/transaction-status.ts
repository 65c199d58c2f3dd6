import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { $ } from "../../lib/template";
import { type Translate, Translation } from "../../services/texts/translation";
import css from "./style.css?inline";

/**
 * How a deposit or a withdrawal stands.
 *
 * @attr {String} status as the wallet names it
 * @attr {Number} amount not shown
 */
@Component("kv")
@Template(({ status, t }: TransactionStatus) => [
	$("style", {}, [css]),
	status && $("span", { class: ["status", status] }, [t(status)]),
])
@Translation("transactions")
@Attribute("status", String)
@Attribute("amount", Number)
export class TransactionStatus extends ComponentElement {
	declare t: Translate;
	declare status: string | undefined;
	declare amount: number | undefined;
}

export default factory(TransactionStatus);

declare global {
	interface HTMLElementTagNameMap {
		"kv-transaction-status": TransactionStatus;
	}
}
