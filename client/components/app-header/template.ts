/*
 * Draws the top bar, and the menu below it while that is open. The first button depends on the
 * length of the router's stack: an arrow with more than one step, otherwise the logo. The menu
 * depends on whether somebody is signed in. Clicks go to the component, which changes its state or
 * the route and renders again.
 */
import { $ } from "../../../kvw/source/lib/template";
import { ROUTER } from "../../../kvw/source/services/router";
import type { AppHeader } from "./app-header.component";
import css from "./style.css?inline";

const LOGO = "logos/lumora/logo-128.png";

export default (header: AppHeader) => {
	const { current, isMoney, notificationsCount, popupOpen, user } = header;
	const logo = () =>
		$("img", { src: header.assetPath(header.logo || LOGO), alt: "" });

	// A menu link, where the route also decides the extras: "about" shows the logo, and the
	// notifications show their count. A count of 0 or the initial empty text gives no bubble.
	const entry = (route: string, label: string, icon?: string) =>
		$("kv-link", { key: route, href: header.link(route) }, [
			$("span", { class: "entry" }, [
				icon && $("kv-icon", { name: icon }),
				route === "about" && $("span", { class: "icon" }, [logo()]),
				header.t(label),
				route === "my-notifications" &&
					Boolean(notificationsCount) &&
					$("kv-bubble", { danger: true }, [notificationsCount]),
			]),
		]);

	// The click passes through changeLocale, which stops it unless a language was chosen;
	// otherwise it would reach the document, where a click closes the menu.
	const language = $(
		"div",
		{
			key: "language",
			class: "entry",
			"(click)": (event) => header.changeLocale(event),
		},
		[
			$("kv-lang", {
				locale: header.locale,
				locales: header.availableLocales,
			}),
		],
	);
	const terms = entry("terms", "terms_and_conditions", "ui--original-info");
	const about = entry("about", "about");

	// The name and id come from the login and show at once. The verification link waits for the
	// wallet's user, which loads separately, and cashier and settings appear only with isMoney.
	const menu = () =>
		current
			? [
					$("div", { key: "user", class: "user" }, [
						$("b", {}, [current.username]),
						` (id: ${current.id})`,
						user &&
							$(
								"kv-link",
								{
									class: ["verification", user.status],
									href: header.link("user-verification"),
								},
								[
									header.t(
										`@verification_statuses.${header.userSwitch(user.status)}`,
									),
								],
							),
					]),
					language,
					entry("my-notifications", "notifications", "ui--notification"),
					isMoney && entry("cashier", "cashier", "ui--cashier"),
					isMoney && entry("my-profile", "settings", "ui--settings_new"),
					terms,
					about,
					$(
						"button",
						{
							key: "log-out",
							class: "plain entry",
							type: "button",
							"(click)": () => header.logout(),
						},
						[$("kv-icon", { name: "ui--log_out" }), header.t("log_out")],
					),
				]
			: [entry("login", "log_in", "ui--user"), language, terms, about];

	// The arrow and the logo have different keys, so they count as two buttons and not one that
	// changes. The logo is disabled for guests, for whom go would refuse tournaments anyway; for
	// others it also starts the way back anew.
	return [
		$("style", {}, [css]),
		$("header", { role: "banner" }, [
			ROUTER.stack.length > 1
				? $(
						"button",
						{
							key: "back",
							class: "plain",
							type: "button",
							"aria-label": header.t("back"),
							"(click)": () => header.back(),
						},
						[$("kv-icon", { name: "ui--left" })],
					)
				: $(
						"button",
						{
							key: "logo",
							class: "plain logo",
							type: "button",
							disabled: !current,
							"aria-label": header.t("routes.tournaments"),
							"(click)": () => header.go("tournaments", true),
						},
						[logo()],
					),
			$("div", { class: "title" }, [
				header.t(`routes.${header.currentRouteName}`),
			]),
			$(
				"button",
				{
					class: "plain",
					type: "button",
					"aria-label": header.t("menu"),
					"aria-expanded": String(popupOpen),
					"(click)": (event) => header.togglePopup(event),
				},
				[$("kv-icon", { name: "ui--overflow_horizontal" })],
			),
		]),
		// On a slow first visit the entries have no names yet.
		popupOpen && $("nav", {}, header.t("about") ? menu() : [$("kv-loader")]),
	];
};
