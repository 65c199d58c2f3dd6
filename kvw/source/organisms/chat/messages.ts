/*
 * Draws the message log of a chat. `messageList` lists the values that its drawing reads and
 * passes them to `chat.drawings` with the function that draws. That function calls `rows`, which
 * puts age headings between the messages and passes each message through `chat.drawings` again,
 * with a list of its own, before `row` builds the bubble. Presses, keys and scrolling go back to
 * methods of the chat.
 */
import { memoize } from "../../lib/model";
import { $, type Child, type VNode } from "../../lib/template";
import type { ChatMessage } from "../../models/chat-message";
import dates from "../../services/texts/dates";
import type { Chat } from "./chat";

/** The name, which leads administrators to the mute dialog. */
function sender(chat: Chat, message: ChatMessage): Child {
	const { user } = message;
	if (!user) return undefined;
	// `bdi` isolates the direction of the name, so that one written from right to left can't
	// reorder the "(admin)" before it.
	const label = [
		user.role === "admin" &&
			$("span", { class: "staff" }, [`(${chat.t("admin")}) `]),
		$("bdi", {}, [user.displayName]),
	];
	if (!chat.isAdmin) return $("span", { class: "sender" }, label);
	const mute = (event: Event) => chat.userActions(event, "mute", message);
	return $(
		"button",
		{ class: "plain sender", type: "button", "(click)": mute },
		label,
	);
}

function row(chat: Chat, message: ChatMessage): VNode {
	const { content, createdAt, user } = message;
	// Without the check for a user, a message that has none would count as one's own while nobody
	// is signed in, as undefined equals undefined.
	const isOwn = Boolean(user) && user === chat.user;
	const hide = (event: Event) => chat.userActions(event, "hide", message);
	return $("article", { key: message, class: { message: true, you: isOwn } }, [
		!isOwn && $("kv-icon", { name: "ui--personal_solid_circle" }),
		$("div", { class: "bubble" }, [
			$("header", {}, [
				sender(chat, message),
				$("time", {}, [dates(Number(createdAt)).format("HH:mm")]),
			]),
			$("p", { dir: "auto" }, [content]),
		]),
		chat.isAdmin &&
			$(
				"button",
				{
					class: "plain square hide",
					type: "button",
					"aria-label": chat.t("hide"),
					"(click)": hide,
				},
				[$("kv-icon", { name: "ui--cross" })],
			),
	]);
}

const ageOf = (message: ChatMessage, now: number): string =>
	memoize("age", message, [now, dates.locale()], () => {
		// It may have been written since then.
		const time = Math.min(Number(message.createdAt), now);
		// A message stamped five seconds after `now` counts as zero seconds old, not as one from
		// the future.
		return dates(time).from(dates(now));
	});

/** The messages, with a heading wherever their age changes. */
function rows(chat: Chat, shared: readonly unknown[]): Child[] {
	// Holds the age of the message before: of three aged A, A and B, the second gets no heading
	// and the third does.
	let last = "";
	return chat.sortedMessages.slice(-chat.reach).flatMap((message) => {
		const age = ageOf(message, chat.now);
		const isNew = age !== last;
		last = age;
		const { user } = message;
		// The user can stay the same object while the name or role in it changes, so both are
		// listed beside it.
		const of = [...shared, user, user?.name, user?.role];
		return [
			isNew && $("h3", { key: age }, [age]),
			chat.drawings.of(message, of, () => row(chat, message)),
		];
	});
}

export function messageList(chat: Chat): VNode {
	const { chatMessages, chatRoom, isAdmin, now, reach, t, user } = chat;
	const shared = [isAdmin, user, t("admin"), t("hide")];
	const of = [...shared, chatMessages, chatRoom, now, reach, t("empty")];
	return chat.drawings.of(chat, [...of, dates.locale()], () => {
		// Until the room is there, an empty list doesn't mean that nobody has written, and the
		// notice stays away.
		const isEmpty = chatRoom && chatMessages.length === 0;
		const log = {
			class: "log",
			role: "log",
			"aria-live": chat.hasNews ? "polite" : "off",
			tabindex: 0,
			"(scroll)": () => chat.readBack(),
			"(keydown)": (event: KeyboardEvent) => chat.onListKey(event),
		};
		return $("div", log, [
			isEmpty
				? $("div", { key: "empty", class: "empty" }, [
						$("kv-icon", { name: "ui--chat" }),
						$("p", {}, [t("empty")]),
					])
				: $("div", { key: "messages" }, rows(chat, shared)),
		]);
	});
}
