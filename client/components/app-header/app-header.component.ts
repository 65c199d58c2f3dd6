import "../../../kvw/source/atoms/bubble/bubble";
import "../../../kvw/source/atoms/icons/icons";
import "../../../kvw/source/atoms/link/link";
import "../../../kvw/source/atoms/loader/loader";
import { moduleFor } from "../../../kvw/source/atoms/module-loader/module-loader";
import "../../../kvw/source/molecules/lang/lang";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { User } from "../../../kvw/source/models/tillora/user";
import emitter from "../../../kvw/source/services/emitter";
import { soon } from "../../../kvw/source/services/live/soon";
import {
	countUnread,
	followUnread,
} from "../../../kvw/source/services/live/unread";
import webSocket from "../../../kvw/source/services/live/web-socket";
import type { LoginPayload } from "../../../kvw/source/services/network/login-token";
import { openLayer } from "../../../kvw/source/services/overlays/layer";
import { isPhone } from "../../../kvw/source/services/page/phone-shell";
import { ROUTER } from "../../../kvw/source/services/router";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import {
	loadWalletUser,
	offeredLocales,
	verificationKey,
} from "../../services/account.service";
import { current, logout, subscribe } from "../../services/auth.service";
import { setSecureStorageValue } from "../../services/secure-storage";
import urlRouter from "../../services/url-router";
import template from "./template";
import { wayBack } from "./way-back";

interface Count {
	count: number;
}

/** Where somebody who isn't signed in may go. */
const open = ["login", "terms", "about"];

/**
 * The phone's top bar: the way back or the logo, the title of the page, and a menu. It keeps the
 * router's way back.
 *
 * Custom properties: `--app-header-verification-link-display`.
 *
 * @attr {String} logo address or asset path of the brand's logo
 */
@Component("kv")
@Template(template)
@Translation("header")
@Attribute("logo", String)
export class AppHeader extends ComponentElement {
	declare logo: string | undefined;
	declare t: Translate;

	notificationsCount: number | "" = "";
	/** The languages that the brand offers. */
	locales: string[] = [];
	popupOpen = false;

	/** Gives the page back that lies behind the open menu. */
	#uncover?: (() => void) | undefined;

	override created() {
		const present = ROUTER.current;
		if (present) ROUTER.root(present);
	}

	override attached() {
		const close = () => this.#toggle(false);
		const show = () => this.render();
		const again = soon(this, () => this.reload({ $reload: true }));
		this.listen(emitter, "route:changed", this.#follow)
			.listen(emitter, "notifications:count", ({ count }: Count) => {
				this.notificationsCount = count;
				this.render();
			})
			.listen(emitter, "button:clicked", close)
			.listen(emitter, "socket:return", again)
			.listen(emitter, "token:dropped", show)
			.listen(emitter, "financial:deposit", () => this.deposit())
			.listen(document, "click", close)
			.listen(webSocket, "accounts:my verifications:status", show);
		followUnread(this);
		this.whileAttached(subscribe(() => this.reload()));
		this.reload();
	}

	readonly #follow = (request: BusMessages["route:changed"][0]) => {
		const { isReplacing, path, samePage } = request;
		const found = ROUTER.routeFor(path);
		// What has no name goes by that of the address which led to it.
		if (found || !(isReplacing || samePage)) {
			const { stack } = ROUTER;
			// Who has signed in doesn't go back to the log-in page.
			const way = stack[0]?.name === "login" && this.current ? [] : stack;
			ROUTER.stack = wayBack(way, found ?? { path, modals: [] }, request);
		}
		this.render();
	};

	/** Goes to a named route; with `root`, the way back begins anew there. */
	go(route: string, root = false) {
		if (!this.current && !open.includes(route)) return;
		ROUTER.go(route);
		const present = root && ROUTER.current;
		if (present) ROUTER.root(present);
		this.render();
	}

	/** The same way as the phone's own button. */
	back() {
		urlRouter.back();
	}

	togglePopup(event: Event) {
		event.stopPropagation();
		this.#toggle(!this.popupOpen);
	}

	#toggle(isOpen: boolean) {
		if (isOpen === this.popupOpen) return;
		this.popupOpen = isOpen;
		this.#uncover?.();
		// The bar stays in sight above the menu, and in use.
		this.#uncover = isOpen
			? openLayer(this, () => this.#toggle(false))
			: undefined;
		this.render();
	}

	/** Loads what the menu shows. What fails to load leaves it as it is. */
	reload(params?: { $reload?: boolean }) {
		const show = () => this.render();
		if (this.current) {
			this.latest("user", loadWalletUser(params)).then(show, console.warn);
			countUnread(this);
		}
		this.latest("languages", offeredLocales()).then((locales) => {
			this.locales = locales ?? this.locales;
			this.render();
		}, console.warn);
	}

	/** The key of the text for how far the check of the user's identity has come. */
	userSwitch(status: string): string {
		return verificationKey(status);
	}

	/** A click within the language list leaves the menu open, unless it chooses one. */
	changeLocale(event: Event) {
		const isChoice = event
			.composedPath()
			.some(
				(node) =>
					node instanceof Element &&
					node.classList.contains("dropdwon-content"),
			);
		if (!isChoice) event.stopPropagation();
	}

	/** Somebody lacks the money for what he wants to play. */
	async deposit() {
		if (!this.current || this.kvwConfig.isDepositCashoutDisabled()) return;
		const { deposit } = await moduleFor(
			() => import("../../services/payment-dialogs"),
		);
		deposit();
	}

	logout() {
		if (isPhone()) setSecureStorageValue("login", "");
		logout("/login");
	}

	/** The wallet's record of who is signed in, once it has arrived. */
	get user(): User | undefined {
		return User.current;
	}

	get currentRouteName(): string {
		const route = ROUTER.current ?? ROUTER.stack.findLast(({ name }) => name);
		return (route?.name ?? "default").replace(/^\//, "");
	}

	get locale(): string {
		return this.kvwConfig.lang;
	}

	get availableLocales(): string {
		return JSON.stringify(this.locales);
	}

	get current(): LoginPayload | undefined {
		return current();
	}

	get isMoney(): boolean {
		return Boolean(this.kvwConfig.isMoney);
	}
}

export default factory(AppHeader);

declare global {
	interface HTMLElementTagNameMap {
		"kv-app-header": AppHeader;
	}
}
