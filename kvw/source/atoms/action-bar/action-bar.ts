import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { $ } from "../../lib/template";
import { takeWindowEnd } from "../../services/page/window-end";
import css from "./style.css?inline";

/**
 * The bar at the bottom of a narrow screen: on the left what is left or owed, on the right the one
 * accent button. From 1025 px on it stands in the page, where its host has put it.
 *
 * The host leaves room for it below its content: `--action-bar-height`. `--window-bottom-reserved` is
 * what another bar takes below this one.
 *
 * @slot what is left or owed
 * @slot action the button
 */
@Component("kv")
@Template(() => [
	$("style", {}, [css]),
	$("div", { class: "figures" }, [$("slot")]),
	$("slot", { name: "action" }),
])
export class ActionBar extends ComponentElement {
	override attached() {
		this.whileAttached(takeWindowEnd());
	}
}

export default factory(ActionBar);

declare global {
	interface HTMLElementTagNameMap {
		"kv-action-bar": ActionBar;
	}
}
