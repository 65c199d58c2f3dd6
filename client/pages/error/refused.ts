import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/icons/icons";
import type { ComponentElement } from "../../../kvw/source/lib/component";
import { $, type VNode } from "../../../kvw/source/lib/template";
import type { Translate } from "../../../kvw/source/services/texts/translation";
import { heading } from "../../services/heading";

/** Says that a payment didn't go through, and leads back to the cashier. */
export const refused = (page: ComponentElement & { t: Translate }): VNode => {
	const { kvwConfig, t } = page;
	return $("div", { key: "refused", class: "failure" }, [
		$("kv-icon", { name: "ui--sad_face" }),
		heading(page, t("@error_page.title")),
		$("p", {}, [t("@error_page.message")]),
		$(
			"kv-button",
			{ primary: true, "(click)": () => kvwConfig.navigate("/cashier") },
			[t("@error_page.action")],
		),
	]);
};
