import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { SmallTask } from "../../../kvw/source/services/loading/task";
import { plain } from "../../../kvw/source/services/texts/markup";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import { items } from "../../services/articles";
import wp, { type Category } from "../../services/wp.service";
import template from "./template";

/** Stands for every category. */
const ALL = "all";

/** What the navigation offers; the entry for all has no id. */
export type Choice = Pick<Category, "slug" | "name"> & Partial<Category>;

const everything: Choice = { slug: ALL, name: "all_posts" };

const isOffered = ({ count, name, slug }: Category) =>
	slug === ALL || (count !== 0 && name !== "Uncategorized");

/**
 * The categories of the blog: pills, on phones a select. It follows its attribute, and chooses all posts
 * without it.
 *
 * @attr {String} category slug of the chosen one
 * @fires categoryChanged {category} the chosen one; none when the attribute names none that is offered
 */
@Component("kv")
@Template(template)
@Translation("blog_navigation")
@Attribute("category", String)
export class BlogNavigation extends ComponentElement {
	declare t: Translate;
	declare category: string | undefined;
	declare fires: { categoryChanged: { category: Choice | undefined } };

	chosen: Choice | undefined;

	readonly offered = new SmallTask(this, async () => [
		everything,
		...items(await wp.categories()).filter(isOffered),
	]).take(() => this.#follow());

	override attached() {
		this.offered.run();
	}

	override changed() {
		const isFollowed = this.category && this.category === this.chosen?.slug;
		if (this.offered.state === "loaded" && !isFollowed) this.#follow();
	}

	#follow() {
		const { category = ALL } = this;
		this.choose(this.offered.answer?.find(({ slug }) => slug === category));
	}

	choose(category: Choice | undefined) {
		this.chosen = category;
		this.emit("categoryChanged", { category });
		this.render();
	}

	/** Editors add categories at any time: one without a text of ours has its own name. */
	label({ name }: Choice): string {
		const own = plain(name);
		return this.t(own.toLowerCase().replaceAll(" ", "_"), {}, own);
	}
}

export default factory(BlogNavigation);

declare global {
	interface HTMLElementTagNameMap {
		"kv-blog-navigation": BlogNavigation;
	}
}
