/*
 * Checks where clicks and keys on buttons and links end up: at a listener on the host, on the
 * app's bus, in the app's navigation or with the browser. The navigation is replaced by a mock for
 * each test, so an address is recorded and not followed. The later tests cover addresses made from
 * named routes, with a mocked router.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { Component, ComponentElement, Template } from "../../lib/component";
import { $ } from "../../lib/template";
import { expectAccessible, frames, place } from "../../lib/testing";
import { config } from "../../services/config";
import emitter from "../../services/emitter";
import { ROUTER } from "../../services/router";
import type { Link } from "../link/link";
import "../link/link";
import type { Button } from "./button";
import "./button";

const navigate = vi.fn();

beforeEach(() => {
	navigate.mockClear();
	vi.spyOn(config, "navigate").mockImplementation(navigate);
});

/** Counts clicks that reach the element's host, and what the page's bus is told. */
function listen(element: Element) {
	// The two ways are counted apart because a click that navigates in the app is stopped before
	// the host yet is still told on the bus.
	const heard = { click: 0, bus: [] as string[] };
	element.addEventListener("click", (event) => {
		heard.click++;
		// Where nothing else answers a link, the test page must stay.
		event.preventDefault();
	});
	for (const name of ["analytics:clicked", "button:clicked"] as const) {
		const callback = () => heard.bus.push(name);
		emitter.on(name, callback);
		// The bus outlives a test, so a listener left on it would go on hearing the clicks of
		// later ones.
		onTestFinished(() => void emitter.off(name, callback));
	}
	return heard;
}

const both = ["analytics:clicked", "button:clicked"];

// Without an address the click reaches the host. With one it is stopped and navigates, unless a
// button has a target, which leaves it to the browser. A link with the target "cash" still
// navigates in the app, but with "_blank" it doesn't. A disabled button tells nobody.
test.each([
	["kv-button", "", { click: 1, to: [], bus: both }],
	[
		"kv-button",
		`ga-prevent="true"`,
		{ click: 1, to: [], bus: ["button:clicked"] },
	],
	["kv-button", `href="/cashier"`, { click: 0, to: ["/cashier"], bus: both }],
	[
		"kv-button",
		`href="/cashier" target="cash"`,
		{ click: 1, to: [], bus: both },
	],
	["kv-button", `href="/cashier" disabled`, { click: 0, to: [], bus: [] }],
	[
		"kv-link",
		`href="/cashier" target="cash"`,
		{ click: 0, to: ["/cashier"], bus: ["button:clicked"] },
	],
	[
		"kv-link",
		`href="/cashier" target="_blank"`,
		{ click: 1, to: [], bus: ["button:clicked"] },
	],
])("a click on <%s %s>", async (tag, attributes, { click, to, bus }) => {
	const element = await place(`<${tag} ${attributes}>Deposit</${tag}>`);
	const heard = listen(element);
	// The click handler sits on the inner anchor, so a click on the host itself would miss it.
	element.shadowRoot?.querySelector("a")?.click();
	expect(heard).toEqual({ click, bus });
	expect(navigate.mock.calls.flat()).toEqual(to);
});

test("a click that asks for a new tab is left to the browser", async () => {
	const link = await place<Link>(`<kv-link href="/cashier">Deposit</kv-link>`);
	// The event must be cancelable, or defaultPrevented would stay false even after
	// preventDefault().
	const click = new MouseEvent("click", { ctrlKey: true, cancelable: true });
	link.onClick(click);
	expect(navigate).not.toHaveBeenCalled();
	expect(click.defaultPrevented).toBe(false);
});

test("the keyboard finds each button once, and presses or follows it", async () => {
	const box = await place(`<div>
		<kv-button>Save</kv-button>
		<kv-button href="/cashier">Deposit</kv-button>
		<kv-button disabled>Enter</kv-button>
	</div>`);
	const [save, deposit, enter] = box.children as unknown as Button[];
	const heard = listen(box);
	await userEvent.tab();
	expect(document.activeElement).toBe(save);
	// Enter and the space after it are two presses, hence two clicks.
	await userEvent.keyboard("{Enter} ");
	expect(heard.click).toBe(2);

	await userEvent.tab();
	expect(document.activeElement).toBe(deposit);
	await userEvent.keyboard("{Enter}");
	expect(navigate).toHaveBeenCalledExactlyOnceWith("/cashier");

	enter?.focus();
	await userEvent.keyboard("{Enter}");
	// The count is still 2: the click on the link was stopped before the box, and a disabled
	// button ignores keys though it can be focused.
	expect(heard.click).toBe(2);
	await expectAccessible(box);
});

test("the address of a named route follows its parameters", async () => {
	// The mock builds the address from the route and the data attribute: "enter" with 7 gives
	// "/enter/7". The route "broken" throws, which must leave an empty address.
	const link = vi.spyOn(ROUTER, "link").mockImplementation((id, values) => {
		if (id === "broken") throw new Error("no such parameter");
		return `/${id}/${(values as Record<string, string>).tournamentId}`;
	});
	const button = await place<Button>(
		`<kv-button route="enter" data-tournament-id="7">Enter</kv-button>`,
	);
	expect(button.href).toBe("/enter/7");
	button.dataset.tournamentId = "8";
	await frames();
	expect(button.href).toBe("/enter/8");

	// Frames in which nothing changed must not ask the router again.
	const calls = link.mock.calls.length;
	await frames();
	expect(link).toHaveBeenCalledTimes(calls);
	button.route = "broken";
	await frames();
	expect(button.href).toBe("");
});

@Component("test")
@Template(() => [$("kv-link", { route: "enter" }, ["Enter"])])
class Way extends ComponentElement {}

test.each([
	["alone", () => document.createElement("kv-link")],
	["in what another element draws", () => document.createElement(Way.tag)],
])(
	"the first drawing leads to the address of a named route, %s",
	async (_, make) => {
		vi.spyOn(ROUTER, "link").mockReturnValue("/enter/7");
		const element = make();
		element.setAttribute("route", "enter");
		document.body.append(element);
		onTestFinished(() => element.remove());
		// One frame allows for the first drawing alone, so an address that came with a later one
		// would fail here.
		await frames(1);
		// A lone link has no other link in its shadow root, so the element itself is taken.
		const link = element.shadowRoot?.querySelector("kv-link") ?? element;
		const drawn = link.shadowRoot?.querySelector("a");
		expect(drawn?.getAttribute("href")).toBe("/enter/7");
	},
);
