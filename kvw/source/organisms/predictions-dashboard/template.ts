/*
 * Draws the prediction dashboard afresh from the state of the dashboard passed in. An unknown game
 * replaces the whole view with a dead end. Otherwise a strip of tournaments can stand above the
 * body, which shows the named tournament's contest or, without one, what the search has come to.
 * The strip feeds that search too: what it loads goes to `updateTournaments`, and a pick goes to
 * `selectTournament`.
 */
import { $, type Child } from "../../lib/template";
import type { Tournament } from "../../models/tournament";
import { show } from "../../services/loading/task";
import { signedIn } from "../../services/network/login-token";
import { deadEnd, isUnknownGame } from "../../services/tournaments/dead-end";
import { forecastSection } from "./forecast-section";
import type { PredictionsDashboard } from "./predictions-dashboard";
import { sidebar } from "./sidebar";
import css from "./style.css?inline";

const strip = (dashboard: PredictionsDashboard): Child =>
	$("kv-tournament-selector", {
		tournament: dashboard.tournament,
		brief: true,
		// It finds out by itself whether there are some of another sport.
		hidden: dashboard.first === "none",
		"show-prediction-tournaments": true,
		sport: dashboard.tournament?.gameType ?? "football",
		"(tournaments:loaded)": ({ target, tournaments }) => {
			// The failure is read off the selector that sent the event, so that an empty list
			// after a failed load can be told from a user without tournaments.
			const { own } = target as HTMLElementTagNameMap["kv-tournament-selector"];
			dashboard.updateTournaments(tournaments, Boolean(own.failure));
		},
		"(select:tournament)": (event) => dashboard.selectTournament(event),
	});

/** The user has forecast nothing so far. */
const nothing = (dashboard: PredictionsDashboard): Child =>
	$("div", { class: "empty" }, [
		$("kv-icon", { name: "ui--no-team" }),
		$("p", {}, [dashboard.t("no_forecasts")]),
		$(
			"kv-button",
			{
				primary: true,
				"(click)": () => dashboard.goto(dashboard.link("tournaments")),
			},
			[dashboard.t("@dashboard.no_tournaments.button")],
		),
	]);

const facts = ({ kvwConfig }: PredictionsDashboard, tournament: Tournament) =>
	$("div", { class: "facts" }, [
		tournament.status &&
			$("kv-dashboard-tournament-info", {
				class: "card",
				tournament,
				financial: kvwConfig.currency,
			}),
		$("kv-prediction-score-bubble", { class: "card" }),
		$("kv-dashboard-prize-distribution", {
			class: "card",
			tournament,
			financial: kvwConfig.currency,
		}),
	]);

const waiting = (): Child => $("kv-loader", { class: "waiting" });

/**
 * The tournament drawn here is the one in the contest's result, so that sidebar, forecasts and
 * facts agree; the loader stands in their place while it is awaited.
 */
const content = (dashboard: PredictionsDashboard): Child =>
	show(
		dashboard.contest,
		({ tournament }) =>
			$("div", { class: "content" }, [
				sidebar(dashboard, tournament),
				$("div", { class: "main", "data-start": "" }, [
					forecastSection(dashboard, tournament),
					facts(dashboard, tournament),
				]),
			]),
		{ waiting },
	);

/** Where no tournament is named the strip looks for one. It says itself when it has failed. */
const withoutTournament = (dashboard: PredictionsDashboard): Child => {
	if (dashboard.first === "none") return nothing(dashboard);
	// In any other state of `first` this yields false, which leaves the body empty.
	return dashboard.first === "searched" && waiting();
};

export default (dashboard: PredictionsDashboard) => {
	const { contest, tournament } = dashboard;
	// Comes before the strip is considered, so an unknown game gets neither strip nor loader.
	if (isUnknownGame(contest.failure))
		return [
			$("style", {}, [css]),
			deadEnd(dashboard, "@prediction_games.no_such_game"),
		];
	// It would lead to another sport's tournaments while that of this one isn't known.
	const hasStrip = signedIn() && (!tournament || tournament.gameType);
	return [
		$("style", {}, [css]),
		hasStrip && strip(dashboard),
		tournament ? content(dashboard) : withoutTournament(dashboard),
	];
};
