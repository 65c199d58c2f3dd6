/*
 * Draws a cross and below it the turning sign or, once an attempt has failed, its obstacle with a
 * way to retry. The surrounding dialog handles the cross through its data-modal-action.
 */
import { $ } from "../../lib/template";
import { moduleFailure } from "../../services/loading/load-failure";
import type { ModuleLoader } from "./module-loader";
import css from "./style.css?inline";

export default (loader: ModuleLoader) => {
	const { obstacle, t } = loader;
	return [
		$("style", {}, [css]),
		$(
			"button",
			{
				class: "plain square close",
				type: "button",
				"aria-label": t("@modal.close"),
				"data-modal-action": "close",
			},
			[$("kv-icon", { class: "medium", name: "ui--cross" })],
		),
		obstacle
			? moduleFailure(loader, () => loader.retry(), obstacle)
			: $("kv-loader"),
	];
};
