import { $ } from "../../lib/template";
import type { ModuleLoader } from "./module-loader";
import css from "./style.css?inline";

export default (loader: ModuleLoader) => {
	const { hasFailed, t } = loader;
	return [
		$("style", {}, [css]),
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
