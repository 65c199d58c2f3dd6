import "../../../kvw/source/atoms/loading/loading";
import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { Token } from "../../../kvw/source/lib/token";
import { FantasyTeam } from "../../../kvw/source/models/fantasy-team";
import type { Gameweek } from "../../../kvw/source/models/gameweek";
import type { Tournament } from "../../../kvw/source/models/tournament";
import { failureKey } from "../../../kvw/source/services/network/failure";
import "../../../kvw/source/organisms/team-creation/team-creation";
import type { TeamCreation } from "../../../kvw/source/organisms/team-creation/team-creation";
import emitter from "../../../kvw/source/services/emitter";
import { segment } from "../../../kvw/source/services/network/request";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import { views } from "../../middleware/render";
import Page from "../../page";
import { current, stayAsGuest, subscribe } from "../../services/auth.service";
import { followTour } from "../../services/follow-tour";
import footer from "../../services/footer.service";
import { invitationIn, tournamentIn } from "../../services/invitation";
import { leadToEntry } from "../../services/lead-to-entry";
import { ensureUser } from "../../services/login.service";
import { offerCashier } from "../../services/offer-cashier";
import urlRouter from "../../services/url-router";
import template from "./template";

interface BuilderEvent {
	component: TeamCreation;
}

interface LineUpEvent {
	currentTarget: TeamCreation;
}

interface Saved {
	fantasyTeam?: FantasyTeam;
	gameweek?: Gameweek;
}

/**
 * Where a team is built and entered, or an entry changed. The line-up stands in the address, so that it
 * survives a reload and can be passed on.
 *
 * `share` is a tournament's id, or the invitation to a private one. `token` is the team token; of an
 * entry that is changed it names the entry, too.
 */
@Page("/participate/:share/:context/:token", { context: "new" })
@Template(template)
@Translation("participate")
@Attribute("share", String)
@Attribute("context", String)
@Attribute("token", String)
export class ParticipatePage extends ComponentElement {
	declare share: string | undefined;
	declare context: string | undefined;
	declare token: string | undefined;
	declare t: Translate;

	/** The invitation, if that is what leads here. */
	get invitation(): string | undefined {
		return invitationIn(this.share);
	}

	get tournament(): Tournament | undefined {
		return tournamentIn(this.share);
	}

	get team(): FantasyTeam | undefined {
		const id = Number(Token.decode(this.token).t);
		return id ? FantasyTeam.instance(id) : undefined;
	}

	get user() {
		return current();
	}

	override attached() {
		window.scrollTo(0, 0);
		this.whileAttached(subscribe(() => this.render()));
		this.whileAttached(stayAsGuest(() => this.render()));
		leadToEntry(this, "fantasy", "dreamteam");
		emitter.emit("team:new", { share: this.share });
		footer.hide();
		followTour(this);
	}

	override detached() {
		footer.show();
		// The next visit begins with a new line-up.
		views.delete(participatePage);
	}

	/** Keeps the line-up in the address. It is no step of the way: Back leads to where people came from. */
	follow({ currentTarget: builder }: LineUpEvent) {
		const { context = "new", share } = this;
		Object.assign(this, { context, token: builder.teamtoken });
		const parts = [share, context, this.token].map(segment);
		urlRouter.rewrite(`/participate/${parts.join("/")}`, { replace: true });
	}

	#logIn(reason: string): Promise<boolean> {
		return ensureUser(`@participate.${reason}`);
	}

	async loginAndSubmit({ component }: BuilderEvent): Promise<void> {
		if (!(await this.#logIn("login_to_participate"))) return;
		component.preventSubmit = false;
		component.submit();
	}

	async loginAndSaveTeam({ component }: BuilderEvent): Promise<void> {
		if (!(await this.#logIn("login_to_save_team"))) return;
		component.preventSave = false;
		component.saveTeam();
	}

	async loginAndOpenTeams({ component }: BuilderEvent): Promise<void> {
		if (await this.#logIn("login_to_open_teams")) component.showSavedTeams();
	}

	/** The builder begins by itself once somebody is signed in. */
	async loginAndLoad(): Promise<void> {
		await this.#logIn("login_to_edit");
	}

	/** Leads whoever can't afford the entry to the cashier. */
	async helpOn({ error }: { error?: unknown }) {
		if (failureKey(error) !== "bet.user.cant_afford") return;
		// The builder has said that the money is short.
		if (!this.kvwConfig.isDepositCashoutDisabled()) await offerCashier(this);
	}

	toDashboard({ fantasyTeam, gameweek }: Saved) {
		emitter.emit("team:created", { fantasyTeam });
		const isTester = this.user?.role === "tester";
		const parts = [this.tournament, fantasyTeam, gameweek?.gameweek ?? ""];
		urlRouter.replace(
			`/${isTester ? "confirm" : "dashboard"}/${parts.join("/")}`,
		);
	}
}

const participatePage = factory(ParticipatePage);
export default participatePage;
