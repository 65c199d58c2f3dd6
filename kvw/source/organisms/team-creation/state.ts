import type { Dayjs } from "dayjs";
import type { PositionName, SportName } from "../../../../kelvane-rules";
import { ComponentElement } from "../../lib/component";
import type { FantasyPlayer } from "../../models/fantasy-player";
import type { FantasyPlayerCollection } from "../../models/fantasy-player-collection";
import type { FantasyTeam } from "../../models/fantasy-team";
import type { Gameweek } from "../../models/gameweek";
import type { MatchCollection } from "../../models/match-collection";
import type { RealMatch } from "../../models/real-match";
import type { RealTeamMembership } from "../../models/real-team-membership";
import { round } from "../../models/rounding";
import type { Season } from "../../models/season";
import type { Tournament } from "../../models/tournament";
import type { TournamentTicket } from "../../models/tournament-ticket";
import type { User } from "../../models/user";
import type { WhiteLabel } from "../../models/white-label";
import type { Wildcard } from "../../models/wildcard";
import type { WildcardActivation } from "../../models/wildcard-activation";
import screen from "../../services/page/screen";
import {
	countedTransfers,
	penaltyOf,
} from "../../services/teams/transfer-costs";
import type { Translate } from "../../services/texts/translation";
import {
	state as changes,
	type TransferState,
} from "../../services/track-transfers";
import type { PlayerFilter } from "../player-table/filter";

/** The changes of an entry, how many transfers count, and how many cost nothing. */
interface Transfers {
	readonly changes: TransferState;
	readonly made: number;
	readonly free: number;
}

/**
 * What the team builder knows: its attributes, the records it works on, and the figures that the
 * screen shows. Nothing here changes anything.
 */
export abstract class BuilderState extends ComponentElement {
	declare t: Translate;

	declare context: string | undefined;
	declare team: FantasyTeam | undefined;
	declare tournament: Tournament | undefined;
	declare dragPlayer: FantasyPlayer | undefined;
	declare token: string | undefined;
	declare financial: string | undefined;
	declare teamtoken: string | undefined;
	declare showPosition: string | undefined;
	declare skipRelated: boolean;
	declare accountBalance: number | undefined;
	declare skipConfirm: boolean;
	declare showNet: boolean;
	declare preventSubmit: boolean;
	declare preventSave: boolean;
	declare round: number | undefined;
	declare tournamentTicket: TournamentTicket | undefined;
	declare gwAsDate: boolean;
	declare openAccordion: string | undefined;

	// --- loaded ------------------------------------------------------------------------------

	user?: User | undefined;
	whiteLabel?: WhiteLabel | undefined;
	tournamentTickets: readonly TournamentTicket[] = [];

	/** The line-up in the making; never the stored one. */
	fantasyPlayerCollection?: FantasyPlayerCollection | undefined;
	/** The round that is being built. */
	gameweek?: Gameweek | undefined;
	/** Transfers made so far in the tournament, and the stage of each. */
	transferTotal?: number | undefined;
	stageTransfers?: readonly { stage?: number | string | null }[] | undefined;
	/** Those whom the pick list offers, once it has them. */
	realTeamMemberships?: readonly RealTeamMembership[] | undefined;
	/** Whether anything is known of the clubs' line-ups. */
	hasLineups = false;
	/** Why the start has failed: the screen tells it, and offers to try again with `init`. */
	failure?: unknown;
	/** The line-up has been entered: from here another press would pay again. */
	isSaved = false;
	/**
	 * The transfers as they are being saved. From then on the round counts them, too, and the tracker
	 * serves others.
	 */
	savedTransfers?: Transfers | undefined;
	/** Whether the services took the user for a guest, and nothing shows yet that they know him again. */
	isAskedToSignIn = false;
	/** Who was sent last without an answer, as `placesOf` tells. */
	sent?: string | undefined;

	// --- screen ------------------------------------------------------------------------------

	/** The pick list's filter as JSON text. */
	filter = "{}";
	/** Whether the pick list lies over a phone's page. */
	showPlayerList = false;
	readonly finishTabs = ["validity", "history"] as const;
	finishTab: string = "validity";
	/** The round of the fixtures; the one being built without it. */
	fixtureRound?: number | undefined;
	/** A submit was refused: what is missing shows itself for a moment. */
	missingInFocus = false;
	/** A pick was refused, and why. */
	showerror = false;
	errorMsg = "";

	#page = 0;

	/** The page of the pick list, from 0. */
	get playerTablePage(): number {
		return this.#page;
	}
	set playerTablePage(page: number) {
		this.#page = page;
		this.render();
	}

	get playerTableSize(): number {
		return screen.isDevice ? 20 : 19;
	}

	/** The length of the name that is searched; false without one. */
	get nameFilter(): number | false {
		return this.filters.name?.length || false;
	}

	get filters(): PlayerFilter {
		return JSON.parse(this.filter) as PlayerFilter;
	}

	// --- tournament --------------------------------------------------------------------------

	get sport(): SportName | undefined {
		return this.tournament?.sport;
	}

	get skiSport(): boolean {
		return this.sport === "cc_ski";
	}

	get seasons(): readonly Season[] | undefined {
		return this.tournament?.seasons;
	}

	get matchCollection(): MatchCollection | undefined {
		return this.tournament?.matchCollection;
	}

	get positions(): readonly PositionName[] {
		return this.tournament?.listPositions ?? [];
	}

	get startTime(): Dayjs | undefined {
		const { editableGameweek } = this.tournament ?? {};
		return this.matchCollection?.startTimes?.[editableGameweek ?? 0];
	}

	/** The race day that the line-up is for. */
	get upcomingStage(): RealMatch | undefined {
		const { editableGameweek, realMatches } = this.tournament ?? {};
		return realMatches?.find(
			({ bout, gameweek }) => !bout && gameweek === editableGameweek,
		);
	}

	/** What a player counts as whose club has told no line-up. */
	get statusFallback(): string {
		return this.hasLineups && this.sport === "football"
			? "refuted"
			: "available";
	}

	get isTicket(): boolean {
		const { tournament } = this;
		return Boolean(
			tournament &&
				this.tournamentTickets.some((ticket) => ticket.isValidFor(tournament)),
		);
	}

	get autosaveOnly(): boolean {
		return Boolean(this.whiteLabel?.savedTeamsOnly);
	}

	get autoUpdateTeams(): boolean {
		return this.autosaveOnly;
	}

	// --- line-up -----------------------------------------------------------------------------

	get currentPlayers(): number | false {
		return this.fantasyPlayerCollection?.fantasyPlayers.length ?? false;
	}

	get maxPlayers(): number | undefined {
		return this.tournament?.maxTotal.total;
	}

	/** Whether there are as many players as there have to be. */
	get requiredPlayers(): boolean {
		return this.currentPlayers === this.maxPlayers;
	}

	/** The small formations have no places that must be filled, so they hold only when all are. */
	get reducedFormations(): boolean {
		const { gameType } = this.tournament ?? {};
		const isSmall = gameType === "flexi_five" || gameType === "flexi_six";
		return isSmall && !this.requiredPlayers;
	}

	get captaincyFilled(): boolean {
		const { captains = 0 } = this.tournament ?? {};
		if (!captains) return true;
		const lineUp = this.fantasyPlayerCollection;
		return Boolean(lineUp?.captain && (captains < 2 || lineUp.viceCaptain));
	}

	/** The captain; without one, what asks for him. */
	get currentCaptain(): FantasyPlayer | { name: string } {
		const { captain } = this.fantasyPlayerCollection ?? {};
		return captain ?? { name: this.t("choose_captain") };
	}

	get currentViceCaptain(): FantasyPlayer | { name: string } {
		const { viceCaptain } = this.fantasyPlayerCollection ?? {};
		return viceCaptain ?? { name: this.t("choose_vice_captain") };
	}

	// --- money, in millions ------------------------------------------------------------------

	get usedBudget(): number | undefined {
		return this.gameweek && round(this.gameweek.totalCost, 2);
	}

	get availableBudget(): number {
		return round(Number(this.gameweek?.funds ?? 0), 1);
	}

	get remainingBudget(): number {
		return round(this.availableBudget - (this.usedBudget ?? 0), 1);
	}

	get overBudget(): boolean {
		return (this.usedBudget ?? 0) > this.availableBudget;
	}

	/** An amount as the tournament's season writes it. */
	displayBudget(amount: number): string | undefined {
		const [season] = this.seasons ?? [];
		return season?.formatPrice(amount, season.isHorses);
	}

	// --- changes of an entry -----------------------------------------------------------------

	get changeCount(): number {
		const { internal, transfers } = changes();
		return transfers.length + internal.length;
	}

	/** What was sent without an answer may be stored, and then the first line-up is a change, too. */
	get hasChanges(): boolean {
		return this.changeCount > 0 || this.sent !== undefined;
	}

	get transfers(): Transfers {
		const { gameweek, savedTransfers } = this;
		return (
			savedTransfers ?? {
				changes: changes(),
				made: countedTransfers(gameweek),
				free: gameweek?.freeTransfers ?? 0,
			}
		);
	}

	get transferCount(): number {
		return this.transfers.made;
	}

	/** The points that the transfers cost. */
	get transferCost(): number {
		const { free, made } = this.transfers;
		return penaltyOf(made, free, this.tournament?.transferPenalty ?? 0);
	}

	get remainingTransferTotal(): number {
		return (
			(this.tournament?.maxTransfersTotal ?? 0) - (this.transferTotal ?? 0)
		);
	}

	get remainingFreeTransfers(): number {
		const { free, made } = this.transfers;
		const left = free - made;
		const hasLimit = (this.tournament?.maxTransfersTotal ?? null) !== null;
		return hasLimit ? Math.min(left, this.remainingTransferTotal) : left;
	}

	get remainingTransferStage(): number {
		const { editableStage, stages } = this.tournament ?? {};
		const most = editableStage && stages?.[editableStage];
		if (!most) return 0;
		const made = (this.stageTransfers ?? []).filter(
			({ stage }) => Number(stage) === editableStage,
		);
		return most - made.length;
	}

	get wildcardActivations(): readonly WildcardActivation[] {
		return this.team?.wildcardActivations ?? [];
	}

	/** The wildcards that can be played in this round: none where one has been. */
	get availableWildcards(): readonly Wildcard[] {
		const { gameweek, tournament, wildcardActivations: played } = this;
		const number = gameweek?.gameweek;
		if (!number || gameweek.wildcardActivation) return [];
		if (played.some(({ round }) => round === number)) return [];
		return (tournament?.wildcards ?? []).filter(
			(wildcard) =>
				wildcard.availableFor(number) &&
				!played.some(({ wildcardId }) => wildcardId === wildcard.id),
		);
	}

	// --- readiness ---------------------------------------------------------------------------

	/** Whether the line-up can't be entered yet; nothing as long as there is none. */
	get cantSubmit(): boolean | undefined {
		const { fantasyPlayerCollection, gameweek, team, transferCount } = this;
		if (!gameweek || !team || !fantasyPlayerCollection) return undefined;
		const { maxTransfersTotal = null, stages } = this.tournament ?? {};
		const hasLimit = gameweek.penalizable && maxTransfersTotal !== null;
		return (
			this.isSaved ||
			Boolean(team.$isSubmitting) ||
			fantasyPlayerCollection.status !== "ready" ||
			gameweek.budget < 0 ||
			(this.context === "edit" && !this.hasChanges) ||
			Boolean(stages && this.remainingTransferStage < transferCount) ||
			(hasLimit && this.remainingTransferTotal < transferCount)
		);
	}
}
