import { type RuleEntry, rules } from "../../../kelvane-rules";
import { belongsTo, endpoint, model, Resource } from "../lib/model";
import { snakeCase } from "../lib/util";
import { indicator } from "../services/texts/ordinal";
import type { RealMatch } from "./real-match";
import type { RealPlayer } from "./real-player";
import type { RealTeam } from "./real-team";
import { pointsFor } from "./stat-points";

/** Names of events by kind, or by kind and sub type; any other is its kind. */
const names: Readonly<Record<string, string>> = {
	"team_victory 1": "overtime_victory",
	"assist 20": "assist_tbi",
	"kill 1": "hero_kill",
	"kill 2": "tower_kill",
	"kill 3": "roshan_kil",
	"assist 10": "fantasy_assist",
	"shootout_caused 1": "freekick_caused",
	"shootout_caused 0": "penalty_caused",
	"match 1": "match_end",
	match: "match_start",
};

/** Something that happened in a match: a goal, a card, a shirt won, the match's start or end. */
@model()
@endpoint("real_match_events")
@belongsTo("realMatch")
@belongsTo("realPlayer")
@belongsTo("realTeam")
export class RealMatchEvent extends Resource {
	declare realMatch: RealMatch | undefined;
	declare realPlayer: RealPlayer | undefined;
	declare realTeam: RealTeam | undefined;

	declare realMatchId: number;
	declare realPlayerId: number | null | undefined;
	declare realTeamId: number | null | undefined;
	/** Its kind, such as "goal". */
	declare mainType: string;
	/** Qualifies the kind. */
	declare subType: number;
	declare minute: number;
	declare eventTime: string;
	/** The player's position. */
	declare position: string | null | undefined;
	/** The running count of this kind for the player in the match. */
	declare n: number | null | undefined;
	declare isCycling: boolean | undefined;

	get minuteOrdinal(): string {
		return indicator(this.minute ?? 0);
	}

	/** The key of its text. */
	get name(): string {
		const { mainType, subType } = this;
		return names[`${mainType} ${subType}`] ?? names[mainType] ?? mainType;
	}

	/** Its picture in the icon sprite. */
	get icon(): string {
		const { mainType } = this;
		const hasVariants = mainType === "playtime" || mainType === "substitution";
		const type = mainType.includes("caused")
			? "blunder"
			: hasVariants
				? `${mainType}_${this.subType}`
				: mainType;
		return `events--${this.realMatch?.gameType}--${type}`;
	}

	/** The statistic that it counts towards. */
	get statName(): string {
		const { mainType, subType } = this;
		switch (mainType) {
			case "penalty":
				return `penalty${subType}`;
			case "team_victory":
				return subType === 0 ? "team_victory" : "overtime_victory";
			case "wicket":
			case "duck_dismissal":
				return `${mainType}_${this.realMatch?.matchType}`;
			default:
				return mainType;
		}
	}

	/** Where it stands beside the time line. */
	get side(): "home" | "away" | "match" {
		const { realMatch, realTeam } = this;
		if (!realMatch?.isDuel) return "away";
		if (!realTeam) return "match";
		if (realTeam === realMatch.homeTeam) return "home";
		return realTeam === realMatch.awayTeam ? "away" : "match";
	}

	/** The points that it is worth to its player. */
	get score(): number {
		const sport = this.realMatch?.sport;
		const rule: RuleEntry | undefined =
			sport && rules[sport]?.[snakeCase(this.statName)];
		if (rule === undefined) return 0;
		const table = typeof rule === "number" ? {} : rule;
		// A captain earns double; the screens multiply by the rider's own position.
		if (this.isCycling) return (table.captain ?? 0) / 2;
		if (table.n && this.n && this.n % table.n !== 0) return 0;
		return pointsFor(rule, this.position);
	}
}

declare global {
	interface GameRecords {
		RealMatchEvent: RealMatchEvent;
	}
}
