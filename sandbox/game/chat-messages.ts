import { resource } from "../frame/part";
import { refuse } from "../frame/refusal";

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

export default resource({
	api: "game",
	name: "chatMessages",
	calls: {
		POST: (call) => {
			const user = call.signedIn();
			const { world } = call;
			const sent = (call.body.chatMessage ?? {}) as Partial<ChatMessage>;
			const content = String(sent.content ?? "");
			if (!content.trim() || content.length > LONGEST)
				refuse("chat_message.length");
			if (Date.parse(user.mutedUntil ?? "") > world.clock.now()) {
				refuse("user.muted", {}, 403);
			}
			const room = world.game.chatRooms.need(sent.chatRoomId);
			const chatMessage = world.game.chatMessages.add({
				content,
				createdAt: world.clock.time(),
				userId: user.id,
				chatRoomId: room.id,
			});
			const { id, uid, name, role } = user;
			world.toRoom(`chat/${room.$whiteLabel}/${room.name}`, "chatMessage", {
				chatMessage,
				users: [{ id, uid, name, role }],
			});
			return { chatMessage };
		},
		"POST :id/hide": (call) => {
			call.only("admin");
			call.world.game.chatMessages.need(call.id).$hidden = true;
		},
	},
});
