/*
 * Draws the tab with the suggested team: a row for each player, the sums and the buttons.
 * Everything is read from the quiz at each render, and presses go back to it to keep players, make
 * another team or use this one. Names and one button adapt to the kind of screen, which the quiz
 * observes to render again.
 */
import { $, type VNode } from "../../lib/template";
import type { Gameweek } from "../../models/gameweek";
import type { RealTeam } from "../../models/real-team";
import type { RealTeamMembership } from "../../models/real-team-membership";
import screen from "../../services/page/screen";
import type { Quizard } from "./quizard";

const nameOf = (team?: RealTeam): string | undefined =>
	screen.isDevice ? team?.short : team?.name;

/**
 * Joins team, opponent and round into one line. Without an opponent in round 5 it is just the
 * team's name and " (GW 5)", since the empty parts are filtered out; with one, the round is put
 * into words together with the time of the match.
 */
function fixture(
	{ dates, t, tournament }: Quizard,
	player: RealTeamMembership,
	round: number,
): string {
	const opponent = player.opponent(tournament, round);
	const time = player
		.match(tournament, round)
		?.startTime?.locale(dates.locale())
		.format("lll");
	return [
		nameOf(player.realTeam),
		opponent && ` vs ${t("vs", { name: nameOf(opponent) })}`,
		" (GW ",
		opponent ? t("description", { gw: round, time }) : round,
		")",
	]
		.filter(Boolean)
		.join("");
}

function row(quiz: Quizard, player: RealTeamMembership, round: number): VNode {
	const { accepted, t } = quiz;
	// Compares by identity, so accepted must hold the very objects that are in players, as it does
	// after a new suggestion.
	const isKept = accepted.includes(player);
	return $("li", { key: player.id, class: { player: true, kept: isKept } }, [
		$("img", { class: "emblem", src: player.realTeam?.icon, alt: "" }),
		$("span", { class: "texts" }, [
			$("span", { class: "who" }, [
				$("span", { class: "soft" }, [t(`position.${player.position}`)]),
				" ",
				$("b", {}, [player.name]),
			]),
			$("span", { class: "fixture soft" }, [fixture(quiz, player, round)]),
		]),
		$("kv-bubble", { subtle: true, class: "form" }, [player.displayForm]),
		$("kv-tooltip", { text: t("player_price") }, [
			$("span", { class: "figure" }, [`${quiz.priceOf(player).toFixed(1)}M`]),
		]),
		$(
			"button",
			{
				class: { plain: true, keep: true, active: isKept },
				type: "button",
				"aria-pressed": String(isKept),
				"aria-label": `${t("keep")}: ${player.name}`,
				"(click)": () => quiz.toggleAccept(player),
			},
			[isKept ? $("kv-icon", { name: "ui--tick" }) : t("keep")],
		),
	]);
}

/**
 * After a suggestion all players are kept, and a single click does nothing until one of them is
 * released. A double click, or two touches within 300 ms, releases all and asks for a whole new
 * team.
 */
function buttons(quiz: Quizard): VNode {
	// Making a team needs an expected result, but using one needs only players: a team restored
	// from the tab can be used as well.
	const { canGenerate, isGenerating, players, t } = quiz;
	return $("div", { class: "buttons" }, [
		$(
			"kv-button",
			{
				// Once there is a team, using it is what matters.
				class: { generate: true, again: players.length },
				accent: canGenerate,
				transparent: screen.isDevice,
				disabled: !canGenerate,
				loading: isGenerating,
				"(click)": () => quiz.generate(),
				"(dblclick)": () => quiz.clearAndGenerate(),
				"(touchstart)": (event: TouchEvent) =>
					quiz.doubleTap(event, () => quiz.clearAndGenerate()),
			},
			[
				!screen.isDevice &&
					!isGenerating &&
					$("kv-icon", { name: "ui--refresh-arrows" }),
				t(quiz.generateStatus),
			],
		),
		$(
			"kv-button",
			{
				class: "use",
				accent: true,
				disabled: !players.length,
				"(click)": () => quiz.submit(),
			},
			[t("use")],
		),
	]);
}

/** The suggested team. */
export default (quiz: Quizard, { gameweek: round }: Gameweek): VNode => {
	const { error, isGenerating, players, t, tournament } = quiz;
	// An unknown budget counts as 0.
	const budget = tournament?.budget || 0;
	// Below zero the figure is marked as over: a budget of 100 and a price of 102.5 give
	// "$-2.50M". The price is the sum of what the rows show, before their rounding to one decimal.
	const left = budget - quiz.quizardTeamPrice;
	return $(
		"section",
		{
			class: "panel teamTab",
			tabindex: -1,
			"aria-label": t("your_team"),
			"aria-busy": String(isGenerating),
		},
		[
			$("div", { class: "steps" }, [
				$("div", { class: "step" }, [$("h3", {}, [t("suggested_team")])]),
			]),
			players.length
				? $("ul", { class: "list" }, [
						players.map((player) => row(quiz, player, round)),
					])
				: $("div", { class: "list empty" }, [
						$("kv-icon", { name: "ui--coach" }),
						t("no_team"),
					]),
			$("footer", {}, [
				error &&
					$("p", { class: "hint", role: "alert" }, [
						t(error, {}, t("@failure.unknown")),
					]),
				$("div", { class: "sums" }, [
					$("span", {}, [
						t("team_budget"),
						" ",
						$("b", { class: { figure: true, over: left < 0 } }, [
							`$${left.toFixed(2)}M`,
						]),
						`/$${budget.toFixed(1)}M`,
					]),
					$("span", {}, [
						t("total_players"),
						" ",
						$("b", { class: "figure" }, [players.length]),
						`/${tournament?.maxTotal.total ?? 0}`,
					]),
				]),
				$("p", { class: "help soft" }, [t("help-text")]),
				buttons(quiz),
			]),
		],
	);
};
