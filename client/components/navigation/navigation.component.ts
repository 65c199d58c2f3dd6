import "../../../kvw/source/atoms/sub-navigation/sub-navigation";
import "../../../kvw/source/atoms/tabs/tabs";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import {
	menuOf,
	type NavBar,
	type NavItem,
	register,
	release,
} from "../../../kvw/source/services/router/navigation";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import { current, subscribe } from "../../services/auth.service";
import template from "./template";

/**
 * One of the site's menus, as the user's role allows: a strip of tabs, at 800 px or less a sidebar.
 * It is made for a dark bar.
 *
 * @attr {String} name the menu's name in the navigation service
 * @attr {Boolean} chat adds a link to the support chat to the sidebar
 * @fires navigation:route-change {route}: the sidebar has led to another page
 * @fires toggleChat
 */
@Component("kv")
@Template(template)
@Translation("navigation")
@Attribute("name", String)
@Attribute("chat", Boolean)
export class Navigation extends ComponentElement {
	declare name: string | undefined;
	declare chat: boolean;
	declare t: Translate;
	declare fires: {
		"navigation:route-change": { route: NavItem | NavBar };
		toggleChat: null;
	};

	override attached() {
		register(this.name ?? "", this);
		this.whileAttached(() => release(this)).whileAttached(
			subscribe(() => this.render()),
		);
	}

	/** The menu; nothing as long as none has this name. */
	get navbar(): NavBar | undefined {
		return menuOf(this.name);
	}

	get entries(): (NavItem | NavBar)[] {
		return this.navbar?.visible(current()) ?? [];
	}

	/** Unfolds a menu within this one, wherever it is shown. */
	unfold(menu: NavBar, isUnfolded: boolean) {
		menu.activeMenu = isUnfolded;
		this.render();
	}

	go(route: NavItem, event: MouseEvent) {
		// The browser opens a new tab.
		if (event.ctrlKey || event.metaKey) return;
		event.preventDefault();
		this.kvwConfig.navigate(route.href);
		this.emit("navigation:route-change", { route });
	}
}

export default factory(Navigation);

declare global {
	interface HTMLElementTagNameMap {
		"kv-navigation": Navigation;
	}
}
