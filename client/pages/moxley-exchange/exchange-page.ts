import "../../../kvw/source/atoms/loading/loading";
import { ComponentElement } from "../../../kvw/source/lib/component";
import type { RealMatch } from "../../../kvw/source/models/real-match";
import { Season } from "../../../kvw/source/models/season";
import "../../../kvw/source/molecules/seasons-pane/seasons-pane";
import "../../../kvw/source/organisms/moxley-exchanges/moxley-exchanges";
import emitter from "../../../kvw/source/services/emitter";
import { SmallTask } from "../../../kvw/source/services/loading/task";
import type { Translate } from "../../../kvw/source/services/texts/translation";
import { stayAsGuest } from "../../services/auth.service";
import { ensureUser } from "../../services/login.service";

/** What both pages of the exchange have: the leagues that people bet on, and the chosen one. */
export abstract class ExchangePage extends ComponentElement {
	declare t: Translate;
	declare season: Season | undefined;

	sport = "football";
	/** People can't bet against one another on any league. */
	isEmpty = false;

	/** The pane at the side shares the request, and says nothing when it fails. */
	readonly leagues = new SmallTask(
		this,
		() => Season.load("@me"),
		"seasons",
	).take(() => this.shadowRoot?.querySelector("kv-seasons-pane")?.load());

	get round(): number | undefined {
		return this.season?.currentRound;
	}

	get match(): RealMatch | undefined {
		return this.season?.currentMatch;
	}

	override attached() {
		this.leagues.run();
		this.whileAttached(stayAsGuest(() => this.render()));
	}

	/** A guest has pressed to place an order. It stays as he wrote it, to be sent once his balance is known. */
	async logIn() {
		const hint = this.t("@create_odds_exchanges.login_to_place_order");
		if (await ensureUser(hint)) emitter.emit("user:account");
	}

	/** Without a league in the address, or with one that there isn't, the first one shows. */
	setSeasons({ seasons }: { seasons: readonly Season[] }) {
		const isListed = seasons.some((one) => one === this.season);
		if (!isListed && !this.round) this.season = seasons[0];
		this.isEmpty = !this.season;
		this.render();
	}
}
