import { ComponentElement } from "../../../kvw/source/lib/component";
import { $ } from "../../../kvw/source/lib/template";
import { plain } from "../../../kvw/source/services/texts/markup";
import type { Translate } from "../../../kvw/source/services/texts/translation";
import css from "../../pages/page.css?inline";
import { entitle, heading } from "../../services/heading";
import "./cms-page.component";

/** What the pages have in common that show one text of the editors' site. */
export class TextPage extends ComponentElement {
	declare t: Translate;
	/** The text's title, as the tab shows it. */
	name = "";

	get locale(): string {
		return this.kvwConfig.lang;
	}

	override attached() {
		scrollTo(0, 0);
	}
}

/** The template of such a page. Until its text has come, the route's name is that of the page. */
export const textOf = (slug: string, route: string) => (page: TextPage) => {
	if (page.name) entitle(page, page.name);
	return [
		$("style", {}, [css]),
		!page.name &&
			heading(page, page.t(`@header.routes.${route}`), { isHidden: true }),
		$("kv-cms-page", {
			slug,
			locale: page.locale,
			"(pageChanged)": (event) => {
				page.name = plain(event.page.title);
				page.render();
			},
		}),
	];
};
