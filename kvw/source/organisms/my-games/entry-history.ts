import { Attribute, ComponentElement } from "../../lib/component";
import type { Answer } from "../../lib/model";
import type { FantasyTeam } from "../../models/fantasy-team";
import type { Tournament } from "../../models/tournament";
import {
	type Entries,
	type EntryFigures,
	type EntryFilter,
	everything,
	filtered,
	inForce,
	loadEntries,
	loadFigures,
	nothingPlayed,
	type Sports,
	withAllSports,
} from "../../services/histories/entries";
import { sortBy } from "../../services/histories/sorting";
import { typingEnds } from "../../services/histories/typing";
import "../../services/live/live-updates";
import { Rooms } from "../../services/live/rooms";
import { soon } from "../../services/live/soon";
import webSocket from "../../services/live/web-socket";
import { loadAfresh } from "../../services/loading/lists";
import { type LoadState, Task } from "../../services/loading/task";
import { reveal } from "../../services/page/reveal";
import screen from "../../services/page/screen";
import { followMovements } from "../../services/payments/balances";
import type { Translate } from "../../services/texts/translation";

const ALL_SPORTS = "allSports";

const OVER = ["closed", "cancelled"];

const isOver = ({ status }: Tournament) => OVER.includes(status);

const roomOf = ({ tournament }: FantasyTeam): string[] =>
	tournament && !isOver(tournament) ? [`fantasy#${tournament.id}`] : [];

/**
 * What the histories of a user's entries share: a filter, the figures of all that it leaves, and a list
 * of it, one page at a time. Each of the two is loaded when its question has become another one.
 */
@Attribute("financial", String)
@Attribute("sport", String)
@Attribute("order", String)
@Attribute("descending", Boolean)
@Attribute("page", Number)
@Attribute("per-page", Number)
@Attribute("id", String)
@Attribute("total", Number)
export abstract class EntryHistory
	extends ComponentElement
	implements Partial<Entries>
{
	declare t: Translate;
	declare financial: string | undefined;
	declare sport: string | undefined;
	declare order: string | undefined;
	declare descending: boolean;
	declare page: number | undefined;
	declare perPage: number;
	declare id: string;
	declare total: number;

	statsFilter = everything();
	/** What was typed to find one entry by the number that its row shows. */
	searched = "";
	/** The column marked among those that sort on small screens. */
	abstract currentFilter: string;

	fantasyTeams: FantasyTeam[] = [];
	sports?: Sports;
	stats?: EntryFigures;
	/** Both are empty without a question. */
	readonly listing = new Task(
		this,
		async (isAsked: boolean): Promise<Partial<Entries>> =>
			isAsked
				? loadEntries(this, () => {
						const query = this.#listQuery;
						this.#askedList = JSON.stringify(query);
						return query;
					})
				: { fantasyTeams: [], total: 0 },
	);
	readonly figures = new Task(
		this,
		async (isAsked: boolean) =>
			isAsked ? loadFigures(this.#statsQuery) : nothingPlayed,
		"fantasyTeamsCount",
	);

	/** Those of the games on the page that go on: they bring ranks and prizes. */
	readonly #rooms = new Rooms();

	/** The questions asked last. */
	#askedList = "";
	#askedStats = "";

	override get shownRecords() {
		const games = this.fantasyTeams.map(({ tournament }) => tournament);
		return [...super.shownRecords, ...this.fantasyTeams, ...games];
	}

	get state(): LoadState {
		return this.listing.state;
	}

	/** How the latest load of the figures stands. Those of before are no answer to another question. */
	get statsState(): LoadState {
		return this.figures.state;
	}

	get sportsAll(): Sports | undefined {
		return withAllSports(this.sports);
	}

	/** The number that is searched: rows show it as "#1099". */
	protected get searchedId(): string | undefined {
		return this.searched.replace(/[#\s]/g, "") || undefined;
	}

	/** Whether something is left out. */
	get isFiltered(): boolean {
		const { searched, sport = ALL_SPORTS, statsFilter } = this;
		return (
			searched !== "" ||
			sport !== ALL_SPORTS ||
			JSON.stringify(inForce(statsFilter)) !== JSON.stringify(everything())
		);
	}

	override attached() {
		// Who comes back from a game finds the page that led there.
		this.page ??= 0;
		this.perPage = 15;
		this.whileAttached(screen.observe(() => this.render()));
		this.whileAttached(() => this.#rooms.leave());
		// One and the same for all news of a moment: then it loads once.
		const load = () => this.refresh();
		const again = soon(this, load);
		this.listen(webSocket, "fantasy:live", ({ tournaments = [] }: Answer) => {
			// Its row follows by itself, the sums don't.
			if (tournaments.some(isOver)) again();
		});
		// A prize may be that of an entry on another page.
		followMovements(this, load);
		loadAfresh(this, load);
	}

	override changed() {
		this.ask();
	}

	// --- loading -----------------------------------------------------------------------------

	/** What figures and list are asked alike, beside the filter. */
	protected get scope(): object {
		const { id, sport } = this;
		return { sport, user_id: id || undefined };
	}

	/** What only the list is asked, beside its order and page. */
	protected abstract get listScope(): object;

	get #statsQuery() {
		return { ...inForce(this.statsFilter), ...this.scope };
	}

	get #listQuery() {
		const { descending, order, page, perPage } = this;
		return {
			...this.#statsQuery,
			order,
			descending,
			page,
			per_page: perPage,
			...this.listScope,
		};
	}

	/** Loads what has become another question. */
	protected ask() {
		if (JSON.stringify(this.#statsQuery) !== this.#askedStats)
			this.reloadStats();
		if (JSON.stringify(this.#listQuery) !== this.#askedList) this.reload();
	}

	protected refresh() {
		this.reloadStats();
		this.reload();
	}

	reload() {
		this.#list(true);
	}

	/** Empties list and figures without a question; those that are on their way are overtaken. */
	protected clear() {
		this.#askedList = "";
		this.#askedStats = "";
		this.#count(false);
		this.#list(false);
	}

	async #list(isAsked: boolean) {
		Object.assign(this, await this.listing.run(isAsked));
		if (this.isConnected) this.#rooms.hold(this.fantasyTeams.flatMap(roomOf));
	}

	reloadStats() {
		this.#askedStats = JSON.stringify(this.#statsQuery);
		this.#count(true);
	}

	async #count(isAsked: boolean) {
		const stats = await this.figures.run(isAsked);
		if (stats) this.showStats(stats);
	}

	protected showStats(stats: EntryFigures) {
		this.stats = stats;
		this.render();
	}

	// --- choosing ----------------------------------------------------------------------------

	setStatsFilter(change: Partial<EntryFilter> = {}) {
		this.statsFilter = filtered(this.statsFilter, change);
		this.page = 0;
		this.ask();
		this.render();
	}

	chooseSport(sport: string) {
		this.sport = sport;
		this.setStatsFilter();
	}

	/** Shows all that there is. */
	clearFilter() {
		this.searched = "";
		this.sport = ALL_SPORTS;
		this.setStatsFilter(everything());
	}

	async search(text: string) {
		this.searched = text.trim();
		if (await typingEnds(this)) this.ask();
	}

	sortBy(column: string) {
		sortBy(this, column);
		this.ask();
	}

	chooseSorting(column: string) {
		this.currentFilter = column;
		this.sortBy(column);
	}

	changePage(page: number) {
		this.page = page;
		reveal(this.shadowRoot?.querySelector("kv-table"));
	}
}
