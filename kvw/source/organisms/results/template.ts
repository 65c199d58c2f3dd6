/*
 * Draws the match panel from its component: time and round, the two sides around the score, the
 * books, and the part that suits the state of the match. Before the start these are line-ups and
 * prices; afterwards the game type decides between scoreboard, time line and nothing. `expanded`
 * lives on the component: the button flips it through `toggle`, and the next draw cuts the time
 * line or leaves it whole. Without a match only the style remains.
 */
import { $, type Child } from "../../lib/template";
import type { Book } from "../../models/book";
import type { RealMatch } from "../../models/real-match";
import type { RealTeam } from "../../models/real-team";
import { stageName } from "../../molecules/match-status/stage";
import { inFull } from "../../molecules/match-status/times";
import { show } from "../../services/loading/task";
import { sharedSlip } from "../../services/shared-slip";
import { sportRelevancy } from "../../services/sport-relevancy";
import type { Results } from "./results";
import { score } from "./score";
import css from "./style.css?inline";

/** As many events the time line shows at first. */
const FEW = 12;

/**
 * The team may be missing. It is tested before the winner is compared, since a missing team and a
 * missing winner would both give undefined and count as equal.
 */
const side = ({ t }: Results, { winningTeam }: RealMatch, team?: RealTeam) =>
	$("div", { class: "side" }, [
		team && $("img", { src: team.icon, alt: "", draggable: "false" }),
		$("span", { class: "name" }, [team?.name]),
		team &&
			winningTeam?.id === team.id &&
			$("span", { class: "winner" }, [
				$("kv-icon", { name: "ui--tick" }),
				t("winner"),
			]),
	]);

const head = (panel: Results, match: RealMatch): Child => [
	$("header", {}, [
		$("span", { class: "time" }, [
			$("kv-icon", { class: "clock", name: "ui--clock" }),
			$("span", { class: "datetime" }, [inFull(match.startTime)]),
		]),
		$("span", { class: "round" }, [
			panel.t("round", { round: match.gameweek }),
		]),
	]),
	$(
		"div",
		{ class: "match" },
		match.isUndecided
			? [$("span", { class: "name stage" }, [stageName(panel.t, match)])]
			: [
					side(panel, match, match.homeTeam),
					match.isStarted && score(panel, match),
					side(panel, match, match.awayTeam),
				],
	),
];

/**
 * One price on a player is enough to make the whole book count; a book without odds does not.
 */
const isAboutPlayers = ({ odds }: Book) =>
	odds.some(({ realPlayerId }) => realPlayerId);

/** The line-ups have the prices on players. */
function books(panel: Results, match: RealMatch): Child {
	// Once the match has started no books are drawn, whatever the offer holds.
	if (match.isStarted) return undefined;
	// If all books are about players nothing is drawn, and the same goes for an empty list, as
	// `every` is true for it. A single other book brings the element, which then gets the full
	// list.
	return show(
		panel.offer,
		({ books }) =>
			!books.every(isAboutPlayers) &&
			$("kv-books", {
				match,
				"[books]": books,
				"[matchBooks]": true,
				...sharedSlip(panel),
			}),
		{ waiting: () => undefined },
	);
}

/** Who will play, then what happens. */
function course(panel: Results, match: RealMatch): Child {
	const { expanded, season } = panel;
	if (!match.isStarted)
		return $("kv-lineups", { season, match, ...sharedSlip(panel) });
	const { hasLiveEvents, hasScoreboard } = sportRelevancy(match.gameType);
	// The scoreboard is asked for first, so a game type that had both would get no time line.
	if (hasScoreboard) return $("kv-scoreboard", { match });
	if (!hasLiveEvents) return undefined;
	return $("kv-live-events", { match, slice: expanded ? undefined : FEW });
}

function expander(panel: Results, match: RealMatch): Child {
	const { expanded, t } = panel;
	const { hasLiveEvents } = sportRelevancy(match.gameType);
	// The limit is the one that `course` cuts at: with 12 events nothing is hidden and no button
	// appears, with 13 it does.
	if (!match.isStarted || !hasLiveEvents || match.realMatchEvents.length <= FEW)
		return undefined;
	return $(
		"button",
		{
			class: "plain expander",
			type: "button",
			"aria-expanded": String(expanded),
			"(click)": () => panel.toggle(),
		},
		[
			$("kv-icon", { name: expanded ? "ui--collapse" : "ui--expand" }),
			t(expanded ? "hide" : "seeAll"),
		],
	);
}

export default (panel: Results) => {
	const { match } = panel;
	return [
		$("style", {}, [css]),
		match && [
			match.season?.sport && head(panel, match),
			books(panel, match),
			course(panel, match),
			expander(panel, match),
		],
	];
};
