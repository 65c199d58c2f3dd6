/*
 * Replaces a running site under an open page and checks that the page explains what it can no
 * longer load. A worker-wide fixture builds a second copy of the site with other script names,
 * serves one folder, and can swap either build into it. The base address is that server's, so
 * relative addresses in the test lead there. The fixture deploys nothing by itself, so the test
 * has to do so before its first visit.
 */
import { existsSync, renameSync } from "node:fs";
import { cp, rm } from "node:fs/promises";
import { join } from "node:path";
import { build } from "vite";
import { root } from "../scripts/settings.mjs";
import { serveSite } from "../scripts/site.mjs";
import { test as base, expect } from "./support/journey";
import { useSession } from "./support/people";
import { goTo } from "./support/widgets";

interface Site {
	url: string;
	/** Puts a build into the place of the present one, of which no script is left. */
	deploy(build: "old" | "new"): Promise<void>;
}

/** A site of its own, which can be replaced while its pages are open. */
const test = base.extend<object, { updated: Site }>({
	updated: [
		async ({ stage }, use, { workerIndex }) => {
			const journeys = process.env.JOURNEYS_FOLDER ?? "";
			// Each worker has its own number, so workers running side by side don't replace each
			// other's sites.
			const folder = join(journeys, `updated-${workerIndex}`);
			// The old build is taken as it lies in the journeys' folder; only the new one is made
			// here.
			const builds = { old: join(journeys, "site"), new: `${folder}-new` };
			await build({
				root,
				logLevel: "error",
				build: {
					outDir: builds.new,
					reportCompressedSize: false,
					// The same site, but each of its scripts has another name.
					rolldownOptions: { output: { hashCharacters: "hex" } },
				},
			});
			const site = await serveSite({
				folder,
				services: Number(new URL(stage.services).port),
			});
			await use({
				url: site.url,
				async deploy(name) {
					// The slow copy goes to a place beside the served folder, so that only two
					// quick renames touch the folder itself.
					const [next, gone] = [`${folder}-next`, `${folder}-gone`];
					await cp(builds[name], next, { recursive: true });
					// In one go: an open page may just be asking for its pictures.
					if (existsSync(folder)) renameSync(folder, gone);
					renameSync(next, folder);
					// On the first deploy nothing was moved away; `force` lets a missing folder
					// pass.
					await rm(gone, { recursive: true, force: true });
				},
			});
			site.close();
		},
		{ scope: "worker", timeout: 120_000 },
	],
	baseURL: ({ updated }, use) => use(updated.url),
});

test("what an update took away says so, and works after one reload", async ({
	context,
	control,
	expectFailure,
	page,
	updated,
}) => {
	expectFailure(/\.js (404|net::ERR_INTERNET_DISCONNECTED)/);
	expectFailure("ERR_INTERNET_DISCONNECTED");
	const marcus = await control.signIn("marcus@example.com");
	// The session has to be there for this site's address before its first page opens.
	await useSession(context, updated.url, marcus);
	await updated.deploy("old");
	await page.goto("/about");
	const account = page.getByRole("button", { name: "Account" });
	await account.click();
	const deposit = page
		.locator("kv-header aside")
		.getByRole("button", { name: "Deposit" });
	await expect(deposit).toBeVisible();
	// The open page still asks for scripts by their old names, which the folder no longer has.
	await updated.deploy("new");

	await context.setOffline(true);
	await deposit.click();
	const dialog = page.locator("kv-modal");
	await expect(dialog).toContainText("No connection.");
	// With the connection back, the same click meets the other failure: the script is gone, which
	// only a reload can mend.
	await context.setOffline(false);
	await dialog.getByRole("button", { name: "Try again" }).click();
	await expect(dialog).toContainText("There is a new version of this site.");
	await dialog.getByRole("button", { name: "Reload" }).click();
	await expect(dialog).toHaveCount(0);
	await account.click();
	await deposit.click();
	await expect(page.locator("kv-deposit kv-payment-provider")).toHaveCount(3);
	await page.keyboard.press("Escape");
	await expect(dialog).toHaveCount(0);

	// A page has an address, so it comes back by itself.
	const toast = page.locator("kv-notification");
	// After the reload the page runs the new build, so now it is the old one that takes its
	// scripts away.
	await updated.deploy("old");
	await page.locator("kv-header").getByText("Tournaments").first().click();
	await expect(page.locator("kv-tournament-list kv-row").first()).toBeVisible();
	await expect(toast).toContainText("there is a new version");

	// The page has come back with the old build, so the swap is turned round once more, this time
	// for an address that doesn't exist.
	await updated.deploy("new");
	await goTo(page, "/nowhere");
	await expect(page.locator("zxt-missing-page")).toBeVisible();
	await expect(toast).toContainText("there is a new version");
});
