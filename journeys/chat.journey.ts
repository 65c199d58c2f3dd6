/*
 * Lets two signed-in people talk in one tournament's chat, each in a browser page of their own.
 * Messages go out by request and have to appear on both pages, one of them is made to fail and is
 * sent again, and at last one person mutes the other for two hours. The steps build on each other:
 * the counts of messages include those sent before.
 */
import type { Page } from "@playwright/test";
import { type Control, expect, test } from "./support/journey";

const HOUR = 3_600_000;

/** Football's tournament 12, which shares the chat of its main tournament. */
const play = (control: Control) =>
	control.offer({
		sport: "football",
		startsIn: -600,
		offers: [
			{ id: 12, gameType: "five_a_side", details: { main_tournament: 812 } },
		],
		teams: ["marcus", "ada"],
	});

const chatOf = (page: Page) => page.locator("kv-chat");
const fieldOf = (page: Page) => chatOf(page).getByRole("textbox");
const said = (page: Page) => chatOf(page).getByRole("article");

test("two people in a tournament's chat, one of whom mutes the other", async ({
	page: marcus,
	control,
	expectFailure,
	openAs,
	signIn,
}) => {
	await signIn("marcus@example.com");
	await play(control);
	await marcus.goto("/dashboard/12");
	await expect(fieldOf(marcus)).toBeEnabled();
	const room = "/game/chat_rooms/dashboard-812";
	// The room is named after the main tournament 812, not after 12, and is asked for once.
	expect(await control.requests("GET", room)).toHaveLength(1);

	const ada = await openAs("ada@example.com");
	await ada.goto("/dashboard/12");
	await expect(fieldOf(ada)).toBeEnabled();
	// Both have to be in the room before anything is written, or the first message could pass the
	// second reader by.
	await expect
		.poll(control.rooms)
		.toMatchObject({ "room chat/kelvane/dashboard-812": 2 });

	await fieldOf(marcus).pressSequentially("hello ");
	await fieldOf(marcus).press("Enter");
	await expect(fieldOf(marcus)).toHaveValue("");
	await expect(said(ada)).toHaveCount(1);
	await expect(said(ada)).toContainText("hello");
	await expect(said(marcus)).toHaveCount(1);
	const messages = "/game/chat_messages";
	const [first] = await control.requests("POST", messages);
	// The space at the end is sent as it was typed.
	expect(first?.body).toMatchObject({ chatMessage: { content: "hello " } });

	expectFailure(`POST ${messages} 500`);
	await control.next({ path: messages, method: "POST", status: 500 });
	await fieldOf(marcus).fill("again");
	await fieldOf(marcus).press("Enter");
	await expect(marcus.locator("kv-notification")).toContainText(
		"Your message wasn't sent.",
	);
	// The text stays in the field after the failure, so pressing Enter again below is enough to
	// repeat it.
	await expect(fieldOf(marcus)).toHaveValue("again");
	await expect(said(marcus)).toHaveCount(1);
	await fieldOf(marcus).press("Enter");
	for (const page of [ada, marcus]) {
		await expect(said(page)).toHaveCount(2);
		await expect(said(page).last()).toContainText("again");
	}

	await said(ada).last().getByRole("button", { name: "marcus" }).click();
	const dialog = ada.locator("kv-chat-mute");
	await dialog.getByRole("spinbutton").fill("2");
	await dialog.getByRole("button", { name: "Mute", exact: true }).click();
	await expect(dialog).toHaveCount(0);
	const [mute] = await control.requests("POST", "/game/users/3/mute");
	const end = String(Reflect.get(Object(mute?.body), "muted_until"));
	expect(end).toMatch(/Z$/);
	// The end is measured from the time of the request, not from the test's clock: 2 hours are
	// 7,200,000 ms, give or take 10 seconds.
	const ahead = Date.parse(end) - Date.parse(mute?.at ?? "");
	expect(Math.abs(ahead - 2 * HOUR)).toBeLessThan(10_000);

	await marcus.reload();
	await expect(chatOf(marcus)).toContainText(
		/You can't write in the chat until .*\d\d:\d\d/,
	);
	await expect(fieldOf(marcus)).toBeDisabled();
	await expect(said(marcus)).toHaveCount(2);
});
