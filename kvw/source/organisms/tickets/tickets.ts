import { Attribute, Component, factory, Template } from "../../lib/component";
import { TournamentTicket } from "../../models/tournament-ticket";
import "../../models/fantasy-team";
import "../../models/league";
import "../../models/season";
import "../../models/tournament";
import { User } from "../../models/user";
import {
	MoneyHistory,
	type PageQuery,
} from "../../services/histories/money-history";
import { complete } from "../../services/network/request";
import { followMovements } from "../../services/payments/balances";
import { Translation } from "../../services/texts/translation";
import template from "./template";

/**
 * A user's tickets, each of which pays an entry into a tournament. Administrators see where they came from.
 *
 * @attr {Number} page from 0
 * @attr {Number} limit the length of a page, 50 unless given
 * @attr {Number} user-id whose tickets they are, by the auth API's id
 * @attr {String} financial not used, like `role` and `hidecolumns`
 */
@Component("kv")
@Template(template)
@Translation("tickets")
@Attribute("user-id", Number)
@Attribute("financial", String)
export class Tickets extends MoneyHistory<TournamentTicket> {
	declare userId: number | undefined;
	declare financial: string | undefined;

	override readonly usualLimit = 50;
	tournamentTickets?: TournamentTicket[];
	/** The viewer, whose role chooses the columns. */
	user?: User;

	get owner() {
		return this.userId;
	}

	protected get loaded() {
		return this.tournamentTickets;
	}

	override attached() {
		super.attached();
		followMovements(this, () => this.load());
	}

	userIdChange() {
		this.page = 0;
	}

	protected async ask({ page, limit }: PageQuery) {
		const [given, viewer] = await Promise.all([
			TournamentTicket.load({
				user_id: this.userId,
				page,
				limit,
				$reload: true,
			}),
			User.load("@me"),
		]);
		const { total, tournamentTickets } = complete(given, "tournamentTickets");
		const { user } = complete(viewer, "user");
		return { total, tournamentTickets, user };
	}
}

export default factory(Tickets);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tickets": Tickets;
	}
}
