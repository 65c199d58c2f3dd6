import { Token } from "../../lib/token";
import type { FantasyPlayerCollection } from "../../models/fantasy-player-collection";

interface Surroundings {
	/** The entry that is being changed. */
	team?: number | undefined;
	/** The invitation to a private tournament. */
	invitation?: string | undefined;
}

/** Whether a token names players, and not only an entry or an invitation. */
export function hasPlayers(token?: string): boolean {
	const { s, t, ...players } = Token.decode(token);
	return Object.keys(players).length > 0;
}

/** The token that keeps a line-up in the builder's address, with what the address has to say besides. */
export function teamToken(
	lineUp: FantasyPlayerCollection,
	{ invitation, team }: Surroundings,
): string {
	return Token.encode({
		...lineUp.stateData,
		...(team && { t: team }),
		...(invitation && { s: invitation.split(".").at(-1) }),
	});
}
