import type { Tournament } from "../../models/tournament";

/** The text of what people must know before they count on a tournament; most have none. */
export function noticeOf(tournament: Tournament): string | undefined {
	const { isClosed, isDummy, status, suspended, ticketOnly } = tournament;
	if (status === "cancelled") return "@tournament_statuses.cancelled";
	if (suspended) return "@tournament_preview.frozen";
	if (isDummy) return "@tournament_rules.qualifiersOnly";
	return ticketOnly && !isClosed ? "@tournament_rules.ticketOnly" : undefined;
}
