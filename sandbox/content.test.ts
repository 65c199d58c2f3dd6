/*
 * Reads posts and articles from the local content service over HTTP and checks how they are
 * filtered, ordered and translated. Nothing is reset between the two tests, so the clock that the
 * first one sets stays set for the second.
 */
import { afterAll, expect, test } from "vitest";
import { start } from "./start";
import { call, client } from "./testing";

const services = await start({ speed: 0 });
afterAll(() => services.stop());
const { control } = client(services);

const read = async (path: string) =>
	(await call(`${services.url}/cms/kelvane/wp-json/wp/v2/${path}`)).body;

interface Post {
	title: { rendered: string };
	date: string;
	langs: { nb?: object };
	_embedded?: object;
}

test("a month holds its posts in the visitor's time, with pictures only where they are asked for", async () => {
	await control("POST clock", { now: "2024-05-25T12:00:00Z" });
	// This is +05:30 in encoded form, as a bare plus in a query would be read as a space. The
	// month thus begins at 18:30 UTC on 30 April.
	const zone = "%2B05%3A30";
	const may = `before=2024-05-31T23%3A59%3A59${zone}&after=2024-05-01T00%3A00%3A00${zone}`;
	const posts: Post[] = await read(`posts?per_page=100&_embed=true&${may}`);
	expect(posts).toHaveLength(4);
	expect(posts[0]?._embedded).toHaveProperty("wp:featuredmedia");
	const tactics: Post[] = await read(`posts?${may}&categories=3`);
	expect(tactics).toHaveLength(2);
	expect(tactics[0]).not.toHaveProperty("_embedded");
	expect(posts.map(({ title }) => title.rendered)).toContain(
		"Pick&#8217;em is here",
	);

	const order = (way: string) =>
		read(`posts?orderby=date&order=${way}&per_page=1`);
	// The oldest post comes first and the newest second.
	const posted = [...(await order("asc")), ...(await order("desc"))];
	// The clock goes on, and they with it.
	expect(posted.map(({ date }: Post) => date.slice(0, 16))).toEqual([
		"2023-04-19T12:00",
		"2024-05-24T12:00",
	]);
	// A month without posts gives an empty list, not an error.
	const none = "after=2023-12-01T00:00:00Z&before=2023-12-31T23:59:59Z";
	expect(await read(`posts?${none}`)).toEqual([]);
});

test("help that other screens lead to is an article, in both languages", async () => {
	const articles = await read("articles?per_page=100");
	for (const slug of ["how-to-play", "deposit-and-cashout"]) {
		const one = articles.find((each: { slug: string }) => each.slug === slug);
		expect(one.parent).toBeGreaterThan(0);
		expect(one.langs.nb.title).toBeTruthy();
	}
});
