/*
 * Shows the forecast dashboard for the tournament and team in the address. Data flows both ways:
 * the attributes are passed down to the dashboard, and a selection made there is written back to
 * them. A log-in is needed if no tournament is given or if the team is the visitor's own.
 */
import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { $ } from "../../../kvw/source/lib/template";
import { FantasyTeam } from "../../../kvw/source/models/fantasy-team";
import { Tournament } from "../../../kvw/source/models/tournament";
import "../../../kvw/source/organisms/predictions-dashboard/predictions-dashboard";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { current, subscribe } from "../../services/auth.service";
import { heading } from "../../services/heading";
import { isOwn, noteOwn } from "../../services/own-entries";
import css from "../page.css?inline";

/** Somebody's forecast, with tournament and entry kept in the address. Others' are open to guests, too. */
@Page(
	"/predictions-dashboard/:tournament/:team",
	{},
	{ needsUser: ({ team, tournament }) => !tournament || isOwn(team) },
)
@Template((page: PredictionsDashboardPage) => [
	$("style", {}, [css]),
	heading(page, page.t("@header.routes.predictions-dashboard"), {
		isHidden: true,
		detail: page.tournament?.name,
	}),
	$("kv-predictions-dashboard", {
		// What one user sees is not for the next.
		key: current()?.id,
		tournament: page.tournament,
		team: page.team,
		"(select:tournament)": ({ team, tournament }) => {
			// Both are written even if one is undefined, so a selection without a team also drops
			// the team that was shown before.
			Object.assign(page, { team, tournament });
		},
	}),
])
@Translation("predictions")
@Attribute("tournament", Tournament)
@Attribute("team", FantasyTeam)
export class PredictionsDashboardPage extends ComponentElement {
	declare t: Translate;
	declare tournament: Tournament | undefined;
	declare team: FantasyTeam | undefined;

	override attached() {
		window.scrollTo(0, 0);
		// Passes on the page itself with its team and tournament; the needsUser rule above asks
		// the same service about the team.
		noteOwn(this);
		// The template reads the current user while it draws, so it takes this render for the
		// dashboard's key to follow a change of user.
		this.whileAttached(subscribe(() => this.render()));
	}
}

export default factory(PredictionsDashboardPage);
