import { $ } from "../../lib/template";
import type { Switch } from "./index";
import css from "./style.css?inline";

export default ({ left, right, value }: Switch) => [
	$("style", {}, [css]),
	$("div", { class: { switch: true, on: value } }, [
		$("span", { class: "handle" }),
		$("span", { class: { side: true, chosen: !value } }, [left]),
		$("span", { class: { side: true, chosen: value } }, [right]),
	]),
];
