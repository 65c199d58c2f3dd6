import "../../atoms/icons/icons";
import "../../atoms/tooltip/tooltip";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Book } from "../../models/betting";
import { RealMatch } from "../../models/real-match";
import { Season } from "../../models/season";
import type { User } from "../../models/tillora/user";
import emitter from "../../services/emitter";
import { Task } from "../../services/loading/task";
import { signedIn } from "../../services/network/login-token";
import { followMoney, loadMoney } from "../../services/payments/balances";
import playerProfileModal from "../../services/player-profile-modal";
import { ROUTER } from "../../services/router";
import { type Translate, Translation } from "../../services/texts/translation";
import "../exchange-book/exchange-book";
import { loadMarkets } from "../exchange-book/orders";
import { grouped } from "./groups";
import template from "./template";

/**
 * What people bet on against one another in a season: all books, grouped by their kind, or a chosen one
 * with the others of its kind below.
 *
 * @attr {Season} season
 * @attr {RealMatch} match the match of books without odds
 * @attr {Book} book the chosen one
 * @attr {Number} round
 * @attr {Boolean} filter shows the chosen book and its like
 * @attr {Boolean} short one heading for all, and only the best price of each side
 */
@Component("kv")
@Template(template)
@Translation("moxley_exchanges")
@Attribute("season", Season)
@Attribute("match", RealMatch)
@Attribute("book", Book)
@Attribute("round", Number)
@Attribute("filter", Boolean)
@Attribute("short", Boolean)
export class MoxleyExchanges extends ComponentElement {
	declare t: Translate;
	declare season: Season | undefined;
	declare match: RealMatch | undefined;
	declare book: Book | undefined;
	declare round: number | undefined;
	declare filter: boolean;
	declare short: boolean;

	/** As the wallet knows him. Guests may look. */
	user: User | undefined;
	/** Flips with each choice of a book, which lights it up. */
	isMarked = false;

	readonly exchange = new Task(this, loadMarkets, "books", "odds");

	/** What the user has to bet with. */
	get balance(): string | undefined {
		const { balance } = this.user?.mainAccount ?? {};
		return signedIn() ? balance?.toString() : undefined;
	}

	/** Each answer about the orders brings match and season along. */
	override get shownRecords() {
		return [this.book, this.user?.mainAccount];
	}

	/** Whom or what the chosen book is about. */
	get headings(): string[] {
		const { bookType, odds = [] } = this.book ?? {};
		const outcomes = odds.filter(({ draw }) => !draw);
		switch (bookType) {
			case "pivot":
				return [odds[0]?.realPlayer?.allNames ?? ""];
			case "duel":
				return outcomes.flatMap(
					({ realPlayer }) => realPlayer?.briefName ?? [],
				);
			case "match_to_win":
				return outcomes.map(({ realTeam }) => realTeam?.name ?? "");
			default:
				return [];
		}
	}

	/** The others of the chosen book's kind. */
	othersOf(books: readonly Book[]): Book[] {
		const { book } = this;
		return books.filter(
			(other) => other.id !== book?.id && other.game === book?.game,
		);
	}

	groupsOf(books: readonly Book[]) {
		return grouped(books, this.t);
	}

	matchOf({ odds: [first] }: Book): RealMatch | undefined {
		return first ? first.realMatch : this.match;
	}

	override created() {
		this.addEventListener("reload:balance", () => this.reload());
		this.addEventListener("show:real-player", ({ realPlayer, season }) =>
			playerProfileModal({
				player: realPlayer.id,
				playerName: realPlayer.name,
				season: season?.id,
			}),
		);
	}

	override attached() {
		this.load();
		followMoney(this);
		this.listen(emitter, "back-to-short-view", ({ season }) => {
			if (!this.short && season)
				ROUTER.go("moxley-exchange", { season: season.id });
		});
	}

	seasonChange() {
		this.exchange.clear();
		this.load();
	}

	bookChange() {
		this.isMarked = !this.isMarked;
	}

	load() {
		if (this.season) this.exchange.run(this.season);
	}

	async reload(parameters: { $reload?: boolean } = {}) {
		if (!signedIn()) return;
		try {
			const answer = await this.latest("money", loadMoney(parameters));
			if (answer) this.user = answer.user;
		} catch (error) {
			// It is asked for again by itself. Until then no order is covered, which the forms say.
			console.warn(error);
		}
		this.render();
	}
}

export default factory(MoxleyExchanges);

declare global {
	interface HTMLElementTagNameMap {
		"kv-moxley-exchanges": MoxleyExchanges;
	}
}
