/*
 * Lays out the invitation dialog: a head with the cross, the rules with the link, and a button.
 * The button goes through box.copy(), which clicks kv-clipboard and leaves the dialog open; the
 * link is that element's content, not an attribute.
 */
import { $ } from "../../../kvw/source/lib/template";
import { dialogCross } from "../../../kvw/source/services/overlays/dialog-cross";
import css from "./style.css?inline";
import type { Token } from "./token.component";

export default (box: Token) => {
	const { t, url } = box;
	return [
		$("style", {}, [css]),
		$("header", { class: "dialog-head" }, [
			$("kv-icon", { name: "ui--friends-link" }),
			$("h2", { class: "title" }, [t("invite_friends_link")]),
			dialogCross(t),
		]),
		$("div", { class: "panel" }, [
			$("p", {}, [t("token")]),
			$("h3", { class: "section-title" }, [t("how_to")]),
			$("ol", {}, [$("li", {}, [t("rule_one")]), $("li", {}, [t("rule_two")])]),
			$("kv-clipboard", {}, [url]),
		]),
		$("footer", {}, [
			$("kv-button", { accent: true, "(click)": () => box.copy() }, [
				t("redirect"),
			]),
		]),
	];
};
