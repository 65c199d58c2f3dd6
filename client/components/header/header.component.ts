import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/icons/icons";
import { moduleFor } from "../../../kvw/source/atoms/module-loader/module-loader";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import type { Notification } from "../../../kvw/source/models/notification";
import { User } from "../../../kvw/source/models/tillora/user";
import "../../../kvw/source/molecules/lang/lang";
import emitter from "../../../kvw/source/services/emitter";
import { soon } from "../../../kvw/source/services/live/soon";
import {
	countUnread,
	followUnread,
} from "../../../kvw/source/services/live/unread";
import webSocket from "../../../kvw/source/services/live/web-socket";
import type { LoginPayload } from "../../../kvw/source/services/network/login-token";
import {
	drawAtRest,
	restPointer,
} from "../../../kvw/source/services/overlays/focus";
import { openLayer } from "../../../kvw/source/services/overlays/layer";
import screen from "../../../kvw/source/services/page/screen";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import { loadWalletUser, offeredLocales } from "../../services/account.service";
import { current, subscribe } from "../../services/auth.service";
import "../clock/clock.component";
import "../navigation/navigation.component";
import template from "./template";

declare module "../../../kvw/source/services/config" {
	interface Configuration {
		/** Address of the operators' administration console. */
		orrincc?: string;
	}
}

interface Count {
	count: number;
}

/** What the header shows to a signed-in user only, loaded when there is one. */
type AccountModule = typeof import("./account");

const shift = (element: HTMLElement | null, distance?: string) =>
	distance
		? element?.style.setProperty("transform", `translate3d(${distance}, 0, 0)`)
		: element?.style.removeProperty("transform");

/**
 * The bar above the website's pages: the menus, the server's time, and the way in or the signed-in
 * user's account, whose panel lies beside the page. The page moves aside for it, and on phones for
 * the menu.
 *
 * On the page's bus it hears `navigation:disable` and `navigation:enable` (menus and account go and
 * come), and `financial:deposit` (opens the deposit dialog).
 *
 * @attr {String} logo asset path of the full logo
 * @attr {String} logosmall asset path of the small logo
 */
@Component("kv")
@Template(template)
@Translation("header")
@Attribute("logo", String)
@Attribute("logosmall", String)
export class Header extends ComponentElement {
	declare t: Translate;
	declare logo: string | undefined;
	declare logosmall: string | undefined;

	activeTab: "account_info" | "notification" = "account_info";
	menuOpen = false;
	accountOpen = false;
	disableNavigation = false;
	/** The languages that the brand offers. */
	locales: string[] = [];
	notificationsCount: number | "" = "";
	account?: AccountModule;

	#isLeaving = false;
	/** Gives the page back that makes way for a panel. */
	#uncover?: (() => void) | undefined;

	override created() {
		this.on("financial:deposit", "kv-balance", () => this.deposit());
		this.on("notification:click", "kv-notifications", (event) =>
			this.#follow(event),
		);
	}

	override attached() {
		this.#listenToBus();
		this.#listenToServer();
		this.#listenToPage();
		this.whileAttached(subscribe(() => this.reload()));
		this.reload();
	}

	#listenToServer() {
		const show = () => this.render();
		const again = soon(this, () => this.reload({ $reload: true }));
		this.listen(webSocket, "accounts:my verifications:status", show)
			.listen(webSocket, "tournament-canceled", again)
			.listen(emitter, "socket:return", again);
		followUnread(this);
	}

	#listenToPage() {
		this.listen(window, "resize", () => this.#makeRoom()).whileAttached(
			screen.observe(() => this.#onResize()),
		);
	}

	#listenToBus() {
		const go = (path: string) => this.kvwConfig.navigate(path);
		this.listen(emitter, "notifications:count", ({ count }: Count) => {
			this.notificationsCount = count;
			this.render();
		})
			.listen(emitter, "navigation:disable", () => this.#disable(true))
			.listen(emitter, "navigation:enable", () => this.#disable(false))
			.listen(emitter, "financial:deposit", () => this.deposit())
			.listen(emitter, "user:balance token:dropped", () => this.render())
			.listen(emitter, "success:transaction-request", (payment) => {
				const request =
					payment === "nothing" ? undefined : payment.transactionRequest;
				if (request?.flow !== "api") return;
				emitter.emit("user:status");
				go(`/success/${request.id}`);
			})
			.listen(emitter, "error:transaction-request", () => go("/error"))
			.listen(emitter, "route:changed", () => {
				// The bar has led there.
				if (this.menuOpen && !screen.isMobile) this.toggleMenu();
			})
			.listen(emitter, "user:logout", () => {
				this.#isLeaving = true;
				this.closePanels();
				this.render();
			});
	}

	/** Who is signed in; nothing from the moment of signing out. */
	get current(): LoginPayload | undefined {
		return this.#isLeaving ? undefined : current();
	}

	/** The wallet's record of the signed-in user, once it has arrived. */
	get user(): User | undefined {
		return this.current && User.current;
	}

	get isStaging(): boolean {
		return Boolean(this.kvwConfig.staging?.includes(location.hostname));
	}

	/** Administrators find the operators' console in the bar, or in the panel where that has no room. */
	get hasConsole(): boolean {
		return Boolean(this.kvwConfig.orrincc) && this.current?.role === "admin";
	}

	get hasChat(): boolean {
		return Boolean(this.kvwConfig.olark);
	}

	/** Loads what the header shows. What fails to load leaves it as it is. */
	reload(params?: { $reload?: boolean }) {
		this.render();
		const show = () => this.render();
		if (this.current) {
			this.#loadAccount().catch(console.warn);
			this.latest("user", loadWalletUser(params)).then(show, console.warn);
			countUnread(this);
		}
		this.latest("languages", offeredLocales()).then((locales) => {
			this.locales = locales ?? this.locales;
			this.render();
		}, console.warn);
	}

	async #loadAccount() {
		this.account = await import("./account");
		this.render();
		await this.account.loadRecorder(this);
	}

	#disable(isDisabled: boolean) {
		this.disableNavigation = isDisabled;
		this.render();
	}

	/** A notification may lead somewhere. */
	#follow({ notification }: { notification: Notification }) {
		const address = notification.redirectUrl;
		if (!address) return;
		this.kvwConfig.navigate(address);
		this.toggleAccount();
	}

	/** Of the bar, only the button that closes the panel is in sight for sure. */
	#cover(isOpen: boolean, panel: string, button: string) {
		const find = (selector: string) =>
			this.shadowRoot?.querySelector<HTMLElement>(selector);
		const element = find(panel);
		// "Log out" comes where the avatar was, and a link where the menu's button was: on a slow phone late.
		if (isOpen) drawAtRest(this, () => restPointer(this));
		this.#uncover?.();
		this.#uncover =
			isOpen && element
				? openLayer(element, () => this.closePanels(), {
						beside: find(button),
						fallback: () => find(button),
					})
				: undefined;
	}

	/** On phones, opens the menu beside the page or closes it. */
	toggleMenu() {
		// On wider screens the menu stands in the bar.
		if (!screen.isMobile && !this.menuOpen) return;
		this.menuOpen = !this.menuOpen;
		this.#placeMenu();
		this.render();
	}

	/** Beside the page, which makes room for it, as long as the bar has none. */
	#placeMenu() {
		const isBeside = this.menuOpen && screen.isMobile;
		this.#cover(isBeside, "nav", ".menu");
		shift(document.querySelector("main"), isBeside ? "60vw" : undefined);
	}

	get #panel(): HTMLElement | null | undefined {
		return this.shadowRoot?.querySelector("aside");
	}

	toggleAccount() {
		if (!this.#panel && !this.accountOpen) return;
		if (this.menuOpen) this.toggleMenu();
		this.accountOpen = !this.accountOpen;
		this.#cover(this.accountOpen, "aside", ".avatar");
		this.#makeRoom();
		this.render();
	}

	/** The page moves aside by the width of the account panel, which follows the window's. */
	#makeRoom() {
		const panel = this.accountOpen && this.#panel;
		shift(
			document.body,
			panel ? `-${getComputedStyle(panel).width}` : undefined,
		);
	}

	closePanels() {
		if (this.accountOpen) this.toggleAccount();
		if (this.menuOpen) this.toggleMenu();
	}

	/** On a phone nothing of the page can be read beside the panel in which the language was chosen. */
	onLocale() {
		if (screen.isMobile) this.closePanels();
	}

	#onResize() {
		if (screen.size === "desktop") this.closePanels();
		// A phone held sideways has the menu in the bar. When it is turned back, the menu is still open.
		const isBeside = Boolean(this.#uncover);
		if (this.menuOpen && isBeside !== screen.isMobile) this.#placeMenu();
		this.render();
	}

	toggleChat() {
		document.querySelector("kv-olark")?.toggleChat();
		this.toggleMenu();
	}

	async deposit() {
		if (!this.current || this.kvwConfig.isDepositCashoutDisabled()) return;
		const { deposit } = await moduleFor(
			() => import("../../services/payment-dialogs"),
		);
		if (this.accountOpen) this.toggleAccount();
		deposit();
	}

	/** Opens the operators' console, where administrators sign in on their own. */
	orrinAdmin() {
		const { orrincc = "", whiteLabel = "" } = this.kvwConfig;
		const address = new URL(orrincc, location.href);
		address.searchParams.set("whiteLabel", whiteLabel);
		window.open(address, "orrin-admin");
	}
}

export default factory(Header);

declare global {
	interface HTMLElementTagNameMap {
		"kv-header": Header;
	}
}
