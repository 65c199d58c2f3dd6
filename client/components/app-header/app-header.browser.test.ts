/*
 * Checks the way back that the top bar keeps in the router's stack, and how its buttons and menu
 * follow it. Most tests begin with a walk: a header is placed at one address and then told of
 * others through the same event that it listens to in use. The stack's route names are then
 * compared with what is expected. Address and router are shared by the tests, so each walk starts
 * by resetting them.
 */
import { afterAll, expect, test, vi } from "vitest";
import { server } from "../../../kvw/source/lib/model/testing";
import { frames, place } from "../../../kvw/source/lib/testing";
import emitter from "../../../kvw/source/services/emitter";
import { ROUTER } from "../../../kvw/source/services/router";
import "../../navigation";
import type { AppHeader } from "./app-header.component";
import "./app-header.component";

/**
 * The tests rewrite the address of the test page itself, so it is kept here and put back at the
 * end.
 */
const home = location.pathname + location.search;
afterAll(() => history.replaceState(null, "", home));

// Nothing loads.
server.reply = () => new Promise(() => {});

/**
 * Stands in for real navigation. The address changes before the event goes out, so listeners
 * already find the new one.
 */
const navigate = vi.fn((path: string) => {
	history.replaceState(null, "", path);
	emitter.emit("route:changed", { path });
});

const way = () => ROUTER.stack.map(({ name }) => name);

/** A new page at an address, and then a walk through others. */
const walk = async (start: string, ...paths: string[]) => {
	// Both come before the header is placed, because on creation it makes the present route the
	// root of the way.
	ROUTER.stack = [];
	history.replaceState(null, "", start);
	const header = await place<AppHeader>("<kv-app-header></kv-app-header>");
	header.kvwConfig.navigate = navigate;
	for (const path of paths) navigate(path);
	await frames();
	return header;
};

// Addresses with the same route name count as one step, so /dashboard/5 and /dashboard/5/7 leave a
// single "/dashboard". Going to /tournaments a second time by an ordinary step adds to the way and
// doesn't shorten it. An unknown address at the start leaves the way empty, but one reached later
// takes a step without a name.
test.each([
	[
		"/tournaments",
		["/tournaments/cricket", "/dashboard/5", "/dashboard/5/7"],
		["/tournaments", "/dashboard"],
	],
	[
		"/tournaments",
		["/terms", "/tournaments"],
		["/tournaments", "terms", "/tournaments"],
	],
	["/auth/login", ["/terms"], ["login", "terms"]],
	["/nothing/known", ["/tournaments", "/about"], ["/tournaments", "/about"]],
	["/tournaments", ["/nothing/known"], ["/tournaments", undefined]],
])("from %s through %j the way back is %j", async (start, paths, names) => {
	await walk(start, ...paths);
	expect(way()).toEqual(names);
});

test("who has signed in doesn't go back to the log-in page", async () => {
	const header = await walk("/auth/login");
	// The login is read from the part between the dots, so the parts around it can stay empty.
	const token = `.${btoa(JSON.stringify({ id: 1 }))}.`;
	header.kvwConfig.token = token;
	navigate("/tournaments");
	navigate("/about");
	expect(way()).toEqual(["/tournaments", "/about"]);
	delete header.kvwConfig.token;
});

test("Back closes the menu, and a bar that is gone hears no more", async () => {
	let goBack = () => {};
	// Keeps the function that the open menu hands over for closing it; calling it plays the Back
	// button.
	ROUTER.layer = (close) => {
		goBack = close;
		return () => {};
	};
	const header = await walk("/tournaments");
	const isOpen = () => Boolean(header.shadowRoot?.querySelector("nav"));
	header.shadowRoot?.querySelector<HTMLElement>("button:last-child")?.click();
	await frames();
	expect(isOpen()).toBe(true);
	goBack();
	await frames();
	expect(isOpen()).toBe(false);

	// Once the bar is removed, a bus event, a navigation and a click must neither render it nor
	// lengthen the way.
	header.remove();
	const render = vi.spyOn(header, "render");
	emitter.emit("notifications:count", { count: 3 });
	navigate("/about");
	document.body.click();
	expect(render).not.toHaveBeenCalled();
	expect(way()).toEqual(["/tournaments"]);
	delete ROUTER.layer;
});

test("the arrow goes the browser's way back, and the bar follows both", async () => {
	const header = await walk("/tournaments", "/blog", "/blog/news", "/terms");
	const button = () => header.shadowRoot?.querySelector("button");
	const arrive = async (path: string, how: object) => {
		history.replaceState(null, "", path);
		emitter.emit("route:changed", { path, ...how });
		await frames();
	};
	// The browser's back is replaced, so the click alone moves nothing. The returns are played by
	// hand below, and the way changes only with them.
	const back = vi.spyOn(history, "back").mockImplementation(() => {});
	button()?.click();
	expect(back).toHaveBeenCalledOnce();
	for (const path of ["/blog/news", "/blog"]) {
		await arrive(path, { isReturn: true });
		expect(way()).toEqual(["/tournaments", "/blog"]);
	}
	// What leads on by itself is no step, whether its address has a name or not.
	await arrive("/about", { isReplacing: true });
	expect(way()).toEqual(["/tournaments", "/about"]);
	// Three addresses make one step, "edit-team": the second replaces the first and the third
	// stays on the same page. The dashboard then replaces that step instead of following it.
	await arrive("/edit/5/7", {});
	await arrive("/participate/5/edit/7", { isReplacing: true });
	await arrive("/participate/5/edit/8", { samePage: true });
	expect(way()).toEqual(["/tournaments", "/about", "edit-team"]);
	await arrive("/dashboard/5/7", { isReplacing: true });
	expect(way()).toEqual(["/tournaments", "/about", "/dashboard"]);
	// A return to a page already on the way drops what came after it, so the next step follows
	// /about directly.
	await arrive("/about", { isReturn: true });
	await arrive("/participate/5/new/e30=", {});
	await arrive("/participate/5/new/abc", { samePage: true });
	expect(way()).toEqual(["/tournaments", "/about", "participate-token"]);
	await arrive("/about", { isReturn: true });
	await arrive("/tournaments", { isReturn: true });
	expect(way()).toEqual(["/tournaments"]);
	// With a single step left, the logo takes the place of the arrow.
	expect(button()?.className).toContain("logo");
	// Only who is signed in has sections to go to.
	expect(button()?.disabled).toBe(true);
});
