/*
 * Draws a box that holds the spinner until `loaded` is set, and the content's slot beside it.
 */
import { $ } from "../../lib/template";
import type { Loading } from "./loading";
import css from "./style.css?inline";

export default ({ loaded }: Loading) => [
	$("style", {}, [css]),
	$("div", { class: ["indicator", { loaded }] }, [!loaded && $("kv-loader")]),
	$("div", { class: ["loading-content", { loaded }] }, [$("slot")]),
];
