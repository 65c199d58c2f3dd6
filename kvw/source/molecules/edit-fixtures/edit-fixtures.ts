import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { Changes } from "../../lib/frame";
import { RealMatch } from "../../models/real-match";
import { Season } from "../../models/season";
import type { DraggingEvent } from "../../services/drag-and-drop";
import "../../services/drag-and-drop";
import { Task } from "../../services/loading/task";
import screen from "../../services/page/screen";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import "../../atoms/chip-collection/chip-collection";
import "../../atoms/icons/icons";
import "../../atoms/loader/loader";
import "../../atoms/toggle/toggle";
import "../match-status/match-status";
import { dragImage } from "./drag-image";
import { type MatchGroup, MatchGroups, type StoredGroup } from "./match-groups";
import template from "./template";

export type { MatchGroup, StoredGroup } from "./match-groups";

/** The contexts in which a tournament has a single gameweek. */
const SINGLE = ["gameweek", "dummy"];

/** What decides which matches are offered. */
const OFFERED_FOR = ["season", "price-context", "ignore-context"];

/** What the gameweeks were begun for. */
interface Begun {
	priceContext: string | undefined;
	isSingle: boolean;
}

/**
 * Where somebody who makes a tournament shares out real matches among its gameweeks. To the left are the
 * matches to come of a season, by round; to the right the gameweeks that the tournament will have.
 *
 * Hosts read `selectedGameweeks`. `reset` starts anew, and `restore` brings stored gameweeks back.
 *
 * @attr {Season} season another one offers its matches, too: what was chosen stays
 * @attr {String} price-context "gameweek", "dummy" or "season"; another one starts anew
 * @attr {Number} selected-round the round whose matches are unfolded
 * @attr {Number} edited-round the tournament's gameweek that is unfolded
 * @attr {Boolean} single-only the tournament has one gameweek, whatever the context
 * @attr {Boolean} ignore-context offers the season's matches whatever the context
 * @attr {Boolean} is-admin offers the context "dummy"
 * @attr {Boolean} unsafe lets a team play twice in a gameweek
 * @fires change:matches {teams}, how many teams play in all that is chosen
 * @fires change:price-context {priceContext}
 * @cssprop --edit-fixtures-top how much of the window's top a bar of the host covers
 */
@Component("kv")
@Template(template)
@Translation("edit_fixtures")
@Attribute("season", Season)
@Attribute("price-context", String)
@Attribute("selected-round", Number)
@Attribute("edited-round", Number)
@Attribute("single-only", Boolean)
@Attribute("ignore-context", Boolean)
@Attribute("is-admin", Boolean)
@Attribute("unsafe", Boolean)
export class EditFixtures extends ComponentElement {
	declare t: Translate;
	declare season: Season | undefined;
	declare priceContext: string | undefined;
	declare selectedRound: number | undefined;
	declare editedRound: number | undefined;
	declare singleOnly: boolean;
	declare ignoreContext: boolean;
	declare isAdmin: boolean;
	declare unsafe: boolean;
	declare fires: {
		"change:matches": { teams: number };
		"change:price-context": { priceContext: string };
	};

	readonly groups = new MatchGroups(this);
	readonly offer = new Task(
		this,
		async (season: Season, context: string | undefined) => {
			const { realMatches } = await RealMatch.load({
				season_id: season.id,
				pending: 1,
				...(context && { price_context: context }),
			});
			return { realMatches, season, context };
		},
		"realMatches",
	).take(() => {
		this.selectedRound = this.matchesByGameweek.keys().next().value;
		this.#tell();
	});

	/** The gameweek that a match is dragged over, if it would take it. */
	target: MatchGroup | undefined;
	/** What the gameweeks were begun for. */
	#begun: Begun | undefined;

	/** Whether the tournament has one gameweek, which is then what is selected. */
	get isSingle(): boolean {
		return this.singleOnly || SINGLE.includes(this.priceContext ?? "");
	}

	get contexts(): string[] {
		return this.isAdmin
			? ["gameweek", "dummy", "season"]
			: ["gameweek", "season"];
	}

	/** The context whose matches are offered. */
	get #context(): string | undefined {
		return this.ignoreContext ? undefined : this.priceContext;
	}

	/**
	 * The season's matches that have not started. With another season or context they are on offer no more,
	 * though people can still press them until the page is drawn again.
	 */
	get realMatches(): readonly RealMatch[] {
		const { answer } = this.offer;
		const isCurrent =
			answer?.season === this.season && answer?.context === this.#context;
		return (isCurrent && answer?.realMatches) || [];
	}

	/** The matches on offer by their round, the first round first. */
	get matchesByGameweek(): Map<number, RealMatch[]> {
		const rounds = new Map<number, RealMatch[]>();
		for (const match of this.realMatches) {
			const round = rounds.get(match.gameweek);
			if (round) round.push(match);
			else rounds.set(match.gameweek, [match]);
		}
		return new Map([...rounds].sort(([a], [b]) => a - b));
	}

	/** Every match that is selected or in a gameweek, by its id. */
	get allMatches(): Record<string, RealMatch> {
		return this.groups.matches;
	}

	/** What the next gameweek is made of. */
	get selected(): MatchGroup {
		return this.groups.selected;
	}

	/** The tournament's gameweeks, in the order of their numbers. */
	get selectedGameweeks(): MatchGroup[] {
		return this.groups.list;
	}

	get customGws(): MatchGroup[] {
		return this.groups.list;
	}
	/** Takes stored ones, too. */
	set customGws(groups: readonly StoredGroup[]) {
		this.groups.restore(groups, this.isSingle);
		this.editedRound = undefined;
		this.#tell();
	}

	override attached() {
		this.#begin();
		this.#load();
	}

	override changed(changes: Changes) {
		this.#begin();
		if (OFFERED_FOR.some((name) => changes.has(name))) this.#load();
	}

	override detached() {
		this.#begun = undefined;
	}

	/** Another context starts anew at once: what was chosen in the last one can't be sent any more. */
	chooseContext(context: string) {
		this.priceContext = context;
		this.#begin();
	}

	/** Starts anew, as after a change of context. */
	reset() {
		this.#begun = undefined;
		this.#begin();
		this.#load();
	}

	/** Gives up the matches of its season that have begun since they were chosen. */
	async dropBegun(): Promise<void> {
		RealMatch.purge();
		await this.offer.again();
		if (this.offer.state !== "loaded") return;
		const begun = Object.values(this.allMatches).filter(
			(match) =>
				match.seasonId === this.season?.id && !this.realMatches.includes(match),
		);
		if (begun.length > 0) this.#change(() => this.groups.drop(begun));
	}

	/** Brings back the gameweeks of a stored tournament, with the context that they were made in. */
	restore(groups: readonly StoredGroup[], priceContext = this.priceContext) {
		this.priceContext = priceContext;
		this.#begun = { priceContext, isSingle: this.isSingle };
		this.customGws = groups;
		this.#loadOthers();
	}

	/** Puts a match into a group. Nothing is returned when that can't be. */
	add(match: RealMatch, group: MatchGroup): this | undefined {
		if (!this.groups.add(match, group)) return undefined;
		if (this.isSingle) this.#tell();
		return this.render();
	}

	takeOut(match: RealMatch, group: MatchGroup) {
		const isTold = this.isSingle || group !== this.selected;
		this.#change(() => this.groups.remove(match, group), isTold);
	}

	/** Selects matches on offer, or gives them up. */
	toggle(...matches: RealMatch[]) {
		const { realMatches } = this;
		const offered = matches.filter((match) => realMatches.includes(match));
		if (offered.length > 0)
			this.#change(() => this.groups.toggle(offered), this.isSingle);
	}

	/** Makes a gameweek of what is selected. */
	addGameweek() {
		const made = this.groups.make();
		if (made) this.#unfold(made);
	}

	removeGameweek(group: MatchGroup) {
		this.#change(() => this.groups.removeGroup(group));
	}

	/** Drops the tournament's gameweeks. */
	clearAll() {
		this.#change(() => this.groups.clear());
	}

	/** Makes a gameweek of each round. */
	selectAll(isWanted: (match: RealMatch) => boolean = () => true) {
		const rounds = [...this.matchesByGameweek.values()];
		if (rounds.length === 0) return;
		this.groups.makeAll(rounds.map((matches) => matches.filter(isWanted)));
		this.#unfold(undefined);
		// Half a season's gameweeks are work enough for one frame: the matches follow in the next.
		this.render(() => this.#unfold(this.customGws.at(-1), false));
	}

	/** Puts a match into one of the gameweeks, wherever it was before. */
	move(match: RealMatch, group: MatchGroup) {
		if (this.groups.move(match, group)) this.#unfold(group);
	}

	fold(group: MatchGroup) {
		const { gameweek } = group;
		this.editedRound = gameweek === this.editedRound ? undefined : +gameweek;
	}

	foldRound(round: number) {
		this.selectedRound = round === this.selectedRound ? undefined : round;
	}

	/** A match follows the mouse alone: on other devices the same move scrolls. */
	drag({ dragging, trg }: DraggingEvent, match: RealMatch) {
		if (screen.isDevice) dragging.cancel = true;
		else Object.assign(dragging, { match, image: dragImage(match, trg) });
	}

	drop({ dragging }: DraggingEvent, group: MatchGroup) {
		this.target = undefined;
		if (dragging.match instanceof RealMatch) this.move(dragging.match, group);
		this.render();
	}

	/** Shows the gameweek that would take the match under the mouse. */
	aim({ dragging }: DraggingEvent, group: MatchGroup) {
		const { match } = dragging;
		const isTaken =
			match instanceof RealMatch && this.groups.canMove(match, group);
		this.target = isTaken ? group : undefined;
		this.render();
	}

	leave(group: MatchGroup) {
		if (this.target === group) this.target = undefined;
		this.render();
	}

	/** Gives up what was chosen in another context. */
	#begin() {
		const { isSingle, priceContext } = this;
		const before = this.#begun;
		if (before?.priceContext === priceContext && before?.isSingle === isSingle)
			return;
		this.#begun = { priceContext, isSingle };
		this.groups.reset(isSingle);
		this.editedRound = undefined;
		if (
			before?.priceContext &&
			priceContext &&
			before.priceContext !== priceContext
		)
			this.emit("change:price-context", { priceContext });
	}

	#load() {
		const { realMatches, season } = this;
		// What was offered for another season or context is not to be seen while this is on its way.
		if (realMatches.length === 0) this.offer.clear();
		if (season) this.offer.run(season, this.#context);
	}

	/** Stored matches don't tell their teams' names, and only one season is on offer. */
	#loadOthers() {
		const matches = Object.values(this.allMatches);
		const seasons = new Set(matches.map(({ seasonId }) => seasonId));
		if (this.season) seasons.delete(this.season.id);
		for (const season_id of seasons)
			RealMatch.load({ season_id, pending: 1 }).catch(console.warn);
	}

	/** The gameweek that is unfolded stays so, whatever its number becomes. */
	#change(act: () => unknown, isTold = true) {
		const edited = this.customGws.find(
			({ gameweek }) => gameweek === this.editedRound,
		);
		act();
		this.#unfold(edited, isTold);
	}

	#unfold(group: MatchGroup | undefined, isTold = true) {
		const isThere = group && this.customGws.includes(group);
		this.editedRound = isThere ? Number(group.gameweek) : undefined;
		if (isTold) this.#tell();
		this.render();
	}

	#tell() {
		this.emit("change:matches", { teams: this.groups.teamCount });
		this.render();
	}
}

export default factory(EditFixtures);

declare global {
	interface HTMLElementTagNameMap {
		"kv-edit-fixtures": EditFixtures;
	}
}
