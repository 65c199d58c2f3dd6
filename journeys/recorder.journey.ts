/*
 * Exercises the recorder in the account panel, from recording and playback to saving a file and
 * loading it again. The builder is opened with that panel already showing, since the recorder's
 * buttons are in it, and playback happens in a tab of its own, which is handed back once the
 * recording has ended. Pages are reduced to sorted lines of text, so that the recorded page and
 * its replay can be compared as wholes. The other tests cover accounts without a recorder and
 * files whose content must stay inert.
 */
import { readFile } from "node:fs/promises";
import type { Page } from "@playwright/test";
import { type Control, expect, test } from "./support/journey";

/**
 * Lind is the sole goalkeeper, so the drop on the goalkeeper's area and the card looked for mean
 * the same player. The four cost 33 together, within the budget of 40.
 */
const players = [
	{ id: 101, position: "goalkeeper", club: 1, price: 5, name: "Jonas Lind" },
	{ id: 102, position: "defender", club: 1, price: 8, name: "Kofi Asante" },
	{ id: 103, position: "midfielder", club: 2, price: 9, name: "José Marín" },
	{ id: 104, position: "forward", club: 2, price: 11, name: "Luca Rossi" },
];

const bar = (page: Page) => page.locator("kv-record");
const button = (page: Page, sign: string) =>
	bar(page).getByRole("button", { name: sign });
const account = (page: Page) => page.locator("kv-header .avatar");
const card = (page: Page) =>
	page.locator("kv-field kv-player").filter({ hasText: "Lind" });

async function openBuilder(page: Page, control: Control) {
	const [tournament] = await control.offer({
		sport: "football",
		players,
		offers: [{ gameType: "five_a_side", budget: 40, captains: 1, buyIn: 10 }],
	});
	await page.goto(`/enter/${tournament?.id}`);
	await expect(page.locator("kv-team-membership").first()).toBeVisible();
	await account(page).click();
}

/** Opens the player with "▶", and plays the recording there to its end, or only the last part of it. */
async function play(page: Page, from?: string): Promise<Page> {
	// Waited for from before the click, or a tab that opens quickly would be missed.
	const opened = page.context().waitForEvent("page");
	await button(page, "▶").click();
	const player = await opened;
	const controls = player.locator(".playback-controls");
	await controls.locator(".speed").selectOption("4");
	await controls.locator(".toggle").click();
	// Moves the slider, so that just the part from there on is played. Either way 100 marks the
	// end.
	if (from) await controls.locator(".progress").fill(from);
	await expect(controls.locator(".progress")).toHaveValue("100");
	return player;
}

/** Where things are, and in which typeface and colours. */
const look = (page: Page) =>
	page
		.locator(
			"kv-header .avatar, kv-field kv-player, kv-tab, .finish_step, kv-team-membership, kv-footer a",
		)
		.evaluateAll((elements) =>
			elements
				.map((element) => {
					const { height, width, x, y } = element.getBoundingClientRect();
					const { backgroundColor, color, fontFamily } =
						getComputedStyle(element);
					// Whole pixels keep tiny differences in layout from counting.
					const box = [x, y, width, height].map(Math.round);
					return [
						element.localName,
						...box,
						backgroundColor,
						color,
						fontFamily,
					].join(" ");
				})
				.toSorted(),
		);

test("a tester records how a player comes into the team, and plays it back from a file, too", async ({
	page,
	control,
	signIn,
}) => {
	// What takes half a minute is played again.
	test.slow();
	// The sum is easy to look for: the panel shows it as 4,321.09, and that text must be missing
	// from the saved file.
	await control.send("PATCH", "records/wallet/accounts/1401", {
		balance: 4321.09,
	});
	await signIn("tara@example.com");
	await openBuilder(page, control);
	await expect(page.locator("kv-header aside")).toContainText("₹4,321.09");
	await button(page, "●").click();
	// This click puts the panel away while the recording goes on.
	await account(page).click();
	const row = page.locator("kv-team-membership").filter({ hasText: "Lind" });
	await row.dragTo(page.locator("kv-field .area.goalkeeper"));
	await expect(card(page)).toHaveCount(1);

	await account(page).click();
	await page
		.locator("kv-header aside")
		.getByText("Deposit", { exact: true })
		.click();
	const wizard = page.locator("kv-deposit");
	await wizard
		.locator("kv-payment-provider")
		.filter({ hasText: "Neteller" })
		.click();
	await wizard.getByText("Continue", { exact: true }).click();
	// Both values are typed while the recording runs, so the file could contain them although the
	// deposit is then cancelled.
	await wizard.getByLabel("Your account there").fill("acct-77");
	await wizard.getByLabel("Verification code").fill("246810");
	await wizard.getByText("Cancel", { exact: true }).click();
	await expect(wizard).toHaveCount(0);
	await account(page).click();
	await button(page, "■").click();

	const player = await play(page);
	await expect(card(player)).toHaveCount(1);
	// What slides in goes on only where the page is in front.
	await expect(async () => {
		// toPass repeats both readings until they agree, and each page is brought forward before
		// it is measured.
		await page.bringToFront();
		const recorded = await look(page);
		await player.bringToFront();
		expect(await look(player)).toEqual(recorded);
	}).toPass();

	const saving = player.waitForEvent("download");
	await player.locator(".playback-controls .download").click();
	const saved = await saving;
	expect(saved.suggestedFilename()).toBe("recording.json");
	const path = await saved.path();
	const text = await readFile(path, "utf8");
	// Searching the raw text finds a value wherever in the recording it might sit.
	for (const secret of ["acct-77", "246810", "4,321.09"])
		expect(text).not.toContain(secret);

	await page.bringToFront();
	// The button that ended the recording now closes the player, so the next playback has to come
	// from the file.
	await button(page, "■").click();
	await expect.poll(() => player.isClosed()).toBe(true);
	await bar(page).locator("input[type=file]").setInputFiles(path);
	// Starting at 95 skips most of the playback, yet the card must be there, so the state up to
	// that point has to be built as well.
	await expect(card(await play(page, "95"))).toHaveCount(1);
});

test("players get no recorder", async ({ page, signIn }) => {
	const loaded: string[] = [];
	// Listening starts before the page loads, so an early request for the recorder's module would
	// be noticed, too.
	page.on("request", (request) => loaded.push(request.url()));
	await signIn("marcus@example.com");
	await page.goto("/about");
	await account(page).click();
	await expect(page.locator("kv-header aside")).toContainText("marcus");
	await expect(bar(page)).toHaveCount(0);
	expect(loaded.filter((url) => /\/build\/record-/.test(url))).toEqual([]);
});

test.describe("without the page's policy", () => {
	// With the content security policy bypassed, the player itself has to keep scripts from
	// running; the policy could otherwise hide a failure.
	test.use({ bypassCSP: true });

	test("a file that means harm gets nothing run and no page loaded", async ({
		page,
		signIn,
	}) => {
		// If this ran, it would leave a stolen entry in localStorage, which the last check looks
		// for.
		const run = "localStorage.stolen = localStorage.kvToken";
		// Builds a node in the recording's own format: attributes become pairs of name and value,
		// and text becomes a single child.
		const node = (name: string, attrs: object = {}, text = "") => ({
			id: 9,
			name,
			attrs: Object.entries(attrs).map(([name, value]) => ({ name, value })),
			shadow: null,
			content: text ? [{ id: 10, name: "#text", content: text }] : [],
		});
		const harm = [
			node("SCRIPT", {}, run),
			node("script", {}, run),
			{ ...node("svg"), content: [node("script", {}, run)] },
			node("IMG", { src: "data:,", onerror: run }),
			node("IFRAME", { srcdoc: `<script>parent.${run}</script>` }),
			node("IFRAME", { src: `javascript:parent.${run}` }),
			node("META", { "http-equiv": "refresh", content: "0;url=/harm" }),
			node("A", { href: `javascript:${run}` }, "press"),
		];
		// Repeats the same nodes inside a shadow tree, beside those placed directly in the body.
		const host = {
			...node("X-HOST"),
			shadow: { id: 8, name: "#document-fragment", content: harm },
		};
		const body = { ...node("BODY"), id: 2, content: [...harm, host] };
		const html = { ...node("HTML"), id: 1, content: [node("HEAD"), body] };
		// The change at time 50 adds the nodes to target 2, which is the body. They are thus tried
		// both in the opening tree and as a later addition.
		const added = { added: [...harm, host], removed: [] };
		const size = { width: 1000, height: 800 };
		const recording = {
			tree: { id: 0, name: "#document", content: [html] },
			changes: [
				{
					time: 50,
					changes: [{ type: "childList", target: 2, value: added }],
				},
				{ time: 100, changes: [] },
			],
			...size,
			document: size,
		};
		await signIn("tara@example.com");
		await page.goto("/about");
		await account(page).click();
		const file = bar(page).locator("input[type=file]");
		const load = (text: string) =>
			file.setInputFiles({
				name: "recording.json",
				mimeType: "application/json",
				buffer: Buffer.from(text),
			});
		// Neither a tree of the wrong type nor text that isn't JSON may break the bar, so a proper
		// recording can still be loaded after them.
		await load(`{"tree": "none"}`);
		await load("no JSON");
		await expect(button(page, "●")).toBeVisible();
		await load(JSON.stringify(recording));
		const player = await play(page);
		const address = player.url();
		// getByText looks into open shadow roots as well, so links shown from there are pressed,
		// too.
		for (const link of await player.getByText("press").all())
			await link.click();
		// Gives late scripts and the refresh time to act before the address is compared. A single
		// frame then means that neither iframe came through.
		await player.waitForTimeout(300);
		expect(player.url()).toBe(address);
		expect(player.frames()).toHaveLength(1);
		expect(await page.evaluate(() => "stolen" in localStorage)).toBe(false);
	});
});
