/*
 * Draws one row of the pick list: mark and shirt, name and figures, status and fixture, and the
 * star. The sport decides which figures there are, and the table `figures` how each is read from
 * player or row. The buttons have no handlers of their own: the row listens for clicks and tells
 * them apart by the classes `info-modal` and `player-favourite`, so these names must stay the same
 * in both places.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { RealTeamMembership } from "../../models/real-team-membership";
import type { Tournament } from "../../models/tournament";
import { statusMark } from "../player/status";
import { type Figure, figuresOf } from "./figures";
import css from "./style.css?inline";
import type { TeamMembership } from "./team-membership";

/**
 * The type demands an entry for every `Figure`, so a new one does not compile until it is given a
 * text here.
 */
const figures: Record<
	Figure,
	(player: RealTeamMembership, row: TeamMembership) => Child
> = {
	form: (player) => player.displayForm,
	// A share of 0.1234 becomes "12.34", and a missing one "0.00".
	selectedBy: ({ selectedBy = 0 }) => (selectedBy * 100).toFixed(2),
	totalPoints: (player) => player.totalPoints,
	// The price comes from the row and not from the player, because it depends on what the team
	// once paid for him.
	price: ({ season }, { price }) => season?.formatPrice(price),
};

/** Who is likely to play needs no word. */
const likely = ["available", "expected"];

function status(
	{ statusFallback, t }: TeamMembership,
	player: RealTeamMembership,
	tournament: Tournament,
): VNode {
	// The player's own status comes first, then the fallback of the row, and "unexpected" where
	// neither is known.
	const type =
		player.statusType(tournament, statusFallback) ??
		statusFallback ??
		"unexpected";
	const word = t(type, player.statusFor(tournament));
	return $("span", { class: { likely: likely.includes(type) } }, [
		statusMark(type, word),
	]);
}

function fixture(row: TeamMembership, player: RealTeamMembership): Child {
	const { match } = row;
	const { position, realTeam: own, sport } = player;
	const team = (name: string | undefined, isOwn: boolean) =>
		$("span", { class: { relevant: isOwn } }, [name]);

	const home = match?.homeTeam;
	// Where the match is no duel this is false, and the line names his own team instead of a pair.
	const away = match?.isDuel && match.awayTeam;
	// Curling skips the pair even when the match is known.
	if (home && away && sport !== "curling")
		return [
			// Bold type alone would tell it to eyes only.
			own && $("span", { class: "visually-hidden" }, [`${own.name}: `]),
			team(home.name, home === own),
			" – ",
			team(away.name, away === own),
		];
	if (sport === "horses") return row.t(`positions.horses.${position}`);
	// It is the team's name that is compared, not the sport: a golfer of Steel City still shows
	// his team.
	return own?.name !== "golf" && team(own?.name, true);
}

/**
 * The `tabindex` of -1 keeps the star out of the tab order. The arrow keys lead to it through the
 * row's `onKey`.
 */
const favourite = (
	{ t }: TeamMembership,
	{ isFavourite }: RealTeamMembership,
) =>
	$(
		"button",
		{
			type: "button",
			class: "plain player-favourite",
			tabindex: -1,
			// A row that is disabled for picks still has it.
			"aria-disabled": "false",
			"aria-label": t("favourite"),
			"aria-pressed": String(Boolean(isFavourite)),
		},
		[$("kv-icon", { name: isFavourite ? "ui--rate_solid" : "ui--rate" })],
	);

export default (row: TeamMembership) => {
	const style = $("style", {}, [css]);
	const { added, hideFavourite, player, tournament } = row;
	// A row without player or tournament stays empty but keeps its style.
	if (!player || !tournament) return [style];
	const { fullName, realTeam } = player;
	// Columns and status go by the tournament's sport, while `fixture` asks the player for his.
	const { sport } = tournament;
	return [
		style,
		$("span", { class: "start", role: "gridcell" }, [
			$("span", { class: { mark: true, added } }, [
				$("kv-icon", { name: added ? "ui--tick" : "ui--add-plus" }),
			]),
			$("span", { class: "shirt" }, [
				$("img", { src: realTeam?.shirt, alt: "", draggable: "false" }),
				$(
					"button",
					{
						type: "button",
						class: "plain info-modal",
						tabindex: -1,
						"aria-disabled": "false",
						"aria-label": `Info: ${fullName}`,
					},
					[$("span", {}, ["Info"])],
				),
			]),
		]),
		$("div", { class: "player" }, [
			$("div", { class: "line" }, [
				$("span", { class: "name", role: "gridcell", title: fullName }, [
					fullName,
				]),
				figuresOf(sport).map((name) =>
					$(
						"span",
						{
							class: [
								"figure",
								name,
								{ taxed: name === "price" && row.isTaxed },
							],
							role: "gridcell",
						},
						[figures[name](player, row)],
					),
				),
			]),
			$("div", { class: { fixture: true, added }, role: "gridcell" }, [
				sport !== "horses" && status(row, player, tournament),
				fixture(row, player),
			]),
		]),
		$("span", { class: "star", role: "gridcell" }, [
			!hideFavourite && favourite(row, player),
		]),
		$("slot"),
	];
};
