/*
 * Answers the content requests of the sandbox for pages, posts, articles and categories in the
 * shape of the WordPress REST API, and draws the posts' pictures. Each request builds its list
 * anew from the tables under content, with ids counted from the position and dates from the
 * world's clock. Then chosen() filters and cuts the list, or one() picks a single entry by id.
 * Nothing is kept between requests, so the order of the tables decides both the ids and the order
 * of the answer.
 */
import type { Call } from "../frame/call";
import { DAY } from "../frame/clock";
import { part } from "../frame/part";
import { Reply, svg } from "../frame/reply";
import type { World } from "../frame/world";
import { coloursFor } from "../pictures/colours";
import { poster } from "../pictures/others";
import { articles } from "./content/articles";
import { categories } from "./content/categories";
import { pages } from "./content/pages";
import { posts } from "./content/posts";

export interface Text {
	/**
	 * Plain text that html() encodes later; an entity typed here would have its ampersand encoded
	 * again.
	 */
	title: string;
	excerpt?: string;
	/** HTML */
	content: string;
}

interface Item {
	id: number;
	slug: string;
	/** Local time without an offset. */
	date: string;
	/** The same in universal time, without saying so. */
	date_gmt?: string;
	parent: number;
	categories?: number[];
	_embedded?: object;
}

const MARKS: Record<string, string> = {
	"&": "&#038;",
	"'": "&#8217;",
	"–": "&#8211;",
};

/** Plain text as the editors' site writes it into HTML. */
const html = (text: string): string =>
	text.replace(/[&'–]/g, (mark) => MARKS[mark] ?? mark);

const inHtml = ({ title, excerpt, content }: Text) => ({
	title: html(title),
	excerpt: excerpt ? `<p>${html(excerpt)}</p>` : "",
	content,
});

/** A text as the content site answers it: its parts are wrapped, and "no" is called "nb". */
function texts({ nb, ...english }: Text & { nb: Text }) {
	const { title, excerpt, content } = inHtml(english);
	// Only the English parts get a rendered wrapper; the Norwegian ones under langs stay plain
	// strings.
	return {
		title: { rendered: title },
		excerpt: { rendered: excerpt },
		content: { rendered: content },
		lang: "en",
		langs: { nb: inHtml(nb) },
	};
}

/**
 * Keeps the first 19 characters, up to the seconds, so that chosen() can append a Z and compare in
 * universal time.
 */
const date = ({ clock }: World, daysAgo: number): string =>
	clock.time(-daysAgo * DAY).slice(0, 19);

const allCategories = () =>
	categories.map((category) => ({
		...category,
		count: posts.filter((post) => post.category === category.slug).length,
	}));

const allPages = ({ world }: Call): Item[] =>
	pages.map(({ slug, ...text }, index) => ({
		id: index + 11,
		slug,
		date: date(world, 200),
		parent: 0,
		...texts(text),
	}));

/** Pictures come only where they are asked for. */
const allPosts = ({ world, headers, query }: Call): Item[] =>
	posts.map(({ slug, category, sport, daysAgo, ...text }, index) => {
		const id = index + 101;
		// Leads back to the picture route below, for the first post as football-101.svg. For a
		// post without a sport it is built but not sent.
		const source_url = `http://${headers.host}/cms/pictures/${sport}-${id}.svg`;
		const picture = {
			source_url,
			media_details: { sizes: { thumbnail: { source_url } } },
		};
		return {
			id,
			slug,
			date: date(world, daysAgo),
			date_gmt: date(world, daysAgo),
			parent: 0,
			categories: categories
				.filter((one) => one.slug === category)
				.map((one) => one.id),
			...texts(text),
			...(query._embed !== undefined && {
				_embedded: sport ? { "wp:featuredmedia": [picture] } : {},
			}),
		};
	});

const allArticles = ({ world }: Call): Item[] =>
	articles.map(({ slug, under, ...text }, index) => ({
		id: index + 301,
		slug,
		date: date(world, 120),
		parent: under ? articles.findIndex((one) => one.slug === under) + 301 : 0,
		...texts(text),
	}));

/** The part of a list that the query asks for. */
function chosen(call: Call, items: Item[]): Item[] {
	const slug = call.text("slug");
	const before = call.text("before");
	const after = call.text("after");
	const category = call.number("categories");
	// Both time limits are strict, and one that can't be parsed gives NaN, which fails the
	// comparison and empties the list. Items without categories, such as pages, drop out once a
	// category is asked for.
	const found = items.filter(
		(item) =>
			(!slug || item.slug === slug) &&
			(!before || Date.parse(`${item.date}Z`) < Date.parse(before)) &&
			(!after || Date.parse(`${item.date}Z`) > Date.parse(after)) &&
			(!category || item.categories?.includes(category)) &&
			item.id !== call.number("exclude"),
	);
	// Nothing is sorted here: the posts already run from new to old, so turning them round puts
	// the oldest first. This has to come before the cut, or per_page=1 would still return the
	// newest.
	if (call.text("orderby") === "date" && call.text("order") === "asc") {
		found.reverse();
	}
	return found.slice(0, call.number("per_page") ?? 10);
}

function one(call: Call, items: Item[]): Item | Reply {
	const gone = { code: "rest_post_invalid_id", message: "", data: {} };
	return items.find((item) => item.id === call.id) ?? new Reply(gone, 404);
}

/**
 * No handler here reads the brand, so all brands get the same texts.
 */
const BASE = "/cms/:brand/wp-json/wp/v2";

export default part({
	pages: {
		[`GET ${BASE}/pages`]: (call) => chosen(call, allPages(call)),
		[`GET ${BASE}/pages/:id`]: (call) => one(call, allPages(call)),
		[`GET ${BASE}/categories`]: allCategories,
		[`GET ${BASE}/posts`]: (call) => chosen(call, allPosts(call)),
		[`GET ${BASE}/posts/:id`]: (call) => one(call, allPosts(call)),
		[`GET ${BASE}/articles`]: (call) => chosen(call, allArticles(call)),
		"GET /cms/pictures/:sport-:id.svg": ({ params, id }) => {
			const [colour, accent] = coloursFor(id);
			const sport = params.sport ?? "";
			return svg(poster({ title: "", line: "", sport, colour, accent }));
		},
	},
});
