/*
 * Draws one menu twice from the same entries: as a strip of tabs and as a sidebar. Plain entries
 * become tabs or links, nested ones a sub-navigation that opens by hovering or focus in the strip
 * and by a click in the sidebar. Whether it is open lies in the entry itself, so both forms agree
 * after each draw.
 */
import { $ } from "../../../kvw/source/lib/template";
import {
	NavBar,
	type NavItem,
} from "../../../kvw/source/services/router/navigation";
import type { Navigation } from "./navigation.component";
import css from "./style.css?inline";

export default (navigation: Navigation) => {
	const { chat, entries, navbar } = navigation;
	// Set as a property and not as a child, so markup within a title takes effect.
	const title = (entry: NavItem | NavBar) => ({
		"[innerHTML]": navigation.t.html(entry.title),
	});

	// A nested menu has no page of its own here, so its tab gets no address.
	const tab = (entry: NavItem | NavBar) =>
		$(
			"kv-tab",
			{
				key: entry.path,
				href: entry instanceof NavBar ? undefined : entry.href,
				active: entry.active,
			},
			[title(entry)],
		);

	// Only the sidebar passes select; in the strip the inner box has no handler of its own.
	const menu = (
		entry: NavBar,
		properties: object,
		select?: (event: MouseEvent) => void,
	) =>
		$(
			"kv-sub-navigation",
			{ key: entry.path, open: entry.activeMenu, ...properties },
			[
				$(
					"button",
					{
						slot: "header",
						class: "plain link",
						type: "button",
						"aria-expanded": String(entry.activeMenu),
					},
					[title(entry)],
				),
				$("div", { class: "menu", "(click)": select }, entry.children.map(tab)),
			],
		);

	// Unlike focus and blur, these focus events bubble, so the keyboard opens the menu from its
	// header or a tab within.
	const dropDown = (entry: NavBar) =>
		menu(entry, {
			"(mouseenter)": () => navigation.unfold(entry, true),
			"(mouseleave)": () => navigation.unfold(entry, false),
			"(focusin)": () => navigation.unfold(entry, true),
			"(focusout)": () => navigation.unfold(entry, false),
		});

	// A click on an inner tab runs select first, then bubbles to this handler: with activeMenu
	// true the host is told and the menu folds.
	const folder = (entry: NavBar) =>
		menu(
			entry,
			{ "(click)": () => navigation.unfold(entry, !entry.activeMenu) },
			() => navigation.emit("navigation:route-change", { route: entry }),
		);

	// The address stays on the link for clicks that go() leaves to the browser.
	const link = (entry: NavItem) =>
		$(
			"a",
			{
				key: entry.path,
				class: { link: true, active: entry.active },
				href: entry.href,
				"aria-current": entry.active && "page",
				"(click)": (event) => navigation.go(entry, event),
			},
			[title(entry)],
		);

	return [
		$("style", {}, [css]),
		navbar &&
			$(
				"kv-tabs",
				{},
				entries.map((entry) =>
					entry instanceof NavBar ? dropDown(entry) : tab(entry),
				),
			),
		navbar &&
			$("div", { class: "sidebar" }, [
				entries.map((entry) =>
					entry instanceof NavBar ? folder(entry) : link(entry),
				),
				chat &&
					$(
						"button",
						{
							class: "plain link",
							type: "button",
							"(click)": () => navigation.emit("toggleChat"),
						},
						[navigation.t("support_chat")],
					),
			]),
	];
};
