/*
 * Answers questions about a league from a few stored values: `uid` picks its translated texts, and
 * `gameType` decides its positions, its factor and the checks for single sports. Texts fall back
 * on the name kept in the record, so a league without a translation shows that name or its
 * initials.
 */
import {
	nonDuelSports,
	type PositionName,
	type SportName,
	sportPositions,
} from "../../../kelvane-rules";
import { Base, hasMany, keep, kept, model } from "../lib/model";
import { camelCase } from "../lib/util";
import { sportRules } from "../services/sport-rules";
import { type Translate, Translation } from "../services/texts/translation";
import type { Season } from "./season";

/** A competition of one sport, year after year. */
@model()
@Translation("league")
@hasMany("seasons")
export class League extends Base {
	declare t: Translate;
	declare seasons: Season[];

	/** Names the league's texts. */
	declare uid: string;
	declare gameType: SportName;

	static sports: readonly SportName[] = ["football", "hockey", "basket"];

	/** As the language has it, else as it is stored. */
	get name(): string {
		return this.t(`name.league_${this.uid}`, {}, this.storedName);
	}
	/**
	 * Changes only the stored name. A translation still wins when the name is read, so the getter
	 * may give something else than what was set here.
	 */
	set name(value: string | null | undefined) {
		keep(this, "name", value ?? undefined);
	}

	private get storedName(): string {
		return kept<string>(this, "name") ?? "";
	}

	/** Its abbreviation, else the initials. */
	get short(): string {
		// "Premier League" gives "PL"; an empty name gives an empty text.
		const initials = this.storedName
			.split(" ")
			.map((word) => word.charAt(0))
			.join("");
		return this.t(`short.league_${this.uid}`, {}, initials.toUpperCase());
	}

	get normalized(): string {
		return camelCase(this.storedName);
	}

	get sport(): SportName {
		return this.gameType;
	}

	/**
	 * A sport without positions gives a list of one undefined, so a loop over the positions still
	 * runs once.
	 */
	get positions(): readonly (PositionName | undefined)[] {
		return sportPositions[this.gameType] ?? [undefined];
	}

	/** Whether two sides meet. */
	get isDuel(): boolean {
		return !nonDuelSports.includes(this.sport);
	}

	get isCycling(): boolean {
		return this.sport === "cycling" || this.sport === "cycling_vm";
	}

	get isHorses(): boolean {
		return this.sport === "horses";
	}

	get isGolf(): boolean {
		return this.sport === "golf";
	}

	get isSkiing(): boolean {
		return this.sport === "cc_ski";
	}

	get isRacing(): boolean {
		return this.isHorses || this.isCycling || this.isSkiing;
	}

	/** What the server's scores are multiplied by. */
	get factor(): number {
		return sportRules[this.sport]?.factor ?? 1;
	}
}

declare global {
	interface GameRecords {
		League: League;
	}
}
