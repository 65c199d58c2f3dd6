import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { $ } from "../../lib/template";
import css from "./style.css?inline";

/**
 * A diagonal label across the top left corner of the positioned element it stands in.
 *
 * @slot a short text
 */
@Component("kv")
@Template(() => [
	$("style", {}, [css]),
	$("div", { class: "ribbon" }, [$("slot")]),
])
export class Ribbon extends ComponentElement {}

export default factory(Ribbon);

declare global {
	interface HTMLElementTagNameMap {
		"kv-ribbon": Ribbon;
	}
}
