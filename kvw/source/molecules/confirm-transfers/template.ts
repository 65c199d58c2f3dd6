/*
 * Lays out the dialog's head, a preview of the transfers and the two answers. Free transfers and
 * penalty come from the gameweek, the two counts from the component's attributes. The buttons only
 * call `reject()` and `confirm()`; the cross closes the dialog by itself, which rejects it with
 * "closed".
 */
import { $ } from "../../lib/template";
import { dialogCross } from "../../services/overlays/dialog-cross";
import type { ConfirmTransfers } from "./confirm-transfers";
import css from "./style.css?inline";

export default (dialog: ConfirmTransfers) => {
	const { gameweek, t, transferStage, transferTotal } = dialog;
	return [
		$("style", {}, [css]),
		$("header", { class: "dialog-head" }, [
			$("h2", { class: "title" }, [t("select")]),
			dialogCross(t),
		]),
		$("kv-transfer-preview", {
			free: gameweek?.freeTransfers,
			penalty: gameweek?.tournament?.transferPenalty,
			gameweek,
			"transfer-total": transferTotal,
			"transfer-stage": transferStage,
		}),
		$("footer", { class: "answers" }, [
			$(
				"kv-button",
				{
					transparent: true,
					bordered: true,
					"(click)": () => dialog.reject(),
				},
				[t("reject")],
			),
			$(
				"kv-button",
				{
					class: "positive",
					accent: true,
					"(click)": () => dialog.confirm(),
				},
				[t("confirm")],
			),
		]),
	];
};
