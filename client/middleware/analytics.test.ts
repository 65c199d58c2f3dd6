/*
 * Runs the page-view handler against a stubbed tracker: the route's pattern must stand in for the
 * secret, and of the query only the campaign's pair may remain.
 */
import { expect, test, vi } from "vitest";
import { config } from "../../kvw/source/services/config";

config.googleAnalytics = "UA-1";
config.baseUrl = "https://site.test";

test("the tracker is told a page and its campaign, and never reads a secret from the address", async () => {
	const tracker = vi.fn();
	vi.stubGlobal("ga", tracker);
	// Imported only now, when the settings and the stub are in place.
	const { default: report } = await import("./analytics");
	const request = {
		pathname: "/reset/s3cret",
		querystring: "utm_source=news&x=s3cret",
		params: {} as Record<string, string>,
		signal: new AbortController().signal,
	};
	// The route that answers knows its parameters.
	report(request as Parameters<typeof report>[0], () => {
		// The handler already holds this params object, so it has to be filled, not replaced.
		request.params.token = "s3cret";
	});
	expect(tracker.mock.calls).toEqual([
		["create", "UA-1", {}],
		["set", { location: "https://site.test/reset/:token?utm_source=news" }],
		["send", { hitType: "pageview", page: "/reset/:token" }],
	]);
});
