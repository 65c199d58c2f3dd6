/*
 * Turns the properties of a tournament into a row of badges, each wrapped in a tooltip that
 * explains it. The exported function first checks that enough is known, then the badges are tested
 * one after the other, and a condition that fails leaves its place empty. The order in the array
 * is the order on the page.
 */
import { $, type VNode } from "../../lib/template";
import type { Tournament } from "../../models/tournament";
import css from "./style.css?inline";
import type { TournamentLabels } from "./tournament-labels";

interface Explained {
	/** The tooltip's key, and what fills it. */
	key: string;
	data?: object;
	class?: string;
}

function badges(labels: TournamentLabels, tournament: Tournament) {
	// The explanation serves twice, as the tooltip and as the label of the image, so a screen
	// reader gets the same words that others see on the badge.
	const explained = (about: Explained, content: VNode | string): VNode => {
		const text = labels.t(
			`@tooltip.tournament_labels.${about.key}`,
			about.data,
		);
		return $(
			"kv-tooltip",
			{
				key: about.key,
				class: about.class,
				text,
				role: "img",
				"aria-label": text,
			},
			[content],
		);
	};
	const icon = (name: string, about: Explained) =>
		explained(about, $("kv-icon", { name }));

	// An absent number of captains counts as 0 and so gets the badge for no captains.
	const { captains = 0, gameType, prizeDistributionType: prizes } = tournament;
	const sport = tournament.sport ?? "";
	const captaincy = `${sport}-captains`;
	const wildcards = tournament.wildcards.length;
	const target = labels.satelliteTarget;
	// Only a budget of 100 in a sport with "football" in its name goes without a chip. Hockey with
	// 100 shows "100.0M", football with 95 shows "95.0M".
	const isUsual =
		Number(tournament.budget) === 100 && sport.includes("football");
	const budget = tournament.seasons?.[0]?.formatPrice(tournament.budget);
	return [
		!isUsual &&
			explained(
				{ key: "budget", data: { budget } },
				$("span", { class: "chip" }, [labels.t("budget", { value: budget })]),
			),
		gameType.includes("_a_side") &&
			icon(`uic--${gameType.replace(/^basket_/, "")}`, {
				key: gameType,
				class: gameType.startsWith("basket_") ? gameType : undefined,
			}),
		gameType.includes("flexi_") && icon(`uic--${gameType}`, { key: gameType }),
		captains > 0 &&
			captains < 2 &&
			icon("uic--captains1", {
				key: "no_vice_captain",
				data: { captains },
				class: captaincy,
			}),
		!captains &&
			icon("uic--captains0", {
				key: "no_captain_and_vice_captain",
				data: { captains },
				class: captaincy,
			}),
		tournament.passwordProtected &&
			icon("ui--security", { key: "password_protected" }),
		wildcards > 0 &&
			icon(`uic--wildcard-${wildcards}`, {
				key: "wildcards",
				data: { wildcards },
			}),
		prizes === "satellite" &&
			icon("ui--ticket", {
				key: target ? "satellite" : "satellite_unnamed",
				data: { tournament: target },
				class: "turned",
			}),
		prizes &&
			!["normal", "satellite"].includes(prizes) &&
			icon(`ui--${prizes}`, { key: prizes }),
		tournament.isGuessScore &&
			explained(
				{ key: "guessScore" },
				$("span", { class: "chip" }, [
					labels.t("@tooltip.tournament_labels.guessScore"),
				]),
			),
	];
}

export default (labels: TournamentLabels) => {
	const { tournament } = labels;
	const style = $("style", {}, [css]);
	if (!tournament) return [style];
	// The badges call methods of the game type and format the budget with the first season, so
	// nothing is drawn until both are there.
	const isKnown = tournament.gameType && tournament.seasons?.length;
	return [
		style,
		$("div", { class: ["tournament-labels", `${tournament.sport}_labels`] }, [
			isKnown && badges(labels, tournament),
		]),
	];
};
