import { Attribute, Component, factory, Template } from "../../lib/component";
import type { Changes } from "../../lib/frame";
import { RealPlayer } from "../../models/real-player";
import { RealTeam } from "../../models/real-team";
import { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import { WhiteLabel } from "../../models/white-label";
import type { WhiteLabelSeason } from "../../models/white-label-season";
import type { EditFixtures } from "../../molecules/edit-fixtures/edit-fixtures";
import type { MatchGroup } from "../../molecules/edit-fixtures/match-groups";
import emitter from "../../services/emitter";
import { SmallTask, Task } from "../../services/loading/task";
import { loadViewer } from "../../services/loading/viewer";
import { signedIn } from "../../services/network/login-token";
import { A_WHILE, notify, notifyFailure } from "../../services/overlays/notify";
import { Reading } from "../../services/page/reading";
import { reveal } from "../../services/page/reveal";
import { Translation } from "../../services/texts/translation";
import "../../atoms/action-bar/action-bar";
import "../../atoms/button/button";
import "../../atoms/calendar/calendar";
import "../../atoms/chip/chip";
import "../../atoms/chip-collection/chip-collection";
import "../../atoms/form-control/form-control";
import "../../atoms/icons/icons";
import "../../atoms/select/select";
import "../../atoms/tab/tab";
import "../../atoms/tabs/tabs";
import "../../atoms/toggle/toggle";
import "../../molecules/edit-fixtures/edit-fixtures";
import "../../molecules/seasons/seasons";
import "../../molecules/sport-selector/sport-selector";
import "../edit-pickem/edit-pickem";
import "../questions-create/questions-create";
import type { PickemType, PlayerRows } from "./body";
import type { Draft } from "./draft";
import { affiliateValues, newTournament } from "./flavours";
import { type Missing, missingIn, places } from "./missing";
import { Options } from "./options/options";
import { type PredictionRow, PredictionRows } from "./prediction-rows";
import {
	jackpotPrizesFrom,
	type StoredForm,
	stillToCome,
	teamsIn,
} from "./restore";
import { submit } from "./submit";
import template from "./template";

/** What decides how a tournament begins. */
const FLAVOURS = [
	"head-to-head",
	"predictions",
	"guess-score",
	"pickem",
	"type",
];

/**
 * The form that makes tournaments of every kind. Its parts have folders of their own: `settings` the
 * figures of the rules, `prizes` what costs and wins money, `options` the rest.
 *
 * `attached` begins a new tournament, also when the form is on the screen already; `restore` goes on
 * with a stored one.
 *
 * @attr {Season} season whose matches to come are offered
 * @attr {String} price-context "gameweek", "season" or "dummy"
 * @attr {Boolean} prevent-submit nobody is signed in: a press fires `attempt:submit`
 * @attr {String} financial the currency; without one there is no money to share out
 * @attr {Boolean} preview-payouts
 * @attr {Boolean} head-to-head
 * @attr {Number} min-buy-in
 * @attr {Number} max-buy-in
 * @attr {Boolean} predictions
 * @attr {Boolean} guess-score
 * @attr {Boolean} pickem
 * @attr {String} sport
 * @attr {String} type "dreamteam", else it is a fantasy tournament
 * @fires saved:tournament {tournament, token} the bus has it, too; private ones have a token
 * @fires tournament:submiterror {err, total, financial}
 * @fires attempt:submit {component} call its `submit` once somebody has signed in
 */
@Component("kv")
@Template(template)
@Translation("create_tournament")
@Attribute("season", Season)
@Attribute("price-context", String)
@Attribute("prevent-submit", Boolean)
@Attribute("financial", String)
@Attribute("preview-payouts", Boolean)
@Attribute("head-to-head", Boolean)
@Attribute("min-buy-in", Number)
@Attribute("max-buy-in", Number)
@Attribute("predictions", Boolean)
@Attribute("guess-score", Boolean)
@Attribute("pickem", Boolean)
@Attribute("sport", String)
@Attribute("type", String)
export class CreateTournament extends Options {
	declare fires: {
		"saved:tournament": { tournament: Tournament; token?: string | undefined };
		"tournament:submiterror": {
			err: unknown;
			total: number;
			financial: string | undefined;
		};
		"attempt:submit": { component: CreateTournament };
	};

	whiteLabelSeasons: readonly WhiteLabelSeason[] = [];
	/** What can be played, in the order of the brand. */
	seasons: readonly Season[] = [];
	/** The sports of these seasons. There is nothing to count. */
	sports: Record<string, 0> = {};

	pickemTab: PickemType = "3way";
	/** The rows that the pick'em builder has handed over. */
	playerRows: PlayerRows = [];

	/** The tournament that is on its way. It may be that of a form that people have left. */
	#sent: Draft | undefined;
	/** The one that the host leads on to. */
	#made: Draft | undefined;

	readonly reading = new Reading(this);
	readonly #rows = new PredictionRows();
	#isListening = false;
	/** How many teams play in a restored tournament, whose figures were fitted to them before. */
	#restoredTeams: number | undefined;
	/** The price context in which somebody chose the season: it stays when those of the context come. */
	#chosenIn: string | undefined;
	/** What is to be restored once everything is there. */
	#stored: StoredForm | undefined;

	// --- what it loads -----------------------------------------------------------------------------

	/** Who makes the tournament, and what can be played. A guest has no user. */
	readonly start = new Task(
		this,
		async () => {
			const [{ user, whiteLabel }, { whiteLabelSeasons }] = await Promise.all([
				loadViewer(),
				this.#loadSeasons(),
			]);
			return { user, whiteLabel, whiteLabelSeasons };
		},
		"whiteLabelSeasons",
	).take(({ user, whiteLabel, whiteLabelSeasons }) => {
		this.user = user;
		this.whiteLabel = whiteLabel;
		this.#begin(whiteLabelSeasons);
	});

	/** What can be played in another price context. */
	readonly offer = new SmallTask(
		this,
		() => this.#loadSeasons(),
		"whiteLabelSeasons",
	);

	/** The brands that a super administrator may offer the tournament to. */
	readonly brands = new SmallTask(
		this,
		() => WhiteLabel.load(),
		"networks",
		"whiteLabels",
	).take(({ networks, whiteLabels }) => {
		this.networks = networks;
		this.whiteLabels = whiteLabels;
	});

	#loadSeasons() {
		const { predictions, priceContext } = this;
		return Season.load("@me", predictions ? {} : { context: priceContext });
	}

	// --- a new tournament --------------------------------------------------------------------------

	override attached() {
		// The players of a pick'em are those of football.
		if (this.pickem) this.sport = "football";
		this.sport ??= "football";
		this.priceContext ??= "gameweek";
		this.prizeType = "money";
		this.userCreatedType = this.headToHead ? "headToHead" : undefined;
		this.#listen();
		this.start.run();
	}

	override detached() {
		this.userCreatedType = undefined;
		this.tournament = undefined;
	}

	/** Hosts call `attached` of a form that has been listening all the time. */
	#listen() {
		if (this.#isListening) return;
		this.#isListening = true;
		this.whileAttached(() => {
			this.#isListening = false;
		});
		this.listen(emitter, "pickem:saveTournament", ({ playerRows }) => {
			this.playerRows = playerRows;
			this.save();
		});
		this.reading.watch();
		this.listen(this, "questionsChanged", () => this.render());
	}

	override changed(changes: Changes) {
		if (!FLAVOURS.some((name) => changes.has(name))) return;
		this.attached();
		this.picker?.reset();
	}

	#begin(whiteLabelSeasons: readonly WhiteLabelSeason[]) {
		this.tournament?.remove();
		this.tournament = newTournament(this);
		this.pickemTab = "3way";
		this.jackpotDefaultPrize = { count: 1, percentage: 100 };
		this.jackpotPrizes = [{ count: 1, percentage: 100 }];
		this.#restoredTeams = undefined;
		this.#chosenIn = undefined;
		this.#take(whiteLabelSeasons);
		const [gameType] = this.gameTypes;
		const isOther = !this.pickem && gameType !== this.tournament.gameType;
		this.updateFormation(isOther ? { value: gameType } : undefined);
		this.#meet();
		const stored = this.#stored;
		this.#stored = undefined;
		// The load counts as done by then.
		if (stored) this.render(() => this.restore(stored));
	}

	/** Fits the form to who makes the tournament. */
	#meet() {
		const { tournament, user, whiteLabel } = this;
		if (!tournament) return;
		tournament.user = user;
		tournament.whiteLabel = whiteLabel;
		if (whiteLabel) this.labels[whiteLabel.id] = true;
		if (user?.isSuperAdmin) this.brands.run();
		this.accesses = this.isAffiliate ? ["private"] : ["public", "private"];
		if (this.isAffiliate) Object.assign(tournament, affiliateValues);
		this.render();
	}

	/** Goes on with a tournament that was stored with its gameweeks, in whichever context that was. */
	restore(stored: StoredForm) {
		if (this.start.state !== "loaded") {
			this.#stored = stored;
			return;
		}
		const { priceContext = this.priceContext } = stored;
		const customGws = stillToCome(stored.customGws);
		const { id: _, ...fields } = stored.tournament;
		const season = stored.season ? Season.instance(stored.season) : this.season;
		this.tournament?.remove();
		this.tournament = Tournament.create(fields) as Draft;
		const {
			hasPrizes,
			maxFantasyTeams = 0,
			prizeDistributionType,
		} = this.tournament;
		this.prizeType = hasPrizes ? "prizes" : "money";
		if (prizeDistributionType === "jackpot")
			this.jackpotPrizes = jackpotPrizesFrom(fields);
		if (this.headToHead)
			this.userCreatedType = maxFantasyTeams > 2 ? "draftAndGo" : "headToHead";
		this.#restoredTeams = teamsIn(customGws);
		this.priceContext = priceContext;
		this.chooseSeason(season);
		this.sport = season?.sport ?? this.sport;
		this.render(() => this.picker?.restore(customGws, priceContext));
	}

	/** The figures of a restored tournament stay until other teams play. */
	override onMatchesChange(event: { teams: number }) {
		this.fitRounds();
		if (event.teams === this.#restoredTeams) {
			this.render();
			return;
		}
		this.#restoredTeams = undefined;
		super.onMatchesChange(event);
	}

	// --- seasons and sports ------------------------------------------------------------------------

	#take(whiteLabelSeasons: readonly WhiteLabelSeason[]) {
		const offered = whiteLabelSeasons.filter(
			({ sport }) => !this.pickem || sport === "football",
		);
		this.whiteLabelSeasons = offered;
		this.seasons = offered.flatMap(({ season }) => season ?? []);
		this.sports = Object.fromEntries(
			offered.map(({ sport }) => [sport, 0 as const]),
		);
		if (this.#chosenIn !== this.priceContext) this.#chooseFirstSeason();
	}

	#chooseFirstSeason() {
		this.#turnTo(this.seasons.find(({ gameType }) => gameType === this.sport));
		this.#chosenIn = undefined;
	}

	chooseSeason(season: Season | undefined) {
		this.#turnTo(season);
		this.#chosenIn = this.priceContext;
	}

	/** The picker is told at once: until the next drawing, people could choose matches of the last season. */
	#turnTo(season: Season | undefined) {
		this.season = season;
		if (this.picker) this.picker.season = season;
	}

	changeSport({ sport }: { sport: string }) {
		const isOther = sport !== this.sport;
		this.sport = sport;
		this.#chooseFirstSeason();
		if (isOther) this.#dropMatches();
		this.updateFormation({ value: this.gameTypes[0] });
	}

	/** Gives up what is played, and the questions about it. */
	#dropMatches() {
		this.picker?.reset();
		for (const question of this.tournament?.questions ?? []) question.remove();
	}

	/** The questions of a forecast are about teams and players, which the season's records bring. */
	seasonChange() {
		const { predictions, season, sport } = this;
		if (!predictions || !season) return;
		const { id } = season;
		Promise.all([
			RealTeam.load({ season_id: id }),
			RealPlayer.load({ season_id: id, sport }),
		]).catch(console.warn);
	}

	async priceContextChange(_now: string | null, before: string | null) {
		if (before === null) return;
		const answer = await this.offer.run();
		if (!answer) return;
		this.#take(answer.whiteLabelSeasons);
		this.render();
	}

	// --- matches, points and questions -------------------------------------------------------------

	get picker(): EditFixtures | null | undefined {
		return this.shadowRoot?.querySelector("kv-edit-fixtures");
	}

	get selectedGameweeks(): readonly MatchGroup[] {
		return this.picker?.selectedGameweeks ?? [];
	}

	/** What forecasts of each round are worth. */
	get predictionRows(): PredictionRow[] {
		return this.#rows.of(this.tournament, this.selectedGameweeks);
	}

	isGameweekSelected([first]: readonly MatchGroup[]): boolean {
		const { matches = {}, teams = {} } = first ?? {};
		return Object.keys({ ...matches, ...teams }).length > 0;
	}

	/** Whether there can be bonus questions. */
	get hasQuestions(): boolean {
		if (this.guessScore) return this.isGameweekSelected(this.selectedGameweeks);
		return this.predictions && this.hasRounds;
	}

	/** The rows of the other kind are of no use. */
	setPickemTab(tab: PickemType) {
		this.pickemTab = tab;
		emitter.emit("pickem:clearDuels");
		this.render();
	}

	// --- the save ----------------------------------------------------------------------------------

	get #isMade(): boolean {
		return this.#made !== undefined && this.#made === this.tournament;
	}

	/** A tournament is on its way, or people are: to the one that was made. */
	get isSaving(): boolean {
		return this.#sent !== undefined || this.#isMade;
	}

	/** Nothing can be changed. */
	get isLocked(): boolean {
		const isSent = this.#sent !== undefined && this.#sent === this.tournament;
		return this.start.state !== "loaded" || isSent || this.#isMade;
	}

	/** Nothing can be sent. */
	get isBusy(): boolean {
		return this.isSaving || this.isLocked;
	}

	/**
	 * For a host that leads on to the tournament: while the next page is on its way, another press would
	 * make another one.
	 */
	close() {
		this.#made = this.tournament;
		this.render();
	}

	get missing(): Missing | undefined {
		return missingIn(this);
	}

	get missingText(): string | undefined {
		const { leastPlayersPerTeam: players, missing, playerRows, t } = this;
		const rows = playerRows.length;
		return missing && t(`missing.${missing}`, { players, rows });
	}

	/** Leads to what keeps the tournament from being made. */
	showMissing() {
		const { missing, shadowRoot } = this;
		const marked =
			missing === "figures" &&
			shadowRoot?.querySelector("kv-form-control[error]");
		if (marked) reveal(marked, "center");
		else if (missing) this.reading.go(places[missing]);
	}

	get canSubmit(): boolean {
		return !this.missing;
	}

	submit() {
		this.save();
	}

	async save(): Promise<void> {
		const { tournament } = this;
		if (!tournament || this.isBusy) return;
		if (this.preventSubmit) {
			this.emit("attempt:submit", { component: this });
			return;
		}
		if (!this.canSubmit) {
			// The button below its rows knows nothing of the rest.
			if (this.pickem) this.#tellMissing();
			return;
		}
		this.#sent = tournament;
		this.render();
		try {
			const isOwned = await this.#isOwned();
			if (!isOwned || tournament !== this.tournament) return;
			if (!this.pickem) tournament.dummy = this.priceContext === "dummy";
			this.finishSettings();
			this.fitRounds();
			this.finishPrizes();
			await submit(this);
		} finally {
			this.#sent = undefined;
			this.render();
		}
	}

	#tellMissing() {
		const { missingText } = this;
		if (missingText)
			notify(missingText, { level: "warning", timeout: A_WHILE });
		this.showMissing();
	}

	/**
	 * Finds out who has signed in since the form was opened: the tournament is his. An affiliate first has
	 * to see what is fixed for him.
	 */
	async #isOwned(): Promise<boolean> {
		const login = signedIn();
		if (!login || String(this.user?.uid) === String(login.id)) return true;
		try {
			const { user, whiteLabel } = await loadViewer();
			this.user = user;
			this.whiteLabel = whiteLabel;
			this.#meet();
			return !this.isAffiliate;
		} catch (error) {
			notifyFailure(error);
			return false;
		}
	}

	/** Operators see more of the form as soon as they have signed in. */
	preventSubmitChange() {
		if (!this.preventSubmit && !this.isBusy) this.#isOwned();
	}
}

export default factory(CreateTournament);

declare global {
	interface HTMLElementTagNameMap {
		"kv-create-tournament": CreateTournament;
	}
}
