/*
 * Opens kv-token in a dialog and checks the link shown, the text copied and how the dialog ends.
 */
import { expect, test, vi } from "vitest";
import { e } from "../../../kvw/source/lib/e";
import { frames } from "../../../kvw/source/lib/testing";
import { config } from "../../../kvw/source/services/config";
import modal from "../../../kvw/source/services/overlays/modal";
import "./token.component";

test("the invitation is copied by the button, and the dialog stays until its cross is pressed", async () => {
	config.baseUrl = "http://site.test";
	const copied: string[] = [];
	vi.spyOn(navigator.clipboard, "writeText").mockImplementation(
		async (text) => void copied.push(text),
	);
	// The dot, hyphen and underscore must come through segment() unchanged, as the expected
	// address ends in the token as written.
	const box = e("kv-token", { token: "a.b-c_d" });
	const dialog = modal(box);
	await frames(3);
	const inside = (selector: string) =>
		box.shadowRoot?.querySelector<HTMLElement>(selector);
	expect(inside("kv-clipboard")?.textContent).toBe(
		"http://site.test/challenge/a.b-c_d",
	);
	inside("kv-button")?.click();
	expect(copied).toEqual(["http://site.test/challenge/a.b-c_d"]);
	expect(dialog.isOpen).toBe(true);

	// The dialog can be awaited; taking its promise before the cross is pressed lets the test see
	// the rejection.
	const dismissed = Promise.resolve(dialog);
	inside("[data-modal-action]")?.click();
	await expect(dismissed).rejects.toThrow("closed");
	// Without a token the address ends at the slash.
	expect(e("kv-token").url).toBe("http://site.test/challenge/");
});
