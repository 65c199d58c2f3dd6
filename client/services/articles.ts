import type { ComponentElement } from "../../kvw/source/lib/component";
import { $, type VNode } from "../../kvw/source/lib/template";
import { Article, type ArticleData } from "../../kvw/source/models/article";
import { config } from "../../kvw/source/services/config";
import { StrayAnswer } from "../../kvw/source/services/network/request";
import { reveal } from "../../kvw/source/services/page/reveal";
import { plain } from "../../kvw/source/services/texts/markup";
import { focusOn } from "./enter-page";
import { entitle } from "./heading";

/** A list of the editors' site. In its place may come an error object, which says nothing about the list. */
export function items<T>(answer: T[]): T[] {
	if (Array.isArray(answer)) return answer;
	throw new StrayAnswer("No list");
}

/**
 * When an item was published. The site's own `date` is the time where its editors are, without saying
 * where that is: elsewhere it may name another day, and a month in which the site finds nothing.
 */
export const publishedAt = ({ date, date_gmt }: ArticleData): string =>
	date_gmt ? `${date_gmt}Z` : String(date ?? "");

/** An item of the editors' site in the present language: it comes with all of them. */
export const article = (item: ArticleData): Article =>
	new Article({ ...item, date: publishedAt(item) }, config.lang);

/** Stands where there is nothing at an address. */
export const notFound = new Article({
	title: "Not Found",
	content: "Broken link!!",
});

/** The main heading of a page that shows an article. */
export function articleHeading(
	page: ComponentElement,
	{ title = "" }: Article,
): VNode {
	entitle(page, plain(title));
	return $("h1", { class: "title" }, [{ "[innerHTML]": title }]);
}

/**
 * The browser looks for the place that a link names in the document alone, not in an element, and on
 * the phone page it would write it over the address.
 */
function followInside(event: MouseEvent): void {
	const text = event.currentTarget as HTMLElement;
	const link = (event.target as Element).closest("a");
	const [mark, ...name] = link?.getAttribute("href") ?? "";
	if (mark !== "#") return;
	event.preventDefault();
	const id = decodeURIComponent(name.join(""));
	const place = text.querySelector<HTMLElement>(`[id="${CSS.escape(id)}"]`);
	focusOn(place, { preventScroll: true });
	reveal(place);
}

/** What editors have written, with the links to its own headings; `look/prose.css` dresses it. */
export const articleText = ({ content = "" }: Article): VNode =>
	$("div", { class: "prose content", "(click)": followInside }, [
		{ "[innerHTML]": content },
	]);

/** The shape of an article that is on its way. */
export const articleToCome = (): VNode =>
	$("div", { class: "prose", "aria-busy": "true" }, [
		$("p", { "aria-hidden": "true" }, [
			$("span", { class: "skeleton" }, [
				"A line of a text to come. ".repeat(9),
			]),
		]),
	]);
