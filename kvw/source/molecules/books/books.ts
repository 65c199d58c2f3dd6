import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Bet, BetSlip } from "../../models/betting";
import type { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import { RealMatch } from "../../models/real-match";
import { RealPlayer } from "../../models/real-player";
import type { Season } from "../../models/season";
import { announce } from "../../services/page/announce";
import { discard } from "../../services/shared-slip";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import { excludes, sortMatchBooks } from "./order";
import { PriceMoves } from "./price-moves";
import template from "./template";

/**
 * Markets with their prices, which people pick into a bet slip. Several of these elements fill one slip:
 * the host binds it both ways, with `sharedSlip`.
 *
 * The books themselves are the property `books`.
 *
 * @attr {BetSlip} slip
 * @attr {RealMatch} match whose books they are
 * @attr {RealPlayer} player whose books they are: his prices come first
 * @attr {Boolean} matchBooks shows the books that are about no player
 * @fires slipChanged {slip} with every change; after one press the last one counts
 * @fires slip:changed {slip} once after every press on a price
 * @fires show:real-player {realPlayer, season} somebody wants to know more of a player
 */
@Component("kv")
@Template(template)
@Translation("books")
@Attribute("slip", BetSlip)
@Attribute("match", RealMatch)
@Attribute("player", RealPlayer)
@Attribute("matchBooks", Boolean)
export class Books extends ComponentElement {
	declare t: Translate;
	declare slip: BetSlip | undefined;
	declare match: RealMatch | undefined;
	declare player: RealPlayer | undefined;
	declare matchBooks: boolean;
	declare fires: {
		slipChanged: { slip?: BetSlip | null | undefined };
		"slip:changed": { slip: BetSlip | undefined };
		"show:real-player": {
			realPlayer: RealPlayer;
			season: Season | undefined;
		};
	};

	/** What is picked, by the book's id. The slip is made of it. */
	readonly selected = new Map<string, Odds>();
	readonly moves = new PriceMoves(this);
	#books: readonly Book[] = [];

	get books(): readonly Book[] {
		return this.matchBooks ? sortMatchBooks(this.#books) : this.#books;
	}
	set books(books: readonly Book[]) {
		this.#books = books;
		this.render();
	}

	override attached() {
		this.slipChange();
	}

	/** The host's slip may have been placed, or have lost a pick. */
	slipChange() {
		this.selected.clear();
		for (const { odds } of this.slip?.bets ?? [])
			if (odds) this.selected.set(String(odds.bookId), odds);
		this.emit("slipChanged", { slip: this.slip });
		this.render();
	}

	isPicked(odds: Odds): boolean {
		return this.selected.get(String(odds.bookId)) === odds;
	}

	/** A press on a price: picks it, or takes it back. */
	addTo(book: Book, odds: Odds) {
		// What is being paid for stays as it is.
		if (this.slip?.$isSubmitting) return;
		const isPicked = this.isPicked(odds);
		this.selected.delete(String(book.id));
		if (!isPicked) {
			this.toggleOdds(odds);
			this.selected.set(String(book.id), odds);
		}
		// It comes into the page elsewhere.
		if (!this.slip?.bets.length) announce(this.t("on_slip"));
		this.#fillSlip(book);
		this.emit("slipChanged", { slip: this.slip });
		this.emit("slip:changed", { slip: this.slip });
		this.render();
	}

	/** Drops what the new pick excludes. */
	toggleOdds(odds: Odds) {
		for (const [book, picked] of this.selected)
			if (excludes(odds, picked)) this.selected.delete(book);
	}

	/** Every change makes a new slip, with the stake of the one before. */
	#fillSlip(book: Book) {
		const before = this.slip;
		const { stake } = before ?? {};
		const slip = BetSlip.create({ bookId: book.id, ...(stake && { stake }) });
		for (const { id } of this.selected.values())
			Bet.create({ betSlipId: slip.id, oddsId: id });
		this.slip = slip;
		if (before) discard(before);
	}

	showPlayer({ realMatch, realPlayer }: Odds) {
		if (realPlayer)
			this.emit("show:real-player", { realPlayer, season: realMatch?.season });
	}
}

export default factory(Books);

declare global {
	interface HTMLElementTagNameMap {
		"kv-books": Books;
	}
}
