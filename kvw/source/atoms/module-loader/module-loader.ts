import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { isUnanswered } from "../../services/request";
import { askSite } from "../../services/site";
import { type Translate, Translation } from "../../services/translation";
import "../button/button";
import "../icons/icons";
import "../loader/loader";
import template from "./template";

/**
 * Stands in a dialog beside an element whose module is on its way: it turns until the module is there,
 * and then goes. When the module can't be had, it offers to try again.
 *
 *     moduleLoader({ load: () => import("../organisms/player-profile/player-profile") })
 */
@Component("kv")
@Template(template)
@Translation("failure")
export class ModuleLoader extends ComponentElement {
	declare t: Translate;

	load?: () => Promise<unknown>;
	hasFailed = false;
	failure: unknown;

	/** Not what the module needs, but the module itself. */
	get isModuleMissing(): boolean {
		return this.failure instanceof TypeError && !isUnanswered(this.failure);
	}

	override attached() {
		this.start();
	}

	async start() {
		this.hasFailed = false;
		this.render();
		try {
			await this.load?.();
			this.remove();
		} catch (error) {
			console.warn(error);
			this.hasFailed = true;
			this.failure = error;
			this.render();
		}
	}

	/** Where even the second attempt fails, the module may have gone with a new version of the site. */
	async retry() {
		await this.start();
		if (!this.hasFailed || !this.isModuleMissing) return;
		const site = await askSite().catch(console.warn);
		if (site?.ok) location.reload();
	}
}

const moduleLoader = factory(ModuleLoader);

/**
 * The content of a dialog that few visits open: the first one brings the element's module.
 *
 *     modal(withModule(e("kv-chat-mute", { user }), () => import("../chat-mute/chat-mute")))
 */
export const withModule = (
	element: HTMLElement,
	load: () => Promise<unknown>,
): HTMLElement[] =>
	customElements.get(element.localName)
		? [element]
		: [element, moduleLoader({ load })];

export default moduleLoader;

declare global {
	interface HTMLElementTagNameMap {
		"kv-module-loader": ModuleLoader;
	}
}
