import "../../../kvw/source/atoms/loading/loading";
import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import type { BetSlip } from "../../../kvw/source/models/bet-slip";
import { RealMatch } from "../../../kvw/source/models/real-match";
import { Season } from "../../../kvw/source/models/season";
import { Account } from "../../../kvw/source/models/tillora/account";
import type { SlipPanel } from "../../../kvw/source/services/shared-slip";
import "../../../kvw/source/organisms/live-results/live-results";
import { notifyFailure } from "../../../kvw/source/services/overlays/notify";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { profile } from "../../services/account-requests";
import { current } from "../../services/auth.service";
import logIn from "../../services/login.service";
import template from "./template";

type Choice = Pick<LiveResultsPage, "season" | "round" | "match" | "sport">;

/** Live results, with the sport, league, round and match kept in the address. */
@Page("/live-results/:sport/:season/:round/:match")
@Template(template)
@Translation("live_results")
@Attribute("sport", String)
@Attribute("season", Season)
@Attribute("round", Number)
@Attribute("match", RealMatch)
export class LiveResultsPage extends ComponentElement {
	declare t: Translate;
	declare sport: string | undefined;
	declare season: Season | undefined;
	declare round: number | undefined;
	declare match: RealMatch | undefined;

	/** The signed-in user's personal record, as JSON. */
	user?: string | undefined;

	override attached() {
		window.scrollTo(0, 0);
		this.loadUser().catch(console.error);
	}

	protected async loadUser(): Promise<object | undefined> {
		const signedIn = current();
		const answer = signedIn && (await profile(signedIn));
		this.user = answer && JSON.stringify(answer.user);
		this.render();
		return answer?.user;
	}

	follow({ match, round, season, sport }: Choice) {
		Object.assign(this, { match, round, season, sport });
	}

	/** A guest has pressed to place a bet: once signed in, he needn't press again. */
	async logInAndPlace(attempt: { slip: BetSlip; component: SlipPanel }) {
		const { component, slip } = attempt;
		try {
			if (!current())
				await logIn({ state: "login", hint: this.t("login_to_place_bet") });
		} catch {
			return; // Not now.
		}
		const user = await this.loadUser().catch(notifyFailure);
		if (!user) return;
		component.preventSubmit = false;
		component.userData = user;
		this.#showBalance(component, user).catch(console.error);
		component.showConfirm(slip);
	}

	async #showBalance(component: SlipPanel, user: object) {
		const account = await Account.load("my");
		const own = { ...Reflect.get(account, "user"), ...user };
		component.user_balance = { ...user, ...account, user: own };
	}
}

export default factory(LiveResultsPage);
