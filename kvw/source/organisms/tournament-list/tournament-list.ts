import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { VNode } from "../../lib/template";
import type { FantasyTeam } from "../../models/fantasy-team";
import { MatchCollection } from "../../models/match-collection";
import { Season } from "../../models/season";
import { Tournament, type TournamentStatus } from "../../models/tournament";
import type { TournamentTicket } from "../../models/tournament-ticket";
import { signedIn } from "../../services/login-token";
import screen from "../../services/screen";
import {
	nameOf,
	statuses,
	statusesOf,
} from "../../services/tournament-statuses";
import { type Translate, Translation } from "../../services/translation";
import "../../atoms/bubble/bubble";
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
import template from "./template";

declare module "../../services/config" {
	interface Configuration {
		/** Phones swipe through the tournaments instead of scrolling down. */
		tournamentListHorizontal?: Flag;
	}
}

type State = "loading" | "late" | "loaded" | "failed";

/** One page of the lobby, ready to be shown. */
interface Loaded {
	/** Who asked: teams and tickets are this user's. */
	userRole: string;
	official: Tournament[][];
	selected: (Tournament | undefined)[];
	selectedItem: Tournament | undefined;
	tournaments: Tournament[];
	fantasyTeams: FantasyTeam[];
	tournamentTickets: TournamentTicket[];
	seasons: Season[];
	total: number;
}

/** After so long, people are told that the answer is still on its way. */
const PATIENCE = 300;

const A_DAY = 24 * 60 * 60 * 1000;

/** So many rows fit on most screens. */
const SCREENFUL = 8;

const byPrice = (a: Tournament, b: Tournament) => a.buyIn - b.buyIn;

/** A group shows its cheapest member, or, where that guarantees a prize pool, the largest guarantee. */
function firstChoice([cheapest, ...others]: Tournament[]) {
	if (!cheapest || !(cheapest.guaranteedPrizePoolAmount > 0)) return cheapest;
	return others.reduce(
		(best, other) =>
			other.guaranteedPrizePoolAmount > best.guaranteedPrizePoolAmount
				? other
				: best,
		cheapest,
	);
}

/**
 * The lobby's table: a row for each tournament, or, in the operator's own category, for those that
 * differ in nothing but their price.
 *
 * @attr {String} sport
 * @attr {String} tab the lobby's category, as the server names it
 * @attr {Season} season only a stored season narrows the list
 * @attr {String} status "open", "running" or "closed"
 * @attr {Number} page from 0
 * @fires select:tournament {tournament, tournaments} also for the first row of each page
 * @fires preview:tournament {tournament} on tablets and phones
 * @fires filtersChanged {statuses, selectStatus} or {showFull}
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
	implements Partial<Loaded>
{
	declare t: Translate;
	declare sport: string | undefined;
	declare tab: string | undefined;
	declare season: Season | undefined;
	declare status: string | undefined;
	declare page: number | undefined;

	userRole = "user";
	/** The groups of the page, each a row; none before the first answer. */
	official?: Tournament[][];
	/** The tournament that each row shows. */
	selected: (Tournament | undefined)[] = [];
	selectedItem?: Tournament | undefined;
	tournaments: Tournament[] = [];
	fantasyTeams: FantasyTeam[] = [];
	tournamentTickets: TournamentTicket[] = [];
	seasons?: Season[];
	total = 0;

	/** The groups chosen in the status select, and the statuses behind them. */
	selectStatus?: string[] | undefined;
	selectedStatuses?: TournamentStatus[] | undefined;
	showFull?: boolean;
	/** How the latest load stands. Until its answer is there, the rows are those of the one before. */
	state: State = "loading";
	perPage = 30;
	/** The slide that a phone shows in swipe mode. */
	slide = 0;
	/** The number of rows that may be drawn by now. */
	drawn = 0;
	/** The table as it was drawn last. */
	table?: VNode;

	#loads = 0;
	/** What the latest load asked for. */
	#asked = "";
	#stopObserving?: () => void;
	#nextClosing?: ReturnType<typeof setTimeout>;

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
		this.#stopObserving = screen.observe(() => this.render());
		this.load();
	}

	override detached() {
		this.#stopObserving?.();
		clearTimeout(this.#nextClosing);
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
		if (JSON.stringify(this.#query) !== this.#asked) this.load();
	}

	get #query() {
		const { page = 0, perPage, season, showFull, sport, statuses, tab } = this;
		const query = {
			sport,
			season_id: season && season.id > 0 ? season.id : undefined,
			tab,
			statuses,
			page,
			per_page: perPage,
		};
		if (this.isGrouped) return query;
		const order = this.isSorted && { order: "sortable_time", descending: true };
		return { ...query, show_full: showFull, ...order };
	}

	/** Whether a row stands for several tournaments that differ in nothing but their price. */
	get isGrouped(): boolean {
		return this.tab === "admin_created";
	}

	get isSorted(): boolean {
		const isClosed = this.selectedStatuses?.includes("closed");
		return this.tab === "draft_and_go" && !isClosed;
	}

	/** Further parameters go to the record classes: `$reload` asks for an answer that is not cached. */
	async load(parameters: { $reload?: boolean } = {}) {
		const { isGrouped, official } = this;
		if (!this.sport && isGrouped) return;
		const load = ++this.#loads;
		this.state = "loading";
		const settle = (state: State) => {
			if (load !== this.#loads) return;
			this.state = state;
			this.render();
		};
		const late = setTimeout(settle, PATIENCE, "late");
		const page = this.#request(parameters).finally(() => clearTimeout(late));
		page.then(
			() => settle("loaded"),
			() => settle("failed"),
		);
		const isMerged = await this.update(page);
		if (!isMerged || load !== this.#loads) return;
		this.slide = 0;
		this.shadowRoot?.querySelector(".swipe")?.scrollTo({ left: 0 });
		const isKnown = official?.[0]?.[0] === this.official?.[0]?.[0];
		this.#drawRows(isKnown ? Number.POSITIVE_INFINITY : SCREENFUL);
		const { selectedItem } = this;
		if (selectedItem || !isGrouped) this.selectTournament(selectedItem);
		this.#awaitClosing();
	}

	/** When a registration closes, its row no longer offers the entry. */
	#awaitClosing() {
		clearTimeout(this.#nextClosing);
		const closings = (this.official ?? [])
			.flat()
			.map(({ registrationTime }) => Number(registrationTime) - Date.now())
			.filter((time) => time > 0);
		const next = Math.min(...closings);
		if (next > A_DAY) return;
		this.#nextClosing = setTimeout(() => {
			this.render();
			this.#awaitClosing();
		}, next);
	}

	/** New rows come by the screenful, one in each frame, so that the first ones are there at once. */
	#drawRows(count: number) {
		this.drawn = count;
		this.render(() => {
			if (this.drawn < (this.official?.length ?? 0))
				this.#drawRows(this.drawn + SCREENFUL);
		});
	}

	async #request(parameters: object): Promise<Loaded> {
		this.#asked = JSON.stringify(this.#query);
		const query = { ...this.#query, ...parameters };
		const { isGrouped } = this;
		const userRole = signedIn()?.role ?? "user";
		const answer = isGrouped
			? await MatchCollection.load(query)
			: await Tournament.load(query);
		const { tournaments = [] } = answer;
		const official = isGrouped
			? (answer.official ?? []).map((ids) =>
					Tournament.instance(ids).sort(byPrice),
				)
			: tournaments.filter(({ id }) => id > 0).map((one) => [one]);
		const selected = official.map(firstChoice);
		return {
			userRole,
			official,
			selected,
			selectedItem: selected[0],
			tournaments,
			fantasyTeams: answer.fantasyTeams ?? [],
			tournamentTickets: answer.tournamentTickets ?? [],
			seasons: answer.seasons ?? [],
			total: Number(answer.total ?? 0),
		};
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

	toggleShowFull() {
		this.page = 0;
		this.showFull = !this.showFull;
		this.emit("filtersChanged", { showFull: this.showFull });
		this.load();
	}

	changePage(page: number) {
		this.page = page;
		this.scrollIntoView({ behavior: "smooth", block: "start" });
	}

	// --- entering ----------------------------------------------------------------------------

	teamsIn({ id }: Tournament): FantasyTeam[] {
		return this.fantasyTeams.filter(({ tournamentId }) => tournamentId === id);
	}

	/** Whether a ticket of the user's pays an entry here. */
	hasTicket(tournament: Tournament): boolean {
		return (
			this.tournamentTickets.some((ticket) => ticket.isValidFor(tournament)) &&
			this.canParticipate(tournament)
		);
	}

	isLateEntry({ editableGameweek, lateJoin, status }: Tournament): boolean {
		const isOn = status === "waiting" || status === "in_progress";
		return Boolean(
			isOn && lateJoin && editableGameweek && editableGameweek <= lateJoin,
		);
	}

	canParticipate(tournament: Tournament): boolean {
		const { registrationTime, status } = tournament;
		if (tournament.suspended || tournament.isDummy) return false;
		if (["admin", "affiliate"].includes(this.userRole)) return false;
		const isOpen =
			status === "waiting" && Boolean(registrationTime?.isAfter(this.dates()));
		if (!isOpen && !this.isLateEntry(tournament)) return false;
		const { maxFantasyTeams, maxFantasyTeamsPerUser } = tournament;
		const hasRoom = (count = 0, limit = 0) => !limit || count < limit;
		return (
			hasRoom(this.teamsIn(tournament).length, maxFantasyTeamsPerUser) &&
			hasRoom(tournament.fantasyTeamsCount, maxFantasyTeams)
		);
	}

	linkToTournament(
		tournament: Tournament,
		canEnter = this.canParticipate(tournament),
	): string {
		if (this.tab === "pickem") return this.link("pickem", { tournament });
		if (this.tab === "prediction")
			return canEnter
				? this.link("predictions", {
						season: tournament.seasons?.[0],
						tournament,
					})
				: this.link("predictions-dashboard", { tournament });
		if (canEnter) return this.link("participate", { tournament });
		const [fantasyTeam] = this.teamsIn(tournament);
		if (!fantasyTeam) return this.link("tournament", { tournament });
		const { currentGameweek, editableGameweek } = tournament;
		const round = editableGameweek ?? currentGameweek;
		return this.link("gameweek", { tournament, fantasyTeam, round });
	}
}

export default factory(TournamentList);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tournament-list": TournamentList;
	}
}
