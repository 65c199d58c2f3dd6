import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { $ } from "../../lib/template";
import css from "./style.css?inline";

/** What the bar takes at the window's end, which toasts leave free, and whatever is scrolled to. */
const TAKEN =
	"calc(var(--action-bar-height) + var(--window-bottom-reserved, env(safe-area-inset-bottom)))";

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
		const { style } = document.documentElement;
		style.setProperty("--notification-bottom", TAKEN);
		this.whileAttached(() => style.removeProperty("--notification-bottom"));
	}
}

export default factory(ActionBar);

declare global {
	interface HTMLElementTagNameMap {
		"kv-action-bar": ActionBar;
	}
}
