import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { config } from "../../services/config";
import { type Translate, Translation } from "../../services/texts/translation";
import type { TourButton } from "../../services/walkthrough/progress";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import template from "./template";

/** A brand whose cup stands for everything. */
const CUP_BRAND = "yarsk";

/**
 * What the guided tour says about one step. It knows nothing of the tour, which answers its events, puts
 * it beside the step's element and names that place with a class: "center", or the side that faces the
 * element and the end of it where the arrow is, as "top-left".
 *
 * Each brand may have texts and icons of its own; what it lacks is that of the first one.
 *
 * @attr {String} titleStep key of the title
 * @attr {String} icon above the title; the brand's name is added to it
 * @cssprop --walkthrough-background-color, --walkthrough-bubble-background-color of the box; the second
 * one counts beside an element
 * @cssprop --walkthrough-text-color, --walkthrough-title-text-color, --walkthrough-close-text-color
 * @cssprop --walkthrough-button-background-color, --walkthrough-button-color, --walkthrough-button-border-color
 * @cssprop --walkthrough-button-transparent-color, --walkthrough-button-bordered-color,
 * --walkthrough-button-bordered-border-color of buttons with the lighter look
 * @fires guide:next
 * @fires guide:prev
 * @fires guide:pause the player has seen enough
 * @fires guide:target the player wants the element to be pressed
 */
@Component("kv")
@Template(template)
@Translation(`guides_${config.whiteLabel}`)
@Attribute("titleStep", String)
@Attribute("icon", String)
export class Guide extends ComponentElement {
	declare t: Translate;
	declare titleStep: string | undefined;
	declare icon: string | undefined;
	declare fires: {
		"guide:next": null;
		"guide:prev": null;
		"guide:pause": null;
		"guide:target": null;
	};

	/** Key of what there is to say. */
	message?: string;
	/** Without a list there are a way back and "next". */
	buttons?: readonly TourButton[];
	/** Which step it is, and of how many. */
	stepNumber = 0;
	stepCount = 0;

	get showPrevButton(): boolean {
		return this.buttons?.some(({ href }) => href === "prev") ?? true;
	}

	get client(): string | undefined {
		return config.whiteLabel;
	}

	get iconByClient(): string {
		return this.client === CUP_BRAND
			? "tours--trophy-yarsk"
			: `${this.icon}-${this.client}`;
	}

	/** The brand's own text, or the usual one. */
	text(key: string): string {
		return this.t(key, undefined, this.t(`@guides_kelvane.${key}`));
	}

	next() {
		this.emit("guide:next");
	}

	prev() {
		this.emit("guide:prev");
	}

	end() {
		this.emit("guide:pause");
	}

	targetElement() {
		this.emit("guide:target");
	}

	override focus(options?: FocusOptions) {
		this.shadowRoot?.querySelector<HTMLElement>(".box")?.focus(options);
	}
}

export default factory(Guide);

declare global {
	interface HTMLElementTagNameMap {
		"kv-guide": Guide;
	}
}
