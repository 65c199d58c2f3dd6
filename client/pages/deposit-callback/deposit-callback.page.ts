import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { $, type VNode } from "../../../kvw/source/lib/template";
import { plain } from "../../../kvw/source/services/texts/markup";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { entitle } from "../../services/heading";
import css from "../missing/style.css?inline";

/** Anybody can write anything into an address: only the states of the table are shown. */
function sentence(page: DepositCallbackPage): VNode {
	const { state, t } = page;
	const textOf = (key: string) => t.html(`@deposit_callback.${key}`, {}, "");
	const markup = (state && textOf(state)) || textOf("default");
	// Those who hear the page are told the outcome, too.
	entitle(page, plain(markup) || t("@header.routes.deposit-callback"));
	return $("h1", { class: "title", "[innerHTML]": markup });
}

/**
 * Where a payment ends that was started in the phone app.
 *
 * @attr {String} state "success", "error" or "cancelled"
 */
@Page("/deposit-callback/:state/")
@Template((page: DepositCallbackPage) => [
	$("style", {}, [css]),
	$("div", { class: "empty" }, [sentence(page)]),
])
@Translation("deposit_callback")
@Attribute("state", String)
export class DepositCallbackPage extends ComponentElement {
	declare t: Translate;
	declare state: string | undefined;
}

export default factory(DepositCallbackPage);
