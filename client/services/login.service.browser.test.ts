/*
 * Opens the log-in dialog, closes it with Escape and checks what its callers get: a failure while
 * nobody is signed in, the user once there is a token.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { config } from "../../kvw/source/services/config";
import login from "./login.service";

const token = (payload: object) => `.${btoa(JSON.stringify(payload))}.`;

test("the page is blurred while the dialog is open, which tells who is signed in", async () => {
	const main = document.body.appendChild(document.createElement("main"));
	const guest = login({ password: "secret", state: "register_account" });
	const form = document.querySelector("kv-login") as HTMLElement & {
		password: string;
		state: string;
	};
	expect(main.style.filter).toBe("blur(2px)");
	expect([form.password, form.state]).toEqual(["secret", "register_account"]);
	expect(document.body.innerHTML).not.toContain("secret");
	// Attached before Escape is pressed, so that the rejection finds a handler.
	const refused = expect(guest).rejects.toThrow("closed");
	await userEvent.keyboard("{Escape}");
	await refused;
	expect(main.style.filter).toBe("");

	// The page may ask for it by itself, too.
	const forms = document.getElementsByTagName("kv-login");
	// Counted relative to what is there, as the first form may still be in the document.
	const before = forms.length;
	const users = [login(), login({ hint: "again" })];
	expect(forms).toHaveLength(before + 1);
	// The dialog looks for the user when it closes, so the token must be set before Escape.
	config.token = token({ id: 5, username: "anna" });
	await userEvent.keyboard("{Escape}");
	for (const user of users)
		expect(await user).toMatchObject({ username: "anna" });
});
