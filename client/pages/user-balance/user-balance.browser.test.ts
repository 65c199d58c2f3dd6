import { expect, test } from "vitest";
import { server } from "../../../kvw/source/lib/model/testing";
import { frames, place, useTexts } from "../../../kvw/source/lib/testing";
import "../../navigation";
import type { UserBalancePage } from "./user-balance.page";
import "./user-balance.page";

const open = (id: string) =>
	place<UserBalancePage>(
		`<zxt-user-balance-page id="${id}" tab="financial"></zxt-user-balance-page>`,
	);

test("shows nobody's money where the address names nobody, and the present amount after a decision", async () => {
	await useTexts({ user: {}, users: { not_found: "There is no such user." } });
	server.requests = [];
	const asked = () =>
		server.requests.filter(({ url }) => url.includes("/accounts/my")).length;
	const nobody = await open("abc");
	await frames(3);
	expect(nobody.shadowRoot?.textContent).toContain("There is no such user.");
	// "abc" is no user id, so nothing may be asked of the server.
	expect(server.requests).toEqual([]);

	server.reply = () =>
		Response.json({ message: "user.not_found" }, { status: 404 });
	const unknown = await open("99999");
	await expect
		.poll(() => unknown.shadowRoot?.textContent)
		.toContain("There is no such user.");
	unknown.remove();
	server.requests = [];
	// The `uid` matches the address, not the `id` of 10: the name shows only if `uid` equals the
	// page's id.
	server.reply = () => ({ user: { id: 10, uid: 1003, name: "marcus" } });

	const page = await open("1003");
	await expect.poll(asked).toBe(1);
	await frames(3);
	const heading = () => page.shadowRoot?.querySelector("h1")?.textContent;
	await expect.poll(heading).toBe("User balance: marcus");
	expect(document.title).toContain("marcus – User balance");
	page.shadowRoot
		?.querySelector("kv-transactions-admin-financial")
		?.emit("transactions:change");
	// The change reported by the transactions makes the balance load once more, from one request
	// to two.
	await expect.poll(asked).toBe(2);
});
