import { Attribute, Component, factory, Template } from "../../lib/component";
import { e } from "../../lib/e";
import { Book } from "../../models/book";
import { Odds } from "../../models/odds";
import type { RealMatch } from "../../models/real-match";
import type { RealPlayer } from "../../models/real-player";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import { Season } from "../../models/season";
import {
	type Fault,
	faultOf,
	hasPoorPrice,
	markPoorPrices,
} from "../../services/bookmaking/checks";
import {
	isAboutPlayer,
	kindOf,
	newMatchBook,
	newPlayerBook,
} from "../../services/bookmaking/lines";
import { loadBooks } from "../../services/bookmaking/load";
import { saveBooks } from "../../services/bookmaking/save";
import { drop, forget, isChanged } from "../../services/bookmaking/typed";
import emitter from "../../services/emitter";
import { loadAfresh } from "../../services/loading/lists";
import { Task } from "../../services/loading/task";
import { attempt } from "../../services/network/attempts";
import { drawStep } from "../../services/overlays/draw-step";
import { isByKeyboard } from "../../services/overlays/focus";
import { modal } from "../../services/overlays/modal";
import { notifyFailure } from "../../services/overlays/notify";
import { announce } from "../../services/page/announce";
import playerProfileModal from "../../services/player-profile-modal";
import { Translation } from "../../services/texts/translation";
import "../../atoms/bubble/bubble";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import { withModule } from "../../atoms/module-loader/module-loader";
import "../../molecules/create-duel/create-duel";
import { MatchBuilder } from "../edit-pickem/match-builder";
import "../edited-books/edited-books";
import { booksFor } from "./players";
import template from "./template";

/**
 * Where operators write what can be bet on a football match: who wins it, what its players do, and duels
 * between them. The books are those of `kv-book`; here they are chosen, made and saved.
 *
 * @attr {String} sport that of books of any kind, "football" when absent
 * @fires matchChanged {match} after each change of the three, like the other two
 * @fires roundChanged {round}
 * @fires seasonChanged {season}
 */
@Component("kv")
@Template(template)
@Translation("create_odds")
@Attribute("sport", String)
export class CreateOdds extends MatchBuilder {
	declare sport: string | undefined;
	declare fires: {
		matchChanged: { match: RealMatch | undefined };
		roundChanged: { round: number | undefined };
		seasonChanged: { season: Season | undefined };
	};

	/** Whether the fields of saved books show. Where something is typed, they do until it is saved or cancelled. */
	editMode = false;
	isSaving = false;
	/** Why the last save was refused. */
	fault: { books: readonly Book[]; text: string } | undefined;
	/** The player whose books are open. */
	lineup: RealPlayerMatchStat | undefined;

	/** Those that were added since the last load, saved or not. */
	#added: Book[] = [];
	/** The blank book that stands where there is none, by what it is about. */
	readonly #blanks = new Map<RealMatch | RealPlayerMatchStat, Book>();
	#duel?: Book;

	readonly leagues = new Task(this, () => Season.load("@me"), "seasons");
	readonly markets = new Task(
		this,
		async (match: RealMatch) => {
			const [{ books }, { realPlayerMatchStats }] = await Promise.all([
				loadBooks(match),
				match.load(),
			]);
			return { books, realPlayerMatchStats };
		},
		"books",
		"realPlayerMatchStats",
	).take(() => {
		this.#added = this.#added.filter(({ id }) => id < 0);
	});

	override attached() {
		// The match that a host names stays, without its round, too.
		if (!this.match) super.attached();
		this.leagues.run();
		this.listen(emitter, "book:removed", () => this.load());
		this.listen(emitter, "not-saved-book", ({ book }) => this.addBook(book));
		loadAfresh(this, () => this.load());
	}

	load() {
		if (this.match) this.markets.run(this.match);
	}

	matchChange() {
		this.cancelBook([...this.books, ...this.#blanks.values()]);
		this.#added = [];
		this.#blanks.clear();
		this.markets.clear();
		this.lineup = undefined;
		this.load();
	}

	override changed() {
		const { match, round, season } = this;
		this.emit("matchChanged", { match });
		this.emit("roundChanged", { round });
		this.emit("seasonChanged", { season });
	}

	// --- books -----------------------------------------------------------------------------------

	/** Those that are stored, and those that were added. What was dropped has no odds any more. */
	get books(): Book[] {
		const stored = this.markets.answer?.books ?? [];
		const all = new Set([...stored, ...this.#added]);
		return [...all].filter(({ odds }) => odds.length);
	}

	/** What can be bet on the match as a whole. */
	getMatchBooks(match: RealMatch): Book[] {
		const books = this.books.filter((book) => !isAboutPlayer(book));
		return books.length ? books : [this.#blank(match, newMatchBook)];
	}

	booksFor(entry: RealPlayerMatchStat): Book[] {
		return booksFor(this.books, entry);
	}

	getPivotBook(entry: RealPlayerMatchStat): Book {
		return this.#blank(entry, newPlayerBook);
	}

	/** What was typed into it stays until it is saved or dropped. */
	#blank<Subject extends RealMatch | RealPlayerMatchStat>(
		subject: Subject,
		make: (subject: Subject) => Book,
	): Book {
		const known = this.#blanks.get(subject);
		if (known?.odds.length) return known;
		const book = make(subject);
		this.#blanks.set(subject, book);
		return book;
	}

	/** One that isn't saved yet comes into sight. */
	addBook(book: Book) {
		this.#added.push(book);
		// Before its list, which would otherwise be drawn without it first.
		this.#drawFields();
		emitter.emit("books:change-order", { order: kindOf(book) });
	}

	addBlankPivot(entry: RealPlayerMatchStat) {
		this.addBook(newPlayerBook(entry));
	}

	editBookModeToggle() {
		this.editMode = true;
		this.#drawFields();
	}

	/** The first field may stand far above the button: whoever points sees where he wants to type. */
	#drawFields() {
		this.#drawStep(isByKeyboard() ? "kv-edited-books" : ".save");
	}

	/** Draws other buttons below the books. People go on at this place beside the one that they have pressed. */
	#drawStep(place: string) {
		const pressed = this.shadowRoot?.activeElement;
		const card = pressed?.closest(".match") ? ".match" : ".players";
		drawStep(this, `${card} ${place}`);
	}

	/** Forgets all that isn't saved of these books. */
	cancelBook(books: readonly Book[]) {
		for (const book of books) {
			forget(book);
			if (book.id < 0) drop(book);
		}
		this.fault = undefined;
		this.editMode = false;
		this.#drawStep(".edit");
	}

	saveMatchBook(books: readonly Book[]) {
		const changed = books.filter(isChanged);
		const isPoor = changed.some(hasPoorPrice);
		return this.#save(changed, isPoor ? "invalid_odds" : undefined);
	}

	saveBooks(books: readonly Book[]) {
		return this.#save(books, faultOf(books, this.match));
	}

	async #save(books: readonly Book[], fault: Fault | undefined) {
		// While lines join another book they exist twice, which is no fault.
		if (this.isSaving) return;
		this.fault = fault && { books, text: this.t(`@book.${fault}`) };
		if (fault === "invalid_odds") markPoorPrices(books);
		this.render();
		if (this.fault) return announce(this.fault.text, true);
		this.isSaving = true;
		this.render();
		try {
			const stored: Book[] = [];
			const take = (saved: Book) => {
				this.#added.push(saved);
				stored.push(saved);
			};
			// The next attempt may find the books stored, and send nothing.
			await attempt("save books", () => saveBooks(books, take));
			const [first] = stored;
			if (first) emitter.emit("books:change-order", { order: kindOf(first) });
			this.editMode = false;
		} catch (error) {
			notifyFailure(error);
		} finally {
			this.isSaving = false;
			this.load();
			this.#drawStep(".edit");
		}
	}

	/** Books of any kind, which the lists here don't begin with. */
	createAdvanced() {
		const form = e("kv-books-create", { sport: this.sport ?? "football" });
		form.addEventListener("saved:book", () => this.load());
		const load = () => import("../books-create/books-create");
		modal(withModule(form, load), { header: this.t("advanced"), large: true });
	}

	// --- players ---------------------------------------------------------------------------------

	/** What is typed anywhere stays there. */
	expandLineup(entry: RealPlayerMatchStat) {
		this.lineup = entry === this.lineup ? undefined : entry;
		this.editMode = false;
		this.render();
	}

	closeLineup() {
		this.lineup = undefined;
		this.render();
	}

	/** The duel that players are being put into. */
	get duel(): Book | undefined {
		return this.#duel?.odds.length ? this.#duel : undefined;
	}

	/** Whether the player is in the duel, for any match of the round. */
	inDuel({ realMatch, realPlayer }: RealPlayerMatchStat): boolean {
		return Boolean(
			this.duel?.odds.some(
				(odds) =>
					odds.realPlayer === realPlayer &&
					odds.realMatch?.gameweek === realMatch?.gameweek,
			),
		);
	}

	addToDuel(entry: RealPlayerMatchStat) {
		this.closeLineup();
		const { realMatch, realPlayer, realTeam } = entry;
		if (this.inDuel(entry) || !realMatch || !realPlayer || !realTeam) return;
		this.#duel = this.duel ?? Book.create({ game: "duel", event: "points" });
		Odds.create({ book: this.#duel, realMatch, realPlayer, realTeam });
		this.shadowRoot?.querySelector("kv-create-duel")?.render();
	}

	showProfile(player: RealPlayer | undefined, season = this.season) {
		playerProfileModal({ player, playerName: player?.name, season });
	}
}

export default factory(CreateOdds);

declare global {
	interface HTMLElementTagNameMap {
		"kv-create-odds": CreateOdds;
	}
}
