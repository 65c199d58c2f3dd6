/*
 * Draws the dialog from the user and the typed hours. A user with `mutedUntil` gets the end of his
 * mute and a button to lift it, above the field that sets a new one.
 */
import { utc } from "../../lib/model";
import { $ } from "../../lib/template";
import type { ChatMute } from "./chat-mute";
import css from "./style.css?inline";

const runningMute = (dialog: ChatMute, mutedUntil: string) => {
	const { t } = dialog;
	// The server's time is read as UTC and shown in the viewer's own time zone.
	const end = utc(mutedUntil)?.local().format("DD MMM YYYY HH:mm:ss");
	return $("div", { class: "running" }, [
		$("p", {}, [`${t("mute_modal.muted_until")} ${end}`]),
		$("kv-button", { success: true, "(click)": () => dialog.unmute() }, [
			t("mute_modal.unmute"),
		]),
	]);
};

export default (dialog: ChatMute) => {
	const { canMute, hours, t, user } = dialog;
	return [
		$("style", {}, [css]),
		user?.mutedUntil && runningMute(dialog, user.mutedUntil),
		$("p", {}, [t("mute_modal.mute_user", { username: user?.displayName })]),
		$("div", { class: "hours" }, [
			$("kv-form-control", {
				type: "number",
				step: 1,
				autofocus: true,
				error: hours !== "" && !canMute,
				placeholder: t("mute_modal.hours"),
				"aria-label": t("mute_modal.hours"),
				// The value of an empty field is 0, too.
				"(valueChanged)": ({ currentTarget }) => {
					dialog.hours = currentTarget.input?.value ?? "";
					// `error` and `disabled` are derived from the hours: "9e9" marks the field and
					// disables the button, while an empty field only disables it.
					dialog.render();
				},
				"(keydown)": (event) => dialog.onKey(event),
			}),
			t("mute_modal.hours"),
		]),
		$(
			"kv-button",
			{
				success: true,
				disabled: !canMute,
				"(click)": () => dialog.mute(),
			},
			[t("mute_modal.apply")],
		),
	];
};
