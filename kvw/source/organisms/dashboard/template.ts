/*
 * Draws the whole dashboard from its current state: styles, the strip of tournaments, the rounds,
 * and then the content. The content is one of four things: a hint that there are no tournaments, a
 * loader, a failure, or the page with sidebar, field and facts. Event handlers set fields of the
 * dashboard or call its methods, and a later render shows the result.
 */
import { $, type Child } from "../../lib/template";
import type { Tournament } from "../../models/tournament";
import { loadFailure } from "../../services/loading/load-failure";
import { signedIn } from "../../services/network/login-token";
import { deadEnd, isUnknownGame } from "../../services/tournaments/dead-end";
import type { Dashboard } from "./dashboard";
import { facts, legends } from "./facts";
import { fieldSection } from "./field-section";
import { sidebar } from "./sidebar";
import css from "./style.css?inline";

function noTournaments(dashboard: Dashboard): Child {
	const { sport = "football", t } = dashboard;
	const ofSport = { sport: t(`@sports.${sport}`, {}, sport) };
	// Returns a handler, so the link is made at the click and not while drawing.
	const goTo = (route: string) => () => dashboard.goto(dashboard.link(route));
	return $("div", { class: "empty" }, [
		$("kv-icon", { name: "ui--no-team" }),
		$("h2", { class: "title" }, [t("no_tournaments.header", ofSport)]),
		$("p", {}, [t("no_tournaments.body")]),
		$("kv-button", { primary: true, "(click)": goTo("tournaments") }, [
			t("no_tournaments.button"),
		]),
		dashboard.showPredictionsButton &&
			$(
				"kv-button",
				{ bordered: true, "(click)": goTo("predictions-dashboard") },
				[t("prediction_tournaments")],
			),
	]);
}

/** Neither the tournament nor the user's entries could be had. */
const failure = (dashboard: Dashboard): Child =>
	isUnknownGame(dashboard.failure)
		? deadEnd(dashboard, "@tournament.not_found")
		: loadFailure(dashboard, () => dashboard.begin());

/**
 * The "expected" class stays until the selector reports its tournaments; hasStrip then takes it
 * off with the render that follows.
 */
const selector = (dashboard: Dashboard): Child =>
	$(
		"kv-tournament-selector",
		{
			class: { expected: !dashboard.hasStrip },
			tournament: dashboard.shown.tournament,
			"persistent-tournaments": dashboard.persistentTournaments,
			brief: true,
			"[sport]": dashboard.sport,
			"(sportChanged)": ({ sport }: { sport: string }) => {
				// Together with the "[sport]" binding above, this keeps the sport the same on both
				// sides.
				dashboard.sport = sport;
			},
			"(tournaments:loaded)": () => {
				dashboard.hasStrip = true;
				dashboard.render();
			},
			"(select:tournament)": (event) => dashboard.selectTournament(event),
		},
		[$("slot", { name: "tournament-selector" })],
	);

/**
 * The element is the slot's fallback: a host that fills "gameweeks" replaces it.
 */
const rounds = (dashboard: Dashboard, tournament: Tournament): Child =>
	$("slot", { name: "gameweeks" }, [
		$("kv-gameweeks", {
			class: "card",
			gameweek: dashboard.shown.round,
			tournament,
			team: dashboard.shown.team,
			"current-gameweek": tournament.currentGameweek,
			"[gameweeks]": tournament.gameweeks,
			"gw-as-date": dashboard.gwAsDate,
			"(change:gameweek)": ({ gameweek }) => dashboard.selectRound(gameweek),
			"(tournamentChanged)": () => dashboard.render(),
		}),
	]);

function content(dashboard: Dashboard): Child {
	const { tournament } = dashboard.shown;
	// The order matters. Having no tournaments is told even before loaded is set, and only after
	// loading does a missing tournament count as a failure.
	if (dashboard.noTournaments) return noTournaments(dashboard);
	if (!dashboard.loaded) return $("kv-loader", { class: "waiting" });
	// A tournament may be known by little more than its id. Without a status it counts as not
	// loaded, and the page below isn't drawn for it.
	if (!tournament?.status) return failure(dashboard);
	// Without line-ups the page is "bare" and has no legends, as there is no field to explain.
	const { hasLineUp } = dashboard;
	return $("div", { class: { content: true, bare: !hasLineUp } }, [
		sidebar(dashboard, tournament),
		$("kv-loading", { class: "main", shaped: dashboard.isLate }, [
			$("div", { class: "columns" }, [
				fieldSection(dashboard, tournament),
				facts(dashboard, tournament),
				hasLineUp && legends(dashboard, tournament),
			]),
			dashboard.canChat &&
				$("kv-chat", {
					room: `dashboard-${dashboard.chatTournament}`,
					minimized: true,
				}),
		]),
	]);
}

export default (dashboard: Dashboard) => {
	const { loaded, noTournaments, shown, sport, switcher } = dashboard;
	const { tournament } = shown;
	// Until loaded is set, only the styles and the content are drawn. Strip and rounds are also
	// left out when there are no tournaments, and the rounds need more than one to choose from.
	return [
		$("style", {}, [css]),
		loaded && $("slot", { name: "above-tournament-selector" }),
		// Guests have no tournaments of their own.
		loaded && signedIn() && sport && !switcher && !noTournaments
			? selector(dashboard)
			: undefined,
		loaded &&
			tournament &&
			dashboard.canShowGameweeks &&
			!noTournaments &&
			rounds(dashboard, tournament),
		content(dashboard),
	];
};
