import { beforeEach, expect, test, vi } from "vitest";
import { crossTab } from "./cross-tab";

/** Another document of the site: what it writes arrives here as from another tab. */
let other: Storage;

beforeEach(() => {
	localStorage.clear();
	const frame = document.body.appendChild(document.createElement("iframe"));
	other = (frame.contentWindow as Window).localStorage;
});

test("a callback hears every message of the channel, the promise the first", async () => {
	const heard = vi.fn();
	const first = crossTab("logout", heard);
	crossTab("logout", 0.1);
	other.setItem("cross:tab!login", "0.2");
	other.setItem("cross:tab!logout", "0.3");
	// The value is gone from the storage by the time the message is read.
	other.removeItem("cross:tab!logout");
	other.setItem("cross:tab!logout", "0.4");
	expect(await first).toBe(0.3);
	await vi.waitFor(() => expect(heard.mock.calls).toEqual([[0.3], [0.4]]));
});

test("without a callback one message is heard", async () => {
	const listening = vi.spyOn(window, "removeEventListener");
	const next = crossTab("emailConfirmed");
	other.setItem("cross:tab!emailConfirmed", "1");
	expect(await next).toBe(1);
	expect(listening).toHaveBeenCalledWith("storage", expect.any(Function));
});

test("what holds a token doesn't stay in the storage", () => {
	crossTab("update:balance", { updated: 0.5 });
	crossTab("social:callback", { token: "secret" });
	expect({ ...localStorage }).toEqual({
		"cross:tab!update:balance": '{"updated":0.5}',
	});
});
