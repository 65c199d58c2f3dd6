import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { onRecordsChanged } from "../../../kvw/source/lib/model";
import { FantasyTeam } from "../../../kvw/source/models/fantasy-team";
import { Tournament } from "../../../kvw/source/models/tournament";
import "../../../kvw/source/organisms/dashboard/dashboard";
import { segment } from "../../../kvw/source/services/network/request";
import { currentRoute } from "../../../kvw/source/services/router";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { current, subscribe } from "../../services/auth.service";
import { isOwn, noteOwn } from "../../services/own-entries";
import share from "../../services/share.service";
import urlRouter from "../../services/url-router";
import template from "./template";

type Entry = Partial<
	Pick<DashboardPage, "sport" | "tournament" | "team" | "round">
>;

/**
 * The user's dashboard, with tournament, entry and round kept in the address. Others' entries can be
 * followed without signing in, too.
 */
@Page(
	"/dashboard/:tournament/:team/:round",
	{},
	{ needsUser: ({ team, tournament }) => !tournament || isOwn(team) },
)
@Template(template)
@Translation("dashboard")
@Attribute("team", FantasyTeam)
@Attribute("tournament", Tournament)
@Attribute("round", Number)
export class DashboardPage extends ComponentElement {
	declare t: Translate;
	declare team: FantasyTeam | undefined;
	declare tournament: Tournament | undefined;
	declare round: number | undefined;

	/** Whose entries are listed: at first these, later those of the sport that was followed last. */
	sport: string | undefined = "cricket";

	get user() {
		return current();
	}

	override attached() {
		window.scrollTo(0, 0);
		this.#leadOn();
		noteOwn(this);
		this.whileAttached(subscribe(() => this.render())).whileAttached(
			// What kind of tournament it is may come with the first answer.
			onRecordsChanged((records) => {
				if (this.tournament && records.has(this.tournament)) this.#leadOn();
			}),
		);
	}

	override changed() {
		this.#leadOn();
	}

	follow({ round, sport, team, tournament }: Entry) {
		Object.assign(this, { round, sport, team, tournament });
	}

	/** Forecasts have a dashboard of their own, but notifications and the cashier name this one's address. */
	#leadOn() {
		const { team, tournament } = this;
		if (tournament?.type === "prediction")
			urlRouter.replace(
				this.link("predictions-dashboard", { tournament, team }),
			);
	}

	/** The user has no entry here, so that the address names the tournament alone. */
	followTournament({ round, sport, tournament }: Entry) {
		this.follow({ round, sport, tournament, team: undefined });
		const path = `/dashboard/${segment(tournament)}`;
		if (urlRouter.pathname() !== path) urlRouter.rewrite(path);
	}

	share({ header, url }: { header: string; url: string }) {
		const { kvwConfig, tournament } = this;
		// The website's addresses have no mark, as the phone's have.
		const { path } = currentRoute(url);
		if (tournament)
			share({ url: kvwConfig.baseUrl + path, tournament, header });
	}
}

export default factory(DashboardPage);
