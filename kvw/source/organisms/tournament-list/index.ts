import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { FantasyTeam } from "../../models/fantasy-team";
import { MatchCollection } from "../../models/match-collection";
import { Season } from "../../models/season";
import { Tournament, type TournamentStatus } from "../../models/tournament";
import type { TournamentTicket } from "../../models/tournament-ticket";
import { User } from "../../models/user";
import screen from "../../services/screen";
import {
	nameOf,
	statuses,
	statusesOf,
} from "../../services/tournament-statuses";
import { type Translate, Translation } from "../../services/translation";
import "../../atoms/button";
import "../../atoms/chip";
import "../../atoms/count-down";
import "../../atoms/icons";
import "../../atoms/pagination";
import "../../atoms/ribbon";
import "../../atoms/scroll-button";
import "../../atoms/table";
import "../../atoms/toggle";
import "../../molecules/tournament-duration";
import "../../molecules/tournament-filter-statuses";
import "../../molecules/tournament-labels";
import template from "./template";

declare module "../../services/config" {
	interface Configuration {
		/** Phones swipe through the tournaments instead of scrolling down. */
		tournamentListHorizontal?: Flag;
	}
}

/** One page of the lobby, ready to be shown. */
interface Loaded {
	official: Tournament[][];
	selected: (Tournament | undefined)[];
	tournaments: Tournament[];
	fantasyTeams: FantasyTeam[];
	tournamentTickets: TournamentTicket[];
	seasons: Season[];
	total: number;
}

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

	/** The page as it was loaded last; none before the first answer. */
	official?: Tournament[][];
	selected: (Tournament | undefined)[] = [];
	tournaments: Tournament[] = [];
	fantasyTeams: FantasyTeam[] = [];
	tournamentTickets: TournamentTicket[] = [];
	seasons?: Season[];
	total = 0;

	selectedItem?: Tournament;
	/** The groups chosen in the status select, and the statuses behind them. */
	selectStatus?: string[];
	selectedStatuses?: TournamentStatus[];
	showFull?: boolean;
	hasFailed = false;
	perPage = 30;
	/** The slide that a phone shows in swipe mode. */
	slide = 0;

	#loads = 0;
	#stopObserving?: () => void;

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

	get userRole(): string {
		return User.current?.role ?? "user";
	}

	override attached() {
		this.perPage = this.horizontalMode ? 15 : 30;
		this.page ??= 0;
		this.#stopObserving = screen.observe(() => this.render());
		// The rows depend on who looks at them, but don't wait for the answer.
		User.load("@me").then(() => this.render(), console.error);
		this.load();
	}

	override detached() {
		this.#stopObserving?.();
	}

	/** The page's echo of a choice keeps it; another status was chosen elsewhere, by going back, say. */
	statusChange(status: string | null) {
		if (!this.selectStatus || status === nameOf(this.selectStatus)) return;
		this.selectStatus = undefined;
		this.selectedStatuses = undefined;
		this.page = 0;
	}

	override changed(changes: Map<string, unknown>) {
		const isOtherList = ["season", "sport", "tab"].some((name) =>
			changes.has(name),
		);
		const isOtherStatus = changes.has("status") && !this.selectStatus;
		if (isOtherList || isOtherStatus) this.page = 0;
		this.load();
	}

	async load() {
		if (!this.sport && this.tab === "admin_created") return;
		const load = ++this.#loads;
		const loaded = this.#request();
		loaded.then(
			() => this.#setFailed(load, false),
			() => this.#setFailed(load, true),
		);
		await this.update(loaded);
		if (load !== this.#loads || this.hasFailed) return;
		this.slide = 0;
		this.selectTournament(this.selected[0]);
	}

	#setFailed(load: number, hasFailed: boolean) {
		if (load !== this.#loads || hasFailed === this.hasFailed) return;
		this.hasFailed = hasFailed;
		this.render();
	}

	async #request(): Promise<Loaded> {
		const { page, perPage, season, sport, tab } = this;
		const query = {
			sport,
			season_id: season && season.id > 0 ? season.id : undefined,
			tab,
			statuses: this.statuses,
			page,
			per_page: perPage,
		};
		const isGrouped = tab === "admin_created";
		const answer = isGrouped
			? await MatchCollection.load(query)
			: await Tournament.load({
					...query,
					show_full: this.showFull,
					...(this.isSorted && { order: "sortable_time", descending: true }),
				});
		const { tournaments = [] } = answer;
		const official = isGrouped
			? (answer.official ?? []).map((ids) =>
					Tournament.instance(ids).sort(byPrice),
				)
			: tournaments.filter(({ id }) => id > 0).map((one) => [one]);
		return {
			official,
			selected: official.map(firstChoice),
			tournaments,
			fantasyTeams: answer.fantasyTeams ?? [],
			tournamentTickets: answer.tournamentTickets ?? [],
			seasons: answer.seasons ?? [],
			total: Number(answer.total ?? 0),
		};
	}

	get isSorted(): boolean {
		return (
			this.tab === "draft_and_go" && !this.selectedStatuses?.includes("closed")
		);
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

	hasTicket(tournament: Tournament): boolean {
		return this.tournamentTickets.some((ticket) =>
			ticket.isValidFor(tournament),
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

	linkToTournament(tournament: Tournament): string {
		const canEnter = this.canParticipate(tournament);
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
