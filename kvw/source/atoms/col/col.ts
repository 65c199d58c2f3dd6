import {
	Attributes,
	Component,
	ComponentElement,
	factory,
} from "../../lib/component";
import { type Translate, Translation } from "../../services/texts/translation";
import css from "./style.css?inline";

const sheet = new CSSStyleSheet();
sheet.replaceSync(css);

/**
 * A cell of a table's row: all cells share the row's width. On narrow screens, where the table
 * stacks its cells and hides its head, a cell shows the column's title before its content.
 *
 * Tables have cells by the thousand. So a cell has no shadow root: its look, which any rule of the
 * host's goes before, joins the style sheets of the root that it stands in.
 *
 * @attr {String} header that title; the class `hide-label` leaves it out
 */
@Component("kv", { encapsulation: "none" })
@Translation("cols")
@Attributes("header")
export class Col extends ComponentElement {
	declare header: string | undefined;
	declare t: Translate;

	override connectedCallback() {
		const { adoptedStyleSheets } = this.getRootNode() as Document | ShadowRoot;
		if (!adoptedStyleSheets.includes(sheet)) adoptedStyleSheets.push(sheet);
	}
}

export default factory(Col);

declare global {
	interface HTMLElementTagNameMap {
		"kv-col": Col;
	}
}
