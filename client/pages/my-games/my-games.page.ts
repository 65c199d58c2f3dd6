import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/loading/loading";
import { moduleFor } from "../../../kvw/source/atoms/module-loader/module-loader";
import "../../../kvw/source/atoms/tabs/tabs";
import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { User } from "../../../kvw/source/models/user";
import "../../../kvw/source/organisms/my-bets/my-bets";
import "../../../kvw/source/organisms/my-games/my-games";
import "../../../kvw/source/organisms/my-moxley-exchange/my-moxley-exchange";
import "../../../kvw/source/organisms/my-predictions/my-predictions";
import { SmallTask } from "../../../kvw/source/services/loading/task";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { current, subscribe } from "../../services/auth.service";
import template from "./template";

export type PlayType = "fantasy" | "prediction" | "moxley" | "moxleyExchange";

const loadOrders = () =>
	import("../../../kvw/source/organisms/moxley-exchange-details/show-order");

/** All that the user has played and bet. */
@Page("/my-games/:tab", {}, { needsUser: true })
@Template(template)
@Translation("my_games")
@Attribute("tab", String)
export class MyGamesPage extends ComponentElement {
	declare t: Translate;
	declare tab: string | undefined;

	playTypeTab: PlayType = "fantasy";
	/** What the brand offers: that of this page, which need not be the one that the user has registered with. */
	readonly brand = new SmallTask(this, () => User.load("@me"), "whiteLabel");

	get hasBetting(): boolean {
		return ["admin", "tester"].includes(current()?.role ?? "");
	}

	/** What the tab holds; the first opens with it. */
	get playTypes(): PlayType[] {
		if (this.tab === "betting") return ["moxley", "moxleyExchange"];
		if (this.tab !== "games") return [];
		return this.brand.answer?.whiteLabel.isFeatureEnabled("predictionGames")
			? ["fantasy", "prediction"]
			: ["fantasy"];
	}

	override attached() {
		this.whileAttached(subscribe(() => this.brand.run()));
		this.tabChange();
		this.brand.run();
	}

	/** Also called at each arrival. */
	tabChange() {
		this.tab ??= "games";
		this.playTypeTab = this.playTypes[0] ?? this.playTypeTab;
	}

	choose(type: PlayType) {
		this.playTypeTab = type;
		this.render();
	}

	/** Shows an order of the exchange. */
	async visitPool({ id }: { id: number }) {
		const { showOrder } = await moduleFor(loadOrders);
		await showOrder(id, this.t("betslip_id"));
	}
}

export default factory(MyGamesPage);
