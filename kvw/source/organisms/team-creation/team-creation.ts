import { Attribute, Component, factory, Template } from "../../lib/component";
import type { Changes } from "../../lib/frame";
import type { Answer } from "../../lib/model";
import { noteChange } from "../../lib/model/changes";
import { FantasyPlayer } from "../../models/fantasy-player";
import type {
	Candidate,
	FantasyPlayerCollection,
} from "../../models/fantasy-player-collection";
import { FantasyTeam } from "../../models/fantasy-team";
import type { RealPlayer } from "../../models/real-player";
import { RealTeam } from "../../models/real-team";
import type { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import { TournamentTicket } from "../../models/tournament-ticket";
import { User } from "../../models/user";
import type { Wildcard } from "../../models/wildcard";
import crossTab from "../../services/cross-tab";
import emitter from "../../services/emitter";
import loadTeam from "../../services/load-team";
import { signedIn } from "../../services/login-token";
import { briefly } from "../../services/patience";
import playerActions from "../../services/player-actions";
import playerProfileModal from "../../services/player-profile-modal";
import screen from "../../services/screen";
import { lockScroll } from "../../services/scroll-lock";
import {
	initTracking,
	resetTracking,
	trackTransfers,
} from "../../services/track-transfers";
import { Translation } from "../../services/translation";
import "../../atoms/button/button";
import { type Draft, discard, editDraft, newDraft, restore } from "./draft";
import { askEntryCode } from "./entry-code";
import { PickList } from "./pick-list";
import { saveTemplate } from "./saved-team";
import { BuilderState, type PlayerFilter } from "./state";
import { submit } from "./submit";
import template from "./template";
import { teamToken } from "./token";
import { playWildcard } from "./wildcards";

const TAB_PAUSE = 300;
const PULSE = 400;
const WARNING = 1500;

/** An empty place that was tapped. */
interface Place {
	position?: string | undefined;
	benchPosition?: string | undefined;
}

/**
 * The team builder: one line-up for one tournament, be it a new entry or one that is changed between
 * two rounds. Every change of the line-up ends in a new team token, which the host keeps in the
 * address; a token from the host builds the line-up of a new entry again.
 *
 * `state.ts` holds what it knows, `draft.ts` the records that it works on, `pick-list.ts` the filter
 * and the tabs, `submit.ts` the way from the button to the saved entry.
 *
 * @attr {String} context "new", or "edit" for a stored entry
 * @attr {Tournament} tournament
 * @attr {FantasyTeam} team the entry to change
 * @attr {String} teamtoken the line-up
 * @attr {String} token the invitation to a private tournament
 * @attr {Boolean} prevent-submit nobody is signed in: a submit only fires `attempt:submit`
 * @attr {Boolean} prevent-save the same for templates, with `save-team:unauthorized`
 * @attr {Boolean} skip-confirm asks no question before a new entry is paid
 * @attr {Boolean} skip-related offers no other tournaments after a save
 * @attr {Boolean} show-net shows the buy-in without the rake
 * @attr {Boolean} gw-as-date
 * @attr {String} financial the currency setting for those offers
 * @attr {Number} account-balance the same
 * @fires teamtokenChanged when the line-up has got another token
 * @fires load-team:unauthorized {component} a guest wants to change an entry; once `prevent-submit`
 * is gone, the builder starts by itself
 * @fires attempt:submit {component} call its `submit` when somebody has signed in
 * @fires save-team:unauthorized {component} the same with `saveTeam`
 * @fires saved:fantasy-team with the fields of the answer
 * @fires failed:fantasyTeam {error, tournament} also when the user has declined
 * @fires saved:saved-team with the fields of the answer
 * @fires invalid:share-token
 * @fires tournament:loaded
 * @fires teamtokenChange when a token has built the line-up
 * @fires change:openAccordion {openAccordion}
 */
@Component("kv")
@Template(template)
@Translation("team_creation")
@Attribute("context", String)
@Attribute("team", FantasyTeam)
@Attribute("tournament", Tournament)
@Attribute("drag-player", FantasyPlayer)
@Attribute("token", String)
@Attribute("financial", String)
@Attribute("teamtoken", String)
@Attribute("showPosition", String)
@Attribute("skip-related", Boolean)
@Attribute("account-balance", Number)
@Attribute("skip-confirm", Boolean)
@Attribute("show-net", Boolean)
@Attribute("prevent-submit", Boolean)
@Attribute("prevent-save", Boolean)
@Attribute("round", Number)
@Attribute("tournament-ticket", TournamentTicket)
@Attribute("gw-as-date", Boolean)
@Attribute("openAccordion", String)
export class TeamCreation extends BuilderState {
	/** Sent with the entry. */
	saveOpts: { round?: number } = {};

	#draft?: Draft | undefined;
	/** What the running start, or the last one, was asked for. */
	#subject = "";
	/** For whom `user` and the tickets were loaded; nobody before, and after a failure. */
	#known?: unknown;
	/** The line-up that `teamtoken` stands for, as the builder writes it. */
	#encoded = "";
	/** The `teamtoken` that the builder has written; nothing after one of the host's. */
	#written?: string | undefined;
	/** Whose players the pick list has told. */
	#listed?: Tournament | undefined;
	/** The transfer tracker has a line-up to compare with. */
	#isTracked = false;
	/** The bench place that the next pick was wished for. */
	#wishedPlace?: string | undefined;
	readonly #list = new PickList(this);
	readonly #busy = new Set<string>();
	readonly #timers = new Map<string, ReturnType<typeof setTimeout>>();
	#unlock?: (() => void) | undefined;

	override attached() {
		this.openAccordion = "fixtures";
		this.finishTab = "validity";
		this.listen(emitter, "failed:related-tournaments", (event: object) =>
			this.emit("failed:fantasyTeam", { ...event }),
		);
		this.whileAttached(screen.observe(() => this.#fitScreen()));
		this.init();
	}

	override detached() {
		this.latest("start");
		this.#leave();
		for (const timer of this.#timers.values()) clearTimeout(timer);
		this.#slide(false);
	}

	/** Runs once after a while; the same again starts the while anew. */
	#after(delay: number, name: string, callback: () => void) {
		clearTimeout(this.#timers.get(name));
		this.#timers.set(name, setTimeout(callback, delay));
	}

	override changed(changes: Changes) {
		if (changes.has("account-balance"))
			emitter.emit("account-balance", this.accountBalance);
		const isLetIn = changes.has("prevent-submit") && !this.preventSubmit;
		if (this.#subject !== this.#asked || (isLetIn && this.failure)) this.init();
		else if (changes.has("teamtoken")) this.buildTeamFromToken();
	}

	// --- start -------------------------------------------------------------------------------

	/** What the host wants to have built; an unsaved entry is the builder's own. */
	get #asked(): string {
		const { context, team, tournament } = this;
		const stored = team && team.id > 0 ? team.id : undefined;
		return [context, tournament?.id, stored].join(" ");
	}

	/** Begins anew: with an empty line-up, or with that of the entry. */
	async init(): Promise<void> {
		this.#leave();
		this.#subject = this.#asked;
		this.failure = undefined;
		this.tournamentTicket = undefined;
		const team = this.loadTeam().then(() => ({}));
		// Who it is matters at the end, and then it is asked again.
		await this.update([team, briefly(this.knowUser().catch(console.error))]);
		this.renderWidgets();
	}

	/** Leaves nothing of the last line-up behind, neither here nor among the records. */
	#leave() {
		resetTracking();
		if (this.#draft) discard(this.#draft);
		this.#draft = undefined;
		this.fantasyPlayerCollection = undefined;
		this.gameweek = undefined;
		this.isSaved = false;
	}

	/** Loads who builds, and with which tickets, unless that is known. */
	async knowUser(): Promise<void> {
		const who = signedIn()?.id ?? "guest";
		if (this.#known === who) return;
		const answers = await this.latest(
			"user",
			Promise.all([User.load("@me"), Tournament.load("@me")]),
		);
		if (!answers) return;
		const [
			{ tournamentTickets: own = [], user, whiteLabel },
			{ tournamentTickets = own },
		] = answers;
		this.#known = who;
		Object.assign(this, { user, whiteLabel, tournamentTickets });
		this.render();
	}

	async loadTeam(): Promise<void> {
		const isNew = this.context === "new";
		try {
			const load = isNew ? this.#loadTournament() : this.#loadEntry();
			const answer = await this.latest("start", load);
			if (!answer) return;
			const { tournament } = answer;
			const draft = isNew
				? tournament && newDraft(tournament)
				: editDraft(answer);
			if (!draft) throw { message: "fantasy_team.not_found" };
			this.#begin(draft, answer);
		} catch (error) {
			console.error(error);
			const { reason } = (error ?? {}) as { reason?: string };
			if (reason === "invalid_share_token") this.emit("invalid:share-token");
			this.failure = error;
			this.render();
		}
	}

	async #loadTournament(): Promise<Answer> {
		if (!this.tournament) throw { message: "tournament.not_found" };
		const answer = await this.tournament.load();
		this.emit("tournament:loaded");
		return answer;
	}

	async #loadEntry(): Promise<Answer> {
		const { context, team, token, tournament } = this;
		if (!signedIn()) {
			this.emit("load-team:unauthorized", { component: this });
			throw { message: "user.not_logged_in" };
		}
		return loadTeam({ team, tournament, context, token, reload: true });
	}

	#begin(draft: Draft, answer: Answer) {
		const { gameweek, lineUp, originalPlayers, team, tournament } = draft;
		if (this.#listed !== tournament) this.realTeamMemberships = undefined;
		this.#draft = draft;
		this.tournament = tournament;
		this.team = team;
		this.round = tournament.editableGameweek;
		this.#subject = this.#asked;
		this.fantasyPlayerCollection = lineUp;
		this.gameweek = gameweek;
		this.transferTotal = answer.transferTotal;
		this.stageTransfers = answer.stageTransfers;
		this.firstRound = answer.firstRound;

		initTracking(lineUp.fantasyPlayers);
		this.#isTracked = Boolean(originalPlayers);
		this.#written = undefined;
		this.#encoded = originalPlayers ? "" : this.#encode(lineUp);
		this.setPositionTab(this.positions[0]);
		if (originalPlayers) this.updateToken();
		else {
			askEntryCode(this);
			this.buildTeamFromToken();
		}
	}

	// --- token -------------------------------------------------------------------------------

	#encode(lineUp: FantasyPlayerCollection): string {
		const team = this.context === "edit" ? this.team?.id : undefined;
		return teamToken(lineUp, { team, invitation: this.token });
	}

	/** Ends every change of the line-up: counts the transfers, and tells the host the new token. */
	updateToken() {
		const lineUp = this.fantasyPlayerCollection;
		if (!lineUp) return;
		this.#track(lineUp);
		const token = this.#encode(lineUp);
		if (token !== this.#encoded) {
			this.#encoded = token;
			this.#written = token;
			this.teamtoken = token;
			this.emit("teamtokenChanged");
			if (this.context === "edit")
				crossTab("edit-team", { token, team: this.team?.id });
		}
		this.renderWidgets();
	}

	/** A new entry has nothing to compare with before its first players. */
	#track({ fantasyPlayers }: FantasyPlayerCollection) {
		if (!this.#isTracked && fantasyPlayers.length) {
			initTracking(fantasyPlayers);
			this.#isTracked = true;
		}
		trackTransfers(fantasyPlayers);
	}

	/** Takes the players from the pick list, which loads more than these. */
	updateRealTeamMemberships({ detail }: CustomEvent<Answer>) {
		if (!detail.realTeamMemberships) return;
		this.realTeamMemberships = detail.realTeamMemberships;
		this.hasLineups = Boolean(detail.realPlayerMatchStats?.length);
		this.#listed = this.tournament;
		this.buildTeamFromToken();
		this.render();
	}

	/**
	 * Builds the line-up of a new entry from the host's token: the address was opened, or somebody went
	 * back. That of a stored entry never changes so.
	 */
	buildTeamFromToken() {
		const {
			fantasyPlayerCollection: lineUp,
			realTeamMemberships,
			teamtoken,
		} = this;
		if (!lineUp || !realTeamMemberships || !teamtoken) return;
		if (this.context === "edit" || teamtoken === this.#written) return;
		lineUp.buildFromToken(teamtoken, realTeamMemberships);
		this.#written = undefined;
		this.#encoded = this.#encode(lineUp);
		this.#track(lineUp);
		this.emit("teamtokenChange");
		this.renderWidgets();
	}

	/**
	 * Has everything drawn that shows the line-up. Most of what changes in it are plain fields, of which
	 * no element learns by itself.
	 */
	renderWidgets() {
		if (!this.#draft) return;
		const { lineUp } = this.#draft;
		for (const record of [lineUp, ...lineUp.fantasyPlayers]) noteChange(record);
		this.render();
	}

	// --- line-up -----------------------------------------------------------------------------

	/** Picks a player of the list, or drops him. */
	togglePlayer({
		realTeamMembership: player,
	}: {
		realTeamMembership: Candidate;
	}) {
		const lineUp = this.fantasyPlayerCollection;
		if (!lineUp) return;
		const pick = lineUp.contains(player);
		if (pick) pick.remove();
		else if (lineUp.add(player, this.#wishedPlace)) this.#goOn();
		else {
			this.#warn(player);
			return;
		}
		this.#wishedPlace = undefined;
		this.updateToken();
	}

	/** After a pick, leads on to where players are still missing. */
	#goOn() {
		if (this.requiredPlayers) {
			if (this.showPlayerList) this.togglePlayerList();
			else this.setPositionTab(this.positions[0]);
			return;
		}
		const { showPosition } = this;
		if (!this.#list.next) return;
		this.#after(TAB_PAUSE, "tab", () => {
			// The user may have gone elsewhere, or taken somebody out again.
			const { next } = this.#list;
			if (next && this.showPosition === showPosition) this.setPositionTab(next);
		});
	}

	/** Tells for a moment why a player can't come in. */
	#warn(player: Candidate) {
		const { fantasyPlayerCollection: lineUp, sport } = this;
		if (!lineUp || this.showerror) return;
		const position = (name?: string | null) => ({
			position: this.t(`${sport}_${name}_full`),
		});
		if (lineUp.hasEnoughPosition(player.position))
			this.errorMsg = this.t(
				"error_position_filled",
				position(player.position),
			);
		else if (lineUp.hasEnoughTeam(player.realTeamId)) {
			const team = RealTeam.instance(player.realTeamId);
			this.errorMsg = this.t("error_team_filled", { team: team.name });
		} else
			this.errorMsg = this.t(
				"missing_position",
				position(lineUp.missingPosition),
			);
		this.showerror = true;
		this.render();
		this.#after(WARNING, "warning", () => {
			this.showerror = false;
			this.render();
		});
	}

	removePlayer(pick: FantasyPlayer) {
		this.setPositionTab(pick.position ?? this.positions[0]);
		pick.remove();
		this.updateToken();
	}

	setCaptain(id: number | string) {
		const lineUp = this.fantasyPlayerCollection;
		if (lineUp) lineUp.captain = this.#pick(id);
		this.updateToken();
	}

	/** Without an id, nobody is vice captain. */
	setViceCaptain(id?: number | string) {
		const lineUp = this.fantasyPlayerCollection;
		if (lineUp) lineUp.viceCaptain = this.#pick(id);
		this.updateToken();
	}

	#pick(id?: number | string): FantasyPlayer | undefined {
		return this.fantasyPlayerCollection?.fantasyPlayers.find(
			(player) => player.id === Number(id),
		);
	}

	reset() {
		this.fantasyPlayerCollection?.reset();
		resetTracking();
		this.updateToken();
	}

	/** Gives an entry back the line-up with which it came. */
	revert() {
		if (this.#draft) restore(this.#draft);
		resetTracking();
		this.updateToken();
	}

	// --- pick list ---------------------------------------------------------------------------

	setFilter(filter: PlayerFilter) {
		this.#list.setFilter(filter);
	}

	setPositionTab(position?: string) {
		this.#list.setPosition(position);
	}

	showStarred() {
		this.#list.showStarred();
	}

	/** The filter bar announces its empty filter, which leads back from a search. */
	resetFilter() {
		const bar = this.shadowRoot?.querySelector("kv-player-filter");
		(bar as (Element & { reset?(): void }) | null)?.reset?.();
	}

	/** Leads to the players of an empty place. On a phone the list slides over the page, or away. */
	togglePlayerList({ benchPosition, position }: Place = {}) {
		this.#wishedPlace = benchPosition;
		this.setPositionTab(position ?? this.positions[0]);
		if (screen.isMobile) this.#slide(!this.showPlayerList);
	}

	#slide(isOpen: boolean) {
		if (this.showPlayerList === isOpen) return;
		this.showPlayerList = isOpen;
		this.#unlock?.();
		this.#unlock = isOpen ? lockScroll() : undefined;
		this.render();
	}

	/** On wider screens the list stands beside the field: a phone that is turned must not be stuck. */
	#fitScreen() {
		if (!screen.isMobile) this.#slide(false);
		this.render();
	}

	async showPlayerActions(fantasyPlayer: FantasyPlayer) {
		if (!screen.isMobile) return;
		const { gameweek, tournament } = this;
		const event = await playerActions({
			fantasyPlayer,
			gameweek,
			tournament,
			trades: true,
		});
		if (event.action === "trade") this.togglePlayerList(event);
		this.updateToken();
	}

	// --- screen ------------------------------------------------------------------------------

	showPlayerInfo({
		realPlayer,
		round,
		season,
	}: {
		realPlayer: RealPlayer;
		round?: number;
		season?: Season;
	}) {
		const { id: player, name: playerName } = realPlayer;
		playerProfileModal({ player, playerName, season: season?.id, round });
	}

	setFinishTab(tab: string) {
		this.finishTab = tab;
		this.renderWidgets();
	}

	/** The accordions are one group: whichever opens closes the others. */
	setAccordion(name: string, { open }: { open: boolean }) {
		if (!open) return;
		this.openAccordion = name;
		this.emit("change:openAccordion", { openAccordion: name });
	}

	setFixtureRound(round: number) {
		this.fixtureRound = round;
		this.render();
	}

	/** Has the items that are not fulfilled show themselves. */
	focusMissing() {
		this.missingInFocus = true;
		this.render();
		this.#after(PULSE, "focus", () => {
			this.missingInFocus = false;
			this.render();
		});
	}

	// --- save --------------------------------------------------------------------------------

	/** Does one thing at a time: a second press changes nothing until the first has been carried out. */
	async #once(task: string, work: () => Promise<void>) {
		if (this.#busy.has(task)) return;
		this.#busy.add(task);
		try {
			await work();
		} catch (error) {
			console.warn(error);
		}
		this.#busy.delete(task);
		this.render();
	}

	submit(): Promise<void> {
		return this.#once("submit", async () => {
			if (this.cantSubmit !== false) this.focusMissing();
			else if (this.preventSubmit)
				this.emit("attempt:submit", { component: this });
			else await submit(this);
		});
	}

	/** Keeps the line-up as a template. */
	saveTeam(): Promise<void> {
		return this.#once("template", async () => {
			if (this.preventSave)
				this.emit("save-team:unauthorized", { component: this });
			else await saveTemplate(this);
		});
	}

	activateWildcard(wildcard: Wildcard): Promise<void> {
		return this.#once("wildcard", () => playWildcard(this, wildcard));
	}
}

export default factory(TeamCreation);

declare global {
	interface HTMLElementTagNameMap {
		"kv-team-creation": TeamCreation;
	}
}
