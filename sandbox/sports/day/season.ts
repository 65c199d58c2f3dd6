/*
 * Keeps a season's running figures: it creates one membership per athlete and one table row per
 * team, then offers opening prices based on skill. A match is announced through `expect` and later
 * handed to `confirm`, which adds its figures at once. When a round has no open match left,
 * closing it works out averages, form and prices. The shares found there wait until `settle` turns
 * them into availability and pick rates, so several rounds closing in a row need only one
 * settlement.
 */
import {
	formations,
	nonDuelSports,
	type SportName,
} from "../../../kelvane-rules";
import type { World } from "../../frame/world";
import type { SeasonPlan } from "../data/catalogue";
import { factor } from "../data/points";
import { moved, price, shares, single } from "../data/prices";
import type { Athlete } from "../play/script";
import { absence } from "../play/selection";
import type { RealMatch } from "../real-matches";
import type { RealPlayerMatchStat } from "../real-player-match-stats";
import type { RealTeamMembership } from "../real-team-memberships";
import type { SeasonParticipation } from "../season-participations";

/** Rounds that have a price of their own before they are played. */
const PRICED_AHEAD = 3;
/** Rounds that make the form. */
const FORM = 4;

/** What a season's matches add up to: tables, totals, form and prices. */
export class SeasonBook {
	readonly #world: World;
	readonly #plan: SeasonPlan;
	readonly #sport: SportName;
	readonly #members = new Map<number, RealTeamMembership>();
	readonly #athletes = new Map<RealTeamMembership, Athlete>();
	readonly #prices = new Map<RealTeamMembership, number>();
	readonly #rows = new Map<number, SeasonParticipation>();
	/** How the players stood after the last round, until it is settled. */
	#form: Map<RealTeamMembership, number> | undefined;
	/**
	 * The round for which `settle` looks up absences: 1 until a round closes, then the one after
	 * it.
	 */
	#next = 1;
	/** Matches of each round that are not confirmed yet. */
	readonly #open = new Map<number, number>();

	constructor(
		world: World,
		plan: SeasonPlan,
		sport: SportName,
		athletes: readonly Athlete[],
		createdAt: string,
	) {
		this.#world = world;
		this.#plan = plan;
		this.#sport = sport;
		const { game } = world;
		for (const athlete of athletes) {
			const { id, teamId, position } = athlete;
			// Season 3 and athlete 42 give id 30042, which stays unique while athlete ids are
			// below 10,000.
			const member = game.realTeamMemberships.add({
				id: plan.id * 10_000 + id,
				realPlayerId: id,
				realTeamId: teamId,
				seasonId: plan.id,
				position,
				status: "available",
				form: 0,
				totalPoints: 0,
				sum: 0,
				pointsPerGame: 0,
				minutesPerPoint: 0,
				selectedBy: 0,
				$minutes: 0,
				$rounds: {},
			});
			this.#members.set(id, member);
			this.#athletes.set(member, athlete);
		}
		for (const id of new Set(athletes.map(({ teamId }) => teamId))) {
			this.#rows.set(
				id,
				game.seasonParticipations.add({
					id: plan.id * 1000 + id,
					seasonId: plan.id,
					realTeamId: id,
					homeMatchesCount: 0,
					awayMatchesCount: 0,
					homePoints: 0,
					homeAgainst: 0,
					awayPoints: 0,
					awayAgainst: 0,
				}),
			);
		}
		const talent = shares([...this.#members.values()], (member) =>
			this.#skill(member),
		);
		for (const [member, share] of talent) {
			// The season price goes first, since `#offerSingle` derives a round's price from the
			// one stored in `#prices`.
			this.#offer(member, price(sport, share), createdAt);
			for (let round = 1; round <= PRICED_AHEAD; round++) {
				this.#offerSingle(member, round, share);
			}
		}
		// Lets the first `settle` work from skill alone, before any round is played.
		this.#form = talent;
	}

	/**
	 * Counts one more match that `round` waits for. All of a round's matches must be announced
	 * before the last announced one is confirmed, or the round closes early.
	 */
	expect(round: number): void {
		this.#open.set(round, (this.#open.get(round) ?? 0) + 1);
	}

	/** Takes in a match whose figures are final. */
	confirm(
		match: RealMatch,
		stats: readonly RealPlayerMatchStat[],
		at: string,
	): void {
		const round = match.gameweek;
		for (const { realPlayerId, minutesPlayed, totalPoints } of stats) {
			const member = this.#members.get(realPlayerId);
			// Without minutes no entry is made in `$rounds`, so a missed round does not lower
			// `pointsPerGame`.
			if (!member || !minutesPlayed) continue;
			member.$rounds[round] = (member.$rounds[round] ?? 0) + totalPoints;
			member.$minutes += minutesPlayed;
			member.totalPoints += totalPoints;
		}
		this.#table(match);
		const open = (this.#open.get(round) ?? 0) - 1;
		this.#open.set(round, open);
		if (!open) this.#close(round, at);
	}

	/**
	 * Adds a result to both teams' rows, where the points of one are the points against the other.
	 * Without a score or two known teams the table stays as it is.
	 */
	#table({ realTeamIds, score }: RealMatch): void {
		const [home, away] = realTeamIds.map((id) => this.#rows.get(id));
		if (!home || !away || !score) return;
		const [forHome, forAway] = score.map(
			(points) => points * factor(this.#sport),
		) as [number, number];
		home.homeMatchesCount++;
		home.homePoints += forHome;
		home.homeAgainst += forAway;
		away.awayMatchesCount++;
		away.awayPoints += forAway;
		away.awayAgainst += forHome;
	}

	/** Works out totals, form and prices after a round. */
	#close(round: number, at: string): void {
		for (const member of this.#members.values()) {
			const { $rounds, $minutes, totalPoints } = member;
			const played = Object.keys($rounds).length;
			if (!played) continue;
			let recent = 0;
			for (let last = 0; last < FORM; last++) {
				// Missed rounds and those before the first add 0, yet the divisor stays 4: 60 and
				// 20 points after round 2 make a form of 20.
				recent += $rounds[round - last] ?? 0;
			}
			member.form = Math.round(recent / FORM);
			member.sum = totalPoints;
			member.pointsPerGame = Math.round(totalPoints / played);
			member.minutesPerPoint =
				totalPoints > 0 ? Math.round(($minutes / totalPoints) * 10) / 10 : 0;
		}
		// Skill mainly separates equal forms: a lead of 1 in skill weighs as much as 0.01 points
		// of form.
		const form = shares(
			[...this.#members.values()],
			(member) => member.form + this.#skill(member) / 100,
		);
		for (const [member, share] of form) {
			const before = this.#prices.get(member) ?? 0;
			const now = moved(this.#sport, before, share);
			if (now !== before) this.#offer(member, now, at);
			// Keeps single prices three rounds ahead: closing round 1 prices round 4, as the
			// constructor covered 1 to 3.
			const next = round + PRICED_AHEAD;
			if (next <= this.#plan.rounds) this.#offerSingle(member, next, share);
		}
		this.#form = form;
		this.#next = round + 1;
	}

	/** Tells who can play in the next round and how many pick whom, once after many rounds. */
	settle(): void {
		if (!this.#form) return;
		const occasion = { season: this.#plan.id, round: this.#next };
		const isDuel = !nonDuelSports.includes(this.#sport);
		// The sixth power makes favourites: a share of 1 gives 1.02, a share of 0.5 about 0.036.
		// The 0.02 leaves everyone some chance and keeps the sum above zero.
		const liking = (share: number) => 0.02 + share ** 6;
		const all = [...this.#form.values()].reduce(
			(sum, share) => sum + liking(share),
			0,
		);
		const picks = formations[this.#sport].active;
		for (const [member, share] of this.#form) {
			const athlete = this.#athletes.get(member) as Athlete;
			// Riders, skiers and golfers who are not fit are not entered at all.
			const missing = isDuel && absence(athlete, occasion);
			member.status = missing || "available";
			// Spreads the line-up's places over all players by liking, so the rates add up to
			// about `picks` unless the cap of 0.9 cuts one.
			const picked = Math.min(0.9, (picks * liking(share)) / all);
			member.selectedBy = Math.round(picked * 10_000) / 10_000;
		}
		this.#form = undefined;
	}

	#skill = (member: RealTeamMembership): number =>
		this.#athletes.get(member)?.skill ?? 0;

	#offer(member: RealTeamMembership, price: number, createdAt: string): void {
		this.#prices.set(member, price);
		const { realPlayerId, realTeamId, seasonId } = member;
		const { seasonPrices } = this.#world.game;
		seasonPrices.add({
			id: seasonPrices.nextId,
			realPlayerId,
			realTeamId,
			seasonId,
			price,
			active: true,
			createdAt,
		});
	}

	#offerSingle(
		member: RealTeamMembership,
		gameweek: number,
		share: number,
	): void {
		const { realPlayerId, realTeamId, seasonId } = member;
		const { gameweekPrices } = this.#world.game;
		gameweekPrices.add({
			id: gameweekPrices.nextId,
			realPlayerId,
			realTeamId,
			seasonId,
			gameweek,
			price: single(this.#prices.get(member) ?? 0, share),
			active: true,
		});
	}
}
