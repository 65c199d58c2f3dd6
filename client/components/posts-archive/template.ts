/*
 * Draws the loaded months twice, as accordions by year and as a select. Both end in
 * archive.choose, which marks the month and opens its year. With an empty list neither is drawn.
 */
import "../../../kvw/source/atoms/accordion/accordion";
import "../../../kvw/source/atoms/icons/icons";
import "../../../kvw/source/atoms/select/select";
import { $ } from "../../../kvw/source/lib/template";
import { show } from "../../../kvw/source/services/loading/task";
import type { Day } from "./months";
import type { PostsArchive } from "./posts-archive.component";
import css from "./style.css?inline";

function year(archive: PostsArchive, name: string, months: readonly Day[]) {
	// The archive holds a single open year, so opening 2025 while 2024 is open closes 2024 at the
	// next render.
	const isOpen = archive.openAccordion === name;
	return $(
		"kv-accordion",
		{
			key: name,
			class: { active: isOpen },
			open: isOpen,
			"(openChanged)": ({ open }) => {
				// A report of opening for a year that was already drawn open is dropped, so
				// change:openAccordion isn't emitted a second time for it.
				if (!open) archive.close(name);
				else if (!isOpen) archive.open(name);
			},
		},
		[
			$("div", { slot: "header", class: "head" }, [
				name,
				$("kv-icon", { class: "arrow", name: "ui--right" }),
			]),
			$(
				"div",
				{ class: "months" },
				months.map((month) =>
					$(
						"button",
						{
							class: { plain: true, active: archive.isChosen(month) },
							type: "button",
							"aria-pressed": String(archive.isChosen(month)),
							"(click)": () => archive.choose(month),
						},
						[month.format("MMMM")],
					),
				),
			),
		],
	);
}

export default (archive: PostsArchive) => {
	const { chosen, months, t, years } = archive;
	const wide = () =>
		$("div", { class: "wide" }, [
			$("h2", { class: "section-title" }, [`${t("archives")}:`]),
			$(
				"div",
				{ class: "card" },
				years.map(([name, months]) => year(archive, name, months)),
			),
		]);
	const narrow = (all: readonly Day[]) =>
		$(
			"kv-select",
			{
				class: "narrow",
				placeholder: t("select_date"),
				value: chosen?.format("MMMM YYYY"),
				"(valueChanged)": ({ value }) => {
					// An option's value is its month's format() string, so the same call finds the
					// month again; a value that matches none is ignored.
					const month = all.find((one) => one.format() === value);
					if (month) archive.choose(month);
				},
			},
			all.map((month) =>
				$(
					"option",
					{ value: month.format(), selected: archive.isChosen(month) },
					[month.format("MMMM, YYYY")],
				),
			),
		);
	return [
		$("style", {}, [css]),
		show(months, (all) => all.length > 0 && [wide(), narrow(all)]),
	];
};
