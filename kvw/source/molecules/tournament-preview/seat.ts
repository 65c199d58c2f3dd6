import { Tournament } from "../../models/tournament";
import type { Translate } from "../../services/texts/translation";

/** What a tournament says that is played for seats in another one, once that is known. */
export function seatText(
	tournament: Tournament,
	t: Translate,
): string | undefined {
	const target = tournament.satelliteTarget?.name;
	return (
		target && t("@tooltip.tournament_labels.satellite", { tournament: target })
	);
}

/** The other tournament may be on none of the pages that were loaded. */
export async function loadTarget(tournament: Tournament): Promise<void> {
	const id = tournament.details?.satellite_tournament;
	if (!id || tournament.satelliteTarget) return;
	await Tournament.load(String(id)).catch(console.warn);
}
