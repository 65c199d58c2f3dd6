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

/** The articles of each category, in the order in which they are shown. */
export const categories = {
	about: ["platform"],
	founders: ["founder_one", "founder_two"],
	advisors: ["advisor_one", "advisor_two"],
	contact_us: ["contact_us"],
};

export type Category = keyof typeof categories;

/** Presents the brand. Its articles are translations that hold markup. */
@Page("/about")
@Template(template)
@Translation("about")
export class AboutPage extends ComponentElement {
	declare t: Translate;
	selectedCategory: Category = "about";
}

export default factory(AboutPage);
