import { $ } from "../../lib/template";
import { loadFailure } from "../../services/load-failure";
import { isUnanswered } from "../../services/request";
import type { ModuleLoader } from "./module-loader";
import css from "./style.css?inline";

export default (loader: ModuleLoader) => {
	const { failure, hasFailed, isModuleMissing, t } = loader;
	const isOffline = isModuleMissing || isUnanswered(failure);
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
		hasFailed
			? loadFailure(
					loader,
					() => loader.retry(),
					isOffline ? "unanswered" : "unknown",
				)
			: $("kv-loader"),
	];
};
