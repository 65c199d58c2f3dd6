import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import type { Article } from "../../../kvw/source/models/article";
import { Task } from "../../../kvw/source/services/loading/task";
import { announce } from "../../../kvw/source/services/page/announce";
import { plain } from "../../../kvw/source/services/texts/markup";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { article, items, notFound } from "../../services/articles";
import wp from "../../services/wp.service";
import template from "./template";

const wish = { per_page: 100, orderby: "menu_order", order: "asc" };

/** The help centre: categories with their articles, and one of these beside them, which the address names. */
@Page("/support-center/:slug")
@Template(template)
@Translation("support")
@Attribute("slug", String)
export class SupportPage extends ComponentElement {
	declare t: Translate;
	declare slug: string | undefined;

	/** Which categories are unfolded, by id. */
	readonly unfolded = new Map<number, boolean>();
	/** On phones, whether the article lies over the menu. */
	isArticleShown = true;
	/** The title that people who hear the page have heard last. */
	#told = "";

	readonly help = new Task(this, async () =>
		items(await wp.articles(wish)),
	).take(() => this.#follow());

	get articles(): Article[] {
		return this.help.answer?.map(article) ?? [];
	}

	get categories(): Article[] {
		return this.articles.filter(({ parent }) => !parent);
	}

	articlesOf(category?: Article): Article[] {
		return this.articles.filter(
			({ parent }) => parent && parent === category?.id,
		);
	}

	/** The one that the address names, or else the first. */
	get article(): Article {
		const { slug } = this;
		const found = slug
			? this.articles.find((one) => one.parent && one.slug === slug)
			: this.articlesOf(this.categories[0])[0];
		return found ?? notFound;
	}

	override attached() {
		scrollTo(0, 0);
		this.#told = "";
		this.help.run();
	}

	onLocale() {
		this.help.run();
	}

	slugChange() {
		if (this.help.answer) this.#follow();
	}

	/** Shows the article of the address, and its place in the menu. */
	#follow() {
		const { parent, slug, title } = this.article;
		if (slug) this.slug = slug;
		if (parent) this.unfolded.set(parent, true);
		this.isArticleShown = true;
		this.render();
		// It changes beside the menu in which they have chosen it.
		const name = plain(title);
		if (name !== this.#told) announce(name);
		this.#told = name;
	}
}

export default factory(SupportPage);
