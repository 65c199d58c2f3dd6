import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { sum } from "../../lib/util";
import { Gameweek } from "../../models/gameweek";
import { RealMatch } from "../../models/real-match";
import type { RealTeamMembership } from "../../models/real-team-membership";
import type { Tournament } from "../../models/tournament";
import autocomplete, { type AutoComplete } from "../../services/autocomplete";
import loadMatches from "../../services/load-matches";
import { Task } from "../../services/loading/task";
import { failureKey } from "../../services/network/failure";
import { closeDialog } from "../../services/overlays/modal";
import screen from "../../services/page/screen";
import { loadPickable } from "../../services/teams/pickable-players";
import { seat } from "../../services/teams/seating";
import dates from "../../services/texts/dates";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/bubble/bubble";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../../atoms/tabs/tabs";
import "../../atoms/toggle/toggle";
import "../../atoms/tooltip/tooltip";
import { type Option, Outlook, type Selection, type Side } from "./outlook";
import { forgetState, readState, type Stored, writeState } from "./stored";
import template from "./template";

export type QuizTab = "resultsTab" | "teamTab";

const DOUBLE_TAP = 300;

/** Long enough to see the press. */
const GLANCE = 200;

/** The order in which the suggested players are listed. */
const inOrder = (a: RealTeamMembership, b: RealTeamMembership): number =>
	a.positionIndex - b.positionIndex ||
	(a.priority ?? 0) - (b.priority ?? 0) ||
	a.id - b.id;

/** The key of a failure's text. The auto-fill's own reason stands behind what the browser puts before it. */
const reasonOf = (error: unknown): string =>
	/: (\w+)$/.exec(String((error as Error | undefined)?.message))?.[1] ??
	`@${failureKey(error)}`;

/** A date without its year. */
function dayOf(time: Tournament["startTime"]): string {
	if (!time) return "";
	const year = new RegExp(`[^.]?${time.format("YYYY")}.?`);
	return time.locale(dates.locale()).format("L").replace(year, "");
}

/**
 * Suggests a team for the results that somebody expects in a round. Players can be kept while the
 * others are exchanged, and the suggestion can take the place of the line-up. What was chosen, and
 * the team, are there again when the quiz is opened for the same round.
 *
 * It closes the dialog around it: with the line-up when that has changed, otherwise with an error.
 *
 * @attr {Gameweek} gameweek the round and the line-up that is being built
 */
@Component("kv")
@Template(template)
@Translation("quizards")
@Attribute("gameweek", Gameweek)
export class Quizard extends ComponentElement {
	declare t: Translate;
	declare gameweek: Gameweek | undefined;

	readonly tabs: readonly QuizTab[] = ["resultsTab", "teamTab"];
	selectedTab: QuizTab = "resultsTab";
	realMatches?: readonly RealMatch[] | undefined;
	readonly loading = new Task(
		this,
		(tournament: Tournament, round: number) =>
			loadMatches({ tournament, round }),
		"realMatches",
	);
	selected: Selection = {};
	/** The suggested team. */
	players: RealTeamMembership[] = [];
	/** Those of them who stay when the others are exchanged. */
	accepted: RealTeamMembership[] = [];
	/** The key of why the last team could not be made. */
	error = "";
	isGenerating = false;
	worker?: AutoComplete | undefined;
	/** When the button that makes a team was touched last. */
	last = 0;

	/** The matches whose result is being taken back: it is there until it has slid out. */
	readonly #leaving = new Set<string>();
	/** The tournament and the round that the present state belongs to. */
	#subject?: string;

	override attached() {
		this.load();
		this.whileAttached(screen.observe(() => this.render()));
		this.whileAttached(() => {
			this.worker?.destroy();
			for (const id of this.#leaving) this.#drop(id);
		});
	}

	override changed() {
		this.load();
	}

	get tournament(): Tournament | undefined {
		return this.gameweek?.tournament;
	}

	// --- state -------------------------------------------------------------------------------

	async load(): Promise<void> {
		const { gameweek, tournament } = this;
		if (!gameweek || !tournament) return;
		const round = gameweek.gameweek;
		this.#begin(`${tournament} ${round}`);
		const answer = await this.loading.run(tournament, round);
		if (!answer) return;
		this.realMatches = answer.realMatches;
		await this.#restore(tournament, round);
	}

	/** Leaves nothing of another round behind. */
	#begin(subject: string) {
		if (this.#subject === subject) return;
		this.#subject = subject;
		this.worker?.destroy();
		this.latest("proposal");
		this.loading.clear();
		this.realMatches = undefined;
		this.selected = {};
		this.players = [];
		this.accepted = [];
		this.error = "";
		this.isGenerating = false;
	}

	async #restore(tournament: Tournament, gameweek: number): Promise<void> {
		const tournamentId = tournament.id;
		const stored = readState();
		const isSame =
			stored.tournamentId === tournamentId && stored.gameweek === gameweek;
		if (!isSame) forgetState();
		this.storeState({ tournamentId, gameweek });
		if (!isSame) return;
		this.selected = stored.selected ?? {};
		this.render();
		if (!stored.players?.length) return;
		const ids = new Set(stored.players);
		const load = this.latest("stored team", loadPickable(tournament));
		const answer = await load.catch(console.warn);
		if (!answer) return;
		const { realTeamMemberships = [] } = answer;
		this.players = realTeamMemberships.filter((player) =>
			ids.has(player.realPlayerId),
		);
		this.render();
	}

	loadAgain() {
		RealMatch.clearHTTPCache();
		this.load();
		this.render();
	}

	storeState(state: Stored) {
		writeState(state);
	}

	isEmpty(map: object): boolean {
		return Object.keys(map).length === 0;
	}

	// --- results -----------------------------------------------------------------------------

	/** Whether a match's result is being taken back. */
	isLeaving({ id }: RealMatch): boolean {
		return this.#leaving.has(String(id));
	}

	isSide(match: RealMatch, side: Side): boolean {
		return !this.isLeaving(match) && this.selected[match.id]?.side === side;
	}

	/** The results that count. */
	get #chosen(): Selection {
		return Object.fromEntries(
			Object.entries(this.selected).filter(([id]) => !this.#leaving.has(id)),
		);
	}

	get canGenerate(): boolean {
		return !this.isEmpty(this.#chosen);
	}

	/** Expects a result; the one that is expected already is taken back. */
	selectMatch(match: RealMatch, side: Side) {
		if (this.isSide(match, side)) {
			this.#takeBack(match);
			return;
		}
		this.#leaving.delete(String(match.id));
		if (this.selected[match.id]?.side !== side)
			this.selected[match.id] = { side, options: [] };
		this.#storeSelection();
	}

	#takeBack({ id }: RealMatch) {
		const key = String(id);
		this.#leaving.add(key);
		this.render(async () => {
			const panel = this.shadowRoot?.querySelector(`[match="${id}"] .details`);
			// None where the sport has no details, or where less motion is asked for.
			const motions = panel?.getAnimations() ?? [];
			await Promise.allSettled(motions.map(({ finished }) => finished));
			this.#drop(key);
		});
	}

	#drop(id: string) {
		if (!this.#leaving.delete(id)) return;
		delete this.selected[id];
		this.#storeSelection();
	}

	/** One option comes or goes; a list takes the place of all there are, or leaves with them. */
	selectOptions({ id }: RealMatch, option: Option | Option[]) {
		const choice = this.selected[id];
		if (!choice) return;
		const { options } = choice;
		if (Array.isArray(option))
			choice.options = String(option) === String(options) ? [] : option;
		else if (options.includes(option))
			choice.options = options.filter((other) => other !== option);
		else choice.options = [...options, option];
		this.#storeSelection();
	}

	#storeSelection() {
		this.storeState({ selected: this.selected });
		this.render();
	}

	/** The emblem of the team that is expected to win. */
	matchIcon(match: RealMatch): string {
		const { side } = this.selected[match.id] ?? {};
		return side && side !== "draw" ? (match[side]?.icon ?? "") : "";
	}

	timespan(): object | undefined {
		const { gameweek, tournament } = this;
		if (!gameweek || !tournament) return undefined;
		return {
			gameweek: gameweek.gameweek,
			start: dayOf(tournament.startTime),
			end: dayOf(tournament.endTime),
		};
	}

	// --- team --------------------------------------------------------------------------------

	toggleAccept(player: RealTeamMembership) {
		this.accepted = this.accepted.includes(player)
			? this.accepted.filter((other) => other !== player)
			: [...this.accepted, player];
		this.render();
	}

	get generateStatus(): string {
		return this.players.length ? "regenerate.team" : "generate";
	}

	/** Suggests a team, or others in place of the players who aren't kept. */
	async generate(): Promise<void> {
		const { accepted, gameweek, players, tournament } = this;
		const isWhole = players.every((player) => accepted.includes(player));
		if (accepted.length && isWhole) return;
		if (!gameweek || !tournament) return;
		this.worker?.destroy();
		this.latest("stored team");

		const outlook = new Outlook(this.#chosen, tournament.gameType);
		const candidates = new Map<number, RealTeamMembership>();
		this.worker = autocomplete(gameweek)
			.addFilter((player) => {
				candidates.set(player.realPlayerId, player);
				return outlook.includes(player);
			})
			.prioritize((player, price) => {
				player.priority = price * outlook.weight(player);
				return player.priority;
			});
		// Who is kept here and was picked by hand, too, takes one place.
		const kept = new Set(accepted.map(({ realPlayerId }) => realPlayerId));
		const picks = (gameweek.fantasyPlayers ?? []).filter(
			({ realPlayerId }) => !kept.has(realPlayerId),
		);
		const byHand = picks.filter(({ $isVolatile }) => !$isVolatile);
		const proposal = this.worker.autocomplete({
			existing: [...accepted, ...picks],
		});
		this.isGenerating = true;
		this.render();
		try {
			const ids = await this.latest("proposal", proposal);
			if (!ids) return;
			const proposed = ids.flatMap((id) => candidates.get(id) ?? []);
			this.#show([...proposed, ...accepted], tournament);
		} catch (error) {
			const isFull = byHand.length >= (tournament.maxTotal.total ?? 0);
			this.error = isFull ? "no_places" : reasonOf(error);
		}
		this.isGenerating = false;
		this.render();
	}

	#show(players: RealTeamMembership[], { maxTotal }: Tournament) {
		this.error = "";
		this.players = players.sort(inOrder).slice(0, maxTotal.total);
		this.accepted = [...this.players];
		this.storeState({
			players: this.players.map(({ realPlayerId }) => realPlayerId),
		});
	}

	clearAndGenerate() {
		this.accepted = [];
		this.generate();
		this.render();
	}

	/** Two quick touches ask for a whole new team: phones send no double click. */
	doubleTap(event: Event, run: () => void) {
		const now = Date.now();
		if (now - this.last < DOUBLE_TAP) {
			event.preventDefault();
			event.stopPropagation();
			run();
		}
		this.last = now;
	}

	/** What the listed players cost, as their rows say it. */
	get quizardTeamPrice(): number {
		return sum(this.players.map((player) => this.priceOf(player)));
	}

	priceOf(player: RealTeamMembership): number {
		return player.price(this.tournament, this.gameweek?.gameweek);
	}

	// --- screen ------------------------------------------------------------------------------

	/** On narrow screens: makes a team, and leads to it. */
	clickBtn() {
		if (!this.canGenerate) return;
		this.generate();
		this.selectTab("teamTab");
	}

	selectTab(tab: QuizTab) {
		this.selectedTab = tab;
		this.render(() =>
			this.shadowRoot?.querySelector<HTMLElement>(`.${tab}`)?.focus(),
		);
	}

	close() {
		closeDialog(this, new Error("closed"));
	}

	/** Puts the suggested team into the line-up, in place of all who are there. */
	submit() {
		const lineUp = this.gameweek?.fantasyPlayerCollection;
		if (!lineUp) return;
		const players = this.players.toSorted(
			(a, b) => (a.priority ?? 0) - (b.priority ?? 0),
		);
		lineUp.reset();
		seat(lineUp, players);
		const timer = setTimeout(() => closeDialog(this, lineUp), GLANCE);
		this.whileAttached(() => clearTimeout(timer));
	}
}

export default factory(Quizard);

declare global {
	interface HTMLElementTagNameMap {
		"kv-quizard": Quizard;
	}
}
