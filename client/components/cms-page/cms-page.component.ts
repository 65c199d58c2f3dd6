import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import type { Article, ArticleData } from "../../../kvw/source/models/article";
import { Task } from "../../../kvw/source/services/loading/task";
import { complete } from "../../../kvw/source/services/network/request";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import { article, items, notFound } from "../../services/articles";
import { together } from "../../services/together";
import wp from "../../services/wp.service";
import template from "./template";

/**
 * A page of the editors' site: its title and its text. One that the site doesn't have leaves what
 * the element showed before, if there was anything.
 *
 * @attr {String} slug of the page; wins over `id`
 * @attr {String} id number of the page
 * @attr {String} locale a change loads the page again
 * @fires pageChanged {page} after each load
 */
@Component("kv")
@Template(template)
@Translation("failure")
@Attribute("slug", String)
@Attribute("id", String)
@Attribute("locale", String)
export class CmsPage extends ComponentElement {
	declare t: Translate;
	declare slug: string | undefined;
	declare id: string;
	declare locale: string | undefined;
	declare fires: { pageChanged: { page: Article } };

	#item?: ArticleData;

	readonly text = new Task(this, () => this.#load()).take(([item]) => {
		if (item) this.#item = item;
		if (this.page) this.emit("pageChanged", { page: this.page });
	});

	readonly refresh = together(() => {
		if (this.isNamed) this.text.run();
	});

	/** Whether it is said which page is to be shown. */
	get isNamed(): boolean {
		return Boolean(this.slug || Number(this.id));
	}

	get page(): Article | undefined {
		if (this.#item) return article(this.#item);
		return this.text.answer && notFound;
	}

	async #load(): Promise<ArticleData[]> {
		const { id, slug } = this;
		if (slug) return items(await wp.pages({ slug, per_page: 1 }));
		return [complete(await wp.page(Number(id)), "title")];
	}

	override attached() {
		this.refresh();
	}

	idChange() {
		this.refresh();
	}

	slugChange() {
		this.refresh();
	}

	localeChange() {
		this.refresh();
	}
}

export default factory(CmsPage);

declare global {
	interface HTMLElementTagNameMap {
		"kv-cms-page": CmsPage;
	}
}
