import { Attribute, Component, factory, Template } from "../../lib/component";
import type { Changes } from "../../lib/frame";
import { Looks } from "../../look/looks";
import type { FantasyTeam } from "../../models/fantasy-team";
import { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import { complete } from "../../services/network/request";
import { type Translate, Translation } from "../../services/texts/translation";
import { jackpots } from "../../services/tournaments/jackpot";
import "../../atoms/button/button";
import "../../atoms/form-control/form-control";
import "../../atoms/icons/icons";
import "../../atoms/slider/slider";
import "../../atoms/table/table";
import { Places } from "./places";
import template from "./template";

/** What the table lists: a pool and its parts by place. */
export type Payouts = ReturnType<Tournament["prizeForecast"]>;

/** So many places are listed in preview mode until all are asked for. */
const SHORT_LIST = 20;

/** The slider stands still after so many milliseconds. */
const REST = 150;

/** The slider counts in powers of ten: from 5 entries to 5,000, or to as many as can enter. */
const LEAST_BY_SLIDER = 5;
const MOST_BY_SLIDER = 5000;

const MOST_ENTRIES = 10_000;

/**
 * What a tournament pays to each place; once it is closed, what the winners got.
 *
 * In preview mode the header lets people try other numbers of entries, which the tournament's record
 * doesn't learn of.
 *
 * The attribute `table-head` shows the columns' titles, which only small phones show without it.
 * Custom properties: `--header-display` (`none` hides the header),
 * `--prize-distribution-values-max-height`.
 *
 * @attr {Tournament} tournament
 * @attr {Boolean} preview
 * @attr {Boolean} without-header
 * @attr {String} financial a change loads again
 * @attr {String} render-hash a change draws again
 * @fires load when user and winners have arrived
 */
@Component("kv")
@Template(template)
@Translation("prize_distribution")
@Attribute("tournament", Tournament)
@Attribute("financial", String)
@Attribute("preview", Boolean)
@Attribute("without-header", Boolean)
@Attribute("render-hash", String)
export class PrizeDistribution extends Looks(["table-head"]) {
	declare tournament: Tournament | undefined;
	declare financial: string | undefined;
	declare preview: boolean;
	declare withoutHeader: boolean;
	declare renderHash: string | undefined;
	declare t: Translate;

	/** From the last load: the winners, best first, and who is looking. */
	fantasyTeams: FantasyTeam[] = [];
	user?: User | undefined;

	fullList = false;
	/** Whether the winners could not be loaded. */
	hasFailed = false;

	readonly places = new Places();
	private rest?: ReturnType<typeof setTimeout>;

	/** The number of entries that is being tried. */
	private trial?: number | undefined;
	/** Where the slider stands: it holds a value between two whole numbers of entries. */
	slid: number[] = [];

	get entries(): number {
		const entries = this.trial ?? this.tournament?.fantasyTeamsCount ?? 0;
		return this.preview ? Math.min(entries, this.mostEntries) : entries;
	}

	/** How many people can try: no more than can enter. */
	get mostEntries(): number {
		return Number(this.tournament?.maxFantasyTeams) || MOST_ENTRIES;
	}

	/** The end of the slider; 0 where so few can enter that it has nothing to choose. */
	get sliderEnd(): number {
		const most = Math.min(this.mostEntries, MOST_BY_SLIDER);
		return Math.log10(Math.max(most / LEAST_BY_SLIDER, 1));
	}

	get winners(): FantasyTeam[] {
		return this.fantasyTeams;
	}

	/** The pool and the prizes to show; in preview mode those of the entries that are being tried. */
	payouts(tournament: Tournament): Payouts {
		return tournament.prizeForecast(
			this.preview
				? { fantasyTeamsCount: this.entries }
				: { prizePoolAmount: tournament.prizePool },
		);
	}

	/** The prizes of a game that doesn't pay by place. */
	get jackpots() {
		const { tournament } = this;
		return tournament
			? jackpots(tournament, this.payouts(tournament).pool)
			: [];
	}

	get isShortened(): boolean {
		return this.preview && !this.fullList;
	}

	canToggle(prizes: readonly number[] = []): boolean {
		return !this.fullList && prizes.length > SHORT_LIST;
	}

	shown(prizes: readonly number[] = []): readonly number[] {
		return this.isShortened ? prizes.slice(0, SHORT_LIST) : prizes;
	}

	/** Whether to tell what changed since the last payout. */
	get isDetailed(): boolean {
		const role = this.user?.role;
		return !this.preview && (role === "admin" || role === "support");
	}

	isChanged({ extra, payoutDiff, rank, score }: FantasyTeam): boolean {
		return (
			!extra ||
			rank !== extra.last_payout_rank ||
			score !== extra.last_payout_score ||
			payoutDiff > 0
		);
	}

	override attached() {
		this.fullList = false;
		this.slideTo(this.entries);
		this.load();
		this.whileAttached(() => {
			clearTimeout(this.rest);
			this.places.isMoving = false;
		});
	}

	tournamentChange() {
		this.fantasyTeams = [];
		this.trial = undefined;
		this.slideTo(this.entries);
	}

	override changed(changes: Changes) {
		const isRedrawn = changes.size === 1 && changes.has("render-hash");
		if (!isRedrawn) this.load();
		// Another number of entries may be possible.
		else this.slideTo(this.entries);
	}

	protected async load() {
		const { tournament } = this;
		// A tournament being made has no winners to ask for.
		if (!tournament || tournament.id < 0) return;
		const answer = await this.update([
			User.load("@me"),
			tournament
				.load("payouts")
				.then((answer) => complete(answer, "fantasyTeams")),
		]);
		if (tournament !== this.tournament) return;
		this.hasFailed = !answer;
		this.render();
	}

	loadAgain() {
		Tournament.clearHTTPCache();
		this.load();
	}

	showAll() {
		this.fullList = true;
		this.render();
	}

	toggleList() {
		this.fullList = false;
		this.render();
	}

	/** The entry count was typed. */
	enter(count: number) {
		this.trial = count;
		this.slideTo(count);
		this.toggleList();
	}

	/** The slider was moved. */
	adjustCount(value: number) {
		this.trial = Math.floor(Math.max(2, LEAST_BY_SLIDER * 10 ** value));
		this.places.isMoving = true;
		clearTimeout(this.rest);
		this.rest = setTimeout(() => {
			this.places.isMoving = false;
			this.render();
		}, REST);
		this.render();
	}

	private slideTo(count: number) {
		this.slid = [0, Math.log10(Math.max(count / LEAST_BY_SLIDER, 1))];
	}
}

export default factory(PrizeDistribution);

declare global {
	interface HTMLElementTagNameMap {
		"kv-prize-distribution": PrizeDistribution;
	}
}
