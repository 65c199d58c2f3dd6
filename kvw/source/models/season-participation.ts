/*
 * Turns a team's stored home and away totals into points, sums and averages for a table. The four
 * totals are kept in the sport's units; reading one goes through `sumOf`, which divides by the
 * season's factor, and the averages build on those results.
 */
import {
	belongsTo,
	endpoint,
	getFrom,
	keep,
	kept,
	model,
	Resource,
} from "../lib/model";
import type { League } from "./league";
import type { RealTeam } from "./real-team";
import { round } from "./rounding";
import type { Season } from "./season";

type Total = "homePoints" | "homeAgainst" | "awayPoints" | "awayAgainst";

/** A total in the sport's units, read in points. */
const scaled = (
	_target: unknown,
	{ name }: ClassAccessorDecoratorContext<SeasonParticipation, number>,
): ClassAccessorDecoratorResult<SeasonParticipation, number> => ({
	get() {
		return this.sumOf(name as Total);
	},
	// Takes the sport's units although reading gives points, so a value that was read must not be
	// assigned back: with a factor of 10, 125 reads as 12.5, and 12.5 assigned would read as 1.25.
	set(value) {
		keep(this, String(name), value);
	},
});

/** A real team's row in the table of a season. */
@model()
@endpoint("season_participations")
@belongsTo("season")
@belongsTo("realTeam")
@getFrom("realTeam", ["name"])
@getFrom("season", ["league", "factor"])
export class SeasonParticipation extends Resource {
	declare season: Season | undefined;
	declare realTeam: RealTeam | undefined;
	declare readonly name: string | undefined;
	declare readonly league: League | undefined;
	declare readonly factor: number | undefined;

	declare seasonId: number;
	declare realTeamId: number;
	declare homeMatchesCount: number | undefined;
	declare awayMatchesCount: number | undefined;
	@scaled accessor homePoints!: number;
	@scaled accessor homeAgainst!: number;
	@scaled accessor awayPoints!: number;
	@scaled accessor awayAgainst!: number;

	/** The sum of stored totals, in points. */
	sumOf(...names: Total[]): number {
		// Reads the kept values rather than the accessors, which call this method themselves. A
		// missing total counts as 0.
		const stored = names.map((name) => kept<number>(this, name) ?? 0);
		const sum = stored.reduce((one, other) => one + other, 0);
		// Divides and rounds once, after adding: 30 and 4 with a factor of 10 give 3.4. Without a
		// season the factor is 1.
		return round(sum / (this.factor ?? 1), 2);
	}

	get allPoints(): number {
		return this.sumOf("homePoints", "awayPoints");
	}

	get allAgainst(): number {
		return this.sumOf("homeAgainst", "awayAgainst");
	}

	get allMatchesCount(): number {
		return (this.homeMatchesCount ?? 0) + (this.awayMatchesCount ?? 0);
	}

	get homeAveragePoints(): string {
		return average(this.homePoints, this.homeMatchesCount);
	}

	get homeAverageAgainst(): string {
		return average(this.homeAgainst, this.homeMatchesCount);
	}

	get awayAveragePoints(): string {
		return average(this.awayPoints, this.awayMatchesCount);
	}

	get awayAverageAgainst(): string {
		return average(this.awayAgainst, this.awayMatchesCount);
	}

	get allAveragePoints(): string {
		return average(this.allPoints, this.allMatchesCount);
	}

	get allAverageAgainst(): string {
		return average(this.allAgainst, this.allMatchesCount);
	}
}

/**
 * Without matches the total is divided by 1 and so stands as it is: 0.4 reads "0.40". With 12.5
 * points in 3 matches the text is "4.17".
 */
const average = (total: number, matches?: number) =>
	round(total / (matches || 1), 2).toFixed(2);

declare global {
	interface GameRecords {
		SeasonParticipation: SeasonParticipation;
	}
}
