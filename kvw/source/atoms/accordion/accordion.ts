import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import template from "./template";

/**
 * A header that opens and closes the section below it; what follows moves down.
 *
 * The class `filter-accordion` lays it over the page on phones. Custom properties:
 * `--accordion-flex-direction`, `--accordion-section-min-height`.
 *
 * @attr {Boolean} open
 * @fires openChanged {open} after every change, also when the host sets `open`
 * @slot header what is always there, and pressed
 * @slot the section
 */
@Component("kv")
@Template(template)
@Attribute("open", Boolean)
export class Accordion extends ComponentElement {
	declare open: boolean;
	declare fires: { openChanged: { open: boolean } };

	openChange() {
		this.emit("openChanged", { open: this.open });
	}
}

export default factory(Accordion);

declare global {
	interface HTMLElementTagNameMap {
		"kv-accordion": Accordion;
	}
}
