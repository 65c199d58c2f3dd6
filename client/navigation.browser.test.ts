/*
 * Checks in a real browser how names turn into addresses and back, and how the menus follow both.
 * Importing `./navigation` for its effect alone fills the shared `ROUTER` and the menus, so the
 * cases run against the app's own table and break when an entry there moves or changes. The cases
 * also share `config.hashbang` and the tab's address, which are put back after each of them.
 */
import { afterEach, expect, test, vi } from "vitest";
import { config } from "../kvw/source/services/config";
import { currentRoute, ROUTER, Route } from "../kvw/source/services/router";
import {
	type NavItem,
	navigate,
	register,
} from "../kvw/source/services/router/navigation";
import english from "../sandbox/texts/en/header.json";
import norwegian from "../sandbox/texts/no/header.json";
import "./navigation";
import { pages } from "./pages";

/**
 * Read while the module loads, before a test has replaced the address.
 */
const home = location.pathname + location.search;

afterEach(() => {
	config.hashbang = undefined;
	history.replaceState(null, "", home);
});

/**
 * Stands for a record passed in place of its id: the link takes its text, "7".
 */
const tournament = { toString: () => "7" };

// An address ends before its first missing value. "gameweek" is
// "/dashboard/{tournament}/{fantasyTeam}/{round}", so without a `fantasyTeam` the given round 2 is
// dropped too and "/dashboard/3" remains.
test.each([
	["participate", { tournament }, "/participate/7/new/e30="],
	["gameweek", { tournament: 3 }, "/dashboard/3"],
	["gameweek", { tournament: 3, round: 2 }, "/dashboard/3"],
	["tournament", undefined, "/dashboard"],
	["blog-post", { slug: "a/b? c" }, "/blog-post/a%2Fb%3F%20c"],
	["/live-results", undefined, "/live-results"],
])("the link of %s with %j is %s", (id, params, address) => {
	expect(ROUTER.link(id, params)).toBe(address);
	config.hashbang = "true";
	expect(ROUTER.link(id, params)).toBe(`#!${address}`);
});

// The first fitting route wins, even if it fits only the beginning: the menu registers
// "/dashboard" before the table adds "gameweek", so "/dashboard/5/7/2" gets the menu's name and no
// parameters. Query values join those of the path, as `x` does.
test.each([
	["/dashboard/5/7/2", "/dashboard", {}],
	[
		"/predictions-dashboard/3/4",
		"predictions-dashboard",
		{ tournament: "3", team: "4" },
	],
	["/admin/user-balance/9/financial", "user-transactions", { user: "9" }],
	["/participate/4/new/e30=?x=1", "participate", { tournament: "4", x: "1" }],
	["/challenge/a%2Fb", "challenge", { token: "a/b" }],
	["/participate/4/edit/abc", undefined, undefined],
])("the address %s is that of %s", (address, name, params) => {
	const match = ROUTER.routeFor(address);
	expect(match?.name).toBe(name);
	expect(match?.params).toEqual(params);
});

test("every page has a title for the phone's bar, in each language", () => {
	// Menu pages are named by their path and the texts have no leading slash, so "/live-results"
	// is looked up as "live-results".
	const names = [...ROUTER.routes]
		.filter(([, route]) => route instanceof Route)
		.map(([name]) => name.replace(/^\//, ""));
	for (const { routes } of [english, norwegian])
		expect(Object.keys(routes)).toEqual(expect.arrayContaining(names));
});

test("every named address has its page, but those of campaigns and bonus codes", () => {
	// A path may be shorter than the pattern, as a page also answers the leading parts of its
	// pattern. A longer one fails, because `parts[at]` is undefined there.
	const answers = (path: string) =>
		pages.some(({ pattern }) => {
			const parts = pattern.split("/");
			return path
				.split("/")
				.every((part, at) => parts[at]?.startsWith(":") || parts[at] === part);
		});
	// Each placeholder becomes "1", so "/campaigns/{id}/edit" is tried as "/campaigns/1/edit".
	const lost = [...ROUTER.routes].filter(
		([, route]) =>
			route instanceof Route &&
			!answers(route.pattern.replace(/\{\w+\}/g, "1")),
	);
	// The app's start leads these on to a page.
	const aliases = ["edit-team", "challenge", "predictions-edit"];
	const names = lost.map(([name]) => name);
	// The list is exact and in the order of registration: a name that loses its page fails here,
	// and so does one of these that gains a page.
	expect(names.filter((name) => !aliases.includes(name))).toEqual([
		"create-campaign",
		"campaign-details",
		"campaign-edit",
		"new-bonus-code",
		"activations-bonus-code",
	]);
});

test("a route that nobody registered is reported once", () => {
	const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
	// @ts-expect-error So does the compiler.
	const link = () => ROUTER.link("nowhere");
	expect([link(), link()]).toEqual(["#unset-route", "#unset-route"]);
	expect(warn).toHaveBeenCalledOnce();
	warn.mockRestore();
});

test("a dialog's link keeps the page and takes the place of another dialog", () => {
	history.replaceState(null, "", "/tournaments/football?x=a%26b&@other=y=1");
	const link = ROUTER.link("show-player", {
		player: { toString: () => "12" },
		season: 3,
		sport: "football",
		round: undefined,
	});
	expect(link).toBe(
		"/tournaments/football?x=a%26b&@show-player=player=12;season=3;sport=football",
	);
	// These characters separate the parts of an address, so they must survive the way there and
	// back. The page's own `x` is handed to the dialog as well, decoded.
	const odd = ROUTER.link("show-player", { playerName: "A;B & 50% #1?" });
	expect(ROUTER.routeFor(odd)?.modals[0]?.params).toEqual({
		x: "a&b",
		playerName: "A;B & 50% #1?",
	});
});

test("the present address is read behind the hash-bang mark", () => {
	config.hashbang = "true";
	// A repeated "x[]" becomes one list under the name "x".
	location.hash = "#!/dashboard/17?x[]=1&x[]=2";
	expect(currentRoute()).toEqual({
		path: "/dashboard/17",
		search: "x[]=1&x[]=2",
		query: { x: ["1", "2"] },
	});
});

test("the way back holds the routes of its addresses", () => {
	// No route fits "/nothing/known", so it leaves no entry in the stack.
	ROUTER.root("/tournaments").push("/nothing/known").push("/profile");
	expect(ROUTER.stack.map(({ name }) => name)).toEqual([
		"/tournaments",
		"my-profile",
	]);
	expect(ROUTER.pop()?.name).toBe("my-profile");
});

test("the menus follow the user and the address", () => {
	const view = { render: vi.fn() };
	const main = register("main", view);
	const paths = (user?: object) =>
		main?.visible(user).map((entry) => (entry as NavItem).path);
	expect(paths()).toEqual(["/tournaments", "/live-results"]);
	// A role gives no right to the entries of other roles: "/dashboard" and "/my-games" don't list
	// "admin" and stay hidden.
	expect(paths({ role: "admin" })).toEqual([
		"/tournaments",
		"/live-results",
		"/admin/users",
		"/requests",
	]);
	// An address below an entry's path marks that entry as the current one.
	navigate("/my-games/history");
	expect(main?.current?.path).toBe("/my-games");
	expect(main?.children.filter(({ active }) => active)).toHaveLength(1);
	expect(main?.current?.title).toBe("my-games");
	expect(view.render).toHaveBeenCalledOnce();
});
