/*
 * Maps named rooms to the `chat_rooms` endpoint and lists their messages, the other side of
 * `ChatMessage.chatRoom`.
 */
import { endpoint, hasMany, model, Resource } from "../lib/model";
import type { ChatMessage } from "./chat-message";
import "./chat-message";

@model()
@endpoint("chat_rooms")
@hasMany("chatMessages")
export class ChatRoom extends Resource {
	declare chatMessages: ChatMessage[];

	declare name: string;
}

declare global {
	interface GameRecords {
		ChatRoom: ChatRoom;
	}
}
