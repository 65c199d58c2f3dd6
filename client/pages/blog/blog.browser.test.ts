/*
 * Runs the blog page in a browser against a stubbed site. Each test first decides what `wp.posts`
 * answers, then opens the page and looks into the shadow roots of the page, its navigation and its
 * archive. The stub tells the requests apart by their wish: one with an order asks for the oldest
 * or newest post, one without asks for a month.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { frames, place, useTexts } from "../../../kvw/source/lib/testing";
import dates from "../../../kvw/source/services/texts/dates";
import blog from "../../../sandbox/texts/en/blog.json";
import blog_navigation from "../../../sandbox/texts/en/blog_navigation.json";
import posts_archive from "../../../sandbox/texts/en/posts_archive.json";
import wp from "../../services/wp.service";
import type { BlogPage } from "./blog.page";
import "./blog.page";

// Vitest lifts this call above the imports, so the page gets the stub as well. The factory
// therefore can't use constants declared in this module.
vi.mock("../../services/wp.service", () => ({
	default: { posts: vi.fn(), categories: vi.fn() },
}));

const category = (id: number, name: string, count = 1) => ({
	id,
	name,
	count,
	slug: name.toLowerCase().replaceAll(" ", "-"),
});

/** Answers with a post at each of these days. */
function write(...days: string[]) {
	// The index serves as the id. The entity in the title shows whether markup is rendered as a
	// character.
	const posts = days.map((date, id) => ({
		id,
		date: `${date}T12:00:00`,
		title: { rendered: `It&#8217;s ${date}` },
	}));
	vi.mocked(wp.posts).mockImplementation(async (wish = {}) => {
		const { order, before, after } = wish as Record<string, string>;
		// Takes the first or last entry without sorting, so `write` must be given its days from
		// oldest to newest. With no days both slices are empty.
		if (order) return order === "asc" ? posts.slice(0, 1) : posts.slice(-1);
		return posts.filter(
			({ date }) => dates(date).isAfter(after) && dates(date).isBefore(before),
		);
	});
}

/**
 * Looks one shadow root deep, so nested components need one call for each level. A missing element
 * gives an empty list.
 */
const inside = (element: Element | null | undefined, selector: string) => [
	...(element?.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];

async function open(attributes = "") {
	const page = await place<BlogPage>(
		`<zxt-blog-page ${attributes}></zxt-blog-page>`,
	);
	await frames(4);
	const [navigation] = inside(page, "kv-blog-navigation");
	// The page holds two archives; this skips the one in the bar and takes the one in the side
	// column.
	const [, archive] = inside(page, "kv-posts-archive");
	return {
		page,
		navigation,
		archive,
		// These two are functions so that they read the page at the moment of the call.
		titles: () => inside(page, "h3").map((title) => title.textContent),
		isEmpty: () => inside(page, ".empty").length > 0,
	};
}

beforeEach(async () => {
	// Forgets earlier calls, or the counts below would include those of other tests.
	vi.clearAllMocks();
	vi.mocked(wp.categories).mockResolvedValue([
		category(4, "Match reports"),
		category(2, "News"),
		category(5, "Interviews", 0),
		category(1, "Uncategorized"),
	]);
	await useTexts({ blog, blog_navigation, posts_archive });
});

// Two posts four months apart must give five options, newest first, including the three months
// without a post.
test("the archive has every month up to the newest post's, also after a 31st", async () => {
	write("2023-10-31", "2024-02-29");
	const { archive, titles, page } = await open();
	const options = inside(archive, "option").map((one) => one.textContent);
	expect(options).toEqual([
		"February, 2024",
		"January, 2024",
		"December, 2023",
		"November, 2023",
		"October, 2023",
	]);
	expect(titles()).toEqual(["It’s 2024-02-29"]);
	// The picker knows what is chosen, though the line above it reads otherwise.
	const [select] = inside(archive, "kv-select");
	const [native] = inside(select, "select") as HTMLSelectElement[];
	expect(native?.selectedOptions[0]?.label).toBe("February, 2024");
	expect([page.category, page.year, page.month]).toEqual([
		"all",
		"2024",
		"February",
	]);
	// The oldest post, the newest one, and the month.
	expect(wp.posts).toHaveBeenCalledTimes(3);
});

// The site's clock already says 1 March, 01:00, while it is noon on 29 February in UTC. The page
// has to go by the latter.
test("a post belongs to the month in which it appeared where somebody reads", async () => {
	const date_gmt = "2024-02-29T12:00:00";
	const post = { id: 1, title: "Early", date: "2024-03-01T01:00:00", date_gmt };
	vi.mocked(wp.posts).mockResolvedValue([post]);
	const { page } = await open();
	expect(page.month).toBe("February");
	const [day] = inside(page, "time");
	expect(day?.textContent).toBe("29Feb");
});

test("only categories with posts are offered, those without a text of ours by their own name", async () => {
	write("2024-05-02");
	const { navigation } = await open('category="news"');
	const pills = inside(navigation, "kv-tab");
	// "Interviews" is missing because its count is 0, and "Uncategorized" is missing although it
	// has a post.
	expect(pills.map((pill) => pill.textContent)).toEqual([
		"All posts",
		"Match reports",
		"News",
	]);
	expect(wp.posts).toHaveBeenLastCalledWith(
		expect.objectContaining({ categories: 2 }),
	);
	pills[0]?.click();
	await frames(4);
	expect(vi.mocked(wp.posts).mock.lastCall?.[0]).not.toHaveProperty(
		"categories",
	);
});

test("says that there is nothing only where that is so", async () => {
	write();
	expect((await open()).isEmpty()).toBe(true);
	write("2024-05-02");
	expect((await open('category="gossip"')).isEmpty()).toBe(true);
	// The site answers with an object where a list is due. The promise still resolves, so the page
	// itself has to notice.
	const error = { code: "x" } as never;
	vi.mocked(wp.categories).mockResolvedValue(error);
	const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
	onTestFinished(() => warn.mockRestore());
	const { isEmpty, navigation } = await open();
	expect(isEmpty()).toBe(false);
	expect(inside(navigation, ".failure")).toHaveLength(1);
});
