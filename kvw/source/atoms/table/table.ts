import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { $ } from "../../lib/template";
import "../col/col";
import css from "./style.css?inline";

/**
 * A table that stacks the cells of each row on phones, where they show their own titles.
 *
 * @slot `kv-row` elements with `kv-col` cells, and a `header` row, which phones don't show
 */
@Component("kv")
@Template(() => [$("style", {}, [css]), $("slot")])
export class Table extends ComponentElement {}

export default factory(Table);

declare global {
	interface HTMLElementTagNameMap {
		"kv-table": Table;
		/** A plain element: the table, or the host's own style sheet, lays it out. */
		"kv-row": HTMLElement;
	}
}
