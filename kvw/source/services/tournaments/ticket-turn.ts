import { turn } from "../page/turn";

/** Another tab needs less to look at the tickets and to pay. */
const PATIENCE = 30_000;

/**
 * Waits until no other tab uses a ticket; the result lets the next one do so. It fails when that takes too
 * long: another tab may wait for people to sign in there, and a phone may have put it to sleep.
 */
export const ticketTurn = () => turn("tickets", AbortSignal.timeout(PATIENCE));
