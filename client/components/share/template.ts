/*
 * Lists the steps for inviting friends above the link and its button. The button clicks
 * kv-clipboard through share.copy(), so what is copied is the url last drawn.
 */
import { $ } from "../../../kvw/source/lib/template";
import type { Share } from "./share.component";
import css from "./style.css?inline";

export default (share: Share) => {
	const { t, url } = share;
	return [
		$("style", {}, [css]),
		$("p", {}, [t("explain_share")]),
		$("h3", { class: "section-title" }, [t("how_to_share")]),
		$("ol", {}, [
			$("li", {}, [t("1_copy_link")]),
			$("li", {}, [t("2_paste_link")]),
		]),
		$("div", { class: "link" }, [
			$("kv-clipboard", { text: url }, [url]),
			$("kv-button", { primary: true, "(click)": () => share.copy() }, [
				t("copy"),
			]),
		]),
	];
};
