import type { Call } from "../frame/call";
import { DAY } from "../frame/clock";
import { part } from "../frame/part";
import { Reply, svg } from "../frame/reply";
import type { World } from "../frame/world";
import { coloursFor } from "../pictures/colours";
import { poster } from "../pictures/others";
import { articles } from "./content/articles";
import { pages } from "./content/pages";
import { posts } from "./content/posts";

export interface Text {
	title: string;
	excerpt?: string;
	/** HTML */
	content: string;
}

/** As the content site answers: texts are wrapped, and "no" is called "nb". */
interface Item {
	id: number;
	slug: string;
	date: string;
	parent: number;
	categories?: number[];
}

const rendered = ({ title, excerpt = "", content }: Text) => ({
	title: { rendered: title },
	excerpt: { rendered: excerpt && `<p>${excerpt}</p>` },
	content: { rendered: content },
});

/** Local time without an offset. */
const date = ({ clock }: World, daysAgo: number): string =>
	clock.time(-daysAgo * DAY).slice(0, 19);

const categories = [
	{ id: 2, slug: "news", name: "News" },
	{ id: 3, slug: "tactics", name: "Tactics" },
].map((category) => ({
	...category,
	count: posts.filter((post) => post.category === category.slug).length,
}));

const allPages = (world: World) =>
	pages.map(({ slug, nb, ...text }, index) => ({
		id: index + 11,
		slug,
		date: date(world, 200),
		parent: 0,
		...rendered(text),
		lang: "en",
		langs: nb ? { nb } : {},
	}));

const allPosts = (world: World, host: string) =>
	posts.map(({ slug, category, sport, daysAgo, ...text }, index) => {
		const id = index + 101;
		const source_url = `http://${host}/cms/pictures/${sport}-${id}.svg`;
		const picture = {
			source_url,
			media_details: { sizes: { thumbnail: { source_url } } },
		};
		return {
			id,
			slug,
			date: date(world, daysAgo),
			parent: 0,
			categories: categories
				.filter((one) => one.slug === category)
				.map((one) => one.id),
			...rendered(text),
			_embedded: { "wp:featuredmedia": [picture] },
			lang: "en",
			langs: {},
		};
	});

const allArticles = (world: World) =>
	articles.map(({ slug, under, ...text }, index) => ({
		id: index + 301,
		slug,
		date: date(world, 120),
		parent: under ? articles.findIndex((one) => one.slug === under) + 301 : 0,
		...rendered(text),
		lang: "en",
		langs: {},
	}));

/** The part of a list that the query asks for. */
function chosen<T extends Item>(call: Call, items: T[]): T[] {
	const slug = call.text("slug");
	const before = call.text("before");
	const after = call.text("after");
	const category = call.number("categories");
	const found = items.filter(
		(item) =>
			(!slug || item.slug === slug) &&
			(!before || Date.parse(`${item.date}Z`) < Date.parse(before)) &&
			(!after || Date.parse(`${item.date}Z`) > Date.parse(after)) &&
			(!category || item.categories?.includes(category)) &&
			item.id !== call.number("exclude"),
	);
	if (call.text("orderby") === "date" && call.text("order") === "asc") {
		found.reverse();
	}
	return found.slice(0, call.number("per_page") ?? 10);
}

function one<T extends Item>(call: Call, items: T[]): T | Reply {
	const gone = { code: "rest_post_invalid_id", message: "", data: {} };
	return items.find((item) => item.id === call.id) ?? new Reply(gone, 404);
}

const BASE = "/cms/:brand/wp-json/wp/v2";

export default part({
	pages: {
		[`GET ${BASE}/pages`]: (call) => chosen(call, allPages(call.world)),
		[`GET ${BASE}/pages/:id`]: (call) => one(call, allPages(call.world)),
		[`GET ${BASE}/categories`]: () => categories,
		[`GET ${BASE}/posts`]: (call) =>
			chosen(call, allPosts(call.world, call.headers.host ?? "")),
		[`GET ${BASE}/posts/:id`]: (call) =>
			one(call, allPosts(call.world, call.headers.host ?? "")),
		[`GET ${BASE}/articles`]: (call) => chosen(call, allArticles(call.world)),
		"GET /cms/pictures/:sport-:id.svg": ({ params, id }) => {
			const [colour, accent] = coloursFor(id);
			const sport = params.sport ?? "";
			return svg(poster({ title: "", line: "", sport, colour, accent }));
		},
	},
});
