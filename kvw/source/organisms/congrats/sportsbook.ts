/*
 * Shows the books of one match at a time, with a pager above them. The screen keeps the place of
 * the match in sbPage, and the buttons change it through the screen's methods, which clamp it or
 * set it and render again. Places count from 0, while the numbers on the buttons count from 1.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import { sharedSlip } from "../../services/shared-slip";
import type { Congrats } from "./congrats";

function pager(screen: Congrats, matches: readonly RealMatch[]): VNode {
	// The pager is drawn when there is at least one match, so this is never negative.
	const last = matches.length - 1;
	// The text doubles as the key, which works because the arrows and the page numbers all differ.
	const button = (text: string | number, press: () => void, isChosen = false) =>
		$(
			"button",
			{
				key: text,
				class: { plain: true, page: true, selected: isChosen },
				type: "button",
				"aria-current": isChosen && "page",
				"(click)": press,
			},
			[text],
		);
	return $("nav", {}, [
		button("<", () => screen.prevSportbookPage(last)),
		screen
			.sportBookPages(matches)
			.map((page) =>
				button(
					page + 1,
					() => screen.setSportbookPage(page),
					page === screen.sbPage,
				),
			),
		button(">", () => screen.nextSportbookPage(last)),
	]);
}

/**
 * The key ties kv-books to its match, so turning the page doesn't pass one match's element on to
 * the next.
 */
const offer = (screen: Congrats, match: RealMatch): Child => [
	$("h3", { class: "sides" }, [
		match.homeTeam?.name,
		$("img", { src: match.homeTeam?.icon, alt: "" }),
		"vs.",
		$("img", { src: match.awayTeam.icon, alt: "" }),
		match.awayTeam.name,
	]),
	$("div", { class: "soft league" }, [screen.matchSeasonDisplay(match)]),
	$("kv-books", {
		key: match.id,
		matchBooks: true,
		match,
		"[books]": screen.getBooksForMatch(match),
		"(slip:changed)": () => screen.openBetslip(),
		...sharedSlip(screen),
	}),
];

/** The prices on the tournament's matches, one match at a time. */
export function sportsbook(screen: Congrats): VNode {
	const matches = [...screen.getBookMatches().keys()];
	// Matches stand in the order in which the odds first mention them. Without any, this is
	// undefined and no card is drawn.
	const match = matches[screen.sbPage];
	return $(
		"section",
		{ class: "sportsbook", hidden: !screen.shows("sportbook") },
		[
			$("header", { class: "heading" }, [
				$("h2", { class: "title" }, [screen.t("tournament_sportbook")]),
				matches.length > 0 && pager(screen, matches),
			]),
			match && $("div", { class: "card" }, [offer(screen, match)]),
		],
	);
}
