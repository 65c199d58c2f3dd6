/*
 * Puts the element for writing translations below a hidden heading; it gets no attributes or
 * handlers, so the page exchanges nothing with it here.
 */
import { $ } from "../../../kvw/source/lib/template";
import "../../../kvw/source/organisms/create-translation/create-translation";
import { heading } from "../../services/heading";
import css from "./style.css?inline";
import type { TranslationsPage } from "./translations.page";

export default (page: TranslationsPage) => [
	$("style", {}, [css]),
	heading(page, page.t("title"), { isHidden: true }),
	$("kv-create-translation"),
];
