/*
 * Puts a chat on a page and checks what people see, what is sent and where the scrolling and the
 * focus end up. A stubbed server answers from `me`, `rooms` and `answer`, which are set back
 * before each test and changed by the tests to play a mute, a refusal or a late reply. `open`
 * waits until the room has been loaded; from there messages come in through the field or, as live
 * news, through `onChatMessage`. Several tests replace `server.reply` only after `open`, since the
 * first load has to succeed.
 */
import "../../lib/model/testing";
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import chatTexts from "../../../../sandbox/texts/en/chat.json";
import failure from "../../../../sandbox/texts/en/failure.json";
import { type Sent, server } from "../../lib/model/testing";
import {
	expectAccessible,
	frames,
	isInView,
	place,
	typeAtOnce,
	useTexts,
} from "../../lib/testing";
import { User } from "../../models";
import type { ChatMessage } from "../../models/chat-message";
import emitter from "../../services/emitter";
import type { Chat } from "./chat";
import "./chat";

const MINUTE = 60_000;
const ago = (minutes: number) =>
	new Date(Date.now() - minutes * MINUTE).toISOString();

const marcus = {
	id: 3,
	uid: 103,
	name: "marcus",
	role: "user",
	mutedUntil: null,
};
const ada = { id: 9, uid: 109, name: "ada", role: "admin" };

/** What the services know. */
let me: object | undefined;
/**
 * Messages by the name of their room. The position of a name gives the room its id, so "one" is 1
 * and "two" is 2.
 */
let rooms: Record<string, object[]>;
/**
 * It is not set back between tests, so no message gets the id of an earlier one.
 */
let ids = 100;

/**
 * A message of marcus in room 1, sent so many minutes ago. `fields` come last and so replace the
 * defaults, as `chatRoomId: 2` does for the other room.
 */
const message = (content: string, minutes = 0, fields: object = {}) => ({
	id: ids++,
	content,
	createdAt: ago(minutes),
	userId: marcus.id,
	chatRoomId: 1,
	...fields,
});

/** The answer to a message that is sent; each test may hold it back. */
let answer: (sent: object) => object | Promise<object>;
const posts = () =>
	server.requests
		.filter(({ method, url }) => method === "POST" && url.includes("chat"))
		.map(({ body }) => (body as { chatMessage: ChatMessage }).chatMessage);

/**
 * Plays the server: first the viewer, then sent messages, then a room by its name. Requests for
 * icons stay open for good, and whatever else is asked gets an empty object.
 */
const reply = ({ body, method, url }: Sent) => {
	if (url.includes("users/@me")) return { user: me };
	if (url.endsWith("chat_messages") && method === "POST")
		return answer((body as { chatMessage: object }).chatMessage);
	const room = /chat_rooms\/([^?]*)/.exec(url)?.[1];
	if (!room) return url.includes("icons") ? new Promise<object>(() => {}) : {};
	const names = Object.keys(rooms);
	// A guest has no user of his own, so marcus stands in as the sender whom the messages refer
	// to.
	return {
		chatRoom: { id: names.indexOf(room) + 1, name: room },
		chatMessages: rooms[room],
		users: [me ?? marcus, ada],
	};
};

beforeAll(() => useTexts({ chat: chatTexts, failure }));
// Without clearing the cache of users, a chat could get the viewer of the test before.
beforeEach(() => {
	page.viewport(1280, 800);
	User.clearHTTPCache();
	server.requests = [];
	server.reply = reply;
	me = marcus;
	rooms = { one: [], two: [] };
	answer = (sent) => ({ chatMessage: { ...sent, id: ids++ } });
});

/**
 * Places a chat and waits for its room. The viewer is loaded separately and isn't waited for here.
 * `said` gives the texts of the messages as they are drawn.
 */
async function open(attributes = 'room="one"') {
	const chat = await place<Chat>(`<kv-chat ${attributes}></kv-chat>`);
	await vi.waitFor(() => expect(chat.chatRoom).toBeDefined());
	await frames();
	const root = chat.shadowRoot as ShadowRoot;
	const all = (selector: string) =>
		[...root.querySelectorAll<HTMLElement>(selector)].map(
			({ textContent }) => textContent,
		);
	const field = root.querySelector("textarea") as HTMLTextAreaElement;
	return { chat, root, field, all, said: () => all(".bubble p") };
}

test("messages stand in order, with a heading wherever their age changes", async () => {
	// They come newest first, to show that the chat sorts them. Those of 70 and 65 minutes share
	// "an hour ago", so only the one of 10 minutes begins another heading.
	rooms.one = [
		message("<b>new</b>\nline", 10, { userId: ada.id }),
		message("older", 65),
		message("oldest", 70),
	];
	const { all, chat, root } = await open();
	expect(all("h3, .bubble p")).toEqual([
		"an hour ago",
		"oldest",
		"older",
		"10 minutes ago",
		"<b>new</b>\nline",
	]);
	expect(all(".sender")).toEqual(["marcus", "marcus", "(Admin) ada"]);
	// Marcus is the viewer and wrote two of the three. As he is no administrator, nothing to hide
	// a message is drawn, and senders are no buttons.
	expect(root.querySelectorAll(".you")).toHaveLength(2);
	expect(root.querySelector(".hide, button.sender")).toBeNull();
	await expectAccessible(chat);
});

test("Enter sends the text as typed, Shift with Enter begins a line, blanks stay", async () => {
	const { field, said } = await open();
	// Blanks alone can't be sent, but they stay in the field and are the beginning of the text
	// that is sent below.
	await userEvent.type(field, "  ");
	await userEvent.keyboard("{Enter}");
	expect(posts()).toEqual([]);
	await userEvent.type(field, "a{Shift>}{Enter}{/Shift}b ");
	// An input method reports the Enter that accepts a word with the code 229. `onKey` goes by the
	// code, so this one must not send, although its `key` says "Enter".
	field.dispatchEvent(
		new KeyboardEvent("keydown", { keyCode: 229, bubbles: true, key: "Enter" }),
	);
	expect(posts()).toEqual([]);
	await userEvent.keyboard("{Enter}");
	await vi.waitFor(() => expect(said()).toEqual(["  a\nb "]));
	expect(field.value).toBe("");
	expect(posts()).toMatchObject([
		{ content: "  a\nb ", userId: marcus.id, chatRoomId: 1 },
	]);
	// The field takes 140 characters, so the last of the 141 is dropped.
	await userEvent.type(field, "x".repeat(141));
	expect(field.value).toHaveLength(140);
});

test("one's own message stands there once, whatever comes first", async () => {
	const { chat, field, said } = await open();
	// One function for each message on its way, in the order of sending. Calling it lets the
	// server answer.
	const answers: ((last: object) => void)[] = [];
	answer = () => new Promise((resolve) => answers.push(resolve));
	await userEvent.type(field, "same{Enter}same{Enter}");
	await vi.waitFor(() => expect(answers).toHaveLength(2));
	const [first, second] = [message("same"), message("same")];
	const counts = [];
	// The live copy of the second message comes before any answer. While something is on its way,
	// a message by the viewer may be its echo and is only noted, so two are drawn after each step,
	// never three.
	for (const step of [
		() => chat.onChatMessage({ chatMessage: { ...second } }),
		() => answers[0]?.({ chatMessage: first }),
		() => chat.onChatMessage({ chatMessage: { ...first } }),
		() => answers[1]?.({ chatMessage: second }),
	]) {
		step();
		await frames(4);
		counts.push(said().length);
	}
	expect(counts).toEqual([2, 2, 2, 2]);
	expect(chat.chatMessages.map(({ id }) => id)).toEqual([first.id, second.id]);
});

test("a message that was refused goes back into the field; a lost answer is no refusal", async () => {
	const { chat, field, said } = await open();
	// Nothing gets through for a while.
	server.reply = (sent) =>
		sent.url.includes("users/@me")
			? Response.json({}, { status: 500 })
			: reply(sent);
	// Each message that is sent puts its own refusal here, so `refuse` belongs to the latest one.
	let refuse = () => {};
	answer = () =>
		new Promise((resolve) => {
			refuse = () => resolve(Response.json({}, { status: 500 }));
		});
	await userEvent.type(field, "first{Enter}");
	await vi.waitFor(() => expect(posts()).toHaveLength(1));
	// This is typed while the first message is still on its way. The refused text is then put
	// above it, with a line break between them.
	await userEvent.type(field, "next");
	refuse();
	await vi.waitFor(() => expect(field.value).toBe("first\nnext"));
	expect(said()).toEqual([]);
	const toast = () => document.querySelector("kv-notification");
	await vi.waitFor(() =>
		expect(toast()?.textContent).toContain("Your message wasn't sent."),
	);
	toast()?.remove();

	await userEvent.clear(field);
	await userEvent.type(field, "second{Enter}");
	await vi.waitFor(() => expect(posts()).toHaveLength(2));
	// The live copy arrives before the refusal. `sendMessage` finds a message with the same sender
	// and text that it had not heard before, and takes it as the stored one: the text doesn't come
	// back and no notice appears.
	chat.onChatMessage({ chatMessage: message("second") });
	refuse();
	// Nothing is expected to happen, so there is no change to wait for, only some frames to let
	// pass.
	await frames(6);
	expect(said()).toEqual(["second"]);
	expect(field.value).toBe("");
	expect(toast()).toBeNull();
});

test("a text that comes back is the same message when it is sent again, a new one is another", async () => {
	const { field, said } = await open();
	// The `uuid` stands beside the message in the body, not within it, so `posts` doesn't give it.
	const uuids = () =>
		server.requests
			.filter(({ method, url }) => method === "POST" && url.includes("chat"))
			.map(({ body }) => (body as { uuid: string }).uuid);
	// This is how `fetch` fails when no answer arrives. The notice then says that the answer is
	// missing, not that the message was refused.
	answer = () => Promise.reject(new TypeError("Failed to fetch"));
	await userEvent.type(field, "same{Enter}");
	await vi.waitFor(() => expect(field.value).toBe("same"));
	expect(document.querySelector("kv-notification")?.textContent).toBe(
		chatTexts.unanswered,
	);
	// On phones it would lie over "Send".
	await userEvent.type(field, "!{Backspace}");
	// The typed sign took the notice away. Since it was deleted again, the text is still the one
	// that came back, and keeps its `uuid`.
	expect(document.querySelector("kv-notification")).toBeNull();
	answer = (sent) => ({ chatMessage: { ...sent, id: ids++ } });
	await userEvent.keyboard("{Enter}");
	await vi.waitFor(() => expect(said()).toEqual(["same"]));
	await userEvent.type(field, "same{Enter}");
	await vi.waitFor(() => expect(said()).toEqual(["same", "same"]));
	expect(document.querySelector("kv-notification")).toBeNull();
	// The second request repeats the first one's `uuid`. Sending forgets it, so the same words
	// typed once more get a new one.
	const [first, again, next] = uuids();
	expect(first).toEqual(expect.any(String));
	expect(again).toBe(first);
	expect(next).not.toBe(first);
});

test("a text that was pasted and sent at once leaves the field", async () => {
	const { chat, field } = await open();
	// There is no wait between the text and the sending, so nothing is drawn in between. A drawing
	// would see an empty text before and after, and leave the field as it is.
	typeAtOnce(field, "pasted");
	chat.sendMessage();
	await frames(3);
	expect(field.value).toBe("");
	expect(posts()).toMatchObject([{ content: "pasted" }]);
});

test("another room is empty at once, and takes nothing before it is known", async () => {
	rooms.one = [message("old")];
	const { chat, field, said } = await open();
	expect(said()).toEqual(["old"]);
	let arrive = () => {};
	// Only the answer for room two is held back, until `arrive` is called.
	server.reply = (sent) =>
		sent.url.includes("chat_rooms/two")
			? new Promise((resolve) => {
					arrive = () => resolve(reply(sent));
				})
			: reply(sent);
	chat.room = "two";
	await frames(3);
	expect(said()).toEqual([]);
	// While the room is unknown `canSend` is false: Enter sends nothing and the text stays.
	await userEvent.type(field, "hi{Enter}");
	expect(posts()).toEqual([]);
	// Both are noted while the room is unknown. Once the answer names it, only the message with
	// room 2 is merged into the list.
	chat.onChatMessage({ chatMessage: message("elsewhere") });
	chat.onChatMessage({ chatMessage: message("early", 0, { chatRoomId: 2 }) });
	arrive();
	await vi.waitFor(() => expect(said()).toEqual(["early"]));
	expect(field.value).toBe("hi");
	// The change keeps "hi" as the draft of room two, and room one shows its own, which is empty.
	chat.room = "one";
	await frames(3);
	expect(field.value).toBe("");
	chat.room = "two";
	await vi.waitFor(() => expect(field.value).toBe("hi"));

	// The server's list replaces what was drawn. "early" isn't in it and so disappears when the
	// room is loaded again.
	rooms.two = [message("missed", 0, { chatRoomId: 2 })];
	server.reply = reply;
	emitter.emit("socket:reload");
	await vi.waitFor(() => expect(said()).toEqual(["missed"]));
});

test("a refused message waits in its own room", async () => {
	const { chat, field } = await open();
	let refuse = () => {};
	answer = () =>
		new Promise((resolve) => {
			refuse = () => resolve(Response.json({}, { status: 500 }));
		});
	await userEvent.type(field, "for one{Enter}");
	await vi.waitFor(() => expect(posts()).toHaveLength(1));
	// The message is still on its way when the room changes. Its text must become a draft of room
	// one, not land in the field of room two.
	chat.room = "two";
	await frames(3);
	refuse();
	const toast = () => document.querySelector("kv-notification");
	await vi.waitFor(() => expect(toast()).toBeTruthy());
	toast()?.remove();
	expect(field.value).toBe("");
	chat.room = "one";
	await vi.waitFor(() => expect(field.value).toBe("for one"));
});

test("who reads older messages stays there until he writes himself", async () => {
	rooms.one = Array.from({ length: 40 }, (_, index) =>
		message(`message ${index}`, 100 - index),
	);
	const { chat, field, root } = await open();
	const log = root.querySelector(".log") as HTMLElement;
	const hear = async (content: string) => {
		chat.onChatMessage({
			chatMessage: message(content, 0, { userId: ada.id }),
		});
		await frames(3);
	};
	await hear("at the end");
	// The list counts from its end: 0 is the latest message, and older ones lie at negative
	// positions.
	expect(log.scrollTop).toBe(0);

	// One place in the middle, and one beyond the start, which the browser limits to the oldest
	// message drawn.
	for (const top of [-600, -100_000]) {
		log.scrollTo(0, top);
		// The first row that begins below the upper edge of the list serves as a mark. It may move
		// by less than 2 pixels when a message of three lines comes in below.
		const read = [...root.querySelectorAll(".message")].find(
			(row) => row.getBoundingClientRect().top > log.offsetTop,
		) as Element;
		const before = read.getBoundingClientRect().top;
		await hear("of\nseveral\nlines");
		const moved = read.getBoundingClientRect().top - before;
		expect(Math.abs(moved)).toBeLessThan(2);
	}
	await userEvent.type(field, "mine{Enter}");
	await frames(3);
	expect(log.scrollTop).toBe(0);
});

test("of a long chat the latest messages are drawn, and more for who reads back", async () => {
	rooms.one = Array.from({ length: 250 }, (_, index) =>
		message(`message ${index}`, 250 - index),
	);
	const { chat, root, said } = await open();
	const log = root.querySelector(".log") as HTMLElement;
	expect(said()).toHaveLength(100);
	expect(said().at(-1)).toBe("message 249");
	// Each arrival at the start draws 100 more. The second time only 50 are left, hence 250.
	for (const count of [200, 250]) {
		log.scrollTo(0, -100_000);
		await vi.waitFor(() => expect(said()).toHaveLength(count));
	}
	// Older messages are no news, so screen readers aren't told of them. The next message by
	// somebody else turns this on.
	expect(log.ariaLive).toBe("off");
	const hear = (content: string) =>
		chat.onChatMessage({
			chatMessage: message(content, 0, { userId: ada.id }),
		});
	hear("news");
	// Who reads back keeps all that is drawn: the reach grows with the list, from 250 rows to 251.
	await vi.waitFor(() => expect(said()).toHaveLength(251));
	expect(log.ariaLive).toBe("polite");
	// Back at the end with a reach of more than 200, the next message cuts the drawn rows down to
	// the latest 100.
	log.scrollTo(0, 0);
	hear("more");
	await vi.waitFor(() => expect(said()).toHaveLength(100));
	expect(said().at(-1)).toBe("more");

	// At the end a new one moves none of the others.
	const moved: Node[] = [];
	// Collects the rows that are taken out or moved. The reach grows from 100 to 101 with the new
	// message, so no old row has to go.
	new MutationObserver((changes) =>
		moved.push(...changes.flatMap(({ removedNodes }) => [...removedNodes])),
	).observe(log, { childList: true, subtree: true });
	hear("last");
	await vi.waitFor(() => expect(said().at(-1)).toBe("last"));
	expect(moved).toEqual([]);

	log.focus();
	// The browser alone would stop at the oldest drawn row. `onListKey` draws the whole list first
	// and then scrolls.
	await userEvent.keyboard("{Home}");
	await vi.waitFor(() => expect(said()[0]).toBe("message 0"));
	expect(isInView(root.querySelector(".message") as Element)).toBe(true);
});

test('a press on "Send" leaves the focus in the field, the second one, too', async () => {
	const { field, root, said } = await open();
	await userEvent.type(field, "hi");
	const send = root.querySelector(".writing kv-button") as HTMLElement;
	// `force` presses without waiting for the button to be enabled. The first press has emptied
	// the field, so the second finds nothing to send but must not take the focus either.
	await userEvent.dblClick(send, { force: true });
	await vi.waitFor(() => expect(said()).toEqual(["hi"]));
	await userEvent.click(send, { force: true });
	expect(root.activeElement).toBe(field);
	expect(posts()).toHaveLength(1);
});

test("what was hidden goes when the page is shown again", async () => {
	rooms.one = [message("rude", 2), message("kind", 1)];
	const { said } = await open();
	expect(said()).toEqual(["rude", "kind"]);
	// The message goes at the server only, without live news. The chat finds out by loading the
	// room again once the page is visible.
	rooms.one.shift();
	document.dispatchEvent(new Event("visibilitychange"));
	await vi.waitFor(() => expect(said()).toEqual(["kind"]));
});

test("a chat that could not be loaded says so, and lives after another try", async () => {
	server.reply = () => Response.json({ error: "down" }, { status: 500 });
	// `open` can't be used here, as it waits for a room that doesn't arrive.
	const chat = await place<Chat>('<kv-chat room="one"></kv-chat>');
	const find = (selector: string) =>
		chat.shadowRoot?.querySelector<HTMLElement>(selector);
	// The viewer and the room are loaded separately, and both have failed.
	await vi.waitFor(() => expect(chat.failed.size).toBe(2));
	await frames();
	server.reply = reply;
	rooms.one = [message("back", 1)];
	find(".failure kv-button")?.click();
	await vi.waitFor(() => expect(find(".bubble p")?.textContent).toBe("back"));
	expect(find(".failure")).toBeNull();
	// Sending needs the viewer as well as the room, so a post shows that both were loaded again.
	await userEvent.type(find("textarea") as HTMLElement, "hi{Enter}");
	await vi.waitFor(() => expect(posts()).toHaveLength(1));
});

test("a message of many lines leaves room for others", async () => {
	rooms.one = [message("before", 2), message("\n".repeat(130), 1)];
	const { root } = await open();
	const log = root.querySelector(".log") as HTMLElement;
	// The 130 line breaks must not stretch the bubble without limit: the list stays below twice
	// its visible height, and the message before is still in view.
	expect(log.scrollHeight).toBeLessThan(2 * log.clientHeight);
	expect(isInView(root.querySelector(".bubble") as Element)).toBe(true);
});

test("who is muted reads until when; guests can't write either", async () => {
	const dates = (await open()).chat.dates;
	const tonight = dates().endOf("day");
	// A mute that ends today is told by the time alone, a later one with its date.
	for (const [end, text] of [
		[tonight, "23:59"],
		[tonight.add(3, "days"), tonight.add(3, "days").format("lll")],
	] as const) {
		me = { ...marcus, mutedUntil: end.toISOString() };
		// Otherwise the chat could get the viewer as he was before this mute.
		User.clearHTTPCache();
		const { all, field } = await open();
		expect(all(".muted")).toEqual([
			`You can't write in the chat until ${text}`,
		]);
		expect(field.disabled).toBe(true);
	}

	// Somebody has lifted the mute while he was elsewhere.
	me = marcus;
	// The cache is left alone on purpose, so the chat may start with the muted viewer of before.
	// It then asks the server again and unlocks the field.
	const { field } = await open();
	await vi.waitFor(() => expect(field.disabled).toBe(false));

	User.clearHTTPCache();
	// A guest can't write, but he isn't told of a mute.
	me = undefined;
	const guest = await open();
	expect(guest.field.disabled).toBe(true);
	expect(guest.all(".muted")).toEqual([]);
});

test("administrators mute a sender and hide a message", async () => {
	me = ada;
	rooms.one = [message("rude", 5), message("kind", 5)];
	const { root, said } = await open();
	const press = (at: ParentNode | null | undefined, selector: string) =>
		at?.querySelector<HTMLElement>(selector)?.click();
	// The inside of a dialog's content, or undefined once the dialog is gone.
	const body = (tag: string) => document.querySelector(tag)?.shadowRoot;

	press(root, ".sender");
	await frames(4);
	const apply = body("kv-chat-mute")?.querySelector("kv-button");
	expect(apply?.disabled).toBe(true);
	const hours = body("kv-chat-mute")?.querySelector("input");
	await userEvent.type(hours as HTMLElement, "2");
	await frames();
	apply?.click();
	await vi.waitFor(() => expect(body("kv-chat-mute")).toBeUndefined());
	const muted = server.requests.find(({ url }) => url.endsWith("users/3/mute"));
	// The field is read by its name as it is sent, since the type of the body doesn't tell of it.
	const muted_until = String(Reflect.get(muted?.body ?? {}, "muted_until"));
	expect(muted_until).toMatch(/^\d{4}-.*\.\d{3}Z$/);
	const ahead = Date.parse(muted_until) - Date.now();
	// Two hours are 120 minutes. Rounding absorbs the moments since the press.
	expect(Math.round(ahead / MINUTE)).toBe(120);

	press(root, ".hide");
	await frames(4);
	press(body("kv-chat-message-hide"), "kv-button[danger]");
	// The message leaves the list once it is hidden, although `rooms.one` still has it.
	await vi.waitFor(() => expect(said()).toEqual(["kind"]));
	// It frees the page's scrolling.
	await vi.waitFor(() => expect(document.querySelector("kv-modal")).toBeNull());
});

test("the tab shows while the chat lies far below", async () => {
	const { chat } = await open('room="one" minimized');
	// A block of 3000 pixels above pushes the chat far below the window.
	chat.before(Object.assign(document.createElement("div"), { id: "above" }));
	const above = document.querySelector<HTMLElement>("#above");
	if (above) above.style.height = "3000px";
	const tab = () => chat.shadowRoot?.querySelector<HTMLElement>(".tab");
	expect(tab()).toBeTruthy();
	tab()?.click();
	await vi.waitFor(() => expect(tab()).toBeNull());
	// The pressed tab disappears, so the focus must have moved into the chat.
	expect(chat.shadowRoot?.activeElement?.className).toContain("room");
	const { bottom, top } = chat.getBoundingClientRect();
	expect([top >= 0, bottom <= innerHeight]).toEqual([true, true]);
	scrollTo(0, 0);
	await vi.waitFor(() => expect(tab()).toBeTruthy());
	await page.viewport(420, 800);
	// In a narrow window the tab is still in the tree but takes up no height.
	expect(tab()?.offsetHeight).toBe(0);
});

test("a phone's keyboard leaves the field in sight", async () => {
	await page.viewport(390, 800);
	const { chat, field, root } = await open();
	// The margins give the page room to scroll.
	chat.style.margin = "300px 0";
	field.focus();
	// The lower window stands for an open keyboard. The button beside the field must stay in
	// sight, too, as the whole writing area is scrolled.
	await page.viewport(390, 450);
	const button = root.querySelector(".writing kv-button");
	await vi.waitFor(() => expect(isInView(button as Element)).toBe(true));
});

test("neither a typed letter nor a new message redraws the other 1,000", async () => {
	rooms.one = Array.from({ length: 1000 }, (_, index) =>
		message(`message ${index}`, index),
	);
	const { chat, field, root } = await open();
	const log = root.querySelector(".log") as HTMLElement;
	const changes: MutationRecord[] = [];
	const observer = new MutationObserver((all) => changes.push(...all));
	observer.observe(log, {
		attributes: true,
		characterData: true,
		childList: true,
		subtree: true,
	});
	// Whoever draws a message reads what it says.
	const reads = vi.fn();
	// Each listed message gets a `content` that counts its readings. A redraw that leaves the page
	// unchanged would escape the observer, but not this.
	for (const listed of chat.chatMessages) {
		const { content } = listed;
		Object.defineProperty(listed, "content", {
			get: () => {
				reads();
				return content;
			},
		});
	}
	await userEvent.type(field, "hello");
	await frames();
	expect(chat.message).toBe("hello");
	expect(changes).toEqual([]);
	expect(reads).not.toHaveBeenCalled();
	// The new message has no such counter, so any reading counted now would come from an old one
	// drawn again.
	chat.onChatMessage({ chatMessage: message("news", 0, { userId: ada.id }) });
	await vi.waitFor(() => expect(changes).not.toEqual([]));
	expect(reads).not.toHaveBeenCalled();
	observer.disconnect();
});
