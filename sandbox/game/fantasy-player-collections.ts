import type { GameType } from "../../kelvane-rules";
import { resource } from "../frame/part";
import type { World } from "../frame/world";
import type { Pick } from "./line-ups";

/** The line-up of one entry, for a round and those after it until it is changed. */
export interface FantasyPlayerCollection {
	id: number;
	gameType: GameType;
	substitutes: number;
	goalkeeperSubstitutes: number;
	maxPlayersPerTeam: number;
	captains: number;
	/** Shared by entries with the same team: never changed in place. */
	$picks: readonly Pick[];
}

declare module "../frame/records" {
	interface GameRecords {
		fantasyPlayerCollections: FantasyPlayerCollection;
	}
}

type Rules = Omit<FantasyPlayerCollection, "id" | "$picks">;

/** Stores a line-up for a game of these rules. */
export function storeLineUp(
	{ game: { fantasyPlayerCollections } }: World,
	rules: Rules,
	$picks: readonly Pick[],
): FantasyPlayerCollection {
	const { gameType, substitutes, goalkeeperSubstitutes } = rules;
	return fantasyPlayerCollections.add({
		id: fantasyPlayerCollections.nextId,
		gameType,
		substitutes,
		goalkeeperSubstitutes,
		maxPlayersPerTeam: rules.maxPlayersPerTeam,
		captains: rules.captains,
		$picks,
	});
}

export default resource({ api: "game", name: "fantasyPlayerCollections" });
