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

/** Only texts of the table may hold markup: a state that has none comes as it stands in the address. */
function sentence(page: DepositCallbackPage): VNode {
	const { state, t } = page;
	const key = `@deposit_callback.${state || "default"}`;
	const markup = t.html(key, {}, "");
	// Those who hear the page are told the outcome, too.
	entitle(page, plain(markup) || t("@header.routes.deposit-callback"));
	return markup
		? $("h1", { key: "known", class: "title" }, [{ "[innerHTML]": markup }])
		: $("h1", { key: "unknown", class: "title" }, [t(key, {}, state)]);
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
