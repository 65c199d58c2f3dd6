/*
 * Draws the fields in which a season, rounds, a match, a team and a player are chosen, the wider
 * choice before the narrower one. It keeps no state: the fields show what the element holds and
 * hand a choice back to its methods, which change the element. Without a season there are no round
 * fields, without a round no match field, and the team and player fields go when their lists are
 * empty.
 */
import { $, type Child } from "../../lib/template";
import { taskFailure } from "../../services/loading/task";
import type { AssertionCreate } from "./assertion-create";
import { choice } from "./fields";
import css from "./style.css?inline";

function rounds(row: AssertionCreate): Child {
	const { isRange, round, season, t } = row;
	if (!season) return undefined;
	const number = { text: String, nothing: t("no_round") };
	return [
		choice(t("round"), {
			...number,
			items: season.upcoming,
			chosen: round,
			choose: (one) => row.selectRound(one),
		}),
		$("div", { class: "range" }, [
			$("span", { "aria-hidden": "true" }, [t("range")]),
			$("kv-switch", {
				"aria-label": t("range"),
				value: Number(isRange),
				"(valueChanged)": () => row.toggleRange(),
			}),
		]),
		isRange &&
			choice(t("range"), {
				...number,
				items: row.rangeRounds,
				chosen: row.rounds?.at(-1),
				// The first round stays and the last one moves: with round 5, choosing 8 holds the
				// season's rounds from 5 to 8. Taking the choice back passes undefined, which
				// gives an empty span but leaves the range switched on.
				choose: (last) => row.selectRounds(row.round, last),
			}),
	];
}

function matches(row: AssertionCreate): Child {
	const { match, round, selectedMatches, showMatch, t } = row;
	// The open list goes before the chosen match, or a click on that match could not bring the
	// list back.
	if (showMatch)
		return [
			$(
				"kv-button",
				{
					transparent: true,
					bordered: true,
					"(click)": () => row.selectMatch(undefined),
				},
				[t("no_match")],
			),
			$("kv-fixtures", {
				"[realMatches]": selectedMatches,
				round,
				match,
				"(matchChanged)": (event) => row.selectMatch(event.match),
			}),
		];
	if (match)
		return $(
			"button",
			{
				class: "plain chosen",
				type: "button",
				"(click)": () => row.toggleMatches(),
			},
			[$("kv-match-status", { match })],
		);
	return $(
		"kv-button",
		{ secondary: true, "(click)": () => row.toggleMatches() },
		[t("select_match")],
	);
}

function people(row: AssertionCreate): Child {
	const { player, players, t } = row;
	// Names are compared among the players on offer, so a chosen player who is no longer listed
	// shows the short name.
	const names = players.map(({ name }) => name);
	const isShared = (name: string) =>
		names.indexOf(name) !== names.lastIndexOf(name);
	return (
		players.length > 0 &&
		choice(t("player"), {
			items: players,
			chosen: player,
			// Whoever offers a bet on one of two has to tell them apart.
			text: ({ fullName, name }) => (isShared(name) ? fullName : name),
			nothing: t("no_player"),
			choose: (one) => row.selectPlayer(one),
		})
	);
}

export default (row: AssertionCreate) => {
	const { round, season, seasons, t, team, teams } = row;
	return [
		$("style", {}, [css]),
		taskFailure([row.leagues, row.content]),
		choice(t("season"), {
			items: seasons,
			chosen: season,
			text: (one) => one.nameAmong(seasons),
			// Without a `nothing` text the season can be changed but not taken back.
			choose: (one) => row.selectSeason(one),
		}),
		rounds(row),
		round !== undefined &&
			$(
				"div",
				{ class: "matches field", role: "group", "aria-label": t("match") },
				[
					$("span", { class: "label", "aria-hidden": "true" }, [t("match")]),
					matches(row),
				],
			),
		teams.length > 0 &&
			choice(t("team"), {
				items: teams,
				chosen: team,
				text: ({ name }) => name,
				nothing: t("no_team"),
				choose: (one) => row.selectTeam(one),
			}),
		people(row),
		$("slot"),
	];
};
