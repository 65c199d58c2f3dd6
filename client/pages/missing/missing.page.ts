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
import css from "./style.css?inline";

/** Stands where an address leads to no page. It has no address of its own. */
@Component("zxt")
@Template(({ t }: MissingPage) => [
	$("style", {}, [css]),
	$("div", { class: "empty" }, [
		$("kv-icon", { name: "ui--question" }),
		$("h1", { class: "title" }, [t("title")]),
		$("p", {}, [t("text")]),
		$("kv-button", { primary: true, href: "/" }, [t("home")]),
	]),
])
@Translation("missing_page")
export class MissingPage extends ComponentElement {
	declare t: Translate;
}

export default factory(MissingPage);
