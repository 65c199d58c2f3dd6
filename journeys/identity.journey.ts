/*
 * Plays the proof of identity from both sides: a user uploads documents and submits them, an
 * administrator turns them down with a reason, and the user corrects and submits again. Both have
 * their own page at the same time, so each step is checked where the other person sees it. The
 * remaining tests cover real drops from the browser, an unknown number and the access to the
 * requests.
 */
import { mkdir, writeFile } from "node:fs/promises";
import type { Page } from "@playwright/test";
import { expect, test } from "./support/journey";

/** The first size that the server doesn't take. */
const TOO_LARGE = 20 * 1024 * 1024;

async function drop(page: Page, files: Record<string, number>): Promise<void> {
	// A DataTransfer exists only in the browser, so it is built there and passed to the event as a
	// handle. The files hold nothing but zeros; just names and sizes matter.
	const dataTransfer = await page.evaluateHandle((sizes) => {
		const data = new DataTransfer();
		for (const [name, size] of Object.entries(sizes))
			data.items.add(new File([new Uint8Array(size)], name));
		return data;
	}, files);
	await page.locator("#drop_zone").dispatchEvent("drop", { dataTransfer });
}

/**
 * The exact name keeps "Save" or "Yes" from matching a longer label that contains it.
 */
const press = (page: Page, name: string) =>
	page.getByRole("button", { name, exact: true }).click();

test("a user proves who he is, and is asked for better documents", async ({
	page: oscar,
	control,
	openAs,
	signIn,
}) => {
	await signIn("oscar@example.com");
	await oscar.goto("/account/verify");
	const notice = oscar.getByText("Please fill out the necessary fields above");
	await expect(notice).toBeVisible();
	await oscar.getByLabel("PAN*").fill("ABCDE1234F");
	await oscar.getByLabel("PAN*").blur();
	await press(oscar, "Save");
	await oscar
		.locator("kv-prompt")
		.getByRole("button", { name: "Save" })
		.click();
	await expect(notice).toBeHidden();

	// Sizes on both sides of the limit: exactly 20 MB is refused, one byte less is taken.
	await drop(oscar, {
		"My passport.png": 900,
		"My scan.tiff": TOO_LARGE,
		"My bill.pdf": TOO_LARGE - 1,
	});
	await expect(
		oscar.locator("kv-notification", { hasText: "only files below 20 MB" }),
	).toContainText("My scan.tiff");
	const documents = oscar.locator(".documents li");
	await expect(documents).toHaveText([/passport\.png/, /bill\.pdf/]);
	// Two files were accepted, yet they travel in a single request.
	expect(await control.requests("POST", "/wallet/v1/documents")).toHaveLength(
		1,
	);

	const status = oscar.locator(".panel");
	await press(oscar, "Submit");
	await press(oscar, "Yes");
	await expect(status).toContainText("Waiting for approval");
	await expect(oscar.getByRole("button", { name: "Submit" })).toBeHidden();

	const ada = await openAs("ada@example.com");
	await ada.goto("/requests");
	const waiting = ada.getByRole("button", { name: /^Verif/ });
	await expect(waiting).toContainText("4");
	await waiting.click();
	await ada
		.locator("kv-row", { hasText: "oscar" })
		.getByRole("button", { name: "Start" })
		.click();
	await press(ada, "Yes");
	await expect(ada).toHaveURL(/\/verification\/8\/process$/);
	const present = ada.locator(".panel");
	await expect(present).toContainText("Being checked");
	await expect(ada.getByRole("checkbox")).toHaveCount(6);
	await expect(ada.getByRole("checkbox", { checked: true })).toHaveCount(0);

	const save = ada.getByRole("button", { name: "Save" });
	await expect(save).toBeDisabled();
	await ada.locator("#status").click();
	await press(ada, "Something is missing");
	// Spaces alone are no reason, so saving stays disabled.
	await ada.getByLabel("Reason").fill("  ");
	await expect(save).toBeDisabled();
	await ada.getByLabel("Reason").fill("blurred");
	// The choice in the form is only a draft; the panel keeps the stored status until it is saved.
	await expect(present).toContainText("Being checked");
	// Clears what "Start" has sent, so that the first requests found below belong to the decision.
	await control.forget();
	await save.click();
	await expect(
		ada.locator("kv-notification", { hasText: "The decision is saved" }),
	).toHaveCount(1);
	await expect(present).toContainText("Something is missing");
	const [stored] = await control.requests(
		"PATCH",
		"/wallet/v1/account_verifications/8",
	);
	const [told] = await control.requests("POST", "/auth/users/verification");
	const decision = { status: "incorrect", reason: "blurred" };
	expect(stored?.body).toMatchObject({ accountVerification: decision });
	expect(told?.body).toMatchObject(decision);
	// The wallet has to store the decision before the user is told. The empty strings only satisfy
	// the types, as a missing request already fails above.
	expect((stored?.at ?? "") <= (told?.at ?? "")).toBe(true);

	// His page has not been reloaded since he submitted, so the reason has to arrive by itself.
	await expect(oscar.locator("#drop_zone")).toContainText("blurred");
	await press(oscar, "Delete My passport.png");
	await press(oscar, "Yes");
	await expect(documents).toHaveText([/bill\.pdf/]);
	// Forgets the earlier requests for the same address, or the first one found would not be this
	// submission.
	await control.forget();
	await press(oscar, "Submit");
	await press(oscar, "Yes");
	await expect(status).toContainText("Waiting for approval");
	const [repeated] = await control.requests(
		"PATCH",
		"/wallet/v1/account_verifications/8",
	);
	// A second submission is marked as corrected, which sets it apart from the decision saved
	// above.
	expect(repeated?.body).toMatchObject({
		accountVerification: { status: "corrected" },
	});
});

test("of what is dropped folders are left out, and what misses the zone is ignored", async ({
	page,
	context,
	control,
	signIn,
}, info) => {
	// Stored before signing in, so that the form doesn't have to be filled in first.
	await control.change("auth/accounts/1001", { pan: "ABCDE1234F" });
	await signIn("oscar@example.com");
	await page.goto("/account/verify");
	const folder = info.outputPath("My scans");
	const file = info.outputPath("My bill.pdf");
	await mkdir(folder, { recursive: true });
	await writeFile(file, "bill");

	// Only the browser itself makes a folder of what is dropped.
	const browser = await context.newCDPSession(page);
	// Sends the three events in the order of a real drag, with paths on the disk instead of File
	// objects.
	const dropAt = async (x: number, y: number, files: string[]) => {
		const data = { items: [], files, dragOperationsMask: 1 };
		for (const type of ["dragEnter", "dragOver", "drop"] as const)
			await browser.send("Input.dispatchDragEvent", { type, x, y, data });
	};
	await expect(
		page.getByRole("button", { name: "Choose files" }),
	).toBeVisible();
	const zone = page.locator("#drop_zone");
	// The box is measured relative to the viewport, as are the points of the events, so scrolling
	// has to come first.
	await zone.scrollIntoViewIfNeeded();
	const { x = 0, y = 0 } = (await zone.boundingBox()) ?? {};
	// Misses the zone to its left. A browser's own answer to a dropped file is to open it, which
	// the page has to prevent.
	await dropAt(5, y, [file]);
	await dropAt(x + 20, y + 20, [folder, file]);
	// A single entry shows two things: the folder was left out, and the first drop added nothing.
	await expect(page.locator(".documents li")).toHaveText([/My bill\.pdf/]);
	await expect(page.locator("kv-notification").last()).toContainText(
		"folders can't be uploaded: My scans",
	);
	// The missed file was not opened in another tab either.
	expect(context.pages()).toHaveLength(1);
});

test("an address with a number that no identity has stays, and says so", async ({
	page,
	signIn,
}) => {
	await signIn("ada@example.com");
	await page.goto("/verification/0/process");
	await expect(page.getByText("no identity with this number")).toBeVisible();
	// The address is kept, so the message doesn't come from a page that the visitor was sent on
	// to.
	await expect(page).toHaveURL(/\/verification\/0\/process$/);
});

test("nobody but administrators finds the requests", async ({
	page,
	signIn,
}) => {
	await signIn("sam@example.com");
	// To others these addresses look as if they didn't exist, both the list and a single request.
	for (const address of ["/requests", "/verification/8/process"]) {
		await page.goto(address);
		await expect(page.locator("zxt-missing-page")).toBeVisible();
	}
});
