import {
	Component,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import "../../../kvw/source/models/tillora/bet";
import { PlayerActivity as Activity } from "../../../kvw/source/models/tillora/player-activity";
import "../../../kvw/source/models/tillora/pool";
import { complete } from "../../../kvw/source/services/network/request";
import { followMovements } from "../../../kvw/source/services/payments/balances";
import { Translation } from "../../../kvw/source/services/texts/translation";
import { AccountTable } from "../../services/account-table/account-table";
import template from "./template";

/** What the signed-in user has staked and won in the games, with the balance after it. */
@Component("kv")
@Template(template)
@Translation("user_profile")
export class PlayerActivity extends AccountTable<Activity> {
	override attached() {
		super.attached();
		followMovements(this, () => this.reload());
	}

	protected async ask(page: number) {
		const answer = await Activity.load({
			page,
			per_page: this.perPage,
			$reload: true,
		});
		const { playerActivities: rows, total } = complete(
			answer,
			"playerActivities",
		);
		return { rows, total: Number(total) || 0 };
	}

	/** The dashboard of a fantasy entry: slips and orders have ids of their own, and no page. */
	teamUrl({ bet, pool }: Activity): string | undefined {
		if (!bet || pool?.game !== "fantasy") return undefined;
		return this.link("fantasy-team", {
			tournament: pool.uid,
			fantasyTeam: bet.uid,
		});
	}
}

export default factory(PlayerActivity);

declare global {
	interface HTMLElementTagNameMap {
		"kv-player-activity": PlayerActivity;
	}
}
