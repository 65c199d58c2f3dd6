import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { modal } from "../../services/overlays/modal";
import {
	inGoodTime,
	type Obstacle,
	obstacleOf,
} from "../../services/page/site";
import { type Translate, Translation } from "../../services/texts/translation";
import "../button/button";
import "../icons/icons";
import "../loader/loader";
import template from "./template";

/**
 * Stands in a dialog beside an element whose module is on its way: it turns until the module is there,
 * and then goes. When the module can't be had, it says why, and offers to try again or, after an update
 * of the site, to load the page afresh.
 *
 *     moduleLoader({ load: () => import("../organisms/player-profile/player-profile") })
 */
@Component("kv")
@Template(template)
@Translation("failure")
export class ModuleLoader extends ComponentElement {
	declare t: Translate;

	load?: () => Promise<unknown>;
	/** Why the latest attempt has failed. */
	obstacle?: Obstacle;

	override attached() {
		this.start();
	}

	async start() {
		this.obstacle = undefined;
		this.render();
		try {
			if (this.load) await inGoodTime(this.load);
			this.remove();
		} catch (error) {
			console.warn(error);
			this.obstacle = await obstacleOf(error);
			this.render();
		}
	}

	/** Some browsers ask for a module only once, until the page is loaded again. */
	async retry() {
		await this.start();
		if (this.obstacle === "missing") location.reload();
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

/** Who has pressed something sees after so many milliseconds that it is on its way. */
const PATIENCE = 2000;

/**
 * The module behind a press that opens no dialog of its own. Only when it is late or can't be had there
 * is one, which waits, says why and asks for it again.
 */
export async function moduleFor<Module>(
	load: () => Promise<Module>,
): Promise<Module> {
	const loading = load();
	const isHere = await Promise.race([
		loading.then(
			() => true,
			() => false,
		),
		new Promise((resolve) => setTimeout(resolve, PATIENCE)),
	]);
	if (isHere) return loading;
	return new Promise((resolve) => {
		const again = async () => {
			const module = await load();
			// Who has closed it no longer wants what was pressed.
			if (!dialog.isConnected) return;
			dialog.close();
			resolve(module);
		};
		const dialog = modal(moduleLoader({ load: again }));
	});
}

export default moduleLoader;

declare global {
	interface HTMLElementTagNameMap {
		"kv-module-loader": ModuleLoader;
	}
}
