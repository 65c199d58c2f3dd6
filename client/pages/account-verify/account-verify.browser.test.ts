/*
 * Drives the verification page in a browser against a faked server. The variables below hold what
 * that server knows; its reply reads them anew at each request, so a test can change them before
 * the page opens or between two requests. What the page sent is read back through writes, while
 * toasts and questions are found in the document, outside the page's shadow root. Whatever asks
 * the user first has to be started without awaiting it, then answered through yes, and only then
 * awaited.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { server } from "../../../kvw/source/lib/model/testing";
import {
	expectAccessible,
	frames,
	place,
	useTexts,
} from "../../../kvw/source/lib/testing";
import { config } from "../../../kvw/source/services/config";
import prompt from "../../../sandbox/texts/en/prompt.json";
import profile from "../../../sandbox/texts/en/user_profile.json";
import texts from "../../../sandbox/texts/en/verification.json";
import statuses from "../../../sandbox/texts/en/verification_statuses.json";
import { record } from "../../../zx-record";
import type { UserProfile } from "../../components/user-profile/user-profile.component";
import type { AccountVerifyPage } from "./account-verify.page";
import "./account-verify.page";

/**
 * The page takes only files below this size, so one of exactly 20,971,520 bytes is already too
 * large.
 */
const LIMIT = 20 * 1024 * 1024;

/**
 * While true, any request but a GET is answered with status 422.
 */
let isRefusing: boolean;
let documents: object[];
/** The signed-in user's data; without them their form stays empty. */
let person: object | undefined;
/**
 * The answer about the verification record. A PATCH replaces it with its own body, so the next
 * reload shows the new status.
 */
let stored: object;

beforeEach(async () => {
	await useTexts({
		prompt,
		user_profile: profile,
		verification: texts,
		verification_statuses: statuses,
	});
	// Only the middle one of the three parts between the dots is filled: the base64 of a JSON
	// object with the user's id.
	config.token = `.${btoa(JSON.stringify({ id: 1001 }))}.`;
	isRefusing = false;
	documents = [{ id: 3, name: "Bill", url: "http://x.test/3" }];
	person = undefined;
	stored = { accountVerification: { id: 8, status: "incorrect" } };
	server.requests = [];
	server.reply = ({ body, method, url }) => {
		// Refusal comes before the PATCH is stored, so a refused change leaves the old status for
		// the reload.
		if (method !== "GET" && isRefusing)
			return Response.json({ error: "server.failed" }, { status: 422 });
		if (method === "PATCH") stored = body as object;
		// A copy, so that nothing the page does to its answer reaches the stored record.
		if (url.includes("account_verifications")) return structuredClone(stored);
		if (url.includes("documents")) return { documents };
		if (person && url.includes("/my"))
			return { user: { id: 8, uid: 1001, status: "incorrect" } };
		if (person && url.includes("/users/")) return { user: { ...person } };
		// Never settles: without a person, requests for personal data bring neither an answer nor
		// an error toast.
		return new Promise(() => {});
	};
	// Toasts and questions stand outside the page, and one left over would be counted by the next
	// test.
	onTestFinished(() => {
		delete config.token;
		for (const it of document.querySelectorAll("kv-modal, kv-notification"))
			it.remove();
	});
});

const open = async () => {
	const page = await place<AccountVerifyPage>(
		"<zxt-account-verify-page></zxt-account-verify-page>",
	);
	await vi.waitUntil(() => page.verification);
	// Until the personal data count as complete, the section is inert and nothing in it can take
	// focus.
	page.setComplete(true);
	await frames();
	return page;
};

const writes = () => server.requests.filter(({ method }) => method !== "GET");

/**
 * Agrees to the open question. The button is found by its text, and if it isn't drawn yet the
 * click is silently left out, hence the frames before it.
 */
const yes = async () => {
	const question = await vi.waitUntil(() =>
		document.querySelector("kv-modal kv-prompt"),
	);
	await frames(3);
	[...(question.shadowRoot?.querySelectorAll("kv-button") ?? [])]
		.find(({ textContent }) => textContent === prompt.yes)
		?.click();
};

test("documents open at addresses of the web alone, which no recording holds", async () => {
	documents = [...documents, { id: 4, name: "Id", url: "javascript:alert(1)" }];
	const page = await open();
	const links = [...(page.shadowRoot?.querySelectorAll(".row a") ?? [])];
	// The second link has no href at all, so there is nothing to follow.
	expect(links.map((link) => link.getAttribute("href"))).toEqual([
		"http://x.test/3",
		null,
	]);
	const recording = JSON.stringify(record({ root: page })());
	// Shows that something was recorded; otherwise the next check would pass on an empty
	// recording.
	expect(recording).toContain(texts.uploaded_documents);
	expect(recording).not.toMatch(/x\.test|Bill/);
});

test("documents that the server refuses are not handed in", async () => {
	const page = await open();
	await expectAccessible(page);
	isRefusing = true;
	const first = page.sendVerification();
	// The first call still waits for its answer, so this one returns at once and adds no second
	// request.
	await page.sendVerification();
	await yes();
	await first;
	expect(writes()).toMatchObject([
		{ body: { accountVerification: { status: "corrected" } } },
	]);
	// After the refusal the page reloads and gets the unchanged record, so the user can try again.
	expect(page.verificationStatus).toBe("incorrect");
	expect(page.disabledButton).toBe(false);
	expect(document.querySelectorAll("kv-notification")).toHaveLength(1);
});

test("documents are handed in once the changed data are saved, and never without any", async () => {
	person = { id: 1001, phoneNumber: "5550100" };
	const page = await open();
	const form = page.shadowRoot?.querySelector("kv-user-profile") as UserProfile;
	await vi.waitFor(() => expect(form.allowedFields).toEqual(["phoneNumber"]));
	const toast = () =>
		[...document.querySelectorAll("kv-notification")].at(-1)?.textContent;

	form.change("phoneNumber", "5550199");
	// Can be awaited directly: unsaved data end the call before any question is asked.
	await page.sendVerification();
	expect(toast()).toBe(texts.unsaved);
	await frames();
	expect(form.shadowRoot?.activeElement?.textContent).toBe(profile.save);

	// Back to the number the server holds, so the form no longer counts as changed.
	form.change("phoneNumber", "5550100");
	// Emptied on the server alone. The page still lists one document, so its button works, and
	// only the reload after the question finds none.
	documents = [];
	const sending = page.sendVerification();
	await yes();
	await sending;
	expect(toast()).toBe(texts.documents.none);
	expect(page.documents).toEqual([]);
	expect(writes()).toEqual([]);
});

test("of what is dropped all but folders, large and empty files is sent, and then those are named", async () => {
	const page = await open();
	// Has just the two methods that drop calls on an item.
	const item = (name: string, size: number, isDirectory = false) => ({
		getAsFile: () => new File([new Uint8Array(size)], name),
		webkitGetAsEntry: () => ({ isDirectory, name }),
	});
	const items = [
		item("scans", 0, true),
		item("bill.pdf", 5),
		item("big.tiff", LIMIT),
		item("<b>blank.png", 0),
	];
	await page.drop({ items } as unknown as DataTransfer);
	const sent = writes()[0]?.body as FormData;
	expect(sent.getAll("files[]")).toMatchObject([{ name: "bill.pdf" }]);
	const toasts = [...document.querySelectorAll("kv-notification")];
	// The success toast comes first. The warning names files too large, then empty ones, then
	// folders, with markup in names escaped.
	expect(toasts.map(({ innerHTML }) => innerHTML)).toEqual([
		texts.documents_uploads,
		expect.stringMatching(/big\.tiff<br>.*&lt;b&gt;blank\.png<br>.*scans$/),
	]);
});

test("newcomers, of whom there is no record, can upload and hand in", async () => {
	// No record, but an account: the page builds one from the account's id 8, which the PATCH
	// address then ends with.
	stored = {};
	person = {};
	const page = await open();
	expect(page.canUpload).toBe(true);
	expect(page.shadowRoot?.querySelector("#drop_zone kv-button")).toBeTruthy();
	const sending = page.sendVerification();
	await yes();
	await sending;
	expect(writes()).toMatchObject([
		{
			url: expect.stringMatching(/account_verifications\/8$/),
			body: { accountVerification: { status: "pending" } },
		},
	]);
});

test("who doesn't delete a document after all goes on from its button", async () => {
	const page = await open();
	const button = page.shadowRoot?.querySelector<HTMLElement>(".row button");
	button?.focus();
	await userEvent.keyboard("{Enter}");
	await vi.waitUntil(() => document.querySelector("kv-modal kv-prompt"));
	await frames(3);
	await userEvent.keyboard("{Escape}");
	await vi.waitUntil(() => !document.querySelector("kv-modal"));
	// Declining neither writes nor reloads, and focus has to return to the very same element.
	expect(page.shadowRoot?.activeElement).toBe(button);
	expect(writes()).toEqual([]);
});

test("nothing is sent of files that are too large alone, or once the documents are handed in", async () => {
	const page = await open();
	const files = (...sizes: number[]) => {
		// A FileList can't be constructed directly; a DataTransfer yields one.
		const data = new DataTransfer();
		for (const size of sizes)
			data.items.add(new File([new Uint8Array(size)], `${size}.png`));
		return data.files;
	};
	await page.uploadDocuments(files(LIMIT));
	expect(document.querySelector("kv-notification")?.textContent).toContain(
		`${LIMIT}.png`,
	);
	expect(writes()).toEqual([]);
	await page.uploadDocuments(files(5, 6));
	expect(writes()).toHaveLength(1);
	const sent = writes()[0]?.body as FormData | undefined;
	expect(sent?.getAll("files[]")).toHaveLength(2);

	page.sendVerification();
	await yes();
	await vi.waitUntil(() => page.verificationStatus === "corrected");
	await page.uploadDocuments(files(5));
	// One upload and one change of status. The last call adds nothing, as "corrected" closes the
	// uploads.
	expect(writes()).toHaveLength(2);
});
