/*
 * Defines the league record, whose `gameType` decides its sport, and registers it without calls.
 */
import type { SportName } from "../../kelvane-rules";
import { resource } from "../frame/part";

export interface League {
	id: number;
	uid: string;
	name: string;
	gameType: SportName;
}

declare module "../frame/records" {
	interface GameRecords {
		leagues: League;
	}
}

export default resource({ api: "game", name: "leagues" });
