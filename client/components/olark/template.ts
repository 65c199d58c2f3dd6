/*
 * Draws the button that opens the chat, and leaves it out while the vendor's box shows.
 */
import { $ } from "../../../kvw/source/lib/template";
import type { Olark } from "./olark.component";
import css from "./style.css?inline";

export default (chat: Olark) => {
	if (!chat.isAvailable) return [];
	// Until a status has been reported the label is "...".
	const { status } = chat;
	return [
		$("style", {}, [css]),
		!chat.isActive &&
			$(
				"button",
				{
					id: "olark-trigger",
					type: "button",
					"(click)": () => chat.toggleChat(),
				},
				[
					$("kv-icon", { name: "ui--chat" }),
					status ? chat.t(`${status}_title`) : "...",
				],
			),
	];
};
