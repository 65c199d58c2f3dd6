/*
 * Draws the page header from the state of the component, afresh on each call: a style sheet, the
 * banner and, if there is an account module, its panel. Whether somebody is signed in (`current`)
 * decides between the guest's buttons and the balance with the avatar. With `disableNavigation`
 * the menu button, the navigation and those account controls are gone, while both logos and the
 * skip link stay. Clicks go back to methods of the header, so nothing is kept here.
 */
import { $ } from "../../../kvw/source/lib/template";
import screen from "../../../kvw/source/services/page/screen";
import { ROUTER } from "../../../kvw/source/services/router";
import { skipToStart } from "../../services/enter-page";
import type { Header } from "./header.component";
import css from "./style.css?inline";

export default (header: Header) => {
	const { account, current, disableNavigation, kvwConfig, menuOpen, t } =
		header;

	// Keeps the browser from following `#page`, which would change the address; `skipToStart`
	// makes the move instead.
	const skip = (event: Event) => {
		event.preventDefault();
		skipToStart();
	};
	// Drops the event of the click or route change, so that the method gets no argument.
	const toggleMenu = () => header.toggleMenu();
	const menuButton = () =>
		$(
			"button",
			{
				key: "menu",
				class: "plain menu",
				type: "button",
				"aria-label": t("menu"),
				"aria-expanded": String(menuOpen),
				"(click)": toggleMenu,
			},
			[$("kv-icon", { name: menuOpen ? "ui--cross" : "ui--menu" })],
		);
	const clock = () => $("qlo-clock", { key: "clock" });
	const logo = (path: string | undefined, name: string, click?: () => void) =>
		$("a", { class: `logo ${name}`, href: "/front", "(click)": click }, [
			$("img", { src: header.assetPath(path), alt: t("home") }),
		]);

	const language = () =>
		$("kv-lang", {
			locale: kvwConfig.lang,
			locales: JSON.stringify(header.locales),
		});

	// The clock stands outside the conditions: a guest still sees it where navigation is disabled,
	// whereas `signedIn` then yields nothing at all.
	const guest = () => [
		clock(),
		!disableNavigation &&
			$("div", { key: "enter", class: "enter" }, [
				$(
					"kv-button",
					{ transparent: true, primary: true, href: ROUTER.link("login") },
					[t("log_in")],
				),
				$("kv-button", { accent: true, href: ROUTER.link("register") }, [
					t("register"),
				]),
				language(),
			]),
		!disableNavigation &&
			$(
				"kv-button",
				{ key: "narrow", class: "narrow", accent: true, href: "/auth/login" },
				[t("sign_up_or_log_in")],
			),
	];

	// On a device the console button is left out, whatever the header itself says.
	const hasConsole = !screen.isDevice && header.hasConsole;
	const signedIn = () =>
		!disableNavigation && [
			clock(),
			hasConsole &&
				$(
					"kv-button",
					{
						key: "console",
						class: "console",
						accent: true,
						"(click)": () => header.orrinAdmin(),
					},
					["Orrin Admin"],
				),
			$("div", { key: "balance", class: "balance" }, [
				account?.balance(header),
				account?.avatar(header),
			]),
		];

	return [
		$("style", {}, [css]),
		$("header", { role: "banner", class: { staging: header.isStaging } }, [
			$("a", { class: "skip", href: "#page", "(click)": skip }, [t("skip")]),
			logo(header.logo, "full"),
			!disableNavigation && menuButton(),
			logo(header.logosmall, "small", toggleMenu),
			!disableNavigation &&
				$(
					"nav",
					{ key: "nav", class: { open: menuOpen }, tabindex: menuOpen && -1 },
					[
						$(
							"div",
							{ class: "menus", "(navigation:route-change)": toggleMenu },
							[
								$("kv-navigation", { name: "main" }),
								$("kv-navigation", {
									name: "info",
									chat: header.hasChat,
									"(toggleChat)": () => header.toggleChat(),
								}),
								// A user finds it in the account panel.
								!current &&
									$("div", { class: "language" }, [t("language"), language()]),
							],
						),
					],
				),
			$("div", { class: "right" }, [current ? signedIn() : guest()]),
		]),
		account?.panel(header),
	];
};
