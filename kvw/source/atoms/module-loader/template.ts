import { $ } from "../../lib/template";
import type { ModuleLoader } from "./module-loader";
import css from "./style.css?inline";

export default (loader: ModuleLoader) => {
	const { hasFailed, t } = loader;
	return [
		$("style", {}, [css]),
		$(
			"button",
			{
				class: "plain close",
				type: "button",
				"aria-label": t("@modal.close"),
				"data-modal-action": "close",
			},
			[$("kv-icon", { class: "medium", name: "ui--cross" })],
		),
		hasFailed
			? $("div", { class: "failure", role: "alert" }, [
					$("kv-icon", { name: "ui--warning" }),
					t("unanswered"),
					$("kv-button", { bordered: true, "(click)": () => loader.retry() }, [
						t("again"),
					]),
				])
			: $("kv-loader"),
	];
};
