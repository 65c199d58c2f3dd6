import { resource } from "../frame/part";
import type { World } from "../frame/world";

/** A tournament's room, named "dashboard-" and the tournament's id. */
export interface ChatRoom {
	id: number;
	name: string;
	$whiteLabel: string;
	/** None of the crowd writes before. */
	$quietUntil?: number;
}

declare module "../frame/records" {
	interface GameRecords {
		chatRooms: ChatRoom;
	}
}

/** A brand's room of this name: it is there as soon as somebody asks for it. */
export const roomNamed = (
	{ game: { chatRooms } }: World,
	name: string,
	$whiteLabel: string,
): ChatRoom =>
	chatRooms
		.where("name", name)
		.find((room) => room.$whiteLabel === $whiteLabel) ??
	chatRooms.add({ name, $whiteLabel });

export default resource({
	api: "game",
	name: "chatRooms",
	calls: {
		"GET :name": (call) => {
			const { world, params, whiteLabel } = call;
			const chatRoom = roomNamed(world, params.name ?? "", whiteLabel.name);
			return call.named({
				chatRoom,
				chatMessages: world.game.chatMessages
					.where("chatRoomId", chatRoom.id)
					.filter((message) => !message.$hidden),
				users: [],
			});
		},
	},
});
