/*
 * Loads one post by its slug, then three others to read next. Attaching and a change of slug share
 * one reload, which clears `found` and runs it again. Its answer starts `more` with the id of the
 * post, so the second request has to wait for the first. The template reads both tasks and the
 * `post` getter.
 */
import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import type { Article } from "../../../kvw/source/models/article";
import { config } from "../../../kvw/source/services/config";
import { SmallTask, Task } from "../../../kvw/source/services/loading/task";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { article, items, notFound } from "../../services/articles";
import { together } from "../../services/together";
import wp from "../../services/wp.service";
import template from "./template";

/** One post of the blog, and the three newest others. */
@Page("/blog-post/:slug", {}, { disabled: () => Boolean(config.hideBlog) })
@Template(template)
@Translation("blog-post")
@Attribute("slug", String)
export class BlogPostPage extends ComponentElement {
	declare t: Translate;
	declare slug: string | undefined;

	readonly found = new Task(this, async (slug?: string) =>
		items(await wp.posts({ slug, per_page: 1, _embed: true })),
	).take(([post]) => {
		// An empty answer starts nothing, as there is no id to leave out.
		if (post) this.more.run(Number(post.id));
	});

	readonly more = new SmallTask(this, async (exclude: number) => {
		const wish = { orderby: "date", order: "desc", per_page: 3, _embed: true };
		return items(await wp.posts({ ...wish, exclude }));
	});

	readonly #reload = together(() => {
		this.found.clear();
		this.found.run(this.slug);
	});

	/** The post, once the site has said whether there is one. */
	get post(): Article | undefined {
		const { answer } = this.found;
		// No answer yet gives undefined, an empty list gives `notFound`, and otherwise the first
		// item becomes the article.
		return answer && (answer[0] ? article(answer[0]) : notFound);
	}

	override attached() {
		this.#reload();
	}

	slugChange() {
		scrollTo({ top: 0, behavior: "instant" });
		this.#reload();
	}
}

export default factory(BlogPostPage);
