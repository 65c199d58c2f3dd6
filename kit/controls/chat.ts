/*
 * Builds chats and their two dialogs from records made in memory. Four users and one room are
 * created first, then the messages that refer to them, and each example receives these same
 * records. The times are reckoned back from the moment the module loads, so the talk looks recent
 * whenever the kit is opened.
 */
import { ChatMessage } from "../../kvw/source/models/chat-message";
import { ChatRoom } from "../../kvw/source/models/chat-room";
import { User } from "../../kvw/source/models/user";
import hide from "../../kvw/source/molecules/chat-message-hide/chat-message-hide";
import mute from "../../kvw/source/molecules/chat-mute/chat-mute";
import type { Chat } from "../../kvw/source/organisms/chat/chat";
import chat from "../../kvw/source/organisms/chat/chat";
import dates from "../../kvw/source/services/texts/dates";
import type { Control } from "../control";

const player = User.create({
	id: 99_101,
	uid: 99_101,
	name: "marcus",
	role: "user",
});
/**
 * The mute ends two hours after the module loads, so it is still in force when the example is
 * first looked at. The name has no spaces, which leaves a line no ordinary place to break.
 */
const muted = User.create({
	id: 99_102,
	uid: 99_102,
	name: "The_Unbelievably_Long_Named_Wanderer_of_Port_Corvenia",
	role: "user",
	mutedUntil: dates().add(2, "hours").toISOString(),
});
const admin = User.create({
	id: 99_103,
	uid: 99_103,
	name: "ada",
	role: "admin",
});
const guest = User.create({
	id: 99_104,
	uid: 99_104,
	name: "يوسف",
	role: "user",
});

const chatRoom = ChatRoom.create({ id: 99_100, name: "kit" });
/**
 * Each entry holds the minutes since it was said, the speaker and the text, from the oldest to the
 * newest.
 */
const said: [number, User, string][] = [
	[130, guest, "مرحبا بالجميع! 3-1 اليوم؟"],
	[125, player, "Good luck everyone!"],
	[45, muted, `${"W".repeat(70)} <b>not bold</b> <img src=x onerror=alert(1)>`],
	[44, admin, "Please keep it friendly.\nThanks!"],
	[2, player, "😭👨‍👩‍👧‍👦🇳🇴"],
	[
		1,
		guest,
		"Who else left him on the bench? That was never a foul, and everybody in the stadium saw it.",
	],
];
/**
 * The index keeps the ids apart: six entries give 99110 to 99115.
 */
const chatMessages = said.map(([minutes, user, content], index) =>
	ChatMessage.create({
		id: 99_110 + index,
		chatRoom,
		user,
		content,
		createdAt: dates().subtract(minutes, "minutes").toISOString(),
	}),
);

/** A chat as it stands after its loads, for which the kit has no server. */
const room = (fields: Partial<Chat>) => () =>
	Object.assign(chat(), { attached() {}, chatRoom, chatMessages, ...fields });

/**
 * The message to hide is picked by its position, so an entry put before the third one in the list
 * above changes what that dialog shows.
 */
export default {
	title: "Chat",
	examples: {
		"For a player": room({
			user: player,
			message: "See you all in the next one",
		}),
		"For somebody who is muted": room({ user: muted }),
		"For an administrator": room({ user: admin }),
		"For a guest, without messages": room({ chatMessages: [] }),
		"Mute somebody": () => mute({ user: player }),
		"Who is muted": () => mute({ user: muted }),
		"Hide a message": () => hide({ message: chatMessages[2] }),
	},
} satisfies Control;
