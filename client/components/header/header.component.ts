import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/icons/icons";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { bound } from "../../../kvw/source/lib/util";
import type { Notification } from "../../../kvw/source/models/notification";
import { Account } from "../../../kvw/source/models/tillora/account";
import { User } from "../../../kvw/source/models/tillora/user";
import "../../../kvw/source/molecules/lang/lang";
import emitter from "../../../kvw/source/services/emitter";
import type { LoginPayload } from "../../../kvw/source/services/login-token";
import screen from "../../../kvw/source/services/screen";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/translation";
import { countUnread, followUnread } from "../../../kvw/source/services/unread";
import webSocket from "../../../kvw/source/services/web-socket";
import { loadWalletUser, offeredLocales } from "../../services/account.service";
import { current, subscribe, unsubscribe } from "../../services/auth.service";
import "../clock/clock.component";
import "../navigation/navigation.component";
import template from "./template";

declare module "../../../kvw/source/services/config" {
	interface Configuration {
		/** Address of the operators' administration console. */
		orrincc?: string;
	}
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
	#release: (() => void)[] = [];

	/** What it hears on the page's bus. */
	readonly #heard: Record<string, (data: never) => unknown> = {
		"notifications:count": ({ count }: { count: number }) => {
			this.notificationsCount = count;
			this.render();
		},
		"navigation:disable": () => this.#disable(true),
		"navigation:enable": () => this.#disable(false),
		"financial:deposit": () => this.deposit(),
		"success:transaction-request": ({
			transactionRequest: request,
		}: {
			transactionRequest?: { id: number; flow?: string };
		} = {}) => {
			if (request?.flow !== "api") return;
			emitter.emit("user:status");
			this.kvwConfig.navigate(`/success/${request.id}`);
		},
		"error:transaction-request": () => this.kvwConfig.navigate("/error"),
		"user:logout": () => {
			this.#isLeaving = true;
			this.closePanels();
			this.render();
		},
	};

	override created() {
		this.on("financial:deposit", "kv-balance", () => this.deposit());
		this.on("notification:click", "kv-notifications", (event) =>
			this.#follow(event),
		);
	}

	override attached() {
		for (const [name, callback] of Object.entries(this.#heard))
			emitter.on(name, callback);
		const viewPort = document.querySelector(".kv-view-port-wrapper");
		viewPort?.addEventListener("click", this.closePanels);
		window.addEventListener("popstate", this.closePanels);
		webSocket
			.on("accounts:my", this.takeAccount)
			.on("verifications:status", this.takeAccount)
			.on("tournament-canceled", this.reloadAfresh)
			.on("notifications:count", followUnread)
			.on("notifications:item", followUnread);
		subscribe(this.followSession);
		this.#release = [
			screen.observe(() => this.#onResize()),
			() => viewPort?.removeEventListener("click", this.closePanels),
			() => window.removeEventListener("popstate", this.closePanels),
		];
		this.reload();
	}

	override detached() {
		for (const [name, callback] of Object.entries(this.#heard))
			emitter.off(name, callback);
		for (const release of this.#release) release();
		unsubscribe(this.followSession);
		webSocket
			.off("accounts:my", this.takeAccount)
			.off("verifications:status", this.takeAccount)
			.off("tournament-canceled", this.reloadAfresh)
			.off("notifications:count", followUnread)
			.off("notifications:item", followUnread);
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

	get hasChat(): boolean {
		return Boolean(this.kvwConfig.olark);
	}

	/** Loads what the header shows. What fails to load leaves it as it is. */
	reload(params?: { $reload?: boolean }) {
		this.render();
		if (this.current) {
			import("./account").then((account) => {
				this.account = account;
				this.render();
			}, console.warn);
			loadWalletUser(params).then(() => this.render(), console.warn);
			countUnread().catch(console.warn);
		}
		offeredLocales().then((locales) => {
			this.locales = locales;
			this.render();
		}, console.warn);
	}

	@bound
	followSession() {
		this.reload();
	}

	@bound
	reloadAfresh() {
		this.reload({ $reload: true });
	}

	@bound
	takeAccount(data: object) {
		Account.resolve(data);
		this.render();
	}

	#disable(isDisabled: boolean) {
		this.disableNavigation = isDisabled;
		this.render();
	}

	/** A notification may lead somewhere. */
	#follow({ notification }: Event & { notification?: Notification }) {
		const address = notification?.redirectUrl;
		if (!address) return;
		this.kvwConfig.navigate(address);
		this.toggleAccount();
	}

	/** On phones, opens the menu beside the page or closes it. */
	toggleMenu() {
		// On wider screens the menu stands in the bar.
		if (!screen.isMobile) return;
		this.menuOpen = !this.menuOpen;
		const main = document.querySelector("main");
		shift(main, this.menuOpen ? "60vw" : undefined);
		if (this.menuOpen) main?.style.setProperty("touch-action", "none");
		else main?.style.removeProperty("touch-action");
		this.render();
	}

	toggleAccount() {
		const panel = this.shadowRoot?.querySelector("aside");
		if (!panel) return;
		this.accountOpen = !this.accountOpen;
		const { width } = getComputedStyle(panel);
		shift(document.body, this.accountOpen ? `-${width}` : undefined);
		this.render();
	}

	@bound
	closePanels() {
		if (this.accountOpen) this.toggleAccount();
		if (this.menuOpen) this.toggleMenu();
	}

	#onResize() {
		const main = document.querySelector("main");
		// The menu stands in the bar again.
		if (!screen.isMobile && this.menuOpen) {
			this.menuOpen = false;
			shift(main);
			main?.style.removeProperty("touch-action");
		}
		if (screen.size === "desktop" && this.accountOpen) {
			this.accountOpen = false;
			shift(document.body);
		}
		this.render();
	}

	toggleChat() {
		document.querySelector("kv-olark")?.toggleChat();
		this.toggleMenu();
	}

	async deposit() {
		const { current } = this;
		if (!current) return;
		const { deposit } = await import("./deposit");
		await deposit(this, current.id).catch(console.warn);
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
