/*
 * Draws the bottom bar from the component's state: a tab for each route, or for a guest the logo
 * and a mail link.
 */
import { $ } from "../../../kvw/source/lib/template";
import type { AppFooter } from "./app-footer.component";
import css from "./style.css?inline";

export default (footer: AppFooter) => {
	const { currentRoute, isGuest, logo, routes } = footer;

	// The route gives the text's key without its slash, so "/my-games" reads routes.my-games.
	const tab = ([route, icon]: [string, string]) =>
		$(
			"a",
			{
				key: route,
				class: { current: route === currentRoute },
				href: footer.link(route),
				"aria-current": route === currentRoute && "page",
				"(click)": (event) => {
					// Keeps the browser from following the link itself, as go changes the route.
					event.preventDefault();
					footer.go(route);
				},
			},
			[
				$("kv-icon", { name: `ui--app-icon-${icon}` }),
				footer.t(`routes.${route.slice(1)}`),
			],
		);

	const guest = () => {
		const address = footer.t("support-email");
		return [
			$("img", { src: footer.assetPath(logo), alt: "" }),
			$("a", { href: `mailto:${address}` }, [address]),
		];
	};

	return [
		$("style", {}, [css]),
		$("nav", { class: { guest: isGuest } }, [
			isGuest ? guest() : Object.entries(routes).map(tab),
		]),
	];
};
