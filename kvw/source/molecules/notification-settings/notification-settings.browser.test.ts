/*
 * Presses the switch of the card against a faked server and checks three things: how the switch
 * stands, the level of the toast, and what was sent.
 */
import { afterEach, expect, test, vi } from "vitest";
import { server } from "../../lib/model/testing";
import { frames, place } from "../../lib/testing";
import { User } from "../../models/user";
import type { NotificationSettings } from "./notification-settings";
import "./notification-settings";

const toasts = () => [...document.querySelectorAll("kv-notification")];

// Toasts live in the document, outside the card, and a leftover would break the wait for exactly
// one.
afterEach(() => {
	for (const toast of toasts()) toast.remove();
});

/** The card of a user, or of a guest; `save` answers the change. */
const placeCard = async (user: object | undefined, save?: () => object) => {
	server.requests.length = 0;
	server.reply = ({ method }) => {
		if (method === "PATCH") return save?.() ?? {};
		return { user };
	};
	// Otherwise a user kept from an earlier test could answer instead of the fake server.
	User.clearHTTPCache();
	const card = await place<NotificationSettings>(
		"<kv-notification-settings></kv-notification-settings>",
	);
	card.opened = true;
	card.render();
	// The press needs the loaded user; for a guest the id stays undefined.
	await vi.waitFor(() => expect(card.user?.id).toBe(user && 5));
	await frames();
	const toggle = card.shadowRoot?.querySelector("kv-toggle");
	toggle?.click();
	await vi.waitFor(() => expect(toasts()).toHaveLength(1));
	await frames();
	return {
		isOn: toggle?.checked,
		level: toasts()[0]?.getAttribute("level"),
		sent: server.requests.filter(({ method }) => method === "PATCH"),
	};
};

test("the switch stores the choice, and stands as the server says", async () => {
	const user = { id: 5, subscribed: false };
	// The card takes its state from this answer, not from the press.
	const { isOn, level, sent } = await placeCard(user, () => ({
		user: { id: 5, subscribed: true },
	}));
	expect([isOn, level]).toEqual([true, "success"]);
	expect(sent).toMatchObject([{ body: { user: { id: 5 }, subscribed: true } }]);
});

test("a refusal leaves the switch as it was", async () => {
	const user = { id: 5, subscribed: false };
	// The 500 makes the save fail, so the card keeps its old state and reports an error.
	const { isOn, level } = await placeCard(user, () =>
		Response.json({ error: "failed" }, { status: 500 }),
	);
	expect([isOn, level]).toEqual([false, "danger"]);
});

test("without a user nothing is sent", async () => {
	// With no user there is nothing to save, which the card treats like a failed save.
	const { level, sent } = await placeCard(undefined);
	expect([level, sent]).toEqual(["danger", []]);
});
