/*
 * Loads a partner's prices for one match and hands them as books to `kv-books`. Attaching the
 * element or changing its match starts the `feed` task, whose result the template draws;
 * `localBooks` turns the answer into records in between.
 */
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { $ } from "../../lib/template";
import { ProxyOdds } from "../../models/betting";
import { RealMatch } from "../../models/real-match";
import { show, Task } from "../../services/loading/task";
import { complete } from "../../services/network/request";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../molecules/books/books";
import { localBooks } from "./local-books";

/**
 * What a partner offers on a match.
 *
 * @attr {RealMatch} match
 * @fires slipChanged {slip} a price was picked
 */
@Component("kv")
@Template(({ feed, match }: ProxyBets) => [
	show(feed, ({ books }) => $("kv-books", { match, "[books]": books })),
])
@Translation("proxy_bets")
@Attribute("match", RealMatch)
export class ProxyBets extends ComponentElement {
	declare t: Translate;
	declare match: RealMatch | undefined;

	/**
	 * The match comes as an argument, so the books belong to the match that the run began with,
	 * even if the attribute changes meanwhile.
	 */
	readonly feed = new Task(this, async (match: RealMatch) => {
		const answer = await ProxyOdds.load("hollix");
		const { proxyBooks } = complete(answer, "proxyBooks");
		return { books: localBooks(proxyBooks, match) };
	});

	override attached() {
		if (this.match) this.feed.run(this.match);
	}

	/**
	 * Clearing comes first, so that the old match's books don't stay when there is no new match.
	 */
	matchChange() {
		this.feed.clear();
		if (this.match) this.feed.run(this.match);
	}
}

export default factory(ProxyBets);

declare global {
	interface HTMLElementTagNameMap {
		"kv-proxy-bets": ProxyBets;
	}
}
