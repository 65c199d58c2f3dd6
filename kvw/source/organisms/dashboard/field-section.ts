/*
 * Draws the main card of the dashboard: a row of actions, the score and news of the round, and
 * below them the line-up or, for tournaments without one, the standings. fieldSection puts the
 * parts together from what the dashboard holds in shown. Nothing is stored here: clicks and events
 * go back to the dashboard's methods or open a dialog.
 */
import { $, type Child } from "../../lib/template";
import type { Gameweek } from "../../models/gameweek";
import type { Tournament } from "../../models/tournament";
import { loadFailure } from "../../services/loading/load-failure";
import { taskFailure } from "../../services/loading/task";
import { failureKey } from "../../services/network/failure";
import { dayOfYear } from "../../services/texts/calendar";
import type { LiveNews } from "../live-news/live-news";
import { action } from "./action";
import type { Dashboard } from "./dashboard";
import { showMatches, showPlayer, showRules } from "./dialogs";
import { standings } from "./sidebar";

/**
 * Each button but the one for scoring hangs on a getter of the dashboard, so a guest may see that
 * one alone.
 */
function actions(dashboard: Dashboard, tournament: Tournament): Child {
	const { gwAsDate, t } = dashboard;
	// The 0 never reaches a label: the edit button needs canEditFantasyTeam, which is false
	// without an editable round.
	const { editableGameweek: next = 0 } = tournament;
	return $("div", { class: "actions" }, [
		dashboard.hasLineUp &&
			action("standings", "ui--hamburger", t("show_teams_gw"), () =>
				dashboard.toggleGW(),
			),
		dashboard.canEditFantasyTeam &&
			action(
				"edit",
				"ui--swap",
				t("edit", { gameweek: gwAsDate ? dayOfYear(next) : next }),
				() => dashboard.editTeam(),
			),
		dashboard.canShare &&
			action("share", "ui--friends-link", t("share_tournament"), () =>
				dashboard.share(),
			),
		action("scoring", "ui--info", t("scoring"), () => showRules(t, tournament)),
	]);
}

function refresh(dashboard: Dashboard): Child {
	// The wait decides the whole button. At 12 it is disabled and its text shows the 12 seconds
	// left; at 0 it can be clicked and shows a bare icon, which is why only then an aria-label is
	// set.
	const { refreshTimer: seconds, t } = dashboard;
	return $(
		"kv-button",
		{
			slot: "refresh",
			bordered: true,
			disabled: seconds > 0,
			"aria-label": seconds === 0 && t("refresh"),
			"(click)": () => dashboard.refreshData(),
		},
		seconds > 0
			? [
					t("refresh_wait"),
					" ",
					$("b", {}, [seconds, " ", t("refresh_seconds")]),
				]
			: [$("kv-icon", { name: "ui--refresh" })],
	);
}

/**
 * Called only when there is a gameweek. The refresh button is a child of the summary and lands in
 * its "refresh" slot.
 */
function score(
	dashboard: Dashboard,
	tournament: Tournament,
	gameweek: Gameweek,
): Child {
	const { round, team } = dashboard.shown;
	return [
		$("kv-team-gameweek-switcher", {
			team,
			round,
			tournament,
			"gw-as-date": dashboard.gwAsDate,
			"(change:gameweek)": (event) => dashboard.selectRound(event.gameweek),
		}),
		$("kv-score-summary", { gameweek, tournament, own: dashboard.isOwn }, [
			refresh(dashboard),
		]),
	];
}

/**
 * The header of an accordion, with the count behind the title, as in "Feed (4)". The icon may be
 * false, as it is for the feed when no match is live.
 */
const head = (icon: Child, title: string, count: number): Child =>
	$("div", { class: "head", slot: "header" }, [
		icon,
		$("span", { class: "name" }, [`${title} (${count})`]),
		$("kv-icon", { class: "expand", name: "ui--expand" }),
	]);

/** What has happened to the team: in the matches, and before the round. */
function news(dashboard: Dashboard, gameweek: Gameweek): Child {
	const { matchEvents, t } = dashboard;
	const { gameweekTransfers: transfers } = dashboard.shown;
	// One live match is enough for the pill in the feed's header.
	const isLive = gameweek.realMatches.some((match) => match.isLive);
	return $("div", { class: "news" }, [
		dashboard.news && taskFailure(dashboard.news),
		// It has to be there to find out whether there are any.
		$("kv-accordion", { class: "feed", hidden: matchEvents.length === 0 }, [
			head(
				isLive &&
					$("span", { class: "live-pill" }, [
						$("kv-icon", { name: "ui--live" }),
						t("live"),
					]),
				t("feed"),
				matchEvents.length,
			),
			$("kv-live-news", {
				gameweek,
				"(match:arr)": ({ matchesArr, target }) =>
					dashboard.takeEvents(matchesArr, (target as LiveNews).news),
			}),
		]),
		transfers.length > 0 &&
			$("kv-accordion", { class: "transfers" }, [
				head(
					$("kv-icon", { name: "uic--transfer" }),
					t("transfers_made"),
					transfers.length,
				),
				$("kv-transfers", { gameweek }),
			]),
	]);
}

/** The user has no team here, but others have. */
const withoutTeam = ({ t }: Dashboard): Child =>
	$("div", { class: "empty" }, [
		$("kv-icon", { name: "ui--no-team" }),
		$("p", {}, [t("without_team")]),
	]);

/** Nothing is known of the entry: it could not be loaded, or there is none. */
function failed(dashboard: Dashboard): Child {
	const { failure, shown, t } = dashboard;
	// Any other failure may pass, so the load can be tried again. An entry that doesn't exist
	// won't appear by asking again; there the button loads the tournament without naming a team.
	if (failureKey(failure) !== "fantasy_team.not_found")
		return loadFailure(dashboard, () => dashboard.load());
	const { tournament } = shown;
	return $("div", { class: "failure", role: "alert" }, [
		$("kv-icon", { name: "ui--warning" }),
		t("no_such_team"),
		$(
			"kv-button",
			{ bordered: true, "(click)": () => dashboard.load({ tournament }) },
			[t("to_tournament")],
		),
	]);
}

function lineUp(dashboard: Dashboard, tournament: Tournament): Child {
	const { round, team } = dashboard.shown;
	// The failure comes first because a failed load can leave shown without a team, and that would
	// read as if the user simply had none. It also takes the place of a field that was there
	// before.
	if (dashboard.failure) return failed(dashboard);
	if (!team) return withoutTeam(dashboard);
	// A team is enough, even without a gameweek: when the line-up is hidden the field is still
	// drawn and says why. showPlayer takes the event as it is, while showMatches also needs the
	// texts.
	return $("kv-field", {
		class: tournament.sport,
		team,
		tournament,
		round,
		"status-fallback": dashboard.statusFallback,
		"(load)": () => dashboard.render(),
		"(show:real-player)": showPlayer,
		"(show:real-player-match)": (event) => showMatches(dashboard.t, event),
	});
}

/** The entry's team in the round, with its points; the standings in place of a team that it doesn't have. */
export function fieldSection(
	dashboard: Dashboard,
	tournament: Tournament,
): Child {
	// Missing while the line-up is hidden or there is no entry. Score and news are then left out,
	// but the actions stay.
	const { gameweek } = dashboard.shown;
	// The standings come here only without a line-up. With one, the sidebar has them, so they are
	// never drawn twice.
	return $(
		"section",
		{ class: ["field", "field-load", "card", dashboard.wrapperState] },
		[
			$("div", {}, [
				actions(dashboard, tournament),
				taskFailure(dashboard.who),
				gameweek && score(dashboard, tournament, gameweek),
				dashboard.wildcardActivated &&
					$(
						"button",
						{
							class: "plain wildcard",
							type: "button",
							"(click)": () => dashboard.editTeam(),
						},
						[
							$("kv-icon", { name: "ui--wildcard" }),
							dashboard.t("wildcard_activated"),
						],
					),
				gameweek && news(dashboard, gameweek),
			]),
			dashboard.hasLineUp
				? lineUp(dashboard, tournament)
				: standings(dashboard, tournament),
		],
	);
}
