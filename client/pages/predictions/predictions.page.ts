import "../../../kvw/source/atoms/loading/loading";
import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { Token } from "../../../kvw/source/lib/token";
import { FantasyTeam } from "../../../kvw/source/models/fantasy-team";
import { Season } from "../../../kvw/source/models/season";
import { Tournament } from "../../../kvw/source/models/tournament";
import "../../../kvw/source/organisms/prediction-games/prediction-games";
import type { PredictionGames } from "../../../kvw/source/organisms/prediction-games/prediction-games";
import { failureKey } from "../../../kvw/source/services/network/failure";
import { segment } from "../../../kvw/source/services/network/request";
import { notifyFailure } from "../../../kvw/source/services/overlays/notify";
import { tabStore } from "../../../kvw/source/services/page/storage";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import { views } from "../../middleware/render";
import Page from "../../page";
import { current, stayAsGuest, subscribe } from "../../services/auth.service";
import footer from "../../services/footer.service";
import { leadToEntry } from "../../services/lead-to-entry";
import { ensureUser } from "../../services/login.service";
import { offerCashier } from "../../services/offer-cashier";
import urlRouter from "../../services/url-router";
import template from "./template";

/** An empty forecast. */
const EMPTY = "e30";

/** Names the token that the address held when the page was left, and the one that came too late for it. */
const LATE = "late_forecast";

interface Followed {
	context?: string | undefined;
	token: string;
}

interface Saved {
	tournament: Tournament;
	fantasyTeam: FantasyTeam;
}

/**
 * Where a forecast is made and entered, or that of an entry changed. The address holds it, so that it
 * survives a reload and can be passed on; of an entry that is changed, its token names the entry, too.
 */
@Page(
	"/predictions/:season/:tournament/:context/:token",
	{ context: "new", token: "e30=" },
	{ needsUser: ({ context }) => context === "edit" },
)
@Template(template)
@Translation("predictions")
@Attribute("season", Season)
@Attribute("tournament", Tournament)
@Attribute("context", String)
@Attribute("token", String)
export class PredictionsPage extends ComponentElement {
	declare season: Season | undefined;
	declare tournament: Tournament | undefined;
	declare context: string | undefined;
	declare token: string | undefined;
	declare t: Translate;

	/** The entry that is changed. A new forecast has none, whatever its link says. */
	get team(): FantasyTeam | undefined {
		if (this.context !== "edit") return undefined;
		const id = Number(Token.decode(this.token).t);
		return id ? FantasyTeam.instance(id) : undefined;
	}

	get user() {
		return current();
	}

	override attached() {
		this.#catchUp();
		this.listen(window, "pagehide", () => this.#keepLatest());
		this.whileAttached(subscribe(() => this.render()));
		this.whileAttached(stayAsGuest(() => this.render()));
		leadToEntry(this, "prediction");
		footer.hide();
	}

	override detached() {
		footer.show();
		// The next visit begins with a new forecast.
		views.delete(predictionsPage);
	}

	/** A reload asks for the address as it was before: a digit that was just typed would be lost. */
	#keepLatest() {
		const before = this.token;
		this.shadowRoot?.querySelector("kv-prediction-games")?.finishTyping();
		if (this.token !== before)
			tabStore.setItem(LATE, [before, this.token].join(" "));
	}

	#catchUp() {
		const [before, token] = tabStore.getItem(LATE)?.split(" ") ?? [];
		tabStore.removeItem(LATE);
		if (token && before === this.token)
			this.follow({ context: this.context, token });
	}

	/** Keeps the forecast in the address. It is no step of the way: Back leads to where people came from. */
	follow({ context = "new", token }: Followed) {
		Object.assign(this, { context, token: token || EMPTY });
		const { season, tournament } = this;
		const parts = [season, tournament, context, this.token].map(segment);
		urlRouter.rewrite(`/predictions/${parts.join("/")}`, { replace: true });
	}

	async loginAndSubmit({
		component,
	}: {
		component: PredictionGames;
	}): Promise<void> {
		// The forecast stays.
		if (!(await ensureUser(this.t("login_to_participate")))) return;
		component.preventSubmit = false;
		component.submit();
	}

	/** Leads on whoever can't afford the entry. */
	async toCashier({ error }: { error: unknown }): Promise<void> {
		if (failureKey(error) !== "bet.user.cant_afford") return;
		if (this.kvwConfig.isDepositCashoutDisabled()) await notifyFailure(error);
		else await offerCashier(this);
	}

	toDashboard({ fantasyTeam: team, tournament }: Saved) {
		urlRouter.replace(this.link("predictions-dashboard", { tournament, team }));
	}
}

const predictionsPage = factory(PredictionsPage);
export default predictionsPage;
