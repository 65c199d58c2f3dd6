/*
 * Shows a notice with a translated title and text, and a button that leads to the start page at
 * "/". The template takes its texts from `page.t`, and the class adds no state or behaviour of its
 * own.
 */
import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/icons/icons";
import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { $ } from "../../../kvw/source/lib/template";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import { heading } from "../../services/heading";
import css from "./style.css?inline";

/** Stands where an address leads to no page. It has no address of its own. */
@Component("zxt")
@Template((page: MissingPage) => [
	$("style", {}, [css]),
	$("div", { class: "empty" }, [
		$("kv-icon", { name: "ui--question" }),
		heading(page, page.t("title")),
		$("p", {}, [page.t("text")]),
		$("kv-button", { primary: true, href: "/" }, [page.t("home")]),
	]),
])
@Translation("missing_page")
export class MissingPage extends ComponentElement {
	/**
	 * `declare` gives the type alone: no field is created that could hide a `t` set elsewhere.
	 */
	declare t: Translate;
}

export default factory(MissingPage);
