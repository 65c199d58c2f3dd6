import { loadViewer } from "../loading/viewer";
import { turn } from "../page/turn";

/** Another tab needs less to look at the tickets and to pay. */
const PATIENCE = 30_000;

/**
 * Waits until no other tab enters a line-up with a ticket; the result lets the next one do so. It fails when
 * that takes too long: a phone may have put the other tab to sleep.
 */
export async function ticketTurn(): Promise<() => void> {
	// Whose session has ended signs in before the other tabs have to wait for him.
	await loadViewer({ $reload: true });
	return turn("tickets", AbortSignal.timeout(PATIENCE));
}
