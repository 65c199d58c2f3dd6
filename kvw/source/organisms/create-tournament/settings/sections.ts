import type { Child } from "../../../lib/template";
import type { Settings } from "./settings";

/** The game types of the season's sport. */
export const gameType = (_form: Settings): Child => undefined;

/** The numeric settings, four to a row. */
export const settings = (_form: Settings): Child => undefined;
