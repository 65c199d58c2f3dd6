import type { Child } from "../../../lib/template";
import type { Prizes } from "./prizes";

/** The buy-in with what comes on top of it. */
export const buyIn = (_form: Prizes): Child => undefined;

/** The lines of the jackpot. */
export const jackpot = (_form: Prizes): Child => undefined;

/** Money or other prizes, and the list of these. */
export const fixedPrizes = (_form: Prizes): Child => undefined;

/** How the money is shared out, with the preview. */
export const money = (_form: Prizes): Child => undefined;

/** Where the money comes from. */
export const prizePool = (_form: Prizes): Child => undefined;
