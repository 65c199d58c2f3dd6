import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Book } from "../../models/betting";
import type { Odds } from "../../models/odds";
import type { OddsExchange } from "../../models/odds-exchange";
import { RealMatch } from "../../models/real-match";
import { Season } from "../../models/season";
import emitter from "../../services/emitter";
import { soon } from "../../services/live/soon";
import webSocket from "../../services/live/web-socket";
import { SmallTask } from "../../services/loading/task";
import { Turns } from "../../services/loading/turns";
import { nextLook, serverNow } from "../../services/network/server-time";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/tooltip/tooltip";
import type { CreateOddsExchange } from "../create-odds-exchange/create-odds-exchange";
import "../create-odds-exchange/create-odds-exchange";
import { sides } from "../create-odds-exchange/order";
import { isWaiting, loadOrders } from "./orders";
import template from "./template";

/** So long after the start of its match the server surely knows that a market is closed. */
const A_MOMENT = 1000;

/**
 * A book of the betting exchange, with a line for each outcome. Its orders are those of this moment:
 * they load again after every order of one's own, placed or refused, when the match begins, and whenever the
 * server says that others have changed some. A closed book stays, and takes no orders.
 *
 * @attr {Book} book
 * @attr {Season} season without one nothing is loaded
 * @attr {RealMatch} match the match of the book
 * @attr {Number} round
 * @attr {String} balance what the user has to bet with
 * @attr {Boolean} short only the best price of each side
 * @fires reload:balance after an order, which has changed the balance or was refused
 */
@Component("kv")
@Template(template)
@Translation("exchange_book")
@Attribute("book", Book)
@Attribute("season", Season)
@Attribute("match", RealMatch)
@Attribute("round", Number)
@Attribute("balance", String)
@Attribute("short", Boolean)
export class ExchangeBook extends ComponentElement {
	declare t: Translate;
	declare book: Book | undefined;
	declare season: Season | undefined;
	declare match: RealMatch | undefined;
	declare round: number | undefined;
	declare balance: string | undefined;
	declare short: boolean;
	declare fires: { "reload:balance": null };

	readonly exchangeTypes = sides;
	readonly orders = new SmallTask(
		this,
		(season: Season) => loadOrders(season, this),
		"oddsExchanges",
		"odds",
	).take(() => this.#drawNew());
	readonly #turns = new Turns<void>(() => this.#load());
	#known = new Set<OddsExchange>();
	#start?: ReturnType<typeof setTimeout>;
	#loadSoon = () => {};

	/** Who plays against whom. */
	get teams(): string[] {
		const { bookType, odds = [] } = this.book ?? {};
		const contestants = odds.filter(({ draw }) => !draw);
		if (bookType === "duel")
			return contestants.flatMap(
				({ realPlayer }) => realPlayer?.briefName ?? [],
			);
		if (bookType === "match_to_win")
			return contestants.flatMap(({ realTeam }) => realTeam?.name ?? []);
		return [];
	}

	/** Each answer about the orders brings match and season along. */
	override get shownRecords() {
		return [this.book];
	}

	get forms(): CreateOddsExchange[] {
		const found = this.shadowRoot?.querySelectorAll("kv-create-odds-exchange");
		return [...(found ?? [])];
	}

	override created() {
		const catchUp = () => {
			this.load();
			this.emit("reload:balance");
		};
		this.addEventListener("exchange:created", catchUp);
		this.addEventListener("exchange:refused", catchUp);
		this.addEventListener("exchange:selected-exchange", ({ id }) => {
			for (const form of this.forms) {
				const { counterBetId = id } = form.selected;
				if (counterBetId !== id) form.cancelBet();
			}
		});
	}

	get #orders(): OddsExchange[] {
		return this.book?.odds.flatMap(({ oddsExchanges }) => oddsExchanges) ?? [];
	}

	override attached() {
		this.#known = new Set(this.#orders);
		this.load();
		this.#loadSoon = soon(this, () => this.load());
		this.#awaitStart();
		this.whileAttached(() => clearTimeout(this.#start));
		// People bet on these prices, so they don't wait for a quiet moment.
		let isBehind = false;
		const again = () => {
			isBehind = document.hidden;
			if (!isBehind) this.load();
		};
		this.listen(webSocket, "exchange:reload", again)
			// Nobody says again what was said while the connection was gone.
			.listen(emitter, "socket:reload socket:return", again)
			.listen(document, "visibilitychange", () => {
				if (isBehind) again();
			});
	}

	/** The next book that is looked at may come in the place of this one. */
	matchChange() {
		if (this.isConnected) this.#awaitStart();
	}

	/** Markets close when their match begins, and nobody says so. It may be put off, or forward. */
	#awaitStart() {
		clearTimeout(this.#start);
		const start = () => Number(this.match?.startTime) + A_MOMENT;
		if (!(start() > serverNow())) return;
		this.#start = setTimeout(() => {
			if (start() <= serverNow()) this.#loadSoon();
			else this.#awaitStart();
		}, nextLook(start()));
	}

	/** One load at a time: of those asked for meanwhile, one follows. */
	async load(): Promise<void> {
		const { season } = this;
		if (season && !isWaiting(season, this)) await this.#turns.ask();
	}

	async #load(): Promise<void> {
		const { book, season } = this;
		// It may have left the page while it waited.
		if (book && season && this.isConnected) await this.orders.run(season);
	}

	/** The lines follow what happens to the orders that they show, but don't hear of others. */
	#drawNew() {
		const orders = this.#orders;
		if (orders.some((order) => !this.#known.has(order)))
			for (const form of this.forms) form.render();
		this.#known = new Set(orders);
	}

	/** Puts the draw between two contestants, or behind the second of three. */
	sortOdds(odds: Odds[]): Odds[] {
		const place = odds.findIndex(({ draw }) => draw);
		if (place < 0) return odds;
		const draw = odds.splice(place, 1);
		odds.splice(odds.length > 2 ? 2 : 1, 0, ...draw);
		return odds;
	}
}

export default factory(ExchangeBook);

declare global {
	interface HTMLElementTagNameMap {
		"kv-exchange-book": ExchangeBook;
	}
}
