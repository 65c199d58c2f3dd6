/*
 * Draws the line-ups of one match as nested lists: by status, then by team, then by player. The
 * exported function hands the element to `content`, which picks a failure, a loader, an empty
 * notice or the groups. From there the data passes down through `group`, `side` and `player`, each
 * of which gets the element itself. No state is kept here: the chosen tab and the player whose
 * prices are open live on the element, and the handlers change them there.
 */
import { $, type Child } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { RealTeam } from "../../models/real-team";
import { isSecond } from "../../services/page/double-click";
import { sharedSlip } from "../../services/shared-slip";
import { matchFailure } from "../../services/tournaments/match-parts";
import { inFull } from "../match-status/times";
import { ALL, booksOn, fielded, membershipOf, statuses } from "./entries";
import type { Lineups } from "./lineups";
import css from "./style.css?inline";

/** Sports in which a badge would say the same of everybody. */
const unplaced = ["cycling_vm", "ski_jump", "golf"];

/** In the first round people pick whole teams, so that players stand without theirs. */
const isFirstOfTeams = ({ gameType, gameweek }: RealMatch) =>
	gameType === "cycling_vm" && gameweek === 1;

/**
 * Without a team the result is undefined. The empty `alt` keeps screen readers from announcing the
 * picture.
 */
const shirt = (team: RealTeam | undefined) =>
	team && $("img", { class: "shirt", src: team.shirt, alt: "" });

function position({ t }: Lineups, entry: RealPlayerMatchStat): Child {
	const membership = membershipOf(entry);
	// An entry without a sport is looked up as "", which isn't among the unplaced ones, so it
	// still gets its badge.
	if (!membership || unplaced.includes(entry.sport ?? "")) return undefined;
	const long = t(membership.positionKey("long") ?? "");
	return $("span", { class: "pos", title: long }, [
		t(membership.positionKey() ?? ""),
	]);
}

function player(
	element: Lineups,
	match: RealMatch,
	entry: RealPlayerMatchStat,
): Child {
	const { t } = element;
	const books = booksOn(entry, match, element.books);
	// The element can still hold this entry as `lineup` when a later answer brings no books for
	// it. The button goes away with the books, so without the second condition an empty price list
	// would stand open that nobody could close.
	const isOpen = element.lineup === entry && books.length > 0;
	// The books button asks `isSecond` first and toggles only if that says no, since a second
	// toggle would put `lineup` back to where it was.
	return $("li", { key: entry.id }, [
		$("div", { class: { lineup: true, open: isOpen } }, [
			isFirstOfTeams(match) && shirt(membershipOf(entry)?.realTeam),
			position(element, entry),
			$(
				"button",
				{
					class: "plain player",
					type: "button",
					"(click)": () => element.showProfile(entry),
				},
				[entry.realPlayer?.fullName],
			),
			books.length > 0 &&
				$(
					"button",
					{
						class: "plain books-count",
						type: "button",
						"aria-expanded": String(isOpen),
						"(click)": (event) => isSecond(event) || element.toggle(entry),
					},
					[
						t("odds_count"),
						$("b", {}, [books.length]),
						$("kv-icon", { name: isOpen ? "ui--collapse" : "ui--expand" }),
					],
				),
		]),
		isOpen &&
			$("kv-books", {
				player: entry.realPlayer,
				"[books]": books,
				...sharedSlip(element),
			}),
	]);
}

/** The players of one team; a duel's teams need their names only where they stand one below the other. */
function side(
	element: Lineups,
	match: RealMatch,
	team: RealTeam,
	index: number,
	entries: readonly RealPlayerMatchStat[],
): Child {
	// `group` relies on undefined here to see whether a status has any players at all.
	if (!entries.length) return undefined;
	const { isDuel, isGolf } = match;
	// With "1" as the selected tab, the team at index 0 gets `active: false` and the one at index
	// 1 true; with `ALL` both get true. A team that isn't chosen is still drawn, only its class
	// differs. `visible` is set for the game type to which `content` gives no select.
	const looks = {
		side: true,
		away: isDuel && index === 1,
		active: element.isChosen(index),
		visible: match.gameType === "cycling_vm",
	};
	// The label names the team even where the heading is left out.
	return $("section", { class: looks, key: team.id, "aria-label": team.name }, [
		!isGolf &&
			!isFirstOfTeams(match) &&
			$("h4", { class: "team" }, [!isDuel && shirt(team), team.name]),
		$(
			"ul",
			{},
			entries.map((entry) => player(element, match, entry)),
		),
	]);
}

function group(element: Lineups, match: RealMatch, status: string): Child {
	const { realPlayerMatchStats = [], t } = element;
	// The index counts all teams of the match, also those without players in this status, because
	// the values of the select count them the same way.
	const sides = match.teams.map((team, index) => {
		const entries = fielded(realPlayerMatchStats, status, team);
		return side(element, match, team, index, entries);
	});
	// Teams without players have left undefined in `sides`. If all of them did, the status gets no
	// heading either.
	if (!sides.some((one) => one)) return undefined;
	return $("section", { class: "group", key: status }, [
		$("h3", { class: ["section-title", "status", status] }, [t(status)]),
		$(
			"div",
			{ class: ["lineups", match.sport, { many: !match.isDuel }] },
			sides,
		),
	]);
}

/**
 * The values are places in `match.teams`, from 0. `isChosen` compares the selected tab with the
 * same places, so both must go by the same order.
 */
const teams = ({ t }: Lineups, match: RealMatch) => [
	$("option", { value: ALL }, [t("all_teams")]),
	match.teams.map(({ name }, index) =>
		$("option", { value: index, key: index }, [name]),
	),
];

function content(element: Lineups, match: RealMatch): Child {
	const { loading, realPlayerMatchStats, realTeamMemberships, t } = element;
	// A failure shows only while there are no players yet. When a later load fails, the list that
	// is already there stays.
	if (loading.state === "failed" && !realPlayerMatchStats)
		return matchFailure(element);
	if (!realPlayerMatchStats) return $("kv-loader");
	// Sprints and climbs get the empty notice even if their answer holds players.
	const isPart = ["sprint", "climb"].includes(match.matchType);
	if (isPart || !realTeamMemberships.length || !realPlayerMatchStats.length)
		return $("div", { class: "empty" }, [
			t("no_expected"),
			$("kv-icon", { name: "uic--lineups-placeholder" }),
		]);
	return [
		$("div", { class: "head" }, [
			$("span", { class: "soft" }, [
				t("last_updated"),
				" ",
				inFull(match.updatedAt),
			]),
			match.gameType !== "cycling_vm" &&
				$(
					"kv-select",
					{
						class: "teams",
						noblank: true,
						value: element.selectedTab,
						"aria-label": t("team"),
						"(change)": ({ value }) => {
							// `selectedTab` is a declared attribute of the element, unlike
							// `lineup`, for which `toggle` has to call `render` itself.
							element.selectedTab = value;
						},
					},
					teams(element, match),
				),
		]),
		statuses.map((status) => group(element, match, status)),
	];
}

/**
 * Without a match only the style is drawn, so `content` and all below it can count on having one.
 */
export default (element: Lineups) => [
	$("style", {}, [css]),
	element.match && content(element, element.match),
];
