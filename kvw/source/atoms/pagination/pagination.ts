import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { clamp } from "../../lib/util";
import { type Translate, Translation } from "../../services/texts/translation";
import "../icons/icons";
import template from "./template";

const USUAL_SIZE = 15;

/**
 * The pager of a list. Its host shows the page it tells of.
 *
 * @attr {Number} current the page, from 0
 * @attr {Number} size the number of items on a page, 15 unless given
 * @attr {Number} total the number of all items
 * @attr {String} border "top" or "bottom": a line there
 * @attr {Boolean} hide-bounds no arrows to the first and last page
 * @attr {Boolean} dark_background dimmed arrows that read on dark backgrounds
 * @fires currentChanged {current}
 */
@Component("kv")
@Template(template)
@Translation("pagination")
@Attribute("current", Number)
@Attribute("size", Number)
@Attribute("total", Number)
@Attribute("display", Number)
@Attribute("border", String)
@Attribute("hide-bounds", Boolean)
@Attribute("dark_background", Boolean)
export class Pagination extends ComponentElement {
	declare t: Translate;
	declare current: number | undefined;
	declare size: number | undefined;
	declare total: number | undefined;
	declare display: number | undefined;
	declare border: string | undefined;
	declare hideBounds: boolean;
	declare dark_background: boolean;
	declare fires: { currentChanged: { current: number } };

	get totalPages(): number {
		return Math.ceil((this.total ?? 0) / (this.size || USUAL_SIZE));
	}

	get darkBackground(): boolean {
		return this.dark_background;
	}

	isLastPage(current = 0): boolean {
		return current === this.totalPages - 1;
	}

	changePage(page: number) {
		const current = clamp(page, 0, Math.max(0, this.totalPages - 1));
		this.current = current;
		this.emit("currentChanged", { current });
		this.render();
	}
}

export default factory(Pagination);

declare global {
	interface HTMLElementTagNameMap {
		"kv-pagination": Pagination;
	}
}
