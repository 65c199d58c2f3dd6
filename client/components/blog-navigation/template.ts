/*
 * Draws the offered categories twice, as pills and as a select, from the answer of one task. Both
 * pass the category to choose(), which keeps it and renders, so the two agree.
 */
import "../../../kvw/source/atoms/select/select";
import "../../../kvw/source/atoms/tab/tab";
import { $ } from "../../../kvw/source/lib/template";
import { show } from "../../../kvw/source/services/loading/task";
import type { BlogNavigation, Choice } from "./blog-navigation.component";
import css from "./style.css?inline";

export default (navigation: BlogNavigation) => {
	const { chosen, offered, t } = navigation;
	// The active pill is found by identity, so chosen must be an object out of the task's answer,
	// not an equal copy.
	const pills = (categories: readonly Choice[]) =>
		$(
			"div",
			{ class: "pills" },
			categories.map((category) =>
				$(
					"kv-tab",
					{
						rounded: true,
						active: category === chosen,
						"(click)": () => navigation.choose(category),
					},
					[navigation.label(category)],
				),
			),
		);
	// Options carry slugs, so the value is turned back into its category; one that matches none
	// gives choose(undefined), which clears the choice.
	const select = (categories: readonly Choice[]) =>
		$(
			"kv-select",
			{
				placeholder: t("select_category_placeholder"),
				value: chosen && navigation.label(chosen),
				"(valueChanged)": ({ value }) =>
					navigation.choose(categories.find(({ slug }) => slug === value)),
			},
			categories.map((category) =>
				$("option", { value: category.slug, selected: category === chosen }, [
					navigation.label(category),
				]),
			),
		);
	return [
		$("style", {}, [css]),
		show(offered, (categories) => [pills(categories), select(categories)]),
	];
};
