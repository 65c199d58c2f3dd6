import { withModule } from "../../atoms/module-loader/module-loader";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { e } from "../../lib/e";
import type { FantasyTeam } from "../../models/fantasy-team";
import { Tournament } from "../../models/tournament";
import { type Dialog, modal } from "../../services/overlays/modal";
import { type Translate, Translation } from "../../services/texts/translation";
import { jackpots } from "../../services/tournaments/jackpot";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import template from "./template";

const loadTable = () => import("../prize-distribution/prize-distribution");

/**
 * What a tournament with a prize pool pays, in short: its paid places and the cups of the first three,
 * with what they are to get, or what the winners got. A dialog shows the rest.
 *
 * It loads nothing: the winners are those among the entries that the host has loaded.
 *
 * @attr {Tournament} tournament
 * @attr {String} financial the host's currency, for the dialog
 */
@Component("kv")
@Template(template)
@Translation("prize_distribution")
@Attribute("tournament", Tournament)
@Attribute("financial", String)
export class DashboardPrizeDistribution extends ComponentElement {
	declare tournament: Tournament | undefined;
	declare financial: string | undefined;
	declare t: Translate;

	readonly cups = ["first", "second", "third"] as const;

	/** The entries that won something, best first. */
	get places(): FantasyTeam[] {
		const teams = this.tournament?.fantasyTeams ?? [];
		return teams
			.filter(({ payout }) => payout)
			.sort((a, b) => (a.rank ?? 0) - (b.rank ?? 0));
	}

	/** Those on the podium: the best that are loaded may stand far below it. */
	get winners(): FantasyTeam[] {
		return this.places
			.filter(({ rank }) => rank && rank <= this.cups.length)
			.slice(0, this.cups.length);
	}

	/** The pool as all screens tell it, also before it is counted, and the prizes that it makes. */
	get payouts() {
		const { tournament } = this;
		return tournament?.prizeForecast({ prizePoolAmount: tournament.prizePool });
	}

	/** What the best are to share, in a game that doesn't pay by place. */
	get jackpot(): number | undefined {
		const { payouts, tournament } = this;
		return (
			tournament && payouts && jackpots(tournament, payouts.pool)[0]?.amount
		);
	}

	get prizes(): readonly number[] {
		const { jackpot, payouts } = this;
		return jackpot === undefined ? (payouts?.prizes ?? []) : [jackpot];
	}

	get cupsClass(): "single" | "double" | undefined {
		const count = this.prizes.length;
		if (count === 1) return "single";
		return count === 2 ? "double" : undefined;
	}

	openModal(tournament?: Tournament, financial?: string): Dialog {
		const table = e("kv-prize-distribution", {
			tournament,
			...(financial && { financial }),
		});
		return modal(withModule(table, loadTable), { header: this.t("payouts") });
	}
}

export default factory(DashboardPrizeDistribution);

declare global {
	interface HTMLElementTagNameMap {
		"kv-dashboard-prize-distribution": DashboardPrizeDistribution;
	}
}
