/*
 * Opens each layer of the phone layout and checks that the keyboard focus can't leave it and that
 * Back closes just this layer. A table describes the address, the taps that lead there and the
 * parts that may have focus, and a loop turns each entry into a test. A new layer needs only a new
 * entry.
 */
import type { Locator, Page } from "@playwright/test";
import { phone } from "./support/devices";
import { expect, test } from "./support/journey";

// Holds for every test here; tap() throws in a context without touch.
test.use(phone);

/**
 * Presses per direction, so that each test makes 30.
 */
const TABS = 15;

interface Case {
	address: string;
	/** What leads to the layer, one tap after the other. */
	taps: ((page: Page) => Locator)[];
	/** All that is in reach then; the first one is the layer. */
	layer: string[];
}

/**
 * Returns a function, because the table is built before any test has a page.
 */
const button = (name: string | RegExp) => (page: Page) =>
	page.getByRole("button", { name }).first();
const found = (selector: string) => (page: Page) =>
	page.locator(selector).first();

const player = "kv-player-table kv-team-membership";
/**
 * Shared by the cases that begin with the pick list, which spread it into their own taps.
 */
const pickList = [button(/^Pick a player/)];

/**
 * The keys become part of the test titles.
 */
const cases: Record<string, Case> = {
	"the leagues": {
		address: "/tournaments",
		taps: [found("kv-seasons-pane .bar")],
		layer: ["kv-seasons-pane .panel"],
	},
	"a drop-down": {
		address: "/my-games",
		taps: [found("kv-my-games kv-dropdown .selected")],
		layer: ["kv-my-games kv-dropdown .list"],
	},
	"the pick list": {
		address: "/enter/1001",
		taps: pickList,
		layer: ["kv-team-creation .player-list"],
	},
	"a player's actions": {
		address: "/enter/1001",
		taps: [
			...pickList,
			found(player),
			found(".player-list .close"),
			found("kv-field kv-player"),
		],
		layer: ["kv-player-actions .sheet"],
	},
	"the standings": {
		address: "/dashboard",
		taps: [button("Matches & table")],
		layer: ["kv-dashboard .sidebar"],
	},
	"the website's menu": {
		address: "/tournaments",
		taps: [button("Menu")],
		layer: ["kv-header nav", "kv-header .menu"],
	},
	"the account": {
		address: "/tournaments",
		taps: [found("kv-header .avatar")],
		layer: ["kv-header aside", "kv-header .avatar"],
	},
	"the phone app's menu": {
		address: "/phone.html#!/tournaments",
		taps: [button("Menu")],
		layer: ["kv-app-header nav", "kv-app-header header"],
	},
	"a dialog": {
		address: "/tournaments",
		taps: [found("kv-tournament-list kv-row")],
		layer: ["kv-modal .modal"],
	},
	"a dialog over the pick list": {
		address: "/enter/1001",
		taps: [
			...pickList,
			(page) => page.locator(player).first().getByText("Info"),
		],
		layer: ["kv-modal .modal"],
	},
};

for (const [name, { address, taps, layer }] of Object.entries(cases))
	test(`Tab stays inside ${name}, and Back closes nothing else`, async ({
		page,
		signIn,
	}) => {
		await signIn("marcus@example.com");
		await page.goto(address);
		// A locator finds its element only when used, so the last one can be made before the
		// earlier taps have brought it up.
		const last = taps.at(-1)?.(page) as Locator;
		for (const tap of taps) await tap(page).tap();
		const parts = layer.map((one) => page.locator(one).first());
		const [covering] = parts as [Locator];
		await expect(covering).toBeVisible();

		// The handle keeps the array in the page. Listeners go on filling it during the key
		// presses, and it is read once they are over.
		const outside = await page.evaluateHandle(
			(parts) => {
				const found: unknown[] = [];
				// By keyup the focus has already moved, so the event comes from the element just
				// reached; keydown would come from the one being left.
				addEventListener("keyup", (event) => {
					// The path includes elements inside open shadow roots, where the event's
					// target would show only the outer host.
					const path = event.composedPath();
					// After the last stop the focus is the browser's own.
					const isNowhere = path[0] === document.body;
					if (!isNowhere && !parts.some((part) => part && path.includes(part)))
						found.push((path[0] as Element).outerHTML);
				});
				return found;
			},
			await Promise.all(parts.map((part) => part.elementHandle())),
		);
		// Going both ways passes the first stop as well as the last.
		for (const key of ["Tab", "Shift+Tab"])
			for (let step = 0; step < TABS; step++) await page.keyboard.press(key);
		expect(await outside.jsonValue()).toEqual([]);

		const before = page.url();
		await page.goBack();
		await expect(covering).toBeHidden();
		// What was tapped last has to be in sight again. For the dialog over the pick list, this
		// shows that the list beneath is still open.
		await expect(last).toBeVisible();
		// Opening the layer left the address alone, and so does closing it.
		expect(page.url()).toBe(before);
	});
