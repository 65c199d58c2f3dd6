import type { SportName } from "../../kelvane-rules";
import { resource } from "../frame/part";
import type { Stats } from "./play/script";

export type Lineup =
	"confirmed" | "bench" | "expected" | "possible" | "injured" | "suspended";

export type PlayerStatus =
	| "not_started"
	| "playing"
	| "bench"
	| "bench_unplayed"
	| "not_play"
	| "awaiting_confirmation"
	| "finished";

/** One player in one match: first his place in the line-up, then what he does. */
export interface RealPlayerMatchStat {
	id: number;
	realPlayerId: number;
	realMatchId: number;
	realTeamId: number;
	seasonId: number;
	position: string;
	lineup: Lineup;
	status: PlayerStatus;
	minutesPlayed: number;
	fullTeam: number;
	/** Times the sport's factor. */
	totalPoints: number;
	/** The heat. */
	batch?: number;
	/** Only on sums over a season. */
	gameType?: SportName;
	/** Counts by snake-case name. */
	stats: Stats;
}

declare module "../frame/records" {
	interface GameRecords {
		realPlayerMatchStats: RealPlayerMatchStat;
	}
}

export default resource({ api: "game", name: "realPlayerMatchStats" });
