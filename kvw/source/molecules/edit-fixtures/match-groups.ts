import { RealMatch } from "../../models/real-match";
import { RealTeam } from "../../models/real-team";

/** Matches that a tournament plays as one gameweek. As JSON it outlives the form. */
export interface MatchGroup {
	/** "" while there is nothing in it that could give it a number. */
	gameweek: number | "";
	/** By the match's id. */
	matches: Record<string, RealMatch>;
	/** The teams of these matches, by their ids. */
	teams: Record<string, RealTeam>;
	/** How many of the matches come from each round of their season. */
	gameweeks: Record<string, number>;
}

/** A group that was stored: its records are plain data. */
export interface StoredGroup {
	gameweek: number | "";
	matches: Record<string, { startTime?: unknown; realTeamIds?: number[] }>;
	teams: Record<string, object>;
}

const emptyGroup = (): MatchGroup => ({
	gameweek: "",
	matches: {},
	teams: {},
	gameweeks: {},
});

export const matchesOf = ({ matches }: MatchGroup): RealMatch[] =>
	Object.values(matches);

export const isEmpty = (group: MatchGroup): boolean =>
	matchesOf(group).length === 0;

function enter(group: MatchGroup, match: RealMatch): void {
	const { gameweek, id, teams } = match;
	group.matches[id] = match;
	for (const team of teams) group.teams[team.id] = team;
	group.gameweeks[gameweek] = (group.gameweeks[gameweek] ?? 0) + 1;
}

/** Gives a group other matches. Those who hold it keep it. */
function fill(group: MatchGroup, matches: readonly RealMatch[]): void {
	const { gameweek } = group;
	Object.assign(group, emptyGroup(), { gameweek });
	for (const match of matches) enter(group, match);
}

/** The first round that matches of the group come from. */
const firstRound = ({ gameweeks }: MatchGroup): number | "" =>
	Object.keys(gameweeks).length > 0
		? Math.min(...Object.keys(gameweeks).map(Number))
		: "";

/** The stored data of a record, unless the record is here already: then it is newer. */
const missing = (
	{ instances }: { instances: ReadonlyMap<unknown, unknown> },
	id: string,
	data: object,
) => (instances.has(Number(id)) ? undefined : data);

/**
 * How somebody shares out real matches among the gameweeks of a tournament. Each match is in one group
 * at most: in the selection, or in one of the gameweeks made of it. A tournament of a single gameweek
 * plays the selection itself.
 */
export class MatchGroups {
	/** What the next gameweek is made of. It is the same object all the time. */
	readonly selected = emptyGroup();
	/** The tournament's gameweeks, in the order of their numbers. */
	list: MatchGroup[] = [];

	/** While `unsafe` is set, a team may play twice in a gameweek. */
	constructor(readonly safety: { readonly unsafe: boolean }) {}

	get isSingle(): boolean {
		return this.list.includes(this.selected);
	}

	get #all(): MatchGroup[] {
		return [...new Set([this.selected, ...this.list])];
	}

	/** Every match in use, by its id. */
	get matches(): Record<string, RealMatch> {
		return Object.assign({}, ...this.#all.map(({ matches }) => matches));
	}

	/** How many teams play in the matches in use. */
	get teamCount(): number {
		const teams = this.#all.flatMap((group) => Object.keys(group.teams));
		return new Set(teams).size;
	}

	isInUse({ id }: RealMatch): boolean {
		return (
			id in this.selected.matches ||
			this.list.some(({ matches }) => id in matches)
		);
	}

	/** Whether one of the match's teams plays in the group already. In a race all do, every time. */
	conflicts({ isDuel, teams }: RealMatch, group: MatchGroup): boolean {
		if (this.safety.unsafe || !isDuel) return false;
		return teams.some(({ id }) => id in group.teams);
	}

	/** Starts anew. */
	reset(isSingle: boolean): void {
		this.#select([]);
		this.list = isSingle ? [this.selected] : [];
	}

	/** Gives up all gameweeks. What is selected for the next one stays. */
	clear(): void {
		if (this.isSingle) this.#select([]);
		else this.list = [];
	}

	/** Takes over stored gameweeks. */
	restore(stored: readonly StoredGroup[], isSingle: boolean): void {
		this.reset(isSingle);
		const groups = stored.map(({ gameweek, matches, teams }) => {
			// The matches look their teams up.
			for (const [id, team] of Object.entries(teams))
				RealTeam.instance(id, missing(RealTeam, id, team));
			const group = { ...emptyGroup(), gameweek };
			for (const [id, match] of Object.entries(matches))
				enter(group, RealMatch.instance(id, missing(RealMatch, id, match)));
			return group;
		});
		if (isSingle) this.#select(groups.flatMap(matchesOf));
		else this.#list(groups);
	}

	/** Puts a match into a group, and tells whether that was possible. */
	add(match: RealMatch, group: MatchGroup): boolean {
		if (this.isInUse(match) || this.conflicts(match, group)) return false;
		enter(group, match);
		if (group === this.selected) group.gameweek = firstRound(group);
		return true;
	}

	/** Takes a match out of a group. A gameweek goes with its last match. */
	remove({ id }: RealMatch, group: MatchGroup): boolean {
		if (!(id in group.matches)) return false;
		const rest = matchesOf(group).filter((match) => match.id !== id);
		if (group === this.selected) this.#select(rest);
		else if (rest.length > 0) fill(group, rest);
		else this.removeGroup(group);
		return true;
	}

	/** Takes matches out of whichever groups hold them. */
	drop(matches: readonly RealMatch[]): void {
		for (const group of this.#all)
			for (const match of matches) this.remove(match, group);
	}

	/** Selects those of the matches that can be. When all are, it gives them up. */
	toggle(matches: readonly RealMatch[]): void {
		const { selected } = this;
		const isWhole = matches.every(({ id }) => id in selected.matches);
		for (const match of matches)
			if (isWhole) this.remove(match, selected);
			else this.add(match, selected);
	}

	#gameweekOf({ id }: RealMatch): MatchGroup | undefined {
		return this.list.find(({ matches }) => id in matches);
	}

	/** Whether a match can go to a gameweek, out of another one if need be. */
	canMove(match: RealMatch, target: MatchGroup): boolean {
		const source = this.#gameweekOf(match);
		if (source ? source === target : this.isInUse(match)) return false;
		return !this.conflicts(match, target);
	}

	/** Puts a match into a gameweek. One that can't go there stays where it is. */
	move(match: RealMatch, target: MatchGroup): boolean {
		if (!this.canMove(match, target)) return false;
		const source = this.#gameweekOf(match);
		if (source) this.remove(match, source);
		return this.add(match, target);
	}

	/** Makes a gameweek of the selection: its first round, or the next number that is free. */
	make(): MatchGroup | undefined {
		const { list, selected } = this;
		if (this.isSingle || isEmpty(selected)) return undefined;
		let gameweek = Number(firstRound(selected));
		for (const group of list) if (group.gameweek === gameweek) gameweek++;
		const made = { ...selected, gameweek };
		this.#select([]);
		this.#list([...list, made]);
		return made;
	}

	/** The gameweeks after one that is removed close up. */
	removeGroup(group: MatchGroup): boolean {
		if (group === this.selected || !this.list.includes(group)) return false;
		this.list = this.list.filter((one) => one !== group);
		const first = Number(this.list[0]?.gameweek) || 1;
		for (const [place, one] of this.list.entries())
			one.gameweek = first + place;
		return true;
	}

	/** Makes a gameweek of each round, of all the matches in it that can be played together. */
	makeAll(rounds: Iterable<readonly RealMatch[]>): void {
		this.reset(false);
		for (const round of rounds) {
			for (const match of round) this.add(match, this.selected);
			this.make();
		}
	}

	#select(matches: readonly RealMatch[]): void {
		fill(this.selected, matches);
		this.selected.gameweek = firstRound(this.selected);
	}

	#list(groups: readonly MatchGroup[]): void {
		this.list = groups.toSorted(
			(a, b) => Number(a.gameweek) - Number(b.gameweek),
		);
	}
}
