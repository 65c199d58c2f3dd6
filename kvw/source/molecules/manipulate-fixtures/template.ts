/*
 * Draws the tool as a chain of choices: a sport, a season, a round, a match, and then the rounds
 * in which collections hold that match. Each part appears once the choice it depends on is made,
 * so a redraw after a change is enough to open the next one. Handlers hand the choice back to the
 * tool: sport and round are set on it directly, while season, match and presses go through its
 * methods.
 */
import { $, type Child } from "../../lib/template";
import type { CollectionCount, RealMatch } from "../../models/real-match";
import { show, taskFailure } from "../../services/loading/task";
import type {
	Action,
	CollectionType,
	ManipulateFixtures,
} from "./manipulate-fixtures";
import css from "./style.css?inline";

/** What can be done with the collections of each type, in the order in which they are shown. */
const actions: Record<CollectionType, readonly Action[]> = {
	multi: ["shift", "remove"],
	single: ["remove"],
	standalone: ["cancel"],
};
/**
 * The order of the keys above is the order of the rows, so moving an entry there moves it on the
 * screen.
 */
const types = Object.keys(actions) as CollectionType[];

/**
 * Match and count are caught by the click handlers, so a press passes on the match for which the
 * row was drawn, and `act` can tell a stale row from a current one.
 */
function row(
	tool: ManipulateFixtures,
	match: RealMatch,
	count: CollectionCount,
): Child {
	const { isActing, t } = tool;
	// There the match belongs.
	const isRight = count.round === match.gameweek;
	// Types without a count are left out, and the round where the match belongs has figures but no
	// buttons. With the match in round 12, `{ round: 10, multi: 3, single: 0 }` gives one row,
	// multi 3, with shift and remove; the same counts for round 12 give that row alone.
	return $("section", { class: "round", key: count.round }, [
		$("h4", { class: "section-title" }, [t("round", count)]),
		types
			.filter((type) => count[type])
			.map((type) =>
				$("div", { class: "row", key: type }, [
					$("span", { class: "name" }, [t(type)]),
					$("span", { class: "figure" }, [count[type]]),
					!isRight &&
						actions[type].map((action) =>
							$(
								"kv-button",
								{
									key: action,
									class: "small",
									warning: action === "shift",
									danger: action !== "shift",
									disabled: isActing,
									"(click)": () => tool.act(match, action, type, count),
								},
								[t(action, match)],
							),
						),
				]),
			),
	]);
}

/**
 * `chooseMatch` looks for the class `collections` to scroll this card into view, so the two must
 * keep the same name.
 */
const collections = (tool: ManipulateFixtures, match: RealMatch): Child =>
	$("section", { class: "card collections" }, [
		$("kv-match-status", { match }),
		show(
			tool.counts,
			() => {
				// Read from the tool and not from the task's answer, because `act` replaces the
				// counts with those that come back from its own request.
				const { collectionCounts = [], t } = tool;
				return collectionCounts.length > 0
					? collectionCounts.map((count) => row(tool, match, count))
					: $("h4", { class: "empty" }, [
							$("kv-icon", { name: "ui--tick" }),
							t("no_collections"),
						]);
			},
			{ waiting: () => $("kv-loader") },
		),
	]);

/**
 * Choosing a season also sets the round to its current one, so both lists start there.
 */
function fixtures(tool: ManipulateFixtures): Child {
	const { match, round, season } = tool;
	if (!season) return undefined;
	return $("section", { class: "card fixtures" }, [
		$("kv-gameweeks", {
			omitLabel: true,
			sectionize: true,
			"[gameweeks]": season.rounds,
			currentGameweek: season.currentRound,
			gameweek: round,
			"(gameweekChanged)": ({ gameweek }) => {
				// The chosen match stays, so its card remains while other rounds are browsed.
				tool.round = gameweek;
			},
		}),
		$("kv-fixtures", {
			season,
			round,
			match,
			"(matchChanged)": (event) => tool.chooseMatch(event.match),
		}),
	]);
}

export default (tool: ManipulateFixtures) => {
	const { match, season, sport } = tool;
	// Until the seasons have answered there are no sports to offer, and neither the hint nor the
	// pane is drawn.
	const { seasons, sportCounts = {} } = tool.seasons.answer ?? {};
	return [
		$("style", {}, [css]),
		taskFailure(tool.seasons),
		$("kv-sport-selector", {
			sport,
			// How many there are says nothing here.
			"[sports]": Object.fromEntries(
				Object.keys(sportCounts).map((name) => [name, 0]),
			),
			"(sportChanged)": (event) => {
				tool.sport = event.sport;
			},
		}),
		seasons && !sport && $("p", { class: "empty" }, [tool.t("choose")]),
		$("div", { class: "columns" }, [
			// It begins with its first league, and so needs them all.
			seasons &&
				sport &&
				$("kv-seasons-pane", {
					simple: true,
					"[seasons]": seasons,
					sport,
					season,
					"(seasonChanged)": (event) => tool.chooseSeason(event.season),
				}),
			fixtures(tool),
			match && collections(tool, match),
		]),
	];
};
