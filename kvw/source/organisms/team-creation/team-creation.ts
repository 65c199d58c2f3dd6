import { Attribute, Component, factory, Template } from "../../lib/component";
import type { Changes } from "../../lib/frame";
import type { Answer } from "../../lib/model";
import { Token } from "../../lib/token";
import { FantasyPlayer } from "../../models/fantasy-player";
import type { Candidate } from "../../models/fantasy-player-collection";
import { FantasyTeam } from "../../models/fantasy-team";
import type { Gameweek } from "../../models/gameweek";
import type { RealPlayer } from "../../models/real-player";
import type { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import { TournamentTicket } from "../../models/tournament-ticket";
import type { Wildcard } from "../../models/wildcard";
import "../../services/drag-and-drop";
import emitter from "../../services/emitter";
import loadTeam, { isUninvited } from "../../services/load-team";
import { briefly } from "../../services/loading/patience";
import { loadPlayer } from "../../services/loading/viewer";
import { mustSignIn, signedIn } from "../../services/network/login-token";
import { complete } from "../../services/network/request";
import { nextLook } from "../../services/network/server-time";
import { hasFocus, isByKeyboard } from "../../services/overlays/focus";
import { openLayer } from "../../services/overlays/layer";
import { announce } from "../../services/page/announce";
import { reveal } from "../../services/page/reveal";
import screen from "../../services/page/screen";
import playerActions from "../../services/player-actions";
import playerProfileModal from "../../services/player-profile-modal";
import { loadPickable } from "../../services/teams/pickable-players";
import { Translation } from "../../services/texts/translation";
import { joinTour } from "../../services/walkthrough/in-widgets";
import "../../atoms/accordion/accordion";
import "../../atoms/action-bar/action-bar";
import "../../atoms/button/button";
import "../../atoms/count-down/count-down";
import "../../atoms/icons/icons";
import "../../atoms/loading/loading";
import "../../atoms/tabs/tabs";
import "../../molecules/captaincy-selector/captaincy-selector";
import "../../molecules/dashboard-tournament-info/dashboard-tournament-info";
import "../../molecules/field/field";
import "../../molecules/fixtures/fixtures";
import "../../molecules/gameweeks/gameweeks";
import "../../molecules/player-filter/player-filter";
import "../../molecules/rules/rules";
import "../../molecules/sport-rules-horses/sport-rules-horses";
import "../../molecules/sport-rules/sport-rules";
import "../../molecules/stage-info/stage-info";
import "../../molecules/team-creation-actions/team-creation-actions";
import "../../molecules/team-creation-history/team-creation-history";
import "../../molecules/tournament-info-small/tournament-info-small";
import type { PlayerFilter } from "../player-table/filter";
import "../player-table/player-table";
import { AutoFill } from "./auto-fill";
import { CLOSED, withoutNext } from "./closing";
import { type Draft, discard, editDraft, newDraft, standing } from "./draft";
import { askEntryCode } from "./entry-code";
import { LineUpBuilder, type Stored } from "./line-up";
import { PickList } from "./pick-list";
import { openQuiz } from "./quiz";
import { refusalOf } from "./refusal";
import { saveTemplate } from "./saved-team";
import { pickSavedTeam } from "./saved-teams";
import { submit } from "./submit";
import template from "./template";
import { hasPlayers } from "./token";
import { playWildcard } from "./wildcards";

const TAB_PAUSE = 300;
const PULSE = 400;
const WARNING = 1500;

/** An empty place that was tapped. */
interface Place {
	position?: string | null | undefined;
	benchPosition?: string | undefined;
}

/**
 * The team builder: one line-up for one tournament, be it a new entry or one that is changed between
 * two rounds.
 *
 * What it knows stands in `state.ts`, what changes the line-up in `line-up.ts`, the records that it
 * works on in `draft.ts`, filter and tabs in `pick-list.ts`, and the way from the button to the saved
 * entry in `submit.ts` and `saving.ts`. Here it starts, follows the user and answers the screen, which
 * `screen/` draws.
 *
 * Custom property: `--team-creation-player-list-z-index` of the list that lies over a phone's page.
 *
 * @attr {String} context "new", or "edit" for a stored entry
 * @attr {Tournament} tournament
 * @attr {FantasyTeam} team the entry to change
 * @attr {String} teamtoken the line-up
 * @attr {String} token the invitation to a private tournament
 * @attr {Boolean} prevent-submit nobody is signed in: a submit only fires `attempt:submit`, as it does
 *     when the session has ended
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
 * @fires saved-teams:unauthorized {component} the same with `showSavedTeams`
 * @fires saved:fantasy-team with the fields of the answer
 * @fires failed:fantasyTeam {error, tournament} also when the user has declined
 * @fires saved:saved-team with the fields of the answer
 * @fires invalid:share-token
 * @fires tournament:loaded
 * @fires teamtokenChange when a token has built the line-up
 * @fires change:openAccordion {openAccordion}
 * @slot below-field
 * @slot fixtures-top above the matches
 * @slot rules in place of the tournament's rules
 * @slot at the end of the last column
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
export class TeamCreation extends LineUpBuilder {
	declare fires: LineUpBuilder["fires"] & {
		"load-team:unauthorized": { component: TeamCreation };
		"attempt:submit": { component: TeamCreation };
		"save-team:unauthorized": { component: TeamCreation };
		"saved-teams:unauthorized": { component: TeamCreation };
		"saved:fantasy-team": Answer;
		"failed:fantasyTeam": {
			error?: unknown;
			tournament?: Tournament | undefined;
		};
		"saved:saved-team": object;
		"invalid:share-token": null;
		"tournament:loaded": null;
		"change:openAccordion": { openAccordion: string };
		relatedTournaments: { gameweek: Gameweek | undefined };
	};

	/** Sent with the entry. */
	saveOpts: { round?: number } = {};

	/** What the latest start was asked for. */
	#subject = "";
	/** For whom `user` and the tickets were loaded; nobody before, and after a failure. */
	#known?: unknown;
	/** Whose players the pick list has told. */
	#listed?: Tournament | undefined;
	/** The bench place that the next pick was wished for. */
	#wishedPlace?: string | undefined;
	readonly #picks = new PickList(this);
	readonly #autoFill = new AutoFill(this);
	readonly #busy = new Set<string>();
	readonly #timers = new Map<string, ReturnType<typeof setTimeout>>();
	/** Frees the page that lies behind a phone's list. */
	#uncover?: (() => void) | undefined;

	override attached() {
		this.openAccordion = "fixtures";
		this.listen(emitter, "failed:related-tournaments", (event: object) =>
			this.emit("failed:fantasyTeam", { ...event }),
		);
		this.whileAttached(screen.observe(() => this.#fitScreen()));
		joinTour(this, this.init());
	}

	override detached() {
		this.latest("start");
		this.#autoFill.end();
		this.leave();
		for (const timer of this.#timers.values()) clearTimeout(timer);
		this.showerror = false;
		this.missingInFocus = false;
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
		this.leave();
		this.#subject = this.#asked;
		this.#known = undefined;
		this.isSaved = false;
		this.inert = false;
		this.failure = undefined;
		this.tournamentTicket = undefined;
		// What was opened for another entry may not exist here.
		this.finishTab = "validity";
		this.fixtureRound = undefined;
		const team = this.loadTeam().then(() => this.#awaitPlayers());
		// Who it is matters at the end, and then it is asked again.
		await this.update([team, briefly(this.knowUser().catch(console.error))]);
		this.renderWidgets();
	}

	/** The line-up of an address shows with its players, not as an empty field first. */
	async #awaitPlayers(): Promise<object> {
		const { context, teamtoken, tournament } = this;
		const isExpected = context !== "edit" && hasPlayers(teamtoken);
		// If they don't come, the list says so.
		if (tournament && isExpected)
			await loadPickable(tournament).catch(() => {});
		return {};
	}

	/** Loads who builds, and with which tickets, unless that is known; with `$reload` in any case. */
	async knowUser({ $reload = false } = {}): Promise<void> {
		const who = signedIn()?.id ?? "guest";
		if (this.#known === who && !$reload) return;
		const answer = await this.latest("user", loadPlayer({ $reload }));
		if (!answer) return;
		const { tournamentTickets = [], user, whiteLabel } = answer;
		this.#known = who;
		Object.assign(this, { user, whiteLabel, tournamentTickets });
		this.render();
	}

	async loadTeam(entry?: Promise<Answer>): Promise<void> {
		const isNew = this.context === "new";
		try {
			const load = isNew
				? this.#loadTournament()
				: (entry ?? this.#loadEntry());
			const answer = await this.latest("start", load);
			if (!answer) return;
			const { tournament } = answer;
			const draft = isNew
				? tournament && newDraft(tournament)
				: editDraft(answer);
			if (!draft) throw { message: "fantasy_team.not_found" };
			if (isNew && draft.tournament.isClosed) {
				discard(draft);
				throw { message: CLOSED };
			}
			this.#begin(draft, answer);
		} catch (error) {
			console.error(error);
			if (isUninvited(error)) this.emit("invalid:share-token");
			this.failure = error;
			this.render();
		}
	}

	async #loadTournament(): Promise<Answer> {
		if (!this.tournament) throw { message: "tournament.not_found" };
		const answer = await this.tournament.load();
		if (this.tournament?.isForecast) throw { message: "tournament.not_found" };
		this.emit("tournament:loaded");
		return complete(answer, "tournament");
	}

	async #loadEntry(): Promise<Answer> {
		const { context, team, teamtoken, token, tournament } = this;
		if (!signedIn()) {
			this.emit("load-team:unauthorized", { component: this });
			throw { message: "user.not_logged_in" };
		}
		// Without a team it is the user's own, unless the address names one by what is no number.
		if (Token.decode(teamtoken).t && !(team && team.id > 0))
			throw { message: "fantasy_team.not_found" };
		const entry = { team, tournament, context, token, reload: true };
		return loadTeam(entry).catch((error) => {
			throw withoutNext(error, tournament);
		});
	}

	/**
	 * Looks how an entry is stored before its changes are sent. They go on from there if its round has
	 * begun meanwhile, or if some of them are stored and only the answer was lost. But what was changed
	 * elsewhere they would undo, and cost transfers that nobody has agreed to: then the builder begins
	 * again with the stored line-up. Gives nothing when the user has left.
	 */
	async catchUp(): Promise<{ answer: Answer; stored: Stored } | undefined> {
		const load = this.#loadEntry();
		const answer = await this.latest("start", load);
		if (!answer) return undefined;
		const stored = this.whichIsStored(answer);
		if (stored === "wanted") return { answer, stored };
		this.#countTransfers(answer);
		if (stored === "original" && answer.gameweek === this.gameweek)
			return { answer, stored };
		const wanted = standing(this.fantasyPlayerCollection?.fantasyPlayers ?? []);
		this.#autoFill.end();
		this.leave();
		await this.loadTeam(load);
		if (stored !== "foreign") this.resume(wanted);
		return { answer, stored };
	}

	#countTransfers({ stageTransfers, transferTotal }: Answer) {
		this.transferTotal = transferTotal;
		this.stageTransfers = stageTransfers;
	}

	#begin(draft: Draft, answer: Answer) {
		if (this.#listed !== draft.tournament) this.realTeamMemberships = undefined;
		this.#countTransfers(answer);
		this.take(draft);
		this.#subject = this.#asked;
		this.setPositionTab(this.positions[0]);
		if (this.context !== "new") return;
		askEntryCode(this);
		this.#awaitClosing(draft.tournament);
	}

	/** Registration may end while somebody builds. An entry that is on its way isn't given up. */
	#awaitClosing(tournament: Tournament) {
		const start = Number(tournament.registrationTime);
		if (Number.isNaN(start)) return;
		this.#after(nextLook(start), "closing", () => {
			if (this.tournament !== tournament || this.isSaved) return;
			if (!tournament.isClosed || this.#busy.has("submit")) {
				this.#awaitClosing(tournament);
				return;
			}
			this.leave();
			this.failure = { message: CLOSED };
			this.render();
		});
	}

	// --- picks -------------------------------------------------------------------------------

	/** Takes the players from the pick list, which loads more than these. */
	updateRealTeamMemberships({ detail }: { detail: Answer }) {
		if (!detail.realTeamMemberships) return;
		this.realTeamMemberships = detail.realTeamMemberships;
		this.hasLineups = Boolean(detail.realPlayerMatchStats?.length);
		this.#listed = this.tournament;
		// They come with the same answer, which may have failed before.
		this.#filterBar?.loadTeams();
		this.buildTeamFromToken();
		this.render();
	}

	/** Picks a player of the list, or drops him. */
	togglePlayer({
		realTeamMembership: player,
	}: {
		realTeamMembership: Candidate;
	}) {
		const lineUp = this.fantasyPlayerCollection;
		if (!lineUp) return;
		const before = lineUp.contains(player);
		const pick = before ?? lineUp.add(player, this.#wishedPlace);
		if (!pick) {
			this.#warn(player);
			return;
		}
		if (before) before.remove();
		else {
			this.#endSearch(player);
			this.#goOn();
		}
		this.#wishedPlace = undefined;
		this.updateToken();
		this.#list?.keepFocus();
		// A phone's list has closed, and the empty place that had opened it is taken.
		this.#field?.keepFocus(pick);
	}

	/** A search is over with its pick: it would hide who fits the next place. */
	#endSearch({ position }: Candidate) {
		if (!this.nameFilter) return;
		this.setPositionTab(position ?? this.positions[0]);
		this.#filterBar?.endSearch();
	}

	/** After a pick, leads on to where players are still missing. */
	#goOn() {
		if (this.requiredPlayers) {
			if (this.showPlayerList) this.togglePlayerList();
			else this.setPositionTab(this.positions[0]);
			return;
		}
		const { showPosition } = this;
		if (!this.#picks.next) return;
		this.#after(TAB_PAUSE, "tab", () => {
			// The user may have gone elsewhere, or taken somebody out again.
			const { next } = this.#picks;
			if (next && this.showPosition === showPosition) this.setPositionTab(next);
		});
	}

	/** Tells for a moment why a player can't come in. */
	#warn(player: Candidate) {
		if (this.showerror) return;
		this.errorMsg = refusalOf(this, player);
		this.showerror = true;
		announce(this.errorMsg);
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
		this.#field?.keepFocus(pick);
	}

	/** Fills the places that were not picked by hand. */
	sendAutocomplete(): Promise<void> {
		return this.#autoFill.run();
	}

	/** Auto-fill takes so long that people want to see that it is at work. */
	get isFilling(): boolean {
		return this.#autoFill.isSlow;
	}

	override reset() {
		this.#autoFill.end();
		super.reset();
	}

	override revert() {
		this.#autoFill.end();
		super.revert();
	}

	/** Takes the real players whom auto-fill proposes. */
	receiveAutocomplete(ids: readonly number[]) {
		this.#autoFill.take(ids);
		this.updateToken();
	}

	// --- pick list ---------------------------------------------------------------------------

	setFilter(filter: PlayerFilter) {
		this.#picks.setFilter(filter);
	}

	setPositionTab(position?: string) {
		this.#picks.setPosition(position);
		this.#beginList();
	}

	/** Where all of the sheet scrolls, another list begins below what searches it, as long as that is out of sight. */
	#beginList({ isOpening = false } = {}) {
		const [sheet, head, tabs] = [
			".player-list",
			".player-list > header",
			".player-table-tabs",
		].map((name) => this.shadowRoot?.querySelector<HTMLElement>(name));
		if (!this.showPlayerList || !sheet || !head || !tabs) return;
		const top = tabs.offsetTop - head.offsetHeight;
		if (isOpening || sheet.scrollTop > top) sheet.scrollTop = top;
	}

	showStarred() {
		this.#picks.showStarred();
	}

	/** The filter bar announces its empty filter, which leads back from a search. */
	resetFilter() {
		this.#filterBar?.reset();
	}

	get #filterBar() {
		return this.shadowRoot?.querySelector("kv-player-filter");
	}

	/** Leads to the players of an empty place. On a phone the list slides over the page, or away. */
	togglePlayerList({ benchPosition, position }: Place = {}) {
		this.#wishedPlace = benchPosition;
		this.setPositionTab(position ?? this.positions[0]);
		if (screen.isMobile || this.showPlayerList)
			this.#slide(!this.showPlayerList);
		// Whoever comes by keyboard goes on there.
		else if (isByKeyboard()) this.#list?.focus();
	}

	/** The players have come another way: a list that could not load them must not say so any longer. */
	retryPlayerList() {
		if (this.#list?.state === "failed") this.#list.loadPlayers();
	}

	get #list() {
		return this.shadowRoot?.querySelector("kv-player-table");
	}

	get #field() {
		return this.shadowRoot?.querySelector("kv-field");
	}

	#slide(isOpen: boolean) {
		if (this.showPlayerList === isOpen) return;
		this.showPlayerList = isOpen;
		const find = (selector: string) =>
			this.shadowRoot?.querySelector<HTMLElement>(selector);
		const sheet = find(".player-list");
		this.#uncover?.();
		this.#uncover =
			isOpen && sheet
				? openLayer(sheet, () => this.#slide(false), {
						focus: () => this.#list,
						// The empty place that was tapped is taken by then.
						fallback: () => find(".fantasy-team"),
					})
				: undefined;
		this.render(() => isOpen && this.#beginList({ isOpening: true }));
	}

	/** The list of a phone that is turned stays as it is. On a desktop it stands beside the field. */
	#fitScreen() {
		if (!screen.isDevice) this.#slide(false);
		this.render();
	}

	/** Offers what a mouse does by dragging, which fingers and keys can't do. */
	async showPlayerActions(fantasyPlayer: FantasyPlayer) {
		if (!screen.isDevice && !isByKeyboard()) return;
		const { gameweek, tournament } = this;
		const field = this.#field;
		// The card that has it may be drawn anew while the sheet lies above.
		const hadFocus = Boolean(field && hasFocus(field));
		const event = await playerActions({
			fantasyPlayer,
			gameweek,
			tournament,
			trades: true,
		});
		if (event.action === "trade") this.togglePlayerList(event);
		this.updateToken();
		field?.keepFocus(fantasyPlayer, hadFocus);
	}

	// --- screen ------------------------------------------------------------------------------

	/** With the prices of the round that is being built, which may not be the one in play. */
	showPlayerInfo({
		realPlayer,
		season,
		round = this.gameweek?.seasonRound(realPlayer.membershipIn(season)),
	}: {
		realPlayer: RealPlayer;
		round?: number | undefined;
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
		this.finishTab = "validity";
		this.render(() =>
			reveal(this.shadowRoot?.querySelector(".checklist .danger"), "nearest"),
		);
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
		this.render();
		try {
			await work();
		} catch (error) {
			console.warn(error);
		}
		this.#busy.delete(task);
		this.render();
	}

	/** From the press until the host leads on, or people can press again. */
	get isSubmitting(): boolean {
		return this.#busy.has("submit");
	}

	submit(): Promise<void> {
		return this.#once("submit", async () => {
			if (this.cantSubmit !== false) this.focusMissing();
			else if (this.preventSubmit || mustSignIn())
				this.emit("attempt:submit", { component: this });
			else await submit(this);
		});
	}

	/** Keeps the line-up as a template. */
	saveTeam(): Promise<void> {
		return this.#once("template", async () => {
			if (this.preventSave || mustSignIn())
				this.emit("save-team:unauthorized", { component: this });
			else await saveTemplate(this);
		});
	}

	showSavedTeams() {
		if (mustSignIn())
			this.emit("saved-teams:unauthorized", { component: this });
		else pickSavedTeam(this);
	}

	toggleQuizard(): Promise<void> {
		return this.#once("quiz", () => openQuiz(this));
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
