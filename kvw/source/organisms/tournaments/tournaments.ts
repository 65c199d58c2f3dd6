import { withModule } from "../../atoms/module-loader/module-loader";
import { afterLayout } from "../../lib/after-layout";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { e } from "../../lib/e";
import type { Params } from "../../lib/model";
import { Season } from "../../models/season";
import { Tournament, type TournamentStatus } from "../../models/tournament";
import type { User } from "../../models/user";
import type { Feature, WhiteLabel } from "../../models/white-label";
import type { TournamentPreview } from "../../molecules/tournament-preview/tournament-preview";
import { SmallTask } from "../../services/loading/task";
import { loadViewer } from "../../services/loading/viewer";
import { modal } from "../../services/overlays/modal";
import screen from "../../services/page/screen";
import {
	inGoodTime,
	type Obstacle,
	obstacleOf,
} from "../../services/page/site";
import {
	type Translate,
	Translation,
	translate,
} from "../../services/texts/translation";
import { allLeagues } from "../../services/tournaments/all-leagues";
import { choiceOf, groupCount } from "../../services/tournaments/sport-groups";
import {
	dashboardLink,
	entryLink,
} from "../../services/tournaments/tournament-links";
import { nameOf } from "../../services/tournaments/tournament-statuses";
import { joinTour } from "../../services/walkthrough/in-widgets";
import "../../atoms/bubble/bubble";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../../atoms/loading/loading";
import "../../atoms/scroll/scroll";
import "../../atoms/tabs/tabs";
import "../../molecules/posters/posters";
import "../../molecules/seasons-pane/seasons-pane";
import "../../molecules/sport-selector/sport-selector";
import type { TournamentList } from "../tournament-list/tournament-list";
import "../tournament-list/tournament-list";
import template from "./template";

const loadPreview = () =>
	import("../../molecules/tournament-preview/tournament-preview");
const loadCard = () =>
	import("../../molecules/tournament-info-preview/tournament-info-preview");

/** The lobby's categories and what the server calls them. */
const categories: Record<string, string> = {
	adminCreated: "admin_created",
	userCreated: "user_created",
	draftAndGo: "draft_and_go",
	predictionGames: "prediction",
	pickemGames: "pickem",
};

const FIRST = "admin_created";
const GROUP = "winter_games";
const features: Feature[] = ["predictionGames", "pickemGames"];

type Counts = Record<string, number>;

/** What failed to load around the table is asked for again after so long, then after twice as long. */
const FIRST_PAUSE = 2000;
const LAST_PAUSE = 32_000;

/** From here on there is room for the side card. */
const wide = matchMedia("(min-width: 901px)");

/**
 * The lobby: what there is to enter in a sport, a category and a league, with the details of the
 * chosen tournament beside the list.
 *
 * @attr {String} sport
 * @attr {String} tab the category, as the server names it
 * @attr {Season} season id -1 stands for all leagues
 * @attr {String} tabs the categories offered, separated by commas, in place of the usual ones
 * @attr {String} tournament-select the group of statuses that the host shows
 * @fires stateChanged {select, tab, sport, season}
 */
@Component("kv")
@Template(template)
@Translation("tournaments")
@Attribute("sport", String)
@Attribute("tab", String)
@Attribute("season", Season)
@Attribute("tabs", String)
@Attribute("tournament-select", String)
export class Tournaments extends ComponentElement {
	declare t: Translate;
	declare sport: string | undefined;
	declare tab: string | undefined;
	declare season: Season | undefined;
	declare tabs: string | undefined;
	declare tournamentSelect: string | undefined;
	declare fires: {
		stateChanged: {
			select: string[] | undefined;
			tab: string | undefined;
			sport: string | undefined;
			season: Season | undefined;
		};
	};

	/** Who looks, and at whose site. */
	readonly who = new SmallTask(this, loadViewer, "whiteLabel");
	/** How many tournaments there are in each sport and category. */
	readonly counts = new SmallTask(
		this,
		(parameters: Params) => Tournament.load("@me", parameters),
		"tournamentSports",
		"tournamentTabs",
	);

	/** The leagues that the table's last answer offers. */
	seasons?: Season[];
	/** The tournament of the side card, and all of the table's page. */
	selectTournament?: Tournament;
	tournaments: Tournament[] = [];
	/** What was chosen in the status select. */
	statuses?: TournamentStatus[];
	selectStatus?: string[];
	filtersOpen = false;
	isCardHere = false;
	/** Why the side card's module could not be had. */
	cardObstacle?: Obstacle;

	/** Whether the leagues were asked for. */
	#hasLeagues = false;
	/** They could not be loaded. */
	#areLeaguesMissing = false;
	#again?: ReturnType<typeof setTimeout>;

	override attached() {
		this.#fillIn();
		this.listen(wide, "change", () => this.loadCard());
		this.whileAttached(() => clearTimeout(this.#again));
		// Without texts there is hardly anything to see.
		this.update(
			translate("currency.amount")
				.catch(console.warn)
				.then(() => ({})),
		);
		const around = this.#loadAround().then(() => this.#showTab(0));
		joinTour(this, Boolean(this.kvwConfig.walkthroughAutoStart) && around);
		this.#followLeague();
		this.loadCard();
	}

	get user(): User | undefined {
		return this.who.answer?.user;
	}

	get whiteLabel(): WhiteLabel | undefined {
		return this.who.answer?.whiteLabel;
	}

	get tournamentTabs(): Record<string, Counts> | undefined {
		return this.counts.answer?.tournamentTabs;
	}

	get tournamentSports(): Record<string, number | string> | undefined {
		return this.counts.answer?.tournamentSports;
	}

	/** Whether a part of what the lobby shows around the table could not be loaded. */
	get #isIncomplete(): boolean {
		return Boolean(this.counts.failure || this.who.failure);
	}

	/** Neither the list nor the other answer waits for one that is late, or fails with it. */
	async #loadAround(
		parameters: Params = {},
		pause = FIRST_PAUSE,
	): Promise<void> {
		clearTimeout(this.#again);
		await Promise.all([this.who.run(parameters), this.counts.run(parameters)]);
		if (!this.#isIncomplete || !this.isConnected || pause > LAST_PAUSE) return;
		const again = () => this.#loadAround({ $reload: true }, 2 * pause);
		clearTimeout(this.#again);
		this.#again = setTimeout(again, pause);
	}

	/** The table has loaded: what failed to load beside it may come now, too. */
	takeTable({ seasons, selectedItem }: TournamentList) {
		this.seasons = seasons;
		this.selectTournament = selectedItem;
		if (this.#isIncomplete) this.#loadAround({ $reload: true });
		if (this.#areLeaguesMissing) this.#followLeague({ $reload: true });
		this.render();
	}

	/** The host's echo of a choice keeps it; another status was chosen elsewhere, by going back, say. */
	tournamentSelectChange(status: string | null) {
		if (status === nameOf(this.selectStatus)) return;
		this.statuses = undefined;
		this.selectStatus = undefined;
	}

	seasonChange() {
		this.#followLeague();
	}

	/** An address may name a league of which nothing is known yet, not even its sport. */
	get #isLeagueUnknown(): boolean {
		const { season } = this;
		return Boolean(season && season.id > 0 && !season.sport);
	}

	/** The table can't ask for a league's games before its sport is known, or can't be found out. */
	get hasSport(): boolean {
		return this.#hasLeagues || !this.#isLeagueUnknown;
	}

	/** A league brings its sport along. */
	async #followLeague(parameters: { $reload?: boolean } = {}) {
		if (this.#isLeagueUnknown) {
			const leagues = Season.load("@me", parameters);
			const load = leagues.then(
				() => false,
				(error) => {
					console.warn(error);
					return true;
				},
			);
			await this.update(load.then(() => ({})));
			this.#areLeaguesMissing = await load;
			this.#hasLeagues = true;
			this.render();
		}
		const { sport } = this.season ?? {};
		if (sport) this.sport = choiceOf(sport);
	}

	override changed() {
		this.#fillIn();
		this.announce();
	}

	/** What the host doesn't say, at first or when it is led to another address. */
	#fillIn() {
		this.sport ??= "football";
		this.tab ??= FIRST;
		this.season ??= allLeagues;
	}

	announce() {
		const { season, selectStatus: select, sport, tab } = this;
		this.emit("stateChanged", { select, tab, sport, season });
	}

	// --- who looks ---------------------------------------------------------------------------

	get isAdmin(): boolean {
		return this.user?.role === "admin";
	}

	get isTester(): boolean {
		return this.user?.role === "tester";
	}

	get canJoin(): boolean {
		return this.isAdmin && this.selectTournament?.status === "waiting";
	}

	get canEdit(): boolean {
		const { status } = this.selectTournament ?? {};
		return this.isAdmin && Tournament.statuses.includes(status as never);
	}

	/** Whether other tournaments than open ones are shown. */
	get hasFiltered(): boolean {
		const { statuses } = this;
		return Boolean(
			statuses && (statuses.length > 1 || statuses[0] !== "waiting"),
		);
	}

	// --- categories --------------------------------------------------------------------------

	get tabChoices(): string[] {
		if (this.tabs) return this.tabs.split(",").map((tab) => tab.trim());
		return [
			"adminCreated",
			"userCreated",
			"draftAndGo",
			...features.filter((name) => this.whiteLabel?.isFeatureEnabled(name)),
		];
	}

	isTab(key: string): boolean {
		return categories[key] === (this.tab ?? FIRST);
	}

	/** The number of tournaments in a category of the present sport. */
	countOf(category = FIRST): number | undefined {
		const { sport = "football", tournamentTabs: counts } = this;
		if (!counts) return undefined;
		return sport === GROUP
			? groupCount(GROUP, (member) => counts[member]?.[category])
			: counts[sport]?.[category];
	}

	tabCount(key: string): number | undefined {
		return this.countOf(categories[key]);
	}

	get customTotalLeagues(): string {
		return String(this.countOf(this.tab) || "");
	}

	tabChange(_tab: string, before: string | null) {
		if (before) this.#showTab();
	}

	/** A phone's strip of categories is longer than the screen is wide. */
	#showTab(duration?: number) {
		if (!screen.isMobile) return;
		this.render(() => {
			const strip = this.shadowRoot?.querySelector("i-scroll");
			const tab = strip?.querySelector("kv-tab[active]");
			if (tab) afterLayout(tab, () => strip?.scrollToNode(tab, true, duration));
		});
	}

	setTab(key: string) {
		this.tab = categories[key] ?? FIRST;
		this.season = allLeagues;
		const table = this.shadowRoot?.querySelector("kv-tournament-list");
		if (table?.page) table.page = 0;
		this.announce();
	}

	setSport(sport: string) {
		this.sport = sport;
		const isOpen = !this.selectStatus || this.selectStatus.includes("open");
		const isPlayer = !this.isTester && !this.isAdmin;
		// An empty list is no welcome: the operator's own games are there in every sport.
		if (!this.countOf(this.tab) && isOpen && isPlayer && this.tournamentTabs)
			this.setTab("adminCreated");
		this.render();
	}

	filter({ selectStatus, statuses }: Partial<this>) {
		if (!statuses) return;
		this.statuses = statuses;
		this.selectStatus = selectStatus;
		this.announce();
		this.render();
	}

	// --- one tournament ----------------------------------------------------------------------

	/** The tournament whose seats are won in the one of the side card. */
	get satellite(): Tournament | undefined {
		const id = this.selectTournament?.details?.satellite_tournament;
		return id
			? this.tournaments.find((one) => String(one.id) === String(id))
			: undefined;
	}

	get hasCard(): boolean {
		return wide.matches;
	}

	/** Phones have no room for the side card, and do without its module. */
	async loadCard() {
		this.cardObstacle = undefined;
		this.render();
		if (!this.hasCard || this.isCardHere) return;
		try {
			await inGoodTime(loadCard);
			this.isCardHere = true;
		} catch (error) {
			console.warn(error);
			this.cardObstacle = await obstacleOf(error);
		}
		this.render();
	}

	editLink(tournament: Tournament): string {
		return this.link("edit-tournament", { tournament });
	}

	preview(tournament: Tournament, tournaments: Tournament[] = []) {
		const content = e("kv-tournament-preview", {
			tournament,
			tournaments,
		}) as TournamentPreview;
		const dialog = modal(withModule(content, loadPreview), {
			label: tournament.name,
		});
		const leave = (
			event: keyof TournamentPreview["fires"],
			address: (one: Tournament) => string,
		) =>
			content.addEventListener(event, () => {
				dialog.close();
				this.kvwConfig.navigate(address(content.tournament ?? tournament));
			});
		leave("participate:tournament", (one) => entryLink(one));
		leave("show:tournament", (one) => dashboardLink(one));
		leave("edit:tournament", (one) => this.editLink(one));
	}
}

export default factory(Tournaments);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tournaments": Tournaments;
	}
}
