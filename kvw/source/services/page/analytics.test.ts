/*
 * Loads the analytics module afresh for each test and compares the commands that reach a mocked
 * global `ga`. A fresh load is needed because the module keeps its tracking id and whether the
 * tracker was created in variables of its own. The emitter comes from the same load, so that
 * events reach the listeners of that very module.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";

const tracker = vi.fn();

async function load(settings: object) {
	vi.resetModules();
	const { config } = await import("../config");
	// Has to come before the import below: the tracking id is read once, while the module loads.
	Object.assign(config, settings);
	const analytics = await import("./analytics");
	const { default: emitter } = await import("../emitter");
	return { ...analytics, emitter };
}

const element = (attributes: Record<string, string>) => ({
	hasAttribute: (name: string) => name in attributes,
	getAttribute: (name: string) => attributes[name] ?? null,
});

beforeEach(() => {
	tracker.mockClear();
	vi.stubGlobal("ga", tracker);
});
afterEach(() => vi.unstubAllGlobals());

test("without a tracking id nothing is ever sent", async () => {
	const { default: analytics, emitter } = await load({});
	analytics("send", { hitType: "pageview", page: "/" });
	emitter.emit("button:clicked", { element: element({ "ga-action": "a" }) });
	expect(tracker).not.toHaveBeenCalled();
});

test("the tracker is made once; page views, clicks and the screens' own events follow", async () => {
	const token = `.${btoa(JSON.stringify({ id: 5 }))}.`;
	const { default: analytics, emitter } = await load({
		googleAnalytics: "UA-1",
		token,
	});
	const view = { hitType: "pageview", page: "/" };
	// The first command creates the tracker and starts listening for clicks; the second finds it
	// created and is only sent.
	analytics("send", view);
	analytics("send", view);
	emitter.emit("button:clicked", {
		element: element({
			"ga-category": "deposit",
			"ga-action": "amount",
			id: "x",
		}),
	});
	// Neither this click, which has no "ga-" attribute, nor the event without fields below yields
	// anything to report, so `sendEvent` drops both.
	emitter.emit("button:clicked", { element: element({ id: "x" }) });
	emitter.emit("ga-request:initialized");
	emitter.emit("ga-request:initialized", { eventCategory: "buyin" });
	expect(tracker.mock.calls).toEqual([
		["create", "UA-1", { userId: 5 }],
		["send", view],
		["send", view],
		["send", "event", { eventCategory: "deposit", eventAction: "amount" }],
		["send", "event", { eventCategory: "buyin" }],
	]);
});

test("a blocked tracker stops nothing", async () => {
	// The test passes if nothing throws, since the module calls `ga` only where it exists.
	vi.stubGlobal("ga", undefined);
	const { default: analytics } = await load({ googleAnalytics: "UA-1" });
	analytics("send", {});
});

test("tokens, e-mail addresses and line-ups are not reported", async () => {
	const { publicPath } = await load({});
	// The token holds a slash, which the path has as %2F. It is therefore split first and each
	// segment decoded afterwards, or the token would fall into two parts that match nothing.
	const confirm = { email: "a@b.example", token: "x/y=" };
	expect(publicPath("/signup/confirm/a@b.example/x%2Fy=", confirm)).toBe(
		"/signup/confirm/:email/:token",
	);
	// A share made of digits alone, such as "7", stays readable; "a.b.c" below is replaced.
	const entry = { share: "7", context: "new", token: "eyJjIjo1fQ==" };
	expect(publicPath("/participate/7/new/eyJjIjo1fQ==", entry)).toBe(
		"/participate/7/new/:token",
	);
	expect(publicPath("/participate/a.b.c/new", { share: "a.b.c" })).toBe(
		"/participate/:share/new",
	);
});
