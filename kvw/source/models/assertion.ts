import { belongsTo, endpoint, model, Resource } from "../lib/model";
import { sportRules } from "../services/sport-rules";
import type { AssertionGroup } from "./assertion-group";
import type { Choice } from "./choice";
import { shownLine, storedLine } from "./line";
import type { PickemCollection } from "./pickem-collection";
import type { RealMatch } from "./real-match";
import type { RealPlayer } from "./real-player";
import type { RealTeam } from "./real-team";
import { exact, whole } from "./rounding";
import type { Season } from "./season";
import type { Tournament } from "./tournament";

/** A statement about real sport that can be priced, picked or chosen. */
@model()
@endpoint("assertion")
@belongsTo("choice")
@belongsTo("assertionGroup")
@belongsTo("realPlayer")
@belongsTo("realTeam")
@belongsTo("realMatch")
@belongsTo("tournament")
@belongsTo("season")
export class Assertion extends Resource {
	declare choice: Choice | undefined;
	declare assertionGroup: AssertionGroup | undefined;
	declare realPlayer: RealPlayer | undefined;
	declare realTeam: RealTeam | undefined;
	declare realMatch: RealMatch | undefined;
	declare tournament: Tournament | undefined;
	declare season: Season | undefined;

	/** The line as it is stored: show `displayValue`. */
	declare value: number | null | undefined;
	/** The over side of a line. */
	declare over: boolean | null | undefined;
	declare draw: boolean | null | undefined;
	/** "won" or "lost"; none while it is open. */
	declare status: string | null | undefined;
	/** The figure reached. */
	declare result: number | null | undefined;
	declare position: string | null | undefined;
	/** The round or the rounds that it covers where it names no match. */
	declare round: number | null | undefined;
	declare rounds: number[] | null | undefined;
	/** Its place in a pick'em row. */
	declare rowIndex: number | undefined;

	get sport(): string | undefined {
		return (
			this.season?.sport ?? this.tournament?.sport ?? this.realMatch?.sport
		);
	}

	/** What stored points are multiplied by. */
	get factor(): number {
		return sportRules[this.sport ?? ""]?.factor || 1;
	}

	/** What the stored line is multiplied by: only points are. */
	get #lineFactor(): number {
		return this.assertionGroup?.event === "points" ? this.factor : 1;
	}

	/** How far the shown line lies below the stored one: half a unit. */
	get step(): number {
		return 0.5 / this.#lineFactor;
	}

	/** The line between over and under, such as 2.5, or a team's handicap. */
	get displayValue(): number | undefined {
		return shownLine(this.value, this.#lineFactor);
	}
	/** Halves go away from zero: below it that is another line. What people type goes to `typeLine`. */
	set displayValue(value: number | string) {
		this.value = whole(exact(Number(value) * this.#lineFactor));
	}

	/** Takes a line over as somebody has typed it, to show the same again. */
	typeLine(line: number): void {
		this.value = storedLine(line, this.#lineFactor);
	}

	get pickemCollection(): PickemCollection | undefined {
		return this.assertionGroup?.pickemCollections[0];
	}

	positionKey(namespace = "short"): string | undefined {
		return this.season?.positionKey(this.position, namespace);
	}
}

declare global {
	interface GameRecords {
		Assertion: Assertion;
	}
}
