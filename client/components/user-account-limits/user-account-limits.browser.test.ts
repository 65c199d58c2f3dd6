/*
 * Runs the limit card in a browser against a simulated server and checks above all which writes
 * reach it. `open` gives most tests a wallet object that the server answers from. A test that
 * changes this object after the card has loaded plays another page or the player himself, whose
 * change the card hears of only when it asks again. Tests wait for the user to load before they
 * act, since saving or removing does nothing without one.
 */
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

/**
 * The last one counts, as earlier notifications may still be on the screen.
 */
const toast = () =>
	[...document.querySelectorAll("kv-notification")].at(-1)?.textContent;

test("a second press on what opens the form doesn't begin the limit's period anew", async () => {
	await page.viewport(1440, 900);
	await useTexts({ user_account_limits: texts });
	// Seven days from now are still running, so the card shows the summary and the edit button
	// rather than the form.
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
	// Looked up anew on each call: the first button is edit beside the summary and save beside the
	// form.
	const button = () =>
		card.shadowRoot?.querySelector(".actions kv-button") as HTMLElement;
	await expect.poll(() => button()?.textContent).toBe(texts.edit);
	await frames();
	const hand = quickHand(button());
	hand.press();
	await expect.poll(() => button().textContent).toBe(texts.save_changes);
	// This press comes when save already stands where edit was.
	hand.press();
	await frames(3);
	// A save would have set the start of the period to the present.
	expect(server.requests.filter(({ method }) => method !== "GET")).toEqual([]);
});

/** A card over a wallet that has this limit of somebody, and takes what is sent. */
async function open(uid: number, limit: object = {}) {
	await useTexts({ user_account_limits: texts });
	// Each answer returns this same object, so what a test assigns to `wallet.user` is what the
	// card's next request gets.
	const wallet = { user: { id: uid, uid, ...limit } };
	server.requests = [];
	server.reply = ({ body, method }) => {
		// Only a PATCH changes the wallet: it merges what was sent and starts the period now. A
		// removal leaves it as it is.
		if (method === "PATCH")
			Object.assign(wallet.user, (body as typeof wallet).user, {
				selfProtectionStart: new Date().toISOString(),
			});
		return wallet;
	};
	const card = await place<UserAccountLimits>(
		`<kv-user-account-limits id="${uid}"></kv-user-account-limits>`,
	);
	await expect.poll(() => card.user).toBeTruthy();
	await frames();
	const writes = () => server.requests.filter(({ method }) => method !== "GET");
	return { card, wallet, writes };
}

test("a first limit is set once, also by a double click, and its form stays for a correction", async () => {
	await page.viewport(1440, 900);
	// Without a start there is no limit, so the form is open at once with the defaults: bets, 20,
	// 7 days. It can be saved as it stands.
	const { card, writes } = await open(1007);
	const button = () =>
		card.shadowRoot?.querySelector(".actions kv-button") as HTMLElement;
	const hand = quickHand(button());
	hand.press();
	// The first save turns `editLimits` on, which keeps the form open although the limit now runs.
	await expect.poll(() => card.isLimitActive && !card.task).toBe(true);
	await frames(3);
	hand.press();
	await frames(3);
	expect(writes()).toHaveLength(1);
	expect(button().textContent).toBe(texts.save_changes);
	// A second save turns `editLimits` off again, and the summary returns with its edit button.
	await card.save();
	await expect.poll(() => button().textContent).toBe(texts.edit);
});

test.each(["save", "removeAccountLimit"] as const)(
	"%s on an older page leaves the exclusion that a player has begun meanwhile",
	async (action) => {
		const { card, wallet, writes } = await open(1008, {
			selfProtectionType: "bets",
			selfProtectionLimit: 20,
			selfProtectionDuration: 7,
			selfProtectionStart: new Date().toISOString(),
		});
		card.editAccountLimits();
		// A start with 0 days is an exclusion. The card still holds 7 days and hasn't seen one.
		Object.assign(wallet.user, { selfProtectionDuration: 0 });
		// Both actions ask for the record before they write, find the exclusion and stop.
		await card[action]();
		expect(writes()).toEqual([]);
		expect(toast()).toBe(texts.changed);
		expect(card.isExcludedIndefinitely).toBe(true);
		// Whoever has seen it decides.
		expect(card.canSave).toBe(false);
		// The form has begun again from the exclusion, which now counts as seen, so the same
		// action goes through.
		card.enter({ selfProtectionDuration: 30 });
		await card[action]();
		expect(writes()).toHaveLength(1);
	},
);

test("an administrator's page changes the period alone, however old it is", async () => {
	// The page loads while there is no limit, so its form holds the defaults, bets and 20.
	const { card, wallet, writes } = await open(1010);
	const limit = { selfProtectionType: "loss", selfProtectionLimit: 10 };
	const selfProtectionStart = new Date().toISOString();
	Object.assign(wallet.user, {
		...limit,
		selfProtectionDuration: 7,
		selfProtectionStart,
	});
	card.enter({ selfProtectionDuration: 30 });
	await card.save();
	// Type and amount are those of the player's newer limit, loss and 10, and only the 30 days
	// come from the page.
	expect(writes()[0]?.body).toMatchObject({
		user: { ...limit, selfProtectionDuration: 30 },
	});

	// What stands there after a removal is what is saved.
	await card.removeAccountLimit();
	// The simulated server doesn't act on a removal, so the test clears the start itself. Without
	// a start the form's own values are sent, still loss and 10 from the save before.
	Object.assign(wallet.user, { selfProtectionStart: null });
	await card.save();
	expect(writes().at(-1)?.body).toMatchObject({ user: limit });
});

test("a limit whose answer got lost can be saved again, unless the player has excluded himself since", async () => {
	const { card, wallet, writes } = await open(1009);
	const { reply } = server;
	// Lets the server carry out the save and then loses the answer. `since` is what the player
	// changes in between.
	const saveInVain = async (since: object) => {
		server.reply = (request) => {
			const answer = reply(request);
			if (request.method !== "PATCH") return answer;
			Object.assign(wallet.user, since);
			return Promise.reject(new TypeError("Failed to fetch"));
		};
		await card.save();
		server.reply = reply;
		// A failed save asks for the record again without waiting for it. These frames let that
		// answer arrive.
		await frames(3);
	};
	await saveInVain({});
	await card.save();
	expect(writes()).toHaveLength(2);
	expect(toast()).toBe(texts.success);

	await saveInVain({ selfProtectionDuration: 0 });
	await card.save();
	// The third write is the one whose answer got lost. The save after it stops at the exclusion
	// and sends nothing.
	expect(writes()).toHaveLength(3);
	expect(toast()).toBe(texts.changed);
});

test("a limit that nobody is signed in for isn't told as a wrong one", async () => {
	await useTexts({ user_account_limits: texts, user: userTexts });
	// Reading works while writing is refused, so the card loads and only the save fails.
	server.reply = ({ method }) =>
		method === "GET"
			? { user: { id: 13, uid: 1006 } }
			: Response.json({ error: "user.not_logged_in" }, { status: 401 });
	const card = await place<UserAccountLimits>(
		'<kv-user-account-limits id="1006"></kv-user-account-limits>',
	);
	await expect.poll(() => card.user).toBeTruthy();
	await card.save();
	// This message stands in the `user` texts, which is why they are loaded too.
	expect(toast()).toBe(userTexts.not_logged_in);
});
