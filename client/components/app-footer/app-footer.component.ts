import "../../../kvw/source/atoms/icons/icons";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import emitter from "../../../kvw/source/services/emitter";
import { ROUTER } from "../../../kvw/source/services/router";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import { current, subscribe } from "../../services/auth.service";
import template from "./template";

/** The named routes of the tabs, each with the end of its icon's name. */
const routes: Readonly<Record<string, string>> = {
	"/tournaments": "tournaments",
	"/live-results": "live-results",
	"/dashboard": "dashboard-lumora",
	"/my-games": "my-games",
};

/**
 * The phone's bottom bar: tabs for the main sections, or for a guest the brand and a way to ask for
 * help.
 *
 * @attr {String} logo address or asset path of the brand's logo
 */
@Component("kv")
@Template(template)
@Translation("footer")
@Attribute("logo", String)
export class AppFooter extends ComponentElement {
	declare logo: string | undefined;
	declare t: Translate;

	readonly routes = routes;
	/** The name of the route that the page's address leads to. */
	currentRoute?: string;

	override created() {
		this.currentRoute = ROUTER.current?.name;
	}

	override attached() {
		this.listen(emitter, "route:changed", ({ path }) => {
			this.currentRoute = ROUTER.routeFor(path)?.name;
			this.render();
		});
		this.whileAttached(subscribe(() => this.render()));
	}

	get isGuest(): boolean {
		return !current();
	}

	/** Opens a section, from which no way leads back. */
	go(route: string) {
		ROUTER.go(route);
		ROUTER.root(route);
		this.render();
	}
}

export default factory(AppFooter);

declare global {
	interface HTMLElementTagNameMap {
		"kv-app-footer": AppFooter;
	}
}
