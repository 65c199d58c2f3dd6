import "../../atoms/button/button";
import "../../atoms/form-control/form-control";
import "../../atoms/icons/icons";
import "../../atoms/tooltip/tooltip";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { forgetFailures } from "../../lib/model";
import { Odds, OddsExchange } from "../../models/betting";
import type { Book } from "../../models/book";
import { RealMatch } from "../../models/real-match";
import type { RealPlayer } from "../../models/real-player";
import { Season } from "../../models/season";
import emitter from "../../services/emitter";
import { failureKey } from "../../services/network/failure";
import { mustSignIn } from "../../services/network/login-token";
import { drawStep } from "../../services/overlays/draw-step";
import { isByKeyboard, keepPlace } from "../../services/overlays/focus";
import notify, { failureText } from "../../services/overlays/notify";
import { loadMoney } from "../../services/payments/balances";
import { pay } from "../../services/payments/pay";
import { ROUTER } from "../../services/router";
import { isClosed } from "../../services/still-offered";
import { sumText } from "../../services/texts/money";
import { type Translate, Translation } from "../../services/texts/translation";
import {
	answeredBy,
	type Column,
	exchanges,
	gainOf,
	isSame,
	ladderOf,
	type Order,
	opposite,
	payoutOf,
	type Selection,
	type Side,
	sides,
} from "./order";
import template from "./template";

/** How long an error stands below the line. */
const HINT = 2500;
const TOAST = 3000;
/** How long a toast says why an order was refused. */
const REFUSAL = 8000;

/**
 * One outcome of an exchange book: the orders that wait on both sides and, after a press on a place
 * among them, the form for an own order, which answers the one that stood there or is a new one.
 *
 * @attr {Odds} odd the outcome
 * @attr {RealMatch} match the match of the book; another one closes the form
 * @attr {Season} season
 * @attr {String} balance what the user has to bet with. Without it the first order asks the wallet
 * @attr {Boolean} short only the best price of each side, and the way to the others
 * @fires exchange:selected-exchange {id} when a place is chosen: the order that stands there, or -1
 * @fires attempt:submit {component} a guest wants to place an order, or somebody whose session the server no
 * longer knows. It stays as it was typed: the host has him sign in
 * @fires exchange:created when an order was placed, or may have been
 * @fires exchange:refused the ladder isn't what it was
 * @fires show:real-player {realPlayer, season}
 */
@Component("kv")
@Template(template)
@Translation("create_odds_exchanges")
@Attribute("odd", Odds)
@Attribute("match", RealMatch)
@Attribute("season", Season)
@Attribute("balance", String)
@Attribute("short", Boolean)
export class CreateOddsExchange extends ComponentElement {
	declare t: Translate;
	declare odd: Odds | undefined;
	declare match: RealMatch | undefined;
	declare season: Season | undefined;
	declare balance: string | undefined;
	declare short: boolean;
	declare fires: {
		"exchange:selected-exchange": { id: number };
		"attempt:submit": { component: CreateOddsExchange };
		"exchange:created": null;
		"exchange:refused": null;
		"show:real-player": {
			realPlayer: RealPlayer;
			season: Season | undefined;
		};
	};

	book?: Book | undefined;
	/** Empty while no form is open. */
	selected: Partial<Selection> = {};
	/** The key of what stands below the line. */
	error = "";
	/** An order is on its way: the next one can be written, but not sent. */
	isSending = false;
	/** The latest order, if it got no answer. */
	#unanswered: Order | undefined;

	readonly exchangeTypes = sides;

	get exchangeOrders(): readonly number[] {
		return this.short ? [0] : [0, 1, 2];
	}

	get existingBets(): Record<Side, OddsExchange[]> {
		return ladderOf(this.odd);
	}

	/** Not the match: each answer about the orders brings it along. */
	override get shownRecords() {
		return [this.odd, this.odd?.book, ...(this.odd?.oddsExchanges ?? [])];
	}

	columns(side: Side): readonly Column[] {
		return exchanges[side];
	}

	get profit(): number {
		return gainOf(this.selected);
	}

	get payout(): number {
		return payoutOf(this.selected);
	}

	get liability(): number {
		return gainOf(this.selected);
	}

	/** Whether the fields hold an order. */
	get isComplete(): boolean {
		const { odds, stake } = this.selected;
		return Number(odds) > 1 && Number(stake) > 0;
	}

	get canBet(): boolean {
		return Boolean(
			this.selected.type &&
				this.isComplete &&
				this.odd?.id &&
				!this.isSending &&
				!this.isClosed,
		);
	}

	/** It takes no orders any more. One that may be placed can still be asked about. */
	get isClosed(): boolean {
		const mayBeAsked = this.isSending || this.isInDoubt;
		return Boolean(this.odd && isClosed(this.odd) && !mayBeAsked);
	}

	/** An order for the outcome may have been placed: no answer has come. The next one takes its place. */
	get isInDoubt(): boolean {
		const exchange = { oddsId: this.odd?.id };
		return !this.isSending && OddsExchange.mayBePaid({ bets: { exchange } });
	}

	matchChange() {
		this.cancelBet();
	}

	/** Opens the form on a place of the ladder, or closes it. */
	selectExchange(_event: Event | undefined, type: Side, priority: number) {
		const order = this.existingBets[opposite(type)][priority];
		const { counterBetId, id } = this.selected;
		if (id && (!order || order.id === counterBetId)) {
			this.cancelBet();
			return;
		}
		this.selected = {
			type,
			priority,
			id: -1,
			counterBetId: order?.id ?? -1,
			odds: order?.odds ?? 0,
			stake: order?.openStake ?? 0,
		};
		this.emit("exchange:selected-exchange", { id: order?.id ?? -1 });
		// The other prices of the line stand between the button and the form.
		const isWayLong = isByKeyboard();
		this.render(() => {
			const form = this.shadowRoot?.querySelector<HTMLElement>(".order");
			if (isWayLong) form?.focus();
		});
	}

	cancelBet() {
		this.reset();
	}

	/** People go on at the place that they had chosen. What stands below the form moves up. */
	reset() {
		const { priority, type } = this.selected;
		this.selected = {};
		this.error = "";
		// Of what waits for a drawing, the latest has its turn first: the focus is there before it is kept.
		if (type) keepPlace(this)();
		drawStep(this, `.cell.${type}[data-level="${priority}"]`);
	}

	/** Takes over what was typed into a field and left there. */
	setValue(text: string | number, name: "odds" | "stake") {
		if (text !== "" && Number.isFinite(Number(text)))
			this.selected[name] = Number(text).toFixed(2);
		this.render();
	}

	async submit(): Promise<void> {
		const { odd, selected } = this;
		if (!this.canBet || !odd) return;
		if (mustSignIn()) {
			this.emit("attempt:submit", { component: this });
			return;
		}
		const exchange = this.#orderOf(selected as Selection, odd);
		const isPlaced = await this.saveOdd({ bets: { exchange } });
		// Another order may be being written by now.
		if (isPlaced && this.selected === selected) this.cancelBet();
	}

	#orderOf(selected: Selection, odd: Odds): Order {
		const { odds, stake, type } = selected;
		const order: Order = { id: -1, oddsId: odd.id, odds, type, stake };
		const before = this.#unanswered;
		// It says the same again, though what it answers may have left the ladder for it.
		if (before && isSame(before, order)) return before;
		const answered = answeredBy(selected, odd);
		return answered ? { ...order, counterBetId: answered.id } : order;
	}

	/** Whether the balance covers an order. */
	getEnough({ odds, stake, type }: Order, balance = this.balance): boolean {
		const need = type === "lay" ? payoutOf({ odds, stake }) : Number(stake);
		return Number(balance || Number.NaN) >= need;
	}

	/** For who presses before the host knows the balance, or while the wallet doesn't answer. */
	async #askBalance(): Promise<string | undefined> {
		this.isSending = true;
		this.render();
		try {
			forgetFailures();
			const { user } = await loadMoney({});
			return user?.mainAccount?.balance.toString();
		} catch (error) {
			console.warn(error);
			return undefined;
		} finally {
			this.isSending = false;
			this.render();
		}
	}

	/** Gives whether the order stands. */
	async saveOdd(body: { bets: { exchange: Order } }): Promise<boolean> {
		const { exchange } = body.bets;
		this.error = "";
		// One that may have been placed may have taken the money itself.
		if (!this.isInDoubt) {
			const balance = this.balance || (await this.#askBalance());
			// Meanwhile people may have closed the form, or written another order.
			const written = { ...this.selected, oddsId: exchange.oddsId };
			if (this.isConnected && !isSame(written, exchange)) return false;
			if (!balance) {
				// It stays until the next press.
				this.error = "no_balance";
				this.render();
				return false;
			}
			if (!this.getEnough(exchange, balance)) {
				this.handleError("not_enough_money");
				return false;
			}
		}
		const { t } = this;
		this.isSending = true;
		const outcome = await pay(this, () => OddsExchange.save(body), {
			words: {
				// The form says it, for as long as nobody knows.
				unanswered: "",
				unknown: t("unknown"),
				either: t("either"),
				refused: (failure) =>
					t(failureKey(failure), {}, "") || failureText(failure),
			},
			hasLeft: () => !this.isConnected || !this.selected.type,
			timeout: REFUSAL,
		});
		this.isSending = false;
		this.#unanswered = outcome.is === "unanswered" ? exchange : undefined;
		this.render();
		if (outcome.is === "refused") {
			this.emit("exchange:refused");
			return false;
		}
		if (outcome.is === "done") {
			const { oddsExchanges = [] } = outcome.answer;
			const own = oddsExchanges.find(({ id }) => id !== exchange.counterBetId);
			const text = own?.openStake
				? t(own.matchedAmount ? "success_part" : "success_waiting", {
						matched: sumText(t, own.matchedAmount),
						open: sumText(t, own.openStake),
					})
				: t("success");
			notify(text, { level: "success", timeout: TOAST });
			const isOpen = oddsExchanges.some(
				({ id }) => id === exchange.counterBetId,
			);
			// Matched in full, it leaves the ladder before the book loads again.
			if (exchange.counterBetId && !isOpen)
				OddsExchange.instance(exchange.counterBetId).remove();
		}
		// Without an answer the order may stand all the same: orders and balance tell.
		emitter.emit("odd-exchange:created");
		this.emit("exchange:created");
		return outcome.is !== "unanswered";
	}

	handleError(key: string) {
		this.error = key;
		this.render();
		const end = setTimeout(() => {
			this.error = "";
			this.render();
		}, HINT);
		this.whileAttached(() => clearTimeout(end));
	}

	/** Opens the page of the book. */
	detailsBet() {
		const { book, season } = this;
		window.scrollTo(0, 0);
		ROUTER.go("moxley-details-exchange", {
			season: season?.id,
			book: book?.id,
		});
	}

	showFantasyPlayer() {
		const { realMatch, realPlayer } = this.odd ?? {};
		if (realPlayer)
			this.emit("show:real-player", { realPlayer, season: realMatch?.season });
	}
}

export default factory(CreateOddsExchange);

declare global {
	interface HTMLElementTagNameMap {
		"kv-create-odds-exchange": CreateOddsExchange;
	}
}
