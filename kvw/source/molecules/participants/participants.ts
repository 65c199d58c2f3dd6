import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { mixin } from "../../lib/mixin";
import type { Answer, Params } from "../../lib/model";
import { remove } from "../../lib/util";
import { FantasyPlayerCollection } from "../../models/fantasy-player-collection";
import { FantasyTeam } from "../../models/fantasy-team";
import type { Gameweek } from "../../models/gameweek";
import { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import { fantasyRoom } from "../../services/live/fantasy-listener";
import { soon } from "../../services/live/soon";
import webSocket from "../../services/live/web-socket";
import { lastingPage, loadAfresh } from "../../services/loading/lists";
import { SmallTask } from "../../services/loading/task";
import { complete } from "../../services/network/request";
import Shortcut from "../../services/overlays/shortcut";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import "../../atoms/form-control/form-control";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import "../../atoms/pagination/pagination";
import "../../atoms/tabs/tabs";
import {
	type Column,
	columnsOf,
	endOf,
	entryOf,
	hasMoved,
	type Order,
	placeOf,
	type Row,
	ranked,
} from "./columns";
import template from "./template";

export interface Qualifier {
	user?: { name?: string };
}

interface EntryMessage {
	fantasyTeam?: FantasyTeam;
	tournament?: Tournament;
}

/** Until the user is done typing or paging. */
const PAUSE = 300;

/**
 * The standings of a tournament, kept live: a page of all entries with a search field, above them the
 * user's own where a round is given, or the qualifiers of a qualifier tournament.
 *
 * Custom properties: `--heading-display` (`none` hides the heading above the own entries),
 * `--participants-figure-top` (where the decisive figure stands in a narrow row) and, for the columns,
 * `--participants-column-display-` followed by `finished`, `active`, `remaining`, `gw-points`,
 * `total-points`, `player-points`, `penalty` (`none` hides one), `group-score`, `playoff-score` or
 * `question-score` (`block` shows one).
 *
 * @attr {Tournament} tournament
 * @attr {FantasyTeam} team the selected entry
 * @attr {Number} gameweek the round shown, with the user's own entries in it
 * @attr {String} search a part of a name
 * @attr {Number} page from 0
 * @attr {Boolean} show-real-name adds the user's name to that of the entry
 * @attr {FantasyPlayerCollection} collection loads again when it changes
 * @fires select:team the user chose an entry (`team`)
 * @fires load when a page of entries has arrived
 */
@Component("kv")
@Template(template)
@Translation("participants")
@Shortcut("j", "Go to next team", "next")
@Shortcut("k", "Go to previous team", "previous")
@Attribute("tournament", Tournament)
@Attribute("team", FantasyTeam)
@Attribute("gameweek", Number)
@Attribute("search", String)
@Attribute("page", Number)
@Attribute("show-real-name", Boolean)
@Attribute("collection", FantasyPlayerCollection)
@mixin(fantasyRoom)
export class Participants extends ComponentElement {
	declare tournament: Tournament | undefined;
	declare team: FantasyTeam | undefined;
	declare gameweek: number | undefined;
	declare search: string | undefined;
	declare page: number | undefined;
	declare showRealName: boolean;
	declare collection: FantasyPlayerCollection | undefined;
	declare t: Translate;
	declare fires: { "select:team": { team: FantasyTeam } };

	readonly perPage = 20;
	order: Order = "score";

	// What the last answers brought.
	gameweeks?: Gameweek[] | undefined;
	fantasyTeams?: FantasyTeam[] | undefined;
	total?: number | undefined;
	qualifiers: Qualifier[] = [];
	user?: User | undefined;
	hasFailed = false;

	/** The user's own entries, which stand on their own above the page. */
	readonly own = new SmallTask(
		this,
		(tournament: Tournament, action: string, query: Params) =>
			tournament.load(action, query),
		"fantasyTeams",
	).take(({ fantasyTeams, gameweeks = [] }) => {
		// A pick'em ticket has no rounds of its own.
		const hasRounds = this.gameweek && this.tournament?.type !== "pickem";
		this.myTeams = hasRounds ? gameweeks : fantasyTeams;
	});
	myTeams: Row[] = [];

	/** Whether the list follows who enters and leaves: until the user has chosen a row. Scores it always follows. */
	private isLive = true;
	private timer?: ReturnType<typeof setTimeout>;
	/** How the page stood in the last answer. Where several share a place, it may run on from page to page. */
	#answered = { places: "", end: "" };
	/** How many live changes of scores have come. */
	#newsCount = 0;
	/** Who has entered while the list was open: most of them stand on its last page. */
	readonly #entered = new WeakSet<FantasyTeam>();
	#refresh = () => {};

	/** The page's entries as they came, each in the round shown; of a coming round only some may be known. */
	get #received(): Row[] {
		const { fantasyTeams = [], gameweeks = [] } = this;
		if (fantasyTeams.length === 0) return gameweeks;
		const rounds = new Map(gameweeks.map((row) => [row.fantasyTeam, row]));
		return fantasyTeams.map((team) => rounds.get(team) ?? team);
	}

	/** The page's entries by their places, which change live. */
	get teams(): Row[] {
		const rows = this.#received;
		const hasChanged = this.#placesOf(rows) !== this.#answered.places;
		return ranked(rows, this.order, { hasChanged });
	}

	#placesOf(rows: readonly Row[]): string {
		return rows.map((row) => placeOf(row, this.order)).join();
	}

	override get shownRecords() {
		// Asked with every change of any record: their order doesn't matter here.
		const rows = [...this.#received, ...this.myTeams];
		return [...super.shownRecords, ...rows, ...rows.map(entryOf)];
	}

	get isLoading(): boolean {
		return !this.gameweeks && !this.fantasyTeams && !this.hasFailed;
	}

	get columns(): Column[] {
		return columnsOf(this.tournament);
	}

	get tabs(): Order[] {
		const { isComposite, stages, type } = this.tournament ?? {};
		if (!isComposite || type === "prediction") return [];
		return ["score", stages ? "stage_score" : "round_score"];
	}

	/** Whether a place is paid. */
	isWinner(rank?: number | null): boolean {
		return Boolean(rank && this.tournament?.prizeDistribution?.[rank - 1]);
	}

	override attached() {
		this.order = "score";
		this.isLive = true;
		if (this.tournament) this.page = 0;
		loadAfresh(this, () => this.isLive && this.loadTournament(true));
		this.#refresh = soon(this, () => this.loadTournament(true));
		const follow = (news: Answer) => {
			this.#newsCount++;
			if (this.#lacksSomebody || this.#isJoined(news)) this.#refresh();
		};
		this.listen(webSocket, "fantasy:live", follow)
			.listen(webSocket, "fantasy:participate", this.enter)
			.listen(webSocket, "fantasy:disqualified", this.leave)
			.whileAttached(() => clearTimeout(this.timer));
	}

	tournamentChange() {
		this.page = 0;
		// The next one may have neither rounds nor stages.
		this.order = "score";
		// What is still on its way belongs to the other tournament.
		this.latest("entries");
		this.own.clear();
		this.myTeams = [];
		this.gameweeks = undefined;
		this.fantasyTeams = undefined;
		this.total = undefined;
		this.qualifiers = [];
		this.hasFailed = false;
	}

	searchChange() {
		this.page = 0;
	}

	override changed() {
		clearTimeout(this.timer);
		this.timer = setTimeout(() => this.loadTournament(), PAUSE);
	}

	// --- loading -----------------------------------------------------------------------------

	/** Loads the entries; with `$reload` never from what was loaded before. */
	async loadTournament($reload = false): Promise<void> {
		const { order, search, tournament } = this;
		if (!tournament || tournament.id < 0) return;
		if (this.hasFailed) {
			this.hasFailed = false;
			this.render();
		}
		this.loadOwn(tournament, $reload);
		const newsCount = this.#newsCount;
		const query = {
			limit: this.perPage,
			// Keyboards put a blank behind the word that they suggest.
			search: search?.trim() || undefined,
			round: this.gameweek ?? tournament.currentGameweek,
			order: order === "score" ? undefined : order,
			$reload,
		};
		const entries = lastingPage(this, async (page) => {
			const part = { ...query, page: page || undefined };
			const answer = await (tournament.type === "prediction"
				? tournament.load("predictions", part)
				: tournament.load(part));
			return complete(answer, "fantasyTeams");
		});
		await this.update([
			// Without the user nothing is missing but the mark on his entries.
			User.load("@me").catch(console.warn),
			this.latest("entries", entries).then(
				(answer) =>
					answer && {
						gameweeks: [],
						...answer,
						hasFailed: false,
					},
				() => ({ hasFailed: true }),
			),
		]);
		const rows = this.#received;
		// With news since it was asked for, its order isn't that of the places which the rows have by now.
		const isOvertaken = newsCount !== this.#newsCount;
		this.#answered = {
			places: isOvertaken ? "" : this.#placesOf(rows),
			end: endOf(rows, this.order),
		};
	}

	private loadOwn(tournament: Tournament, $reload: boolean) {
		const { gameweek: round, order, team } = this;
		if (round) this.own.run(tournament, "@me", { round, order, $reload });
		else if (tournament.type === "prediction" && team)
			this.own.run(tournament, "predictions", { "@me": true, order, $reload });
	}

	setOrder(order: Order) {
		this.order = order;
		this.page = 0;
		this.render();
		this.loadTournament();
	}

	// --- live changes ------------------------------------------------------------------------

	/** Whether scores have brought somebody onto this page who isn't shown. A search has places of its own. */
	get #lacksSomebody(): boolean {
		const { order, page = 0, perPage, search, teams, total = 0 } = this;
		if (search || this.#placesOf(this.#received) === this.#answered.places)
			return false;
		const before = page * perPage;
		const places = teams.flatMap((row) => placeOf(row, order) ?? []);
		const isLast = before + teams.length >= total;
		return (
			hasMoved(places, before) ||
			(!isLast && endOf(teams, order) !== this.#answered.end)
		);
	}

	/** Whether news name somebody who shares the page's last place, and stands there before others. */
	#isJoined({ fantasyTeams = [], gameweeks = [] }: Answer): boolean {
		const { order, search, teams } = this;
		const last = teams.at(-1);
		const place = last && placeOf(last, order);
		if (search || !place) return false;
		const shown = new Set(teams.map(entryOf));
		return [...fantasyTeams, ...gameweeks].some((row) => {
			const entry = entryOf(row);
			if (!entry || shown.has(entry) || placeOf(row, order) !== place)
				return false;
			return ranked([last, row], order, { hasChanged: true })[0] === row;
		});
	}

	/** Whoever enters stands at the end of the list, which only its last page shows. */
	private readonly enter = ({ fantasyTeam, tournament }: EntryMessage) => {
		const { fantasyTeams, perPage, search } = this;
		if (!this.isLive || tournament !== this.tournament) return;
		if (!fantasyTeam || !fantasyTeams || search) return;
		if (fantasyTeams.includes(fantasyTeam)) return;
		// After a break of the connection the same news may come again.
		if (this.#entered.has(fantasyTeam)) return;
		this.#entered.add(fantasyTeam);
		if (fantasyTeams.length < perPage)
			this.fantasyTeams = [...fantasyTeams, fantasyTeam];
		this.total = (this.total ?? fantasyTeams.length) + 1;
		this.render();
	};

	private readonly leave = ({ fantasyTeam }: EntryMessage) => {
		if (!this.isLive || !fantasyTeam) return;
		if (!this.fantasyTeams?.includes(fantasyTeam)) return;
		this.fantasyTeams = remove(this.fantasyTeams, fantasyTeam);
		this.gameweeks = this.gameweeks?.filter(
			(row) => row.fantasyTeam !== fantasyTeam,
		);
		this.render();
		// The first of the next page takes the free place.
		if ((this.total ?? 0) > this.perPage) this.#refresh();
	};

	// --- selection ---------------------------------------------------------------------------

	/** The user pressed a row. */
	selectTeam(id: number) {
		this.select(FantasyTeam.instance(id));
		this.isLive = false;
	}

	private select(team: FantasyTeam | undefined) {
		if (!team) return;
		this.team = team;
		this.emit("select:team", { team });
	}

	next() {
		const entries = this.#byRank;
		this.select(entries[entries.indexOf(this.team) + 1] ?? entries[0]);
	}

	previous() {
		const entries = this.#byRank;
		this.select(entries.at(Math.max(0, entries.indexOf(this.team)) - 1));
	}

	get #byRank(): (FantasyTeam | undefined)[] {
		return ranked(this.teams, "score").map(entryOf);
	}
}

export default factory(Participants);

declare global {
	interface HTMLElementTagNameMap {
		"kv-participants": Participants;
	}
}
