import { type PositionName, positions } from "../../../kelvane-rules";
import { endpoint, hasMany, hasOne, model, Resource } from "../lib/model";
import type { Assertion } from "./assertion";
import { FavouritePlayer } from "./favourite-player";
import type { GameweekPrice } from "./gameweek-price";
import type { RealPlayerMatchStat } from "./real-player-match-stat";
import type { RealTeamMembership } from "./real-team-membership";
import type { Season } from "./season";
import type { SeasonPrice } from "./season-price";

/** Stands for a name that the data lack. */
const NAMELESS = "???";

/** A real player, rider or horse. */
@model()
@endpoint("real_players")
@hasOne("realTeamMembership")
@hasOne("favouritePlayer")
@hasMany("gameweekPrices")
@hasMany("seasonPrices")
@hasMany("realPlayerMatchStats")
@hasMany("realTeamMemberships")
@hasMany("assertions")
export class RealPlayer extends Resource {
	declare static all: RealPlayer[];

	/** The first one, of whichever season. */
	declare realTeamMembership: RealTeamMembership | undefined;
	/** The signed-in user's mark. */
	declare favouritePlayer: FavouritePlayer | undefined;
	declare gameweekPrices: GameweekPrice[];
	declare seasonPrices: SeasonPrice[];
	declare realPlayerMatchStats: RealPlayerMatchStat[];
	declare realTeamMemberships: RealTeamMembership[];
	declare assertions: Assertion[];

	declare firstName: string | null | undefined;
	declare lastName: string | null | undefined;
	/** Shown instead of the last name. */
	declare customName: string | null | undefined;
	/** The number by which the racing data know a horse, a trainer or a rider. */
	declare dravoId: number | null | undefined;

	/** The place of a position in lists of players; unknown ones come last. */
	static positionIndex({ position }: { position?: string | null }): number {
		return positions[position as PositionName] ?? positions.player;
	}

	get name(): string {
		const name = this.customName || this.lastName || this.firstName;
		// As long as nothing is known of him, he isn't nameless.
		return name || (this.lastName === undefined ? "" : NAMELESS);
	}

	get fullName(): string {
		const name = [this.firstName, this.lastName].join(" ");
		return name.trim() ? name : this.name;
	}

	get briefName(): string {
		if (!this.firstName) return this.name;
		return `${this.firstName.charAt(0)}. ${this.lastName ?? ""}`;
	}

	/** All that a search may find. */
	get allNames(): string {
		return [this.firstName, this.customName, this.lastName].join(" ");
	}

	/** Who also plays for a national team has a club, and maybe another position, in each season. */
	membershipIn(season: Season | undefined): RealTeamMembership | undefined {
		return this.realTeamMemberships.find(
			({ seasonId }) => seasonId === season?.id,
		);
	}

	get isFavourite(): boolean {
		return Boolean(this.favouritePlayer);
	}

	get isPriced(): boolean {
		return this.seasonPrices.length > 0;
	}

	/** Marks the player for the signed-in user. */
	favour(): Promise<unknown> {
		return FavouritePlayer.save({ real_player_id: this.id });
	}

	async unfavour(): Promise<unknown> {
		return this.favouritePlayer?.destroy();
	}

	toggleFavourite(): Promise<unknown> {
		return this.isFavourite ? this.unfavour() : this.favour();
	}
}

declare global {
	interface GameRecords {
		RealPlayer: RealPlayer;
	}
}
