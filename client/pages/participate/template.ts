/*
 * Wraps the team builder and connects it to the page. Values go down as properties, and the
 * builder's events come back to methods that keep the address, ask for a sign-in, offer the
 * cashier or lead on. Without a user, submitting and saving are held back until those methods lift
 * the hold.
 */
import { $ } from "../../../kvw/source/lib/template";
import { config } from "../../../kvw/source/services/config";
import { heading } from "../../services/heading";
import type { ParticipatePage } from "./participate.page";
import css from "./style.css?inline";

/**
 * The names cross here: the page's `token` becomes the builder's `teamtoken`, while the builder's
 * `token` takes the invitation. A token that names an entry yields a `team`, which turns the
 * heading from "participate" into "edit-team".
 */
export default (page: ParticipatePage) => {
	const { context, invitation, team, token, tournament, user } = page;
	return [
		$("style", {}, [css]),
		heading(
			page,
			page.t(`@header.routes.${team ? "edit-team" : "participate"}`),
			{ isHidden: true, detail: tournament?.name },
		),
		$("kv-loading", { page: true }, [
			$("kv-team-creation", {
				"[teamtoken]": token,
				token: invitation,
				"prevent-submit": !user,
				"prevent-save": !user,
				tournament,
				team,
				context: context ?? "new",
				financial: config.currency,
				"(teamtokenChanged)": (event) => page.follow(event),
				"(load-team:unauthorized)": () => page.loginAndLoad(),
				"(attempt:submit)": (event) => page.loginAndSubmit(event),
				"(save-team:unauthorized)": (event) => page.loginAndSaveTeam(event),
				"(saved-teams:unauthorized)": (event) => page.loginAndOpenTeams(event),
				"(failed:fantasyTeam)": (event) => page.helpOn(event),
				"(saved:fantasy-team)": (event) => page.toDashboard(event),
			}),
		]),
	];
};
