/*
 * Tests the site's menu together with the navigation service and the log-in. Menus are made by
 * name through navbar(), and each test uses a name of its own, as the service is shared. What is
 * checked is the links drawn, the way taken on a click and the events told to the host.
 */
import { expect, test, vi } from "vitest";
import { server } from "../../../kvw/source/lib/model/testing";
import { frames, place } from "../../../kvw/source/lib/testing";
import {
	type NavBar,
	navbar,
	navigate,
} from "../../../kvw/source/services/router/navigation";
import { login } from "../../services/auth.service";
import type { Navigation } from "./navigation.component";
import "./navigation.component";

test("a menu shows what the user's role allows, from the log-in on", async () => {
	const menu = await place<Navigation>(`<kv-navigation name="late">`);
	const root = menu.shadowRoot as ShadowRoot;
	// No menu is called "late" yet, so neither tabs nor links are drawn.
	expect(root.querySelector("kv-tabs")).toBe(null);
	const hrefs = () =>
		[...root.querySelectorAll(".sidebar a")].map((a) => a.getAttribute("href"));

	navbar("late")
		.page("/open")
		.page("/users", { role: ["admin"] });
	await frames();
	expect(hrefs()).toEqual(["/open"]);

	// The server's answer to the log-in carries the role, and the menu must draw itself again
	// without being asked.
	const token = `.${btoa(JSON.stringify({ id: 1, role: "admin" }))}.`;
	server.reply = () => ({ token });
	await login("local", {});
	await frames();
	expect(hrefs()).toEqual(["/open", "/users"]);
	// The storage outlives the test, and so would the token.
	localStorage.removeItem("kvToken");
});

test("the sidebar leads on and tells its host; a menu within it unfolds everywhere", async () => {
	const games = navbar("nested").page("/home").node("/games") as NavBar;
	games.page("/games/chess");
	const menu = await place<Navigation>(`<kv-navigation name="nested">`);
	const root = menu.shadowRoot as ShadowRoot;
	// The spy still navigates, so the link can become the current one.
	menu.kvwConfig.navigate = vi.fn(navigate);
	const told = vi.fn();
	menu.addEventListener("navigation:route-change", (event) =>
		told(Reflect.get(event, "route").path),
	);
	const press = async (selector: string) => {
		root.querySelector<HTMLElement>(`.sidebar ${selector}`)?.click();
		await frames();
	};

	await press("a");
	expect(menu.kvwConfig.navigate).toHaveBeenCalledWith("/home");
	expect(root.querySelector(".sidebar a")?.getAttribute("aria-current")).toBe(
		"page",
	);

	const unfolded = () =>
		root.querySelectorAll("kv-sub-navigation[open]").length;
	await press("kv-sub-navigation button");
	// The strip and the sidebar both draw this menu from the same activeMenu, so one click opens
	// two.
	expect(unfolded()).toBe(2);
	// The click reaches the inner handler, which tells of "/games" and not of the page, and then
	// bubbles up and folds the menu.
	await press("kv-sub-navigation kv-tab");
	expect(unfolded()).toBe(0);
	expect(told.mock.calls).toEqual([["/home"], ["/games"]]);
});
