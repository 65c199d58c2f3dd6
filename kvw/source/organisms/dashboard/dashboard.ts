import { Attribute, Component, factory, Template } from "../../lib/component";
import type { Changes } from "../../lib/frame";
import { idle } from "../../lib/idle";
import type { Answer } from "../../lib/model";
import { FantasyTeam } from "../../models/fantasy-team";
import { Gameweek } from "../../models/gameweek";
import type { RealMatchEvent } from "../../models/real-match-event";
import { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import emitter from "../../services/emitter";
import { soon } from "../../services/live/soon";
import loadTeam, { invalidate } from "../../services/load-team";
import { SmallTask } from "../../services/loading/task";
import { loadViewer } from "../../services/loading/viewer";
import { signedIn } from "../../services/network/login-token";
import { serverNow } from "../../services/network/server-time";
import notify, { notifyFailure } from "../../services/overlays/notify";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/accordion/accordion";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import "../../atoms/loading/loading";
import "../../atoms/scroll/scroll";
import "../../molecules/dashboard-prize-distribution/dashboard-prize-distribution";
import "../../molecules/dashboard-team-info/dashboard-team-info";
import "../../molecules/dashboard-tournament-info/dashboard-tournament-info";
import "../../molecules/field/field";
import "../../molecules/fixtures/fixtures";
import "../../molecules/gameweeks/gameweeks";
import "../../molecules/participants/participants";
import "../../molecules/player-score-bubble/player-score-bubble";
import "../../molecules/player-status-info/player-status-info";
import "../../molecules/prizes/prizes";
import "../../molecules/score-summary/score-summary";
import "../../molecules/team-gameweek-switcher/team-gameweek-switcher";
import type { LiveNews } from "../live-news/live-news";
import "../live-news/live-news";
import "../tournament-selector/tournament-selector";
import { type IsOvertaken, Turns } from "../../services/loading/turns";
import {
	type Choice,
	changedChoice,
	choiceOf,
	firstEntry,
	isSame,
} from "./choice";
import { type Ending, follow } from "./entry-load";
import { nothing, type Shown, shownAfter, shownBy } from "./shown";
import { ShownEntry } from "./shown-entry";
import { SidePanel } from "./side-panel";
import template from "./template";

/** What lies below the page or is folded up: all else comes first. */
const loadRest = () =>
	Promise.all([
		import("../../molecules/transfers/transfers"),
		import("../chat/chat"),
	]);

/** Seconds between two refreshes by hand. */
const LOCK = 3;

/** Milliseconds that the field takes to leave and to come back. */
const SLIDE = 700;

const TOAST = 5000;

/** Browsers count no further than some weeks. */
const LONGEST = 24 * 60 * 60 * 1000;

/** Milliseconds that the team waits for what stands around it, so that nothing moves. */
const PATIENCE = 500;

interface Wish extends Choice {
	/** Whether the server is to be asked, whatever is known. */
	isFresh: boolean;
}

/**
 * An entry in its tournament, in one round: the team on its field, its points and rank, the other
 * entries, the matches and the prizes, all kept live. What the host leaves open, it chooses by itself.
 *
 * The attributes `team`, `tournament` and `round` tell what is shown; a host sets them to have it show
 * something else. Where several things are wanted in a row, the last one is shown.
 *
 * Custom properties: `--dashboard-share-button` and `--dashboard-prizes-display` (`none` hides the way
 * to share, or the list of fixed prizes). Where there is little room, `minmax(0, 1fr)` for
 * `--dashboard-columns` and `auto` for `--dashboard-facts-area` put the facts below the field.
 *
 * @attr {FantasyTeam} team
 * @attr {Tournament} tournament
 * @attr {Gameweek} gameweek the entry's round; the dashboard sets it
 * @attr {Number} round
 * @attr {String} sport whose entries are listed, "football" when absent
 * @attr {String} financial the currency's sign; without it there are no cash prizes
 * @attr {String} auth the id of the signed-in user
 * @attr {Boolean} switcher the host switches between tournaments itself
 * @attr {Boolean} persistent-tournaments all of the user's tournaments, not only the recent ones
 * @attr {Boolean} no-tournaments the user has no entry
 * @attr {Boolean} hide-fixtures
 * @attr {Boolean} show-real-name adds the users' names to the standings
 * @attr {Boolean} gw-as-date the rounds are days of the year
 * @fires loaded:fantasy-team {sport, tournament, team, token, round} an entry has come
 * @fires loaded:tournament {sport, tournament, round} a tournament shows in which the user has no entry
 * @fires shareTournament {header, tournament, url} the user wants to invite others
 * @slot above-tournament-selector
 * @slot tournament-selector in the strip of tournaments
 * @slot gameweeks in place of the strip of rounds
 * @slot sidebar-top
 * @slot sidebar below the matches
 */
@Component("kv")
@Template(template)
@Translation("dashboard")
@Attribute("team", FantasyTeam)
@Attribute("tournament", Tournament)
@Attribute("gameweek", Gameweek)
@Attribute("round", Number)
@Attribute("sport", String)
@Attribute("financial", String)
@Attribute("auth", String)
@Attribute("switcher", Boolean)
@Attribute("persistent-tournaments", Boolean)
@Attribute("no-tournaments", Boolean)
@Attribute("hide-fixtures", Boolean)
@Attribute("show-real-name", Boolean)
@Attribute("gw-as-date", Boolean)
export class Dashboard extends ShownEntry {
	declare t: Translate;
	declare team: FantasyTeam | undefined;
	declare tournament: Tournament | undefined;
	declare gameweek: Gameweek | undefined;
	declare round: number | undefined;
	declare sport: string | undefined;
	declare financial: string | undefined;
	declare auth: string | undefined;
	declare switcher: boolean;
	declare persistentTournaments: boolean;
	declare noTournaments: boolean;
	declare hideFixtures: boolean;
	declare showRealName: boolean;
	declare gwAsDate: boolean;
	declare fires: {
		"loaded:fantasy-team": Pick<
			Shown,
			"team" | "token" | "round" | "tournament"
		> & { sport: string | undefined };
		"loaded:tournament": Pick<Shown, "round" | "tournament"> & {
			sport: string | undefined;
		};
		shareTournament: {
			header: string;
			tournament: Tournament | undefined;
			url: string;
		};
	};

	/** Whether the first load is over. */
	loaded = false;
	/** Why nothing shows of the entry that is wanted. */
	failure?: unknown;
	/** Who looks: without him there is nothing to edit. */
	readonly who = new SmallTask(this, loadViewer, "user").take(({ user }) => {
		this.user = user;
		this.affiliateToken();
	});
	/** The user's, in the order of the strip. */
	tournaments: readonly Tournament[] = [];
	/** Whether the strip of tournaments is there. */
	hasStrip = false;
	/** Something that the team can do without takes its time: it shows all the same. */
	isLate = false;
	/** What has happened to the entry's players. */
	matchEvents: readonly RealMatchEvent[] = [];
	/** Their load, in the list of them, and why it failed when it was last looked at. */
	news?: LiveNews["news"];
	#newsFailure?: object | undefined;
	/** Seconds until the user may refresh again. */
	refreshTimer = 0;
	/** Whether matches and standings lie over the page, on narrow screens. */
	showGW = false;
	readonly side = new SidePanel(this);
	/** How the field makes way for that of another tournament. */
	wrapperState: "" | "slide-in-out" | "slide-out-in" = "";

	readonly #turns = new Turns<Wish>((wish, isOvertaken) =>
		this.#follow(wish, isOvertaken),
	);
	/** What the attributes said when they were last looked at. */
	#seen: Choice = {};
	#isHere = false;
	#patience?: ReturnType<typeof setTimeout>;
	#lock?: ReturnType<typeof setTimeout>;
	#slide?: ReturnType<typeof setTimeout>;
	#nextRound?: ReturnType<typeof setTimeout>;

	override attached() {
		this.#isHere = true;
		this.side.attached();
		this.#seen = choiceOf(this);
		const { round, team, tournament } = this.#seen;
		if (tournament) this.sport = tournament.sport;
		// What other screens have loaded is old by now.
		invalidate();
		this.#ask(this.#seen, true);
		this.#loadUser();
		idle().then(loadRest).catch(console.warn);
		if (team && tournament && round) this.#countDown(LOCK);
		const again = soon(this, () => this.#loadAgain());
		this.listen(emitter, "socket:reload", again).whileAttached(() =>
			this.#leave(),
		);
	}

	/** The next visit may be to another entry, or somebody else's. */
	#leave() {
		this.#isHere = false;
		for (const timer of [
			this.#patience,
			this.#lock,
			this.#slide,
			this.#nextRound,
		])
			clearTimeout(timer);
		this.shown = nothing;
		this.failure = undefined;
		this.loaded = false;
		this.hasStrip = false;
		this.isLate = false;
		this.refreshTimer = 0;
		this.wrapperState = "";
		this.noTournaments = false;
		this.user = undefined;
		this.render();
	}

	// --- choosing ----------------------------------------------------------------------------

	override changed(changes: Changes) {
		if (!this.#isHere) return;
		const before = this.#seen;
		const now = choiceOf(this);
		this.#seen = now;
		if (changes.has("auth")) this.#loadUser();
		if (!isSame(before, now)) this.load(changedChoice(before, now));
		else if (changes.has("auth")) this.load();
	}

	/** Loads all that a visit begins with, after none of it could be had. */
	begin() {
		this.#loadUser();
		this.load();
	}

	/**
	 * Shows an entry: the user's own where none is named, and without a tournament the one to begin with.
	 * Settles when everything that was asked for has been loaded.
	 */
	load(source: Choice = this): Promise<void> {
		const choice = choiceOf(source);
		// Which entry is in play changes from day to day.
		return this.#ask(choice, !choice.team && !choice.tournament);
	}

	#ask(choice: Choice, isFresh: boolean): Promise<void> {
		return this.#turns.ask({ ...choice, isFresh });
	}

	selectTournament({ round, team, tournament }: Choice) {
		const isShown = tournament === this.shown.tournament;
		this.load({ team, tournament, round: isShown ? this.shown.round : round });
	}

	selectRound(round: number) {
		const { shown } = this;
		if (shown.team) this.load({ ...shown, round });
		else this.#show({ ...shown, round });
	}

	/** The user has chosen an entry in the standings, which may lie over its field. */
	setTeam(team: FantasyTeam, positionView = false) {
		// This brings the page back to where it was, and only then can it move on.
		this.side.cover(false);
		if (positionView)
			this.shadowRoot?.querySelector(".field")?.scrollIntoView();
		this.load({ ...this.shown, team });
	}

	// --- loading -----------------------------------------------------------------------------

	async #follow(wish: Wish, isOvertaken: IsOvertaken): Promise<void> {
		// The host may have something new to say, too, which the next frame asks for.
		const isLate = () =>
			isOvertaken() || !this.#isHere || !isSame(choiceOf(this), this.#seen);
		const choice =
			wish.team || wish.tournament ? wish : await this.#chooseEntry(isLate);
		if (!choice || isLate()) return;
		this.#animate(choice.tournament);
		const ending = await follow(choice, {
			isFresh: wish.isFresh,
			isOvertaken: isLate,
			take: (answer) => this.#take(answer, wish.isFresh),
		});
		if (ending.state !== "overtaken") this.#end(ending, choice);
	}

	async #chooseEntry(isLate: IsOvertaken): Promise<Choice | undefined> {
		try {
			const first = signedIn() ? await firstEntry(this.sport) : undefined;
			if (first || isLate()) return first;
			this.noTournaments = true;
		} catch (error) {
			if (!isLate()) this.#end({ state: "failed", error }, {});
		}
		return undefined;
	}

	#take(answer: Answer, isFresh: boolean) {
		const shown = shownBy(answer);
		const { gameweek, round, team, token, tournament } = shown;
		// Players show what they cost, without the tax on a sale.
		if (gameweek) gameweek.initialPrices = {};
		this.#show(shown);
		const { sport } = this;
		this.emit("loaded:fantasy-team", { sport, tournament, team, token, round });
		this.#loadAround(shown, isFresh);
	}

	#end(ending: Ending, choice: Choice) {
		const before = this.shown;
		const isNamed = isSame(choice, this.#seen);
		this.#show(shownAfter(ending, choice, before, { isNamed }));
		const { round, tournament } = this.shown;
		const isSameAsBefore = this.shown === before;
		if (ending.state === "failed") {
			if (!isSameAsBefore) this.failure = ending.error;
			notifyFailure(ending.error, TOAST);
		} else if (ending.state === "refused") {
			// Otherwise the field says so.
			if (ending.isHidden && isSameAsBefore)
				notify(this.t("@field.no_peeking.body_multi"), { timeout: TOAST });
		} else if (ending.state !== "shown") {
			const { sport } = this;
			const { team, token } = this.shown;
			const told = { sport, tournament, round };
			if (team) this.emit("loaded:fantasy-team", { ...told, team, token });
			else this.emit("loaded:tournament", told);
			this.affiliateToken();
		} else if (ending.state === "shown") {
			this.affiliateToken();
		}
	}

	#show(shown: Shown) {
		const { gameweek, round, team, tournament } = shown;
		if (gameweek !== this.shown.gameweek) this.matchEvents = [];
		this.shown = shown;
		this.failure = undefined;
		Object.assign(this, { gameweek, round, team, tournament });
		this.#seen = choiceOf(this);
		this.sport ??= tournament?.sport;
		this.noTournaments = false;
		if (!this.loaded)
			this.#patience = setTimeout(() => {
				this.isLate = true;
				this.render();
			}, PATIENCE);
		this.loaded = true;
		this.render(() => this.#resetChoices());
		this.#awaitRound();
	}

	/** Once a round begins, the team is no longer edited for it, but for the one after. */
	#awaitRound() {
		clearTimeout(this.#nextRound);
		const { editableGameweek, matchCollection } = this.shown.tournament ?? {};
		const start = matchCollection?.startTimes?.[editableGameweek ?? 0];
		if (!start) return;
		const left = Math.max(0, start.valueOf() - serverNow()) + 1000;
		this.#nextRound = setTimeout(
			() => {
				this.render();
				this.#awaitRound();
			},
			Math.min(left, LONGEST),
		);
	}

	/** Strips and standings go ahead of the answer, and have to come back when it is another one. */
	#resetChoices() {
		const { round, team, tournament } = this.shown;
		const reset = (selector: string, values: object) => {
			const element = this.shadowRoot?.querySelector(selector);
			if (element) Object.assign(element, values);
		};
		reset("kv-tournament-selector", { tournament });
		reset("kv-gameweeks", { gameweek: round });
		reset("kv-team-gameweek-switcher", { round });
		reset("kv-participants", { team });
	}

	/** What else the screen wants to know. It does without what can't be had. */
	async #loadAround({ round, tournament }: Shown, $reload: boolean) {
		Season.load("@me").catch(console.warn);
		Tournament.load("@me").catch(console.warn);
		if (!signedIn()) return;
		tournament?.load("@me", { round, $reload }).catch(console.warn);
		const recent = !this.persistentTournaments;
		const own = FantasyTeam.load("@me", { recent, $reload });
		const answer = await this.latest("tournaments", own).catch(console.warn);
		if (answer) this.tournaments = answer.tournaments ?? [];
	}

	#loadUser() {
		this.user = undefined;
		if (!signedIn()) return;
		this.loadCountPredictions();
		this.who.run();
	}

	async loadCountPredictions() {
		const { tournaments = [] } = await FantasyTeam.load("@me", {
			recent: true,
			tournamentType: "prediction",
		}).catch(() => ({ tournaments: [] }));
		this.countPredictionTournament = tournaments.length;
		this.render();
	}

	// --- refreshing --------------------------------------------------------------------------

	async refreshData() {
		const { round, team, tournament } = this.shown;
		if (!team || !tournament || !round) return;
		this.#countDown(LOCK);
		const tell = (failure: unknown) => notifyFailure(failure, TOAST);
		if (!(await this.#loadAgain(tell))) return;
		this.renderWidgets();
		const root = this.shadowRoot;
		root?.querySelector("kv-score-summary")?.render();
		root?.querySelector("kv-fixtures")?.loadAgain();
		root?.querySelector("kv-participants")?.loadTournament(true);
	}

	#countDown(seconds: number) {
		clearTimeout(this.#lock);
		this.refreshTimer = seconds;
		this.render();
		if (seconds > 0)
			this.#lock = setTimeout(() => this.#countDown(seconds - 1), 1000);
	}

	/** Asks the server how the entry stands; without an answer everything stays as it is. */
	async #loadAgain(
		tell: (failure: unknown) => void = console.warn,
	): Promise<boolean> {
		const { shown } = this;
		const { round, team, tournament } = shown;
		try {
			const [answer] = await Promise.all([
				team &&
					this.hasLineUp &&
					loadTeam({ team, tournament, round, reload: true }),
				tournament?.load({ round, $reload: true }),
			]);
			if (this.shown !== shown) return false;
			if (answer) this.#show(shownBy(answer));
			this.affiliateToken();
			return true;
		} catch (error) {
			tell(error);
			return false;
		}
	}

	renderWidgets() {
		if (!this.shown.gameweek) return;
		this.render(() => {
			const field = this.shadowRoot?.querySelector("kv-field");
			field?.render(() => {
				for (const player of field.shadowRoot?.querySelectorAll("kv-player") ??
					[])
					player.render();
			});
		});
	}

	// --- sharing -----------------------------------------------------------------------------

	/** Affiliates invite people to their own tournaments with a token. */
	async affiliateToken() {
		const { user } = this;
		const { token, tournament } = this.shown;
		const isOwner = user !== undefined && tournament?.userId === user.id;
		if (token || !isOwner || user.role !== "affiliate") return;
		const answer = await tournament.load("token").catch(console.warn);
		if (!answer || this.shown.tournament !== tournament) return;
		this.shown = { ...this.shown, token: answer.token };
		this.render();
	}

	share(tournament = this.shown.tournament) {
		// Who has made a private tournament needs no entry to invite others.
		const token = this.shown.token || tournament?.token;
		const url = token
			? this.link("challenge", { token })
			: `/enter/${tournament}`;
		const header = this.t("share_tournament");
		this.emit("shareTournament", { header, tournament, url });
	}

	// --- screen ------------------------------------------------------------------------------

	/** Lets the field leave to the side that the new tournament's card isn't on. */
	#animate(next: Tournament | undefined) {
		const { tournament } = this.shown;
		if (!tournament || next === tournament) return;
		const place = (one?: Tournament) =>
			one ? this.tournaments.indexOf(one) : -1;
		const isLater = place(next) > place(tournament);
		this.wrapperState = isLater ? "slide-in-out" : "slide-out-in";
		clearTimeout(this.#slide);
		this.#slide = setTimeout(() => {
			this.wrapperState = "";
			this.render();
		}, SLIDE);
		this.render();
	}

	toggleGW() {
		this.side.toggle();
	}

	takeEvents(events: readonly RealMatchEvent[], news?: LiveNews["news"]) {
		const count = this.matchEvents.length;
		const failure = this.#newsFailure;
		this.news = news;
		this.#newsFailure = news?.failure;
		if (events.length > 0) this.matchEvents = events;
		// Each live message brings them, whatever it is about.
		const isSame = count === this.matchEvents.length;
		if (!isSame || failure !== this.#newsFailure) this.render();
	}

	editTeam() {
		const { team, tournament } = this.shown;
		this.goto(this.link("edit-team", { tournament, team }));
	}

	goto(url: string) {
		this.kvwConfig.navigate(url);
	}
}

export default factory(Dashboard);

declare global {
	interface HTMLElementTagNameMap {
		"kv-dashboard": Dashboard;
	}
	interface AnswerValues {
		/** The invitation to a private tournament, for its creator. */
		token: string;
	}
}
