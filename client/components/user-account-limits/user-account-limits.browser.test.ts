import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { server } from "../../../kvw/source/lib/model/testing";
import {
	frames,
	place,
	quickHand,
	useTexts,
} from "../../../kvw/source/lib/testing";
import userTexts from "../../../sandbox/texts/en/user.json";
import texts from "../../../sandbox/texts/en/user_account_limits.json";
import type { UserAccountLimits } from "./user-account-limits.component";
import "./user-account-limits.component";

test("a second press on what opens the form doesn't begin the limit's period anew", async () => {
	await page.viewport(1440, 900);
	await useTexts({ user_account_limits: texts });
	const user = {
		id: 12,
		uid: 1005,
		selfProtectionType: "loss",
		selfProtectionLimit: 50,
		selfProtectionDuration: 7,
		selfProtectionStart: new Date().toISOString(),
	};
	server.requests = [];
	server.reply = ({ body, method }) =>
		method === "GET" ? { user } : (body as object);
	const card = await place<UserAccountLimits>(
		'<kv-user-account-limits id="1005"></kv-user-account-limits>',
	);
	const button = () =>
		card.shadowRoot?.querySelector(".actions kv-button") as HTMLElement;
	await expect.poll(() => button()?.textContent).toBe(texts.edit);
	await frames();
	const hand = quickHand(button());
	hand.press();
	await expect.poll(() => button().textContent).toBe(texts.save_changes);
	hand.press();
	await frames(3);
	expect(server.requests.filter(({ method }) => method !== "GET")).toEqual([]);
});

test("a limit that nobody is signed in for isn't told as a wrong one", async () => {
	await useTexts({ user_account_limits: texts, user: userTexts });
	server.reply = ({ method }) =>
		method === "GET"
			? { user: { id: 13, uid: 1006 } }
			: Response.json({ error: "user.not_logged_in" }, { status: 401 });
	const card = await place<UserAccountLimits>(
		'<kv-user-account-limits id="1006"></kv-user-account-limits>',
	);
	await expect.poll(() => card.user).toBeTruthy();
	await card.save();
	expect(document.querySelector("kv-notification")?.textContent).toBe(
		userTexts.not_logged_in,
	);
});
