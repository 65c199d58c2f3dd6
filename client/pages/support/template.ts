/*
 * Draws the support centre: a menu of categories that unfold into links, and beside it the chosen
 * article. What the reader has done is kept on the page and not here: which categories are
 * unfolded, which article is chosen and whether it covers the menu. The handlers write that state
 * and ask for a new drawing, which reads it back.
 */
import "../../../kvw/source/atoms/accordion/accordion";
import "../../../kvw/source/atoms/icons/icons";
import { $ } from "../../../kvw/source/lib/template";
import type { Article } from "../../../kvw/source/models/article";
import { show } from "../../../kvw/source/services/loading/task";
import { segment } from "../../../kvw/source/services/network/request";
import { ROUTER } from "../../../kvw/source/services/router";
import { plain } from "../../../kvw/source/services/texts/markup";
import { articleText, articleToCome } from "../../services/articles";
import { heading } from "../../services/heading";
import css from "./style.css?inline";
import type { SupportPage } from "./support.page";

/** On phones: the way from the article back to the menu. */
function bar(page: SupportPage) {
	const title = "Support";
	const back = () => {
		// This has to change before the render below, which reads it to choose between the button
		// and the plain title.
		page.isArticleShown = false;
		page.render();
	};
	return $("header", {}, [
		page.isArticleShown
			? $("button", { class: "plain title", type: "button", "(click)": back }, [
					$("kv-icon", { name: "ui--left" }),
					title,
				])
			: $("span", { class: "title" }, [title]),
	]);
}

function line(page: SupportPage, { slug = "", title = "" }: Article) {
	const isActive = slug === page.slug;
	return $("li", {}, [
		$(
			"a",
			{
				class: { active: isActive },
				href: `${ROUTER.link("/support-center")}/${segment(slug)}`,
				"aria-current": isActive && "page",
				"(click)": () => scrollTo({ top: 0, behavior: "instant" }),
			},
			[{ "[innerHTML]": title }],
		),
	]);
}

function category(page: SupportPage, one: Article) {
	const { id, title = "" } = one;
	return $(
		"kv-accordion",
		{
			key: id,
			open: Boolean(page.unfolded.get(id)),
			"(openChanged)": ({ open }) => {
				// Kept by id, because the next drawing sets `open` from this map: without the
				// entry, the render below would pass `false` and fold the category again. An id
				// not in the map counts as folded.
				page.unfolded.set(id, open);
				page.render();
			},
		},
		[
			$("div", { slot: "header", class: "head" }, [
				$("span", {}, [{ "[innerHTML]": title }]),
				$("kv-icon", { class: "arrow", name: "ui--right" }),
			]),
			$(
				"ul",
				{},
				page.articlesOf(one).map((article) => line(page, article)),
			),
		],
	);
}

export default (page: SupportPage) => {
	// `article.title` is read further down only once `help` has an answer; until then the heading
	// gets no detail.
	const { article, categories, help, isArticleShown, t } = page;
	// Serves as both the link's target and its visible words, so the text has to be a bare
	// address.
	const mail = t("email");
	return [
		$("style", {}, [css]),
		heading(page, t("@header.routes.support-center"), {
			isHidden: true,
			detail: help.answer && plain(article.title),
		}),
		bar(page),
		$("div", { class: { views: true, over: isArticleShown } }, [
			$("aside", {}, [
				$(
					"nav",
					{ class: "card", "aria-label": t("@header.routes.support-center") },
					categories.map((one) => category(page, one)),
				),
				$("section", { class: "contact" }, [
					$("h2", { class: "section-title" }, [t("contact_support")]),
					$("a", { href: `mailto:${mail}` }, [mail]),
					$("p", { class: "soft" }, [t("work_time")]),
				]),
			]),
			$("article", { "data-start": "" }, [
				show(help, () => articleText(article), { waiting: articleToCome }),
			]),
		]),
	];
};
