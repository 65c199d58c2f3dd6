import { dashboardOf, roundInPlay } from "./playing";
import type { Screen } from "./screen";

/** An entry in football's season, whose round is being played. */
export default {
	address: (world) => dashboardOf(roundInPlay(world)),
	content: "kv-player",
} satisfies Screen;
