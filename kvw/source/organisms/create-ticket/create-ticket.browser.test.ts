/*
 * Drives the ticket form in a browser against a scripted server and checks the rows it shows, the
 * toasts it raises and the bodies it sends. `server.reply` looks at the method and path of a
 * request and hands POSTs to `give`, which a test swaps to decide the fate of a save. `open`
 * places the element and waits for its lists; the helpers below read its shadow root and the
 * recorded requests.
 */
import "../../lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import texts from "../../../../sandbox/texts/en/create_ticket.json";
import { type Sent, server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { tournament } from "../../lib/testing/tournament";
import { User } from "../../models/user";
import emitter from "../../services/emitter";
import type { CreateTicket } from "./create-ticket";
import "./create-ticket";

/**
 * A buy-in of 5 and a rake of 1 make the €6 that the label shows, while the ticket itself carries
 * the 5.
 */
const cup = tournament({ name: "Cup", buyIn: 5, rake: 1 });
const player = { id: 3, uid: 1003, name: "marcus" };
/**
 * Marcus has the same uid as the player above but another id: the merge goes by uid, so he must
 * end up in one row, not two.
 */
const brought = [
	{ id: 12, uid: 1005, name: "anna" },
	{ id: 10, uid: 1003, name: "marcus" },
];

let isSuperAdmin: boolean;
let give: (sent: Sent) => object | Promise<object>;

beforeEach(async () => {
	await useTexts({ create_ticket: texts, failure: { unknown: "?" } });
	vi.spyOn(globalThis, "confirm").mockReset().mockReturnValue(true);
	vi.spyOn(console, "warn").mockReturnValue();
	localStorage.clear();
	User.clearHTTPCache();
	isSuperAdmin = true;
	give = () => ({});
	server.requests = [];
	// `give` and `isSuperAdmin` are read when a request comes, so a test can change them between
	// two saves or two forms.
	server.reply = (sent) => {
		const { pathname, searchParams } = new URL(sent.url);
		if (sent.method === "POST") return give(sent);
		switch (pathname) {
			case "/tournament_tickets/new":
				return { tournaments: [{ id: cup.id }] };
			case "/users/@me":
				return { user: { id: 9, uid: 1009, role: "admin", isSuperAdmin } };
			case "/users/for_tickets":
				return { users: brought.map((user) => ({ ...user })) };
			// Affiliates and players are asked for at the same path; the role is what tells the
			// two requests apart.
			case "/users":
				return searchParams.get("role[]") === "affiliate"
					? { users: [{ id: 6, uid: 1006, name: "felix" }] }
					: { users: [player] };
			default:
				return { seasons: [] };
		}
	};
	// Toasts hang in the document, outside the form, and `toast` takes the first it finds: one
	// left by an earlier test would be read instead.
	for (const toast of document.querySelectorAll("kv-notification"))
		toast.remove();
});

async function open() {
	const tool = await place<CreateTicket>(
		'<kv-create-ticket financial="€"></kv-create-ticket>',
	);
	// The affiliates are asked for after the viewer has answered, so once they are here his role
	// is known too. Their uids are noted as well, which is why 1006 can be added without a search.
	await vi.waitUntil(() => tool.lists.affiliates.length);
	await frames(3);
	return tool;
}

const find = <E extends HTMLElement>(tool: HTMLElement, selector: string) =>
	tool.shadowRoot?.querySelector<E>(selector) as E;
const rows = (tool: CreateTicket) =>
	[...(tool.shadowRoot?.querySelectorAll("kv-row") ?? [])].map(
		({ textContent }) => textContent,
	);
const batches = () =>
	server.requests
		.filter(({ method }) => method === "POST")
		.map(({ body }) => body as { uuid: string; tournamentTicket: object });
const toast = () =>
	vi.waitUntil(() => document.querySelector("kv-notification")?.textContent);

async function fill(tool: CreateTicket, selector: string, text: string) {
	await userEvent.fill(find(tool, `${selector} input`), text);
	await userEvent.keyboard("{Enter}");
	await frames(3);
}

test("a batch without an answer stays, and the next press repeats it", async () => {
	const tool = await open();
	await expectAccessible(tool);
	const save = find(tool, ".save");
	// Nothing has offered this uid yet, so there is no id for it and the call changes nothing.
	tool.addUser("1003");
	expect(tool.users).toEqual([]);

	const search = find(tool, "[list=users]");
	await userEvent.fill(search.querySelector("input") as Element, "marc");
	await vi.waitUntil(() => tool.lists.users.length);
	await fill(tool, "[list=users]", "1003");
	expect(rows(tool)).toEqual(["1003marcusRemove"]);
	expect(save.hasAttribute("disabled")).toBe(true);
	await fill(tool, "[list=tournaments]", String(cup.id));
	expect(tool.shadowRoot?.textContent).toContain(`#${cup.id} - Cup €6`);

	tool.narrow({ scope: "campaign" });
	await frames();
	await fill(tool, "[placeholder='camapign code']", " spring ");
	expect(confirm).toHaveBeenCalledWith("Do you want to 2 users");
	// Whoever is loaded goes behind those who stay. Marcus is in the answer, so his old row is
	// dropped and he comes back after Anna.
	await expect
		.poll(() => rows(tool))
		.toEqual(["1005annaRemove", "1003marcusRemove"]);

	const heard = vi.fn();
	emitter.on("user:account", heard);
	// A rejected fetch leaves open whether the tickets were made, unlike a refusal with a status.
	give = () => Promise.reject(new TypeError("Failed to fetch"));
	save.click();
	await expect
		.poll(() => find(tool, ".notice")?.textContent)
		.toBe(texts.unanswered);
	expect(tool.users).toHaveLength(2);
	give = () => ({});
	save.click();
	expect(await toast()).toBe(texts.created);
	await frames();
	expect([rows(tool), find(tool, ".notice")]).toEqual([[], null]);
	expect(heard).toHaveBeenCalledOnce();
	emitter.off("user:account", heard);

	const [first, second] = batches();
	// The uuid is compared too: both presses stand for the same batch.
	expect(first).toEqual(second);
	expect(first?.tournamentTicket).toMatchObject({
		tournamentId: cup.id,
		buyIn: 5,
		uids: [1005, 1003],
	});
});

test("a refusal is told in the server's words, and changes nothing", async () => {
	const tool = await open();
	tool.change({ buyIn: 3 });
	tool.addUser("1006");
	give = () =>
		Response.json({ error: "tournament_ticket.no_buy_in" }, { status: 422 });
	await tool.save();
	expect(await toast()).toBe("tournament_ticket.no_buy_in");
	expect(tool.users).toHaveLength(1);
	give = () => ({});
	await tool.save();
	const [first, second] = batches();
	// A refusal is an answer, so the next attempt is a new batch with its own uuid.
	expect(first?.uuid).not.toBe(second?.uuid);
});

test("whole days count for deposits, and super administrators alone see who paid", async () => {
	const tool = await open();
	tool.narrow({ scope: "deposits" });
	await frames();
	await userEvent.fill(
		find(tool, "[placeholder='To Date'] input"),
		"2026-11-30",
	);
	find(tool, ".filters kv-button").click();
	await frames();
	const asked = server.requests.find(({ url }) => url.includes("for_tickets"));
	const query = new URL(asked?.url ?? "").searchParams;
	expect(query.get("scope")).toBe("deposits");
	// Without a zone the time is read as local, so this is the last millisecond of the chosen day
	// where the browser is.
	expect(new Date(query.get("to") ?? "")).toEqual(
		new Date("2026-11-30T23:59:59.999"),
	);

	isSuperAdmin = false;
	User.clearHTTPCache();
	const other = await open();
	// An ordinary administrator's affiliates are loaded all the same, so `open` still returns; the
	// template is what leaves them out.
	expect(find(other, ".radios")).toBeNull();
	expect(find(other, "[list=affiliates]")).toBeNull();
});
