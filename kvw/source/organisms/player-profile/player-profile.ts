import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { Changes } from "../../lib/frame";
import type { Params } from "../../lib/model";
import type { GameweekPrice } from "../../models/gameweek-price";
import type { RealMatch } from "../../models/real-match";
import { RealPlayer } from "../../models/real-player";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { RealTeamMembership } from "../../models/real-team-membership";
import { Season } from "../../models/season";
import type { SeasonPrice } from "../../models/season-price";
import { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import type { WhiteLabel } from "../../models/white-label";
import { complete } from "../../services/network/request";
import { notifyFailure } from "../../services/overlays/notify";
import screen from "../../services/page/screen";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/accordion/accordion";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import "../../atoms/multi-line-graph/multi-line-graph";
import "../../atoms/select/select";
import "../../atoms/tabs/tabs";
import "../../atoms/toggle/toggle";
import "../../molecules/player-games/player-games";
import "../../molecules/player-stat-tiles/player-stat-tiles";
import { lastOf, type PriceSeries, priceSeries } from "./price-series";
import template from "./template";

/** Brands whose games have prices by season alone. */
const WITHOUT_ROUND_PRICES = ["deviridov", "quenby-golf"];

const KEYS = ["player", "season", "tournament"];

/**
 * All about a real player in one season: his prices, what he has done, and his matches. The
 * `player-profile-modal` service opens it in a dialog.
 *
 * Without a season and a tournament it is about the season that the server answers with.
 *
 * @attr {RealPlayer} player
 * @attr {Season} season the user can choose another one that the player takes part in
 * @attr {Tournament} tournament tells the season where none is given
 * @attr {Number} round whose price is the present one; the season's current round when absent
 * @attr {String} active the open tab, "history" or "fixtures"
 */
@Component("kv")
@Template(template)
@Translation("player_profile")
@Attribute("player", RealPlayer)
@Attribute("season", Season)
@Attribute("tournament", Tournament)
@Attribute("round", Number)
@Attribute("active", String)
export class PlayerProfile extends ComponentElement {
	declare t: Translate;
	declare player: RealPlayer | undefined;
	declare season: Season | undefined;
	declare tournament: Tournament | undefined;
	declare round: number | undefined;
	declare active: string | undefined;

	user?: User | undefined;
	whiteLabel?: WhiteLabel | undefined;

	/** The season that everything below is about: the chosen one, once its answer is there. */
	shownSeason?: Season | undefined;
	realTeamMembership?: RealTeamMembership | undefined;
	seasons: readonly Season[] = [];
	realMatches: readonly RealMatch[] = [];
	realPlayerMatchStats: readonly RealPlayerMatchStat[] = [];
	gameweekPrices: readonly GameweekPrice[] = [];
	seasonPrices: readonly SeasonPrice[] = [];

	isLoading = true;
	hasFailed = false;
	isMarking = false;

	isHistoryOpen = false;
	historyType: "graph" | "list" = "graph";
	/** How many of the last rounds the graph shows; all without a number. */
	range?: number | undefined;
	hasGraphFailed = false;
	#series?: PriceSeries | undefined;

	override attached() {
		this.active = "history";
		this.whileAttached(screen.observe(() => this.render()));
		this.load();
	}

	override changed(changes: Changes) {
		if (KEYS.some((name) => changes.has(name))) this.load();
	}

	playerChange() {
		this.realTeamMembership = undefined;
	}

	// --- data --------------------------------------------------------------------------------

	/** The match list and the tiles ask with the same parameters, so that one request serves all. */
	get #parameters(): Params | undefined {
		const { season, tournament } = this;
		if (season) return { season_id: season.id };
		return tournament && { tournament_id: tournament.id };
	}

	/** Whatever an answer leaves out is empty, and not what it was in the season before. */
	async #loadFacts() {
		const { player, season } = this;
		const answer =
			player && complete(await player.load(this.#parameters), "realPlayer");
		const { realTeamMembership } = answer ?? {};
		const shownSeason = season ?? realTeamMembership?.season;
		const isOfSeason = ({ seasonId }: { seasonId: number }) =>
			seasonId === shownSeason?.id;
		return {
			shownSeason,
			realTeamMembership,
			seasons: answer?.seasons ?? [],
			realMatches: answer?.realMatches ?? [],
			realPlayerMatchStats: answer?.realPlayerMatchStats ?? [],
			gameweekPrices: answer?.gameweekPrices?.filter(isOfSeason) ?? [],
			seasonPrices: answer?.seasonPrices?.filter(isOfSeason) ?? [],
		};
	}

	async load() {
		this.isLoading = Boolean(this.player);
		this.hasFailed = false;
		this.render();
		if (!this.player) return;
		const answer = await this.update([User.load("@me"), this.#loadFacts()]);
		this.isLoading = false;
		this.hasFailed = !answer;
		this.#series = undefined;
		this.#nameDialog();
		this.drawPrices();
		this.render();
	}

	/** An answer that told nothing is forgotten first. */
	loadAgain() {
		RealPlayer.clearHTTPCache();
		this.load();
	}

	/** The dialog has no header that would tell what it is about. */
	#nameDialog() {
		const dialog = this.closest("kv-modal");
		if (!dialog) return;
		dialog.label = this.player?.fullName;
		dialog.render();
	}

	chooseSeason(id: string) {
		const season = this.seasons.find((one) => String(one.id) === id);
		if (!season) return;
		this.season = season;
		// It was one of the season before.
		this.round = undefined;
	}

	async toggleFavourite() {
		if (this.isMarking) return;
		this.isMarking = true;
		this.render();
		try {
			await this.player?.toggleFavourite();
		} catch (error) {
			notifyFailure(error);
		}
		this.isMarking = false;
		this.render();
	}

	// --- prices ------------------------------------------------------------------------------

	get hideGameweekPrices(): boolean {
		return WITHOUT_ROUND_PRICES.includes(this.whiteLabel?.name ?? "");
	}

	get currentGameweekPrice(): number {
		const round = this.round ?? this.shownSeason?.currentRound ?? 0;
		const price = this.gameweekPrices.findLast(
			({ gameweek }) => gameweek <= round,
		);
		return Number(price?.price ?? 0);
	}

	get currentSeasonPrice(): number | undefined {
		const price = this.seasonPrices.at(-1);
		return price && Number(price.price);
	}

	setHistoryOpen(isOpen: boolean) {
		this.isHistoryOpen = isOpen;
		this.render();
	}

	setHistoryType(type: "graph" | "list") {
		this.historyType = type;
		this.render();
	}

	setRange(rounds?: number) {
		this.range = rounds;
		this.render();
		this.drawPrices();
	}

	drawPrices() {
		const graph = this.shadowRoot?.querySelector("kv-multi-line-graph");
		if (!graph) return;
		this.hasGraphFailed = false;
		this.#series ??= priceSeries(this);
		graph.init(this.hideGameweekPrices, lastOf(this.#series, this.range));
	}

	failGraph() {
		this.hasGraphFailed = true;
		this.render();
	}

	// --- matches -----------------------------------------------------------------------------

	showTab(name: string) {
		this.active = name;
	}
}

export default factory(PlayerProfile);

declare global {
	interface HTMLElementTagNameMap {
		"kv-player-profile": PlayerProfile;
	}
}
