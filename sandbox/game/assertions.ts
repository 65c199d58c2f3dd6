import { resource } from "../frame/part";

/** Something that one can bet on. A draw names neither team nor player. */
export interface Assertion {
	id: number;
	assertionGroupId: number;
	realMatchId: number;
	realTeamId?: number;
	realPlayerId?: number;
	position?: string;
	/** The line, half a unit above the one that is shown; points times the sport's factor. */
	value?: number;
	over?: boolean;
	draw?: boolean;
	/** Absent while it is open, and when the stakes go back. */
	status?: "won" | "lost";
}

declare module "../frame/records" {
	interface GameRecords {
		assertions: Assertion;
	}
}

export default resource({ api: "game", name: "assertions" });
