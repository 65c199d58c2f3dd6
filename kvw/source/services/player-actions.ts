import { e } from "../lib/e";
import type { FantasyPlayer } from "../models/fantasy-player";
import type { Gameweek } from "../models/gameweek";
import type { Tournament } from "../models/tournament";
import type { Closing } from "../molecules/player-actions/player-actions";
import "../molecules/player-actions/player-actions";
import type { PlayerActions } from "../molecules/player-actions/player-actions";

interface Options {
	fantasyPlayer: FantasyPlayer;
	tournament?: Tournament | undefined;
	gameweek?: Gameweek | undefined;
	/** Whether the player may be exchanged for another one. */
	trades?: boolean;
}

export type ClosingEvent = Event & Closing;

/** Opens the sheet with all that can be done with a picked player. It never rejects. */
export function playerActions(options: Options): Promise<ClosingEvent> {
	const sheet = e("kv-player-actions") as PlayerActions;
	sheet.addEventListener("opening:player-actions", () => {
		if (sheet.isConnected) return;
		document.body.append(sheet);
		sheet.classList.add("opening");
	});
	return new Promise((resolve) => {
		sheet.addEventListener("closing:player-actions", (event) => {
			sheet.classList.remove("opening");
			sheet.remove();
			resolve(event as ClosingEvent);
		});
		sheet.open(options);
	});
}

export default playerActions;
