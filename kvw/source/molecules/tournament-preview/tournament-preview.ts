import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import { type Translate, Translation } from "../../services/translation";
import "../../atoms/button/button";
import "../../atoms/chip/chip";
import "../../atoms/icons/icons";
import "../../atoms/tabs/tabs";
import "../dashboard-tournament-info/dashboard-tournament-info";
import "../fixtures/fixtures";
import "../gameweeks/gameweeks";
import "../participants/participants";
import "../prize-distribution/prize-distribution";
import "../prizes/prizes";
import "../rules/rules";
import "../tournament-flag/tournament-flag";
import template from "./template";

const SECOND = 1000;
const REFRESH = 30 * SECOND;

const tabs = {
	fantasy: ["overview", "fixtures", "entries", "prizes", "rules"],
	prediction: ["overview", "rules", "scoring"],
};

/**
 * All about one tournament before the user enters it, as the content of a dialog.
 *
 * The property `tournaments` holds those that differ in what they cost: the user can switch between
 * them.
 *
 * @attr {Tournament} tournament
 * @attr {String} tab the selected tab; the first when absent
 * @attr {Number} round the round whose fixtures show; when absent, the one that the tournament is in
 * @attr {Boolean} hideBottomBtn leaves out the button that leads on
 * @attr {Boolean} predictionTournament tells of a game of forecasts
 * @fires participate:tournament the user wants to enter (`tournament`, `token`)
 * @fires show:tournament the user wants to see it (`tournament`)
 * @fires edit:tournament an administrator wants to change it (`tournament`)
 */
@Component("kv")
@Template(template)
@Translation("tournament_preview")
@Attribute("tournament", Tournament)
@Attribute("tab", String)
@Attribute("round", Number)
@Attribute("hideBottomBtn", Boolean)
@Attribute("predictionTournament", Boolean)
export class TournamentPreview extends ComponentElement {
	declare tournament: Tournament | undefined;
	declare tab: string | undefined;
	declare round: number | undefined;
	declare hideBottomBtn: boolean;
	declare predictionTournament: boolean;
	declare t: Translate;

	tournaments: Tournament[] = [];
	user?: User | undefined;

	private firstRefresh?: ReturnType<typeof setTimeout>;
	private refresh?: ReturnType<typeof setInterval>;

	get tabs(): string[] {
		return this.predictionTournament ? tabs.prediction : tabs.fantasy;
	}

	get isAdmin(): boolean {
		return this.user?.role === "admin";
	}

	/** Whether the signed-in user, or a guest, can enter now. */
	get canParticipate(): boolean {
		const { tournament } = this;
		if (!tournament || this.isAdmin) return false;
		const { registrationTime, status, suspended } = tournament;
		const isOpen = !registrationTime?.isBefore(Date.now());
		const hasRoom = (entries = 0, most = 0) => !most || entries < most;
		return (
			!suspended &&
			isOpen &&
			status === "waiting" &&
			!tournament.passwordProtected &&
			hasRoom(tournament.userTeamsCount, tournament.maxFantasyTeamsPerUser) &&
			hasRoom(tournament.fantasyTeamsCount, tournament.maxFantasyTeams)
		);
	}

	/** Registration may close while people look: the button follows at each half minute. */
	override attached() {
		this.load();
		const delay = 31 - new Date().getSeconds();
		this.firstRefresh = setTimeout(() => {
			this.render();
			this.refresh = setInterval(() => this.render(), REFRESH);
		}, delay * SECOND);
	}

	override detached() {
		clearTimeout(this.firstRefresh);
		clearInterval(this.refresh);
	}

	override changed() {
		this.load();
	}

	private async load() {
		const { tournament } = this;
		if (!tournament) return;
		await this.update([User.load("@me"), tournament.load()]);
		if (tournament !== this.tournament) return;
		this.round ??= tournament.currentGameweek;
		this.render();
	}

	/** The user pressed the button. */
	goOn() {
		const { tournament } = this;
		if (this.isAdmin) this.emit("edit:tournament", { tournament });
		else if (!this.canParticipate) this.emit("show:tournament", { tournament });
		else {
			const { token } = tournament ?? {};
			this.emit("participate:tournament", { tournament, token });
		}
	}
}

export default factory(TournamentPreview);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tournament-preview": TournamentPreview;
	}
}
