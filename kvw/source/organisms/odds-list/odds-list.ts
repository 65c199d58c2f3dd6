import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { e } from "../../lib/e";
import { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import { hasPoorPrice } from "../../services/bookmaking/checks";
import { tellFault, tellUndeleted } from "../../services/bookmaking/refusals";
import { saveBook } from "../../services/bookmaking/save-book";
import { loadAfresh } from "../../services/loading/lists";
import { Task } from "../../services/loading/task";
import { keepPlace } from "../../services/overlays/focus";
import { modal } from "../../services/overlays/modal";
import { notifyFailure } from "../../services/overlays/notify";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/bubble/bubble";
import "../../atoms/button/button";
import "../../atoms/loader/loader";
import "../../atoms/table/table";
import "../../atoms/tabs/tabs";
import "../../molecules/player-stats/player-stats";
import "../bet-slip-details/bet-slip-details";
import template from "./template";

/**
 * The books of one kind as their operator sees them: what was taken for each outcome and may be lost on it,
 * the slips, and the prices that it had. Before its match begins, a price can be changed here.
 *
 * @attr {String} game "duel" (unless given), "pivot", "range" or "match"
 * @attr {String} tab how far the matches are: "upcoming" (unless given), "running" or "ended"
 */
@Component("kv")
@Template(template)
@Translation("odds_lists")
@Attribute("game", String)
@Attribute("tab", String)
export class OddsList extends ComponentElement {
	declare t: Translate;
	declare game: string | undefined;
	declare tab: string | undefined;

	/** The outcomes whose slips or prices lie open, by their ids: they stay so through later loads. */
	readonly show = new Set<number>();
	readonly history = new Set<number>();
	/** Whether something is being saved or deleted. */
	isBusy = false;

	readonly list = new Task(
		this,
		(game: string, status: string) =>
			Book.load({ game, status, $reload: true }),
		"books",
	);

	override attached() {
		this.tab ??= "upcoming";
		this.game ??= "duel";
		loadAfresh(this, () => this.reload());
	}

	gameChange() {
		this.#turn();
	}

	tabChange() {
		this.#turn();
	}

	/** What is listed belongs to other tabs. */
	#turn() {
		if (!this.isConnected) return;
		this.list.clear();
		this.reload();
	}

	reload() {
		const { game, tab } = this;
		if (game && tab) return this.list.run(game, tab);
	}

	toggle(open: Set<number>, { id }: Odds) {
		if (!open.delete(id)) open.add(id);
		this.render();
	}

	save(book: Book) {
		if (hasPoorPrice(book)) return tellFault("invalid_odds");
		return this.#change(() => saveBook(book));
	}

	removeBook(book: Book) {
		return this.#change(() => book.destroy(), tellUndeleted);
	}

	toggleBook(book: Book) {
		return this.#change(() => book.post(book.disabled ? "enable" : "disable"));
	}

	async #change(
		change: () => Promise<unknown>,
		tell: (error: unknown) => unknown = notifyFailure,
	) {
		if (this.isBusy) return;
		const drawInPlace = keepPlace(this);
		this.isBusy = true;
		this.render();
		try {
			await change();
			await this.reload();
		} catch (error) {
			tell(error);
		} finally {
			this.isBusy = false;
			drawInPlace();
		}
	}

	showStats({ realPlayer, stats }: Odds) {
		if (stats)
			modal(e("kv-player-stats", { stats }), {
				header: realPlayer?.fullName ?? "",
			});
	}
}

export default factory(OddsList);

declare global {
	interface HTMLElementTagNameMap {
		"kv-odds-list": OddsList;
	}
}
