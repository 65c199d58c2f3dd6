import type { Answer } from "../lib/model";
import type { FantasyPlayerCollection } from "../models/fantasy-player-collection";
import type { FantasyTeam } from "../models/fantasy-team";
import type { SavedTeam } from "../models/saved-team";
import { config } from "./config";
import { notifyFailure } from "./overlays/notify";
import { params } from "./track-transfers";

/** Whether the host page sees to a failure, so that nothing else tells of it. */
export const isLeftToPage = (error: unknown): boolean =>
	config.excludeErrors.includes((error as Partial<Error>)?.message ?? "");

/**
 * Saves an entry, or a template, with its line-up and the changes that the tracker has found. It
 * tells the user why it failed, unless the caller does, and the caller, too.
 */
export default async function saveTeam(
	team: FantasyTeam | SavedTeam,
	lineUp: FantasyPlayerCollection,
	options: { round?: number; uuid?: string } = {},
	{ isQuiet = false } = {},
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
		if (!isQuiet && !isLeftToPage(error)) notifyFailure(error);
		throw error;
	}
}
