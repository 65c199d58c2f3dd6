import {
	Attributes,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { type Translate, Translation } from "../../services/translation";
import template from "./template";

/**
 * A cell of a table's row: all cells share the row's width. On narrow screens, where the table
 * stacks its cells and hides its head, a cell shows the column's title before its content.
 *
 * @attr {String} header that title; the class `hide-label` leaves it out
 * @slot the cell's content
 */
@Component("kv")
@Template(template)
@Translation("cols")
@Attributes("header")
export class Col extends ComponentElement {
	declare header: string | undefined;
	declare t: Translate;
}

export default factory(Col);

declare global {
	interface HTMLElementTagNameMap {
		"kv-col": Col;
	}
}
