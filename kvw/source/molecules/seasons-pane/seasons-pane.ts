import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import type { WhiteLabelSeason } from "../../models/white-label-season";
import emitter from "../../services/emitter";
import webSocket from "../../services/live/web-socket";
import { openLayer } from "../../services/overlays/layer";
import Shortcut from "../../services/overlays/shortcut";
import screen from "../../services/page/screen";
import { type Translate, Translation } from "../../services/texts/translation";
import { allLeagues } from "../../services/tournaments/all-leagues";
import { sportsOf } from "../../services/tournaments/sport-groups";
import "../../atoms/bubble/bubble";
import "../../atoms/icons/icons";
import "../../atoms/scroll/scroll";
import template from "./template";

type Counts = Record<string, number>;

/** Below this width a choice closes the full-screen list. */
const CLOSING_WIDTH = 769;

/**
 * The leagues of a sport at the side of a screen; on narrow screens a bar that opens them over the
 * page. The keys "n" and "p" choose the next and the previous one.
 *
 * @attr {Season} season the chosen one
 * @attr {String} sport
 * @attr {String} tab the lobby's category whose tournaments are counted
 * @attr {String} context "tournaments", "live" or "moxley_exchanges"
 * @attr {Boolean} simple the host gives the seasons
 * @attr {Boolean} accessible only the brand's own seasons
 * @attr {Boolean} prepend-empty an entry for all leagues comes first
 * @attr {Boolean} expanded a narrow rail on wide screens; on narrow ones the open list, or, with
 * `tablet-fixed`, the closed one
 * @attr {Boolean} tablet-fixed on narrow screens the list is open at first
 * @attr {String} custom-total the count of the entry for all leagues
 * @fires change:season {season}
 * @fires seasonChanged {season}
 * @fires seasons:loaded {seasons}
 */
@Component("kv")
@Template(template)
@Translation("seasons_pane")
@Shortcut("n", "Go to next season", "next")
@Shortcut("p", "Go to previous season", "previous")
@Attribute("season", Season)
@Attribute("sport", String)
@Attribute("tab", String)
@Attribute("context", String)
@Attribute("simple", Boolean)
@Attribute("accessible", Boolean)
@Attribute("prepend-empty", Boolean)
@Attribute("expanded", Boolean)
@Attribute("tablet-fixed", Boolean)
@Attribute("custom-total", String)
export class SeasonsPane extends ComponentElement {
	declare t: Translate;
	declare season: Season | undefined;
	declare sport: string | undefined;
	declare tab: string | undefined;
	declare context: string | undefined;
	declare simple: boolean;
	declare accessible: boolean;
	declare prependEmpty: boolean;
	declare expanded: boolean;
	declare tabletFixed: boolean;
	declare customTotal: string | undefined;
	declare fires: {
		"change:season": { season: Season | undefined };
		seasonChanged: { season: Season | undefined };
		"seasons:loaded": { seasons: readonly Season[] };
	};

	/** Any value but none tells the exchange's list of each choice. */
	short?: unknown;
	seasonCounts: Counts = {};
	seasonExchangeCounts: Counts = {};
	tournamentSeasons: Record<string, Counts> = {};
	whiteLabelSeasons: WhiteLabelSeason[] = [];
	counts?: unknown;

	#seasons: Season[] = [];
	/** Gives the page back that the open list covers. */
	#uncover?: (() => void) | undefined;

	get seasons(): Season[] {
		return this.#seasons;
	}

	set seasons(seasons: Season[] | undefined) {
		this.#seasons = seasons ?? [];
		this.render();
	}

	/** What the list shows. */
	get getSeasons(): Season[] {
		const sports = sportsOf(this.sport);
		const all = this.accessible
			? this.whiteLabelSeasons.map(({ season }) => season as Season)
			: this.seasons;
		const shown = all
			.filter((season) => season && sports.includes(season.sport))
			.sort((a, b) => this.tournamentCount(b) - this.tournamentCount(a));
		if (this.prependEmpty) shown.unshift(allLeagues);
		return this.context === "moxley_exchanges"
			? shown.filter((season) => this.exchangeCount(season) >= 1)
			: shown;
	}

	/** Whether the list lies over the whole screen. */
	get isLayer(): boolean {
		return screen.isMobile && this.expanded !== this.tabletFixed;
	}

	override attached() {
		Tournament.load("@me").then(({ tournamentSeasons = {} }) => {
			this.tournamentSeasons = tournamentSeasons;
			this.render();
		}, console.error);
		this.load();
		this.expanded = false;
		this.listen(
			webSocket,
			"matches:counts",
			({ counts }: { counts?: unknown }) => {
				this.counts = counts;
				this.render();
			},
		)
			.listen(emitter, "sportMyGamesChanged", (sport: string) => {
				this.sport = sport;
				this.load();
			})
			.whileAttached(screen.observe(() => this.#cover()));
		this.#cover();
		if (!this.season) {
			this.season = this.getSeasons[0];
			this.emitSeason(this.season);
		}
	}

	override changed() {
		this.#cover();
	}

	/** Takes the page exactly while the list lies over it. */
	#cover() {
		const panel = this.shadowRoot?.querySelector(".panel");
		if (!panel || this.isLayer === Boolean(this.#uncover)) return;
		this.#uncover?.();
		this.#uncover = this.isLayer
			? openLayer(panel, () => {
					this.toggleExpand();
					this.#cover();
				})
			: undefined;
	}

	async load() {
		if (this.simple) return;
		await this.update(Season.load("@me"));
		this.emit("seasons:loaded", { seasons: this.getSeasons });
	}

	changeSeason(season: Season) {
		if (window.innerWidth < CLOSING_WIDTH) this.expanded = !this.expanded;
		this.season = season;
		this.emitSeason(season);
		this.render();
	}

	emitSeason(season?: Season) {
		this.emit("change:season", { season });
		this.emit("seasonChanged", { season });
		if (this.short !== undefined)
			emitter.emit("back-to-short-view", { season });
	}

	next() {
		this.#step(1);
	}

	previous() {
		this.#step(-1);
	}

	#step(by: number) {
		const seasons = this.getSeasons;
		const index = seasons.indexOf(this.season as Season);
		const next = index < 0 && by < 0 ? -1 : index + by;
		this.season = seasons.at(next % (seasons.length || 1));
		this.emitSeason(this.season);
	}

	toggleExpand() {
		this.expanded = !this.expanded;
		this.render(() => setTimeout(() => this.manualRefresh()));
	}

	manualRefresh() {
		this.shadowRoot?.querySelector("i-scroll")?.iscroll?.refresh();
	}

	leagueName(season: Season): string {
		return season.id < 0 || !season.name
			? this.t("league_all")
			: season.nameAmong(this.seasons);
	}

	liveMatches({ id }: Season): number {
		return this.seasonCounts[id] ?? 0;
	}

	exchangeCount({ id }: Season): number {
		return this.seasonExchangeCounts[id] ?? 0;
	}

	tournamentCount({ id }: Season): number {
		return this.tournamentSeasons[this.tab ?? ""]?.[id] ?? 0;
	}
}

export default factory(SeasonsPane);

declare global {
	interface HTMLElementTagNameMap {
		"kv-seasons-pane": SeasonsPane;
	}
}
