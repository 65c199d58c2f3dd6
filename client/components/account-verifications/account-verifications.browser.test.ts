/*
 * Places the list against a scripted server and checks what it asks for, how a review is begun and
 * how a failed load shows. Before each test the request log is emptied and a reply is set that
 * hands out the three rows and either echoes or refuses what is saved. The first two tests place
 * the list through one helper that waits for the first answer. Reading the requests also empties
 * the log, so each expectation covers only what was sent since the one before.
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
import { AccountVerification } from "../../../kvw/source/models/tillora/account-verification";
import { config } from "../../../kvw/source/services/config";
import statuses from "../../../sandbox/texts/en/verification_statuses.json";
import "../../navigation";
import type { AccountVerifications } from "./account-verifications.component";
import "./account-verifications.component";

const rows = [
	{ id: 8, uid: 1001, name: "oscar", status: "corrected" },
	{ id: 17, uid: 1010, name: "ivar", status: "in_process" },
	{ id: 18, uid: 1011, name: "sofia", status: "suspended" },
];

/** Whether the server takes what is saved. */
let isRefusing: boolean;

beforeEach(async () => {
	await useTexts({
		verification: { documents: { confirm: "Sure?" } },
		verification_statuses: statuses,
		prompt: { yes: "Yes", no: "No" },
	});
	isRefusing = false;
	server.requests = [];
	server.reply = ({ body, method, url }) => {
		// Other requests stay open for good, so they bring neither data nor an error into a test.
		if (!url.includes("account_verifications")) return new Promise(() => {});
		// Each answer gets copies of the rows, so a status changed in a test doesn't reach the
		// next one. With 100 to a page, a total of 240 makes three pages.
		if (method === "GET")
			return {
				accountVerifications: rows.map((row) => ({ ...row })),
				total: 240,
			};
		return isRefusing ? Response.json({}, { status: 422 }) : (body as object);
	};
});

const open = async () => {
	const list = await place<AccountVerifications>(
		`<kv-account-verifications scope="recent"></kv-account-verifications>`,
	);
	await vi.waitUntil(() => list.users);
	await frames();
	return list;
};

/** What was asked for since the last time, without what is always the same. */
const asked = () =>
	server.requests
		.splice(0)
		.filter(({ url }) => url.includes("account_verifications?"))
		.map(({ url }) => url.split("?")[1]?.replace("&limit=100", ""));

const find = <E extends HTMLElement>(list: HTMLElement, selector: string) =>
	list.shadowRoot?.querySelector<E>(selector) as E;

test("asks once for each order, page, search and scope", async () => {
	const list = await open();
	const press = async (selector: string) => {
		find(list, selector).click();
		await frames(3);
	};
	expect(asked()).toEqual(["sort=updated_at&dir=desc&page=1&type=recent"]);
	await press("header .updated_at button");
	await press("header .status button");
	await press("header .status button");
	// The list starts with updated_at descending, so the first press turns it to ascending. A new
	// column begins ascending, and a second press on it turns it to descending.
	expect(asked()).toEqual([
		"sort=updated_at&dir=asc&page=1&type=recent",
		"sort=status&dir=asc&page=1&type=recent",
		"sort=status&dir=desc&page=1&type=recent",
	]);
	// The component counts pages from 0 and the server from 1, so 2 is asked for as page=3.
	list.page = 2;
	await frames(3);
	expect(asked()).toEqual(["sort=status&dir=desc&page=3&type=recent"]);

	const field = find(list, "[name=name] input");
	// The blank at the end is trimmed in the query. Typing also sets the page from 2 back to 0,
	// which may search before the field is left, so only the last request is compared.
	await userEvent.type(field, "osc ");
	await frames(3);
	await userEvent.tab();
	await frames(3);
	expect(asked().at(-1)).toBe(
		"sort=status&dir=desc&name=osc&page=1&type=recent",
	);
	// Two changes make one request, and it is for page=1, because another scope sets the page back
	// to 0.
	list.page = 1;
	list.scope = "all";
	await frames(4);
	expect(asked()).toEqual(["sort=status&dir=desc&name=osc&page=1&type=all"]);
	await expectAccessible(list);
});

test("takes on what waits only once the server has agreed", async () => {
	const navigate = vi.spyOn(config, "navigate").mockImplementation(() => {});
	const list = await open();
	const press = (row: number) =>
		list.shadowRoot
			?.querySelectorAll<HTMLElement>(".action kv-button")
			[row]?.click();
	const answer = async () => {
		const prompt = await vi.waitUntil(() =>
			document.querySelector("kv-modal kv-prompt"),
		);
		await frames(3);
		[...(prompt.shadowRoot?.querySelectorAll("kv-button") ?? [])]
			.find(({ textContent }) => textContent === "Yes")
			?.click();
	};
	// Prompts and notifications hang in the document and not in the list, so they are removed here
	// even when the test fails halfway.
	onTestFinished(() => {
		for (const it of document.querySelectorAll("kv-modal, kv-notification"))
			it.remove();
	});

	// The third row is suspended, so it opens at once, without a question or a change of status.
	press(2);
	expect(navigate).toHaveBeenLastCalledWith("/verification/18/process");
	expect(document.querySelector("kv-prompt")).toBeNull();
	await frames();

	const changed = vi.fn();
	list.addEventListener("status:change", changed);
	isRefusing = true;
	// The second press finds isStarting already set and returns, which is why just one PATCH is
	// counted below.
	press(0);
	press(0);
	await answer();
	await vi.waitUntil(() => document.querySelector("kv-notification"));
	expect(AccountVerification.instance(8)).toMatchObject({
		status: "corrected",
	});
	// The one navigation is that of the suspended row. The event has fired all the same, since it
	// is emitted whether the server agrees or refuses.
	expect(navigate).toHaveBeenCalledOnce();
	expect(changed).toHaveBeenCalledOnce();
	expect(
		server.requests.filter(({ method }) => method === "PATCH"),
	).toHaveLength(1);

	// The old prompt has to be gone first, or the next answer could press its button instead of
	// the new one's.
	isRefusing = false;
	await vi.waitUntil(() => !document.querySelector("kv-modal"));
	press(0);
	await answer();
	await vi.waitFor(() =>
		expect(navigate).toHaveBeenLastCalledWith("/verification/8/process"),
	);
	expect(AccountVerification.instance(8)).toMatchObject({
		status: "in_process",
	});
	expect(changed).toHaveBeenCalledTimes(2);
});

test("an answer without the identities is a failure, not an empty queue", async () => {
	vi.spyOn(console, "error").mockReturnValue();
	// The answer lacks accountVerifications, the key that the listing task is given. The helper
	// above can't be used here, as it waits for users that never arrive.
	server.reply = () => ({});
	const list = await place<AccountVerifications>(
		`<kv-account-verifications scope="recent"></kv-account-verifications>`,
	);
	await expect.poll(() => find(list, "[role=alert] kv-button")).toBeTruthy();
	expect(list.shadowRoot?.textContent).not.toContain("No requests");
});
