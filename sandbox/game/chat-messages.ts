/*
 * Stores chat messages and sends each new one to its room. Posting checks the sender and the text
 * before `say`, which checks nothing itself. Hiding only marks the row, which the room's listing
 * then leaves out.
 */
import { resource } from "../frame/part";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import type { ChatRoom } from "./chat-rooms";

export interface ChatMessage {
	id: number;
	content: string;
	createdAt: string;
	userId: number;
	chatRoomId: number;
	$hidden?: boolean;
}

declare module "../frame/records" {
	interface GameRecords {
		chatMessages: ChatMessage;
	}
}

const LONGEST = 140;

/** Writes something into a room, whose members hear it at once. */
export function say(
	world: World,
	room: ChatRoom,
	{ id, uid, name, role }: Row<"game", "users">,
	content: string,
): ChatMessage {
	const chatMessage = world.game.chatMessages.add({
		content,
		createdAt: world.clock.time(),
		userId: id,
		chatRoomId: room.id,
	});
	// The brand is part of the channel because rooms of different brands can share a name.
	world.toRoom(`chat/${room.$whiteLabel}/${room.name}`, "chatMessage", {
		chatMessage,
		users: [{ id, uid, name, role }],
	});
	return chatMessage;
}

export default resource({
	api: "game",
	name: "chatMessages",
	calls: {
		POST: (call) => {
			const user = call.signedIn();
			const { world } = call;
			const sent = (call.body.chatMessage ?? {}) as Partial<ChatMessage>;
			const content = String(sent.content ?? "");
			// Spaces count towards the length though they can't stand alone: 140 characters pass,
			// 141 don't.
			if (!content.trim() || content.length > LONGEST) {
				refuse("chat_message.length");
			}
			// Without a mute the date parses to NaN, which compares as false, so the user may
			// write.
			if (Date.parse(user.mutedUntil ?? "") > world.clock.now()) {
				refuse("user.muted", {}, 403);
			}
			const room = world.game.chatRooms.need(sent.chatRoomId);
			return { chatMessage: say(world, room, user, content) };
		},
		"POST :id/hide": (call) => {
			call.only("admin");
			call.world.game.chatMessages.need(call.id).$hidden = true;
		},
	},
});
