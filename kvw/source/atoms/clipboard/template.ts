import { $ } from "../../lib/template";
import type { Clipboard } from "./index";
import css from "./style.css?inline";

export default (clipboard: Clipboard) => [
	$("style", {}, [css]),
	$("button", { type: "button", "(click)": () => clipboard.copy() }, [
		$("slot"),
	]),
];
