import type { ComponentElement } from "../../kvw/source/lib/component";
import { $, type VNode } from "../../kvw/source/lib/template";
import { announce } from "../../kvw/source/services/page/announce";

/** The host page's own title, which follows the page's. */
const site = document.title;

/** What has been said last. */
let said = "";

/**
 * Names a page in the tab, and tells those who hear it that they are on another one. Templates call it,
 * so the name follows the language; a page that another one places doesn't change it. `detail` tells
 * one tab from another of the same page.
 */
export function entitle(
	page: ComponentElement,
	name: string,
	detail?: string | null,
): void {
	// On a slow first visit the name is still to come.
	if (!name || page.getRootNode() !== document) return;
	document.title = [detail, name, site].filter(Boolean).join(" – ");
	if (name === said) return;
	said = name;
	announce(name);
}

interface Options {
	/** The layout shows none: the heading is for those who hear the page. */
	isHidden?: boolean;
	detail?: string | null | undefined;
	/** Whom the page is about. */
	person?: string | undefined;
}

/** The main heading of a page, which also names it. */
export function heading(
	page: ComponentElement,
	name: string,
	{ detail, isHidden, person }: Options = {},
): VNode {
	entitle(page, name, person ?? detail);
	return $("h1", { class: isHidden ? "visually-hidden" : "title" }, [
		name,
		person && [": ", $("bdi", { "data-private": "" }, [person])],
	]);
}
