import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Drawings } from "../../lib/drawings";
import { type Answer, type Params, utc } from "../../lib/model";
import { ChatMessage } from "../../models/chat-message";
import { ChatRoom } from "../../models/chat-room";
import type { User } from "../../models/user";
import { config } from "../../services/config";
import { Rooms } from "../../services/live/rooms";
import webSocket from "../../services/live/web-socket";
import { loadAfresh } from "../../services/loading/lists";
import { loadViewer } from "../../services/loading/viewer";
import { complete, isUnanswered } from "../../services/network/request";
import { serverNow } from "../../services/network/server-time";
import { modal } from "../../services/overlays/modal";
import { A_WHILE, failureText, notify } from "../../services/overlays/notify";
import { type Translate, Translation } from "../../services/texts/translation";
import uuid from "../../services/uuid";
import "../../atoms/button/button";
import "../../atoms/form-control/form-control";
import "../../atoms/icons/icons";
import chatMessageHide from "../../molecules/chat-message-hide/chat-message-hide";
import chatMute from "../../molecules/chat-mute/chat-mute";
import { isAtEnd, isNearStart, keepPlace } from "./place";
import template from "./template";

/** How often the messages' ages are told anew, and the end of a mute is noticed. */
const TICK = 30_000;

/** So many messages are drawn at first, and as many again for who reads back: thousands would slow the page down. */
const REACH = 100;

/**
 * A chat room: its messages, live, and a field to write one. Administrators mute senders and hide
 * messages here.
 *
 * Custom properties: `--chat-mininized-display: none` hides the tab that leads to a chat further down.
 *
 * @attr {String} room the room's name
 * @attr {String} message what is being typed
 * @attr {Boolean} minimized the chat lies far below what the window shows: a tab leads there
 */
@Component("kv")
@Template(template)
@Translation("chat")
@Attribute("room", String)
@Attribute("message", String)
@Attribute("minimized", Boolean)
export class Chat extends ComponentElement {
	declare t: Translate;
	declare room: string | undefined;
	declare message: string | undefined;
	declare minimized: boolean;

	chatMessages: readonly ChatMessage[] = [];
	chatRoom: ChatRoom | undefined;
	user: User | undefined;
	/** What could not be loaded: without it nobody can write. */
	readonly failed = new Set<"user" | "room">();
	/** How many of the latest messages are drawn. */
	reach = REACH;
	#listed = 0;
	/** The list as it was drawn last, and the rows in it. */
	drawings = new Drawings();
	/** Whether others have said something that those who hear the page should know: ages and older messages are no news. */
	hasNews = false;
	/** The moment from which the messages' ages count. */
	now = serverNow();

	readonly #socketRoom = new Rooms();
	/** What was said in any room since this one was asked for: the answer may be older. */
	#heard: ChatMessage[] = [];
	/** One's own messages that the server has not confirmed. */
	readonly #sending = new Set<ChatMessage>();
	/** What was typed in other rooms, and not sent. */
	readonly #drafts = new Map<string, string>();
	/**
	 * What has come back into each room's field. The answer alone may have been lost: by the `uuid` the
	 * server knows that the same text, sent again, is the same message.
	 */
	readonly #returned = new Map<string, { content: string; uuid: string }>();
	/** Says why a text has come back. On phones it lies over "Send". */
	#notice: HTMLElement | undefined;

	get isAdmin(): boolean {
		return this.user?.role === "admin";
	}

	get isMuted(): boolean {
		const { user } = this;
		if (!user) return true;
		return Number(utc(user.mutedUntil) ?? 0) > serverNow();
	}

	get canSend(): boolean {
		return Boolean(this.chatRoom && !this.isMuted && this.message?.trim());
	}

	get sortedMessages(): ChatMessage[] {
		return this.chatMessages.toSorted(
			(a, b) => Number(a.createdAt) - Number(b.createdAt),
		);
	}

	override attached() {
		this.message = "";
		this.#drafts.clear();
		this.#returned.clear();
		const timer = setInterval(() => {
			this.now = serverNow();
			this.show(this.chatMessages);
			this.#askForMute();
		}, TICK);
		this.listen(webSocket, "chatMessage", (news) => this.onChatMessage(news))
			// Browsers tell of it once a frame at most.
			.listen(document, "scroll", () => this.onScroll(), { passive: true })
			.listen(window, "resize", () => this.onResize())
			.listen(document, "visibilitychange", () => {
				// No live message tells of what was hidden.
				if (!document.hidden) this.loadRoom();
			})
			.whileAttached(() => clearInterval(timer))
			.whileAttached(() => this.#socketRoom.leave());
		loadAfresh(this, () => {
			this.loadUser();
			this.loadRoom();
		});
	}

	roomChange(room?: string | null, lastRoom?: string | null) {
		if (lastRoom) this.#drafts.set(lastRoom, this.message ?? "");
		this.#write(this.#drafts.get(room ?? "") ?? "");
		this.chatRoom = undefined;
		this.failed.delete("room");
		this.#log?.scrollTo(0, 0);
		this.drawings = new Drawings();
		this.show([]);
		if (this.isConnected) this.loadRoom();
	}

	protected async loadUser(parameters: Params = {}) {
		const load = loadViewer(parameters);
		const answer = await this.#answer("user", load);
		if (!answer) return;
		this.user = answer.user;
		this.render();
		// The answer may be that of an earlier visit.
		if (!parameters.$reload) this.#askForMute();
	}

	/** No live message tells of a mute that was lifted. */
	#askForMute() {
		if (this.user && this.isMuted) this.loadUser({ $reload: true });
	}

	/** The answer of a load. A failure is told when there is nothing from before. */
	async #answer(name: "user" | "room", load?: Promise<Answer>) {
		try {
			const answer = await this.latest(name, load);
			if (answer) this.failed.delete(name);
			return answer;
		} catch (error) {
			console.warn(error);
			const known = name === "user" ? this.user : this.chatRoom;
			if (!known) this.failed.add(name);
			this.render();
			return undefined;
		}
	}

	tryAgain() {
		if (this.failed.has("user")) this.loadUser({ $reload: true });
		if (this.failed.has("room")) this.loadRoom();
		this.failed.clear();
		this.render();
	}

	protected async loadRoom() {
		const { room } = this;
		this.#socketRoom.hold(room ? [`chat/${config.whiteLabel}/${room}`] : []);
		this.#heard = [];
		const load = room ? this.#ask(room) : undefined;
		// The page around the chat doesn't wait for it, as it would for an update on its way.
		const answer = await this.#answer("room", load);
		if (!answer) return;
		this.now = serverNow();
		await this.update(this.#merged(answer));
		this.show(this.chatMessages);
	}

	async #ask(room: string) {
		const answer = await ChatRoom.load(room, { $reload: true });
		return complete(answer, "chatRoom", "chatMessages");
	}

	/** A room's answer with what has been said since. */
	#merged({ chatRoom, chatMessages = [] }: Answer) {
		const listed = new Set(this.chatMessages);
		this.#heard = [...chatMessages, ...this.#heard];
		const all = [...this.#heard, ...this.#sending].filter(
			(message) =>
				message.chatRoom === chatRoom &&
				(listed.has(message) || !this.#mayBeEcho(message)),
		);
		return { chatRoom, chatMessages: [...new Set(all)] };
	}

	/** Whether it may be one of those that are on their way and stand in the list already. */
	#mayBeEcho = (message: ChatMessage): boolean =>
		this.#sending.size > 0 &&
		!this.#sending.has(message) &&
		message.user === this.user;

	protected show(messages: readonly ChatMessage[]): this {
		// What is drawn stays: who reads older ones keeps them, and at the end only the new one is drawn.
		const more = messages.length - this.#listed;
		this.reach = Math.max(REACH, this.reach + more);
		this.#listed = messages.length;
		if (this.reach > 2 * REACH && isAtEnd(this.#log)) {
			this.reach = REACH;
			this.drawings = new Drawings();
		}
		this.chatMessages = messages;
		return this.#draw();
	}

	/** Draws the list anew, and leaves people where they are in it. */
	#draw(): this {
		const stay = keepPlace(this.#log);
		return this.render(() => {
			this.hasNews = false;
			stay();
		});
	}

	readBack() {
		if (this.reach >= this.chatMessages.length || !isNearStart(this.#log))
			return;
		this.reach += REACH;
		this.#draw();
	}

	/** Home leads to the first message. Browsers know only those that are drawn. */
	onListKey(event: KeyboardEvent) {
		if (event.key !== "Home" || event.altKey) return;
		event.preventDefault();
		this.reach = Math.max(REACH, this.chatMessages.length);
		this.render(() => this.#log?.scrollTo(0, -this.#log.scrollHeight));
	}

	get #log(): Element | null | undefined {
		return this.shadowRoot?.querySelector(".log");
	}

	protected add(messages: readonly ChatMessage[]) {
		const { chatMessages, chatRoom, user } = this;
		const all = new Set(chatMessages);
		for (const message of messages)
			if (message.chatRoom === chatRoom) all.add(message);
		if (!chatRoom || all.size === chatMessages.length) return;
		const added = [...all].slice(chatMessages.length);
		this.hasNews ||= added.some((message) => message.user !== user);
		this.show([...all]);
	}

	onChatMessage(news: object) {
		const { chatMessage } = ChatMessage.resolve(news);
		if (!chatMessage) return;
		this.#heard.push(chatMessage);
		if (!this.#mayBeEcho(chatMessage)) this.add([chatMessage]);
	}

	/**
	 * Puts a text into the field at once: a drawing would leave alone what has changed, and changed back,
	 * since the last one.
	 */
	#write(text: string) {
		this.message = text;
		this.shadowRoot?.querySelector("kv-form-control")?.valueChange(text);
	}

	/** Notes what is being typed. Who has emptied the field writes something new, be it the same text. */
	type(text: string) {
		this.message = text;
		this.#notice?.remove();
		if (!text) this.#returned.delete(this.room ?? "");
	}

	async sendMessage() {
		if (!this.canSend) return;
		const { chatRoom, message: content = "", room = "", user } = this;
		const returned = this.#returned.get(room);
		const id = returned?.content === content ? returned.uuid : uuid();
		this.#returned.delete(room);
		const createdAt = utc(serverNow());
		const local = ChatMessage.create({ user, content, chatRoom, createdAt });
		const heardBefore = new Set([...this.#heard, ...this.chatMessages]);
		this.#sending.add(local);
		this.#write("");
		// The list counts from its end.
		this.#log?.scrollTo(0, 0);
		this.add([local]);

		let stored: ChatMessage | undefined;
		try {
			({ chatMessage: stored } = await local.save({ uuid: id }));
		} catch (error) {
			// The answer alone may have been lost.
			stored = this.#heard.find(
				(message) =>
					!heardBefore.has(message) &&
					message.user === user &&
					message.content === content,
			);
			if (!stored) {
				this.#returned.set(room, { content, uuid: id });
				this.#giveBack(room, content, error);
			}
		}
		this.#sending.delete(local);
		local.remove();
		this.show(this.chatMessages.filter((message) => message !== local));
		if (stored) this.add([stored]);
		if (this.#sending.size === 0) this.add(this.#heard);
	}

	async #giveBack(room: string, content: string, error: unknown) {
		const isHere = room === this.room;
		const typed = isHere ? this.message : this.#drafts.get(room);
		const draft = [content, typed].filter(Boolean).join("\n");
		if (isHere) this.#write(draft);
		else this.#drafts.set(room, draft);
		// It may be due to a mute.
		this.loadUser({ $reload: true });
		const [text, level] = isUnanswered(error)
			? [this.t("unanswered"), "warning"]
			: [this.t("not_sent", { reason: await failureText(error) }), "danger"];
		const notice = notify(text, { level, timeout: A_WHILE, about: error });
		// Who was writing the next one goes on, and has still to read it.
		this.#notice = typed ? undefined : notice;
	}

	onKey(event: KeyboardEvent) {
		// The Enter that accepts a word has another code. A phone's may come while the last word is still open.
		if (event.keyCode !== 13 || event.shiftKey) return;
		event.preventDefault();
		this.sendMessage();
	}

	/** Leads to the chat from afar. The tab that was pressed goes away: the focus would go with it. */
	open() {
		this.scrollIntoView({ block: "center" });
		this.shadowRoot
			?.querySelector<HTMLElement>(".room")
			?.focus({ preventScroll: true });
	}

	onScroll() {
		const { height, top } = this.getBoundingClientRect();
		this.minimized = top > height;
	}

	/** A phone's keyboard takes half the window, and what is written must stay in the other half. */
	onResize() {
		this.shadowRoot
			?.querySelector(".writing:focus-within")
			?.scrollIntoView({ block: "nearest" });
	}

	#drop({ id }: ChatMessage) {
		const isOther = (message: ChatMessage) => message.id !== id;
		this.#heard = this.#heard.filter(isOther);
		this.show(this.chatMessages.filter(isOther));
	}

	/** What administrators may do with a message. */
	userActions(_event: Event, action: "mute" | "hide", message: ChatMessage) {
		const { user } = message;
		if (!this.isAdmin || !user) return;
		if (action === "mute") {
			const header = `${this.t("mute_modal.header")} ${user.displayName}`;
			modal(chatMute({ user }), { header });
			return;
		}
		const body = chatMessageHide({ message });
		body.addEventListener("chat_message_hide:hidden", () =>
			this.#drop(message),
		);
		modal(body, { header: this.t("hide_modal.header") });
	}
}

export default factory(Chat);

declare global {
	interface HTMLElementTagNameMap {
		"kv-chat": Chat;
	}
}
