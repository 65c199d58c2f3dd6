import { afterAll, expect, test, vi } from "vitest";
import { server } from "../../../kvw/source/lib/model/testing";
import { frames, place } from "../../../kvw/source/lib/testing";
import emitter from "../../../kvw/source/services/emitter";
import { ROUTER } from "../../../kvw/source/services/router";
import "../../navigation";
import type { AppHeader } from "./app-header.component";
import "./app-header.component";

const home = location.pathname + location.search;
afterAll(() => history.replaceState(null, "", home));

// Nothing loads.
server.reply = () => new Promise(() => {});

const navigate = vi.fn((path: string) => {
	history.replaceState(null, "", path);
	emitter.emit("route:changed", { path });
});

const way = () => ROUTER.stack.map(({ name }) => name);

/** A new page at an address, and then a walk through others. */
const walk = async (start: string, ...paths: string[]) => {
	ROUTER.stack = [];
	history.replaceState(null, "", start);
	const header = await place<AppHeader>("<kv-app-header></kv-app-header>");
	header.kvwConfig.navigate = navigate;
	for (const path of paths) navigate(path);
	await frames();
	return header;
};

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
	["/auth/login", ["/tournaments", "/about"], ["/tournaments", "/about"]],
	["/nothing/known", ["/tournaments"], []],
])("from %s through %j the way back is %j", async (start, paths, names) => {
	await walk(start, ...paths);
	expect(way()).toEqual(names);
});

test("Back closes the menu, and a bar that is gone hears no more", async () => {
	let goBack = () => {};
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

	header.remove();
	const render = vi.spyOn(header, "render");
	emitter.emit("notifications:count", { count: 3 });
	navigate("/about");
	document.body.click();
	expect(render).not.toHaveBeenCalled();
	expect(way()).toEqual(["/tournaments"]);
	delete ROUTER.layer;
});

test("the arrow leads back step by step, to what was being read", async () => {
	const header = await walk(
		"/tournaments",
		"/blog",
		"/blog/news/2026/October",
		"/blog-post/a-win",
		"/terms",
	);
	const button = () => header.shadowRoot?.querySelector("button");
	button()?.click();
	expect(navigate).toHaveBeenLastCalledWith("/blog-post/a-win");
	button()?.click();
	expect(navigate).toHaveBeenLastCalledWith("/blog/news/2026/October");
	button()?.click();
	expect(way()).toEqual(["/tournaments"]);
	await frames();
	expect(button()?.className).toContain("logo");
	// Only who is signed in has sections to go to.
	expect(button()?.disabled).toBe(true);
});
