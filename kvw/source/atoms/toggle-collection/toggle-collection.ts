/*
 * Shows the slotted toggles through a style sheet and a slot, with no state or events of its own.
 */
import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { $ } from "../../lib/template";
import "../toggle/toggle";
import css from "./style.css?inline";

/**
 * Toggles, one to a line.
 *
 * @slot `kv-toggle` elements
 */
@Component("kv")
@Template(() => [$("style", {}, [css]), $("slot")])
export class ToggleCollection extends ComponentElement {}

export default factory(ToggleCollection);

/**
 * For the type checker only: `querySelector("kv-toggle-collection")` then gives a
 * `ToggleCollection`.
 */
declare global {
	interface HTMLElementTagNameMap {
		"kv-toggle-collection": ToggleCollection;
	}
}
