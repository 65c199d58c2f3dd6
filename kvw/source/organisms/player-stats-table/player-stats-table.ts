import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Drawings } from "../../lib/drawings";
import { mixin } from "../../lib/mixin";
import { RealMatch } from "../../models/real-match";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import { Season } from "../../models/season";
import { followed } from "../../services/live/live-records";
import liveResultsListener from "../../services/live/live-results-listener";
import type { MatchUpdate } from "../../services/live/live-updates";
import { Task } from "../../services/loading/task";
import { modal } from "../../services/overlays/modal";
import screen from "../../services/page/screen";
import playerProfileModal from "../../services/player-profile-modal";
import { type Translate, Translation } from "../../services/texts/translation";
import { loadMatchPart } from "../../services/tournaments/match-parts";
import "../../atoms/accordion/accordion";
import "../../atoms/bubble/bubble";
import "../../atoms/col/col";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import "../../atoms/table/table";
import playerStats from "../../molecules/player-stats/player-stats";
import { filterTest } from "./filter";
import { inOrder } from "./order";
import template from "./template";

/**
 * What the players of a match did: a table to sort by any column, or, on phones and tablets, an
 * accordion for each player that opens into his points.
 *
 * @attr {RealMatch} match
 * @attr {Season} season the match's; it is followed live
 * @attr {String} side "home" or "away": only that team
 * @attr {String} position only players of this position
 * @attr {String} exclude-position all but those of this position
 * @attr {JSON} exclude-positions all but those of these positions
 * @attr {Number} batch only this heat; 0 stands for all
 */
@Component("kv")
@Template(template)
@Translation("player_stats_table")
@Attribute("match", RealMatch)
@Attribute("season", Season)
@Attribute("side", String)
@Attribute("position", String)
@Attribute("exclude-position", String)
@Attribute("exclude-positions", JSON)
@Attribute("batch", Number)
@mixin(liveResultsListener)
export class PlayerStatsTable extends ComponentElement {
	declare t: Translate;
	declare match: RealMatch | undefined;
	declare season: Season | undefined;
	declare side: "home" | "away" | undefined;
	declare position: string | undefined;
	declare excludePosition: string | undefined;
	declare excludePositions: readonly string[] | undefined;
	declare batch: number | undefined;

	/** The match that has been loaded. */
	realMatch?: RealMatch;
	realPlayerMatchStats?: readonly RealPlayerMatchStat[];
	readonly loading = new Task(
		this,
		(match: RealMatch) => match.load(),
		"realMatch",
		"realPlayerMatchStats",
	);
	sortBy = "rank";
	isRising = true;
	/** Whose accordions are open. */
	readonly opened = new Set<number>();
	readonly rows = new Drawings();
	readonly accordions = new Drawings();

	override attached() {
		this.sortBy = this.side ? "minutesPlayed" : "rank";
		this.isRising = !this.side;
		this.opened.clear();
		this.whileAttached(screen.observe(() => this.render()));
		loadMatchPart(this);
	}

	matchChange() {
		this.loading.clear();
		this.load();
	}

	async load() {
		const answer = this.match && (await this.loading.run(this.match));
		if (!answer) return;
		this.realMatch = answer.realMatch;
		this.realPlayerMatchStats = answer.realPlayerMatchStats;
	}

	onLive({ realPlayerMatchStats = [], removedStats }: MatchUpdate) {
		this.realPlayerMatchStats = followed(
			this.realPlayerMatchStats ?? [],
			realPlayerMatchStats.filter(
				({ realMatchId }) => realMatchId === this.match?.id,
			),
			removedStats,
		);
	}

	/** Those whom the table is about, in its order. */
	playersOf(match: RealMatch): RealPlayerMatchStat[] {
		const { realPlayerMatchStats = [], t } = this;
		const players = realPlayerMatchStats.filter(filterTest(match, this));
		return inOrder(players, this, t);
	}

	/** Sorts by a column, the highest first; by the same one again, the other way round. */
	sort(column: string) {
		this.isRising = column === this.sortBy && !this.isRising;
		this.sortBy = column;
		this.render();
	}

	/** Golfers outside the game have neither a profile nor points. */
	isInGame(record: RealPlayerMatchStat): boolean {
		return record.sport !== "golf" || record.isPriced;
	}

	openProfile({ realPlayer }: RealPlayerMatchStat) {
		playerProfileModal({
			player: realPlayer?.id,
			playerName: realPlayer?.name,
			season: this.season?.id,
		});
	}

	openPoints(stats: RealPlayerMatchStat) {
		const { season, t } = this;
		modal(playerStats({ stats, season, showMatchStatus: true }), {
			class: "small",
			header: t("player_stats_modal_header"),
		});
	}

	setOpen({ id }: RealPlayerMatchStat, isOpen: boolean) {
		if (isOpen) this.opened.add(id);
		else this.opened.delete(id);
		this.render();
	}
}

export default factory(PlayerStatsTable);

declare global {
	interface HTMLElementTagNameMap {
		"kv-player-stats-table": PlayerStatsTable;
	}
}
