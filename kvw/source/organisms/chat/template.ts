/*
 * Puts the chat together: its style, a tab while it is minimized, and the room, which is drawn in
 * either case. The room holds the messages or, when `chat.failed` has entries, a failure notice
 * that can try again. What is typed or pressed below goes to `chat.type`, `chat.onKey` and
 * `chat.sendMessage`; nothing is kept here, and the next drawing reads the chat anew.
 */
import { utc } from "../../lib/model";
import { $ } from "../../lib/template";
import { loadFailure } from "../../services/loading/load-failure";
import { serverNow } from "../../services/network/server-time";
import dates from "../../services/texts/dates";
import type { Chat } from "./chat";
import { messageList } from "./messages";
import css from "./style.css?inline";

/** The way to a chat that lies further down. */
const tab = (chat: Chat) =>
	$(
		"button",
		{
			class: "plain tab",
			type: "button",
			"(click)": () => chat.open(),
		},
		[
			chat.t("minimized_header"),
			$("kv-icon", { name: "ui--expand", "aria-hidden": "true" }),
		],
	);

const mutedNotice = ({ t, user }: Chat) => {
	const end = utc(user?.mutedUntil)?.local();
	// The server's clock decides what today is, not the device's. A mute that ends today at 18:30
	// shows just "18:30", one that ends tomorrow its date as well.
	const isToday = end?.isSame(dates(serverNow()), "day");
	return $("p", { class: "muted" }, [
		`${t("muted_message")} ${end?.format(isToday ? "HH:mm" : "lll")}`,
	]);
};

/**
 * The field keeps the focus, and a phone its keyboard, while "Send" is pressed, also the second time: what is disabled
 * by then lets the press through.
 */
function keepKeyboard(event: MouseEvent) {
	// Preventing the default of a mousedown stops the focus from moving. In the textarea it has to
	// stay, as it sets the caret and starts a selection.
	if (!(event.target instanceof HTMLTextAreaElement)) event.preventDefault();
}

export default (chat: Chat) => {
	const { canSend, isMuted, message, minimized, t, user } = chat;
	return [
		$("style", {}, [css]),
		minimized && tab(chat),
		$(
			"section",
			{
				class: "card room",
				"aria-label": t("minimized_header"),
				tabindex: -1,
			},
			[
				chat.failed.size
					? loadFailure(chat, () => chat.tryAgain(), "@failure.unknown")
					: messageList(chat),
				isMuted && user && mutedNotice(chat),
				$("div", { class: "writing", "(mousedown)": keepKeyboard }, [
					$("kv-form-control", {
						type: "textarea",
						maxlength: 140,
						placeholder: t("add_message"),
						"aria-label": t("add_message"),
						enterkeyhint: "send",
						disabled: isMuted,
						"[value]": message,
						"(valueChanged)": ({ value }: { value: string }) =>
							chat.type(value),
						"(keydown)": (event) => chat.onKey(event),
					}),
					$(
						"kv-button",
						{
							primary: true,
							disabled: !canSend,
							"(click)": () => chat.sendMessage(),
						},
						[t("send")],
					),
				]),
			],
		),
	];
};
