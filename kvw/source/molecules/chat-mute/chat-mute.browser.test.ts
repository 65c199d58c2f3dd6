/*
 * Runs the mute dialog in a real browser against a fake server, whose `reply` each case may set
 * and whose `requests` it reads. `open` puts the component into a modal and returns a finder for
 * its shadow root. The cases cover lifting a mute, the hours that are accepted, and the keyboard.
 */
import "../../lib/model/testing";
import { beforeAll, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import chat from "../../../../sandbox/texts/en/chat.json";
import { server } from "../../lib/model/testing";
import { frames, useTexts } from "../../lib/testing";
import { User } from "../../models/user";
import { modal } from "../../services/overlays/modal";
import chatMute from "./chat-mute";

beforeAll(() => useTexts({ chat }));

async function open(user: User) {
	const body = chatMute({ user });
	const dialog = modal(body);
	await frames(4);
	const find = <E extends HTMLElement>(selector: string) =>
		body.shadowRoot?.querySelector<E>(selector) as E;
	return { body, dialog, find };
}

test("a mute is lifted once the server agrees, for everybody who shows the user", async () => {
	// Months count from 0, so 2 is March. The date is built in local time and shown in local time,
	// which makes the expected text hold in any time zone.
	const mutedUntil = new Date(2027, 2, 3, 14, 5, 9).toISOString();
	const user = User.create({ id: 7, name: "rude", mutedUntil });
	const { body, dialog, find } = await open(user);
	expect(find(".running p").textContent).toBe(
		"Muted until 03 Mar 2027 14:05:09",
	);
	const heard = vi.fn();
	body.addEventListener("chat_mute:unmuted", heard);

	// Status 500 makes `moderate` return false, so the dialog stays open and the user stays muted.
	server.reply = () => Response.json({}, { status: 500 });
	find(".running kv-button").click();
	await frames(4);
	expect([dialog.isOpen, user.mutedUntil]).toEqual([true, mutedUntil]);

	server.reply = () => ({});
	find(".running kv-button").click();
	await vi.waitFor(() => expect(dialog.isConnected).toBe(false));
	expect(heard).toHaveBeenCalledTimes(1);
	expect(server.requests.at(-1)).toMatchObject({
		url: "http://game.test/users/7/unmute",
		body: undefined,
	});
	// The same user object is opened again: the record that `unmute` creates with id 7 has changed
	// this one too.
	const again = await open(user);
	expect(again.find(".running")).toBeNull();
	again.dialog.close();
});

test("any number of hours mutes, also none and parts of one", async () => {
	const { dialog, find } = await open(User.create({ id: 8, name: "kind" }));
	const apply = () => find<HTMLElement & { disabled: boolean }>("kv-button");
	const taken = [];
	// "9e9" hours are 3.24e16 ms, beyond the 8.64e15 that a `Date` can hold, so the end is invalid
	// and the button stays disabled.
	for (const hours of ["", "0", "-3", "9e9", "1.5"]) {
		await userEvent.fill(find("input"), hours);
		await frames();
		if (!apply().disabled) taken.push(hours);
	}
	expect(taken).toEqual(["0", "-3", "1.5"]);
	// The field still holds "1.5", the last value of the loop, which is 90 minutes.
	const ahead = Date.now() + 90 * 60_000;
	apply().click();
	await vi.waitFor(() => expect(dialog.isConnected).toBe(false));
	const { body } = server.requests.at(-1) ?? {};
	const end = Date.parse(Reflect.get(Object(body), "muted_until"));
	expect(Math.abs(end - ahead)).toBeLessThan(5000);
});

test("in its field Enter mutes, and Escape closes the dialog", async () => {
	server.requests = [];
	const first = await open(User.create({ id: 9, name: "loud" }));
	// Enter comes while the field is empty, so `canMute` is false and no request goes out.
	await userEvent.keyboard("{Enter}5{Escape}");
	await vi.waitFor(() => expect(first.dialog.isConnected).toBe(false));
	expect(server.requests).toEqual([]);

	const { dialog } = await open(User.create({ id: 9 }));
	await userEvent.keyboard("5{Enter}");
	await vi.waitFor(() => expect(dialog.isConnected).toBe(false));
	expect(server.requests.map(({ url }) => url)).toEqual([
		"http://game.test/users/9/mute",
	]);
});
