/*
 * Puts the notice that `refused` builds on an address of its own, with the styles of the missing
 * page. The notice asks for a component with `t`, so the class needs no other member.
 */
import {
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { $ } from "../../../kvw/source/lib/template";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import css from "../missing/style.css?inline";
import { refused } from "./refused";

/** Where providers lead back to when a payment didn't go through. */
@Page("/error")
@Template((page: ErrorPaymentPage) => [$("style", {}, [css]), refused(page)])
@Translation("error_page")
export class ErrorPaymentPage extends ComponentElement {
	declare t: Translate;
}

export default factory(ErrorPaymentPage);
