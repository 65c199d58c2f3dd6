import "../../atoms/icons/icons";
import { $, type VNode } from "../../lib/template";
import type { Translate } from "../texts/translation";

/** The way out of a dialog, at the end of its head. `look/dialog-head.css` dresses it. */
export const dialogCross = (t: Translate): VNode =>
	$(
		"button",
		{
			class: "plain cross",
			type: "button",
			"aria-label": t("@modal.close"),
			"data-modal-action": "close",
		},
		[$("kv-icon", { name: "ui--cross" })],
	);
