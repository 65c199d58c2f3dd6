import type { Answer } from "../lib/model";
import type { FantasyPlayerCollection } from "../models/fantasy-player-collection";
import type { FantasyTeam } from "../models/fantasy-team";
import type { SavedTeam } from "../models/saved-team";
import { config } from "./config";
import { notifyFailure } from "./notify";
import { params } from "./track-transfers";

/**
 * Saves an entry, or a template, with its line-up and the changes that the tracker has found. It
 * tells the user why it failed, in a way of the caller's if need be, and the caller, too.
 */
export default async function saveTeam(
	team: FantasyTeam | SavedTeam,
	lineUp: FantasyPlayerCollection,
	options: { round?: number } = {},
	tell: (error: unknown) => unknown = notifyFailure,
): Promise<Answer> {
	// A new entry is paid for once, whatever is pressed or changed until an answer comes.
	const uuid = team.id < 0 && "uuid" in team ? team.uuid : undefined;
	try {
		return await team.save({
			...params(),
			fantasyPlayerCollection: {
				...lineUp.toJSON(),
				fantasyPlayersAttributes: lineUp.fantasyPlayers,
			},
			...options,
			...(uuid && { uuid }),
		});
	} catch (error) {
		const { message } = (error ?? {}) as Partial<Error>;
		if (!config.excludeErrors.includes(message ?? "")) tell(error);
		throw error;
	}
}
