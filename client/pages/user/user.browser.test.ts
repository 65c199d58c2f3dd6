/*
 * Mounts the user page in a browser and checks what it shows while a fake server answers late,
 * refuses or knows nobody. The setup before each test gives the server one reply function, which
 * reads the two switches `late` and `isRefusing` at each request, so a test can change the
 * server's behaviour while the page is open.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { server } from "../../../kvw/source/lib/model/testing";
import {
	expectAccessible,
	frames,
	place,
	useTexts,
} from "../../../kvw/source/lib/testing";
import texts from "../../../sandbox/texts/en/user.json";
import users from "../../../sandbox/texts/en/users.json";
import type { UserPage } from "./user.page";
import "./user.page";

const names: Record<string, string> = { 1003: "marcus", 1005: "anna" };

/** Answers that come when the test says so, by the user's id. */
let late: Record<string, Promise<unknown>>;
let isRefusing: boolean;

beforeEach(async () => {
	await useTexts({ user: texts, users });
	late = {};
	isRefusing = false;
	server.requests = [];
	server.reply = async ({ body, method, url }) => {
		// The first four digits in the URL are taken as the user's id, so ids in these tests need
		// four digits.
		const id = url.match(/\d{4}/)?.[0] ?? "";
		if (isRefusing)
			return Response.json({ error: "user.not_allowed" }, { status: 403 });
		if (method === "PATCH") return body as object;
		// An id without a promise waits for nothing. The promise is looked up when the request
		// comes, so one set later doesn't hold back an earlier request.
		await late[id];
		// The wallet has its own id beside the uid: user 1003 gets wallet id 10. A page that
		// compared the wrong one would find no payer.
		return url.includes("auth.test")
			? { user: { id: Number(id), username: names[id], role: "user" } }
			: { user: { id: Number(id) - 993, uid: Number(id), mainAccountId: 1 } };
	};
	onTestFinished(() => document.querySelector("kv-notification")?.remove());
});

const open = (id: number, tab: string) =>
	place<UserPage>(`<zxt-user-page id="${id}" tab="${tab}"></zxt-user-page>`);

const text = ({ shadowRoot }: UserPage) => shadowRoot?.textContent ?? "";

const grants = ({ shadowRoot }: UserPage) => [
	...(shadowRoot?.querySelectorAll<HTMLElement>(".action kv-button") ?? []),
];

test("shows nobody under another one's address, however late the answers come", async () => {
	let answerMarcus = (_: unknown) => {};
	let answerAnna = (_: unknown) => {};
	late[1005] = new Promise((resolve) => {
		answerAnna = resolve;
	});
	const page = await open(1003, "details");
	await expect.poll(() => text(page)).toContain("marcus");
	page.id = "1005";
	await frames(2);
	expect(text(page)).not.toContain("marcus");

	// Back to Marcus, whose answers come last: by then she is asked for again.
	late[1003] = new Promise((resolve) => {
		answerMarcus = resolve;
	});
	page.id = "1003";
	await frames(3);
	page.id = "1005";
	await frames(3);
	// Both requests for Anna wait for the same promise, so this answers them together.
	answerAnna(0);
	await expect.poll(() => text(page)).toContain("anna");
	answerMarcus(0);
	await frames(5);
	expect(text(page)).toContain("anna");
	expect(text(page)).not.toContain("marcus");
});

test("says that an address names nobody, where trying again can't help", async () => {
	vi.spyOn(console, "warn").mockReturnValue();
	const { reply } = server;
	server.reply = (sent) =>
		sent.url.includes("9999")
			? Response.json({ error: "user.not_found" }, { status: 404 })
			: reply(sent);
	const page = await open(9999, "details");
	await expect.poll(() => text(page)).toContain(users.not_found);
	page.id = "1003";
	await expect.poll(() => text(page)).toContain("marcus");
	expect(text(page)).not.toContain(users.not_found);
});

test("grants a role once, and keeps the old one when it is refused", async () => {
	const page = await open(1003, "role");
	await expect.poll(() => grants(page).length).toBe(6);
	// Clicks twice in a row. The first sets `isGranting` before anything is awaited, so the second
	// must send nothing.
	const press = async () => {
		// Six of the seven roles have a button, without the user's own: admin, affiliate, guest,
		// then tester.
		const [, , , tester] = grants(page);
		expect(tester?.ariaLabel).toBe("Grant: tester");
		tester?.click();
		tester?.click();
		await vi.waitUntil(() => !page.isGranting);
		await frames(3);
	};
	isRefusing = true;
	await press();
	expect(document.querySelector("kv-notification")?.textContent).toBe(
		"user.not_allowed",
	);
	expect(page.user?.role).toBe("user");
	isRefusing = false;
	await press();
	expect(page.shadowRoot?.querySelector("p.title")?.textContent).toBe("tester");
	expect(grants(page)).toHaveLength(6);
	// Four clicks make two requests, one refused and one granted.
	expect(
		server.requests.filter(({ method }) => method === "PATCH"),
	).toHaveLength(2);
	await expectAccessible(page);
});
