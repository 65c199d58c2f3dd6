/*
 * Draws the pick'em editor: the leagues, the matches of a round, the line-ups of the chosen match,
 * and the rows being put together. A click on a player goes to `add`, which emits an event instead
 * of changing anything here. When the rows report a change, the whole view renders again, and that
 * brings the marks of the selected players up to date.
 */
import { $, type Child } from "../../lib/template";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { RealTeam } from "../../models/real-team";
import { show, taskFailure } from "../../services/loading/task";
import type { EditPickem } from "./edit-pickem";
import { matches } from "./matches";
import css from "./style.css?inline";

/** The statuses whose players are offered, the surest first. */
const statuses = ["confirmed", "expected"];

function player(builder: EditPickem, entry: RealPlayerMatchStat) {
	const { realPlayer, season } = entry;
	// The position comes from the membership in the season of the entry. Without one the button to
	// the profile is left out, but the player can still be picked.
	const position = realPlayer?.membershipIn(season)?.position;
	// Asks the element that holds the rows, so nobody counts as selected before it is in the page.
	const isSelected = builder.isSelected(entry);
	return $(
		"li",
		{ class: { lineup: true, selected: isSelected }, key: entry.id },
		[
			position &&
				$(
					"button",
					{
						class: "plain profile",
						type: "button",
						"(click)": () => builder.showProfile(entry),
					},
					[$("span", { class: "pos" }, [builder.t(position)])],
				),
			$(
				"button",
				{
					class: "plain player",
					type: "button",
					"aria-current": isSelected && "true",
					"(click)": () => builder.add(entry),
				},
				[realPlayer?.fullName],
			),
			isSelected && $("kv-icon", { name: "ui--tick" }),
		],
	);
}

function side(
	builder: EditPickem,
	team: RealTeam | undefined,
	entries: readonly RealPlayerMatchStat[],
) {
	// `filter` makes a new array, so sorting it in place leaves the entries of the match in their
	// order.
	const players = entries
		.filter(({ realTeam }) => realTeam === team)
		.sort((a, b) => a.positionIndex - b.positionIndex);
	return $("section", { class: "side visible", "aria-label": team?.name }, [
		team && $("h4", { class: "team" }, [team.name]),
		$(
			"ul",
			{},
			players.map((entry) => player(builder, entry)),
		),
	]);
}

function lineups(
	builder: EditPickem,
	entries: readonly RealPlayerMatchStat[],
): Child {
	const { match, t } = builder;
	// Only the offered statuses count: a match whose entries are all on the bench still gets the
	// notice that no line-up is known.
	const isKnown = entries.some(({ lineup }) => statuses.includes(lineup ?? ""));
	return [
		statuses.map((status) => {
			const listed = entries.filter(({ lineup }) => lineup === status);
			return $("section", { class: "group", key: status }, [
				$("h3", { class: ["section-title", "status", status] }, [t(status)]),
				$("div", { class: "lineups" }, [
					side(builder, match?.homeTeam, listed),
					side(builder, match?.awayTeam, listed),
				]),
			]);
		}),
		match &&
			!isKnown &&
			$("div", { class: "empty" }, [
				$("kv-icon", { name: "uic--lineups-placeholder" }),
				t("@lineups.no_expected"),
			]),
	];
}

/**
 * Without a match, `lineups` gets an empty list and draws just the headings and empty sides; the
 * notice needs a match.
 */
export default (builder: EditPickem) => [
	$("style", {}, [css]),
	$("div", { class: "columns" }, [
		taskFailure(builder.leagues),
		$("kv-seasons-pane", {
			sport: "football",
			season: builder.season,
			tabletFixed: builder.isBlank,
			"(change:season)": ({ season }) => builder.setSeason(season),
		}),
		matches(builder),
		$("div", { class: "card players" }, [
			builder.match
				? show(
						builder.lineups,
						({ realPlayerMatchStats }) =>
							lineups(builder, realPlayerMatchStats),
						{ waiting: () => $("kv-loader") },
					)
				: lineups(builder, []),
		]),
	]),
	$("kv-create-pickem-collection", {
		pickemType: builder.pickemType,
		"(playerRowsChanged)": () => builder.render(),
	}),
];
