import { decrement, increment } from "../lib/counters";
import {
	Base,
	belongsTo,
	getFrom,
	hasMany,
	model,
	property,
} from "../lib/model";
import { noteChange } from "../lib/model/changes";
import type { FantasyPlayerCollection } from "./fantasy-player-collection";
import type { GameweekPrice } from "./gameweek-price";
import type { GameweekSubstitution } from "./gameweek-substitution";
import type { RealMatch } from "./real-match";
import type { RealPlayer } from "./real-player";
import type { RealTeam } from "./real-team";
import type { RealTeamMembership } from "./real-team-membership";
import type { Season } from "./season";
import type { SeasonPrice } from "./season-price";
import type { Tournament } from "./tournament";

export type BenchPosition =
	"field" | "sub1" | "sub2" | "sub3" | "sub_goalkeeper";

export type Captaincy = "captain" | "vice_captain" | "non_captain";

const asGiven = <T>(value: T): T => value;

/** A picked player: a real player at a place in a line-up. */
@model()
@hasMany("inSubstitutions", {
	className: "GameweekSubstitution",
	foreign: "inPlayerId",
})
@hasMany("outSubstitutions", {
	className: "GameweekSubstitution",
	foreign: "outPlayerId",
})
@belongsTo("fantasyPlayerCollection")
@belongsTo("realPlayer")
@belongsTo("realTeam")
@getFrom("realPlayer", ["name", "gameweekPrices", "seasonPrices", "fullName"])
@getFrom("fantasyPlayerCollection", ["maxPlayersPerTeam"])
@getFrom("realTeamMembership", ["season"])
export class FantasyPlayer extends Base {
	declare inSubstitutions: GameweekSubstitution[];
	declare outSubstitutions: GameweekSubstitution[];
	declare fantasyPlayerCollection: FantasyPlayerCollection | undefined;
	declare realPlayer: RealPlayer | undefined;
	declare realTeam: RealTeam | undefined;

	declare readonly name: string | undefined;
	declare readonly fullName: string | undefined;
	declare readonly gameweekPrices: GameweekPrice[] | undefined;
	declare readonly seasonPrices: SeasonPrice[] | undefined;
	declare readonly maxPlayersPerTeam: number | undefined;
	declare readonly season: Season | undefined;

	declare fantasyPlayerCollectionId: number | undefined;
	declare realPlayerId: number;
	declare realTeamId: number;
	/** A position of the sport; some have none. */
	declare position: string | null | undefined;
	/** These two belong to the place in the line-up, whoever stands there. */
	@property<BenchPosition>(asGiven) accessor benchPosition!: BenchPosition;
	@property<Captaincy>(asGiven) accessor captaincy!: Captaincy;
	/** Total points, in horse racing. */
	declare score: number | undefined;
	/** Placed by the auto-fill or the quiz, not by hand. */
	declare $isVolatile: boolean | undefined;

	/**
	 * The membership in his own team, in a season that the line-up plays in; where none is known, the
	 * player's first.
	 */
	get realTeamMembership(): RealTeamMembership | undefined {
		const memberships = FantasyPlayer.models.RealTeamMembership.by(
			"realPlayerId",
			this.realPlayerId,
		);
		const own = memberships.filter(
			({ realTeamId }) => realTeamId === this.realTeamId,
		);
		if (own.length < 2) return own[0] ?? memberships[0];
		const { tournament } = this.fantasyPlayerCollection?.gameweeks[0] ?? {};
		const seasons = tournament?.matchCollection?.seasonIds ?? [];
		return own.find(({ seasonId }) => seasons.includes(seasonId)) ?? own[0];
	}

	get status(): string | null | undefined {
		return this.realTeamMembership?.status;
	}

	/** The player's real match in a round of the tournament. */
	match(tournament: Tournament, round: number): RealMatch | undefined {
		return this.realTeamMembership?.match(tournament, round);
	}

	positionKey(namespace = "short"): string | undefined {
		return this.fantasyPlayerCollection?.positionKey(this.position, namespace);
	}

	/**
	 * Exchanges the players of two places; each place keeps its captaincy. A goalkeeper changes only
	 * with a goalkeeper, and on the field only players of one position do.
	 */
	swap(other: FantasyPlayer): this | undefined {
		const isKeeper = this.position === "goalkeeper";
		if (isKeeper !== (other.position === "goalkeeper")) return this;
		const areOnField =
			this.benchPosition === "field" && other.benchPosition === "field";
		if (areOnField && this.position !== other.position) return undefined;

		const names = new Set([...Object.keys(this), ...Object.keys(other)]);
		names.delete("id");
		for (const name of names) {
			const mine = Reflect.get(this, name) as unknown;
			Reflect.set(this, name, Reflect.get(other, name));
			Reflect.set(other, name, mine);
		}
		noteChange(this);
		noteChange(other);
		return this;
	}

	/** Counts the player and his team among the collection's picks. */
	incrementCounts(): void {
		this.countPick(increment);
	}

	decrementCounts(): void {
		this.countPick(decrement);
	}

	private countPick(step: typeof increment): void {
		const collection = this.fantasyPlayerCollection;
		if (!collection) return;
		step(collection, ["addedRealPlayers", this.realPlayerId]);
		step(collection, ["addedRealTeams", this.realTeamId]);
	}

	override created(): void {
		this.incrementCounts();
	}

	override remove(): void {
		// Whoever is removed twice, or was never listed, must not be taken off again.
		const isPicked =
			this.fantasyPlayerCollection?.fantasyPlayers.includes(this);
		super.remove();
		if (isPicked) this.decrementCounts();
	}
}

declare global {
	interface GameRecords {
		FantasyPlayer: FantasyPlayer;
	}
}
