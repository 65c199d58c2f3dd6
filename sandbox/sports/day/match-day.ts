/*
 * Builds all seasons from their plans and moves their matches along with the clock. `#build`
 * empties the tables, fills them again through `#found` and lets `#catchUp` bring everything up to
 * the present moment. After that, `advance` calls `#catchUp` for each step forwards and sends what
 * changed, while a step back builds everything anew. `#catchUp` hands finished matches to the
 * season's book, then drops them from `#open`, so that later steps look only at those that can
 * still change.
 */
import { DAY, MINUTE, SECOND } from "../../frame/clock";
import type { World } from "../../frame/world";
import {
	type LeaguePlan,
	leagues,
	opening,
	type SeasonPlan,
} from "../data/catalogue";
import { standing } from "../data/cup";
import type { Fixture } from "../data/fixtures";
import { populate, type Teams } from "../data/people";
import type { Season } from "../seasons";
import { Changes } from "./changes";
import { Match } from "./match";
import { SeasonBook } from "./season";

/** Later matches are numbered from here; those below are known by their numbers. */
const FIRST_MATCH = 503;

/** Matches that people and tests ask for: one long over, one to come, one being played. */
const known: Record<number, (season: number, fixture: Fixture) => boolean> = {
	// More than one match may fit, and the first to be numbered gets the id.
	500: (season, { round }) => season === 7 && round === 10,
	// The order counts here: 21 has to be the first team and 22 the second.
	501: (season, { round, teamIds }) =>
		season === 7 && round === 12 && teamIds[0] === 21 && teamIds[1] === 22,
	502: (season, { round, teamIds }) =>
		season === 7 && round === 11 && teamIds.includes(21),
};

/** 0 for whole matches; the parts of a stage have numbers of their own. */
const typeNumber = ({ details }: Fixture): number =>
	["climb", "sprint"].indexOf(details?.matchType ?? "") + 1;

/** One season with its matches in the order in which they start. */
interface Running {
	row: Season;
	book: SeasonBook;
	teams: Teams;
	matches: Match[];
}

/** All seasons of all sports, kept in step with the clock. */
export class MatchDay {
	readonly #world: World;
	/** When the services started: all times are relative to it. */
	readonly #start: number;
	/**
	 * By the id of the season.
	 */
	readonly #seasons = new Map<number, Running>();
	/** Matches that can still change, the next first. */
	#open: Match[] = [];
	/**
	 * The moment last caught up with, by which `advance` notices that the clock went back.
	 */
	#now = 0;
	/**
	 * A season without a match being played has no entry.
	 */
	#counts: Record<number, number> = {};

	constructor(world: World) {
		this.#world = world;
		const now = world.clock.now();
		// Set once and kept when everything is built again, so that the calendars keep their dates
		// when the clock is turned back.
		this.#start = Math.floor(now / MINUTE) * MINUTE;
		this.#build(now);
	}

	/** The number of matches being played, by season. */
	get counts(): Record<number, number> {
		return this.#counts;
	}

	/** Moves all matches on, and tells the pages what changed. */
	advance(now: number, elapsed: number): void {
		// `#catchUp` replaces the object each time, so the contents are compared as text.
		// Number-like keys come in ascending order, whatever the order in which they were set.
		const before = JSON.stringify(this.#counts);
		// A step back of up to a second is taken as an ordinary step, without building anew.
		if (now < this.#now - SECOND) {
			// Back in time everything is again as it was then.
			this.#build(now);
			this.#world.hasMoved = true;
		} else {
			for (const [season, changes] of this.#catchUp(now, elapsed)) {
				const room = `live-results#${season}`;
				this.#world.toRoom(room, "matches:live", changes.message);
				this.#world.hasMoved = true;
			}
		}
		// Covers both ways, as building anew counts the matches too.
		if (JSON.stringify(this.#counts) !== before) {
			this.#world.toAll("matches:counts", { counts: this.#counts });
		}
	}

	#build(now: number): void {
		const { game } = this.#world;
		for (const rows of [
			game.leagues,
			game.seasons,
			game.seasonParticipations,
			game.seasonPrices,
			game.gameweekPrices,
			game.cupResults,
			game.realTeams,
			game.realPlayers,
			game.realTeamMemberships,
			game.realMatches,
			game.realMatchEvents,
			game.realPlayerMatchStats,
		]) {
			// Everything has to be empty first, because the same ids are added again and `number`
			// looks into the matches to see which known ids are taken.
			rows.clear();
		}
		this.#seasons.clear();
		this.#open = [];
		let matchId = FIRST_MATCH;
		const number = (season: number, fixture: Fixture): number => {
			for (const [id, fits] of Object.entries(known)) {
				// An id that is already in the table is passed over, so each known number goes to
				// one match at most.
				if (!game.realMatches.get(Number(id)) && fits(season, fixture)) {
					return Number(id);
				}
			}
			return matchId++;
		};
		for (const [league, teams] of populate(leagues)) {
			const { id, uid, name, sport } = league;
			game.leagues.add({ id, uid, name, gameType: sport });
			for (const team of teams.teams) game.realTeams.add(team);
			for (const player of teams.players) game.realPlayers.add(player);
			for (const plan of league.seasons) {
				this.#found(league, plan, teams, number);
			}
		}
		// `#catchUp` stops at the first match that has not begun, so one out of order would hold
		// up those behind it.
		this.#open.sort((a, b) => a.from - b.from);
		// No earlier look goes before this one, hence the endless time elapsed. The changes it
		// returns are dropped, and no live message goes out.
		this.#catchUp(now, Number.POSITIVE_INFINITY);
	}

	/** Adds a season with its calendar. */
	#found(
		league: LeaguePlan,
		plan: SeasonPlan,
		teams: Teams,
		number: (season: number, fixture: Fixture) => number,
	): void {
		const { game } = this.#world;
		const { id, rounds } = plan;
		const opens = opening(plan, this.#start);
		const first = new Date(opens(1));
		// A league's seasons follow year on year, though here one may open a few days after the other.
		const [oldest = plan] = league.seasons;
		// The year comes from the first season in the list plus the place of this one: if the
		// first opens in 2030, the second is 2031/32.
		const year =
			new Date(opening(oldest, this.#start)(1)).getUTCFullYear() +
			league.seasons.indexOf(plan);
		const row = game.seasons.add({
			id,
			leagueId: league.id,
			season: `${year}/${String(year + 1).slice(2)}`,
			firstRound: 1,
			finalRound: rounds,
			lastRound: null,
			nextRound: 1,
			lastMatchId: null,
			nextMatchId: null,
			lastMatchStart: null,
			lastMatchEnd: null,
			iconId: id * 100 + 1,
		});
		const athletes = teams.clubs.flatMap(({ squad }) => squad);
		const book = new SeasonBook(
			this.#world,
			plan,
			league.sport,
			athletes,
			new Date(first.getTime() - 7 * DAY).toISOString(),
		);
		const calendar = plan.calendar({
			season: id,
			rounds,
			clubs: teams.clubs,
			opening: opens,
		});
		// `#point` relies on this order to find the last and the next match, and new ids are given
		// out along it.
		const matches = calendar
			.sort((a, b) => a.start - b.start)
			.map((fixture) => {
				// Called once for each match. All seasons are added before `#catchUp` confirms
				// anything, so the book knows its rounds by then.
				book.expect(fixture.round);
				// A match whose teams others decide starts without any; for the rest the ids are
				// copied, so that the record does not share the fixture's list.
				const match = game.realMatches.add({
					id: number(id, fixture),
					seasonId: id,
					realTeamIds: fixture.knownFrom ? [] : [...fixture.teamIds],
					status: "pending",
					startTime: new Date(fixture.start).toISOString(),
					updatedAt: first.toISOString(),
					gameweek: fixture.round,
					winningTeamId: null,
					timerReference: null,
					bout: fixture.bout,
					matchTypeEnum: typeNumber(fixture),
					details: fixture.details ?? {},
				});
				return new Match(
					this.#world,
					match,
					fixture,
					league.sport,
					opens(fixture.round),
				);
			});
		this.#seasons.set(id, { row, book, teams, matches });
		this.#open.push(...matches);
	}

	#catchUp(now: number, elapsed: number): Map<number, Changes> {
		this.#now = now;
		const all = new Map<number, Changes>();
		let confirmed = false;
		for (const match of this.#open) {
			if (match.from > now) break;
			const { seasonId } = match.row;
			// Matches of one season share their changes, which are kept only if there are some, so
			// that a quiet season sends no message.
			const changes = all.get(seasonId) ?? new Changes();
			match.advance(now, elapsed, changes);
			if (!changes.empty) all.set(seasonId, changes);
			if (!match.confirmed) continue;
			confirmed = true;
			const running = this.#seasons.get(seasonId) as Running;
			// After a long jump the match's own end lies before `now` and is used; the time given
			// is never later than `now`.
			const end = new Date(Math.min(now, match.end)).toISOString();
			running.book.confirm(match.row, match.stats, end);
			// Called after each confirmed group match; `#place` itself waits for the last of them.
			if (match.row.details.groupStage) this.#place(running);
		}
		// Done after the loop, which still walks through the old list.
		if (confirmed) this.#open = this.#open.filter((one) => !one.confirmed);
		this.#counts = {};
		// Goes through all seasons, since the passing of time alone can turn a next match into the
		// last one.
		for (const running of this.#seasons.values()) {
			running.book.settle();
			this.#point(running, now);
		}
		return all;
	}

	/** Sets a season's last and next match. */
	#point({ row, matches }: Running, now: number): void {
		// The parts of a stage are left out of last and next, but they do count among the live
		// matches below.
		const whole = matches.filter(({ part }) => !part);
		const next = whole.findIndex(({ fixture }) => fixture.start > now);
		// If the next match is at 3, the last is at 2. With none to come, `next` is -1 and the
		// final match is the last. Before the first start, the index -1 finds nothing and the
		// fields become null.
		const last = whole[next < 0 ? whole.length - 1 : next - 1];
		const coming = whole[next];
		const time = (at: number) => new Date(at).toISOString();
		this.#world.game.seasons.patch(row, {
			lastMatchId: last?.row.id ?? null,
			lastRound: last?.row.gameweek ?? null,
			lastMatchStart: last?.row.startTime ?? null,
			lastMatchEnd: last && !last.playing ? time(last.end) : null,
			nextMatchId: coming?.row.id ?? null,
			nextRound: coming?.row.gameweek ?? null,
		});
		const live = matches.filter(({ playing }) => playing).length;
		if (live) this.#counts[row.id] = live;
	}

	/** Writes down the places of a cup's groups once these are over. */
	#place({ row, teams, matches }: Running): void {
		const { cupResults, realTeams } = this.#world.game;
		const groups = matches.filter(({ row }) => row.details.groupStage);
		// The last group match to be confirmed gets past this, and none is open afterwards, so the
		// places are written once after each build.
		if (groups.some(({ confirmed }) => !confirmed)) return;
		for (const name of new Set(
			groups.map((one) => one.row.details.groupStage),
		)) {
			const results = groups
				.filter(({ row }) => row.details.groupStage === name)
				.map(({ row }) => ({ teamIds: row.realTeamIds, score: row.score }));
			// The clubs of a group are found by the teams in its matches, not by their place in
			// the list.
			const ids = new Set(results.flatMap(({ teamIds }) => teamIds));
			const clubs = teams.clubs.filter(({ id }) => ids.has(id));
			for (const [index, { id }] of standing(clubs, results).entries()) {
				const rank = index + 1;
				cupResults.add({ seasonId: row.id, realTeamId: id, rank });
				// The winner of group A gets the tag `A 1`.
				const tag = `${name} ${rank}`;
				realTeams.patch(realTeams.need(id), { extra: { tag } });
			}
		}
	}
}
