/*
 * Draws the articles of one category beside a column of buttons, one for each category. A click
 * stores the category on the page and renders again, so the template keeps no state of its own.
 * That category decides which button is pressed and which articles show, and their texts go in as
 * markup.
 */
import "../../../kvw/source/atoms/icons/icons";
import { $ } from "../../../kvw/source/lib/template";
import { heading } from "../../services/heading";
import { type AboutPage, type Category, categories } from "./about.page";
import css from "./style.css?inline";

export default (page: AboutPage) => {
	const { selectedCategory } = page;
	// The category is a plain field of the page, so the render that follows the assignment is what
	// brings the change to the screen.
	const select = (category: Category) => {
		page.selectedCategory = category;
		page.render();
	};
	// On a slow first visit there is nothing to read yet.
	if (!page.t("categories.about.aside")) return [];
	return [
		$("style", {}, [css]),
		heading(page, page.t("@header.routes.about"), { isHidden: true }),
		$("div", { class: "content" }, [
			$(
				"aside",
				{},
				(Object.keys(categories) as Category[]).map((category) =>
					$(
						"button",
						{
							class: { plain: true, selected: category === selectedCategory },
							type: "button",
							"aria-pressed": String(category === selectedCategory),
							"(click)": () => select(category),
						},
						[
							page.t(`categories.${category}.aside`),
							$("kv-icon", { name: "ui--right" }),
						],
					),
				),
			),
			$(
				"section",
				{},
				categories[selectedCategory].map((article) =>
					$("div", { class: "article", key: article }, [
						{
							"[innerHTML]": page.t.html(
								`categories.${selectedCategory}.${article}`,
							),
						},
					]),
				),
			),
		]),
	];
};
