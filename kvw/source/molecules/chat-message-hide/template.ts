/*
 * Shows the message's text between the question and the two answers: yes waits for the server
 * before the dialog closes, cancel closes it at once without a request.
 */
import { $ } from "../../lib/template";
import type { ChatMessageHide } from "./chat-message-hide";
import css from "./style.css?inline";

export default (dialog: ChatMessageHide) => {
	const { message, t } = dialog;
	return [
		$("style", {}, [css]),
		$("p", {}, [t("hide_modal.confirmation")]),
		$("p", { dir: "auto" }, [$("b", {}, [message?.content])]),
		$("div", { class: "answers" }, [
			$("kv-button", { danger: true, "(click)": () => dialog.hide() }, [
				t("hide_modal.yes"),
			]),
			$("kv-button", { bordered: true, "(click)": () => dialog.cancel() }, [
				t("hide_modal.cancel"),
			]),
		]),
	];
};
