/*
 * Checks the ground that other journeys stand on: pages load, signing in works, and what the
 * control and the services are told to send, refuse or delay reaches the browser. Further tests
 * cover a first visit without texts, the phone page's settings, the search for bare translation
 * keys and the policy against inline scripts. Failures that a test provokes are announced through
 * expectFailure.
 */
import { expect, test } from "./support/journey";
import { logInHere } from "./support/people";
import { bareKeys } from "./support/texts";
import { widgets } from "./support/widgets";

const welcome = { name: "Sport is better with a team" };

test("a visitor reads a page and signs in; what the services send and refuse arrives", async ({
	page,
	control,
	services,
}) => {
	await page.goto("/about");
	await expect(page.getByRole("heading", welcome)).toBeVisible();
	await page.getByRole("button", { name: "Founders" }).click();
	await expect(
		page.getByRole("heading", { name: "Mira Solberg" }),
	).toBeVisible();

	const id = (await logInHere(page))?.id;
	// The event below is addressed to this user, so the test first waits until his room is there;
	// sent earlier, it could reach nobody.
	await expect.poll(control.rooms).toHaveProperty(`user ${id}`);
	const notification = {
		id: 9001,
		kind: "custom",
		details: { title: "Kick-off", body: "Your round has begun." },
	};
	await control.event(
		"notifications:item",
		{ notification, count: 7 },
		{ user: id },
	);
	// The 7 is the count sent beside the notification, not the number of items, of which there is
	// one.
	await expect(page.getByRole("button", { name: "Account" })).toContainText(
		"7",
	);

	const kvWidgets = await widgets(page);
	// Runs inside the page. A rejected load gives its error as the result, so one destructuring
	// serves both outcomes: prizePool after success, error after failure. The time is taken in the
	// page too, which leaves out the way between test and browser.
	const ask = () =>
		kvWidgets.evaluate(async ({ models }) => {
			const start = performance.now();
			const { prizePool, error } = await models.WhiteLabel.load("stats", {
				$reload: true,
			}).catch((error) => error);
			return { prizePool, error, time: performance.now() - start };
		});
	const path = "/game/white_labels/stats";
	await services.fail(path, 503, "server.busy");
	expect(await ask()).toMatchObject({ error: "server.busy" });
	// Lifts the failure first, so that the next answer is late but complete.
	await services.heal();
	await services.slow(path, 400);
	const late = await ask();
	expect(late.prizePool).toBeGreaterThan(0);
	expect(late.time).toBeGreaterThan(400);

	// Scripts of a host's own find all record classes, also those that no answer has named.
	const classes = () => kvWidgets.evaluate(({ models }) => Object.keys(models));
	// Polled, since the classes may still be on their way, and open to others beside these three.
	await expect
		.poll(classes)
		.toEqual(expect.arrayContaining(["Book", "CupResults", "Translation"]));
});

test("a first visit without texts is told why, and gets them later", async ({
	page,
	control,
	expectFailure,
}) => {
	const path = "/game/translations/*";
	// Both this and the expected failure have to be set before the page opens, because its first
	// request is the one to fail.
	await control.next({ path, status: 503, body: "server.busy" });
	expectFailure(/GET \/game\/translations\/\w+ 503/);
	await page.goto("/about");
	await expect(page.locator("kv-unreachable")).toContainText(
		"We can't reach our servers.",
	);
	// What has no names yet can't be reached, nor seen.
	await expect(page.locator("main")).toHaveAttribute("inert");
	// The test does nothing in between: the page has to ask again by itself and then free its
	// content. The click that follows would not get through to an inert heading.
	await expect(page.locator("main")).not.toHaveAttribute("inert");
	await page.getByRole("heading", welcome).click();
});

test("the phone page opens with hash-bang addresses and hides deposits", async ({
	page,
}) => {
	await page.goto("/phone.html#!/about");
	await expect(page.getByRole("heading", welcome)).toBeVisible();
	// Both values are worked out in the page, as a function such as isDepositCashoutDisabled can't
	// be handed over to the test.
	const money = await (await widgets(page)).evaluate(({ config }) => [
		config.isMoney,
		config.isDepositCashoutDisabled(),
	]);
	expect(money).toEqual([false, true]);
});

test("a bare translation key is noticed, behind shadow roots too", async ({
	page,
	expectFailure,
}) => {
	await page.goto("/about");
	await page.evaluate(() => {
		const host = document.body.appendChild(document.createElement("div"));
		// A plain query on the document doesn't enter a shadow root, so the key is found only if
		// the search descends into it.
		host.attachShadow({ mode: "open" }).innerHTML = "<p>header.log_in</p>";
	});
	expect(await bareKeys(page)).toContain("header.log_in");
	expectFailure("no text: header.log_in");
});

test("markup that gets into the page runs no script", async ({
	page,
	expectFailure,
}) => {
	expectFailure("Content Security Policy");
	for (const address of ["/about", "/phone.html#!/about"]) {
		await page.goto(address);
		// Listens before the markup is inserted; otherwise the message could pass before anybody
		// waits for it.
		const refused = page.waitForEvent("console", (message) =>
			message.text().includes("Content Security Policy"),
		);
		await page.evaluate(() => {
			// A script element inserted this way would not run in any case, so the markup uses an
			// image that can't load and whose error handler would set the title to "1".
			document.body.insertAdjacentHTML(
				"beforeend",
				'<img src="data:," onerror="document.title = 1">',
			);
		});
		// The handler's turn comes after insertion, so the title says something only once the
		// refusal is reported.
		await refused;
		expect(await page.title()).not.toBe("1");
	}
});
