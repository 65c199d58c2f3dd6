/*
 * Draws a row of outcomes, each as a cell with a name, perhaps a shirt and the match, and a mark
 * at its end. The row component supplies the data and takes the presses: one on a cell goes to
 * `selectPlayer`, one on a shirt to `showPlayer`. Nothing is stored here, so a cell looks the way
 * the row's `selected`, `show` and shares are at the time of the render.
 */
import { $, type Child } from "../../lib/template";
import type { Assertion } from "../../models/assertion";
import type { RealMatch } from "../../models/real-match";
import type { RealTeam } from "../../models/real-team";
import type { RealTeamMembership } from "../../models/real-team-membership";
import { isSecond } from "../../services/page/double-click";
import type { PickemPlayersCollection } from "./pickem-players-collection";
import css from "./style.css?inline";

/** The match's sides: the player's own stands out. */
function sides(
	{ t }: PickemPlayersCollection,
	{ awayTeam, homeTeam }: RealMatch,
	own: RealTeam | undefined,
): Child {
	// Without the first check, a missing team would equal a missing club and be marked as the
	// player's own.
	const [home, away] = [homeTeam, awayTeam].map((team) =>
		$("span", { class: { current: team && team === own } }, [team?.short]),
	);
	return [home, ` ${t("vs")} `, away];
}

/**
 * A match without a gameweek or a start keeps the brackets and leaves the gap empty.
 */
const moment = ({ gameweek, startTime }: RealMatch): string =>
	`(GW${gameweek ?? ""} ${startTime?.local().format("L HH:mm") ?? ""})`;

function player(
	row: PickemPlayersCollection,
	outcome: Assertion,
	membership: RealTeamMembership,
	name: Child,
): Child {
	const { t } = row;
	const { position, realTeam } = membership;
	const { realMatch, realPlayer } = outcome;
	return [
		$(
			"button",
			{
				class: "plain info",
				type: "button",
				"aria-label": `${t("info")}: ${realPlayer?.name}`,
				"(click)": (event) => row.showPlayer(event, outcome),
			},
			[
				$("img", { class: "shirt", src: realTeam?.shirt, alt: "" }),
				$("span", {}, [t("info")]),
			],
		),
		$("span", { class: "who" }, [
			name,
			$("span", { class: "more" }, [
				t(position),
				realMatch && [" · ", sides(row, realMatch, realTeam)],
			]),
			realMatch && $("span", { class: "more moment" }, [moment(realMatch)]),
		]),
	];
}

function mark(
	row: PickemPlayersCollection,
	outcome: Assertion,
	isPicked: boolean,
): Child {
	// A value of 0 shows as "-", just like one that is missing.
	if (row.show) return [outcome.value || "-", " ", row.t("points")];
	return isPicked
		? $("kv-icon", { name: "ui--tick" })
		: `${row.countPercentage(outcome).toFixed(1)}%`;
}

function cell(row: PickemPlayersCollection, outcome: Assertion): Child {
	const { show, t } = row;
	const isPicked = row.selected?.includes(outcome) ?? false;
	const membership = row.membershipOf(outcome);
	// A player without a membership for the match's season counts as unknown: his cell shows no
	// name, shirt or match.
	const isKnown = outcome.draw || membership;
	const name = outcome.draw ? t("draw") : outcome.realPlayer?.name;
	// The button has no handler of its own: its click, from the keyboard too, bubbles to the cell.
	// For an unknown player it has no text, so the label gives his name, or else the outcome's
	// number.
	const title = show
		? $("span", { class: "name" }, [isKnown && name])
		: $(
				"button",
				{
					class: "plain name choose",
					type: "button",
					"aria-label": !isKnown && (name || `#${outcome.id}`),
					"aria-pressed": String(isPicked),
				},
				[isKnown && name],
			);
	// The key ties a cell to its outcome from render to render. The second click of a double click
	// is dropped, as it would undo the first.
	return $(
		"div",
		{
			key: outcome.id,
			class: {
				pick: true,
				player: true,
				selected: isPicked,
				draw: outcome.draw,
				shown: show,
			},
			"(click)": (event) => isSecond(event) || row.selectPlayer(outcome),
		},
		[
			membership && !outcome.draw
				? player(row, outcome, membership, title)
				: $("span", { class: "who" }, [title]),
			$("span", { class: "mark" }, [mark(row, outcome, isPicked)]),
		],
	);
}

export default (row: PickemPlayersCollection) => [
	$("style", {}, [css]),
	$(
		"div",
		{ class: "picks" },
		row.assertions.map((outcome) => cell(row, outcome)),
	),
];
