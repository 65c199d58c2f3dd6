import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { $ } from "../../lib/template";
import css from "./style.css?inline";

/**
 * A menu entry with a panel that its host opens and closes: over the page on wide screens, unfolded
 * in its place on narrow ones.
 *
 * @attr {Boolean} open
 * @slot header what is always shown
 * @slot the panel's content
 */
@Component("kv")
@Template<SubNavigation>(({ open }) => [
	$("style", {}, [css]),
	$("div", { class: "sub-navigation" }, [
		$("header", {}, [$("slot", { name: "header" })]),
		$("section", { class: { open } }, [$("slot")]),
	]),
])
@Attribute("open", Boolean)
export class SubNavigation extends ComponentElement {
	declare open: boolean;
}

export default factory(SubNavigation);

declare global {
	interface HTMLElementTagNameMap {
		"kv-sub-navigation": SubNavigation;
	}
}
