import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import "../../atoms/icons/icons";
import template from "./template";

/**
 * A share as a ring, which fills clockwise from the top.
 *
 * Custom properties: `--loader-progres-color` of the part that is reached, `--loder-overlap-bg` of
 * the rest.
 *
 * @attr {Number} percent from 0 to 100
 * @attr {String} progresText a text in the middle
 * @attr {Boolean} modified shows the percentage in the middle instead
 * @slot a word under the percentage
 */
@Component("kv")
@Template(template)
@Attribute("percent", Number)
@Attribute("progresText", String)
@Attribute("modified", Boolean)
export class ProgressBarRadial extends ComponentElement {
	declare percent: number | undefined;
	declare progresText: string | undefined;
	declare modified: boolean;
}

export default factory(ProgressBarRadial);

declare global {
	interface HTMLElementTagNameMap {
		"kv-progress-bar-radial": ProgressBarRadial;
	}
}
