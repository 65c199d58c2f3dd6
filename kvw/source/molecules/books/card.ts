/*
 * Draws one outcome of a book as a card, with the player's shirt, the name, the fixture and the
 * price. `card` puts the parts together and takes the state and the press from `./price`, so cards
 * and plain prices pick in the same way. The button for more about a player calls `showPlayer` on
 * the element instead and doesn't touch the slip.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import type { RealTeam } from "../../models/real-team";
import type { Books } from "./books";
import { figure, picking, statesOf } from "./price";

/**
 * A bet on a player names no team, so it is the one he belongs to in the season of this match.
 */
const teamOf = ({ realMatch, realPlayer, realTeam }: Odds) =>
	realTeam ?? realPlayer?.membershipIn(realMatch?.season)?.realTeam;

/** Where and when it is decided; the own team stands out. */
function fixture({ t }: Books, odds: Odds): Child {
	const { realMatch } = odds;
	if (!realMatch) return undefined;
	// May be undefined; `side` therefore checks `team` first, or a missing team would equal a
	// missing own team and stand out.
	const own = teamOf(odds);
	const side = (team?: RealTeam) =>
		$("span", { class: { own: team && team === own } }, [team?.name]);
	const { awayTeam, homeTeam, season, startTime } = realMatch;
	return [
		$("span", { class: "more" }, [season?.name]),
		$("span", { class: "more" }, [
			side(homeTeam),
			` ${t("vs")} `,
			side(awayTeam),
			` (${t("gw", realMatch)} ${startTime?.format("l") ?? ""})`,
		]),
	];
}

/**
 * Draws and teams have no player and get no such button.
 */
const info = (element: Books, odds: Odds): Child =>
	odds.realPlayer &&
	$(
		"button",
		{
			class: "plain info",
			type: "button",
			"aria-label": `info: ${odds.realPlayer.fullName}`,
			"(click)": () => element.showPlayer(odds),
		},
		[
			$("img", { class: "shirt", src: teamOf(odds)?.shirt, alt: "" }),
			$("span", {}, ["info"]),
		],
	);

/** Somebody to bet on. A press anywhere on the card picks him, apart from the button that tells more. */
export function card(element: Books, book: Book, odds: Odds): VNode {
	// A draw reads as "draw" even if the odds carry a name, and so does an outcome without any
	// name.
	const { draw, realPlayer, realTeam, stats } = odds;
	const { t } = element;
	const name = realPlayer?.fullName ?? realTeam?.name;
	return $("div", { key: odds.id, class: ["pick", statesOf(element, odds)] }, [
		info(element, odds),
		$("span", { class: "who" }, [
			$(
				"button",
				{
					class: "plain name choose",
					...picking(element, book, odds),
				},
				[
					(!draw && name) || t("draw"),
					stats && $("span", { class: "position" }, [t(stats.positionKey())]),
					$("span", { class: "visually-hidden" }, [` ${odds.odds.toFixed(2)}`]),
				],
			),
			fixture(element, odds),
		]),
		$("span", { class: "mark", "aria-hidden": true }, [figure(element, odds)]),
	]);
}
