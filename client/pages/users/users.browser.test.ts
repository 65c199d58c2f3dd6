/*
 * Runs the list of accounts in a browser against a fake server and checks both what is drawn and
 * which requests were sent. The server logs its requests: `asked` takes the list queries out of
 * that log, while `changes` only reads the PATCH requests in it. Before each test the log, the
 * refusal switch and the separately readable account are reset. Several tests press twice or type
 * in between, since an administrator's click must not hit an account twice or hit the wrong one.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { server } from "../../../kvw/source/lib/model/testing";
import {
	expectAccessible,
	frames,
	place,
	quickHand,
	typeAtOnce,
	useTexts,
} from "../../../kvw/source/lib/testing";
import texts from "../../../sandbox/texts/en/users.json";
import { record } from "../../../zx-record";
import type { Account } from "../../services/user-table/user-table";
import "../../navigation";
import type { UsersPage } from "./users.page";
import "./users.page";

const rows = [
	{ id: 1003, username: "marcus", role: "user" },
	{
		id: 1002,
		username: "ella",
		role: "guest",
		resetPasswordToken: "r-2",
		resetPasswordSentAt: "2027-01-01T10:00:00Z",
	},
].map((row) => ({ email: `${row.username}@example.com`, ...row }));

let isRefusing: boolean;
/** The account, if it can be read by itself. */
let known: object | undefined;

beforeEach(async () => {
	await useTexts({ users: texts });
	isRefusing = false;
	known = undefined;
	server.requests = [];
	// The order of the checks matters: the blacklist and single accounts are also read with GET
	// and would otherwise get the list.
	server.reply = ({ body, method, url }) => {
		if (url.includes("/blacklist")) return { blacklist: [] };
		if (/users\/\d/.test(url) && method === "GET") return { user: known };
		// The page writes changes into the accounts it was given, so a copy keeps `rows` the same
		// for the next test.
		if (method === "GET") return { users: structuredClone(rows), total: 240 };
		return isRefusing
			? Response.json({ error: "user.not_allowed" }, { status: 403 })
			: (body as object);
	};
	// Notifications are found in the document, outside the page, so one left over could satisfy
	// the next test.
	onTestFinished(() => {
		for (const toast of document.querySelectorAll("kv-notification"))
			toast.remove();
	});
});

const find = <E extends HTMLElement>(page: UsersPage, selector: string) =>
	page.shadowRoot?.querySelector<E>(selector) as E;

async function open() {
	const page = await place<UsersPage>("<zxt-users-page></zxt-users-page>");
	await vi.waitUntil(() => page.users);
	await frames(3);
	return page;
}

/**
 * Empties the log, so each call tells only what was asked since the one before, without the part
 * that all queries share.
 */
const asked = () =>
	server.requests
		.splice(0)
		.filter(({ url }) => url.includes("/users?"))
		.map(({ url }) => url.split("?$limit=50&")[1]);

const changes = () =>
	server.requests.filter(({ method }) => method === "PATCH");

test("asks at once for an order or a page, and for what is typed when the typing ends", async () => {
	const page = await open();
	const press = async (column: string) => {
		find(page, `header .${column} button`).click();
		await frames(3);
	};
	expect(asked()).toEqual(["$sort[id]=-1"]);
	await press("id");
	await press("email");
	await press("email");
	page.turnTo(2);
	await frames(3);
	// Pages count from 0: page 2 with 50 on each skips 100.
	expect(asked()).toEqual([
		"$sort[id]=1",
		"$sort[email]=1",
		"$sort[email]=-1",
		"$sort[email]=-1&$skip=100",
	]);
	const email = find<HTMLInputElement>(page, "[name=email] input");
	// Three values in quick succession make one request, for the last. The search also goes back
	// to the first page, as `$skip` is gone.
	for (const text of ["a", "a+1", "a+1@b.in"]) typeAtOnce(email, text);
	await expect.poll(asked).toEqual(["$sort[email]=-1&email=a%2B1@b.in"]);
	typeAtOnce(email, "");
	await expect.poll(asked).toEqual(["$sort[email]=-1&email="]);
	await expectAccessible(page);
});

test("a recording names nobody, and holds no link that sets a password", async () => {
	const page = await open();
	const recording = JSON.stringify(record({ root: page })());
	// Shows that the recording has content at all, without which the next check would prove
	// nothing.
	expect(recording).toContain(texts.username);
	expect(recording).not.toMatch(/marcus|ella|r-2/);
});

test("a refused role leaves no trace, and the server's own words say why", async () => {
	isRefusing = true;
	const page = await open();
	const select = find(page, "kv-select");
	const choose = async (role: string) => {
		const options = select.shadowRoot?.querySelector("select");
		await userEvent.selectOptions(options as HTMLSelectElement, role);
		await vi.waitUntil(() => !page.saving.size);
		await frames(3);
	};
	await choose("tester");
	expect(document.querySelector("kv-notification")?.textContent).toBe(
		"user.not_allowed",
	);
	expect(select).toMatchObject({ value: "user", disabled: false });
	expect(select.shadowRoot?.querySelector(".text")?.textContent).toBe("user");
	expect(page.users?.[0]?.role).toBe("user");

	isRefusing = false;
	await choose("tester");
	expect(page.users?.[0]?.role).toBe("tester");
	// The refused attempt and the accepted one sent the same body.
	expect(changes().map(({ body }) => body)).toEqual(
		Array(2).fill({ role: "tester" }),
	);
});

test("a role that was granted without an answer shows all the same", async () => {
	const page = await open();
	const { reply } = server;
	server.reply = (sent) => {
		// Fails as fetch does when the connection breaks: nobody can tell whether the server took
		// the change.
		if (sent.method === "PATCH") throw new TypeError("Failed to fetch");
		return reply(sent);
	};
	known = { ...rows[0], role: "admin" };
	// `rows[0]` is not the object in the list, which holds a copy. `save` finds the listed one by
	// its id and changes that.
	const saved = await page.save(rows[0] as Account, { role: "admin" });
	expect(saved.role).toBe("admin");
	expect(page.users?.[0]?.role).toBe("admin");
	// This time the account read by itself still says admin, so the change counts as failed and is
	// reported.
	await page.save(rows[0] as Account, { role: "support" });
	await expect
		.poll(() => document.querySelector("kv-notification"))
		.toBeTruthy();
	expect(page.users?.[0]?.role).toBe("admin");
});

test("with the arrow keys a role is granted when it is confirmed, and the focus stays", async () => {
	const page = await open();
	const select = find(page, "kv-select");
	const native = select.shadowRoot?.querySelector("select");
	native?.focus();
	// Three steps from user: tester, support, translator. The select moves along, but nothing is
	// sent before Enter.
	await userEvent.keyboard("{ArrowDown}{ArrowDown}{ArrowDown}");
	await frames(3);
	expect(select).toMatchObject({ value: "translator" });
	expect(changes()).toEqual([]);
	await userEvent.keyboard("{Enter}");
	await vi.waitUntil(() => page.users?.[0]?.role === "translator");
	await frames(3);
	expect(select.shadowRoot?.activeElement).toBe(native);
	// Leaving with Tab confirms just as Enter does.
	await userEvent.keyboard("{ArrowDown}{Tab}");
	await vi.waitUntil(() => page.users?.[0]?.role === "affiliate");
	expect(changes()).toHaveLength(2);
});

test("locks, unlocks and confirms an account, each with one request", async () => {
	const page = await open();
	const press = async (column: string) => {
		const button = find(page, `kv-row .${column} kv-button`);
		button.click();
		// The account is already in `saving` after the first click, so this one sends nothing.
		button.click();
		await vi.waitUntil(() => !page.saving.size);
		await frames(3);
	};
	await press("lockedAt");
	expect(find(page, "kv-row .lockedAt").textContent).toBe("Unlock");
	await press("lockedAt");
	expect(find(page, "kv-row .lockedAt").textContent).toBe("Lock");
	await press("confirmedAt");
	expect(find(page, "kv-row .confirmedAt").textContent).toMatch(/\d:\d\d$/);
	const now = expect.stringMatching(/^\d{4}-.*\.\d{3}Z$/);
	expect(changes().map(({ body }) => body)).toEqual([
		{ lockedAt: now },
		{ lockedAt: null },
		{ confirmedAt: now },
	]);
	// Only ella has a token, so the first link in the table is hers.
	expect(find(page, "kv-clipboard").getAttribute("text")).toBe(
		`${location.origin}/reset/r-2`,
	);
});

test("a second press at the same place doesn't unlock who has just been locked", async () => {
	const page = await open();
	const lock = find<HTMLElement>(page, ".lockedAt kv-button");
	const hand = quickHand(lock);
	hand.press();
	// From here the button at the same place does the opposite, and a quick second press would
	// undo the first.
	await expect.poll(() => lock.textContent).toBe(texts.unverify_lockedAt);
	hand.press();
	await frames(3);
	expect(changes().map(({ body }) => body)).toEqual([
		{ lockedAt: expect.any(String) },
	]);
	// After a pause the same press counts as meant, and unlocks.
	hand.wait();
	hand.press();
	await expect.poll(() => changes().at(-1)?.body).toEqual({ lockedAt: null });
});

test("nobody is locked while somebody else is looked for, or has just come under the pointer", async () => {
	const page = await open();
	const lock = () => find(page, "kv-row .lockedAt kv-button");
	typeAtOnce(find(page, "[name=email] input"), "ella");
	lock().click();
	// The server ignores the search and sends the same rows, so only a new answer object shows
	// that the list has been loaded again.
	const { answer } = page.listing;
	await vi.waitUntil(() => page.listing.answer !== answer);
	await frames(3);
	const canPress = () => getComputedStyle(lock()).pointerEvents !== "none";
	// A click from a script isn't stopped by `pointer-events`, so the empty list shows that the
	// earlier click was held back by other means.
	expect([canPress(), changes()]).toEqual([false, []]);
	await expect.poll(canPress).toBe(true);
	lock().click();
	await expect.poll(changes).toHaveLength(1);
});
