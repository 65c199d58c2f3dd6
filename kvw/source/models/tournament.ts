import type { Dayjs } from "dayjs";
import type { PositionName, SportName } from "../../../kelvane-rules";
import { mixin } from "../lib/mixin";
import {
	belongsTo,
	endpoint,
	getFrom,
	hasMany,
	keep,
	kept,
	memoize,
	model,
	property,
	Resource,
	serialize,
	setTo,
	through,
	time,
} from "../lib/model";
import { clamp } from "../lib/util";
import { serverNow } from "../services/network/server-time";
import { positionKey, sportRules } from "../services/sport-rules";
import type { FantasyTeam } from "./fantasy-team";
import { formation, type Players, positionsOf, sportOf } from "./formation";
import type { MatchCollection } from "./match-collection";
import type { MatchInCollection } from "./match-in-collection";
import type { Prediction } from "./prediction";
import type { PredictionRule } from "./prediction-rule";
import {
	distributions,
	type PrizeTerms,
	prizePool,
	prizesOf,
	satelliteTickets,
} from "./prizes";
import type { Question } from "./question";
import { rakeFraction } from "./rake";
import type { RealMatch } from "./real-match";
import type { RealPlayerMatchStat } from "./real-player-match-stat";
import { exact } from "./rounding";
import type { Season } from "./season";
import type { User } from "./user";
import type { WhiteLabel } from "./white-label";
import type { Wildcard } from "./wildcard";

export { maxPayouts } from "./prizes";

export type TournamentStatus =
	"waiting" | "in_progress" | "pending_confirmation" | "closed" | "cancelled";

export type TournamentType = "fantasy" | "dreamteam" | "pickem" | "prediction";

/** Whether players are priced for the whole season or for one round. */
export type PriceContext = "season" | "gameweek";

interface Details {
	/** Transfers allowed by the last round of a stage. */
	stages?: Record<string, number>;
	entry_code?: string | null;
	late_join?: number | null;
	/** The tournament whose seats are won here. */
	satellite_tournament?: number | null;
	/** The tournament whose chat room is used. */
	main_tournament?: number | null;
	sub_tournaments?: unknown;
	qualifiers?: number | null;
	dummy?: boolean | null;
	predictionType?: string | null;
	subtractiveRake?: number | null;
	gppCoverage?: number | null;
	jackpotLimits?: Record<string, number> | null;
	confirmed_by?: string | null;
	confirmed_id?: number | null;
}

/** Kept in `details`, and sent beside it, too. */
const IN_DETAILS = [
	"jackpotLimits",
	"predictionType",
	"subtractiveRake",
	"gppCoverage",
] as const;

const HORSE_POSITIONS: readonly PositionName[] = [
	"elite",
	"v75",
	"age4",
	"age3",
	"coldblood",
	"coach",
	"rider",
];

/** The first stage whose last round is not before this one. */
function stageOf(stages?: object | null, round?: number): number | undefined {
	if (!stages || round === undefined) return undefined;
	return Object.keys(stages)
		.map(Number)
		.sort((a, b) => a - b)
		.find((last) => last >= round);
}

/** One contest over a match collection: what it costs, what there is to win, and by which rules. */
@model()
@endpoint("tournaments", { isPaid: true })
@belongsTo("user")
@belongsTo("matchCollection")
@belongsTo("whiteLabel")
@belongsTo("leader", "FantasyTeam")
@hasMany("wildcards")
@hasMany("fantasyTeams")
@hasMany("predictions")
@hasMany("predictionRules")
@hasMany("questions")
@through("realMatches", ["realPlayerMatchStats"])
@getFrom("matchCollection", [
	"gameweeks",
	"realMatches",
	"seasons",
	"gameweekBadge",
	"viewableGameweek",
	"currentGameweek",
	"editableGameweek",
	"startTime",
	"endTime",
])
@setTo("details", IN_DETAILS)
@serialize(IN_DETAILS)
@mixin(formation)
export class Tournament extends Resource {
	declare static all: Tournament[];

	/** The creator of a user-made tournament. */
	declare user: User | undefined;
	declare matchCollection: MatchCollection | undefined;
	declare whiteLabel: WhiteLabel | undefined;
	/** The leading entry. */
	declare leader: FantasyTeam | undefined;
	declare wildcards: Wildcard[];
	declare fantasyTeams: FantasyTeam[];
	declare predictions: Prediction[];
	declare predictionRules: PredictionRule[];
	declare questions: Question[];
	declare readonly realPlayerMatchStats: RealPlayerMatchStat[];

	declare readonly gameweeks: number[] | undefined;
	declare readonly realMatches: RealMatch[] | undefined;
	declare readonly seasons: Season[] | undefined;
	declare readonly gameweekBadge: string | undefined;
	declare readonly viewableGameweek: number | undefined;
	declare readonly currentGameweek: number | undefined;
	declare readonly editableGameweek: number | undefined;
	declare readonly startTime: Dayjs | undefined;
	declare readonly endTime: Dayjs | undefined;

	declare readonly minPlayers: Players;
	declare readonly maxPlayers: Players;
	declare readonly maxTotal: Players;

	declare details: Details | undefined;
	declare jackpotLimits: Record<string, number> | null | undefined;
	declare predictionType: string | null | undefined;
	declare subtractiveRake: number | null | undefined;
	declare gppCoverage: number | null | undefined;

	@property(Number) accessor rake!: number;
	@property(Number) accessor buyIn!: number;
	/** In millions. */
	@property(Number) accessor budget!: number;
	@property(Number) accessor prizePoolAmount!: number;
	@property(Number) accessor guaranteedPrizePoolAmount!: number;
	@property(Number) accessor satelliteCount!: number;
	@property(Number) accessor satelliteCost!: number;

	declare type: TournamentType;
	declare gameType: string;
	declare status: TournamentStatus;
	/** Only some answers say so. */
	declare isStarted: boolean | undefined;
	declare userId: number | null | undefined;
	declare whiteLabelId: number | undefined;
	declare matchCollectionId: number | undefined;
	declare leaderId: number | null | undefined;

	declare guaranteedPrizePool: boolean | undefined;
	declare freeroll: boolean | undefined;
	declare ticketOnly: boolean | undefined;
	declare prizeDistributionType: string | null | undefined;
	declare prizeDistributionRatio: number | null | undefined;
	/** Fixed prizes: a text for each place. */
	declare prizes: string[] | null | undefined;
	declare prizesShort: string | null | undefined;

	declare substitutes: number | undefined;
	declare goalkeeperSubstitutes: number | undefined;
	declare maxPlayersPerTeam: number | undefined;
	declare captains: number | undefined;
	declare maxTransfersTotal: number | null | undefined;
	/** Points for each transfer beyond the free ones. */
	declare transferPenalty: number | undefined;

	declare fantasyTeamsCount: number | undefined;
	/** Users with an entry. */
	declare entrantsCount: number | undefined;
	/** No limit with 0; two entries play head to head. */
	declare maxFantasyTeams: number | undefined;
	declare maxFantasyTeamsPerUser: number | undefined;
	/** Entries of the signed-in user. */
	declare userTeamsCount: number | undefined;
	/** The last round that still takes entries. */
	declare lateJoin: number | null | undefined;
	declare suspended: boolean | undefined;
	declare passwordProtected: boolean | undefined;
	declare chatEnabled: boolean | undefined;
	declare dummy: boolean | null | undefined;
	declare copies: number | null | undefined;
	/** The invitation to a private tournament. */
	declare token: string | null | undefined;
	declare campaignCode: string | null | undefined;
	declare pinnedAt: string | null | undefined;
	declare winnerDeclaredAt: string | null | undefined;

	static get statuses(): TournamentStatus[] {
		return [
			"waiting",
			"in_progress",
			"pending_confirmation",
			"closed",
			"cancelled",
		];
	}

	// --- costs -------------------------------------------------------------------------------

	/** What an entry costs. */
	get cost(): number {
		return exact((this.buyIn || 0) + (this.rake || 0));
	}
	set cost(_value: unknown) {
		// Always the sum.
	}

	/** Whether the operator's share comes on top of the buy-in or out of the pool. */
	get rakeType(): "subtractive" | "buyIn" {
		return this.type === "dreamteam" || this.type === "pickem"
			? "subtractive"
			: "buyIn";
	}

	get rakeFraction(): number {
		return rakeFraction(this.buyIn || 0, this.maxFantasyTeams);
	}

	/** The rake that a tournament being created will have. */
	get rakeDynamic(): number {
		return exact((this.buyIn || 0) * this.rakeFraction);
	}

	get rakeSubtractive(): number {
		return exact(((this.buyIn || 0) * (this.subtractiveRake || 0)) / 100);
	}

	/** What an entry to a tournament being created will cost. */
	get totalCost(): number {
		const buyIn = this.buyIn || 0;
		return this.rakeType === "subtractive"
			? buyIn
			: exact(buyIn + this.rakeDynamic);
	}

	// --- prizes ------------------------------------------------------------------------------

	/** The pool that the entries so far produce. */
	get prizePoolDynamic(): number {
		return prizePool(this);
	}

	/** What the operator adds to reach the guarantee. */
	get missedGuarantee(): number {
		const paid = (this.buyIn || 0) * (this.fantasyTeamsCount || 0);
		return Math.max(0, exact((this.guaranteedPrizePoolAmount || 0) - paid));
	}

	/**
	 * What there is to win, as every screen shows it: the sum that the server has counted. Before the
	 * second entry it is what two would make, so that it doesn't fall when the first one comes. What was
	 * called off pays nobody.
	 */
	get prizePool(): number {
		if (this.status === "cancelled") return 0;
		const { fantasyTeamsCount = 0, prizePoolAmount: counted } = this;
		if (fantasyTeamsCount === 1 && this.status === "waiting") {
			const { pool } = this.prizeForecast({ fantasyTeamsCount: 2 });
			return Math.max(counted || 0, pool);
		}
		const isCounted = fantasyTeamsCount ? counted !== undefined : counted > 0;
		return isCounted ? counted : this.prizePoolDynamic;
	}

	/** The prizes by place, best first; none for a type whose places have no fixed prize. */
	get prizeDistribution(): readonly number[] | undefined {
		return this.prizesFrom("prizes", this);
	}

	/**
	 * The pool and the prizes for another number of entries, or another pool; without either, for the
	 * entries so far. The record stays as it is.
	 */
	prizeForecast(
		trial: { fantasyTeamsCount?: number; prizePoolAmount?: number } = {},
	): { pool: number; prizes: readonly number[] | undefined } {
		const terms: PrizeTerms = {
			buyIn: this.buyIn,
			guaranteedPrizePoolAmount: this.guaranteedPrizePoolAmount,
			prizeDistributionType: this.prizeDistributionType,
			prizeDistributionRatio: this.prizeDistributionRatio,
			satelliteCost: this.satelliteCost,
			gppCoverage: this.gppCoverage,
			subtractiveRake: this.subtractiveRake,
			fantasyTeamsCount: trial.fantasyTeamsCount ?? this.fantasyTeamsCount,
		};
		const pool = trial.prizePoolAmount ?? prizePool(terms);
		return {
			pool,
			prizes: this.prizesFrom("forecast", { ...terms, prizePoolAmount: pool }),
		};
	}

	private prizesFrom(
		name: string,
		terms: PrizeTerms,
	): readonly number[] | undefined {
		const version = [
			terms.prizePoolAmount,
			terms.fantasyTeamsCount,
			terms.buyIn,
			terms.prizeDistributionType,
			terms.prizeDistributionRatio,
			terms.satelliteCost,
		];
		return memoize(name, this, version, () => prizesOf(terms));
	}

	get normalDistribution(): number[] {
		return distributions.normal(this);
	}

	get entrantsBasedDistribution(): number[] {
		return this.normalDistribution;
	}

	get doubleOrNothingDistribution(): number[] {
		return distributions.doubleOrNothing(this);
	}

	get winnerTakesAllDistribution(): number[] {
		return distributions.winnerTakesAll(this);
	}

	get satelliteDistribution(): number[] {
		return distributions.satellite(this);
	}

	/** The tournament whose seats are won here, as far as it is known. */
	get satelliteTarget(): Tournament | undefined {
		const id = Number(this.details?.satellite_tournament);
		return id ? Tournament.all.find((one) => one.id === id) : undefined;
	}

	get satelliteTickets(): number {
		return satelliteTickets(this);
	}

	get hasPrizes(): boolean {
		return Boolean(this.prizes?.some(Boolean));
	}

	/** The fixed prizes in a line. */
	get prizeText(): string | undefined {
		if (!this.hasPrizes) return undefined;
		return this.prizesShort || this.prizes?.[0]?.split("\n")[0];
	}

	/** The places, counted from 0, that each fixed prize goes to. */
	get prizesGrouped(): Map<string, number[]> {
		const places = new Map<string, number[]>();
		for (const [place, prize] of (this.prizes ?? []).entries()) {
			const known = places.get(prize);
			if (known) known.push(place);
			else places.set(prize, [place]);
		}
		return places;
	}

	get jackpotLimit(): number {
		return Number(Object.keys(this.jackpotLimits ?? {})[0] ?? 0);
	}
	set jackpotLimit(value: number | string) {
		this.jackpotLimits = { [value]: 1 };
	}

	// --- entering ----------------------------------------------------------------------------

	/** How many more entries fit in; infinitely many where nothing limits them. */
	get placesLeft(): number {
		const { fantasyTeamsCount = 0, maxFantasyTeams } = this;
		const places = Number(maxFantasyTeams) || Number.POSITIVE_INFINITY;
		return Math.max(0, places - fantasyTeamsCount);
	}

	/** How many entries one user may have. */
	get entriesPerUser(): number {
		return Number(this.maxFantasyTeamsPerUser) || Number.POSITIVE_INFINITY;
	}

	/** Whether entries are taken for the start. */
	get isRegistrationOpen(): boolean {
		const isOver = this.registrationTime?.isBefore(serverNow());
		return this.status === "waiting" && !isOver;
	}

	/** The last round for which late entries are taken, if any are. Nobody forecasts what has begun. */
	private get lastLateRound(): number {
		if (this.isForecast) return 0;
		return this.lateJoin || this.details?.late_join || 0;
	}

	/** Whether entries are taken for the rounds that are left. */
	get isLateEntryOpen(): boolean {
		const { editableGameweek, lastLateRound, status } = this;
		const isOn = status === "waiting" || status === "in_progress";
		return isOn && !!editableGameweek && editableGameweek <= lastLateRound;
	}

	/** Whether it takes no more entries. One that doesn't tell its status may still do. */
	get isClosed(): boolean {
		const isOpen = this.isRegistrationOpen || this.isLateEntryOpen;
		return Boolean(this.status) && !isOpen;
	}

	/** When the last entries are taken: at the start, or with late entry when its last round begins. */
	get closingTime(): Dayjs | undefined {
		const { startTimes } = this.matchCollection ?? {};
		return startTimes?.[this.lastLateRound] ?? this.registrationTime;
	}

	// --- time --------------------------------------------------------------------------------

	get registrationTime(): Dayjs | undefined {
		return time(this.startTime);
	}
	set registrationTime(_value: unknown) {
		// The match collection tells.
	}

	/** When the next thing happens: the start, and from then on the end. */
	get relevantTime(): Dayjs | undefined {
		return this.status === "waiting" || this.status === "cancelled"
			? this.registrationTime
			: this.endTime;
	}

	/** How far the tournament has come, in per cent; before the start, how close that is. */
	get progress(): number {
		const start = this.registrationTime?.valueOf() ?? Number.NaN;
		const now = serverNow();
		if (this.status === "in_progress") {
			const end = this.relevantTime?.valueOf() ?? Number.NaN;
			return ((now - start) / (end - start)) * 100 || 0;
		}
		if (this.status !== "waiting") return 100;
		// Registration is about to close once the start has passed.
		const span = Math.max((start - now) / 1_000_000, 1);
		return Math.floor(100 - 10 * clamp(Math.log(span), 0, 10)) || 0;
	}

	get isPinned(): boolean | undefined {
		if (!this.pinnedAt || !this.matchCollection) return undefined;
		const now = serverNow();
		const start = this.startTime?.valueOf() ?? Number.NaN;
		return Date.parse(this.pinnedAt) <= now && now <= start;
	}

	// --- rules -------------------------------------------------------------------------------

	get sport(): SportName | undefined {
		return sportOf(this.gameType);
	}

	get positions(): readonly PositionName[] {
		return positionsOf(this.gameType);
	}

	get listPositions(): readonly PositionName[] {
		return this.gameType === "horses" ? HORSE_POSITIONS : this.positions;
	}

	get hasTeams(): boolean {
		return this.sport !== "golf" && this.sport !== "horses";
	}

	private get hasRounds(): boolean {
		return (this.gameweeks?.length ?? 0) > 1;
	}

	get priceContext(): PriceContext {
		return this.hasRounds ? "season" : "gameweek";
	}

	/** The players on the field. */
	get fieldPlayers(): number | undefined {
		return this.maxPlayers.total;
	}

	/** What a captain's points are multiplied by. */
	get captainBonus(): number {
		return 1 + (sportRules[this.sport ?? ""]?.captain ?? 1);
	}

	/** The free transfers of a round; infinite where nothing limits them. */
	get maxTransfersPerGameweek(): number | undefined {
		const stored = kept<number>(this, "maxTransfersPerGameweek");
		return Number(stored) < 0 ? Number.POSITIVE_INFINITY : stored;
	}
	set maxTransfersPerGameweek(value: number | null | undefined) {
		const stored = value === Number.POSITIVE_INFINITY ? -1 : value;
		keep(this, "maxTransfersPerGameweek", stored ?? undefined);
	}

	get hasTransferPenalty(): boolean {
		// A form gives the limit as it was typed.
		const most = Number(this.maxTransfersPerGameweek);
		return this.hasRounds && Number.isFinite(most);
	}

	get stages(): Record<string, number> | undefined {
		return this.details?.stages;
	}
	set stages(value: Record<string, number> | undefined) {
		this.details ??= {};
		this.details.stages = value;
	}

	/** The last round of the stage that is being played. */
	get currentStage(): number | undefined {
		return stageOf(this.stages, this.currentGameweek);
	}

	get editableStage(): number | undefined {
		return stageOf(this.stages, this.editableGameweek);
	}

	// --- other -------------------------------------------------------------------------------

	/** Its own name, else one made of seasons and times. */
	get name(): string | undefined {
		return kept<string>(this, "name") || this.matchCollection?.name;
	}
	set name(value: string | null | undefined) {
		keep(this, "name", value ?? undefined);
	}

	get matchInCollections(): MatchInCollection[] {
		return this.matchCollection?.matchInCollections ?? [];
	}

	get leagueNames(): string {
		return (this.seasons ?? [])
			.map(({ displayName }) => displayName)
			.join(", ");
	}

	get isComposite(): boolean {
		return this.hasRounds || Boolean(this.details?.sub_tournaments);
	}

	get isDummy(): boolean {
		return Boolean(this.dummy ?? this.details?.dummy);
	}

	/** Whether entries foretell something instead of having a line-up. */
	get isForecast(): boolean {
		return this.type === "prediction" || this.type === "pickem";
	}

	/** Whether the game is to guess the scores of matches. */
	get isGuessScore(): boolean {
		return this.details?.predictionType === "question";
	}

	/** The saved entries of a user. */
	userTeams(user: User): FantasyTeam[] {
		return this.fantasyTeams.filter(
			(team) => team.id > 0 && team.user === user,
		);
	}

	positionKey(position?: string | null, namespace?: string): string {
		return positionKey(this.sport, position, namespace);
	}

	override toJSON(): Record<string, unknown> {
		return {
			...super.toJSON(),
			name: kept(this, "name"),
			maxTransfersPerGameweek: kept(this, "maxTransfersPerGameweek"),
		};
	}
}

declare global {
	interface GameRecords {
		Tournament: Tournament;
	}
	interface AnswerValues {
		/** The invitation to a private tournament. */
		token: string;
		/** How many there are, by sport and lobby category, by sport, and by category and season. */
		tournamentTabs: Record<string, Record<string, number>>;
		tournamentSports: Record<string, number | string>;
		tournamentSeasons: Record<string, Record<string, number>>;
	}
}
