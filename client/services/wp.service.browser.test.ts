/*
 * Checks which addresses the service asks for and what it makes of the answers, with `request`
 * mocked so that nothing reaches a network.
 */
import { expect, test, vi } from "vitest";
import { config } from "../../kvw/source/services/config";
import { request } from "../../kvw/source/services/network/request";

// Only `request` is replaced; `readJson` stays real, and the second test relies on it.
vi.mock(
	import("../../kvw/source/services/network/request"),
	async (original) => ({ ...(await original()), request: vi.fn() }),
);
// The service builds its base address while it loads, so the configuration has to be filled before
// this import.
Object.assign(config, { cmsHost: "cms.test", whiteLabel: "kelvane" });
const { default: wp } = await import("./wp.service");

/**
 * Each call gets a new `Response`, because a body can be read only once.
 */
const answer = (body: string, status = 200) =>
	vi
		.mocked(request)
		.mockImplementation(async () => new Response(body, { status }));

const { calls } = vi.mocked(request).mock;

test("asks for what the site understands, and says nothing of who asks", async () => {
	answer("[]");
	const before = "2024-05-31T23:59:59+05:30";
	await wp.pages({ slug: "terms-conditions", per_page: 1 });
	await wp.posts({ before, _embed: true, categories: undefined, slug: "" });
	await wp.archive({ search: "it's (a) ~test!", exclude: [4, 5] });
	await wp.categories();
	await wp.page(7);
	const base = "http://cms.test/kelvane/wp-json/wp/v2/";
	// The address is the only argument expected, so added headers would fail here. `undefined`
	// drops out, while an empty text stays as `slug=`.
	expect(calls).toEqual(
		[
			"pages?slug=terms-conditions&per_page=1",
			"posts?before=2024-05-31T23%3A59%3A59%2B05%3A30&_embed=true&slug=",
			"posts?search=it%27s%20%28a%29%20~test%21&exclude%5B0%5D=4&exclude%5B1%5D=5",
			"categories?",
			"pages/7?",
		].map((path) => [base + path]),
	);
});

test("gives the site's error object as it comes, and fails without an answer of the site", async () => {
	answer('{"code":"rest_post_invalid_id"}', 404);
	expect(await wp.post(9)).toEqual({ code: "rest_post_invalid_id" });
	answer("<h1>Bad gateway</h1>", 502);
	await expect(wp.post(9)).rejects.toThrow("502");
});
