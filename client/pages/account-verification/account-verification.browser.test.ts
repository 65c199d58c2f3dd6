/*
 * Runs the verification page in a browser against a server that lives in memory. The variables
 * below are read anew at each request, so a test changes what the server says by assigning them,
 * even after the page has loaded. They are set again before each test. The tests then act through
 * the page's own methods and check its text, its state and the requests it made.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { server } from "../../../kvw/source/lib/model/testing";
import {
	expectAccessible,
	frames,
	place,
	useTexts,
} from "../../../kvw/source/lib/testing";
import type { AccountVerification } from "../../../kvw/source/models/tillora/account-verification";
import texts from "../../../sandbox/texts/en/verification_process.json";
import statuses from "../../../sandbox/texts/en/verification_statuses.json";
import { record } from "../../../zx-record";
import type { AccountVerificationPage } from "./account-verification.page";
import "./account-verification.page";

type Status = AccountVerification["status"];

/**
 * Identities by id. A PATCH replaces the whole entry, so later reads return the new decision.
 */
let stored: Record<string, object>;
/** Tells apart the documents that somebody has sent at different times. */
let paper: string;
/** Where the document can be opened. */
let address: string;
/** The end of the address that fails. */
let failing: string | undefined;

beforeEach(async () => {
	await useTexts({
		verification_process: texts,
		verification_statuses: statuses,
	});
	failing = undefined;
	paper = "paper";
	address = "http://x.test/paper";
	stored = {
		8: { id: 8, uid: 1001, name: "oscar", status: "in_process", reason: null },
		9: { id: 9, uid: 1002, name: "ella", status: "incorrect", reason: "dark" },
	};
	server.requests = [];
	server.reply = ({ body, method, url }) => {
		// Icons stay pending for good, so they never get one of the answers below.
		if (url.endsWith(".svg")) return new Promise(() => {});
		const path = url.split("?")[0] ?? "";
		// Reads still succeed, because saving loads the identity and its documents again before it
		// writes. Were they to fail, the write under test would never be reached.
		if (failing && path.endsWith(failing) && method !== "GET")
			return Response.json({ error: "no" }, { status: 422 });
		// The id must end the path. Any other path gives an empty string and passes by the
		// branches for a single identity.
		const id = path.match(/account_verifications\/(\d+)$/)?.[1] ?? "";
		if (id && method === "PATCH")
			stored[id] = structuredClone(
				(body as { accountVerification: object }).accountVerification,
			);
		// The id is text here, so "0" counts as given and is answered with a 404, just like
		// "99999".
		if (id && !stored[id])
			return Response.json({ error: "user.not_found" }, { status: 404 });
		if (id) return { accountVerification: { ...stored[id] } };
		// Other writes, such as the announcement, get their own body back.
		if (method !== "GET") return body as object;
		// Documents are asked for by the identity's id and accounts by its uid, so identity 8
		// yields "paper 8" and "user 1001".
		const whose = url.split("=")[1];
		if (path.endsWith("documents"))
			return {
				documents: [
					{ id: `${paper}${whose}`, name: `${paper} ${whose}`, url: address },
				],
			};
		return {
			users: [{ id: Number(whose), username: `user ${whose}` }],
			total: 1,
		};
	};
	// Notifications land in the document, outside the placed page. One left over would be the
	// first that a later test finds.
	onTestFinished(() => {
		for (const toast of document.querySelectorAll("kv-notification"))
			toast.remove();
	});
});

const open = async (id: number) => {
	const page = await place<AccountVerificationPage>(
		`<zxt-account-verification-page verification="${id}"></zxt-account-verification-page>`,
	);
	// The documents are set with the first answer, so the page has the rest of its data by then
	// too.
	await vi.waitUntil(() => page.documents);
	await frames();
	return page;
};

const text = (page: AccountVerificationPage) => page.shadowRoot?.textContent;

// Without a choice the stored "in_process" counts, which is no decision even with six ticks.
// Verifying takes all six ticks, "incorrect" takes a reason of more than blanks, and a suspension
// takes neither.
test.each<[Status | undefined, string, number, boolean]>([
	[undefined, "", 6, false],
	["verified", "", 5, false],
	["verified", "", 6, true],
	["incorrect", " ", 6, false],
	["incorrect", "x", 0, true],
	["suspended", "", 0, true],
])(
	"the decision %s with the reason '%s' and %i ticks: %s",
	async (status, reason, ticks, isValid) => {
		const page = await open(8);
		if (status) page.setStatus(status);
		page.reason = reason;
		for (const check of page.checklist.slice(0, ticks)) page.toggleCheck(check);
		expect(page.isValid).toBe(isValid);
	},
);

test("a document opens at an address of the web alone, which no recording holds", async () => {
	const link = (page: AccountVerificationPage) =>
		page.shadowRoot?.querySelector(".document kv-button");
	const page = await open(8);
	expect(link(page)).toMatchObject({ href: address, disabled: false });
	const recording = JSON.stringify(record({ root: page })());
	// The title shows that the recording has content; an empty one would pass the next check as
	// well.
	expect(recording).toContain(texts.title);
	expect(recording).not.toMatch(/x\.test|paper|user 1001/);

	address = "javascript:alert(1)";
	expect(link(await open(9))).toMatchObject({
		href: undefined,
		disabled: true,
	});
});

test("a decision counts once the server has it, and is announced until that works", async () => {
	const page = await open(8);
	// Taking the requests out of the log makes each call return just the writes since the call
	// before, in their order.
	const writes = () =>
		server.requests
			.splice(0)
			.filter(({ method }) => method !== "GET")
			.map(({ method, url }) => `${method} ${url.split("/").at(-1)}`);
	for (const check of page.checklist) page.toggleCheck(check);
	page.setStatus("verified");
	// The choice is still the page's own, so the panel goes on showing the stored status.
	await frames();
	expect(text(page)).toContain(`${texts.statuses_title}${statuses.in_process}`);
	await expectAccessible(page);

	// When the PATCH fails, no announcement follows and the identity keeps its old status.
	failing = "account_verifications/8";
	await page.save();
	expect(writes()).toEqual(["PATCH 8"]);
	expect(page.verification?.status).toBe("in_process");

	// Now the decision is stored but not announced. The ticks and the choice stay, so that saving
	// can be repeated.
	failing = "users/verification";
	await page.save();
	expect(writes()).toEqual(["PATCH 8", "POST verification?"]);
	expect(page.verification?.status).toBe("verified");
	expect(page.isValid).toBe(true);

	failing = undefined;
	// The second call returns at once because the first is still saving, hence one PATCH and one
	// POST instead of two of each.
	await Promise.all([page.save(), page.save()]);
	expect(writes()).toEqual(["PATCH 8", "POST verification?"]);
	await frames();
	// The status is "verified", but success has cleared the ticks that a new decision would need.
	expect(page.isValid).toBe(false);
	expect(
		page.shadowRoot?.querySelector("kv-toggle")?.getAttribute("checked"),
	).toBeNull();
	expect(text(page)).toContain(
		`${texts.statuses.title}${texts.statuses.verified}`,
	);
});

test("nothing of one user is left when another one is shown", async () => {
	const page = await open(8);
	page.toggleCheck("id_valid");
	page.setStatus("incorrect");
	page.reason = "blurred";
	await frames();
	expect(text(page)).toContain("user 1001");

	page.setAttribute("verification", "9");
	// Checked before the wait for the new documents: the old user has to go at once, not when the
	// next answer comes.
	await frames(1);
	expect(text(page)).not.toMatch(/user 1001|paper 8/);
	await vi.waitUntil(() => page.documents);
	await frames();
	expect(text(page)).toMatch(/paper 9.*user 1002/);
	expect(page.checks.id_valid).toBe(false);
	// Identity 9 is stored as "incorrect" too, so it is the reason "dark" instead of "blurred"
	// that proves the choice is gone.
	expect([page.status, page.reason]).toEqual(["incorrect", "dark"]);
});

/**
 * Six ticks and a reason together satisfy the rules of each status that can be chosen.
 */
const decide = (page: AccountVerificationPage, status: Status) => {
	for (const check of page.checklist) page.toggleCheck(check);
	page.setStatus(status);
	page.reason = "mine";
	expect(page.isValid).toBe(true);
};

test("each showing starts without ticks and choice", async () => {
	const page = await open(8);
	decide(page, "verified");
	// Read before the removal, after which the element has no parent. The same element goes back
	// in, so its fields would survive if attaching didn't clear them.
	const { parentNode } = page;
	page.remove();
	await frames();
	parentNode?.append(page);
	await frames();
	expect(Object.values(page.checks)).not.toContain(true);
	expect([page.status, page.reason]).toEqual(["in_process", ""]);
});

// Each change comes after the page has loaded. The first alters the stored status, the second the
// document's id, from "paper8" to "better paper8"; the page compares both before it writes.
test.each<[string, Status, () => void, RegExp]>([
	[
		"another decision",
		"suspended",
		() => Object.assign(stored[8] ?? {}, { status: "verified" }),
		new RegExp(`${texts.statuses.title}${texts.statuses.verified}`),
	],
	[
		"other documents",
		"verified",
		() => {
			paper = "better paper";
		},
		/better paper 8/,
	],
])(
	"%s that came meanwhile is shown, and not overruled",
	async (_, status, change, shown) => {
		const page = await open(8);
		decide(page, status);
		change();
		server.requests = [];
		await page.save();
		await frames();
		expect(server.requests.map(({ method }) => method)).not.toContain("PATCH");
		expect(document.querySelector("kv-notification")?.textContent).toBe(
			texts.changed,
		);
		expect(text(page)).toMatch(shown);
		expect(Object.values(page.checks)).not.toContain(true);
		// With the choice dropped, the status falls back to what the server holds.
		expect(page.status).toBe(page.verification?.status);
	},
);

test.each([0, 99999])(
	"the identity %i, which doesn't exist, leads back to the requests",
	async (id) => {
		const page = await place<AccountVerificationPage>(
			`<zxt-account-verification-page verification="${id}"></zxt-account-verification-page>`,
		);
		// The usual way to open a page would wait in vain here, since an unknown identity never
		// gets documents.
		await vi.waitFor(() => expect(text(page)).toContain(texts.unknown));
		expect(
			page.shadowRoot?.querySelector("kv-button")?.getAttribute("href"),
		).toBe("/requests");
		// The same element has to recover once it is given an identity that exists.
		page.setAttribute("verification", "9");
		await vi.waitFor(() => expect(text(page)).toContain("user 1002"));
	},
);
