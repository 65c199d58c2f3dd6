/*
 * Draws a card for each group of a forecast: its matches, the table that the foretold scores make
 * up, and the teams expected to go on. `groupsOf` does the reckoning; from there each group passes
 * through `section`, which hands it to `tabs`, `row`, `qualifiers` and `summary`. The chosen tab
 * is kept in the panel under the group's name, so groups switch independently. Whether the
 * tournament pays for places decides if there is a table at all.
 */
import { $, type Child } from "../../lib/template";
import { moment } from "../../services/forecasts/moment";
import { goalDifference } from "../../services/forecasts/standings";
import { show } from "../../services/loading/task";
import { type DashboardGroupStage, groupTabs } from "./dashboard-group-stage";
import {
	type Group,
	groupsOf,
	hasRightPlace,
	type Place,
	placeWorth,
} from "./groups";
import css from "./style.css?inline";

/**
 * Both the text keys of the headings and their order, which has to stay that of the cells in
 * `row`.
 */
const columns = ["position", "team", "matches", "goals", "diff", "points"];

/**
 * A negative number brings its own sign and 0 gets none: 3 gives "+3", -2 stays -2.
 */
const signed = (value: number) => (value > 0 ? `+${value}` : value);

const crest = ({ team }: Place): Child =>
	$("img", { class: "crest", src: team.icon, alt: "", draggable: "false" });

/**
 * The foretold rank comes first and the real one in brackets: a team sent as second that ended
 * third reads "2 (3)" and is marked lost. A team that wasn't sent on gets neither mark, since its
 * place can't earn anything.
 */
function row(place: Place): Child {
	const { lostGoals, matchesPlayed, points, rank, realRank, team } = place;
	const difference = goalDifference(place);
	const isKnown = realRank !== undefined;
	const goesOn = place.sentRank !== undefined;
	const isRight = hasRightPlace(place);
	return $("tr", { key: team.id, class: { "goes-on": goesOn } }, [
		$("td", {}, [
			$(
				"span",
				{ class: { win: isRight, lost: isKnown && goesOn && !isRight } },
				[rank],
			),
			isKnown && ` (${realRank})`,
		]),
		$("td", { class: "team", title: team.name }, [crest(place), team.name]),
		$("td", {}, [matchesPlayed]),
		$("td", {}, [`${place.winGoals} - ${lostGoals}`]),
		$("td", { class: { positive: difference > 0, negative: difference < 0 } }, [
			signed(difference),
		]),
		$("td", {}, [points]),
	]);
}

/** What the table has earned, or when it will be known. */
const summary = (
	{ t }: DashboardGroupStage,
	{ lastPending, points }: Group,
): Child =>
	$("p", { class: { summary: true, won: !lastPending && points > 0 } }, [
		lastPending
			? moment(lastPending.startTime)
			: t("pts", { points: signed(points) }),
	]);

/**
 * Takes the top two of the foretold table, whatever places were sent with the entry. The bubble
 * holds a team's points in that table, not what the entry earns.
 */
const qualifiers = (
	{ t }: DashboardGroupStage,
	{ table }: Group,
	{ hasPoints, title }: { hasPoints: boolean; title: string },
): Child =>
	$("div", { class: "qualifiers" }, [
		$("h4", { class: "section-title" }, [t(title)]),
		$(
			"ul",
			{},
			table
				.slice(0, 2)
				.map((place) =>
					$("li", { key: place.team.id }, [
						crest(place),
						$("span", { class: "name" }, [place.team.name]),
						$("kv-bubble", { subtle: true, class: { narrow: !hasPoints } }, [
							place.points,
						]),
					]),
				),
		),
	]);

const tabs = (panel: DashboardGroupStage, { name }: Group): Child =>
	$(
		"kv-tabs",
		{ "bottom-bordered": true },
		groupTabs.map((tab) => {
			// A group whose tabs were never pressed has no entry yet and shows its matches.
			// `section` has the same fallback; if the two differed, the active tab and the class
			// of the card would disagree.
			const isActive = tab === (panel.activeTab[name] ?? "matches");
			return $(
				"kv-tab",
				{
					key: tab,
					active: isActive,
					"(click)": () => panel.selectTab(name, tab),
				},
				[panel.t(`${tab}_tab`)],
			);
		}),
	);

/**
 * Matches and ranking are both in the card whichever tab is active; the tab changes nothing but
 * the `shows-` class, which leaves the hiding to the stylesheet. Without a table there are no tabs
 * and no summary either, and football still lists its qualifiers, under another title.
 */
function section(
	panel: DashboardGroupStage,
	group: Group,
	{ hasTable, isFootball }: { hasTable: boolean; isFootball: boolean },
): Child {
	const { t } = panel;
	const { name, predictions, table } = group;
	const shown = panel.activeTab[name] ?? "matches";
	return $(
		"section",
		{
			key: name,
			class: [
				"card",
				"group",
				`shows-${shown}`,
				{ "without-table": !hasTable },
			],
		},
		[
			$("h3", { class: "title" }, [t("group_title", { group: name })]),
			hasTable && tabs(panel, group),
			$("div", { class: "columns" }, [
				$("div", { class: "matches" }, [
					predictions.map((prediction) =>
						$("kv-dashboard-match", { key: prediction.id, prediction }),
					),
				]),
				$("div", { class: "ranking" }, [
					hasTable && [
						$("h4", { class: "section-title" }, [t("groups_results")]),
						$("table", { class: "standings" }, [
							$("thead", {}, [
								$(
									"tr",
									{},
									columns.map((column) =>
										$(
											"th",
											{ class: { team: column === "team" }, scope: "col" },
											[t(column)],
										),
									),
								),
							]),
							$("tbody", {}, table.map(row)),
						]),
					],
					isFootball &&
						qualifiers(panel, group, {
							hasPoints: hasTable,
							title: hasTable ? "expected_playoff" : "expected_next_round",
						}),
					hasTable && summary(panel, group),
				]),
			]),
		],
	);
}

export default (panel: DashboardGroupStage) => [
	$("style", {}, [css]),
	show(panel.forecast, (forecast) => {
		// The same for all groups, so worked out once. Without a rule that pays for presence
		// `placeWorth` gives 0, and the tables fall away.
		const traits = {
			hasTable: placeWorth(forecast.predictionRules) > 0,
			isFootball: panel.team?.tournament?.sport === "football",
		};
		return groupsOf(forecast).map((group) => section(panel, group, traits));
	}),
];
