import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { intentionOf } from "../../lib/model";
import { sum } from "../../lib/util";
import { FantasyTeam } from "../../models/fantasy-team";
import { MatchCollection } from "../../models/match-collection";
import { exact } from "../../models/rounding";
import { Tournament } from "../../models/tournament";
import type { TournamentTicket } from "../../models/tournament-ticket";
import type { User } from "../../models/user";
import emitter from "../../services/emitter";
import { loadPlayer } from "../../services/loading/viewer";
import { closeDialog } from "../../services/overlays/modal";
import { A_WHILE, notify, notifyFailure } from "../../services/overlays/notify";
import { pay, type Till } from "../../services/payments/pay";
import { type Translate, Translation } from "../../services/texts/translation";
import {
	type EntryPrice,
	entryPrice,
} from "../../services/tournaments/entry-price";
import { ticketTurn } from "../../services/tournaments/ticket-turn";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import "../../atoms/table/table";
import "../../atoms/toggle/toggle";
import { isSwitchedOff, loadOffer, type Offer } from "./offer";
import template from "./template";
import { deal, type Held, ticketFor } from "./tickets";

/**
 * The body of the dialog that offers to enter a team, which has just been saved, in other tournaments,
 * too. One press enters and pays them all, or none. It closes the dialog when there is nothing to offer
 * and when the team is entered.
 *
 * @attr {FantasyTeam} team
 * @attr {Number} account-balance what the user can spend; unknown without it
 * @attr {String} financial the currency; without it, the table tells no money
 * @fires exciting-tournaments {excitingTournaments} their number, after each load
 * @fires preview:tournament {tournament} when its name is pressed
 * @fires related:redirect-cashier when something inside fires `financial:deposit`
 */
@Component("kv")
@Template(template)
@Translation("tournaments")
@Attribute("team", FantasyTeam)
@Attribute("account-balance", Number)
@Attribute("financial", String)
export class RelatedTournaments extends ComponentElement implements Till {
	declare t: Translate;
	declare team: FantasyTeam | undefined;
	declare accountBalance: number | undefined;
	declare financial: string | undefined;
	declare fires: {
		"exciting-tournaments": { excitingTournaments: number };
		"preview:tournament": { tournament: Tournament | undefined };
		"related:redirect-cashier": null;
	};

	user?: User | undefined;
	/** What is offered; nothing before the first answer. */
	tournaments?: readonly Tournament[] | undefined;
	/** The tickets that pay some of it. */
	tournamentTickets: readonly TournamentTicket[] = [];
	/** In the order of choice. */
	selected: readonly Tournament[] = [];
	ticketed: Held = new Map();
	/** The first load has failed: there is nothing to choose from. */
	hasFailed = false;
	notice: string | undefined;
	/** It looks whether the sum is still right. */
	isChecking = false;
	/** Why nobody knows whether the latest order was carried out; nothing if that is known. */
	#doubt: unknown;
	/** How many entries the user had, before the first order in doubt, in what was ordered since. */
	#before: ReadonlyMap<Tournament, number> = new Map();

	override created() {
		this.addEventListener("financial:deposit", () =>
			this.emit("related:redirect-cashier"),
		);
	}

	override attached() {
		this.listen(emitter, "account-balance", (balance?: number) => {
			this.accountBalance = balance;
			this.load();
		});
		this.load();
	}

	override detached() {
		this.latest("offer");
		this.#choose([]);
		if (this.#doubt) this.#findOut();
	}

	async load(): Promise<void> {
		const { accountBalance, team } = this;
		if (isSwitchedOff()) {
			closeDialog(this);
			return;
		}
		if (!team?.tournament) return;
		this.hasFailed = false;
		this.render();
		try {
			await this.#refresh(loadOffer(team.tournament, accountBalance));
		} catch (error) {
			console.error(error);
			this.hasFailed = !this.tournaments;
		}
		this.render();
	}

	/** Takes an offer, unless there is a newer one. */
	async #refresh(load: Promise<Offer>): Promise<boolean> {
		const offer = await this.latest("offer", load);
		// What may be entered by now could be missing, or cost more.
		if (!offer || this.isSubmitting || this.#doubt) return false;
		const { tournaments, tournamentTickets, user } = offer;
		this.user = user;
		this.tournaments = tournaments;
		this.tournamentTickets = [...deal(tournaments, tournamentTickets).values()];
		this.#choose(this.selected.filter((one) => tournaments.includes(one)));
		if (!tournaments.length) closeDialog(this);
		this.emit("exciting-tournaments", {
			excitingTournaments: tournaments.length,
		});
		return true;
	}

	/** Takes a new choice, and deals it the tickets anew. */
	#choose(tournaments: readonly Tournament[]) {
		this.selected = tournaments;
		this.ticketed = deal(tournaments, this.tournamentTickets);
	}

	// --- what it shows -----------------------------------------------------------------------

	get tournamentsGuaranted(): readonly Tournament[] {
		return (this.tournaments ?? [])
			.filter(({ prizePoolAmount }) => prizePoolAmount)
			.sort((a, b) => b.prizePoolAmount - a.prizePoolAmount);
	}

	get tournamentsNotGuaranted(): readonly Tournament[] {
		return (this.tournaments ?? [])
			.filter(({ prizePoolAmount }) => !prizePoolAmount)
			.sort((a, b) => b.buyIn - a.buyIn);
	}

	/** The chosen tournaments that hold a ticket, by the tickets' ids. */
	get ticketUsage(): ReadonlyMap<number, Tournament> {
		const usage = new Map<number, Tournament>();
		for (const tournament of this.selected) {
			const ticket = this.ticketed.get(tournament.id);
			if (ticket) usage.set(ticket.id, tournament);
		}
		return usage;
	}

	ticketFor(tournament: Tournament): TournamentTicket | undefined {
		return ticketFor(tournament, this.tournamentTickets, this.ticketed);
	}

	/** Those that cost money. */
	get #paid(): readonly Tournament[] {
		return this.selected.filter(({ id }) => !this.ticketed.has(id));
	}

	#total(part: keyof EntryPrice): number {
		const prices = this.#paid.map((one) => entryPrice(one, this.user)[part]);
		return exact(sum(prices));
	}

	get totalCost(): string {
		return this.#total("buyIn").toFixed(2);
	}

	get totalRake(): string {
		return this.#total("rake").toFixed(2);
	}

	get isAffordable(): boolean {
		const { accountBalance } = this;
		// An order in doubt may have taken the money itself: the next press finds out.
		if (!accountBalance || this.#doubt) return true;
		return accountBalance >= this.#total("buyIn");
	}

	/** A press is being carried out. */
	get isBusy(): boolean {
		return this.isChecking || this.isSubmitting;
	}

	get isSubmitting(): boolean {
		return Boolean(this.team?.$isSubmitting);
	}

	// --- what is pressed ---------------------------------------------------------------------

	toggle(tournament: Tournament) {
		if (this.isBusy) return;
		const { selected, ticketed, tournamentTickets } = this;
		const held = new Map(ticketed);
		if (selected.includes(tournament)) {
			held.delete(tournament.id);
			this.selected = selected.filter((one) => one !== tournament);
		} else {
			const ticket = ticketFor(tournament, tournamentTickets, ticketed);
			if (ticket) held.set(tournament.id, ticket);
			this.selected = [...selected, tournament];
		}
		this.ticketed = held;
		this.render();
	}

	/** What the button asks consent for. */
	get #order(): string {
		const { selected, totalCost, totalRake } = this;
		return [totalCost, totalRake, ...selected].join();
	}

	/**
	 * Whether the order is still what the button said. A ticket may have been used elsewhere, or a
	 * tournament be full: then the new order shows, and nothing is paid.
	 */
	async #isStill(said: string, { tournament }: FantasyTeam): Promise<boolean> {
		try {
			if (!tournament) return false;
			const load = loadOffer(tournament, this.accountBalance, {
				$reload: true,
			});
			if (!(await this.#refresh(load)) || !this.isConnected) return false;
			if (this.#order === said) return true;
			notify(this.t("related_changed"), { level: "warning", timeout: 5000 });
		} catch (error) {
			notifyFailure(error, 3000);
		} finally {
			this.isChecking = false;
			this.render();
		}
		return false;
	}

	async participate(): Promise<void> {
		const { team } = this;
		if (!team || this.isBusy || !this.selected.length) return;
		if (this.#doubt) {
			await this.#enter(team);
			return;
		}
		const said = this.#order;
		this.isChecking = true;
		this.render();
		// From the look until the order is paid, no other tab uses a ticket.
		const paid = await ticketTurn().catch((failure) => {
			notifyFailure(failure, 3000);
			this.isChecking = false;
			this.render();
		});
		if (!paid) return;
		try {
			if (await this.#isStill(said, team)) await this.#enter(team);
		} finally {
			paid();
		}
	}

	async #enter(team: FantasyTeam): Promise<void> {
		this.#before = new Map([
			...this.#countEntries(this.selected),
			...(this.#doubt ? this.#before : []),
		]);
		const tournaments = this.selected.map(({ id }) => id);
		const order = () => team.post("bulk_participate", { tournaments });
		const outcome = await pay(this, order, {
			words: {
				unanswered: this.t("related_unanswered"),
				// Who has left gets to know more, and a refusal is told for a moment.
				unknown: "",
				refused: () => "",
			},
		});
		for (const records of [FantasyTeam, MatchCollection, Tournament])
			records.clearHTTPCache();
		const isUnanswered = outcome.is === "unanswered";
		this.#doubt = isUnanswered ? outcome.failure : undefined;
		if (!("failure" in outcome)) this.#finish(team, outcome.is === "either");
		else {
			if (!isUnanswered) notifyFailure(outcome.failure, 3000);
			else if (!this.isConnected) this.#findOut();
			const { failure: error } = outcome;
			emitter.emit("failed:related-tournaments", { error });
		}
		this.render();
	}

	/** Of several orders, each changed for want of an answer, only one is carried out. */
	#finish({ tournament }: FantasyTeam, isOneOfSeveral: boolean) {
		// At once: the dialog takes a moment to close, and another press would pay again.
		this.#choose([]);
		this.tournaments = [];
		if (isOneOfSeveral)
			notify(this.t("related_either"), { level: "warning", timeout: A_WHILE });
		else
			notify(this.t("quick_participated"), { level: "success", timeout: 5000 });
		closeDialog(this);
		emitter.emit("participated:tournament", {});
		// Whoever shows the user's tournaments and tickets shall have the new ones.
		if (tournament)
			loadOffer(tournament, 0, { $reload: true }).catch(console.warn);
	}

	#countEntries(tournaments: Iterable<Tournament>) {
		const { user } = this;
		return new Map(
			[...tournaments].map((one) => [
				one,
				user ? one.userTeams(user).length : 0,
			]),
		);
	}

	/** Tells whoever leaves without an answer whether the order was carried out, or that nobody knows. */
	async #findOut(): Promise<void> {
		const before = this.#before;
		const order = intentionOf(this.#doubt);
		this.#doubt = undefined;
		const outcome = await loadPlayer({ $reload: true }).then(
			() => {
				const now = this.#countEntries(before.keys());
				const isDone = [...now].some(
					([one, count]) => count > (before.get(one) ?? 0),
				);
				return isDone ? "quick_participated" : "related_not_entered";
			},
			() => "related_unknown",
		);
		const isDone = outcome === "quick_participated";
		const level = isDone ? "success" : "warning";
		notify(this.t(outcome), { level, timeout: A_WHILE });
		if (!isDone) return;
		// Whoever orders again knows that, and means more entries.
		order?.end();
		emitter.emit("participated:tournament", {});
	}
}

export default factory(RelatedTournaments);

declare global {
	interface HTMLElementEventMap {
		/** Asks for the deposit dialog. */
		"financial:deposit": Event;
	}
	interface HTMLElementTagNameMap {
		"kv-related-tournaments": RelatedTournaments;
	}
}
