import "../../atoms/table/table";
import { $, type Child, type VNode } from "../../lib/template";
import type { Season } from "../../models/season";
import type { Tournament } from "../../models/tournament";
import "../../molecules/seasons/seasons";
import "../../organisms/dashboard/dashboard";
import "../../organisms/predictions-dashboard/predictions-dashboard";
import type { LoadState } from "../loading/task";
import type { SettlementList } from "./settlement";

/** One column; `look/settlement.css` knows some by their names. */
export interface Column {
	name: string;
	/** None above a button that says it by itself. */
	title?: string;
	content: (tournament: Tournament) => Child;
}

/** The seasons to choose from, once it is known that they can be had. */
export const seasonStrip = (
	{ season, seasons }: SettlementList,
	sport: string | undefined,
	choose: (season: Season) => unknown,
): Child =>
	seasons.answer &&
	$("kv-seasons", {
		season,
		sport,
		"(seasonChanged)": (event) => {
			// The list tells of the change itself.
			event.stopPropagation();
			choose(event.season);
		},
	});

/** The button makes the row's press one for the keyboard, too. */
export const nameOf = (list: SettlementList, tournament: Tournament): VNode =>
	$(
		"button",
		{
			type: "button",
			class: "plain choose",
			"aria-pressed": String(tournament === list.tournament),
		},
		[$("bdi", {}, [tournament.name])],
	);

export const settlementTable = (
	list: SettlementList,
	state: LoadState,
	columns: readonly Column[],
): VNode =>
	$("div", { class: "window" }, [
		$(
			"kv-table",
			{ class: { stacked: true, late: state === "late" }, role: "table" },
			[
				$("header", { role: "row" }, [
					columns.map(({ name, title }) =>
						$(
							"kv-col",
							{ key: name, class: name, role: title ? "columnheader" : "cell" },
							[title],
						),
					),
				]),
				list.tournaments.map((tournament) =>
					$(
						"kv-row",
						{
							key: tournament,
							role: "row",
							class: { chosen: tournament === list.tournament },
							"(click)": () => list.select(tournament),
						},
						columns.map(({ content, name, title }) =>
							$(
								"kv-col",
								{ key: name, class: name, role: "cell", header: title },
								[content(tournament)],
							),
						),
					),
				),
				list.tournaments.length === 0 &&
					!list.mayHaveMore &&
					$("kv-row", { key: "nothing", class: "nothing", role: "row" }, [
						$("kv-col", { role: "cell" }, [
							list.t("@confirm_tournaments.nothing"),
						]),
					]),
			],
		),
	]);

/** The dashboard of the chosen tournament. `isReady` says that the list has had its chance to tell its type. */
export function closeLook(
	{ tournament }: SettlementList,
	isReady: boolean,
	attributes: { financial: string | undefined; sport?: string | undefined },
): Child {
	if (!tournament || !(tournament.type || isReady)) return undefined;
	return $("div", { class: "look" }, [
		tournament.type === "prediction"
			? $("kv-predictions-dashboard", { key: "cup", tournament })
			: $("kv-dashboard", {
					key: "fantasy",
					tournament,
					switcher: true,
					...attributes,
				}),
	]);
}
