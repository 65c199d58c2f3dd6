import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { mixin } from "../../lib/mixin";
import { RealMatch } from "../../models/real-match";
import type { RealPlayer } from "../../models/real-player";
import { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import { Season } from "../../models/season";
import liveResultsListener from "../../services/live/live-results-listener";
import { Task } from "../../services/loading/task";
import { modal } from "../../services/overlays/modal";
import screen from "../../services/page/screen";
import { ROUTER } from "../../services/router";
import { type Translate, Translation } from "../../services/texts/translation";
import { loadMatchPart } from "../../services/tournaments/match-parts";
import "../../atoms/bubble/bubble";
import "../../atoms/col/col";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import "../../atoms/table/table";
import playerStats from "../../molecules/player-stats/player-stats";
import { type Column, type HeatStatus, shareOf, valueIn } from "./columns";
import { type Order, orderOf, sort, usual } from "./order";
import { RaceDay, type Role } from "./race-day";
import template from "./template";

/**
 * One heat of a day at the races: who runs with whom, and then what horse, trainer and rider earned.
 * On phones it opens by its title, and is empty until then.
 *
 * @attr {RealMatch} match the whole day
 * @attr {Season} season the day's; it is followed live
 * @attr {Number} batch the heat, from 1
 * @attr {Number} index its place among those on the page: the first one also tells of the day
 * @attr {String} sort-by the column that sorts the horses; each visit begins with the usual one
 * @attr {Boolean} reverse the highest first
 */
@Component("kv")
@Template(template)
@Translation("player_stats_table")
@Attribute("match", RealMatch)
@Attribute("season", Season)
@Attribute("batch", Number)
@Attribute("index", Number)
@Attribute("sort-by", String)
@Attribute("reverse", Boolean)
@mixin(liveResultsListener)
export class BatchedResults extends ComponentElement {
	declare t: Translate;
	declare match: RealMatch | undefined;
	declare season: Season | undefined;
	declare batch: number | undefined;
	declare index: number | undefined;
	declare sortBy: string | undefined;
	declare reverse: boolean;

	/** Absent until the day's answer is there. */
	day?: RaceDay | undefined;
	readonly loading = new Task(
		this,
		(match: RealMatch) => match.load(),
		"realPlayerMatchStats",
	);
	/** On phones. */
	isOpen = false;
	/** What trainers and riders earned with one horse, by the ids of its entry and theirs. */
	readonly #shares = new Map<string, RealPlayerMatchStat>();

	override attached() {
		const first = usual[this.match?.isStarted ? "confirmed" : "pending"];
		this.sortBy = first.sortBy;
		this.reverse = first.reverse;
		this.whileAttached(screen.observe(() => this.render()));
		loadMatchPart(this);
	}

	matchChange() {
		this.day = undefined;
		this.loading.clear();
		this.load();
	}

	async load() {
		const answer = this.match && (await this.loading.run(this.match));
		if (answer) this.day = new RaceDay(answer);
	}

	get status(): HeatStatus {
		const hasStarted = this.day
			?.heat(this.batch)
			.some(({ status }) => status !== "not_started");
		return hasStarted ? "confirmed" : "pending";
	}

	get order(): Order {
		return orderOf(this.status, this);
	}

	horsesOf(day: RaceDay): RealPlayerMatchStat[] {
		return sort(day.heat(this.batch), this.order, (horse, column) =>
			valueIn(day, horse, column, this.t),
		);
	}

	/** Sorts by a column; by the same one again, the other way round. */
	setSort(column: Column) {
		const { reverse, sortBy } = this.order;
		this.reverse = column === sortBy && !reverse;
		this.sortBy = column;
	}

	toggle() {
		this.isOpen = !this.isOpen;
		this.render();
	}

	openProfile({ id }: RealPlayer) {
		const { season } = this;
		const sport = season?.sport;
		ROUTER.go("show-player", { player: id, season: season?.id, sport });
	}

	/** Tells what somebody earned with a horse, also while it runs. */
	showMatch(day: RaceDay, horse: RealPlayerMatchStat, role: Role) {
		const { season, t } = this;
		const person = role !== "horse" && day.entryOf(horse, role);
		const stats = person ? this.#shareOf(horse, person) : horse;
		const dialog = modal(playerStats({ stats, season }), {
			class: "small",
			header: t("player_stats_modal_header"),
		});
		if (!person) return;
		const stop = horse.subscribe(() => this.#shareOf(horse, person));
		dialog.addEventListener("closed:modal", stop);
	}

	/** A record like the horse's, as of somebody who earns other points for the same. */
	#shareOf(
		horse: RealPlayerMatchStat,
		person: RealPlayerMatchStat,
	): RealPlayerMatchStat {
		const key = `${horse.id}|${person.id}`;
		const { lineup, minutesPlayed, stats, status } = horse;
		const now = {
			lineup,
			minutesPlayed,
			stats,
			status,
			totalPoints: shareOf(horse),
		};
		const known = this.#shares.get(key);
		if (known) return RealPlayerMatchStat.create({ id: known.id, ...now });
		const { position, realMatchId, realPlayerId, realTeamId, seasonId } =
			person;
		const whose = { position, realMatchId, realPlayerId, realTeamId, seasonId };
		// A copy stands in no list: the match's own figures stay as they are.
		const share = horse.copy({ ...whose, ...now });
		this.#shares.set(key, share);
		return share;
	}
}

export default factory(BatchedResults);

declare global {
	interface HTMLElementTagNameMap {
		"kv-batched-results": BatchedResults;
	}
}
