/*
 * Runs a router against the browser's real history and checks two things: what its handlers were
 * asked and where the address ended. Each test adds its routes to a fresh router at "/start",
 * starts it, and drives it by calls, links or steps through the history. Handlers made by `note`
 * write into the shared `seen`, so the order of its lines is the order of the answers. Steps
 * through the history end later than the call that asks for them, so tests wait for `popstate` or
 * poll before they look.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createUrlRouter, type Request, type UrlRouter } from "./url-router";

/**
 * Read while the module loads, before a test changes the address, so that the runner's page gets
 * its own address back after each test.
 */
const home = location.pathname + location.search;
let router: UrlRouter;
let seen: string[];

/** Notes the address of each request under the name of the route. */
const note =
	(name: string) =>
	({ path, params, samePage }: Request) => {
		// The values stand in the order in which they were set: a handler that puts `post` = ""
		// before the route adds `page` = "a" gives "page(,a)".
		const values = Object.values(params).join(",");
		seen.push(`${name}(${values}) ${path}${samePage ? " same" : ""}`);
	};

/**
 * The router's own `popstate` listener was added at its start, before this one, so it has already
 * handled the step when the promise resolves.
 */
const back = () =>
	new Promise((resolve) => {
		addEventListener("popstate", resolve, { once: true });
		history.back();
	});

beforeEach(() => {
	seen = [];
	router = createUrlRouter();
	history.replaceState(null, "", "/start");
});

// The router listens on the window and the document, which all tests share; left running, it would
// answer the events of the next test, too.
afterEach(() => {
	router.stop();
	history.replaceState(null, "", home);
});

// `undefined` stands for an address that the pattern doesn't match. An optional parameter without
// a value is left out: "/a/1/" gives only `x`, as the last slash belongs to no parameter.
test.each([
	["/a/:x/:y", "/a/1/2", { x: "1", y: "2" }],
	["/a/:x/:y?", "/a/1/", { x: "1" }],
	["/a/:x", "/a/anna+test%40example.org%2F1", { x: "anna+test@example.org/1" }],
	["/a/:x", "/a/100%25", { x: "100%" }],
	["/a/:x", "/a/e30=", { x: "e30=" }],
	["/a/:x", "/a/1/2", undefined],
	["/a/:x", "/a", undefined],
	["/a.b", "/axb", undefined],
	["/", "/?x=1", {}],
])("the pattern %s reads %s", (pattern, address, params) => {
	let found: Request | undefined;
	router.route(pattern, (request) => {
		found = request;
	});
	router.start();
	router(address);
	expect(found?.params).toEqual(params);
});

// The failing middleware passes each of the three addresses on after its error is logged, hence
// three errors. "/none/here" has two segments, which "/:page" doesn't match, so it alone comes to
// `notFound`.
test("an address passes the handlers in their order until one answers", () => {
	router.use((request, next) => {
		note("first")(request);
		next();
		// The second call does nothing; otherwise "page" would be noted twice for each address.
		next();
	});
	router.route("/a", (request, next) => {
		request.params.post = "";
		next();
	});
	router.use(() => {
		throw new Error("a middleware that fails");
	});
	const error = vi.spyOn(console, "error").mockImplementation(() => {});
	router.route("/:page", note("page"));
	router.route("/a", note("never"));
	const notFound = vi.fn();
	router.start({ notFound });
	router("/a?x=1");
	router("/none/here");
	expect(seen).toEqual([
		"first() /start",
		"page(start) /start",
		"first() /a?x=1",
		"page(,a) /a?x=1",
		"first() /none/here",
	]);
	expect(notFound).toHaveBeenCalledOnce();
	expect(error).toHaveBeenCalledTimes(3);
	error.mockRestore();
});

test("redirects leave no entry behind, and the first route of an address wins", async () => {
	router.redirect("/enter/:id", ({ params }) => `/join/${params.id}/new`);
	router.redirect("/", "/first");
	router.redirect("/", "/second");
	router.route("/:page", note("page"));
	router.route("/join/:id/:context", note("join"));
	router.start();
	router("/enter/7");
	// A redirect waits for its target even if that is a plain string, so the address changes one
	// microtask after the call.
	await Promise.resolve();
	expect(location.pathname).toBe("/join/7/new");
	await back();
	expect(location.pathname).toBe("/start");
	router("/");
	await Promise.resolve();
	expect(location.pathname).toBe("/first");
	expect(seen).toEqual([
		"page(start) /start",
		"join(7,new) /join/7/new",
		"page(start) /start",
		"page(first) /first",
	]);
});

test("only the latest address is answered, though all pass the global handlers", async () => {
	const waiting: (() => void)[] = [];
	// Holds back every address, the first one included, so the router is still waiting when
	// `rewrite` is called below.
	router.use((_request, next) => waiting.push(next));
	router.use((request, next) => {
		note("global")(request);
		next();
	});
	router.route("/:page", note("page"));
	router.start();
	router("/a");
	router("/b");
	expect(router.rewrite("/start/of/old/page")).toBe(false);
	// Released in their order, "/start" and "/a" still reach the second global handler, but their
	// signals are aborted, so the route is passed over for them.
	for (const next of waiting) next();
	expect(location.pathname).toBe("/b");
	expect(seen).toEqual([
		"global() /start",
		"global() /a",
		"global() /b",
		"page(b) /b",
	]);
});

test("an address asked for while a closed dialog's step is taken back is not lost", async () => {
	router.route("/:page", note("page"));
	router.start();
	router("/start?@profile=player=1");
	// Closing writes "/start" over the dialog's entry and then steps back to the page's own. That
	// step is still under way when "/next" is asked for, which therefore has to wait for it.
	router("/start");
	router("/next");
	await expect.poll(() => location.pathname).toBe("/next");
	await back();
	expect(location.pathname + location.search).toBe("/start");
});

test("the page on screen doesn't take back an address that nothing answers", async () => {
	let answer = () => {};
	const notFound = () =>
		new Promise<void>((resolve) => {
			answer = resolve;
		});
	router.route("/start", note("start"));
	router.start({ notFound });
	router("/nowhere");
	expect(router.rewrite("/start/filled/in")).toBe(false);
	answer();
	// The wait ends a few microtasks after the answer. A refused `rewrite` changes nothing, so it
	// can be repeated until it succeeds.
	await expect.poll(() => router.rewrite("/nowhere/else")).toBe(true);
});

test("a route prepares itself while its address waits, and when the pointer comes to its link", () => {
	const [prepare, other] = [vi.fn(), vi.fn()];
	// Never calls `next`, so no route gets to answer and only the preparing functions can run. For
	// "/start" that is the one of the first matching route, though "/:page" matches as well.
	router.use(() => {});
	router.route("/start", note("start"), prepare);
	router.route("/:page", note("page"), other);
	router.start();
	expect(prepare).toHaveBeenCalledOnce();
	expect(other).not.toHaveBeenCalled();
	const link = Object.assign(document.createElement("a"), { href: "/a" });
	document.body.append(link);
	link.dispatchEvent(new PointerEvent("pointerover", { bubbles: true }));
	link.remove();
	expect(other).toHaveBeenCalledOnce();
	expect(seen).toEqual([]);
});

test("a page's own change of address and a dialog leave the page as it is", async () => {
	router.route("/:page/:tab?", note("page"));
	router.start();
	router("/a?@show=x=1;y=2");
	expect(router.rewrite("/a/one", { replace: true })).toBe(true);
	expect(location.pathname + location.search).toBe("/a/one?@show=x=1;y=2");
	router("/a/one");
	router("/a/one?@show=x=2");
	await back();
	// The address is already the present one, so this asks for the page anew and is noted without
	// "same", unlike the closing of a dialog.
	router("/a/one");
	router("/a/two");
	expect(seen).toEqual([
		"page(start) /start",
		"page(a) /a?@show=x=1;y=2",
		"page(a,one) /a/one?@show=x=1;y=2 same",
		"page(a,one) /a/one same",
		"page(a,one) /a/one?@show=x=2 same",
		"page(a,one) /a/one same",
		"page(a,one) /a/one",
		"page(a,two) /a/two",
	]);
});

test("Back does not open a closed dialog again", async () => {
	router.route("/:page", note("page"));
	router.start();
	router("/a?@show=x=1");
	router("/a");
	expect(location.pathname + location.search).toBe("/a");
	await back();
	expect(location.pathname).toBe("/start");
});

test("a dialog that was opened and closed is no step of the way back", async () => {
	router.route("/:page", note("page"));
	router.start();
	router("/a");
	for (const dialog of ["x=1", "x=2"]) {
		// Listens before the dialog opens, so that the step back which follows its closing can't
		// be missed.
		const closed = new Promise((resolve) =>
			addEventListener("popstate", resolve, { once: true }),
		);
		router(`/a?@show=${dialog}`);
		router("/a");
		await closed;
		expect(location.pathname + location.search).toBe("/a");
	}
	expect(seen.at(-1)).toBe("page(a) /a same");
	await back();
	expect(location.pathname).toBe("/start");
});

/** The way back from the present entry, as far as the test has come. */
const wayBack = async () => {
	// Ends at "/start", or after nine entries if that never comes, so a wrong history fails the
	// comparison instead of looping on.
	const way: string[] = [];
	while (!way.includes("/start") && way.length < 9) {
		way.push(location.pathname);
		if (location.pathname !== "/start") await back();
	}
	return way;
};

// Each case gets a function that opens a layer and returns what closes it, so `layer()()` opens
// and closes at once. The list is the expected way back; its first item is where the page must
// come to rest.
test.each<[string, (layer: () => () => void) => unknown, string[]]>([
	["closes by itself", (layer) => layer()(), ["/a", "/start"]],
	[
		"leads to another page",
		(layer) => {
			const close = layer();
			router("/b");
			// The page has already moved on when its layer closes, so this late call must not take
			// "/b" back.
			close();
		},
		["/b", "/a", "/start"],
	],
	[
		"closes and leads on in place of its page",
		(layer) => {
			layer()();
			router.replace("/b");
		},
		["/b", "/start"],
	],
	[
		"makes room for another",
		(layer) => {
			layer()();
			layer()();
		},
		["/a", "/start"],
	],
	[
		"lies above a page that fills in its address",
		(layer) => {
			const close = layer();
			// The new address belongs to the page below the layer, so it has to replace "/a" there
			// and not just the entry on top; "/a" is then gone from the way back.
			router.rewrite("/a/one", { replace: true });
			close();
		},
		["/a/one", "/start"],
	],
	[
		"lies above a page that moves on",
		(layer) => {
			const close = layer();
			router.rewrite("/a/one");
			close();
		},
		["/a/one", "/a", "/start"],
	],
])("a layer that %s is no step of the way back", async (_name, act, way) => {
	router.route("/:page/:tab?", note("page"));
	router.start();
	router("/a");
	const close = vi.fn();
	act(() => router.layer(close));
	await expect.poll(() => location.pathname).toBe(way[0]);
	// The entry of a layer carries a state and that of the page none, so `null` shows that the
	// step back is over before the way is walked.
	await expect.poll(() => history.state).toBe(null);
	expect(await wayBack()).toEqual(way);
	expect(close).not.toHaveBeenCalled();
});

test("a page stays where it is when its address follows the end of a layer", async () => {
	document.body.style.height = "5000px";
	router.route("/:page/:tab?", note("page"));
	router.start();
	router("/a");
	const close = router.layer(() => {});
	scrollTo(0, 300);
	close();
	await Promise.resolve();
	router.rewrite("/a/one");
	await expect.poll(() => location.pathname).toBe("/a/one");
	// Gives the browser time to restore a scroll position after the step back; an earlier look
	// could miss a jump.
	await new Promise((resolve) => setTimeout(resolve, 100));
	expect(scrollY).toBe(300);
	document.body.style.height = "";
});

test("Back closes the newest layer; Forward finds nothing in its place, and a reload stays there", async () => {
	router.route("/:page", note("page"));
	router.start();
	router("/a");
	const [menu, dialog] = [vi.fn(), vi.fn()];
	router.layer(menu);
	router.layer(dialog);
	await back();
	expect([menu.mock.calls.length, dialog.mock.calls.length]).toEqual([0, 1]);
	// Only "/start" and "/a" were answered: closing a layer leaves the address as it was, so no
	// request goes out.
	expect(seen).toHaveLength(2);

	const popped = vi.fn();
	addEventListener("popstate", popped);
	history.forward();
	// The first event is the arrival at the closed dialog's entry, the second the router's own
	// step back from it.
	await expect.poll(() => popped.mock.calls.length).toBe(2);
	removeEventListener("popstate", popped);
	expect(history.state).toEqual({ layers: 1 });
	router.stop();
	// A new router on the same entry stands for the reloaded page: the history keeps its state,
	// while the open layers are forgotten.
	router = createUrlRouter();
	router.start();
	await new Promise((resolve) => setTimeout(resolve, 50));
	// Going back by itself, the page would lead whoever presses Forward back, too.
	expect(history.state).toEqual({ isSecond: true });
	const close = router.layer(menu);
	close();
	await expect.poll(() => history.state).toEqual({ isSecond: true });
	// One step is enough: the entry below shows "/a" as well, so the router goes past it to
	// "/start".
	history.back();
	await expect.poll(() => location.pathname).toBe("/start");
});

test("whoever is led back to the page that he came from goes back from there at once", async () => {
	router.route("/:page/:part?", note("page"));
	router.start();
	router("/list");
	router("/game/7");
	router("/change");
	router.replace("/game");
	// The page fills in the rest itself.
	router.rewrite("/game/7", { replace: true });
	history.back();
	// The replaced entry and the one before it both show "/game/7", so the router adds a second
	// step of its own, and a single `popstate` would be too early. With "/other" below, the two
	// differ and Back stops at "/game/7".
	await expect.poll(() => location.pathname).toBe("/list");
	router("/game/7");
	router("/change");
	router.replace("/other");
	await back();
	expect(location.pathname).toBe("/game/7");
});

test("hash-bang addresses stand in the fragment", async () => {
	router.base("/start");
	// Before the start this only writes the address; the route added afterwards answers it once
	// the router starts.
	router("#!/login");
	expect(location.pathname + location.hash).toBe("/start#!/login");
	router.route("/:page", note("page"));
	router.start({ hashbang: true });
	router("#!/a?x=1");
	expect(location.pathname + location.hash).toBe("/start#!/a?x=1");
	expect(router.pathname()).toBe("/a");
	router("/#!/b");
	// A fragment without the mark names a place on the page, so the router's path stays "/b", but
	// the browser makes an entry for it. Hence the two steps back to "/a?x=1".
	location.hash = "#chapter";
	expect(router.pathname()).toBe("/b");
	await back();
	await back();
	// A link is a way forward, which the page shows from its top.
	const link = document.createElement("a");
	link.href = "#!/c?y=2";
	document.body.append(link);
	const press = new MouseEvent("click", { bubbles: true, cancelable: true });
	// `false` means that the default was prevented: the router has taken the link over.
	expect(link.dispatchEvent(press)).toBe(false);
	link.remove();
	expect(seen).toEqual([
		"page(login) /login",
		"page(a) /a?x=1",
		"page(b) /b",
		"page(a) /a?x=1",
		"page(c) /c?y=2",
	]);
});

test("under a base path, addresses are given with or without it", () => {
	// The closing slash is dropped, so the base is "/games". It is cut off before the routes are
	// matched and put back when an address is written.
	router.base("/games/");
	router.route("/:page", note("page"));
	history.replaceState(null, "", "/games/a?x=1");
	router.start();
	router("/b");
	expect(location.pathname).toBe("/games/b");
	router("/games/c");
	expect(location.pathname).toBe("/games/c");
	expect(seen).toEqual(["page(a) /a?x=1", "page(b) /b", "page(c) /c"]);
});

test("plain links lead to our pages without a page load", () => {
	router.route("/terms", note("terms"));
	router.start();
	const link = document.createElement("a");
	document.body.append(link);
	// Keeps the browser from leaving the test page on the links that the router lets pass. It sits
	// on the window, so the router's listener on the document runs first and still finds the click
	// unprevented.
	const stop = vi.fn((event: Event) => event.preventDefault());
	addEventListener("click", stop);
	const click = (href: string, options?: MouseEventInit) => {
		link.href = href;
		const event = new MouseEvent("click", {
			bubbles: true,
			cancelable: true,
			...options,
		});
		link.dispatchEvent(event);
	};
	click("/terms", { ctrlKey: true });
	// This address is on our origin, but no route matches it, so the click is left to the browser.
	click("/assets/rules.pdf");
	click("https://example.org/terms");
	expect(seen).toEqual([]);
	click("/terms?x=1");
	expect(seen).toEqual(["terms() /terms?x=1"]);
	link.remove();
	removeEventListener("click", stop);
});
