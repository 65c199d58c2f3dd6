/*
 * Wraps the landing component in a page and names that page after the two banner texts. The title
 * is set inside the template, so it follows the texts at each drawing.
 */
import "../../components/lumora-landing/lumora-landing.component";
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
import { entitle } from "../../services/heading";

/** The page that greets visitors. */
@Page("/front")
@Template((page: FrontPage) => {
	// If the second text is empty, `trim` takes off the space that is left at the end.
	const { t } = page;
	// The landing page's own heading.
	entitle(page, `${t("banner_title")} ${t("banner_title_namber")}`.trim());
	return [$("kv-lumora-landing")];
})
@Translation("front_page")
export class FrontPage extends ComponentElement {
	declare t: Translate;

	override attached() {
		this.classList.add("full-width");
	}
}

export default factory(FrontPage);
