import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import { serverNow } from "../../services/network/server-time";
import { type Translate, Translation } from "../../services/texts/translation";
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
import "../sport-rules-predictions/sport-rules-predictions";
import "../tournament-flag/tournament-flag";
import { loadTarget } from "./seat";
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
	declare fires: {
		"edit:tournament": { tournament: Tournament | undefined };
		"show:tournament": { tournament: Tournament | undefined };
		"participate:tournament": {
			tournament: Tournament | undefined;
			token: string | null | undefined;
		};
	};

	tournaments: Tournament[] = [];
	user?: User | undefined;

	private refresh?: ReturnType<typeof setTimeout>;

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
		const { entriesPerUser, placesLeft, userTeamsCount = 0 } = tournament;
		return (
			tournament.isRegistrationOpen &&
			!tournament.suspended &&
			!tournament.passwordProtected &&
			placesLeft > 0 &&
			userTeamsCount < entriesPerUser
		);
	}

	override attached() {
		this.load();
		this.refreshIn((31 - new Date(serverNow()).getSeconds()) * SECOND);
		this.whileAttached(() => clearTimeout(this.refresh));
	}

	/** Registration may close while people look: the button follows at each half minute. */
	private refreshIn(delay: number) {
		this.refresh = setTimeout(() => {
			this.render();
			this.refreshIn(REFRESH);
		}, delay);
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
		loadTarget(tournament).then(() => this.render());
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
