import { Token } from "../../kvw/source/lib/token";
import { Tournament } from "../../kvw/source/models/tournament";
import { segment } from "../../kvw/source/services/network/request";
import { entryLink } from "../../kvw/source/services/tournaments/tournament-links";

// Addresses name a tournament by its id, or a private one by the invitation to it.

/** The invitation, if a tournament is named by that. */
export const invitationIn = (share?: string): string | undefined =>
	Number.isNaN(Number(share)) ? share : undefined;

export function tournamentIn(share?: string): Tournament | undefined {
	const invitation = invitationIn(share);
	const id = Number(invitation ? Token.decodeJwt(invitation).sub : share);
	return id > 0 ? Tournament.instance(id) : undefined;
}

/** Where a tournament is entered by somebody who has only a link to it, or an invitation. */
export async function entryAddress(share = ""): Promise<string> {
	const tournament = tournamentIn(share);
	const isKnown =
		tournament?.type === "fantasy" || tournament?.type === "dreamteam";
	try {
		if (!isKnown) await tournament?.load();
		if (tournament?.isForecast) return entryLink(tournament);
	} catch {
		// The team builder says why there is none.
	}
	return `/participate/${segment(share)}/new/e30=`;
}
