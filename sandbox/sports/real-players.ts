import { resource } from "../frame/part";

/** A player, rider or horse. */
export interface RealPlayer {
	id: number;
	firstName: string;
	lastName: string;
	/** Shown instead of the last name. */
	customName?: string;
	/** The number in the racing data: horses, riders and trainers. */
	dravoId?: number;
}

declare module "../frame/records" {
	interface GameRecords {
		realPlayers: RealPlayer;
	}
}

export default resource({
	api: "game",
	name: "realPlayers",
	keys: { dravoId: null },
});
