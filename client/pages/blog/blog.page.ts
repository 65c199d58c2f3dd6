import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import type { ArticleData } from "../../../kvw/source/models/article";
import { config } from "../../../kvw/source/services/config";
import { Task } from "../../../kvw/source/services/loading/task";
import { segment } from "../../../kvw/source/services/network/request";
import dates, {
	loadDateLocale,
} from "../../../kvw/source/services/texts/dates";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import type { Choice } from "../../components/blog-navigation/blog-navigation.component";
import { type Day, monthNamed } from "../../components/posts-archive/months";
import Page from "../../page";
import { items } from "../../services/articles";
import { together } from "../../services/together";
import router from "../../services/url-router";
import wp from "../../services/wp.service";
import template from "./template";

/** The first and the last second of a month, in local time. */
interface Bounds {
	before: string;
	after: string;
}

/** What the site is asked for; without a category it gives the posts of all. */
interface Wish extends Bounds {
	per_page: number;
	_embed: boolean;
	categories?: number | undefined;
}

/**
 * The blog: the posts of one month, of one category or all. Navigation and archive follow the address, and
 * tell what it comes to.
 */
@Page(
	"/blog/:category/:year/:month",
	{},
	{ disabled: () => Boolean(config.hideBlog) },
)
@Template(template)
@Translation("blog")
@Attribute("category", String)
@Attribute("year", String)
@Attribute("month", String)
export class BlogPage extends ComponentElement {
	declare t: Translate;
	declare category: string | undefined;
	declare year: string | undefined;
	declare month: string | undefined;

	/** The chosen category's id, or an empty list for all; nothing until there is one. */
	#categories: number | [] | undefined;
	#bounds: Bounds | undefined;
	/** Whose posts are on screen. */
	#shown = "";
	/** Whether there can't be any posts: no such category, or nothing written yet. */
	isEmpty = false;

	/** What the site has answered, or is about to. */
	readonly #cache = new Map<string, Promise<ArticleData[]>>();

	readonly posts = new Task(this, (wish: Wish) => this.#load(wish));

	readonly #reload = together(() => {
		const categories = this.#categories;
		if (categories === undefined || !this.#bounds) return;
		this.isEmpty = false;
		this.#shown = this.#choice;
		this.posts.clear();
		this.posts.run({
			per_page: 100,
			_embed: true,
			...this.#bounds,
			...(typeof categories === "number" && { categories }),
		});
	});

	#load(wish: Wish): Promise<ArticleData[]> {
		const key = JSON.stringify(wish);
		const known = this.#cache.get(key);
		if (known) return known;
		const posts = wp.posts(wish).then(items);
		this.#cache.set(key, posts);
		posts.catch(() => this.#cache.delete(key));
		return posts;
	}

	/** The choice as the address names it. */
	get #choice(): string {
		return [this.category, this.year, this.month].join("/");
	}

	override attached() {
		this.#categories = undefined;
		this.#bounds = undefined;
		this.isEmpty = false;
		// Who comes back to the same list finds it where he left it.
		if (this.#choice !== this.#shown) this.posts.clear();
	}

	choose({ category }: { category: Choice | undefined }) {
		this.#categories = category && (category.slug === "all" ? [] : category.id);
		if (category) {
			this.category = category.slug;
			this.#reload();
		} else this.showNone();
	}

	turnTo({ date }: { date: string }) {
		const day = dates(date);
		this.#bounds = {
			before: day.endOf("month").format(),
			after: day.startOf("month").format(),
		};
		const named = monthNamed(this.year, this.month);
		// An address that names no month is mended in its place, or Back would lead to it again.
		if (this.month && !named) this.#write(day);
		// One that was written in another language stays, for the same reason.
		else if (!named?.isSame(day, "month")) {
			this.year = day.format("YYYY");
			this.month = day.format("MMMM");
		}
		this.#reload();
	}

	/** Whether it is known whose posts are to show. */
	get isChosen(): boolean {
		return Boolean(this.#categories !== undefined && this.#bounds);
	}

	showNone() {
		this.posts.clear();
		this.isEmpty = true;
		this.render();
	}

	/** Writes a month into the address, which is no step of the way back. */
	#write(day: Day) {
		const year = day.format("YYYY");
		const month = day.format("MMMM");
		const path = `/blog/${[this.category, year, month].map(segment).join("/")}`;
		router.rewrite(path, { replace: true });
		Object.assign(this, { year, month });
	}

	/** The address names the month in the present language. */
	async onLocale() {
		await loadDateLocale(config.lang);
		if (this.#bounds && this.isConnected)
			this.#write(dates(this.#bounds.after));
	}
}

export default factory(BlogPage);
