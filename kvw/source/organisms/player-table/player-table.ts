import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { Changes } from "../../lib/frame";
import { onRecordsChanged } from "../../lib/model";
import { clamp } from "../../lib/util";
import type { FantasyPlayer } from "../../models/fantasy-player";
import { FantasyPlayerCollection } from "../../models/fantasy-player-collection";
import { FavouritePlayer } from "../../models/favourite-player";
import { Gameweek } from "../../models/gameweek";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { RealTeam } from "../../models/real-team";
import type { RealTeamMembership } from "../../models/real-team-membership";
import { Tournament } from "../../models/tournament";
import type { DraggingEvent } from "../../services/drag-and-drop";
import emitter from "../../services/emitter";
import { type LoadState, Task } from "../../services/loading/task";
import { signedIn } from "../../services/network/login-token";
import { hasFocus } from "../../services/overlays/focus";
import screen from "../../services/page/screen";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../../atoms/pagination/pagination";
import "../../atoms/scroll/scroll";
import type { Scroller } from "../../atoms/scroll/scroll";
import "../../molecules/team-membership/team-membership";
import type { TeamMembership } from "../../molecules/team-membership/team-membership";
import { type Candidate, type Column, candidates } from "./candidates";
import { takeAlong } from "./drag";
import { filterTest, type PlayerFilter, STARRED } from "./filter";
import { loadList } from "./load";
import template from "./template";

/** Before the first load, so that the elements around the list have theirs first. */
const PAUSE = 100;

const arrows: Readonly<Record<string, number>> = { ArrowDown: 1, ArrowUp: -1 };

/** Sports whose list stays in its order though players have points. */
const keepOrder = ["cycling_vm", "horses"];

/**
 * The players who can be picked for a line-up, as a list with columns to sort by, page by page.
 *
 * It fills the height that it is given where its rows scroll by themselves, which is on phones; on
 * wider screens it grows with the page. A row can be dragged to the field.
 *
 * The arrow keys lead through the rows, from the last one to the next page.
 *
 * Custom property: `--player-table-bottom`, how far above the window's end the pages are turned.
 *
 * @attr {Tournament} tournament
 * @attr {Gameweek} gameweek the round that is being built: it says what each player costs the team
 * @attr {Number} round the round whose prices count where there is no `gameweek`
 * @attr {FantasyPlayerCollection} collection the line-up
 * @attr {String} position whose players are listed; "starred" for the favourites, or, with a name in
 * the filter, for players of every position
 * @attr {JSON} filter a `PlayerFilter`
 * @attr {Number} budget what is left to spend
 * @attr {Boolean} disabled the position is full
 * @attr {String} sort-by "team", "form", "selectedBy", "totalPoints" or "price"
 * @attr {Boolean} reverse sorts upwards
 * @attr {Number} size rows on a page
 * @attr {Number} index the page, from 0
 * @attr {String} context "edit" for a stored entry, whose players are listed in any case
 * @attr {String} status-fallback what a player counts as whose club has told no line-up
 * @attr {Boolean} expanded has no effect
 * @fires load when players or favourites were loaded; the detail is the answer
 * @fires reset:filter
 * @fires indexChanged {index}
 * @fires drag:real-team-membership {realTeamMembership}
 */
@Component("kv")
@Template(template)
@Translation("player_table")
@Attribute("tournament", Tournament)
@Attribute("gameweek", Gameweek)
@Attribute("round", Number)
@Attribute("collection", FantasyPlayerCollection)
@Attribute("position", String)
@Attribute("filter", JSON)
@Attribute("budget", Number)
@Attribute("disabled", Boolean)
@Attribute("sort-by", String)
@Attribute("reverse", Boolean)
@Attribute("size", Number)
@Attribute("index", Number)
@Attribute("context", String)
@Attribute("status-fallback", String)
@Attribute("expanded", Boolean)
export class PlayerTable extends ComponentElement {
	declare t: Translate;
	declare tournament: Tournament | undefined;
	declare gameweek: Gameweek | undefined;
	declare round: number | undefined;
	declare collection: FantasyPlayerCollection | undefined;
	declare position: string | undefined;
	declare filter: PlayerFilter | undefined;
	declare budget: number | undefined;
	declare disabled: boolean;
	declare sortBy: string | undefined;
	declare reverse: boolean;
	declare size: number | undefined;
	declare index: number | undefined;
	declare context: string | undefined;
	declare statusFallback: string | undefined;
	declare expanded: boolean;
	declare fires: {
		load: { detail: object };
		"reset:filter": null;
		indexChanged: { index: number };
		"drag:real-team-membership": { realTeamMembership: RealTeamMembership };
	};

	/** Those on offer; none before the first answer. */
	realTeamMemberships?: readonly RealTeamMembership[] | undefined;
	/** What is known of the clubs' line-ups. */
	realPlayerMatchStats?: readonly RealPlayerMatchStat[] | undefined;
	readonly listing = new Task(
		this,
		async (tournament: Tournament, pause: number) => {
			await new Promise((resolve) => setTimeout(resolve, pause));
			const { context, gameweek } = this;
			return loadList(tournament, context === "edit" && gameweek);
		},
		"realTeamMemberships",
	);
	/** The number of the row that each player of the page has. */
	seats: ReadonlyMap<RealTeamMembership, number> = new Map();
	/** The player through whom the keyboard comes into the list. */
	entrance?: RealTeamMembership | undefined;

	get state(): LoadState {
		return this.listing.state;
	}

	override attached() {
		this.sortBy ??= "totalPoints";
		this.size ??= 5;
		this.index ??= 0;
		this.reverse = false;
		this.whileAttached(screen.observe(() => this.render()));
		this.whileAttached(onRecordsChanged((records) => this.#follow(records)));
		this.listen(emitter, "token:adopted", () => this.#loadFavourites());
		this.#loadFavourites();
		this.loadPlayers(PAUSE);
	}

	tournamentChange() {
		this.realTeamMemberships = undefined;
		this.loadPlayers();
	}

	/** Whoever picks by keyboard goes on in the next list. */
	positionChange() {
		if (hasFocus(this)) this.#enter();
	}

	/** Another list begins at its top; what only says who is picked leaves it where it is. */
	override changed(changes: Changes) {
		const isOther = ["filter", "index", "position", "reverse", "sort-by"].some(
			(name) => changes.has(name),
		);
		if (isOther) this.scroller?.scrollTo(0, 0);
	}

	// --- loading -----------------------------------------------------------------------------

	async loadPlayers(pause = 0): Promise<void> {
		const { tournament } = this;
		if (!tournament) return;
		const detail = await this.listing.run(tournament, pause);
		if (!detail) return;
		this.realTeamMemberships = detail.realTeamMemberships;
		this.realPlayerMatchStats = detail.realPlayerMatchStats;
		this.emit("load", { detail }, {});
		const hasPoints = this.realTeamMemberships?.some(
			({ totalPoints }) => totalPoints,
		);
		if (hasPoints && !keepOrder.includes(tournament.sport ?? ""))
			this.sortBy = "totalPoints";
	}

	/** A guest has none, and may not ask. */
	async #loadFavourites(): Promise<void> {
		if (!signedIn()) return;
		try {
			const detail = await this.latest("favourites", FavouritePlayer.load());
			if (detail) this.emit("load", { detail }, {});
		} catch (error) {
			console.error(error);
		}
	}

	/** A star is set in the row, but also in a player's profile. */
	#follow(records: ReadonlySet<object>) {
		if (![...records].some((record) => record instanceof FavouritePlayer))
			return;
		for (const row of this.#rows) row.render();
		this.render();
	}

	// --- players -----------------------------------------------------------------------------

	get playerCount(): number {
		return this.realTeamMemberships?.length ?? 0;
	}

	/** Those of the tab, whomever the filter hides. */
	get #offered(): readonly Candidate[] {
		const { gameweek, position, realTeamMemberships, round, tournament } = this;
		if (!tournament || !realTeamMemberships) return [];
		const language = this.t("team");
		const all = candidates(
			{ tournament, realTeamMemberships, gameweek, round, language },
			this.sortBy as Column,
			this.reverse,
		);
		const { maxPlayers } = tournament;
		return all.filter(({ membership }) =>
			position === STARRED
				? maxPlayers[membership.position]
				: membership.position === position,
		);
	}

	/** The rows of all pages. */
	get players(): readonly Candidate[] {
		const { budget = 0, filter, realPlayerMatchStats, tournament } = this;
		const hasLineups = Boolean(realPlayerMatchStats?.length);
		const fallback =
			hasLineups && tournament?.sport === "football" ? "refuted" : "available";
		const test = filterTest(filter ?? {}, {
			budget,
			statusOf: ({ membership }) => membership.statusType(tournament, fallback),
		});
		return this.#offered.filter(test);
	}

	/** How many of them the filter hides. */
	filteredCount(players = this.players): number {
		if (this.position !== STARRED) return this.#offered.length - players.length;
		return this.filter?.name ? this.playerCount - players.length : 0;
	}

	playerIsAdded(
		collection: FantasyPlayerCollection | undefined,
		{ realPlayerId }: RealTeamMembership,
	): boolean {
		return Boolean(collection?.addedRealPlayers?.[realPlayerId]);
	}

	/** The positions of these players in which the line-up takes nobody, since others need the places. */
	closedPositions(players: readonly Candidate[]): ReadonlySet<string> {
		const positions = players.map(({ membership }) => membership.position);
		return new Set(
			[...new Set(positions)].filter((position) =>
				this.collection?.isClosedTo(position),
			),
		);
	}

	/** Whether the line-up has as many players of a club as it may have. */
	teamIsMaxed(
		collection: FantasyPlayerCollection | undefined,
		team: RealTeam | undefined,
	): boolean {
		const { addedRealTeams, maxPlayersPerTeam } = collection ?? {};
		if (!addedRealTeams || !maxPlayersPerTeam || !team) return false;
		return (addedRealTeams[team.id] ?? 0) >= maxPlayersPerTeam;
	}

	// --- order and pages ---------------------------------------------------------------------

	/** Sorts by a column; by the same one again, the other way round. */
	setSort(column: Column) {
		this.reverse = column !== this.sortBy || !this.reverse;
		this.sortBy = column;
	}

	/**
	 * A page, counted from the one that is shown. A pick may leave fewer players that one can afford, and
	 * so fewer pages.
	 */
	page(step = 0, players = this.players): number {
		const last = Math.max(0, Math.ceil(players.length / (this.size || 1)) - 1);
		return clamp(Math.min(this.index ?? 0, last) + step, 0, last);
	}

	setPage(index: number) {
		this.index = index;
		this.emit("indexChanged", { index });
		// Where the list grows with the page, its top may be out of sight.
		if (!this.scroller && this.getBoundingClientRect().top < 0)
			this.scrollIntoView({ block: "start" });
	}

	resetFilter() {
		this.emit("reset:filter");
		this.#enter();
	}

	/** Moves the rows where they scroll by themselves. */
	get scroller(): Scroller | undefined {
		return this.shadowRoot?.querySelector("i-scroll")?.iscroll;
	}

	// --- keyboard ----------------------------------------------------------------------------

	get #rows(): TeamMembership[] {
		return [...(this.shadowRoot?.querySelectorAll("kv-team-membership") ?? [])];
	}

	/** The keyboard goes on in the list's first row. */
	override focus() {
		this.#enter();
	}

	/**
	 * Call it when a pick may take rows away, such as those that one can't afford any longer: if the focus
	 * was in the list, it stays there.
	 */
	keepFocus() {
		if (!hasFocus(this)) return;
		this.render(() => {
			if (!hasFocus(this)) this.#enter();
		});
	}

	/** Has the focus in the list once that is drawn; where the filter hides everybody, on the way back to them. */
	#enter(place = 0) {
		this.render(() => {
			const target =
				this.#rows.at(place) ??
				this.shadowRoot?.querySelector<HTMLElement>(".filtered kv-button");
			target?.focus({ preventScroll: true });
		});
	}

	onKey(event: KeyboardEvent) {
		const step = arrows[event.key];
		const rows = this.#rows;
		const place = rows.indexOf(event.target as TeamMembership);
		if (!step || place < 0) return;
		event.preventDefault();
		const next = rows[place + step];
		const page = this.page(step);
		if (next) next.focus();
		else if (page !== this.page()) {
			this.setPage(page);
			this.#enter(step > 0 ? 0 : -1);
		}
	}

	// --- dragging ----------------------------------------------------------------------------

	dragPlayer(event: DraggingEvent, realTeamMembership: RealTeamMembership) {
		const { delta, dragging } = event;
		// Whoever moves up or down wants to scroll.
		if (screen.isDevice || Math.abs(delta.y) > Math.abs(delta.x)) {
			dragging.cancel = true;
			return;
		}
		takeAlong(this, event, realTeamMembership);
		this.emit("drag:real-team-membership", { realTeamMembership });
	}

	destroyDragPlayer({ dragging }: DraggingEvent) {
		(dragging.dragPlayer as FantasyPlayer | undefined)?.remove();
	}
}

export default factory(PlayerTable);

declare global {
	interface HTMLElementTagNameMap {
		"kv-player-table": PlayerTable;
	}
}
