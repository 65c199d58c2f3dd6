import { Assertion } from "./assertion";
import type { Game } from "./assertion-group";
import { Odds } from "./odds";

type Side = "over" | "under" | "home" | "away" | "draw";

/** What a missing side takes over from the other one. */
const SHARED = [
	"realPlayerId",
	"realTeamId",
	"realMatchId",
	"tournamentId",
	"seasonId",
	"status",
	"result",
	"value",
	"draw",
] as const;

/** The odds that stand side by side in a book. */
export class BookRow {
	readonly odds: Odds[] = [];
	draw: Odds | undefined;

	constructor(readonly game: Game | undefined) {}

	/** Adds odds to the row, on the given side. */
	add(odds: Odds, side?: Side): void {
		if (side === "over" || side === "under") odds.over = side === "over";
		if (side === "draw") this.draw = odds;
		this.odds.push(odds);
	}

	get over(): Odds | undefined {
		return this.odds.find(({ over }) => over) ?? this.fill(true);
	}

	get under(): Odds | undefined {
		return this.odds.find(({ over }) => !over) ?? this.fill(false);
	}

	get home(): Odds | undefined {
		return this.odds.find(({ isHome }) => isHome);
	}

	get away(): Odds | undefined {
		return this.odds.find(({ isAway }) => isAway);
	}

	/** The line as it is stored. */
	get value(): number | null | undefined {
		return this.odds[0]?.value;
	}
	set value(value: number | null | undefined) {
		for (const odds of this.odds) odds.value = value;
	}

	/** Makes the side that is missing, without a price yet. It is saved with the book. */
	private fill(over: boolean): Odds | undefined {
		const other = this.odds.find(({ draw }) => !draw);
		if (!other) return undefined;
		const stated = SHARED.map((name) => [name, other[name]] as const);
		const odds = Odds.create({
			book: other.book,
			row: other.row || 0,
			odds: 0,
			assertion: Assertion.create({
				...Object.fromEntries(
					stated.filter(([, value]) => value !== undefined),
				),
				over,
			}),
		});
		this.odds.push(odds);
		return odds;
	}
}
