import type { SportName } from "../../../kelvane-rules";
import { DAY, HOUR, MINUTE } from "../../frame/clock";
import type { World } from "../../frame/world";
import type { Fixture } from "../data/fixtures";
import { points } from "../data/points";
import type { Entry, Incident, Line, Picture, Script } from "../play/script";
import type { RealMatchEvent } from "../real-match-events";
import type { RealMatch } from "../real-matches";
import type {
	Lineup,
	PlayerStatus,
	RealPlayerMatchStat,
} from "../real-player-match-stats";
import type { Changes } from "./changes";

/** How long before a round its line-ups are expected, and how long before a match its own is certain. */
const EXPECTED = 4 * DAY;
const CERTAIN = HOUR;
/** How long the figures of a match may still change after its end. */
const CHECKED = 30 * MINUTE;
/** A clock that is off by less goes unnoticed. */
const UNNOTICED = 5000;

type Stage = "far" | "expected" | "certain" | "played" | "confirmed";

/** A match on its way from the calendar to its final figures. */
export class Match {
	readonly row: RealMatch;
	readonly fixture: Fixture;
	readonly #world: World;
	readonly #sport: SportName;
	readonly #stats = new Map<number, RealPlayerMatchStat>();
	readonly #events = new Map<number, RealMatchEvent>();
	/** Kept while the match can change. */
	#script: Script | undefined;
	#length = 0;
	/** When the period's clock started, in milliseconds of play. */
	#since: number | undefined;
	#stage: Stage = "far";
	/** When the line-up is expected: with all others of the round, as whoever has none counts as left out. */
	readonly #expected: number;
	/** Milliseconds of the match that were played so far. */
	#played = 0;

	constructor(
		world: World,
		row: RealMatch,
		fixture: Fixture,
		sport: SportName,
		opening: number,
	) {
		this.row = row;
		this.fixture = fixture;
		this.#world = world;
		this.#sport = sport;
		this.#expected = Math.min(opening, fixture.start) - EXPECTED;
	}

	get confirmed(): boolean {
		return this.#stage === "confirmed";
	}

	get stats(): RealPlayerMatchStat[] {
		return [...this.#stats.values()];
	}

	/** Before this moment there is nothing to tell. */
	get from(): number {
		return Math.max(this.fixture.knownFrom ?? 0, this.#expected);
	}

	/** When it is over; before the start nobody knows. */
	get end(): number {
		return this.fixture.start + this.#length;
	}

	get playing(): boolean {
		return this.row.status === "live" || this.row.status === "paused";
	}

	/** Whether it is one of the points inside a stage. */
	get part(): boolean {
		const { matchType } = this.row.details;
		return matchType === "sprint" || matchType === "climb";
	}

	/** Brings the match to this moment, `elapsed` milliseconds of play after the last look. */
	advance(now: number, elapsed: number, changes: Changes): void {
		const { start, teamIds } = this.fixture;
		if (!this.row.realTeamIds.length) {
			this.#patch({ realTeamIds: [...teamIds] }, now, changes);
		}
		if (now < start) {
			if (now >= start - CERTAIN) this.#name("certain", changes);
			else if (now >= this.#expected) this.#name("expected", changes);
			return;
		}
		const started = this.#stage === "played";
		if (started && !elapsed) {
			// The day stands still: whoever comes now sees the clock where it stopped.
			if (this.row.timerReference) this.row.timerReference = this.#timer(now);
			return;
		}
		this.#played = started
			? this.#played + elapsed
			: Math.min(now - start, elapsed);
		this.#stage = "played";
		const script = this.#written();
		this.#length = script.length;
		if (this.#played >= script.length + CHECKED) this.#stage = "confirmed";
		this.#show(script.at(this.#played), now, changes);
		if (this.confirmed) this.#script = undefined;
	}

	#written(): Script {
		this.#script ??= this.fixture.script();
		return this.#script;
	}

	/** When the period's clock started, seen from now; small corrections are left out. */
	#timer(now: number): string | null {
		if (this.#since === undefined) return null;
		const started = now - this.#played + this.#since;
		const known = this.row.timerReference;
		const isNear = known && Math.abs(started - Date.parse(known)) < UNNOTICED;
		return isNear ? known : new Date(started).toISOString();
	}

	/** Puts the line-up into the records. */
	#name(stage: "expected" | "certain", changes: Changes): void {
		if (this.#stage === stage) return;
		this.#stage = stage;
		for (const entry of this.#written().entries) {
			const { athlete, stats = {}, batch } = entry;
			const choice = lineup(entry, stage === "certain");
			const line: Line = {
				athlete,
				status: "waiting",
				minutes: 0,
				stats,
				batch,
			};
			this.#keep(line, choice, "not_started", changes);
		}
	}

	#show(picture: Picture, now: number, changes: Changes): void {
		const { row, confirmed } = this;
		const { state, since, score, period, winningTeamId, details } = picture;
		const over = state === "over";
		this.#since = since;
		this.#patch(
			{
				status: confirmed ? "confirmed" : over ? "ended" : state,
				score,
				period,
				winningTeamId: winningTeamId ?? null,
				timerReference: over ? null : this.#timer(now),
				...(details && { details: { ...row.details, ...details } }),
			},
			now,
			changes,
		);

		const seen = new Set<number>();
		for (const line of picture.lines) {
			const bench = !line.minutes && /unused|bench/.test(line.status);
			seen.add(line.athlete.id);
			this.#keep(
				line,
				bench ? "bench" : "confirmed",
				this.#status(line, over),
				changes,
			);
		}
		for (const [player, stat] of this.#stats) {
			if (seen.has(player)) continue;
			this.#stats.delete(player);
			this.#world.game.realPlayerMatchStats.remove(stat);
			changes.removedStats.push(stat.id);
		}
		this.#tell(picture.incidents, changes);
	}

	#status({ status }: Line, over: boolean): PlayerStatus {
		if (status === "waiting") return "not_started";
		if (!over && status !== "done") return status as PlayerStatus;
		if (status === "unused") return "bench_unplayed";
		return this.confirmed ? "finished" : "awaiting_confirmation";
	}

	#tell(incidents: readonly Incident[], changes: Changes): void {
		const { realMatchEvents } = this.#world.game;
		const told = new Set<number>();
		for (const incident of incidents) {
			const { index, at, mainType, subType, minute, athlete, teamId, n } =
				incident;
			told.add(index);
			if (this.#events.has(index)) continue;
			const event = realMatchEvents.add({
				id: this.row.id * 1000 + index,
				realMatchId: this.row.id,
				realTeamId: teamId,
				realPlayerId: athlete?.id,
				mainType,
				subType,
				minute,
				eventTime: new Date(this.fixture.start + at).toISOString(),
				position: athlete?.position,
				n,
				isCycling: this.#sport === "cycling" || undefined,
			});
			this.#events.set(index, event);
			changes.realMatchEvents.add(event);
		}
		for (const [index, event] of this.#events) {
			if (told.has(index)) continue;
			this.#events.delete(index);
			realMatchEvents.remove(event);
			changes.removedEvents.push(event.id);
		}
	}

	#keep(
		{ athlete, minutes, stats, batch }: Line,
		lineup: Lineup,
		status: PlayerStatus,
		changes: Changes,
	): void {
		const { realPlayerMatchStats } = this.#world.game;
		const stat: RealPlayerMatchStat = {
			id: this.row.id * 1000 + (athlete.id % 1000),
			realPlayerId: athlete.id,
			realMatchId: this.row.id,
			realTeamId: athlete.teamId,
			seasonId: this.row.seasonId,
			position: athlete.position,
			lineup,
			status,
			minutesPlayed: minutes,
			fullTeam: 0,
			totalPoints: points(this.#sport, athlete.position, stats),
			batch,
			stats,
		};
		const known = this.#stats.get(athlete.id);
		if (!known) {
			const row = realPlayerMatchStats.add(stat);
			this.#stats.set(athlete.id, row);
			changes.realPlayerMatchStats.add(row);
		} else if (differs(known, stat)) {
			realPlayerMatchStats.patch(known, stat);
			changes.realPlayerMatchStats.add(known);
		}
	}

	#patch(fields: Partial<RealMatch>, now: number, changes: Changes): void {
		if (!differs({ ...this.row, ...fields }, this.row)) return;
		const updatedAt = new Date(now).toISOString();
		this.#world.game.realMatches.patch(this.row, { ...fields, updatedAt });
		changes.realMatches.add(this.row);
	}
}

const lineup = ({ selection }: Entry, certain: boolean): Lineup => {
	if (certain || selection === "injured" || selection === "suspended") {
		return selection;
	}
	return selection === "confirmed" ? "expected" : "possible";
};

const differs = (one: object, other: object): boolean =>
	JSON.stringify(one) !== JSON.stringify(other);
