import { $, type Child, type VNode } from "../../lib/template";
import type { ChatMessage } from "../../models/chat-message";
import dates from "../../services/dates";
import type { Chat } from "./chat";

/** The name, which leads administrators to the mute dialog. */
function sender(chat: Chat, message: ChatMessage): Child {
	const { user } = message;
	if (!user) return undefined;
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
					class: "plain hide",
					type: "button",
					"aria-label": chat.t("hide"),
					"(click)": hide,
				},
				[$("kv-icon", { name: "ui--cross" })],
			),
	]);
}

/** The messages, with a heading wherever their age changes. */
function rows(chat: Chat): Child[] {
	let last = "";
	return chat.sortedMessages.map((message) => {
		// By the server's clock it may have been written a moment from now.
		const time = Math.min(Number(message.createdAt), chat.now);
		const age = dates(time).from(dates(chat.now));
		const isNew = age !== last;
		last = age;
		return [isNew && $("h3", { key: age }, [age]), row(chat, message)];
	});
}

interface Drawing {
	/** All that the list depends on. */
	of: readonly unknown[];
	list: VNode;
}

/** What each chat has drawn last: as long as nothing in it has changed, a typed letter costs nothing. */
const drawings = new WeakMap<Chat, Drawing>();

export function messageList(chat: Chat): VNode {
	const { chatMessages, chatRoom, isAdmin, now, t, user } = chat;
	const texts = [t("admin"), t("empty"), t("hide"), dates.locale()];
	const of = [chatMessages, chatRoom, isAdmin, now, user, ...texts];
	const last = drawings.get(chat);
	if (last?.of.every((value, index) => value === of[index])) return last.list;

	const isEmpty = chatRoom && chatMessages.length === 0;
	const list = $("div", { class: "log", role: "log", tabindex: 0 }, [
		isEmpty
			? $("div", { key: "empty", class: "empty" }, [
					$("kv-icon", { name: "ui--chat" }),
					$("p", {}, [t("empty")]),
				])
			: $("div", { key: "messages" }, rows(chat)),
	]);
	drawings.set(chat, { of, list });
	return list;
}
