import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { $ } from "../../../kvw/source/lib/template";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import urlRouter from "../../services/url-router";
import css from "./style.css?inline";

/** A page that comes sooner needs no notice. */
const PATIENCE = 300;

/** A thin bar at the top of the window: the address that was asked for is on its way. */
@Component("kv")
@Template((bar: Waiting) => [
	$("style", {}, [css]),
	bar.isShown &&
		$("div", { role: "progressbar", "aria-label": bar.t("loading") }),
])
@Translation("header")
export class Waiting extends ComponentElement {
	declare t: Translate;
	isShown = false;

	#timer?: ReturnType<typeof setTimeout>;

	override attached() {
		this.whileAttached(urlRouter.watch((isWaiting) => this.#follow(isWaiting)));
		this.whileAttached(() => this.#follow(false));
	}

	#follow(isWaiting: boolean) {
		clearTimeout(this.#timer);
		if (isWaiting) this.#timer = setTimeout(() => this.#show(true), PATIENCE);
		else this.#show(false);
	}

	#show(isShown: boolean) {
		if (isShown === this.isShown) return;
		this.isShown = isShown;
		this.render();
	}
}

export default factory(Waiting);

declare global {
	interface HTMLElementTagNameMap {
		"kv-waiting": Waiting;
	}
}
