/*
 * Draws the title, the field with its button, and the list of addresses. Typing writes to the
 * element's email, and Enter and the button both call add(), which reads it from there. The list
 * is left to show(), which gets the loading task and a function that draws its answer.
 */
import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/form-control/form-control";
import "../../../kvw/source/atoms/table/table";
import { isHandedIn } from "../../../kvw/source/lib/keyboard";
import { $ } from "../../../kvw/source/lib/template";
import { show } from "../../../kvw/source/services/loading/task";
import type { Blacklist } from "./blacklist.component";
import css from "./style.css?inline";

/**
 * The disabled state concerns the button alone; an Enter while a request runs still reaches add(),
 * which returns at once.
 */
export default (list: Blacklist) => {
	const { t } = list;
	return [
		$("style", {}, [css]),
		$("h2", { class: "title" }, [t("title")]),
		$("div", { class: "add" }, [
			$("kv-form-control", {
				name: "email",
				placeholder: t("@users.email"),
				"aria-label": t("@users.email"),
				"[value]": list.email,
				"(valueChanged)": ({ value }) => {
					list.email = String(value);
				},
				"(keydown)": (event) => isHandedIn(event) && list.add(),
			}),
			$(
				"kv-button",
				{
					success: true,
					disabled: list.isAdding,
					"(click)": () => list.add(),
				},
				[t("create")],
			),
		]),
		show(list.listing, ({ blacklist }) =>
			$(
				"kv-table",
				{ role: "list", "data-private": "" },
				blacklist.map(({ email }) =>
					$("kv-row", { key: email, role: "listitem" }, [
						$("kv-col", {}, [email]),
					]),
				),
			),
		),
	];
};
