/*
 * Checks the administration of users: the table with its pages, filters, download and roles, and
 * the page of a single user. Both tests make the server refuse or dawdle on purpose, to see that
 * the screen doesn't claim a change that failed or show one user's data under another's address.
 * The first also collects the addresses of requests as it goes, and at its end looks for the
 * session's token in them and in the page.
 */
import { readFile } from "node:fs/promises";
import { expect, test } from "./support/journey";

test("an administrator finds somebody, changes his role and saves the list", async ({
	page,
	control,
	services,
	signIn,
}) => {
	const { token } = await signIn("ada@example.com");
	const addresses: string[] = [];
	// Listening starts before the first visit, so the requests of that load are in the list as
	// well.
	page.on("request", (request) => addresses.push(request.url()));
	await page.goto("/admin/users");
	const rows = page.locator("kv-table > kv-row:has(.role)");
	await expect(rows).toHaveCount(50);
	// The wait begins before the click and is awaited after it; begun later, it could miss a quick
	// download.
	const download = page.waitForEvent("download");
	await page.getByRole("button", { name: "Save this page as CSV" }).click();
	const file = await download;
	expect(file.suggestedFilename()).toBe("users.csv");
	// trim drops a line break at the end, which would otherwise count as a line. 51 lines are one
	// more than the 50 rows of the page.
	const lines = (await readFile(await file.path(), "utf8")).trim().split("\n");
	expect(lines).toHaveLength(51);

	const next = page.getByRole("button", { name: "Next page" }).first();
	for (const number of [2, 3]) {
		await next.click();
		await expect(page.getByText(`Page ${number}/`)).toBeVisible();
	}
	const name = page.getByRole("textbox", { name: "User name" });
	await name.fill("marcus");
	await expect(rows).toHaveText([/marcus@example\.com/]);
	await name.fill("");
	const email = page.getByRole("textbox", { name: "E-mail" }).first();
	// A bare plus in a query string is read as a space. The address asked for is decoded below and
	// comes out whole only if the page has encoded the plus.
	await email.fill("anna+1@example.com");
	await expect(page.getByText("There is no such user.")).toBeVisible();
	const [asked] = (await control.requests("GET", "/auth/users")).slice(-1);
	expect(new URLSearchParams(asked?.query).get("email")).toBe(
		"anna+1@example.com",
	);

	await email.fill("");
	await name.fill("marcus");
	await expect(rows).toHaveCount(1);
	// The refusal is set up before the choice is made. The select shows "tester" as soon as it is
	// picked, so it has to return to "user" when the server says no.
	await services.fail("PATCH /auth/users/1003", 422, "user.not_allowed");
	const role = page.getByRole("combobox", { name: "Role: marcus" });
	await role.selectOption("tester");
	await expect(page.locator("kv-notification")).toHaveText("user.not_allowed");
	await expect(role).toHaveValue("user");

	// A token in an address would end up in histories and logs, so requests, markup and links are
	// searched for it.
	expect(addresses.filter((address) => address.includes(token))).toEqual([]);
	expect(await page.content()).not.toContain(token);
	expect(await page.locator(`[href*="${token}"]`).count()).toBe(0);
});

test("an administrator turns from one user to the next, whose data are late", async ({
	page,
	control,
	services,
	signIn,
}) => {
	await signIn("ada@example.com");
	await page.goto("/admin/user/1003/role");
	const shown = page.locator("zxt-user-page");
	await expect(shown).toContainText("marcus");
	await expect(
		page.getByRole("button", { name: "Grant: tester" }),
	).toBeVisible();

	// Two seconds of delay open a gap in which the next user's address is shown but the data
	// aren't there yet.
	await services.slow("/auth/users/1005", 2000);
	await services.slow("/wallet/v1/accounts/my", 2000);
	// A click on a link inside the page lets the application change pages by itself. page.goto
	// would load a new document, in which nothing of the user before could linger.
	await page.evaluate(() => {
		const link = document.createElement("a");
		link.href = "/admin/user/1005/role";
		document.body.append(link);
		link.click();
		link.remove();
	});
	await expect(page).toHaveURL(/1005\/role$/);
	// These two checks belong to the gap: neither the former name nor a button to grant a role may
	// remain, since a click would then concern the wrong user. The last line waits for the new
	// data.
	await expect(shown).not.toContainText("marcus");
	await expect(page.getByRole("button", { name: /^Grant/ })).toHaveCount(0);
	await expect(shown).toContainText("anna");

	// Two quick clicks must send one change. The list of requests below holds a single PATCH, for
	// the second user.
	await page.getByRole("button", { name: "Grant: tester" }).dblclick();
	await expect(page.getByRole("button", { name: "Grant: user" })).toBeVisible();
	const changes = await control.requests("PATCH", "/auth/users/*");
	expect(changes.map(({ body, path }) => [path, body])).toEqual([
		[expect.stringContaining("/users/1005"), { role: "tester" }],
	]);
});
