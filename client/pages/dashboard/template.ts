/*
 * Passes the page's attributes down to the dashboard organism and its events back up: `follow`
 * takes a loaded entry, `followTournament` a tournament without one.
 */
import { $ } from "../../../kvw/source/lib/template";
import { config } from "../../../kvw/source/services/config";
import { heading } from "../../services/heading";
import css from "../page.css?inline";
import type { DashboardPage } from "./dashboard.page";

/**
 * `auth` is undefined when nobody is signed in, which is allowed for others' entries.
 */
export default (page: DashboardPage) => [
	$("style", {}, [css]),
	heading(page, page.t("@header.routes.dashboard"), {
		isHidden: true,
		detail: page.tournament?.name,
	}),
	$("kv-dashboard", {
		financial: config.currency,
		auth: page.user?.id,
		team: page.team,
		tournament: page.tournament,
		round: page.round,
		sport: page.sport,
		"(loaded:fantasy-team)": (event) => page.follow(event),
		"(loaded:tournament)": (event) => page.followTournament(event),
		"(shareTournament)": (event) => page.share(event),
	}),
];
