/*
 * Maps chat messages to the `chat_messages` endpoint, each with its text and the ids of its user
 * and room.
 */
import type { Dayjs } from "dayjs";
import {
	belongsTo,
	endpoint,
	model,
	property,
	Resource,
	utc,
} from "../lib/model";
import type { ChatRoom } from "./chat-room";
import type { User } from "./user";
import "./chat-room";

@model()
@endpoint("chat_messages")
@belongsTo("user")
@belongsTo("chatRoom")
export class ChatMessage extends Resource {
	declare user: User | undefined;
	declare chatRoom: ChatRoom | undefined;

	declare content: string;
	declare userId: number;
	declare chatRoomId: number;
	/**
	 * Passes through the `utc` converter; may be undefined, so check before formatting.
	 */
	@property(utc) accessor createdAt: Dayjs | undefined;
}

declare global {
	interface GameRecords {
		ChatMessage: ChatMessage;
	}
}
