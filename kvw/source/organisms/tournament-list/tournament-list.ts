import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { idle } from "../../lib/idle";
import type { Params } from "../../lib/model";
import { onRecordsChanged } from "../../lib/model/changes";
import type { VNode } from "../../lib/template";
import type { FantasyTeam } from "../../models/fantasy-team";
import { Season } from "../../models/season";
import type { Tournament, TournamentStatus } from "../../models/tournament";
import type { TournamentTicket } from "../../models/tournament-ticket";
import { loadAfresh } from "../../services/loading/lists";
import { type LoadState, Task } from "../../services/loading/task";
import { serverNow } from "../../services/network/server-time";
import { reveal } from "../../services/page/reveal";
import screen from "../../services/page/screen";
import { type Translate, Translation } from "../../services/texts/translation";
import { allLeagues } from "../../services/tournaments/all-leagues";
import {
	dashboardLink,
	entryLink,
} from "../../services/tournaments/tournament-links";
import {
	nameOf,
	statuses,
	statusesOf,
} from "../../services/tournaments/tournament-statuses";
import "../../atoms/bubble/bubble";
import type { Button } from "../../atoms/button/button";
import "../../atoms/button/button";
import "../../atoms/chip/chip";
import "../../atoms/count-down/count-down";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import "../../atoms/pagination/pagination";
import "../../atoms/ribbon/ribbon";
import "../../atoms/scroll-button/scroll-button";
import "../../atoms/table/table";
import "../../atoms/toggle/toggle";
import "../../molecules/tournament-duration/tournament-duration";
import "../../molecules/tournament-filter-statuses/tournament-filter-statuses";
import "../../molecules/tournament-labels/tournament-labels";
import { canEnter, takesEntries, teamsIn } from "./entry";
import { choose, isGrouped, loadOffers, type Offers, queryOf } from "./offers";
import template from "./template";

declare module "../../services/config" {
	interface Configuration {
		/** Phones swipe through the tournaments instead of scrolling down. */
		tournamentListHorizontal?: Flag;
	}
}

const A_DAY = 24 * 60 * 60 * 1000;

/** So many rows fit on most screens, and on phones. */
const SCREENFUL = 10;
const PHONEFUL = 3;

/** The other rows come by so many. */
const STEP = 3;

/**
 * The lobby's table: a row for each tournament, or, in the operator's own category, for those that
 * differ in nothing but their price.
 *
 * @attr {String} sport
 * @attr {String} tab the lobby's category, as the server names it
 * @attr {Season} season only a stored season narrows the list
 * @attr {String} status "open", "running" or "closed"
 * @attr {Number} page from 0
 * @fires load when a page has arrived
 * @fires select:tournament {tournament, tournaments} also for the first row of each page
 * @fires preview:tournament {tournament} on tablets and phones
 * @fires filtersChanged {statuses, selectStatus} or {showFull}
 * @fires seasonChanged {season} an empty list led to all leagues
 */
@Component("kv")
@Template(template)
@Translation("tournaments")
@Attribute("sport", String)
@Attribute("tab", String)
@Attribute("season", Season)
@Attribute("status", String)
@Attribute("page", Number)
export class TournamentList
	extends ComponentElement
	implements Partial<Offers>
{
	declare t: Translate;
	declare sport: string | undefined;
	declare tab: string | undefined;
	declare season: Season | undefined;
	declare status: string | undefined;
	declare page: number | undefined;
	declare fires: {
		"select:tournament": {
			tournament: Tournament | undefined;
			tournaments: Tournament[];
		};
		"preview:tournament": {
			tournament: Tournament;
			tournaments?: Tournament[];
		};
		filtersChanged: {
			statuses?: TournamentStatus[] | undefined;
			selectStatus?: string[];
			showFull?: boolean;
		};
		seasonChanged: { season: Season };
	};

	// What the latest page brought.
	userRole = "user";
	/** The groups of the page, each a row; none before the first answer. */
	official?: Tournament[][];
	tournaments: Tournament[] = [];
	fantasyTeams: FantasyTeam[] = [];
	tournamentTickets: TournamentTicket[] = [];
	seasons?: Season[];
	total = 0;
	/** The tournament that each row shows. */
	selected: (Tournament | undefined)[] = [];
	selectedItem?: Tournament | undefined;

	/** The groups chosen in the status select, and the statuses behind them. */
	selectStatus?: string[] | undefined;
	selectedStatuses?: TournamentStatus[] | undefined;
	showFull?: boolean;
	/** Until the latest answer is there, the rows are those of the one before. */
	readonly listing = new Task(this, (parameters: Params) =>
		loadOffers(this, parameters),
	);
	perPage = 30;
	/** The slide that a phone shows in swipe mode. */
	slide = 0;
	/** The number of rows that may be drawn by now. */
	drawn = 0;
	/** The table as it was drawn last. */
	table?: VNode;

	/** What the latest load asked for. */
	#asked = "";
	/** What the rows answer. */
	#answered = "";
	#nextClosing?: ReturnType<typeof setTimeout>;

	get state(): LoadState {
		return this.listing.state;
	}

	get horizontalMode(): boolean {
		return Boolean(this.kvwConfig.tournamentListHorizontal) && screen.isMobile;
	}

	get isTabletMode(): boolean {
		return screen.isDevice && window.innerWidth < 1024;
	}

	/** What the server is asked for; an unknown group asks for everything. */
	get statuses(): TournamentStatus[] | undefined {
		return this.selectedStatuses ?? statuses[this.status ?? ""];
	}

	override attached() {
		this.perPage = this.horizontalMode ? 15 : 30;
		this.whileAttached(screen.observe(() => this.render()));
		this.whileAttached(() => clearTimeout(this.#nextClosing));
		this.whileAttached(onRecordsChanged((records) => this.#follow(records)));
		loadAfresh(this, () => this.load({ $reload: true }));
	}

	/** The page's echo of a choice keeps it; another status was chosen elsewhere, by going back, say. */
	statusChange(status: string | null) {
		if (status === nameOf(this.selectStatus)) return;
		this.selectStatus = undefined;
		this.selectedStatuses = undefined;
		this.page = 0;
	}

	override changed(changes: Map<string, unknown>) {
		if (["season", "sport", "tab"].some((name) => changes.has(name)))
			this.page = 0;
		// The host's echo of a choice asks for nothing new.
		if (this.#question !== this.#asked) this.load();
	}

	// --- loading -----------------------------------------------------------------------------

	get #question(): string {
		return JSON.stringify([queryOf(this), this.page ?? 0]);
	}

	/** Further parameters go to the record classes: `$reload` asks for an answer that is not cached. */
	async load(parameters: Params = {}) {
		if (!this.sport && isGrouped(this)) return;
		const isSamePage = this.#question === this.#answered;
		this.#asked = this.#question;
		const page = await this.listing.run(parameters);
		if (page) {
			Object.assign(
				this,
				page,
				choose(page.official, isSamePage ? this : undefined),
			);
			this.emit("load", { detail: page }, {});
			this.#show(isSamePage);
		} else if (this.state === "failed") {
			// What was chosen in another list is not what this one is about.
			this.selectTournament();
		}
	}

	#show(isSamePage: boolean) {
		this.#answered = this.#asked;
		if (!isSamePage) {
			this.slide = 0;
			this.drawn = screen.isMobile ? PHONEFUL : SCREENFUL;
			this.shadowRoot?.querySelector(".swipe")?.scrollTo({ left: 0 });
		}
		this.#drawRows();
		const { selectedItem } = this;
		if (selectedItem || !isGrouped(this)) this.selectTournament(selectedItem);
		this.#awaitClosing();
	}

	/** What fits the screen is there at once, the other rows when there is nothing else to do. */
	#drawRows() {
		this.render(async () => {
			const isDone = this.drawn >= (this.official?.length ?? 0);
			if (isDone || !(await this.latest("rows", idle()))) return;
			this.drawn += STEP;
			this.#drawRows();
		});
	}

	/** A table fills up, a game is called off: its row says so. */
	#follow(records: ReadonlySet<object>) {
		if (!this.official?.flat().some((one) => records.has(one))) return;
		this.render();
		this.#awaitClosing();
	}

	/** When a registration closes, its row no longer offers the entry. */
	#awaitClosing() {
		clearTimeout(this.#nextClosing);
		const closings = (this.official ?? [])
			.flat()
			.map(({ registrationTime }) => Number(registrationTime) - serverNow())
			.filter((time) => time > 0);
		const next = Math.min(...closings);
		if (next > A_DAY) return;
		this.#nextClosing = setTimeout(() => {
			this.render();
			this.#awaitClosing();
			// At the very moment of the start the registration is still open.
		}, next + 1);
	}

	// --- choosing ----------------------------------------------------------------------------

	isSelected(group: Tournament[]): boolean {
		return this.selectedItem !== undefined && group.includes(this.selectedItem);
	}

	selectTournament(tournament?: Tournament) {
		const index = (this.official ?? []).findIndex((group) =>
			group.includes(tournament as Tournament),
		);
		if (index >= 0) this.selected[index] = tournament;
		this.selectedItem = tournament;
		const { tournaments } = this;
		this.emit("select:tournament", { tournament, tournaments });
		this.render();
	}

	clickRow(tournament: Tournament) {
		if (this.isTabletMode) this.emit("preview:tournament", { tournament });
		this.selectTournament(tournament);
	}

	clickChip(event: Event, tournament: Tournament) {
		event.stopPropagation();
		this.selectTournament(tournament);
		// Whoever presses "Play" before the row is drawn again means this price.
		const row = (event.currentTarget as Element).closest("kv-row");
		const button = row?.querySelector<Button>(".participate");
		if (button) button.href = this.linkToTournament(tournament);
	}

	statusChanged(chosen: string[]) {
		this.selectStatus = chosen;
		this.selectedStatuses = statusesOf(chosen);
		this.page = 0;
		this.emit("filtersChanged", {
			statuses: this.selectedStatuses,
			selectStatus: chosen,
		});
		this.load();
	}

	showAllLeagues() {
		this.season = allLeagues;
		this.emit("seasonChanged", { season: allLeagues });
	}

	toggleShowFull() {
		this.page = 0;
		this.showFull = !this.showFull;
		this.emit("filtersChanged", { showFull: this.showFull });
		this.load();
	}

	changePage(page: number) {
		this.page = page;
		reveal(this);
	}

	// --- entering ----------------------------------------------------------------------------

	canParticipate(tournament: Tournament): boolean {
		return canEnter(this, tournament);
	}

	/** The lobby's category tells where its games are played. */
	linkToTournament(
		tournament: Tournament,
		isEntry = this.canParticipate(tournament),
	): string {
		const [team] = teamsIn(this, tournament);
		// Whoever can't enter may look at the rows of a ticket, unless he has filled in his own.
		const showsRows =
			this.tab === "pickem" && !team && takesEntries(tournament);
		if (isEntry || showsRows) return entryLink(tournament, this.tab);
		return dashboardLink(tournament, this.tab, team);
	}
}

export default factory(TournamentList);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tournament-list": TournamentList;
	}
}
