import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import { RealMatch } from "../../models/real-match";
import { isPoor, markPoorPrices } from "../../services/bookmaking/checks";
import { addDraw } from "../../services/bookmaking/lines";
import { saveBook } from "../../services/bookmaking/save-book";
import { notifyFailure } from "../../services/overlays/notify";
import { announce } from "../../services/page/announce";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/bubble/bubble";
import "../../atoms/button/button";
import template from "./template";

/** How many players may meet in a duel that people bet on against one another. */
const EXCHANGE_SIZES = [2, 3];

/**
 * A duel in the making, in a corner of the window: a book on which of several players gets the most
 * points. The host puts the players into it.
 *
 * @attr {Book} book
 * @attr {RealMatch} match the one that is being edited
 * @fires bookChanged {book} players were taken out
 * @fires created:book {book} it was saved
 */
@Component("kv")
@Template(template)
@Translation("create_duels")
@Attribute("book", Book)
@Attribute("match", RealMatch)
export class CreateDuel extends ComponentElement {
	declare t: Translate;
	declare book: Book | undefined;
	declare match: RealMatch | undefined;
	declare fires: {
		bookChanged: { book: Book };
		"created:book": { book: Book };
	};

	isSaving = false;
	/** Why the last save was refused. */
	fault = "";

	/** Why the duel can't be saved, one reason for each player who is to blame. */
	faultsOf({ isExchange, odds }: Book): string[] {
		if (this.match?.status !== "pending") return ["live_match_validate"];
		if (isExchange)
			return EXCHANGE_SIZES.includes(odds.length)
				? []
				: ["create_duels_player_error"];
		const faults = odds.flatMap((one) => {
			if (isPoor(one)) return "invalid_odds";
			const { status } = one.realMatch ?? {};
			return status === "live" || status === "confirmed"
				? "live_confirmed_match_validate"
				: [];
		});
		if (faults.length) return faults;
		return odds.length === 1 ? ["single_player_duel_validate"] : [];
	}

	async saveBook(book: Book) {
		if (this.isSaving) return;
		const faults = new Set(this.faultsOf(book));
		this.fault = [...faults].map((fault) => this.t(fault)).join(" ");
		if (faults.has("invalid_odds")) markPoorPrices([book]);
		this.render();
		if (faults.size) return announce(this.fault, true);
		this.isSaving = true;
		this.render();
		const draw = book.isExchange && addDraw(book, book.odds[0]?.realMatch);
		try {
			this.emit("created:book", { book: await saveBook(book) });
		} catch (error) {
			if (draw) draw.remove();
			notifyFailure(error);
		} finally {
			this.isSaving = false;
			this.render();
		}
	}

	removeOdds(book: Book, odds: Odds) {
		odds.remove();
		this.#tell(book);
	}

	removeAll(book: Book) {
		book.isExchange = false;
		for (const odds of [...book.odds]) odds.remove();
		this.#tell(book);
	}

	#tell(book: Book) {
		this.fault = "";
		this.emit("bookChanged", { book });
		this.render();
	}

	duelExchangeToggle(book: Book) {
		this.fault = "";
		book.isExchange = !book.isExchange;
		this.render();
	}
}

export default factory(CreateDuel);

declare global {
	interface HTMLElementTagNameMap {
		"kv-create-duel": CreateDuel;
	}
}
