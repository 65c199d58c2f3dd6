import { Attribute, Component, factory, Template } from "../../lib/component";
import { e } from "../../lib/e";
import { Looks } from "../../look/looks";
import { Book as BookRecord } from "../../models/book";
import type { BookRow } from "../../models/book-row";
import type { Odds } from "../../models/odds";
import { RealMatch } from "../../models/real-match";
import type { RealPlayer } from "../../models/real-player";
import type { Season } from "../../models/season";
import { faultOf } from "../../services/bookmaking/checks";
import {
	addDraw,
	addLine,
	exchangeCopy,
	hasLines,
	kindOf,
} from "../../services/bookmaking/lines";
import { loadBooks } from "../../services/bookmaking/load";
import { tellFault, tellUndeleted } from "../../services/bookmaking/refusals";
import { publish } from "../../services/bookmaking/save";
import { drop, isChanged } from "../../services/bookmaking/typed";
import emitter from "../../services/emitter";
import { isGone } from "../../services/network/request";
import { keepPlace } from "../../services/overlays/focus";
import { modal, prompt } from "../../services/overlays/modal";
import { notifyFailure } from "../../services/overlays/notify";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/bubble/bubble";
import "../../atoms/button/button";
import "../../molecules/duel-exchange-details/duel-exchange-details";
import "../../molecules/odd-details/odd-details";
import "../../molecules/pivot-exchange-details/pivot-exchange-details";
import "../../molecules/user-details/user-details";
import template, { subjectOf } from "./template";

/**
 * One book, as its operators see and write it. What is typed is saved by the host, all books together;
 * what is removed or switched off is so at once. The bus hears of a book that was saved, removed or copied.
 *
 * Looks: `extended` (the last part first).
 *
 * @attr {Book} book
 * @attr {RealMatch} match
 * @attr {Number} round the one that is being edited, if it isn't the match's
 * @attr {Number} current-gameweek
 * @attr {Boolean} editMode shows the fields, and what removes things. A book not saved yet always does
 * @fires bookChanged {book} it was saved, changed its kind, or may have lost something
 * @fires show:real-player {realPlayer, season}
 */
@Component("kv")
@Template(template)
@Translation("book")
@Attribute("book", BookRecord)
@Attribute("match", RealMatch)
@Attribute("round", Number)
@Attribute("current-gameweek", Number)
@Attribute("editMode", Boolean)
export class Book extends Looks(["extended"]) {
	declare t: Translate;
	declare book: BookRecord | undefined;
	declare match: RealMatch | undefined;
	declare round: number | undefined;
	declare currentGameweek: number | undefined;
	declare editMode: boolean;
	declare fires: {
		bookChanged: { book: BookRecord };
		"show:real-player": {
			realPlayer: RealPlayer;
			season: Season | undefined;
		};
	};

	/** Whether something is being deleted. */
	#isBusy = false;

	get isEditable(): boolean {
		return this.editMode || Number(this.book?.id) < 0;
	}

	override get shownRecords() {
		return [...super.shownRecords, ...(this.book?.odds ?? [])];
	}

	override attached() {
		this.listen(emitter, "books:loaded books:refused", () => this.render());
		const { book, match } = this;
		if (!book || !match) return;
		if (book.game === "match") {
			if (!book.odds.some(({ draw }) => draw)) addDraw(book, match);
			return;
		}
		if (book.id < 0) return;
		// The figures are there, if not the latest.
		loadBooks(match).catch(console.warn);
	}

	/** The keyboard goes on at the first price, or where there is none to type at the first button. */
	override focus(options?: FocusOptions) {
		const find = (one: string) =>
			this.shadowRoot?.querySelector<HTMLElement>(one);
		(find("input") ?? find("button, kv-button"))?.focus(options);
	}

	/** Switches the book on or off. */
	async toggleBook(book: BookRecord) {
		await this.#attempt(book.post(book.disabled ? "enable" : "disable"));
	}

	async updateRowState(row: BookRow) {
		const disable = !row.odds[0]?.disable;
		const saved = row.odds.filter(({ id }) => id > 0);
		await this.#attempt(
			Promise.all(saved.map((odds) => odds.post("update_state", { disable }))),
		);
	}

	async #attempt(change: Promise<unknown>) {
		const drawInPlace = keepPlace(this);
		try {
			await change;
		} catch (error) {
			notifyFailure(error);
		}
		drawInPlace();
	}

	bookExchangeToggle(book: BookRecord) {
		book.isExchange = !book.isExchange;
		this.emit("bookChanged", { book });
		this.render();
	}

	convertToExchangeBook(book: BookRecord) {
		emitter.emit("not-saved-book", { book: exchangeCopy(book) });
	}

	addPivotOdds(book: BookRecord) {
		addLine(book);
		this.render();
	}

	/** Asks first whether a stored one is to go: no cancelling brings it back. */
	async removeBook(book: BookRecord) {
		const drawInPlace = keepPlace(this);
		if (book.id > 0 && !(await this.#isMeant(book))) return;
		emitter.emit("books:change-order", { order: kindOf(book) });
		if (book.id > 0 && !(await this.#delete([book]))) return;
		drop(book);
		emitter.emit("book:removed", { book });
		drawInPlace();
	}

	#isMeant(book: BookRecord): Promise<boolean> {
		return prompt(this.t("remove_question"), {
			type: "yesno",
			level: "danger",
			title: subjectOf(this, book),
		}).then(
			() => true,
			() => false,
		);
	}

	/** Removes a line with both its sides; the last one takes the book with it. */
	async removeRow(book: BookRecord, row: BookRow) {
		if (book.odds.every((odds) => row.odds.includes(odds)))
			return this.removeBook(book);
		await this.#removeAll(book, row.odds);
	}

	/** Removes a player from a duel, which needs two. */
	async removeOdds(book: BookRecord, odds: Odds) {
		if (hasLines(book)) {
			const row = book.rows[odds.row || 0];
			return row && this.removeRow(book, row);
		}
		if (book.odds.length <= 2) return tellFault("delete_duel_validate");
		await this.#removeAll(book, [odds]);
	}

	/** The book is saved afterwards, unless somebody is typing in it: that goes live with the others alone. */
	async #removeAll(book: BookRecord, outcomes: readonly Odds[]) {
		const drawInPlace = keepPlace(this);
		const saved = outcomes.filter(({ id }) => id > 0);
		if (!(await this.#delete(saved))) return;
		for (const odds of [...outcomes]) odds.remove();
		drawInPlace();
		if (!saved.length || isChanged(book)) return;
		const fault = faultOf([book], this.match, this.round, this.currentGameweek);
		if (fault) return tellFault(fault);
		if (book.isExchange)
			emitter.emit("books:change-order", { order: "exchange" });
		await this.#attempt(publish(book));
		this.emit("bookChanged", { book });
	}

	/** Whether the server has deleted all of them, or had before: others do so, too, and answers get lost. */
	async #delete(records: readonly (BookRecord | Odds)[]): Promise<boolean> {
		if (this.#isBusy) return false;
		this.#isBusy = true;
		try {
			await Promise.all(
				records.map((record) =>
					record.destroy().catch((error) => {
						if (!isGone(error)) throw error;
					}),
				),
			);
			return true;
		} catch (error) {
			tellUndeleted(error);
			// Some of it may be gone all the same.
			if (this.book) this.emit("bookChanged", { book: this.book });
			return false;
		} finally {
			this.#isBusy = false;
		}
	}

	showDetails(book: BookRecord, row: BookRow) {
		const { match, t } = this;
		const header = t(book.game === "duel" ? "duel" : "bets");
		modal(e("kv-user-details", { match, book, row }), { header });
	}

	showFantasyPlayer({ realMatch, realPlayer }: Odds) {
		if (realPlayer)
			this.emit("show:real-player", { realPlayer, season: realMatch?.season });
	}
}

export default factory(Book);

declare global {
	interface HTMLElementTagNameMap {
		"kv-book": Book;
	}
}
