import { resource } from "../frame/part";

/** A tournament's room, named "dashboard-" and the tournament's id. */
export interface ChatRoom {
	id: number;
	name: string;
	$whiteLabel: string;
}

declare module "../frame/records" {
	interface GameRecords {
		chatRooms: ChatRoom;
	}
}

export default resource({
	api: "game",
	name: "chatRooms",
	calls: {
		"GET :name": (call) => {
			const { chatRooms, chatMessages } = call.world.game;
			const name = call.params.name ?? "";
			const $whiteLabel = call.whiteLabel.name;
			const chatRoom =
				chatRooms.find(
					(room) => room.name === name && room.$whiteLabel === $whiteLabel,
				) ?? chatRooms.add({ name, $whiteLabel });
			return call.named({
				chatRoom,
				chatMessages: chatMessages
					.where("chatRoomId", chatRoom.id)
					.filter((message) => !message.$hidden),
				users: [],
			});
		},
	},
});
