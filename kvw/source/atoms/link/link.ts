import { Attribute, Component, factory, Template } from "../../lib/component";
import emitter from "../../services/emitter";
import { type Translate, Translation } from "../../services/texts/translation";
import { RoutedElement } from "./routed";
import template from "./template";

/**
 * A link within a text. It moves the app to its address; with the target "_blank" the browser opens
 * the address.
 *
 * @attr {String} href
 * @attr {String} target
 * @attr {String} label
 * @attr {String} route a named route whose address becomes `href`, with the data attributes as its parameters
 * @slot the link's content
 */
@Component("kv")
@Template(template)
@Translation("links")
@Attribute("href", String)
@Attribute("target", String)
@Attribute("label", String)
@Attribute("route", String)
export class Link extends RoutedElement {
	declare label: string | undefined;
	declare t: Translate;

	override focus(options?: FocusOptions) {
		this.shadowRoot?.querySelector("a")?.focus(options);
	}

	onClick(event: MouseEvent) {
		emitter.emit("button:clicked", { element: this });
		if (!this.href || this.target === "_blank") return;
		event.stopPropagation();
		this.navigate(this.href, event);
	}
}

export default factory(Link);

declare global {
	interface HTMLElementTagNameMap {
		"kv-link": Link;
	}
}
