/*
 * Takes small pages through the real router, from loading their module to writing their address.
 * `register` ties patterns to modules, `render` puts a page's one element in place of the
 * `view-port`, and the `Page` decorator answers changes of that element in the next frame. Hence
 * most steps are followed by a wait for frames. Page elements, loaded modules and the history
 * carry over from test to test, so the order of the tests matters.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../kvw/source/lib/component";
import { $ } from "../kvw/source/lib/template";
import { config } from "../kvw/source/services/config";
import emitter from "../kvw/source/services/emitter";
import { request } from "../kvw/source/services/network/request";
import "./navigation";
import render, { views } from "./middleware/render";
import { Page, register } from "./page";
import router, { type Request } from "./services/url-router";

/**
 * Filled by the pages' `changed` methods, and emptied before each test.
 */
const loads: string[] = [];

/**
 * `open-row` is an attribute that the pattern doesn't hold, so it is reset whenever the page
 * handles a change.
 */
@Page("/list/:sport/:tab/:season", { sport: "cricket" })
@Template(() => [$("input")])
@Attribute("sport", String)
@Attribute("tab", String)
@Attribute("season", Number)
@Attribute("open-row", Number)
class ListPage extends ComponentElement {
	declare sport: string | undefined;
	declare tab: string | undefined;
	declare season: number | undefined;
	declare openRow: number | undefined;
	/**
	 * The decorator wraps this method: it runs once for all changes gathered until the next frame,
	 * and after the address has been written.
	 */
	override changed() {
		loads.push(`list ${this.tab} ${this.season}`);
	}
}
const listPage = factory(ListPage);

@Page("/player/:name")
class PlayerPage extends ComponentElement {
	/**
	 * A plain field, not an attribute: assigning it triggers nothing, and `render` clears it at a
	 * visit because the pattern names it.
	 */
	name?: string;
	override changed() {
		loads.push(`player ${this.name}`);
	}
}
const playerPage = factory(PlayerPage);

/**
 * `disabled` is asked once, when the class is declared, and not at each visit.
 */
@Page("/hidden", {}, { disabled: () => true })
class HiddenPage extends ComponentElement {}

@Page("/my-things/:thing", {}, { needsUser: true })
class MyThingsPage extends ComponentElement {
	thing?: string;
}

@Page("/office/:room", {}, { role: "admin" })
@Attribute("room", String)
class OfficePage extends ComponentElement {
	declare room: string | undefined;
}

@Page("/tunnel")
class TunnelPage extends ComponentElement {}

/**
 * A page's work is put off to the next frame and may cause more, so a single frame would be too
 * short.
 */
const frames = async (count = 3) => {
	for (; count > 0; count--) await new Promise(requestAnimationFrame);
};

const back = async () => {
	const popped = new Promise((resolve) =>
		addEventListener("popstate", resolve, { once: true }),
	);
	history.back();
	await popped;
	await frames();
};

const home = location.pathname + location.search;
/**
 * A page takes the placeholder's position, so the section's first child is whatever page is shown.
 */
const onScreen = () => document.querySelector("section")?.firstElementChild;
const loadList = vi.fn(async () => ({ default: listPage }));
/**
 * Must not be visited before the test without a connection, as a page's handler keeps a module
 * once it has it.
 */
const loadTunnel = vi.fn(async () => ({ default: factory(TunnelPage) }));
const notFound = vi.fn();

beforeAll(() => {
	document.body.innerHTML = "<section><view-port></view-port></section>";
	// Sets `request.render`, which the pages' handlers call to show themselves.
	router.use(render);
	// Each pattern has to be the same text as in the class's decorator: the handler finds the
	// declaration by it, and throws if there is none.
	register([
		{ pattern: "/list/:sport/:tab/:season", load: loadList },
		{ pattern: "/tunnel", load: loadTunnel },
		{ pattern: "/player/:name", load: async () => ({ default: playerPage }) },
		{
			pattern: "/hidden",
			load: async () => ({ default: factory(HiddenPage) }),
		},
		{
			pattern: "/my-things/:thing",
			load: async () => ({ default: factory(MyThingsPage) }),
		},
		{
			pattern: "/office/:room",
			load: async () => ({ default: factory(OfficePage) }),
		},
	]);
	history.replaceState(null, "", "/player/first");
	router.start({ notFound });
});

beforeEach(async () => {
	// Work that the last test put off would otherwise still write to `loads` after it was emptied.
	await frames();
	loads.length = 0;
});

afterAll(() => {
	router.stop();
	history.replaceState(null, "", home);
});

test("what a page fills in replaces its short address, so that Back takes one step", async () => {
	expect(onScreen()?.localName).toBe("zxt-player-page");
	router("/list");
	await frames();
	const page = onScreen() as ListPage;
	expect(page.localName).toBe("zxt-list-page");
	expect(location.pathname).toBe("/list");
	// `sport` falls back to "cricket", but `season` is still missing, and an incomplete address
	// isn't written.
	page.tab = "open";
	await frames();
	expect(location.pathname).toBe("/list");
	// The full address only extends "/list", which the visitor asked for, so it replaces that
	// entry. The next change leads to a different address and gets an entry of its own.
	page.season = 3;
	await frames();
	expect(location.pathname).toBe("/list/cricket/open/3");
	page.tab = "live/now";
	await frames();
	expect(location.pathname).toBe("/list/cricket/live%2Fnow/3");
	await back();
	expect(location.pathname).toBe("/list/cricket/open/3");
	expect([page.tab, page.season]).toEqual(["open", 3]);
	await back();
	expect(location.pathname).toBe("/player/first");
	expect(loadList).toHaveBeenCalledOnce();
});

test("a page that changes its address is not shown anew, but a link to it does that", async () => {
	router("/list/cricket/open/3?@show=x=1");
	await frames();
	const page = onScreen() as ListPage;
	// The focus shows whether the page was left alone: an element put in place anew would lose it.
	page.shadowRoot?.querySelector("input")?.focus();
	loads.length = 0;
	const changed = vi.fn();
	emitter.on("route:changed", changed);
	// Both changes fall into one frame. The season goes into the address, and the row, which has
	// neither a place in the pattern nor a default, is cleared.
	page.openRow = 5;
	page.season = 4;
	await frames();
	expect(location.pathname + location.search).toBe(
		"/list/cricket/open/4?@show=x=1",
	);
	expect(page.shadowRoot?.activeElement?.localName).toBe("input");
	expect(page.openRow).toBe(undefined);
	expect(changed).toHaveBeenCalledOnce();
	emitter.off("route:changed", changed);
	loads.length = 0;
	// This link only takes the dialog's part out of the address, so the page stays as it is. The
	// second one repeats the present address, and that shows the page anew.
	router("/list/cricket/open/4");
	await frames();
	expect(loads).toEqual([]);
	router("/list/cricket/open/4");
	await frames();
	expect(loads).toEqual(["list open 4"]);
});

test("nothing of an earlier visit is left, and a page left early does not touch the address", async () => {
	router("/player/anna");
	await frames();
	router("/list/golf/open/1");
	const list = onScreen() as ListPage;
	list.season = 2;
	// The page is left before the frame in which the list would handle its new season. By then it
	// is no longer in the document, so it writes no address and logs nothing.
	router("/player");
	await frames();
	expect((onScreen() as PlayerPage).name).toBe(undefined);
	expect(location.pathname).toBe("/player");
	expect(loads).toEqual(["player anna", "player undefined"]);
});

test("a link leads to the top of a page, Back to where the visitor was", async () => {
	document.body.style.height = "5000px";
	router("/list/cricket/open/1");
	await frames();
	scrollTo(0, 700);
	await frames();
	router("/player/anna");
	await frames();
	expect(scrollY).toBe(0);
	await back();
	expect(scrollY).toBe(700);
	document.body.style.height = "";
});

test("the double click that leads to a page presses nothing there, and the next press counts", async () => {
	router("/list/cricket/open/1");
	await frames();
	const link = document.createElement("button");
	link.textContent = "Anna";
	link.style.cssText = "position: fixed; inset: 0 auto auto 0";
	// The button goes at the first click, so the second one of the pair falls on the page that now
	// covers the same spot.
	link.addEventListener("click", () => {
		link.remove();
		router("/player/anna");
	});
	document.body.append(link);
	// Earlier tests have shown this page, so its element exists already and can be prepared before
	// the visit.
	const page = views.get(playerPage) as HTMLElement;
	page.style.cssText = "position: fixed; inset: 0";
	const pressed = vi.fn();
	page.addEventListener("click", pressed);
	await userEvent.dblClick(link);
	expect(onScreen()).toBe(page);
	expect(pressed).not.toHaveBeenCalled();
	await userEvent.click(page, { position: { x: 100, y: 100 } });
	expect(pressed).toHaveBeenCalledOnce();
	page.style.cssText = "";
});

test("nobody hears of an address that was overtaken while it waited", () => {
	const heard = vi.fn();
	emitter.on("route:changed", heard);
	// Called without the router, with a signal that has already been aborted, as for an address
	// that lost its turn.
	const late = { path: "/late", signal: AbortSignal.abort() } as Request;
	render(late, () => {});
	expect(heard).not.toHaveBeenCalled();
	emitter.off("route:changed", heard);
});

test("an address that is written in another way stays, so that Back leads away from it", async () => {
	// The address and the one the page makes up are compared decoded, so "%40" and "@" count as
	// equal and nothing is rewritten.
	router("/player/anna%40example.org");
	await frames();
	expect(location.pathname).toBe("/player/anna%40example.org");
});

test("a page can ask for a fresh element", async () => {
	router("/player/anna");
	const before = onScreen();
	// Without its entry the page is made anew. The new element isn't the one on screen, so it is
	// put in place though the address is the same.
	views.delete(playerPage);
	router("/player/anna");
	expect(onScreen()).not.toBe(before);
});

test("a page that was asked for without a connection comes once there is one", async () => {
	router("/player/anna");
	await frames();
	// Nothing is expected to answer there, which gives a genuine connection failure instead of an
	// invented error.
	loadTunnel.mockImplementation(() => request("http://localhost:1") as never);
	router("/tunnel");
	await frames();
	expect(onScreen()?.localName).toBe("zxt-player-page");
	loadTunnel.mockResolvedValue({ default: factory(TunnelPage) });
	// The signal is repeated because the page starts to listen for it only after the failure has
	// been examined. The failed attempt isn't kept, so the renewed visit loads the module again.
	await vi.waitFor(() => {
		emitter.emit("socket:return");
		expect(onScreen()?.localName).toBe("zxt-tunnel-page");
	});
});

test("a disabled page answers no address", async () => {
	notFound.mockClear();
	// The handler passes the address on, and with no other page for it the router reports it as
	// not found.
	router("/hidden");
	await frames();
	expect(notFound).toHaveBeenCalledOnce();
});

test("a guest is asked to sign in where a page needs a user, and then sees the page", async () => {
	const dialog = () => document.querySelector("kv-modal");
	const asked = async () => {
		await vi.waitFor(() => expect(dialog()?.isOpen).toBe(true));
		return dialog()?.querySelector("kv-login");
	};
	const closed = () => vi.waitFor(() => expect(dialog()).toBeNull());
	// Gives the last step of this test a page to go back to.
	router("/player/anna");
	router("/my-things/7?x=1");
	expect(await asked()).toBeTruthy();
	expect(onScreen()?.localName).toBe("zxt-members-page");

	// Who doesn't want to finds a way to do it later, and the way back.
	dialog()?.close(new Error("closed"));
	await closed();
	onScreen()?.shadowRoot?.querySelector("kv-button")?.click();
	await asked();

	// The user is read from the part between the dots, which is JSON in base64.
	config.token = `.${btoa(JSON.stringify({ id: 5 }))}.`;
	dialog()?.close();
	await vi.waitFor(() => expect((onScreen() as MyThingsPage).thing).toBe("7"));
	expect(location.pathname + location.search).toBe("/my-things/7?x=1");
	delete config.token;
	await closed();
	// One step is enough: neither the members page nor the sign-in dialogs have left an entry
	// behind.
	await back();
	expect(location.pathname).toBe("/player/anna");
});

test("a page for administrators is none for others", async () => {
	const visit = async (role: string) => {
		config.token = `.${btoa(JSON.stringify({ id: 5, role }))}.`;
		router("/player/anna");
		router("/office/3");
		await frames();
		delete config.token;
		return onScreen()?.localName;
	};
	notFound.mockClear();
	// A signed-in user with another role gets no page and no question, so the player page stays.
	// The count remains at one after the administrator's visit, which is answered.
	expect(await visit("support")).toBe("zxt-player-page");
	expect(notFound).toHaveBeenCalledOnce();
	expect(await visit("admin")).toBe("zxt-office-page");
	expect(notFound).toHaveBeenCalledOnce();
});

test("a page that stands within another one leaves the address alone", async () => {
	router("/player/anna");
	await frames();
	const office = document.createElement("zxt-office-page") as OfficePage;
	// Within a shadow root the element's root node isn't the document, which is how a page knows
	// that the address isn't its own. Otherwise room "4" would lead to "/office/4".
	onScreen()?.shadowRoot?.append(office);
	await frames();
	office.room = "4";
	await frames();
	expect(location.pathname).toBe("/player/anna");
	office.remove();
});
