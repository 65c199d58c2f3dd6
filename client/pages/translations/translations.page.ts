/*
 * Registers the page at `/translations` with the option `needsUser` and leaves the drawing to its
 * template.
 */
import {
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import template from "./template";

/** Where administrators, support and translators write the app's texts. */
@Page("/translations", {}, { needsUser: true })
@Template(template)
@Translation("translations")
export class TranslationsPage extends ComponentElement {
	declare t: Translate;

	override created() {
		// Set on the page's own element, which the template doesn't draw.
		this.classList.add("full-width");
	}
}

export default factory(TranslationsPage);
