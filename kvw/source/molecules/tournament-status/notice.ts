import type { Tournament } from "../../models/tournament";

/** The text of what people must know before they count on a tournament; most have none. */
export function noticeOf(tournament: Tournament): string | undefined {
	const { isDummy, status, suspended, ticketOnly } = tournament;
	if (status === "cancelled") return "@tournament_statuses.cancelled";
	if (suspended) return "@tournament_preview.frozen";
	if (isDummy) return "@tournament_rules.qualifiersOnly";
	const isOpen = tournament.isRegistrationOpen || tournament.isLateEntryOpen;
	return ticketOnly && isOpen ? "@tournament_rules.ticketOnly" : undefined;
}
